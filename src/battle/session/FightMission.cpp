/*
 * Judges a fight's missions and reports the stars they earn. InitData fills the shared static
 * list, and OnFightEnd then finds each mission's rule by its base id and hands it a Trial, through
 * which the rule writes its verdict and progress text into the list. The getters only read that
 * list, so they show the latest judgement. InitData has to come first, and it discards what an
 * earlier fight left.
 */
#include "battle/session/FightMission.h"

#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterBattleData.h"
#include "battle/records/CharacterInfo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "battle/units/SiegeCar.h"
#include "battle/units/kinds.h"
#include "data/stages/CopyMission_Vo.h"
#include "engine/scene/loop.h"

namespace {
// A mission that is being judged. If a rule can't decide yet, it leaves the mission unchanged.
struct Trial {
  // A reference into listData, so the verdict is stored there directly. The Trial must not outlive
  // the call.
  FightMissionVo& mission;
  InGameManager_Base& battle;
  bool win;

  // An index past the end gives empty text instead of reading outside the list.
  std::string value(size_t index) const { return index < mission.missionVo->values.size() ? mission.missionVo->values[index] : ""; }
  int n() const { return FightMission::GetIntData(value(0)); }
  int m() const { return FightMission::GetIntData(value(1)); }
  void pass(bool passed) const { mission.isPass = passed; }
  void progress(int done, int of) const { mission.extraInfo = format("({0}/{1})", done, of); }
  // For missions that are either met or not: the progress reads "(1/1)" or "(0/1)".
  void flag(bool passed) const {
    pass(passed);
    progress(passed, 1);
  }
  // Adds the listed fighters without life to those in tally.heroesFallen. Null entries don't
  // count.
  int ownDead() const {
    const auto fell = [](const Ref<Character>& unit) { return unit && unit->currentLifePoints() <= 0; };
    return int(std::ranges::count_if(battle.units.mine.fighters, fell)) + battle.tally.heroesFallen;
  }
};

// A share from 0 to 1: 30 of 120 points give .25.
float lifeShare(const Character& unit) { return unit.currentLifePoints() / unit.LifePoints(); }

void justWin(const Trial& trial) { trial.flag(trial.win); }

void winShowingTime(const Trial& trial) {
  trial.pass(trial.win);
  trial.mission.extraInfo = format("({0}/{1})", trial.battle.clock.GameRunTime, GameInfo::descriptor().time);
}

void killQuickly(const Trial& trial) {
  const Ref<CharacterBattleData> enemy = trial.battle.tally.GetBattleData(trial.n());
  // The limit runs from the enemy's appearance, not from the start of the fight: born at 20 and
  // dead at 28, it passes with m = 10, because 8 < 10. While it lives, the verdict stays as it
  // was.
  if (enemy && enemy->isDied) trial.pass(enemy->TimeDied - enemy->TimeBorn < float(trial.m()));
  const int gone = enemy ? toInt(float(loop.time) - enemy->TimeBorn) : 0;
  trial.progress(std::max(0, trial.m() - gone), trial.m());
}

void winInTime(const Trial& trial) {
  // The limit itself still passes: with n = 90, a win at exactly 90 counts. The progress shows the
  // time left, so at 60 it reads "(30/90)".
  trial.pass(trial.win && trial.battle.clock.GameRunTime <= float(trial.n()));
  trial.progress(std::max(0, toInt(float(trial.n()) - trial.battle.clock.GameRunTime)), trial.n());
}

void allKeepLife(const Trial& trial) {
  const auto tooLow = [&](const Ref<Character>& unit) { return unit && lifeShare(*unit) < float(trial.n()) / 100; };
  // A fallen hero fails the mission whatever the others have left. Exactly n percent is enough:
  // with n = 50, 60 of 120 points pass.
  trial.pass(trial.battle.tally.heroesFallen == 0 && std::ranges::none_of(trial.battle.units.mine.fighters, tooLow));
}

// Some fights always count as won, even with enemies left. This mission still needs all enemies beaten.
void clearAllWaves(const Trial& trial) {
  const std::optional<FieldState>& end = GameInfo::outcome().field;
  // Until the fight is decided there is no field state, and only the end of the spawning is
  // checked along with the win.
  if (SpawnManager::IsValid()) trial.flag(trial.win && SpawnManager::I()->IsSpawnEnd() && (!end || end->foesLeft.empty()));
}

void wearEquipment(const Trial& trial) {
  const Ref<FightDataVo> role = trial.battle.mainPlayer ? trial.battle.mainPlayer->FightRoleVo() : nullptr;
  if (role && !role->equipName.empty()) trial.flag(role->equipName == trial.value(0));
}

void fightAlone(const Trial& trial) { trial.flag(!trial.battle.hasSummonPlayer); }

void reachCombo(const Trial& trial) {
  trial.pass(hud().maxCombo() >= trial.n());
  trial.progress(hud().maxCombo(), trial.n());
}

void dodgeRarely(const Trial& trial) {
  if (!trial.battle.mainPlayer) return;
  const Ref<CharacterBattleData> role = trial.battle.mainPlayer->characterInfo->characterBattleData;
  const int rolls = role ? role->GetBySkillName("Roll") : 0;
  // Rolling n times already fails: n = 3 allows two rolls, and after two the progress reads
  // "(1/3)".
  trial.pass(rolls < trial.n());
  trial.progress(std::max(0, trial.n() - rolls), trial.n());
}

void killOne(const Trial& trial) {
  const Ref<CharacterBattleData> enemy = trial.battle.tally.GetBattleData(trial.n());
  trial.flag(enemy && enemy->isDied);
}

void finishInTime(const Trial& trial) {
  // Unlike winInTime, this doesn't ask for a win.
  trial.pass(float(trial.n()) >= trial.battle.clock.GameRunTime);
  trial.progress(std::max(0, trial.n() - toInt(trial.battle.clock.GameRunTime)), trial.n());
}

void killMany(const Trial& trial) {
  constexpr int quarry = 90071;
  if (!trial.battle.mainPlayer) return;
  // Only deaths of this one enemy id count; other kills don't move the progress.
  const int killed = trial.battle.tally.GetBattleDataSameIdDiedAmount(quarry);
  trial.pass(killed >= trial.n());
  trial.progress(killed, trial.n());
}

void oneKeepsLife(const Trial& trial) {
  if (!trial.battle.player) return;
  // Here m names the unit by its eid and n is the percentage. The first match decides, and it
  // needs more than n percent: with n = 50, exactly half fails.
  for (const Ref<Character>& unit : trial.battle.units.all)
    if (unit && unit->FightRoleVo() && unit->FightRoleVo()->eid == trial.m()) return trial.pass(lifeShare(*unit) > float(trial.n()) / 100);
}

void loseNobody(const Trial& trial) { trial.pass(trial.ownDead() == 0); }
void loseOneAtMost(const Trial& trial) { trial.pass(trial.ownDead() <= 1); }

void carKeepsLife(const Trial& trial) {
  // Exactly n percent passes here, unlike in oneKeepsLife. Without a car the verdict stays
  // unchanged.
  if (const Ref<SiegeCar> car = trial.battle.units.mine.car()) trial.pass(lifeShare(*car) * 100 >= float(trial.n()));
}

void surviveToWin(const Trial& trial) { trial.pass(trial.win); }

// The key is the id of the mission's base row. An id that isn't listed, such as 11, has no rule,
// so its isPass stays as it is.
const std::map<int, void (*)(const Trial&)> missionRules{
    {1, justWin},       {2, winShowingTime}, {3, killQuickly},   {4, winInTime},    {5, allKeepLife},    {6, clearAllWaves},
    {7, wearEquipment}, {8, fightAlone},     {9, reachCombo},    {10, dodgeRarely}, {12, killOne},       {13, finishInTime},
    {16, surviveToWin}, {17, killMany},      {18, oneKeepsLife}, {19, loseNobody},  {20, loseOneAtMost}, {21, carKeepsLife}};

}  // namespace

