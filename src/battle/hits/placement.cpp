/*
 * Works out where a created object stands, how it is turned and what it hangs on. Placement holds
 * the rules from a record; Place applies them to one owner and target, fixes the anchor in its
 * constructor and reads the frames' current world poses whenever offset() or rotation() is called.
 * The ground and target searches used along the way are here too.
 */
#include "battle/hits/placement.h"

#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/effects.h"
#include "battle/hits/ground.h"
#include "battle/objects/StageObject.h"
#include "battle/objects/TagManager.h"
#include "engine/core/space.h"
#include "engine/physics/physics.h"
#include "framework/Extensions.h"

// Lifts the start of a ray, so that a point lying exactly on the ground still has it below.
static Vec3 justAbove(Vec3 point) { return point + Vec3(0, 0.01f, 0); }

bool BattleUtility::OrientToGround(Vec3 start, Vec3 direction, RayHit& ground, float maxDis) {
  ground = physics::raycast(start, direction, std::min(maxDis, physics::farthest), {layers::mask("Ground"), false});
  return bool(ground);
}

Vec3 BattleUtility::GetGroundPoint(Vec3 position, float maxDis) {
  RayHit ground;
  // The lifted start shortens the reach: a maxDis of 1 finds ground down to 0.99 below the
  // position.
  return OrientToGround(justAbove(position), space::down, ground, maxDis) ? ground.point : position;
}

Ref<SceneObject> markBelow(SceneObject& root, std::string_view name, bool hidden) {
  return name.empty() ? nullptr : FindInChildren(&root, name, hidden);
}

bool asksLockedTargets(GetTargetType type) { return has(type, GetTargetType::LockTarget) || has(type, GetTargetType::AttackLockTarget); }

TagMarks spawnCandidates(const StageObject& owner, GetTargetType spawnType, GetTargetType hitType) {
  // A lock asked for by either type replaces the whole search: the other flags of spawnType are
  // dropped, and AttackLockTarget wins over LockTarget.
  for (const GetTargetType lock : {GetTargetType::AttackLockTarget, GetTargetType::LockTarget})
    if (has(spawnType, lock) || has(hitType, lock)) return TagManager::I()->GetSpawnTargets(owner.m_targetController, lock);
  return int(spawnType) ? TagManager::I()->GetSpawnTargets(owner.m_targetController, spawnType) : TagMarks();
}

bool Placement::needsTarget() const {
  constexpr GameObjectBasedUpon target = GameObjectBasedUpon::Target;
  // Self needs no test of its own, because it means the anchor, and that depends on basedUpon.
  return basedUpon == target || (baseUponPosition == target && offsetSpace == Space::Root) ||
         (baseUponRotation == target && rotationSpace == Space::Root);
}

Pose Placement::grounded(Pose pose) const {
  RayHit ground;
  if (!stickGround && !orientToGround) return pose;
  if (!BattleUtility::OrientToGround(justAbove(pose.position), space::down, ground, physics::farthest)) return pose;
  if (stickGround) pose.position.y = ground.point.y + 0.001f;
  // Tilts the pose from its own up direction to the ground's normal. An upright pose on level
  // ground keeps its rotation.
  if (orientToGround) pose.rotation = space::fromTo(pose.rotation * space::up, ground.normal) * pose.rotation;
  return pose;
}

Place::Place(const Placement& how, const StageObject& owner, Ref<SceneObject> from, const Ref<StageObject>& target)
    : how(how), ownerTr(std::move(from)), targetTr(target ? target->m_transform : nullptr) {
  const bool onTarget = how.basedUpon == GameObjectBasedUpon::Target && targetTr;
  const Ref<SceneObject>& root = onTarget ? targetTr : ownerTr;
  if (!how.customBodyPart.empty()) anchorTr = markBelow(*root, how.customBodyPart);
  else if (how.bodyPart != BodyPart::none && onTarget) anchorTr = target->GetTransform(how.bodyPart);
  else if (how.bodyPart != BodyPart::none && owner.hitBoxesScript()) anchorTr = owner.hitBoxesScript()->GetTransform(how.bodyPart);
  // A body part or name that isn't found falls back to the root, so the anchor is set whenever the
  // root is.
  if (!anchorTr) anchorTr = root;
}

const SceneObject& Place::frame(Space space, GameObjectBasedUpon root) const {
  if (space == Space::Self) return *anchorTr;
  if (root == GameObjectBasedUpon::Owner) return *ownerTr;
  return targetTr ? *targetTr : *anchorTr;
}

Vec3 Place::offset() const {
  if (how.offsetSpace == Space::World) return how.offset;
  const Pose base = frame(how.offsetSpace, how.baseUponPosition).world();
  // The frame's scale counts too: at scale 2 without rotation, an offset of (0, 1, 0) becomes (0,
  // 2, 0). The frame's position is left out, since callers add the offset to a point.
  return base.rotation * base.scale.times(how.offset);
}

Quat Place::rotation() const {
  if (how.rotationSpace == Space::World) return how.rotation;
  return frame(how.rotationSpace, how.baseUponRotation).world().rotation * how.rotation;
}

void Place::hang(SceneObject& made) const {
  if (how.parent == Space::World) return;
  const Ref<SceneObject>& root = how.basedUpon == GameObjectBasedUpon::Owner ? ownerTr : targetTr;
  // With Root and a missing target there is no parent, and the object stays where it is in the
  // scene.
  if (const Ref<SceneObject>& parent = how.parent == Space::Self ? anchorTr : root) BattleUtility::hangOn(made, parent);
}
