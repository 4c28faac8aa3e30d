/*
 * Runs fights between two line-ups with one set of rules in DuelManager, which the ladder and the
 * duels for a mount adjust through small overrides. A death goes first to
 * OnCharacterDiedCheckGameEnd, which hands over loot and, for a wagon, starts the end check;
 * JudgeFightEnd then turns that check into a verdict. When the time is up, the verdict comes from
 * WinsAtTimeOut of the mode. LifeSum supplies the numbers for that comparison.
 */
#include "battle/modes/duels.h"

#include "battle/loading/State_InGame_Initialize_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/SpawnOrder.h"
#include "battle/manager/sides.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/dice.h"
#include "battle/objects/messages.h"
#include "battle/session/GameInfo.h"
#include "battle/session/fighters.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/SiegeCar.h"
#include "services/ConstUtility.h"
#include "ui/views/shell.h"

DESCRIBE("M.Battle.InGameManager_Arena", InGameManager_Arena, InGameManager_Base);
DESCRIBE("M.Battle.InGameManager_Pets", InGameManager_Pets, InGameManager_Base);

// Null entries are skipped. For an empty list `full` stays 0, and share() then gives 0 instead of
// dividing by it.
LifeSum LifeSum::of(const Characters& units) {
  LifeSum sum;
  for (const Ref<Character>& unit : units)
    if (unit) {
      sum.current += unit->currentLifePoints();
      sum.full += unit->LifePoints();
    }
  return sum;
}

// --- all duels

void DuelManager::ShowEmoji(EmojiCause cause) {
  const auto emoji = make<EmojiMessage>();
  // The cause travels as a plain number, so the values of EmojiCause are part of the message
  // format and can't be reordered freely.
  emoji->tpye = int(cause);
  messages.send(ConstUtility::MESSAGEMOJI, emoji);
}

// Unlike in a stage, the skills are ready from the start.
Routine DuelManager::StartBattle() {
  // The order counts: the UI is updated one frame after the preparation, the cars come in before
  // the fight opens, and the emoji for the start is sent last.
  PrepareStart();
  co_await frame();
  UpdatePlayerUI();
  co_await BringInCars();
  co_await OpenFight();
  AnnounceStart();
  ShowEmoji(EmojiCause::start);
}

bool DuelManager::IsTeachingFight() const { return isTeach(); }

void DuelManager::InitOpponent_2(const Ref<Character>& unit, const Ref<FightDataVo>& property, bool isSiege, bool isInvincible) {
  InGameManager_Base::InitOpponent_2(unit, property, isSiege, isInvincible);
  // A negative `pos` marks the record of a car. Fighters get the technology of the opponent in any
  // case, a car's record only when the unit is the siege unit itself: `pos` -1 with `isSiege`
  // false gets nothing here.
  const bool isCar = property->pos < 0;
  if (!isCar || isSiege) ApplyTechnology(unit, GameInfo::descriptor().opBuffs_technology, isCar);
}

// Unlike in other fights, called units keep their own career, and no coefficient changes their strength.
void DuelManager::SpawnCharacter(const SpawnOrder& order) {
  const Ref<SmartSpawnScript> side = SpawnManager::I()->GetSideSpawn(order.isFriend);
  Ref<FightDataVo> property;
  for (int i = 0; i < order.num; ++i) {
    // A troop fetches its record once and shares it among its units; otherwise each unit gets a
    // record of its own, so that one doesn't change with another.
    if (!property || !CallsAsOneTroop()) property = GetFightData(order.fighter());
    // The first unit stands exactly where the order says. Later ones get a random spawn point of
    // their side, or the order's position too if the side or the point is missing.
    const Ref<SceneObject> point = i && side ? side->GetSpawnPoint(Dice::below(3)) : nullptr;
    const Ref<Character> unit = property ? TakeFromPool(order.obj, {point ? point->position() : order.position, order.rotation}) : nullptr;
    // A failure ends the whole order: if the third of five units can't be made, the first two stay
    // and the last two aren't tried.
    if (!unit) return logError(format("the unit {0} can't be called", order.petId));
    if (order.master) unit->master(order.master);
    if (CallsAsOneTroop()) showNoBar(*unit);
    EnterCalled(unit, property, order.isFriend);
    unit->ResetAI();
  }
}

void DuelManager::OnCharacterDiedCheckGameEnd(const Message& m) {
  const auto death = m.data.as<CharacterDiedEveneMessage>();
  const Ref<Character> dead = NoteDeath(death->died);
  // After the end is decided, a death brings no more loot, no emoji and no second end check.
  if (!dead || isGameEnd) return;
  const bool own = isOwnSide(*dead);
  if (!own) DropFor(dead);
  // Loot comes before this test, so an enemy wagon drops some as well. From here on only the fall
  // of a wagon matters.
  if (!cast<SiegeCar>(dead)) return;
  WaitFightEndCheck(EndCheck(dead, own, false, death->sceneDestroy));
  ShowEmoji(own ? EmojiCause::ownCarFell : EmojiCause::enemyCarFell);
}

// The first rule that fits decides: time, then a loss on the player's side, then the fall of an
// enemy wagon, then the loss of a final target. If none fits, the result is empty and there is no
// verdict yet.
InGameManager_Base::Win DuelManager::JudgeFightEnd(const EndCheck& check) {
  if (check.timeEnd) return WinsAtTimeOut();
  if (check.isPlayer) return false;
  if (cast<SiegeCar>(check.bSObj) && !isOwnSide(*check.bSObj)) return true;
  if (check.bSObj && check.bSObj->IsTag(StageObjectTag::FinalTarget)) return false;
  return {};
}

// --- the ladder

bool InGameManager_Arena::WinsAtTimeOut() const {
  // Shares are compared, not points: 300 of 1000 (0.3) beats 500 of 2000 (0.25). Equal shares are
  // no win, and neither is an enemy side without any life to measure, which the test of
  // `enemy.full` excludes.
  const LifeSum own = LifeSum::of(units.mine.fighters), enemy = LifeSum::of(units.theirs.fighters);
  return enemy.full > 0 && own.share() > enemy.share();
}

// --- duels for a mount

namespace {
class State_InGame_Initialize_Pets : public State_InGame_Initialize_Base {
  Records IdolsOf(bool) const override { return {}; }
};
}  // namespace

void InGameManager_Pets::AddLoadingState() { m_StateManager.AddState<State_InGame_Initialize_Pets>(State::INITIALIZE, this); }

// Enemies can drop loot again when they are removed, not only when they die. These duels have no `dropMode` yet, and so no loot.
void InGameManager_Pets::OnCharacterDestroy(const Message& m) {
  const Ref<Character> gone = cast<Character>(m.data.as<CharacterDestroyMessage>()->object);
  // Called units have a master and are left out, so that calling more of them doesn't bring more
  // loot.
  if (gone && !gone->hasMaster() && !isOwnSide(*gone) && !isGameEnd) DropFor(gone);
  DuelManager::OnCharacterDestroy(m);
}

// Only enemies leave remains, and only once all spawning is over while the fight is still
// undecided.
bool InGameManager_Pets::LeavesRemains(const BattleStageObject& dead) const {
  return !isOwnSide(dead) && !isGameEnd && SpawnManager::I()->IsSpawnEnd();
}
