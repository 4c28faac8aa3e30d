/*
 * Decides after each physics step what a flying projectile strikes, when it launches its children
 * and when its flight ends. The routine begun by Initialize calls hitPass, which looks for
 * obstacles, then strikes targets, then handles obstacles and timed launches. Strikes come back
 * through contactWith, afterBlow and afterTest, and the last of these launches children that wait
 * for a strike. Contact callbacks merely collect obstacles for the next pass. Blows and launches
 * run other code that may reset the flight, so hit is tested again before it is used.
 */
#include <memory>

#include "battle/buffs/BaseBuff.h"
#include "battle/buffs/BuffSummon.h"
#include "battle/hits/HitStageObjectInfo.h"
#include "battle/hits/ProjectileMoveScript.h"
#include "battle/hits/effects.h"
#include "battle/hits/launch.h"
#include "battle/hits/placement.h"
#include "battle/objects/BattleStageObject.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/TargetController.h"
#include "battle/records/MoveInfo.h"
#include "data/heroes/User_skill_buff.h"
#include "engine/physics/collider.h"
#include "framework/DelayActionManager.h"
#include "stage/effects/EffectManager.h"

// --- after each physics step

Routine ProjectileMoveScript::AsyncWaitForFixedUpdate(int flight) {
  while (flight == flights) {
    // Until onFixed has advanced the clock, the projectile has not flown yet and hits nothing.
    if (currentTime > 0) hitPass(loop.fixedStep);
    co_await frame(Phase::fixed);
  }
}

void ProjectileMoveScript::hitPass(float seconds) {
  // Comes first because the later steps, and the next onFixed, rely on its result.
  CheckHitObstacles();
  if (mayHit(seconds)) strikeAll(*this, &lockTarget);
  if (hit) ProcessHitObstacles();
  if (hit && isDestroy) end();
}

bool ProjectileMoveScript::mayHit(float seconds) {
  // With a delay of 0.05 and steps of 0.02, the rest is 0.03, 0.01 and then below zero, so the
  // third pass is the first that may hit.
  if (delayHit > 0 && (delayHit -= seconds) > 0) return false;
  // Tested before the step is added: a duration of 0.05 with steps of 0.02 allows passes at 0,
  // 0.02 and 0.04. Zero or less sets no limit.
  if (pData->hitDuration > 0 && currentHitDuration > pData->hitDuration) return false;
  currentHitDuration += seconds;
  return hit->getTargetType != GetTargetType::None && !isSpent();
}

void ProjectileMoveScript::end() {
  // Clears the hit first, so a later onDisable finds nothing left to reset.
  ResetDataBeforePool();
  EffectManager::I()->DestroyEffect(Ref<SceneObject>(&object()));
}

void ProjectileMoveScript::showEffect(const Ref<SceneObject>& effect, const SceneObject& at) const {
  if (effect) BattleUtility::showEffect(effect, {.pose = at.world(), .scale = scale});
}

// --- targets

std::optional<ContactPoints> ProjectileMoveScript::contactWith(const Ref<StageObject>& target) {
  const auto points = BattleUtility::TestCollision(target, hurtBoxes, hit->hitConfirmType);
  // Only Trigger hits keep the measured contact points. Others use the line between the centres:
  // from (0, 1, 0) to (4, 1, 0) the middle point is (2, 1, 0).
  if (!points || has(hit->getTargetType, GetTargetType::Trigger)) return points;
  const Vec3 from = projectileCenter->position(), to = target->centerPosition();
  return ContactPoints{from, to, (from + to) * 0.5f};
}

void ProjectileMoveScript::afterBlow(const Ref<StageObject>& target) {
  (hit->hitConfirmType == HitConfirmType::TestTrigger ? hitConfirmOnTestTrigger : hitConfirmOnStrike) = true;
  if (const Ref<EffectController> picture = object().get<EffectController>())  // an effect that flies on can look different after a hit
    picture->AnimatorPlay(false, Animator::StringToHash("Spent"), 0);
  if (pData->moveLinkOnStrike) owner->CastMove(pData->moveLinkOnStrike, true, pData->forceGrounded, false);
  target->CheckBlocking(false);
}

void ProjectileMoveScript::afterTest(const Ref<StageObject>& target) {
  using enum P2PTriggerType;
  // Loops over a copy, because a launch can run code that starts this object anew, and Initialize
  // clears the list.
  for (const Ref<Projectile>& child : std::vector(currentP2PData))
    for (const P2PTriggerType event : {FirstHitTargetDealy, HitTargetDelay, HitTargetTimes, HitAnyDelay})
      ProcessPToP(child, target->m_targetController->CurrentTag(), event);
  if (hit && pData->destroyOnHitOver && isSpent()) isDestroy = true;
}

// --- obstacles

void ProjectileMoveScript::OnTriggerTestEnter(OnTriggerTest& tester, const Ref<Collider>& other) {
  // Solid colliders count only during a flight and on the chosen layers; the base class is told
  // about the others too.
  if (hit && !other->isTrigger && pData->obstaclesLayers.has(other->layer())) hitColliderList.push_back(other);
  IOnTriggerTest::OnTriggerTestEnter(tester, other);
}

void ProjectileMoveScript::OnTriggerTestExit(OnTriggerTest& tester, const Ref<Collider>& other) {
  // Removes one entry only. A collider that touches two volumes is listed twice and stays listed
  // until it has left both.
  if (const auto found = std::ranges::find(hitColliderList, other); found != hitColliderList.end()) hitColliderList.erase(found);
  IOnTriggerTest::OnTriggerTestExit(tester, other);
}

