/*
 * Drives a unit step by step: OnUpdate drops a target that is no longer valid, lets a move be
 * chosen, then a target for that move, and walks until the target is within attackArea before
 * casting. currentMove and the two currentAttackTarget fields carry the choice from one stage to
 * the next. A unit outside the battle area is sent back first. Init must run before the steps do
 * anything, and CleanUp drops the references, after which OnUpdate returns at once.
 */
#include "battle/ai/AIBase.h"

#include "battle/ai/AiController.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/movement/NavMeshDriver.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/TargetController.h"
#include "battle/objects/dice.h"
#include "battle/objects/messages.h"
#include "battle/objects/space.h"
#include "battle/units/Character.h"
#include "engine/core/space.h"
#include "framework/TimeManager.h"

DESCRIBE("AIBase", AIBase, void, aiStop, BehaviorName, FriendlyName, skills, normalAttacks, storeReduceHp, ownerScale, atkdis,
         selectTargetUpdateSpacing, skillUpdateSpacing, isSiegeCarSpawner, isSkillTargetToSelf, seeCanAttack, targetType);

// --- set-up and clean-up

void AIBase::Init(const Ref<Character>& unit) {
  character = unit;
  targetController = unit->m_targetController;
  aiCtrl = unit->AiContrl();
  navMeshDriver = unit->object().get<NavMeshDriver>();
  SetNavMeshDriverEnable(false);
  // An existing aiData is kept and only partly reset. Its jsonData is emptied because InitJson
  // refuses to parse over earlier data.
  if (!aiData) aiData = make<AIData>();
  aiData->jsonData = {};
  aiData->storesDamage = storeReduceHp;
  aiData->bodyRadius = unit->BodyRadius();
  aiData->message = aiCtrl ? aiCtrl->aiMessage : "";
  isDoMoveToSceneCenter = isMoveSceneCenter = false;
  skillPace = targetPace = {};
  currentMove = lastMove = nullptr;
  currentInValidateMove.clear();
  lastSeekPos.reset();
}

void AIBase::ResetAI() {
  currentMove = lastMove = nullptr;
  targetPace.soon();
  // With no spacing left, a new move can be chosen as soon as the clock has moved on from the last
  // choice.
  skillPace.spacing = 0;
  SetNavMeshDriverEnable(false);
  ResetTarget();
}

void AIBase::DisableBehavior() {
  isEnable = false;
  SetNavMeshDriverEnable(false);
}

void AIBase::CleanUp() {
  // This needs character, so it comes before the references are dropped. Otherwise a move that
  // ends later would still call OnMoveEnd here. A second CleanUp finds no character and skips it.
  if (character && character->controlsScript()) character->controlsScript()->moves.OnCurrentMoveExit.removeAll(this);
  aimAt(nullptr);
  character = nullptr;
  targetController = nullptr;
  navMeshDriver = nullptr;
  lastAttackTargetTr = nullptr;
  currentMove = lastMove = nullptr;
  aiData = nullptr;
}

// --- each step

bool AIBase::isBusy() const { return !MoveInfo::IsInCancelableFrame(character->currentMove()); }
// The unit is outside the battle area and isn't walking back: a hit stopped it, or its way ended beside a target at the border.
bool AIBase::isStranded() const {
  const bool isWalking = navMeshDriver && navMeshDriver->IsEnabled() && navMeshDriver->IsTargetSet();
  // A unit without a driver can't walk back, so it never counts as stranded.
  return navMeshDriver && !isWalking && !IsInCurrentBattleScreenArea();
}
bool AIBase::IsInCurrentBattleScreenArea() const { return BattleUtility::IsInCurrentBattleSceneArea(character->area()); }

