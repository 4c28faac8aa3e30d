#pragma once
#include "engine/scene/scene.h"

// What an alarm area knows of its alarm.
struct AlarmTriggerMessage : Object {
  Vec3 AlarmPosition;
  Ref<SceneObject> AlarmPoint;
  std::vector<int> IndexList;
};
