// What each kind of fight tells the server. The order of the keys is the protocol's.
#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/objects/FightDataVo.h"
#include "battle/results/FightEndManager.h"
#include "battle/results/questions.h"
#include "battle/session/FightMission.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/FightStartPvp.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "battle/units/Character.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"

namespace {

class Reporter {
 public:
  explicit Reporter(FightEndManager::Win outcome) : outcome(outcome), win(reporting::outcomeOf(outcome)) {
    report.parameters = reporting::aidsUsed();
  }
  FightReport report;

  void FightEndApiDailyCopy() {
    const auto& daily = fight<FightStartDailyCopy>();
    addStage(daily.id);
    addPassAndBoxes();
    send("CopyDaily.endfight", {{"winratio", reporting::earnedShare(daily.fightMode)}, {"win", win}});
  }

  void FightEndApiCopy() {
    const auto& stage = fight<FightStartCommon>();
    addStage(stage.id);
    add({{"win", win}});
    addPassAndBoxes();
    addPickedUp();
    send(stage.isAct ? "CopyActivity.endFight" : "Copy.endFight");
    if (outcome == true && stage.isPass == 0 && !stage.isAct)
      add({{"weakID", port<UserPort>()->WeakTipToString(Port_copy::HasWeakTip(stage.id), -1)}});
  }

  void FightEndApiArena() { sendForOffer("Ladder.fightEnd", {{"puid", fight<FightStartArena>().puid}, {"isWin", win}}); }
  void FightEndApiArenaSuper() { sendForOffer("SuperSport.endFight", {{"win", win}}); }
  void FightEndApiBossWorldAndHelp() { sendForOffer("WorldBoss.fightEnd", {{"id", fight<FightStartBossWorld>().difId}, {"win", win}}); }
  void FightEndApiTimeLimitBoss() { sendForOffer("SiegeBoss.endFight", {{"win", win}, {"type", fight<FightStartTimeLimitBoss>().type}}); }
  void FightEndApiSiege() { sendForOffer("Siege.endfight", {{"sid", fight<FightStartCityFight>().cfId}, {"win", win}}); }
  void FightEndApiPets() { sendForOffer("Ride.endfight", {{"ouid", fight<FightStartPets>().puid}, {"win", win}}); }
  void FightEndApiEquipTower() { send("EquipTower.endFight", {{"win", win}, {"etid", fight<FightStartEquipTower>().etid}}); }

  void FightEndApiTeam() {
    const int leader = GameInfo::mine().crew.at(0)->userPet->uid;
    add({{"cid", GameInfo::descriptor().ft}, {"UidList", GetAllPlayerUIDList()}, {"pid", leader}});
    send("PK.endPVE", {{"mvp", 0}, {"win", win}, {"lasthit", 1}});
  }

  void FightEndApiHunt() {
    add({{"ehid", fight<FightStartHunt>().hId}, {"win", win}});
    send("ExperienceHunt.endFight", {{"uid_pet", ""}, {"uid_info", ""}, {"ouid_info", ""}});
  }

  void FightEndApiRobGold() {
    const auto& robbery = fight<FightStartRobGold>();
    send("ExperienceOre.endfight", {{"win", win}, {"ouid", robbery.ouid}, {"eoid", robbery.eoid}});
  }

  void FightEndApiBossGuild() {
    const std::optional<int> left = guildBossLifeLeft();
    const double dealt = InGameDataStatsManager::I()->battleStatsInfo.GetTotalDamage(0);
    send("GuildBoss.fightEnd", {{"hp", left ? fight<FightStartBossGuild>().bossLifePoint - *left : 0}, {"num", dealt}});
  }

  void FightEndApiReward() {
    const std::string& formation = fight<FightStartReward>().indexStr;
    const int waves = SpawnManager::IsValid() ? int(split(formation).size()) : 0;
    std::vector<std::string> cleared;
    for (int index = 1; index <= waves; ++index) {
      const int status = SpawnManager::I()->GetSpawnStatus(index);
      cleared.push_back(status == SpawnManager::Ended || status == SpawnManager::Missing ? "1" : "0");
    }
    send("RewardOrder.endFight", {{"isWin", join(cleared)}, {"formation", formation}});
  }

  void FightEndApiTower() {
    add({{"isWin", outcome ? Json(*outcome) : Json()}, {"fightpro", SpawnManager::I()->GetJsonStrLastSpawn()}});
    int number = 0;
    for (const Ref<Character>& unit : InGameManager_Base::I()->units.mine.fighters) {
      if (!unit) continue;
      report.parameters.set("pid" + text(++number), unit->FightRoleVo()->eid);
      report.parameters.set("blood" + text(number), double(unit->GetHpPercent()));
    }
    send("Tower.EndFight");
  }

  void FightEndApiHomeland() {
    const auto& raid = fight<FightStartHomeland>();
    add({{"win", win}, {"ouid", raid.otherUid}});
    if (raid.battleType == 0) return send("Homeland.endfight");
    if (raid.battleType != 1 && raid.battleType != 2) return;
    add({{"type", raid.battleType}});
    if (raid.otherHostUid > 0) add({{"otherHost", raid.otherHostUid}});
    send("Homeland.helpEndFight");
  }

