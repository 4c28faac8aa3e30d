/*
 * Turns projectile records into flying effects. castProjectile finds out when a move's projectile
 * is due and calls CreateProjectile; CreatepP2Projectile launches one that another projectile
 * brings forth. Both build a short-lived ProjectileLaunch, which picks a target, works out the
 * start pose, shows the effect and gives its ProjectileMoveScript the guidance. The last position
 * and rotation aimed at are kept in the move or the parent projectile, so that a later launch
 * without a target can reuse them.
 */
#include "battle/hits/launch.h"

#include "battle/hits/ProjectileMoveScript.h"
#include "battle/hits/effects.h"
#include "battle/hits/placement.h"
#include "battle/objects/BattleStageObject.h"
#include "battle/objects/TagManager.h"
#include "battle/objects/dice.h"
#include "battle/objects/space.h"
#include "battle/records/MoveInfo.h"
#include "engine/core/space.h"
#include "stage/effects/EffectController.h"

// Draws a random point in an ellipsoid with the half-axes `reach`. Points outside the unit ball
// are drawn again: (1, 1, 0) has the squared length 2 and is rejected, while (0.5, 0.5, 0) passes
// and gives (1, 0.5, 0) for a reach of (2, 1, 0).
static Vec3 spreadWithin(Vec3 reach) {
  if (space::zero(reach)) return {};
  Vec3 point;
  do point = Vec3{Dice::between(-1, 1), Dice::between(-1, 1), Dice::between(-1, 1)};
  while (point.dot(point) > 1);
  return reach.times(point);
}

namespace {
// One launch of a projectile, by a move or, with `parent`, by another projectile.
class ProjectileLaunch {
 public:
  ProjectileLaunch(const Ref<StageObject>& owner, const Ref<SceneObject>& from, Projectile& entry, const Ref<MoveInfo>& move,
                   Projectile* parent = nullptr, TagMarks parentTargets = {})
      : owner(owner), from(from), entry(entry), move(move), parent(parent), parentTargets(std::move(parentTargets)) {}

  Ref<EffectController> launch() {
    const Placement how = Placement::of(entry, entry.positionOffSet + spreadWithin(entry.randomPosOffset), entry.positionOffSetSpace);
    // The target must be chosen before Place is built, since Place resolves its anchor in the
    // constructor.
    if (!entry.projectilePrefab || !chooseTarget(how)) return nullptr;
    const Place place(how, *owner, from, target);
    const Pose pose = startPose(how, place);
    const Ref<EffectController> effect = BattleUtility::showEffect(
        entry.projectilePrefab,
        {.pose = pose, .scale = owner->scale(), .duration = entry.duration * stretch(), .limited = false, .keepsPaceOf = owner});

    const Ref<ProjectileMoveScript> script = effect->object().getOrAdd<ProjectileMoveScript>();
    // The object may already carry a script, so the reset has to come before the fields of this
    // launch are set.
    script->ResetDataBeforePool();
    script->guidance = guidance(pose.rotation);
    script->lockTarget = lockedTargets();
    script->scale = owner->scale();
    script->Initialize(owner, move, entry);
    place.hang(effect->object());
    return effect;
  }

 private:
  bool asksFor(GetTargetType flag) const { return has(entry.spawnProjectileTargetType, flag); }
  bool homes() const { return entry.moveToTarget || entry.followTarget || entry.followRotation; }
  std::optional<Vec3> chosenPoint() const {
    return !parent && move->movePosition ? std::optional(move->movePosition->position) : std::nullopt;
  }
  // The reference leads into the move or the parent, so what towardsTarget writes through it
  // outlives this launch.
  std::optional<Vec3>& lastPosition() const { return parent ? parent->lastProjectileTargetPosition : move->lastProjectileTargetPosition; }
  std::optional<Quat>& lastRotation() const { return parent ? parent->lastProjectileTargetRotation : move->lastProjectileTargetRotation; }

