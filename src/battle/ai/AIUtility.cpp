/*
 * Works out which objects a unit perceives and which of them it may attack. Candidates come from
 * the target controller's cache, from TagManager or from a physics query. The two searches that
 * return a single object pass their candidates to one shared choice, which measures each with the
 * single-target WithinSight and keeps the best. Nothing is stored between calls, so a result holds
 * only for the moment at which it was asked for.
 */
#include "battle/ai/AIUtility.h"

#include <algorithm>

#include "battle/buffs/BuffController.h"
#include "battle/objects/BattleStageObject.h"
#include "battle/objects/TagManager.h"
#include "engine/core/space.h"
#include "engine/physics/physics.h"

// Both states are needed: a unit that is stunned but still on its feet doesn't count.
static bool liesStunned(const StageObject& object) {
  return object.currentSubState() == SubStates::Stunned && object.currentState() == PossibleStates::Down;
}

// Reads the owner unchecked, so callers have to make sure that the mark has one.
bool AIUtility::TargetCanAttack(const TagMark& mark) {
  return !liesStunned(*mark.owner) && !TagManager::IsRemoveStaticAndInvincable(*mark.owner);
}

// False only if the first locked target lies stunned while it is activated and its object is
// active. Without a lock, or if the locked mark has no owner, the answer is true.
bool AIUtility::TargetCanAttack(const TargetController& controller) {
  const Ref<TagMark> locked = controller.lockTargets.empty() ? nullptr : controller.lockTargets.front();
  return !locked || !locked->owner || !liesStunned(*locked->owner) || !locked->owner->isActivated || !locked->owner->object().active();
}

bool AIUtility::Privacy(const TagMark& mark) {
  const Ref<BattleStageObject> owner = cast<BattleStageObject>(mark.owner);
  return owner && owner->buff && owner->buff->privacy;
}

bool AIUtility::IsFellow(const StageObject& unit, const StageObject& other) { return unit.stageObjectTag() == other.stageObjectTag(); }

// Filters the cached targets by state first, then by area and by whether the viewer may attack
// them. The result keeps the order of the cache.
AIData::Seen AIUtility::GetTargetType(const TagMark& viewer, ::GetTargetType targetType, bool seeCanAttack, bool livingOnly) {
  AIData::Seen seen;
  for (const Ref<TagMark>& mark : viewer.targetController->GetCacheTargets(viewer.Tag(), targetType)) {
    const Ref<BattleStageObject> owner = mark ? cast<BattleStageObject>(mark->owner) : nullptr;
    if (!owner || (livingOnly && owner->IsDied) || (seeCanAttack && !TargetCanAttack(*mark))) continue;
    if (TagManager::IsRemoveInvalidTarget(*owner, targetType) || TagManager::IsRemoveStaticTarget(*owner, targetType)) continue;
    if (!TagManager::IsInArea(&viewer.targetController->area, &owner->area()) || !BattleUtility::IsAttackTarget(viewer.owner, owner))
      continue;
    // Marks that share an owner yield one entry.
    if (std::ranges::find(seen, owner) == seen.end()) seen.push_back(owner);
  }
  return seen;
}

// --- sight

static Vec3 lineTo(const AIUtility::Sight& sight, const SceneObject& target) {
  // Both offsets are in the local space of their object, so they turn with it.
  return target.world() * sight.targetOffset - sight.transform->world() * sight.positionOffset;
}

Ref<SceneObject> AIUtility::LineOfSight(const Sight& sight, const Ref<SceneObject>& targetObject) {
  const Vec3 line = sight.usePhysics2D ? Vec3(lineTo(sight, *targetObject).xy()) : lineTo(sight, *targetObject);
  const RayHit hit = physics::raycast(sight.transform->world() * sight.positionOffset, line, line.length(), {sight.ignoreLayerMask});
  // The first thing struck has to belong to the target's branch of the scene tree, either under
  // the target or above it. Anything else in the way gives null.
  return hit && (hit.collider->object().below(*targetObject) || targetObject->below(hit.collider->object())) ? targetObject : nullptr;
}