void AIBase::OnUpdate() {
  // While the running move can't be cancelled, nothing below happens, not even the check of the
  // target.
  if (!isEnable || aiStop || !character || !targetController || !aiCtrl || isBusy()) return;
  CheckAttackTargetValid();
  // The move comes first, because the kind of target to look for depends on it.
  SelectSkill();
  SelectAttackTarget();
  if (isMoveSceneCenter && IsInCurrentBattleScreenArea()) {  // the unit is back, and chooses again
    SetNavMeshDriverEnable(false);
    isMoveSceneCenter = false;
    currentMove = nullptr;
    // Without this, the waits set by earlier choices would hold up the new one.
    skillPace.spacing = targetPace.spacing = 0;
  } else if (MoveToAttackTargetToAttack()) {
    isDoMoveToSceneCenter = isMoveSceneCenter = false;
  } else if (!isDoMoveToSceneCenter || isStranded()) {
    // isDoMoveToSceneCenter keeps this from running again at each step. A stranded unit goes
    // through it once more.
    returnToScreen();
  }
}

void AIBase::returnToScreen() {
  if (!IsInCurrentBattleScreenArea()) {
    // The value (1, 1) makes approachPoint aim at the centre itself instead of a place beside it.
    attackArea = {1, 1};
    currentMove = nullptr;
    const Ref<SceneObject> centre = BattleUtility::GetCurrentBattleCenterTransform();
    if (!centre) return;
    currentAttackTargetTr = centre;
    needTarget = false;
    const Vec3 here = character->position();
    // Only x is taken from the point found, so the unit keeps its height and depth: from (30, 0,
    // 4) towards x = 10 it walks to (10, 0, 4).
    SetDestination({GetTargetPos(false).x, here.y, here.z});
    isMoveSceneCenter = true;
  }
  // This is set inside the area, too: there the unit has nothing to do and simply waits for a move
  // and a target.
  isDoMoveToSceneCenter = true;
}

// Walks until the current move reaches its target, then casts it. Returns false outside the battle area, or without a move or its target.
bool AIBase::MoveToAttackTargetToAttack() {
  if (!currentMove || (needTarget && !currentAttackTargetTr)) return false;
  // The reach is worked out here at each step, before InAttackArea and GetTargetPos read it.
  if (needTarget) faceTarget();
  if (!IsInCurrentBattleScreenArea()) {
    // Clearing this lets OnUpdate go on to returnToScreen within the same step.
    isDoMoveToSceneCenter = false;
    return false;
  }
  if (needTarget && !InAttackArea(currentAttackTargetTr->position())) {
    // A SiegeCarItem doesn't walk. It keeps its move and waits until the target is within reach.
    if (!character->IsTag(StageObjectTag::SiegeCarItem)) SetDestination(GetTargetPos(false));
    return true;
  }
  if (needTarget) engage();
  // The move stays chosen while it can't be cast yet, and the unit holds its place.
  if (!character->HasEnoughCD(currentMove->moveName)) return true;

  const Ref<ControlsScript> controls = character->controlsScript();
  // currentMove is emptied before the cast starts, so the same choice isn't cast twice.
  UseSkill(std::exchange(currentMove, nullptr));
  // Subscribing after the cast means that this subscription misses an exit raised inside UseSkill.
  controls->moves.OnCurrentMoveExit.addOnce(this, &AIBase::OnMoveEnd);
  return true;
}

void AIBase::faceTarget() {
  GetAttackArea(currentMove, currentAttackTarget ? currentAttackTarget->BodyRadius() : 0.1f);
  SetRotate(currentAttackTargetTr->position());
}

// Within reach, the unit stops and locks on to its target. Flying units that fight hand to hand go to the target's height.
void AIBase::engage() {
  using enum StageObjectTag;
  SetNavMeshDriverEnable(false);
  const Ref<BattleStageObject> target = currentAttackTarget;
  if (!target) return;
  SetTarget(target);
  const Ref<FightDataVo> record = character->FightRoleVo();
  if (!(character->IsTag(Fly) || character->IsTag(FlyToFloor)) || !record || record->atk_type != 1 || target->IsTag(SiegeCar)) return;
  if (target->IsTag(Floor)) character->UpdateSubduction(Floor, target->BodyRadius());
  else if (target->IsTag(Fly)) character->UpdateSubduction(Fly, target->BodyRadius());
}

void AIBase::SetTarget(const Ref<BattleStageObject>& target) {
  const StageObjects locked = character->GetLockTarget();
  // A target that is already locked first is left alone, so the lock isn't cleared and set again
  // at each step.
  if (target->m_tags().empty() || (!locked.empty() && locked.front().get() == target.get())) return;
  character->ClearLockTarget();
  character->AddlockTarget(target);
}

