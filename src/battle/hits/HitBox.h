// The parts of a body that can be struck.
#pragma once
#include "battle/records/enums.h"
#include "engine/core/math.h"
#include "engine/core/ref.h"

class SceneObject;

enum class CollisionType { bodyCollider, hitCollider, noCollider, throwCollider, weapon };

class HitBox : public Object {
 public:
  bool defaultVisibility = true;
  std::string customPart;
  BodyPart bodyPart = BodyPart::none;
  HitBoxType type = HitBoxType::high;
  HitBoxShape shape = HitBoxShape::sphere;
  float radius = 0.5f;
  Vec3 size{0.5f, 0.5f, 0.5f};
  Vec3 offSet;
  Quat rotation;
  CollisionType collisionType = CollisionType::bodyCollider;
  Ref<SceneObject> position;  // the body part
  int state = 0;              // 1: struck by the latest hit on its owner
  bool hide = false;          // can't be struck
  bool visibility = false;
};

// Where an attack may be blocked.
class BlockArea : public Object {
 public:
  int activeFramesBegin = 0, activeFramesEnds = 0;
  std::string customPart;
  BodyPart bodyPart = BodyPart::none;
  HitBoxShape shape = HitBoxShape::sphere;
  Vec3 size{0.5f, 0.5f, 0.5f};
  float radius = 0.5f;
  Vec3 offSet;
  Quat rotation;
  float delayTime = 0;
  Vec3 position;
};
