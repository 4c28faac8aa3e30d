/*
 * Prepares pulls that bring a body part of one unit to a meeting point at another. In both entry
 * points myHit is the unit that moves and target the one that stays; they differ in which part
 * belongs to which. A successful call replaces activePullIn with a new copy holding start and end
 * positions, and otherwise leaves it as it was.
 */
#include "battle/hits/PullIn.h"

#include "battle/objects/StageObject.h"
#include "battle/objects/TagManager.h"
#include "engine/core/space.h"

DESCRIBE("PullIn", PullIn, void, delay, duration, speed, targetDistance, targetPosOffset, toNearest, characterCustomPart, characterBodyPart,
         enemyCustomPart, enemyBodyPart, forceStand, ignoreStun, directionMove, lockMove);

static bool namesBothParts(const PullIn& pull) { return pull.enemyBodyPart != BodyPart::none && pull.characterBodyPart != BodyPart::none; }

static Ref<StageObject> nearestFoe(const StageObject& of) {
  constexpr GetTargetType foes = GetTargetType::Opponent | GetTargetType::NoSelf | GetTargetType::Target | GetTargetType::NoCar;
  // Takes the first living target, so the result depends on the order of the list.
  for (const Ref<TagMark>& mark : TagManager::I()->GetSpawnTargets(of.m_targetController, foes))
    if (mark && mark->owner && !mark->owner->IsDied) return mark->owner;
  return nullptr;
}

static Vec3 meetingPoint(const PullIn& pull, const StageObject& still, BodyPart part) {
  // A foe found near the still unit replaces that unit's part as the meeting point; without one,
  // the part is used. The offset turns with the still unit either way.
  const Ref<StageObject> nearest = pull.toNearest ? nearestFoe(still) : nullptr;
  return (nearest ? nearest->GetPosition(BodyPart::root) : still.GetPosition(part)) + still.rotation() * pull.targetPosOffset;
}

static Ref<PullIn> startPull(const PullIn& pull, StageObject& moving, BodyPart part, Vec3 meet, bool lockMove, int moveHash) {
  const Ref<PullIn> running = make<PullIn>(pull);
  // The lock needs the consent of both the caller and the record.
  running->lockMove = lockMove && pull.lockMove;
  running->moveHash = lockMove ? moveHash : 0;
  running->delayTemp = pull.delay;
  running->durationTemp = pull.duration;
  running->startPosition = moving.position();
  if (pull.forceStand) {
    moving.ForceGrounded();
    // Grounding can change the height, so it is read again before the end position is worked out.
    running->startPosition.y = moving.position().y;
  }
  // The whole unit moves by what its part lacks: at the origin, with a hand at (0, 1, 1) and a
  // meeting point of (0, 1, 5), it ends at (0, 0, 4).
  running->position = running->startPosition + (meet - moving.GetPosition(part));
  return running;
}

void BattleUtility::ProcessPullSelfIn(Ref<PullIn>& activePullIn, const PullIn& pull, IHit& myHit, bool lockMove, int moveHashCode,
                                      IHit& target) {
  if (!namesBothParts(pull)) return;
  const Vec3 meet = meetingPoint(pull, target, pull.enemyBodyPart);
  if (!space::same(meet, space::nowhere)) activePullIn = startPull(pull, myHit, pull.characterBodyPart, meet, lockMove, moveHashCode);
}

void BattleUtility::ProcessPullEnemyIn(Ref<PullIn>& activePullIn, const PullIn& pull, IHit& myHit, bool lockMove, int moveHashCode,
                                       IHit& target) {
  // Here the part of the moving unit is checked, since the distance is measured from it.
  if (!namesBothParts(pull) || space::same(myHit.GetPosition(pull.enemyBodyPart), space::nowhere)) return;
  activePullIn = startPull(pull, myHit, pull.enemyBodyPart, meetingPoint(pull, target, pull.characterBodyPart), lockMove, moveHashCode);
}