void AIBase::UseSkill(const Ref<MoveInfo>& move) {
  character->controlsScript()->moves.SetMoveToMove(MoveSetScript::InstantiateMove(character->currentMove(), move));
}

void AIBase::OnMoveEnd() {
  // With lastMove gone, a move that is already chosen may look for its target again without
  // waiting for targetPace.
  lastMove = nullptr;
  skillPace.restart();
  skillPace.soon();
}

// --- getting within reach

void AIBase::GetAttackArea(const Ref<MoveInfo>& move, float targetRadius) {
  const auto reach = [&](float length) {
    // The gap between the two bodies counts, but a big attacker loses at most a tenth of its
    // scaled reach. With length 2, scale 1, atkdis 0 and an own radius of 1, a target of radius
    // 0.5 gives max(1.8, 1.5) = 1.8, and one of radius 1.5 gives 2.5. A large atkdis can make the
    // result negative, which approachPoint handles.
    return std::max(length * ownerScale * 0.9f - atkdis, length * ownerScale + targetRadius - character->BodyRadius() - atkdis);
  };
  attackArea = {reach(character->GetCurrentAttackDistance(move)), reach(character->GetCurrentAttackDisWidth(move))};
}

bool AIBase::InAttackArea(Vec3 position) const {
  // The offset is turned into the unit's own axes: z lies ahead, x sideways. Only the size counts,
  // so a target behind the unit is within reach, too.
  const Vec3 off = character->rotation().inverse() * (position - character->position());
  return std::abs(off.z) <= attackArea.x && std::abs(off.x) <= attackArea.y;
}

Vec3 AIBase::GetTargetPos(bool ignoreTime) {
  const float now = TimeManager::fixedTimeUnPause();
  // The place is kept for half a second, so that the path isn't planned anew at each step. Calls
  // with ignoreTime neither use nor change the kept place.
  if (!ignoreTime && lastSeekPos && now - lastSeekTime < 0.5f) return *lastSeekPos;
  if (std::exchange(lastAttackTargetTr, currentAttackTarget) != currentAttackTarget) {  // random distances spread the attackers out
    attackPosRandomY = Dice::between(0.3f, 1);
    attackPosRandomX = Dice::between(0.8f, 1);
  }
  if (!currentAttackTargetTr) return space::nowhere;
  const Vec3 point = approachPoint(currentAttackTargetTr->position());
  if (!ignoreTime) {
    lastSeekTime = now;
    lastSeekPos = point;
  }
  return point;
}

// Returns a place on the unit's own side of the target, well within reach.
Vec3 AIBase::approachPoint(Vec3 target) const {
  if (attackArea == Vec2{1, 1}) return navigation::nearest(target, 1).value_or(target);
  // A distance beyond the reach is cut to 0.8 of it with its sign kept, a shorter one stays. With
  // a reach of 2, 5 becomes 1.6, -5 becomes -1.6 and 1.5 stays 1.5.
  const auto within = [](float off, float reach) { return std::abs(off) > reach ? (off < 0 ? -0.8f : 0.8f) * reach : off; };
  const Vec3 here = object().position() - target, off{within(here.x, attackArea.x), 0, within(here.z, attackArea.y)};
  if (attackArea.x < 0 || attackArea.y < 0) return target + off * 0.1f;  // below 0: the unit walks up to the target
  // The random factors only shorten the offset, so the place stays within reach: 1.6 times 0.9
  // gives 1.44. If no walkable point is found, the offset is used without them.
  return navigation::nearest(target + off.times({attackPosRandomX, 0, attackPosRandomY}), 1).value_or(target + off);
}

bool AIBase::SetDestination(Vec3 destination, float speed) { return navMeshDriver && navMeshDriver->walkTo(destination, speed); }

void AIBase::SetNavMeshDriverEnable(bool on) {
  if (navMeshDriver) navMeshDriver->IsEnabled(on);
}

void AIBase::SetRotate(Vec3 position) {
  if (navMeshDriver && !character->isFixed() && character->CanControlRotation() && character->controlsScript())
    navMeshDriver->RotateFollowCamera2D(position);
}