  TagMarks lockedTargets() const {
    if (!asksLockedTargets(entry.getTargetType)) return {};
    return parent ? parentTargets : TagManager::I()->GetHitTargets(owner->m_targetController, nullptr, entry.getTargetType);
  }

  TagMarks candidates() const {
    const GetTargetType type = entry.spawnProjectileTargetType;
    if (asksFor(GetTargetType::Trigger)) {
      const StageObjects touched = entry.trigger ? entry.trigger->hitTargets() : StageObjects();
      TagMarks marks = TagManager::I()->GetHitTargets(owner->m_targetController, &touched, type | GetTargetType::NoSortDistance,
                                                      parentTargets.empty() ? nullptr : &parentTargets);
      return TagManager::SortByDistance(from, marks);
    }
    if (parent && (asksLockedTargets(type) || asksLockedTargets(entry.getTargetType))) return parentTargets;
    return spawnCandidates(*owner, type, entry.getTargetType);
  }

  bool suits(const Ref<StageObject>& unit) const {
    if (!unit || !TagManager::IsInArea(&owner->area(), &unit->area())) return false;
    if (TagManager::IsRemoveInvalidTarget(*unit, entry.spawnProjectileTargetType)) return false;
    if (parent) return true;  // a child may aim at the dead
    return !unit->IsDied && !(unit->isStatic && asksFor(GetTargetType::NoStatic)) && !(unit->isSiege() && asksFor(GetTargetType::NoCar));
  }

  bool chooseTarget(const Placement& how) {  // false: it isn't launched
    if (!parent && asksFor(GetTargetType::SelectPosition)) return true;
    const TagMarks marks = candidates();
    // The search runs if something will use the target. If no mark suits, the target stays null
    // and the launch still goes ahead, because ReturnIfNoTarget asks whether there were marks at
    // all.
    if (how.needsTarget() || homes() || entry.lookAtTarget || entry.moveToPosition)
      if (const auto found = std::ranges::find_if(marks, [this](const auto& mark) { return mark && suits(mark->owner); });
          found != marks.end())
        target = (*found)->owner;
    return !marks.empty() || !asksFor(GetTargetType::ReturnIfNoTarget);
  }

  Vec3 basePoint(const Place& place) const {
    if (asksFor(GetTargetType::SelectPosition) && chosenPoint()) return *chosenPoint();
    const bool plain = entry.bodyPart == BodyPart::none && entry.customBodyPart.empty();
    if (entry.basedUpon == GameObjectBasedUpon::Target && !target && plain) return from->world() * entry.positionOffNull;
    return place.anchor()->position();
  }

  Pose startPose(const Placement& how, const Place& place) const {
    // The base point is grounded before the offset is added, so the offset's height survives: with
    // stickGround, ground at 0 and an offset of 1.5, the start height is 1.501.
    Pose pose{how.grounded({basePoint(place), {}}).position + place.offset(), place.rotation()};
    const std::optional<Vec3> aim = entry.lookAtTarget ? aimPoint() : std::nullopt;
    if (!aim) return pose;
    const Quat facing = from->world().rotation;
    pose.rotation = space::fromTo(facing * space::forward, *aim - pose.position) * (parent ? Quat() : facing);
    return pose;
  }

  // A child aims at its target or not at all. For a move, the chosen point comes first, then the
  // target's body part, then the last position aimed at.
  std::optional<Vec3> aimPoint() const {
    if (parent) return target ? std::optional(target->position()) : std::nullopt;
    if (chosenPoint()) return chosenPoint();
    return target ? BattleUtility::GetBodyPartPosition(target, entry.moveToBodyPart) : lastPosition();
  }

  // Returns a factor for the duration of the flight. It is above 1 if the thrower reaches farther than the move says.
  float stretch() const {
    // With an attackDistance of 5 and a thrower that reaches 8, the factor is 1.6, and a duration
    // of 2 becomes 3.2. The test for a distance above 0 also prevents a division by zero.
    const Ref<BattleStageObject> thrower = parent ? nullptr : cast<BattleStageObject>(owner);
    return thrower && move->attackDistance > 0 ? std::max(1.f, thrower->GetCurrentAttackDistance(move) / move->attackDistance) : 1;
  }

