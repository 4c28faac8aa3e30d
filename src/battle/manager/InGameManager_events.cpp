// How the manager reacts to hits, spawns and deaths.
#include "battle/fighter/ControlsScript.h"
#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/sides.h"
#include "battle/moves/FightHub.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/messages.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveInfo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/Patience.h"
#include "battle/session/neighbours.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/SiegeCar.h"
#include "battle/units/kinds.h"

// The order matters: a death is counted before it can end the fight.
constexpr std::pair<std::string_view, void (InGameManager_Base::*)(const Message&)> fightHandlers[] = {
    {ConstUtility::MESSAGECOMBO, &InGameManager_Base::Combo},
    {ConstUtility::MESSAGERESETCOMBO, &InGameManager_Base::ResetCombo},
    {ConstUtility::MESSAGEONCHARACTERDESTROY, &InGameManager_Base::OnCharacterDestroy},
    {ConstUtility::MESSAGESPAWNITEM, &InGameManager_Base::OnSpawnItem},
    {ConstUtility::MESSAGECHARACTERDIED, &InGameManager_Base::OnCharacterDied},
    {ConstUtility::MESSAGECHARACTERDIED, &InGameManager_Base::OnCharacterDiedCheckGameEnd},
    {ConstUtility::MESSAGECHARACTERSTARTDIED, &InGameManager_Base::OnCharacterStartDied},
    {ConstUtility::MESSAGECHARACTERHIT, &InGameManager_Base::OnCharacterHit},
    {ConstUtility::MESSAGEHITINFO, &InGameManager_Base::OnHitInfo},
    {ConstUtility::MESSAGEFIGHTEND, &InGameManager_Base::OnFightEnd}};

// Registers the handlers from the table in its order. MESSAGECHARACTERDIED occurs twice, so one
// death runs OnCharacterDied and then the check for the end.
void InGameManager_Base::InitFightHubEvent() {
  for (const auto& [id, handler] : fightHandlers) messages.add(id, this, handler);
}

// Walks the same table, so a handler added there is removed as well.
void InGameManager_Base::RemoveFightHubEvent() {
  for (const auto& [id, handler] : fightHandlers) messages.remove(id, this, handler);
}

static Ref<BattleStageObject> masterOf(const Ref<BattleStageObject>& unit) { return unit ? unit->master() : nullptr; }

// --- hits

// Returns the unit that a blow counts for. Healing by an enemy's blow, or without an attacker, counts for the healed unit.
static Ref<BattleStageObject> doerOf(const CharacterOnHitEveneMessage& blow) {
  const auto side = [](const Ref<BattleStageObject>& unit) { return BattleUtility::GetGameDataStatsGroup(unit); };
  // A negative hurtValue is healing. With -50 and units of different sides the healed unit is the
  // doer; with 50, or within one side, it is the attacker.
  return blow.hurtValue < 0 && side(blow.hit) != side(blow.hurt) ? blow.hurt : blow.hit;
}

// Statistics go to the masters, so what a summoned unit does counts for its owner. The run record
// below keeps the units themselves, and only blows between friend and opponent.
void InGameManager_Base::OnCharacterHit(const Message& m) {
  const auto blow = m.data.as<CharacterOnHitEveneMessage>();
  const Ref<BattleStageObject> doer = doerOf(*blow);
  if (blow->hurtValue != 0) BattleUtility::CountGameHitData(masterOf(doer), masterOf(blow->hurt), blow->moveType, blow->hurtValue);
  const Ref<GameBattleInfo> record = InGameDataStatsManager::runRecord();
  const Ref<Character> hit = cast<Character>(doer), hurt = cast<Character>(blow->hurt);
  if (!record || !hit || !hurt) return;
  if (hit->IsTag(StageObjectTag::Friend) && hurt->IsTag(StageObjectTag::Opponent))
    record->CheckHurtMaxs(clock.GameRunTime, hit, hurt, blow->isImmunity, toInt(blow->hurtValue));
  else if (hurt->IsTag(StageObjectTag::Friend) && hit->IsTag(StageObjectTag::Opponent))
    record->CheckHurtMins(clock.GameRunTime, hit, hurt, blow->isImmunity, toInt(blow->hurtValue));
}

