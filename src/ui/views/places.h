// What a path names. It begins with a view and goes on by its controller's fields, then by names and places: Mail/tbView/0.
#pragma once
#include "engine/scene/scene.h"

struct ScreenPlace {
  Ref<SceneObject> object;
  Ref<Component> component;  // that the path names, when it names one
};
ScreenPlace findPlace(const std::string& path);  // what is shown comes before what is hidden