List<CopyMission_Vo> FightMission::starMissionDefault() { return CopyMission_Vo::allOf("1#16#4:90"); }
List<CopyMission_Vo> FightMission::starMissionOnly() { return CopyMission_Vo::allOf("1"); }

void FightMission::InitData(const List<CopyMission_Vo>& list) {
  listData.clear();
  for (const Ref<CopyMission_Vo>& mission : list) listData.push_back({mission});
}

void FightMission::OnFightEnd(bool win) {
  if (!InGameManager_Base::IsValid()) return;
  for (FightMissionVo& mission : listData) {
    // Some rules write no text and others may return early, so text from an earlier call would
    // otherwise remain.
    mission.extraInfo.clear();
    // A mission without a base row gets the id 0, which has no rule.
    const auto rule = missionRules.find(mission.missionVo->baseVo ? mission.missionVo->baseVo->id : 0);
    if (rule != missionRules.end()) rule->second({mission, *InGameManager_Base::I(), win});
  }
}

bool FightMission::HasPassAll() { return std::ranges::all_of(listData, &FightMissionVo::isPass); }
// Takes one star from three for each failed mission, so a place without a mission counts as
// earned: a single failed mission gives 2.
int FightMission::GetResultNum() { return 3 - int(std::ranges::count(listData, false, &FightMissionVo::isPass)); }

std::string FightMission::GetResult() {
  std::vector<std::string> stars = GetResultNumStr();
  // Brings the list to exactly three entries: a single failed mission gives "0,1,1", and a fourth
  // mission would be cut off. GetResultNumStr itself neither pads nor cuts.
  stars.resize(3, "1");
  return join(stars);
}

std::vector<std::string> FightMission::GetResultNumStr() {
  std::vector<std::string> stars;
  for (const FightMissionVo& mission : listData) stars.push_back(mission.isPass ? "1" : "0");
  return stars;
}

std::vector<std::string> FightMission::GetExtraInfo() {
  std::vector<std::string> texts;
  for (const FightMissionVo& mission : listData) texts.push_back(mission.extraInfo);
  return texts;
}

int FightMission::GetIntData(const std::string& str) {
  const std::vector<std::string> parts = splitAll(str, "_");
  // The comparison serves as the index: 0 for "30", which has one part, and 1 for "enemy_30". With
  // three parts, the second is still the one that is read.
  return parts.empty() ? 0 : as<int>(parts[parts.size() > 1]);
}