void InGameManager_Base::OnHitInfo(const Message& m) {
  const auto number = m.data.as<HitInfoMessage>();
  if (number && number->obj && number->obj->mainObjTag == StageObjectTag::Friend)
    tally.totalDamage = toInt(double(tally.totalDamage) + number->hurt);
}

static bool combosShow(ComboDisplayMode when) { return FightHub::config->comboOptions.comboDisplayMode == when; }

// Shows the count while the combo is running. ResetCombo is its counterpart for the mode that
// shows it afterwards, so a blow is never shown by both.
void InGameManager_Base::Combo(const Message& m) {
  const auto combo = m.data.as<ComboMessage>();
  if (player && combo->character.object() == player.object() && combo->combo > 0 && combosShow(ComboDisplayMode::ShowDuringComboExecution))
    hud().SetCombo(player, combo->combo);
}

void InGameManager_Base::ResetCombo(const Message& m) {
  const auto combo = m.data.as<ComboMessage>();
  // Needs more than 1, so a single hit isn't announced as a combo when it ends.
  if (player && combo->character.object() == player.object() && combo->combo > 1 && combosShow(ComboDisplayMode::ShowAfterComboExecution))
    hud().ResetCombo(player);
}

// --- spawns

void InGameManager_Base::OnSpawnItem(const Message& m) {
  const Ref<SceneObject> spawned = m.data.as<SpawnItemMessage>()->gameObject;
  if (!spawned) return;
  if (spawned->tag == ConstUtility::TagBoss) run(BossAppear(spawned->get<Enemy>()));
  // StartOvertime has only reached the units present at that moment, so later arrivals are given
  // the buffs here.
  if (clock.isCrazyTime) AddOvertimeBuffs(spawned->get<Character>());
}

// Plays a boss's entry: hides the main UI, shows the frame and the introduction, waits for the
// intro move, and puts everything back. A boss that vanishes in the first frame or has no current
// move ends it before anything has been hidden.
Routine InGameManager_Base::BossAppear(Ref<Character> boss) {
  co_await frame();
  if (!boss) co_return;
  plots().bossAppears(boss);
  boss->SetMoveToIntro();
  const Ref<MoveInfo> intro = boss->currentMove();
  if (!intro) co_return;

  // Remembered before the UI is hidden, because it decides below how the UI comes back.
  const bool hudWasShown = isReadyStart && m_isReadyStartShowUI;
  if (!hudWasShown) m_bossAppearHideUI = true;
  showCinemaFrame(boss, true);
  showMainUI(boss, false);
  showIntroduction(boss, true);
  const Patience patience(15, "a boss's entry");
  // Ends when the boss leaves the intro move, is gone, or patience runs out. The UI is hidden
  // again in each frame, in case something else has shown it meanwhile.
  while (boss && boss->currentMove() == intro && patience.lasts()) {
    showMainUI(boss, false);
    co_await frame();
  }
  co_await frame();

  showCinemaFrame(boss, false);
  m_bossAppearHideUI = false;
  if (hudWasShown) showMainUI(boss, true);
  else hud().ActiveMainUI(true, 2);
  showIntroduction(boss, false);
  // The boss may have died during its entry, and then its name stays hidden.
  if (boss && !boss->IsDied) boss->SetNameUiActive(true);
}

// --- deaths