AIUtility::Sighting AIUtility::WithinSight(const Sight& sight, const Ref<SceneObject>& targetObject) {
  if (!targetObject) return {};
  const Quat rotation = sight.transform->world().rotation;
  const Vec3 line = lineTo(sight, *targetObject);
  // In 2D the unit looks along its up axis. With a z rotation of 90 and an angleOffset2D of 90, it
  // looks straight up.
  const Vec3 view =
      sight.usePhysics2D ? Quat::euler(rotation.euler() - Vec3(0, 0, sight.angleOffset2D)) * space::up : rotation * space::forward;
  const float distance = sight.usePhysics2D ? line.xy().length() : line.length(), angle = space::angle(line, view);
  // The cone is halved because the angle is measured from its middle: 90 degrees allow 45 to each
  // side. That limit itself still counts, but a target at exactly viewDistance doesn't.
  const bool inCone = distance < sight.viewDistance && angle <= sight.fieldOfViewAngle / 2;
  const bool seen = inCone && (targetObject->active() || (!sight.noSight && LineOfSight(sight, targetObject)));
  // Distance and angle are filled in even for an unseen target, so callers must check the object.
  return {seen ? targetObject : nullptr, distance, angle};
}

// Returns the candidate most straight ahead, if it isn't much farther than others. nearerWins: a much nearer one to the side wins, too.
static Ref<SceneObject> bestSeen(AIUtility::Sight sight, const std::vector<Ref<SceneObject>>& candidates, bool nearerWins) {
  // The sight is a copy, so these changes don't reach the caller.
  sight.usePhysics2D = false;
  const float wide = sight.fieldOfViewAngle, narrow = sight.bestFieldOfViewAngle;
  // The wide cone is searched only if the narrow one yields nothing. Without a usable narrow
  // angle, the first pass is already the wide one.
  for (const float cone : {narrow > 0 && narrow < wide ? narrow : wide, wide}) {
    sight.fieldOfViewAngle = cone;
    AIUtility::Sighting best{nullptr, FLT_MAX, FLT_MAX};
    for (const Ref<SceneObject>& candidate : candidates) {
      const AIUtility::Sighting seen = AIUtility::WithinSight(sight, candidate);
      const float farther = seen.distance - best.distance;
      // Say the best is 10 away at 20 degrees and bestViewDistance is 2. A candidate at 5 degrees
      // wins at a distance of 12 but not at 13. One at 30 degrees needs nearerWins and a distance
      // below 8.
      const bool better = seen.angle < best.angle ? farther <= sight.bestViewDistance : nearerWins && -farther > sight.bestViewDistance;
      if (seen.object && better) best = seen;
    }
    if (best.object || cone == wide) return best.object;
  }
  return nullptr;
}

Ref<SceneObject> AIUtility::WithinSight(const Sight& sight, const Ref<TagMark>& viewer, ::GetTargetType targetType, bool seeCanAttack) {
  std::vector<Ref<SceneObject>> candidates;
  for (const Ref<TagMark>& mark : TagManager::I()->GetTargets(viewer, targetType)) {
    if (!mark || !mark->owner || mark->owner->IsDied || Privacy(*mark) || mark->owner->IsTag(StageObjectTag::IgnoreAISearch)) continue;
    if (!seeCanAttack || TargetCanAttack(*mark)) candidates.push_back(&mark->owner->object());
  }
  return bestSeen(sight, candidates, false);
}

Ref<SceneObject> AIUtility::WithinSight(const Sight& sight, LayerMask objectLayerMask) {
  std::vector<Ref<SceneObject>> candidates;
  // The sphere is centred on the transform itself, while WithinSight measures from positionOffset.
  // An object with several colliders may be listed repeatedly, which doesn't change the choice.
  for (const Ref<Collider>& collider : physics::overlap(Volume::sphere(sight.transform->position(), sight.viewDistance), {objectLayerMask}))
    candidates.push_back(&collider->object());
  return bestSeen(sight, candidates, true);
}