  // Without a target, it flies where the projectile before it flew.
  ProjectileMoveScript::Guidance guidance(Quat facing) const {
    if (!homes() && !entry.moveToPosition) return {};
    ProjectileMoveScript::Guidance way;
    if (target) way = towardsTarget();
    else if (lastPosition())
      way = {.moveToTarget = {},
             .p_moveToPosition = true,
             .moveToPosition = *lastPosition(),
             .moveToRotation = lastRotation().value_or(Quat())};
    // This comes last so that the chosen point wins over the target's position, which
    // towardsTarget has already stored for later launches.
    if (entry.moveToPosition && chosenPoint()) {
      way.p_moveToPosition = true;
      way.moveToPosition = *chosenPoint();
      way.moveToRotation = facing;
    }
    return way;
  }

  // The order of scatter and store matters. A move's projectile with moveToPosition stores the
  // scattered point, so a later one without a target flies to the same spot. A child without
  // moveToPosition stores the exact body part and scatters just its own flight.
  ProjectileMoveScript::Guidance towardsTarget() const {
    Pose part = BattleUtility::GetBodyPartPositionAndRotation(target, entry.moveToBodyPart);
    if (entry.moveToPosition && !parent) part.position += spreadWithin(entry.randomMoveToPos);
    lastPosition() = part.position;
    lastRotation() = part.rotation;
    if (!entry.moveToPosition && parent) part.position += spreadWithin(entry.randomMoveToPos);
    return {homes() ? target : nullptr, entry.moveToTarget, entry.followTarget, entry.followRotation,
            entry.moveToPosition,       part.position,      part.rotation};
  }

  const Ref<StageObject> owner;
  const Ref<SceneObject> from;
  Projectile& entry;
  const Ref<MoveInfo> move;
  Projectile* const parent;
  const TagMarks parentTargets;
  Ref<StageObject> target;
};
}  // namespace

void BattleUtility::castProjectile(Projectile& entry, const Ref<MoveInfo>& move, const Ref<StageObject>& owner,
                                   const Ref<IOnTriggerTest>& body) {
  // The first call sets up the casting state, with one `casted` flag per casting frame. Later
  // calls keep the first `body` as the trigger.
  if (!std::exchange(entry.firstCast, true)) {
    entry.casting = true;
    entry.casted.assign(entry.castingFrames.size(), false);
    entry.trigger = body;
  }
  if (!entry.casting || (entry.useConditions && !move->confirms(entry))) return;
  for (size_t i = 0; i < entry.casted.size(); ++i) {
    // A frame counts once it is reached or passed, so skipped frames lose nothing: with casting
    // frames 5 and 8 and a jump from frame 4 to 9, both launches happen in this call.
    if (entry.casted[i] || move->currentFrame < entry.castingFrames[i]) continue;
    // Set before the launch, so a launch that returns null isn't tried again.
    entry.casted[i] = true;
    CreateProjectile(owner, owner->m_transform, entry, move);
  }
}

Ref<EffectController> BattleUtility::CreateProjectile(const Ref<StageObject>& owner, const Ref<SceneObject>& ownerTr, Projectile& entry,
                                                      const Ref<MoveInfo>& move) {
  if (!owner || !ownerTr) return nullptr;
  entry.gaugeGainOnHit = float(move->gaugeGainOnHit);
  entry.opGaugeGainOnHit = float(move->opGaugeGainOnHit);
  entry.rageOnHit = float(move->rageOnHit);
  return ProjectileLaunch(owner, ownerTr, entry, move).launch();
}

Ref<EffectController> BattleUtility::CreatepP2Projectile(const Ref<StageObject>& owner, const Ref<SceneObject>& center,
                                                         const TagMarks& parentTargets, Projectile& entry, const Ref<MoveInfo>& move,
                                                         Projectile& parentEntry) {
  entry.isChaos = parentEntry.isChaos;
  return ProjectileLaunch(owner, center, entry, move, &parentEntry, parentTargets).launch();
}
