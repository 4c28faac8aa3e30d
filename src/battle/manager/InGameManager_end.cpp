// Decides whether the fight is over, ends it, and restarts it.
#include "battle/camera/InGameCameraManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/sides.h"
#include "battle/moves/FightHub.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/TagManager.h"
#include "battle/records/MoveInfo.h"
#include "battle/session/FightMission.h"
#include "battle/session/GameInfo.h"
#include "battle/session/Patience.h"
#include "battle/session/launch.h"
#include "battle/session/neighbours.h"
#include "battle/units/SiegeCar.h"
#include "battle/units/kinds.h"
#include "data/stages/Port_copy.h"
#include "engine/motion/tween.h"
#include "framework/FixedMirrorManager.h"
#include "framework/TimeManager.h"
#include "services/Language.h"

// --- the check

InGameManager_Base::Win InGameManager_Base::JudgeFightEnd(const EndCheck& check) { return EndJudge::byRule(check, clock.isTimeEnd); }

// Takes a picture of the field for the result. It must be taken while the units are still there,
// so the callers do it before the remaining enemies are killed and the lists are cleared.
FieldState InGameManager_Base::Survey() const {
  // The tallies are the starting values. They stay if there is no spawn manager or if it knows no
  // enemy life.
  FieldState field{
      .felled = tally.killEnemyCount, .foes = tally.totalEnemyCount, .lifeTaken = tally.killEmenyHp, .foesLife = tally.totalEnemyHp};
  if (const Ref<Character> own = mainstay()) field.mainstay = own->GetHpPercent();
  field.onFoot = isOnFoot();
  for (const Ref<Character>& unit : units.mine.fighters)
    if (unit && unit->FightRoleVo()) field.own.push_back({unit->FightRoleVo()->eid, unit->FightRoleVo()->urlPic, unit->GetHpPercent()});
  if (!SpawnManager::IsValid()) return field;
  field.beaten = SpawnManager::I()->beatenWaves();
  field.foesLeft = SpawnManager::I()->GetJsonStrLastSpawn();
  if (const float all = SpawnManager::I()->GetTotalOpHp(); all > 0) {  // includes enemies that haven't come yet
    field.foesLife = all;
    // Life taken is what is missing from the total: with 1000 in all and 250 left, 750 has been
    // taken.
    field.lifeTaken = all - SpawnManager::I()->GetCurrentTotalHp(true);
  }
  return field;
}

static void holdCamera() {
  if (InGameCameraManager::IsValid()) InGameCameraManager::I()->orbitRig->fixedUserType = true;
}

// Destroys the loser's cars, so that a duel decided by the clock ends like any other.
static void breakCars(InGameManager_Base& battle, bool own) {
  battle.isGameEnd = true;  // so that these deaths bring no loot
  // Loops over a copy, because a death removes the unit from the manager's lists while the loop is
  // running.
  for (const Ref<SiegeCar>& car : std::vector(own ? battle.units.mine.cars : battle.units.theirs.cars))
    if (car && !car->IsDied) car->DoKill(nullptr);
  battle.isGameEnd = false;  // the HUD still has to be updated
}

// Ends the fight if the rule gives a verdict; an empty one lets it go on. The field is surveyed
// first, then isGameEnd stops the clock and further end checks, and after the deaths and any plot
// have run their course FightEndImmediate does the rest.
Routine InGameManager_Base::FightEndCheck(EndCheck check) {
  const Win win = JudgeFightEnd(check);
  if (!win) co_return;
  GameInfo::outcome().field = Survey();
  GameInfo::outcome().verdict = win;
  // The loser's side is the opposite of the verdict: a win passes false and breaks the enemy's
  // cars, a defeat passes true and breaks the player's.
  if (check.timeEnd && HasOvertime()) breakCars(*this, !*win);
  hud().Refresh();
  hud().HideCountdown();
  isGameEnd = true;
  SpawnManager::I()->CloseAllSpawn();
  co_await WaitForTheDead();
  FightHub::EndGame();
  disabledButton = true;

  // Read before the wait below, because the plot is over afterwards. The same value tells
  // FightEndImmediate that the field has been cleared already.
  const bool clearedForPlot = plots().isInPlot() && SpawnManager::I()->IsSpawnEndAny();
  if (clearedForPlot) {
    hud().HideArrows();
    CleanOtherStageObject(player, true);
  }
  while (plots().isInPlot()) co_await frame();
  co_await FightEndImmediate(win, clearedForPlot);
}