// Only an obstacle ahead stops a projectile.
void ProjectileMoveScript::CheckHitObstacles() {
  // Compares the way from the last free position to the obstacle with the velocity there. At (0,
  // 0, 10), a point 1 ahead gives 10 and counts, while a floor straight below gives 0 and does
  // not.
  hitObstacles = std::ranges::any_of(hitColliderList, [this](const Ref<Collider>& obstacle) {
    return obstacle &&
           (obstacle->closestPoint(projectileCenter->position()) - beforeHitObstaclesPosition).dot(beforeHitObstaclesVelocity) > 0;
  });
}

void ProjectileMoveScript::ProcessHitObstacles() {
  // Children launched by time or by obstacles also wait until delayHit has run out.
  if (delayHit <= 0)
    for (const Ref<Projectile>& child : std::vector(currentP2PData)) {
      // A projectile about to end launches no more by time, but an obstacle can still trigger its
      // children.
      if (!isDestroy) ProcessPToP(child, nullptr, P2PTriggerType::Delay);
      if (hitObstacles) ProcessPToP(child, nullptr, P2PTriggerType::HitObstaclesDelay);
    }
  if (!hitObstacles || !pData->destroyOnHitObstacles) return;
  showEffect(pData->hitGroundPrefab, *projectileCenter);
  isDestroy = true;
}

// --- children

void ProjectileMoveScript::ProcessPToP(const Ref<Projectile>& child, const Ref<TagMark>& target, P2PTriggerType event) {
  const auto launchedBy = [&](P2PTriggerType type) { return int(child->p2pTriggerType) & int(type); };
  if (!hit || child->casted2P || !launchedBy(event) || (child->useConditions && !confirms(*child))) return;
  // Delay outranks the other bits: a child with 1 and 2 combined follows its castingTimes,
  // whichever of the two events arrives.
  if (launchedBy(P2PTriggerType::Delay)) return launchByTime(child);
  const TagMarks targets = child->p2pSpawnInHitPosition && target ? TagMarks{target} : lockTarget;
  // Compared as a whole, so strikes are counted only if HitTargetTimes is the child's sole event;
  // in a combination it launches like the others.
  if (child->p2pTriggerType == P2PTriggerType::HitTargetTimes) launchByCount(child, targets);
  else launchByEvent(child, targets);
}

void ProjectileMoveScript::launchByTime(const Ref<Projectile>& child) {
  // Due times are removed, so each launches once. At 0.3 seconds, {0.1, 0.2, 0.5} yields two
  // launches and keeps 0.5.
  const size_t due = std::erase_if(child->castingTimes, [this](float time) { return currentTime > time; });
  child->casted2P = child->castingTimes.empty();
  for (size_t i = 0; i < due; ++i)
    for (const float delay : child->p2pDelayTriggerTime) CreateP2P(child, lockTarget, delay);
}

void ProjectileMoveScript::launchByEvent(const Ref<Projectile>& child, const TagMarks& targets) {
  // With a count of 2, the first event leaves 1 and the second finishes the child. A count of 0
  // still allows one event.
  child->casted2P = --child->p2pCastingTimes <= 0;
  for (const float delay : child->p2pDelayTriggerTime) {
    // Only launches without delay give the buffs: delays of {0, 0.5} give them once.
    if (delay <= 0) giveTriggerBuffs(*child);
    CreateP2P(child, targets, delay);
  }
}

void ProjectileMoveScript::launchByCount(const Ref<Projectile>& child, const TagMarks& targets) {
  const int strikes = hit->hitGameObjectInfo->GetAllHitTimesInfo_Times(*hit);
  // Counts below 1 name no strike and would otherwise be due at once.
  std::erase_if(child->p2pTimesTrigger, [](int count) { return count < 1; });
  // {1, 3} launches at the first strike and again at the third. If several strikes arrive
  // together, all counts reached are launched.
  const size_t due = std::erase_if(child->p2pTimesTrigger, [strikes](int count) { return strikes >= count; });
  child->casted2P = child->p2pTimesTrigger.empty();
  for (size_t i = 0; i < due; ++i) CreateP2P(child, targets, 0);
}

// Launches a child. A delayed launch takes place even if this flight is over.
void ProjectileMoveScript::CreateP2P(const Ref<Projectile>& child, const TagMarks& targets, float delay) {
  if (!hit || !owner) return;
  child->trigger = this;
  // A hold of its own keeps the move for a delayed launch, after the flight has given up its hold.
  const auto held = std::make_shared<HeldMove>();
  held->hold(move);
  // Captures values rather than this object, which may already be on another flight with other
  // data when the delay ends.
  const auto launch = [owner = owner, center = projectileCenter, targets, child, held, parent = pData] {
    if (center) BattleUtility::CreatepP2Projectile(owner, center, targets, *child, *held, *parent);
  };
  if (delay <= 0) launch();
  else DelayActionManager::I()->DelayAction({owner.get(), launch}, delay);
}

void ProjectileMoveScript::giveTriggerBuffs(const Projectile& child) {
  const Ref<BattleStageObject> unit = cast<BattleStageObject>(owner);
  const Ref<FightDataVo> record = unit && hit ? unit->FightRoleVo() : nullptr;
  // Buffs need an owner with a battle record; for others the launch goes on without them.
  if (!record) return;
  const int attackType = int(move->moveType);
  for (const int id : listOf<int>(child.triggerTimeBuffId)) {
    record->summonData = make<SummonData>(projectileCenter->position());
    unit->buff->AddBuff(unit, attackType, SourceType::Weapon, make<User_skill_buff>(record->lv, id), record);
  }
}
