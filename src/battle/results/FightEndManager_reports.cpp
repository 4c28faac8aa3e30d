// What each kind of fight reports to the server. The protocol defines the order of the keys.
#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/objects/FightDataVo.h"
#include "battle/results/Reporter.h"
#include "battle/results/questions.h"
#include "battle/session/FightMission.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/FightStartPvp.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "battle/units/Character.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"

// Views the running fight as kind T. A wrong kind throws std::bad_cast, so a builder may run only
// for the fights it is written for.
template <class T> static const T& fight() { return dynamic_cast<const T&>(GameInfo::descriptor()); }

std::string commaList(const std::vector<int>& numbers) {
  std::vector<std::string> words;
  for (const int number : numbers) words.push_back(text(number));
  return join(words);
}

static std::string GetAllPlayerUIDList() {
  std::vector<int> others;
  // Starts at 1 because the first of the crew is the leader, whom FightEndApiTeam reports
  // separately. Members without a hero are left out.
  for (size_t i = 1; i < GameInfo::mine().crew.size(); ++i)
    if (const Ref<User_pet> hero = GameInfo::mine().crew[i]->userPet) others.push_back(hero->uid);
  return commaList(others);
}

// Keeps the outcome in two forms: the optional still tells giving up from a defeat, while win is
// what outcomeOf makes of it. The aids go in first, ahead of the keys that the builders add.
Reporter::Reporter(std::optional<bool> outcome) : outcome(outcome), win(reporting::outcomeOf(outcome)) {
  report.parameters = reporting::aidsUsed();
}

// --- parts of several reports

void Reporter::add(const Json& keys) {
  for (const auto& [key, value] : keys.members()) report.parameters.set(key, value);
}
void Reporter::addStage(int cid) {
  // realLost is 1 for a defeat and 0 after a win or after giving up, since an empty optional
  // doesn't equal false.
  add({{"realLost", int(outcome == false)}, {"cid", cid}, {"star", FightMission::GetResult()}});
  add({{"awards", commaList(GameInfo::loot().awardsNum)}});
}
void Reporter::addPassAndBoxes() {
  if (const Ref<User_copy> stage = GameInfo::descriptor().data.as<User_copy>()) add({{"pass", stage->isPass}});
  add({{"box_open", commaList(drops().openedBoxes())}});
}
void Reporter::addPickedUp() {
  std::vector<std::string> loot;
  // Amounts of 0 are left out: 120 worth and 5 diamonds give "gold:120" and "spar:5", and with
  // neither the dropitem key is not added.
  if (GameInfo::loot().worth > 0) loot.push_back("gold:" + text(GameInfo::loot().worth));
  if (GameInfo::loot().diamond > 0) loot.push_back("spar:" + text(GameInfo::loot().diamond));
  if (!loot.empty()) add({{"dropitem", join(loot)}});
}

// Completes the report by naming its request. The sending itself is left to FightEndManager, which
// skips a report without a request.
void Reporter::sendBare(const char* request, const Json& keys) {
  add(keys);
  report.request = request;
}
void Reporter::send(const char* request, const Json& keys) {
  sendBare(request, keys);
  // Runs after the keys, so whatever it adds follows them.
  reporting::FightEndApiCommom(report.parameters);
}
void Reporter::sendForOffer(const char* request, const Json& keys) {
  send(request, keys);
  // Tells FightEndApi to look for an ad offer in the reply.
  report.bringsOffer = true;
}

// --- the report of each kind of fight

void Reporter::FightEndApiDailyCopy() {
  const auto& daily = fight<FightStartDailyCopy>();
  addStage(daily.id);
  addPassAndBoxes();
  send("CopyDaily.endfight", {{"winratio", reporting::earnedShare(daily.fightMode)}, {"win", win}});
}

void Reporter::FightEndApiCopy() {
  const auto& stage = fight<FightStartCommon>();
  addStage(stage.id);
  add({{"win", win}});
  addPassAndBoxes();
  addPickedUp();
  send(stage.isAct ? "CopyActivity.endFight" : "Copy.endFight");
  // send() merely prepares the report, so a key can still be added, here after the common step. It
  // is meant for the win of a story stage whose isPass is 0.
  if (outcome == true && stage.isPass == 0 && !stage.isAct)
    add({{"weakID", port<UserPort>()->WeakTipToString(Port_copy::HasWeakTip(stage.id), -1)}});
}

void Reporter::FightEndApiArena() { sendForOffer("Ladder.fightEnd", {{"puid", fight<FightStartArena>().puid}, {"isWin", win}}); }
void Reporter::FightEndApiArenaSuper() { sendForOffer("SuperSport.endFight", {{"win", win}}); }
void Reporter::FightEndApiBossWorldAndHelp() {
  sendForOffer("WorldBoss.fightEnd", {{"id", fight<FightStartBossWorld>().difId}, {"win", win}});
}
void Reporter::FightEndApiTimeLimitBoss() {
  sendForOffer("SiegeBoss.endFight", {{"win", win}, {"type", fight<FightStartTimeLimitBoss>().type}});
}
void Reporter::FightEndApiSiege() { sendForOffer("Siege.endfight", {{"sid", fight<FightStartCityFight>().cfId}, {"win", win}}); }
void Reporter::FightEndApiPets() { sendForOffer("Ride.endfight", {{"ouid", fight<FightStartPets>().puid}, {"win", win}}); }
void Reporter::FightEndApiEquipTower() { send("EquipTower.endFight", {{"win", win}, {"etid", fight<FightStartEquipTower>().etid}}); }

