// Places what a move creates: projectiles, hit triggers and effects.
#pragma once
#include "battle/objects/tags.h"
#include "battle/records/enums.h"
#include "engine/scene/scene.h"

struct Placement {
  GameObjectBasedUpon basedUpon{}, baseUponPosition{}, baseUponRotation{};
  BodyPart bodyPart = BodyPart::none;
  std::string_view customBodyPart = {};  // replaces bodyPart, if set
  Vec3 offset = {};
  Space offsetSpace = Space::World;  // Self: the anchor's space; Root: the owner's or the target's
  Quat rotation = {};
  Space rotationSpace = Space::World;
  Space parent = Space::World;
  bool stickGround = false, orientToGround = false;

  // Copies the settings of any record that has fields with these names.
  template <class Info> static Placement of(const Info& info, Vec3 offset, Space offsetSpace) {
    return {info.basedUpon, info.baseUponPosition, info.baseUponRotation, info.bodyPart, info.customBodyPart, offset,
            offsetSpace,    info.rotation,         info.rotationSpace,    info.parent,   info.stickGround,    info.orientToGround};
  }
  bool needsTarget() const;
  Pose grounded(Pose pose) const;
};

// A placement for one owner and one target. Without a target, the owner takes its place.
class Place {
 public:
  Place(const Placement& how, const StageObject& owner, Ref<SceneObject> ownerTr, const Ref<StageObject>& target);
  const Ref<SceneObject>& anchor() const { return anchorTr; }
  Vec3 offset() const;  // in world space
  Quat rotation() const;
  Pose pose() const { return {anchorTr->position() + offset(), rotation()}; }
  void hang(SceneObject& made) const;  // makes it a child of `parent`, without moving it

 private:
  const SceneObject& frame(Space space, GameObjectBasedUpon root) const;
  Placement how;
  Ref<SceneObject> ownerTr, targetTr, anchorTr;
};

// Returns the targets at which something can be placed: the locked ones, if either type asks for them,
// otherwise those that spawnType finds.
TagMarks spawnCandidates(const StageObject& owner, GetTargetType spawnType, GetTargetType hitType = {});
bool asksLockedTargets(GetTargetType type);

Ref<SceneObject> markBelow(SceneObject& root, std::string_view name, bool hidden = true);  // null also for an empty name
