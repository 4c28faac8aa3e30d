// One volume of a hit, on the attacker's body: it damages what it touches.
#pragma once
#include "battle/records/enums.h"
#include "engine/core/math.h"
#include "engine/core/ref.h"

class HurtBoxTriggerController;
class SceneObject;

class HurtBox : public Object {
 public:
  std::string customPart;  // a marked child object that is used instead of the body part
  BodyPart bodyPart = BodyPart::none;
  HitBoxShape shape = HitBoxShape::sphere;
  Vec3 size{0.5f, 0.5f, 0.5f};
  float radius = 0.5f;
  Vec3 offSet;
  Quat rotation;
  bool isBlock = false;
  // While the move plays:
  bool isValid = false;
  Ref<HurtBoxTriggerController> hurtBoxTriggerController;
  Ref<SceneObject> position;
};