static void wipeCrewOf(const Ref<SiegeCar>& car) {
  const bool isFelled = car->controlsScript()->dying.diedTime > 0;  // false: the car has won, and the field is being cleared
  if (isFelled) car->Break();
  else car->StandOn(*car);
  const Ref<SmartSpawnEnemyTracker> tracker = car->object().get<SmartSpawnEnemyTracker>();
  if (!tracker || !tracker->spawner) return;
  // Loops over a copy of the spawner's list, since the kills inside can change it.
  for (const Ref<Character>& unit : Characters(tracker->spawner->SpawnItemList)) {
    if (unit && unit.object() != car.object()) {
      // Only units that are attached below the car are thrown off or stood on it. The others from
      // the same spawner are simply killed.
      if (unit->object().below(car->object())) isFelled ? car->ThrowOff(*unit) : car->StandOn(*unit);
      unit->DoKill(nullptr, true);
    }
    if (unit) unit->StopAI();
  }
}

// Counts a death and tells the others about it. Units with a master are left out, and a kill by
// such a unit is credited to its master. Ending the fight is left to OnCharacterDiedCheckGameEnd,
// which runs next.
void InGameManager_Base::OnCharacterDied(const Message& m) {
  const auto death = m.data.as<CharacterDiedEveneMessage>();
  const Ref<BattleStageObject> died = death->died, killer = masterOf(death->killer);
  if (!died || died->hasMaster()) return;
  tally.noteDeath(*died);
  if (const Ref<SiegeCar> car = cast<SiegeCar>(died)) wipeCrewOf(car);
  died->object().send("ReleasePoint", {}, false);

  const std::string actor = plots().actorName(&died->object());
  plots().message(actor + "_died");
  // Plots can wait for the actor alone or for rank and actor: rank "boss" and actor "wolf" give
  // "wolf_died" and "boss_wolf_died".
  if (died->characterInfo) plots().message(died->characterInfo->militaryRank + "_" + actor + "_died");

  if (!killer) return;
  const int kills = tally.countKill(*killer);
  // With killNumber 5 the killer barks at 5, 10, 15 kills. The test for more than 0 comes first,
  // because a remainder by 0 is undefined.
  if (killBarkSetting.killNumber > 0 && kills % killBarkSetting.killNumber == 0)
    messages.send({std::string(ConstUtility::MESSAGEGAMEUIBARK), {}, killer, {}});
}

// Removes the dead unit from the lists and returns it if it can matter for the end. Everything
// else gives null: objects that aren't characters, and units with a master. The wait list grows
// only while the fight is on, so FightEndImmediate's own kills aren't added.
Ref<Character> InGameManager_Base::NoteDeath(const Ref<BattleStageObject>& died) {
  if (!died) return nullptr;
  if (!isGameEnd) enlist(waitDestroyObject, died);
  const Ref<Character> fighter = cast<Character>(died);
  if (!fighter) return nullptr;
  CleanCharacter(fighter);
  return fighter->hasMaster() ? nullptr : fighter;
}

void InGameManager_Base::DropFor(const Ref<Character>& dead) {
  if (GameInfo::kind().isCopy()) drops().Mobsdrop(dead);
  else drops().DropProcess(dead);
}

// Ignores units that the enemy has called or summoned.
bool InGameManager_Base::AreAllEnemiesDead() const {
  const auto counts = [&](const Ref<Character>& unit) {
    if (!isLivingOpponent(unit)) return false;
    // In a boss world only units without a leader count. Elsewhere called and summoned enemies are
    // ignored, so they can't keep a finished fight going.
    return GameInfo::kind().isBossWorld() ? !unit->leader : !isAmong(units.theirs.called, unit) && !isAmong(units.theirs.summoned, unit);
  };
  return std::ranges::none_of(units.all, counts);
}

// Relies on NoteDeath having removed the unit first, so that the search for living enemies is done
// without it. During the end nothing is dropped and no second check begins.
void InGameManager_Base::OnCharacterDiedCheckGameEnd(const Message& m) {
  const auto death = m.data.as<CharacterDiedEveneMessage>();
  const Ref<Character> dead = NoteDeath(death->died);
  if (!dead || isGameEnd) return;
  const bool own = isOwnSide(*dead);
  if (!own) DropFor(dead);
  const bool decides = cast<SiegeCar>(dead) || dead->IsTag(StageObjectTag::FinalTarget) || dead == mainstay();
  // A car, a final target or the mainstay calls for the check at once. An ordinary enemy does so
  // only as the last one alive, with no more spawns to come; an own fighter's death doesn't.
  if (decides || (!own && AreAllEnemiesDead() && SpawnManager::I()->IsSpawnEnd()))
    WaitFightEndCheck(EndCheck(dead, own, false, death->sceneDestroy));
}