  void FightEndApiSanta() {
    sendBare("Biography.endfight", {{"win", win}, {"bioid", fight<FightStartSanta>().santaBId}, {"star", FightMission::GetResult()}});
    addPickedUp();
  }

  void FightEndApiMaze() { sendBare("Maze.endfight", {{"index", fight<FightStartMaze>().enterIndex}, {"win", win}}); }

  void FightEndApiEscort() {
    const auto& escort = fight<FightStartEscort>();
    if (escort.E_type == 2) sendBare("Dart.endFightRobber", {{"ouid", escort.ouid}, {"win", win}});
    if (escort.E_type == 1) sendBare("Dart.endFightTote", {{"ouid", escort.ouid}, {"did", escort.hId}, {"win", win}});
  }

  void FightEndApiEndless() {
    const double time = InGameManager_Base::I()->clock.GameRunTime;
    send("Endless.endFight", {{"type", fight<FightStartEndless>().type}, {"wave", endlessWave()}, {"time", time}, {"win", win}});
  }

 private:
  template <class T> static const T& fight() { return dynamic_cast<const T&>(GameInfo::descriptor()); }

  static std::string commaList(const std::vector<int>& numbers) {
    std::vector<std::string> words;
    for (const int number : numbers) words.push_back(text(number));
    return join(words);
  }

  static std::string GetAllPlayerUIDList() {
    std::vector<int> others;
    for (size_t i = 1; i < GameInfo::mine().crew.size(); ++i)
      if (const Ref<User_pet> hero = GameInfo::mine().crew[i]->userPet) others.push_back(hero->uid);
    return commaList(others);
  }

  void add(const Json& keys) {
    for (const auto& [key, value] : keys.members()) report.parameters.set(key, value);
  }
  void addStage(int cid) {
    add({{"realLost", int(outcome == false)}, {"cid", cid}, {"star", FightMission::GetResult()}});
    add({{"awards", commaList(GameInfo::loot().awardsNum)}});
  }
  void addPassAndBoxes() {
    if (const Ref<User_copy> stage = GameInfo::descriptor().data.as<User_copy>()) add({{"pass", stage->isPass}});
    add({{"box_open", commaList(drops().openedBoxes())}});
  }
  void addPickedUp() {
    std::vector<std::string> loot;
    if (GameInfo::loot().worth > 0) loot.push_back("gold:" + text(GameInfo::loot().worth));
    if (GameInfo::loot().diamond > 0) loot.push_back("spar:" + text(GameInfo::loot().diamond));
    if (!loot.empty()) add({{"dropitem", join(loot)}});
  }

  void sendBare(const char* request, const Json& keys) {
    add(keys);
    report.request = request;
  }
  void send(const char* request, const Json& keys = {}) {
    sendBare(request, keys);
    reporting::FightEndApiCommom(report.parameters);
  }
  void sendForOffer(const char* request, const Json& keys) {
    send(request, keys);
    report.bringsOffer = true;
  }

  FightEndManager::Win outcome;
  int win;
};

using Start = FightStartTypeEnum;
constexpr std::pair<Start, void (Reporter::*)()> reportsOfKinds[] = {
    {Start::DailyCopy, &Reporter::FightEndApiDailyCopy},
    {Start::Common, &Reporter::FightEndApiCopy},
    {Start::Arena, &Reporter::FightEndApiArena},
    {Start::LadderSuper, &Reporter::FightEndApiArenaSuper},
    {Start::Team, &Reporter::FightEndApiTeam},
    {Start::Hunt, &Reporter::FightEndApiHunt},
    {Start::RobGold, &Reporter::FightEndApiRobGold},
    {Start::BossWorld, &Reporter::FightEndApiBossWorldAndHelp},
    {Start::BossWorldHelp, &Reporter::FightEndApiBossWorldAndHelp},
    {Start::TimeLimitBoss, &Reporter::FightEndApiTimeLimitBoss},
    {Start::BossGuild, &Reporter::FightEndApiBossGuild},
    {Start::Reward, &Reporter::FightEndApiReward},
    {Start::Tower, &Reporter::FightEndApiTower},
    {Start::EquipTower, &Reporter::FightEndApiEquipTower},
    {Start::Homeland, &Reporter::FightEndApiHomeland},
    {Start::Santa, &Reporter::FightEndApiSanta},
    {Start::Maze, &Reporter::FightEndApiMaze},
    {Start::Escort, &Reporter::FightEndApiEscort},
    {Start::Siege, &Reporter::FightEndApiSiege},
    {Start::Pets, &Reporter::FightEndApiPets},
    {Start::Endless, &Reporter::FightEndApiEndless},
};
}  // namespace

FightReport FightEndManager::Report(Win win) {
  Reporter reporter(win);
  for (const auto& [kind, build] : reportsOfKinds)
    if (kind == GameInfo::kind().type) (reporter.*build)();
  return reporter.report;
}