// Lets the deaths be seen before the end goes on. If the last kill is shown in slow motion, that
// is what counts; otherwise it waits for the units in waitDestroyObject to vanish. Both waits have
// a limit, so a unit that never vanishes can't hold up the result.
Routine InGameManager_Base::WaitForTheDead() {
  if (lastKill.doEndFixedMirror) {
    const Patience patience(10, "the last kill's slow motion");
    while (TimeManager::IsFixedMirror() && patience.lasts()) co_await frame();
    holdCamera();
    co_return;
  }
  const auto stillThere = [](const Ref<BattleStageObject>& unit) { return unit && unit->object().active(); };
  // Adds up loop.delta to at most 10. Units leave the list in OnCharacterDestroy, and a unit that
  // is merely inactive no longer counts either.
  for (float waited = 0; waited < 10 && std::ranges::any_of(waitDestroyObject, stillThere); waited += loop.delta) co_await frame();
}

// --- the end

void InGameManager_Base::OnFightEnd(const Message& m) {
  // Ignored once the fight is ending, so that the closing routine doesn't run twice.
  if (isGameEnd || !m.data.given()) return;
  // Drops the subscriptions from ReactiveDatas, so that a later change of the settings doesn't
  // reach a battle that is closing.
  reactiveDisposable.clear();
  run(FightEndImmediate(as<bool>(m.data.json), false));
}

// Passes an empty verdict, which is neither victory nor defeat: the crew shows no reaction, and
// loot is kept only with halfAward.
void InGameManager_Base::FightFailureImmediate() {
  if (!isGameEnd) run(FightEndImmediate({}, false));
}

// Waits for the end of the player's move, but not long if it makes no progress.
Routine InGameManager_Base::WaitForPlayersMove() {
  // The budget falls only in frames where the move's currentFrame stands still, and progress
  // doesn't refill it. A move that advances is awaited to its end, while one that is stuck is
  // given up after 91 such frames.
  int budget = 90, lastFrame = -1;
  // A looping move would never end by itself, so it isn't awaited.
  while (budget >= 0 && player && player->currentMove() && !player->currentMove()->canLoopMove) {
    if (std::exchange(lastFrame, player->currentMove()->currentFrame) == player->currentMove()->currentFrame) --budget;
    co_await frame();
  }
}

Routine InGameManager_Base::WaitForConversations() {
  for (int i = 0; i < 3; ++i) co_await frame();  // until the conversations about the end have begun
  while (plots().isConversationActive()) co_await frame();
}

// Covers the car itself and the cards of type 2. Units without a fight record are never counted as
// either.
static bool isCarOrPart(const Ref<StageObject>& unit) {
  constexpr int partCard = 2;
  const Ref<Character> fighter = cast<Character>(unit);
  const Ref<FightDataVo> record = fighter ? fighter->FightRoleVo() : nullptr;
  return record && (record->isSiege || record->base_property()->card_type == partCard);
}

// Makes the living crew cheer, or hang their heads. Returns false if nobody is left.
static bool showOutcome(Characters crew, bool victory) {
  bool isSeen = false;
  for (const Ref<Character>& unit : crew) {
    // Skipped units don't count as seen, so a crew of fallen fighters and car parts gives false
    // and FightEndImmediate doesn't pause for it.
    if (!unit || unit->IsDied || isCarOrPart(unit) || !unit->object().active()) continue;
    isSeen = true;
    if (victory) unit->SetMoveToVictory();
    else unit->SetMoveToFailure();
  }
  return isSeen;
}

// Closes the battle on every path, in a fixed order: freeze the result, stop the fighting, let the
// move and the conversations finish, show the outcome, collect loot, clear the field, show the
// result screen. doClean means that the caller has already closed the spawns and hidden the other
// units.
Routine InGameManager_Base::FightEndImmediate(Win win, bool doClean) {
  const bool victory = win == true;
  isGameEnd = true;
  // FightEndCheck has usually surveyed the field already. The other callers haven't, and it must
  // happen before KillAllEnemy below, or the remaining enemies would look beaten.
  if (!GameInfo::outcome().field) GameInfo::outcome().field = Survey();
  GameInfo::outcome().verdict = win;
  FightHub::EndGame();
  // The result is shown at normal speed, whatever speed the player has chosen.
  TimeManager::GameSpeed(1);
  CheckGameRunInfo(true);
  if (!doClean) {
    hud().HideArrows();
    SpawnManager::I()->CloseAllSpawn();
  }
  units.SetAllAI(false);
  holdCamera();
  SpawnManager::I()->KillAllEnemy();
  GameInfo::battle().BuffSummonKillAllEnemy();
  summons.StopSummonSoroutie();
  co_await frame();
  co_await WaitForPlayersMove();

  plots().message("OnGameEnd");
  plots().message(victory ? "OnGameEnd:1" : "OnGameEnd:0");
  co_await WaitForConversations();
  hud().FadeControls(0.5f);
  const bool outcomeShows = win && showOutcome(units.mine.fighters, victory);
  const bool keepsLoot = victory || GameInfo::descriptor().halfAward;  // halfAward: each kill pays, even if the player gives up
  // Loot that flies to the player needs two seconds. Without any, one second is enough to see the
  // crew's reaction.
  if (keepsLoot && drops().SetFollow()) co_await seconds(2);
  else if (outcomeShows) co_await seconds(1);
  const bool flashes = victory && hud().hudObject();
  // The screen is white before CleanBattle and the hiding of units, so a victory covers their
  // disappearance. The second fade, from 1 to 0, isn't awaited and uncovers the result screen.
  if (flashes) co_await FighteEndWhiteEffect(0, 1, 0.5f);

  CleanBattle();
  killTweens(this);
  FixedMirrorManager::I()->ResetFixedMirror();
  plots().stopConversation();
  hud().ActiveMainUI(false);
  if (flashes) run(FighteEndWhiteEffect(1, 0, 0.3f));
  hud().PlayResultSound(victory);
  if (!doClean) CleanOtherStageObject(nullptr, !victory);
  hud().ShowFightEndUI(win);
}

