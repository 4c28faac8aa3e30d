// Finds things on the screen by a path: a view, then fields of its controller, names or indices, such as Mail/tbView/0.
#pragma once
#include "engine/scene/scene.h"

struct ScreenPlace {
  Ref<SceneObject> object;
  Ref<Component> component;  // null: the path names no component
};
ScreenPlace findPlace(const std::string& path);  // prefers what is shown to what is hidden