void Reporter::FightEndApiTeam() {
  const int leader = GameInfo::mine().crew.at(0)->userPet->uid;
  add({{"cid", GameInfo::descriptor().ft}, {"UidList", GetAllPlayerUIDList()}, {"pid", leader}});
  send("PK.endPVE", {{"mvp", 0}, {"win", win}, {"lasthit", 1}});
}

void Reporter::FightEndApiHunt() {
  add({{"ehid", fight<FightStartHunt>().hId}, {"win", win}});
  send("ExperienceHunt.endFight", {{"uid_pet", ""}, {"uid_info", ""}, {"ouid_info", ""}});
}

void Reporter::FightEndApiRobGold() {
  const auto& robbery = fight<FightStartRobGold>();
  send("ExperienceOre.endfight", {{"win", win}, {"ouid", robbery.ouid}, {"eoid", robbery.eoid}});
}

void Reporter::FightEndApiBossGuild() {
  const std::optional<int> left = guildBossLifeLeft();
  const double dealt = InGameDataStatsManager::I()->battleStatsInfo.GetTotalDamage(0);
  // hp is the life taken from the boss: 1000 at the start and 400 left give 600. With no reading
  // of its life it is 0, while num still carries the damage counted by the statistics.
  send("GuildBoss.fightEnd", {{"hp", left ? fight<FightStartBossGuild>().bossLifePoint - *left : 0}, {"num", dealt}});
}

void Reporter::FightEndApiReward() {
  const std::string& formation = fight<FightStartReward>().indexStr;
  const int waves = SpawnManager::IsValid() ? int(split(formation).size()) : 0;
  const std::set<int> beaten = reporting::field().beaten;
  std::vector<std::string> cleared;
  // Waves count from 1. A formation of three entries with waves 1 and 3 beaten gives the words 1,
  // 0 and 1. Without a SpawnManager the list is empty.
  for (int index = 1; index <= waves; ++index) cleared.push_back(beaten.contains(index) ? "1" : "0");
  send("RewardOrder.endFight", {{"isWin", join(cleared)}, {"formation", formation}});
}

void Reporter::FightEndApiTower() {
  const FieldState end = reporting::field();
  // Giving up is sent as an empty Json, which keeps it apart from a defeat.
  add({{"isWin", outcome ? Json(*outcome) : Json()}, {"fightpro", end.foesLeft}});
  int number = 0;
  for (const FieldState::Fighter& fighter : end.own) {
    // The number goes up here and is reused in the next line, so the first fighter fills pid1 and
    // blood1.
    report.parameters.set("pid" + text(++number), fighter.id);
    report.parameters.set("blood" + text(number), double(fighter.life));
  }
  send("Tower.EndFight");
}

void Reporter::FightEndApiHomeland() {
  const auto& raid = fight<FightStartHomeland>();
  add({{"win", win}, {"ouid", raid.otherUid}});
  if (raid.battleType == 0) return send("Homeland.endfight");
  // Other types return before a request is named, and so nothing is sent.
  if (raid.battleType != 1 && raid.battleType != 2) return;
  add({{"type", raid.battleType}});
  if (raid.otherHostUid > 0) add({{"otherHost", raid.otherHostUid}});
  send("Homeland.helpEndFight");
}

void Reporter::FightEndApiSanta() {
  // Uses the bare form, without the common step, so the keys added below directly follow these.
  sendBare("Biography.endfight", {{"win", win}, {"bioid", fight<FightStartSanta>().santaBId}, {"star", FightMission::GetResult()}});
  if (const std::vector<int> opened = drops().openedBoxes(); !opened.empty()) add({{"box_open", commaList(opened)}});
  addPickedUp();
}

void Reporter::FightEndApiMaze() { sendBare("Maze.endfight", {{"index", fight<FightStartMaze>().enterIndex}, {"win", win}}); }

void Reporter::FightEndApiEscort() {
  const auto& escort = fight<FightStartEscort>();
  // Another E_type leaves the report without a request.
  if (escort.E_type == 2) sendBare("Dart.endFightRobber", {{"ouid", escort.ouid}, {"win", win}});
  if (escort.E_type == 1) sendBare("Dart.endFightTote", {{"ouid", escort.ouid}, {"did", escort.hId}, {"win", win}});
}

void Reporter::FightEndApiEndless() {
  const double time = InGameManager_Base::I()->clock.GameRunTime;
  // The time goes out as a double, while the record made from the reply converts the same clock to
  // an int.
  send("Endless.endFight", {{"type", fight<FightStartEndless>().type}, {"wave", endlessWave()}, {"time", time}, {"win", win}});
}