// Fades by the share of time gone: from 0 to 1 over 0.5, after 0.25 the alpha is 0.5. The clamp
// makes the last step land exactly on the target value.
Routine InGameManager_Base::FighteEndWhiteEffect(float from, float to, float time) {
  for (float gone = 0; gone < time;) {
    gone = std::min(time, gone + loop.delta);
    hud().SetTopBgAlpha(mix(from, to, gone / time));
    co_await frame();
  }
}

// --- clearing up

void InGameManager_Base::CleanBattle() {
  if (SpawnManager::IsValid()) SpawnManager::I()->CloseAllSpawnImmediate();
  // The list is emptied before the towers are destroyed, so nothing that reacts to their end finds
  // them in it.
  for (const Ref<Character>& tower : std::exchange(units.towers, {})) {
    if (!tower) continue;
    tower->StopAI();
    destroy(&tower->object());
  }
}

void InGameManager_Base::CleanPlayer() {
  units.clear();
  tally.clear();
  if (player) destroy(&player->object());
}

// Takes a unit out of the manager's books and out of its spawner, but doesn't destroy the object.
// Null is accepted.
void InGameManager_Base::CleanCharacter(const Ref<Character>& character) {
  if (!character) return;
  tally.noteGone(*character);
  // Must come before units.remove, because a hero is recognised by still being among the fighters.
  // Fixed units and units that leave alive don't count as fallen.
  tally.heroesFallen += character->IsDied && !character->isFixed() && isAmong(units.mine.fighters, character);
  units.remove(character);
  if (SpawnManager::IsValid()) SpawnManager::I()->CleanItemFromSpawnScript(character);
}

// Hides units instead of destroying them. Enemy cars and their parts stay visible, as do friendly
// ones; the player's own side is hidden completely apart from ignoreStageObj.
void InGameManager_Base::CleanOtherStageObject(const Ref<StageObject>& ignoreStageObj, bool cleanMyTeam) {
  const auto hide = [&](StageObjectTag side, bool carsStay) {
    for (const Ref<TagMark>& mark : TagMarks(TagManager::I()->GetTargets(side)))
      if (const Ref<StageObject> unit = mark ? mark->owner : nullptr; unit && unit != ignoreStageObj && !(carsStay && isCarOrPart(unit)))
        unit->object().setActive(false);
  };
  drops().CloseAllTrap();
  hide(StageObjectTag::Player, false);
  hide(StageObjectTag::Opponent, true);
  if (cleanMyTeam) hide(StageObjectTag::Friend, true);
}

// --- restart

void InGameManager_Base::ReportAidsUsed(Callback<> then) const {
  std::vector<std::string> used;
  if (isAutoUsed) used.push_back("1");
  if (isSpeed3Used) used.push_back("2");
  reportFightAids(join(used), std::move(then));
}

// Nothing happens, and onStartLoad isn't called, if the fight isn't a FightStartCommon or the
// stage can't be fought now. Otherwise the aids used are reported first and the restart follows
// from that callback.
void InGameManager_Base::ReStartBattle(Callback<> onStartLoad) {
  const Ref<FightStartCommon> stage = GameInfo::kind().as<FightStartCommon>();
  if (!stage || !Port_copy::isCanFight(stage->id, {.isTip = true, .isAction = true})) return;
  ReportAidsUsed({this, [this, cid = stage->id, onStartLoad] { RestartTheFight(cid, onStartLoad); }});
}

// The running battle is taken down only when the reply has come, so until then it stays as it is.
void InGameManager_Base::RestartTheFight(int cid, Callback<> onStartLoad) {
  TimeManager::GameSpeed(1);
  port<Port_copy>()->GoFightApi(cid, false, {this, [this, cid, onStartLoad](const Json& reply) {
                                               onStartLoad();
                                               FightHub::EndGame();
                                               SpawnManager::I()->CloseAllSpawn();
                                               // Passes the reply on before ReFight, which starts
                                               // the new fight with the reply's FT value.
                                               drops().FightCopyBoxCB(reply);
                                               CleanBattle();
                                               BattleLaunch::ReFight(port<Port_copy>()->GetSection(cid), as<int>(reply["FT"]));
                                             }});
}
