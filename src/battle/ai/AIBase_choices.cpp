// Chooses the move to cast and its target.
#include <algorithm>

#include "battle/ai/AIBase.h"
#include "battle/hits/Projectile.h"
#include "battle/objects/TargetController.h"
#include "battle/objects/dice.h"
#include "battle/objects/nearest.h"
#include "battle/records/Hit.h"
#include "battle/records/MoveInfo.h"
#include "battle/units/Character.h"
#include "engine/core/space.h"
#include "framework/TimeManager.h"

// last starts at -999, so the first choice after Init doesn't have to wait.
float AIBase::Pace::since() const { return TimeManager::fixedTimeUnPause() - last; }
void AIBase::Pace::restart() { last = TimeManager::fixedTimeUnPause(); }
// Draws a wait of at least 0.25: a roll of 0.8 gives 0.4, a roll of 0.3 gives 0.25. It leaves last
// alone, so the wait counts from the latest restart().
void AIBase::Pace::soon() { spacing = std::max(0.25f, Dice::value() * 0.5f); }

// --- the move

void AIBase::SelectSkill() {
  // Equality returns, too, so even a spacing of 0 allows just one choice at any one time.
  if (skillPace.since() <= skillPace.spacing) return;
  skillPace.restart();
  // A skill may replace a move that is chosen but not cast yet. Normal attacks are tried only
  // while there is no move at all, and are validated against the unit itself.
  bool picked = AutoUseSkill() && pickLast(skills, currentAttackTarget);
  if (!currentMove) picked = pickLast(normalAttacks, character);
  // Nothing could be picked, so the moves that were set aside get another chance.
  if (!picked) currentInValidateMove.clear();
  if (currentMove) skillPace.spacing = skillUpdateSpacing;
  else skillPace.soon();
  lastMove = currentMove;
}

bool AIBase::pickLast(const std::vector<std::string>& names, const Ref<BattleStageObject>& against) {
  for (size_t i = names.size(); i--;) {
    const Ref<MoveInfo> move = character->GetMove(names[i]);
    if (!move || currentInValidateMove.contains(names[i]) || !character->ValidateMoveExecution(move, against)) continue;
    currentMove = move;
    return true;
  }
  return false;
}

// --- the target

static bool namesSomebody(GetTargetType kind) {
  using enum GetTargetType;
  return has(kind, Opponent | Friend | Self | AttackLockTarget | LockTarget | Obstacles);
}

void AIBase::aimAt(const Ref<BattleStageObject>& target) {
  currentAttackTarget = target;
  // Both fields are set together, so the scene object belongs to the chosen target.
  currentAttackTargetTr = target ? &target->object() : nullptr;
}

void AIBase::ResetTarget() {
  if (aiData) aiData->SeeObjectList = aiData->SeeSimilarList = {};
  aimAt(nullptr);
}

void AIBase::CheckAttackTargetValid() {
  if (currentAttackTarget && (currentAttackTarget->IsDied || currentAttackTarget->IsInvincable())) aimAt(nullptr);
}

void AIBase::SelectAttackTarget() {
  if (!currentMove || (currentMove == lastMove && targetPace.since() < targetPace.spacing)) return;
  SelectAttackTarget(currentMove);
  // The move found no target and was set aside. It is dropped here, so that SelectSkill takes
  // another one.
  if (currentInValidateMove.contains(currentMove->moveName)) currentMove = nullptr;
}

void AIBase::SelectAttackTarget(const Ref<MoveInfo>& move) {
  ResetTarget();
  aimAt(CanSeeAttack(*aiData, object().position(), *targetController, move));
  targetPace.restart();
  // A move that names nobody can go ahead without a target, but if one was seen, it is used.
  needTarget = currentAttackTarget || namesSomebody(GetMoveTargetType(*move));
  // If Skill3 finds nobody, it is set aside and the next step can try Skill2, then Skill1, then
  // the attacks. The first move that can go ahead clears the list.
  if (needTarget && !currentAttackTarget && currentInValidateMove.insert(move->moveName).second) {
    skillPace.spacing = targetPace.spacing = 0;  // so that the next step tries another move
    return;
  }
  currentInValidateMove.clear();
  if (currentAttackTarget) targetPace.spacing = selectTargetUpdateSpacing;
  else if (!needTarget) targetPace.soon();
}

GetTargetType AIBase::GetMoveTargetType(const MoveInfo& move) {
  // The first hit decides, and projectiles count only for moves without hits.
  if (!move.hits.empty()) return move.hits.front()->getTargetType;
  if (move.projectiles.empty()) return GetTargetType::None;
  const Projectile& first = *move.projectiles.front();
  return namesSomebody(first.spawnProjectileTargetType) ? first.spawnProjectileTargetType : first.getTargetType;
}

Ref<BattleStageObject> AIBase::CanSeeAttack(AIData& aiData, Vec3 from, const TargetController& targetController,
                                            const Ref<MoveInfo>& move) {
  using enum GetTargetType;
  // Without a move, or with one that names nobody, the unit looks for opponents.
  const GetTargetType kind = move && namesSomebody(GetMoveTargetType(*move)) ? GetMoveTargetType(*move) : Opponent | NoSelf | Target;
  if (targetController.tags.empty()) return nullptr;
  // This refers to aiData's own list, not to a copy.
  AIData::Seen& seen = aiData.see(*targetController.tags.front(), kind, true);
  if (seen.empty()) return nullptr;
  // The random choice is made among all units seen, before the list is cut to the nearest.
  if (has(kind, RandomTarget)) return seen[size_t(Dice::below(int(seen.size())))];
  keepNearest(seen, 10, [&](const Ref<BattleStageObject>& one) { return space::distance(one->position(), from); });
  return seen.front();
}
