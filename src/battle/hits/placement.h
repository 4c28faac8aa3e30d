// Where something that a move makes is put: a projectile, a hit trigger, an effect.
#pragma once
#include "battle/objects/tags.h"
#include "battle/records/enums.h"
#include "engine/scene/scene.h"

struct Placement {
  GameObjectBasedUpon basedUpon{}, baseUponPosition{}, baseUponRotation{};
  BodyPart bodyPart = BodyPart::none;
  std::string_view customBodyPart = {};  // wins over the body part
  Vec3 offset = {};
  Space offsetSpace = Space::World;  // Self: the anchor's; Root: the owner's or the target's
  Quat rotation = {};
  Space rotationSpace = Space::World;
  Space parent = Space::World;
  bool stickGround = false, orientToGround = false;

  // Of any record that names these fields alike.
  template <class Info> static Placement of(const Info& info, Vec3 offset, Space offsetSpace) {
    return {info.basedUpon, info.baseUponPosition, info.baseUponRotation, info.bodyPart, info.customBodyPart, offset,
            offsetSpace,    info.rotation,         info.rotationSpace,    info.parent,   info.stickGround,    info.orientToGround};
  }
  bool needsTarget() const;
  Pose grounded(Pose pose) const;
};

// A placement between one owner and one target. Without a target, what is based on him is based on the owner.
class Place {
 public:
  Place(const Placement& how, const StageObject& owner, Ref<SceneObject> ownerTr, const Ref<StageObject>& target);
  const Ref<SceneObject>& anchor() const { return anchorTr; }
  Vec3 offset() const;  // in the world
  Quat rotation() const;
  Pose pose() const { return {anchorTr->position() + offset(), rotation()}; }
  void hang(SceneObject& made) const;  // below its parent, where it stands

 private:
  const SceneObject& frame(Space space, GameObjectBasedUpon root) const;
  Placement how;
  Ref<SceneObject> ownerTr, targetTr, anchorTr;
};

// Whom it could be placed on: those locked on, if either query asks for them, else whom the first one finds.
TagMarks spawnCandidates(const StageObject& owner, GetTargetType spawnType, GetTargetType hitType = {});
bool asksLockedTargets(GetTargetType type);

Ref<SceneObject> markBelow(SceneObject& root, std::string_view name, bool hidden = true);  // null without a name