// The parts of a car stay on its wreck.
bool InGameManager_Base::LeavesRemains(const BattleStageObject& unit) const {
  const Ref<FightDataVo> record = unit.FightRoleVo();
  if (!record || !unit.IsTag(StageObjectTag::SiegeCarItem)) return false;
  const int slot = record->pos % 10;
  // The last digit of pos decides: 20 or 29 stays, 23 is removed. A pos of -1 leaves -1 as
  // remainder and is removed, too.
  return slot != -1 && (slot < 1 || slot > 8);
}

void InGameManager_Base::OnCharacterDestroy(const Message& m) {
  const Ref<BattleStageObject> gone = m.data.as<CharacterDestroyMessage>()->object;
  // Also clears out references that have become null, so WaitForTheDead looks only at units that
  // still exist.
  std::erase_if(waitDestroyObject, [&](const Ref<BattleStageObject>& unit) { return !unit || unit == gone; });
  if (!gone) return;
  if (!gone->hasMaster()) {
    if (!isGameEnd) showEffectAt(gone->DestroyEffect(), gone->object().world(), gone->scale());
    if (LeavesRemains(*gone)) return;
  }
  RemoveUnit(gone);
}

// Own units and units with a master go back to the pool, and enemies do if EnemyPool is on. If the
// pool doesn't exist, the object is destroyed.
void InGameManager_Base::RemoveUnit(const Ref<BattleStageObject>& unit) {
  const bool pooled = GlobalData::I()->EnemyPool() || unit->hasMaster() || isOwnSide(*unit);
  const Ref<SpawnPool> pool = pooled ? SpawnPool::named(ConstUtility::POOLENEMYPOOL, false) : nullptr;
  if (pool) pool->Despawn(&unit->object());
  else destroy(&unit->object());
}

// --- the last kill

void InGameManager_Base::OnCharacterStartDied(const Message& m) {
  const auto death = m.data.as<CharacterDiedEveneMessage>();
  if (lastKill.doEndFixedMirror || !death || !CheckFixedMirror(death->died)) return;
  lastKill.doEndFixedMirror = true;
  if (!isOwnSide(*death->died) && !clock.isTimeEnd) run(LastKill::ShowKillEffect(lastKill.waitKillTime));
  playSkill = false;
}

bool InGameManager_Base::CheckFixedMirror(const Ref<BattleStageObject>& deadObj) {
  if (!deadObj) return false;
  const bool decides = isAmong(units.mine.cars, deadObj) || isAmong(units.theirs.cars, deadObj) || isAmong(Characters{mainstay()}, deadObj);
  // The dying unit is still in units.all here, so this holds only if isLivingOpponent no longer
  // counts it.
  const bool wasLast = SpawnManager::I()->IsSpawnEndAny() && std::ranges::none_of(units.all, isLivingOpponent);
  if (decides || wasLast) lastKill.DoFixedMirror(*this, deadObj);
  return decides || wasLast;
}

// --- moves

void InGameManager_Base::OnRollMoveEnter(const Ref<CharacterInfo>& info, const Ref<MoveInfo>& move) {
  // Only the player's hero becomes invincible, and only for moves that are dodges. The time and
  // the effect come from the FightHub config.
  constexpr int flashes = 3;
  const Ref<Player> hero = cast<Player>(info->character);
  if (hero && hero->controlsScript() && move->isDodge())
    hero->controlsScript()->hits.SetInvincable(FightHub::config->rollInvincableTime, FightHub::config->showRollInvincableEffect, flashes);
}
