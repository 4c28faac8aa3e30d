// Settings of a hit trigger; HitTriggerController runs it.
#pragma once
#include "battle/records/enums.h"
#include "engine/core/math.h"
#include "engine/core/ref.h"

class HitTriggerController;
class SceneObject;

class HitTriggerInfo : public Object {
 public:
  Ref<SceneObject> triggerPrefab;
  GetTargetType spawnTriggerTargetType{};  // the kind of target at which it is placed
  float duration = -1;                     // 0 or less: as long as the hit lasts
  BodyPart bodyPart = BodyPart::none;
  std::string customBodyPart;
  Vec3 castingOffSet;
  Space castingOffSetSpace = Space::Self, rotationSpace = Space::Root;
  Quat rotation;
  GameObjectBasedUpon basedUpon{}, baseUponRotation{}, baseUponPosition{};
  Space parent = Space::World;
  float delayHit = 0;
  Space forceSpace = Space::Root;
  bool stickGround = false, orientToGround = false;

  Ref<HitTriggerController> hitTriggerController;
  bool makeTrigger = false;
};
