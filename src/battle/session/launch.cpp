/*
 * Builds the descriptor of a fight from a record, such as a stage, a bounty, a manor or an
 * opponent, and hands it to GameInfo, which loads the battle. The shared helpers fill in what
 * several kinds of stages have in common, and each entry point adds its own rewards, texts and end
 * of the fight. Descriptors that a caller has already made get only a few fields set here. Repeats
 * and follow-up fights go through NextFight, which closes the running battle before it loads
 * again.
 */
#include "battle/session/launch.h"
#include "battle/loading/LoadScreen.h"
#include "engine/core/answer.h"

#include "assets/LoadProgressUI.h"
#include "battle/loading/LoadProgressUI_1V1.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/results/FightEndBase.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "data/ViewSys.h"
#include "data/fights/Base_enemy.h"
#include "data/heroes/User_skill_buff.h"
#include "data/manor/buildings.h"
#include "data/manor/raids.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "data/stages/activity.h"
#include "data/stages/campaign.h"
#include "data/stages/wanted.h"
#include "framework/Util.h"
#include "net/api.h"
#include "services/Language.h"

namespace BattleLaunch {

// --- stages

Ref<FightStartCommon> Copy2FightStart(const Ref<User_copy>& copy, int fightId) { return make<FightStartCommon>(copy, fightId); }

// Starts at fightId 0, the number that ReFightNext counts up from.
static Ref<FightStartCommon> stageFight(const Ref<User_copy>& copy, int ft) {
  const Ref<FightStartCommon> fight = Copy2FightStart(copy, 0);
  fight->ft = ft;
  return fight;
}

void LoadBattleScene(const Ref<User_copy>& copy, int ft, const std::vector<std::string>& halfAward) {
  // Checked before the descriptor is built, so a second call during a battle leaves no trace.
  if (GameInfo::isLoadFight()) return;
  const Ref<FightStartCommon> fight = stageFight(copy, ft);
  fight->listAwards = halfAward;
  GameInfo::LoadBattleScene(fight);
}

// Lets other code start a story stage through a question, without a call to this namespace. The
// lambda picks one of the overloads by its parameter types.
static const Answer startsStages{
    startStage,
    [](const Ref<User_copy>& copy, int ft, const std::vector<std::string>& halfAward) { LoadBattleScene(copy, ft, halfAward); },
};

// Takes the waves and the backdrop from the row's battle definition, if it has any, and the time limit if there is none yet.
static void takeDefinition(FightStartPve& fight, const StageRow& row) {
  const Ref<Base_fight> battle = row.fData();
  if (!battle) return;
  // A time of 0 counts as not set, so a time from the row wins over the one of the definition.
  if (!fight.time) fight.time = battle->passTime;
  if (battle->jData()->listFights.empty()) return;
  Json waves = Json::members({});
  // Only the first fight of the definition is used. Its waves get the keys "1", "2" and so on,
  // because size() is read before the wave is added. A first wave with three of enemy 7 becomes
  // {"1": [{"id": 7, "amount": 3}]}.
  for (const Ref<FightWave>& wave : battle->jData()->listFights[0]->listWave) {
    Json units = Json::list();
    for (const Ref<FightEnemy>& enemy : wave->listEnemy) units.add({{"id", enemy->eid}, {"amount", enemy->num}});
    waves.set(text(waves.size() + 1), units);
  }
  fight.LoadEnemyJsonData(waves.dump());
  fight.battleBg = battle->backgroundPic;
}

// Fills in a fight from the row of a stage outside the story. Rows of activities have no battle data, music or time of their own.
template <class Fight, class Row> static void takeStage(Fight& fight, const Ref<Object>& record, const Row& row, int ft) {
  fight.ft = ft;
  fight.data = record;
  fight.id = row.id;
  fight.name = row.name;
  fight.listStarMission = row.listStarMission();
  fight.battleLv = row.battleLv;
  fight.battleDataSetting = row.battleDataSetting;
  // Decided at compile time: passTime stands for the whole group, so a row type that has it must
  // have the other three fields too, or this doesn't compile.
  if constexpr (requires { row.passTime; }) {
    fight.battleData = row.battleData;
    fight.battleBgm = row.BGM;
    fight.time = row.passTime;
    fight.dropMode = row.dropMode;
  }
  // Has to come after the row's own time is set: takeDefinition only fills a time that is still 0,
  // and the assignment above would overwrite its result.
  takeDefinition(fight, row);
}

void LoadBattleScene(const Ref<User_copyActivity>& activity, int ft) {
  if (GameInfo::isLoadFight()) return;
  const Base_copyActivity& row = *activity->baseData();
  const auto fight = make<FightStartCommon>();
  takeStage(*fight, activity, row, ft);
  fight->isAct = true;
  fight->isPass = activity->isPass;
  fight->oldLv = loadedPlayer()->lv;
  fight->SetLastPassMission(activity->starMissionStatus);
  GameInfo::LoadBattleScene(fight);
}

// Used for the first start and for a repeat, so both get the same rewards, texts and buff.
static Ref<FightStartGaiden> sideStoryFight(const Ref<User_copyactivity_outcast>& outCast, int ft) {
  constexpr int frenzyBuff = 270001;
  const Base_copyactivity_outcast& row = *outCast->baseData();
  const auto fight = make<FightStartGaiden>();
  takeStage(*fight, outCast, row, ft);
  // Campaigns end with the same request. The server can tell them apart by type, which is 0 here
  // and 2 there.
  fight->fightEndBase = make<FightEndStage>("CopyActivityCombat.endFight", Json{{"cid", row.id}, {"type", 0}});
  fight->isPass = outCast->isPass;
  fight->pauseTitle = row.name;
  fight->conditionInfo = say("Hud/beatAll");  // the row's conditionInfo is only a title
  fight->nextPass = row.nextPass;
  fight->SetLastPassMission(outCast->starMissionStatus);
  fight->gold = row.gold;
  fight->fightEndTips = row.FightEndTipList();
  // A record without this entry adds no buff; find also avoids creating an empty entry, as
  // operator[] would.
  if (const auto frenzy = outCast->BuffDic.find("kbBuff"); frenzy != outCast->BuffDic.end())
    fight->userSkillBuff_self.push_back(make<User_skill_buff>(frenzy->second, frenzyBuff));
  return fight;
}

void LoadBattleScene(const Ref<User_copyactivity_outcast>& outCast, int ft) {
  if (!GameInfo::isLoadFight()) GameInfo::LoadBattleScene(sideStoryFight(outCast, ft));
}

void LoadBattleScene(const Ref<User_copyactivity_campaign>& campaign, int ft) {
  if (GameInfo::isLoadFight()) return;
  const Base_copyactivity_campaign& row = *campaign->baseData();
  const auto fight = make<FightStartCampaign>(row.chapter);
  takeStage(*fight, campaign, row, ft);
  // The column holds several awards in one string: "a&b" gives two entries.
  fight->listAwards = split(row.halfway, '&');
  fight->fightEndBase = make<FightEndStage>("CopyActivityCombat.endFight", Json{{"cid", row.id}, {"type", 2}});
  fight->describeInfo = row.info;
  fight->goldTotal = row.goldNum;
  fight->goldRatio = row.goldDrop;

  // The screen must be chosen before loadProgressUI is read, and filled before the battle loads.
  // It may be null, and then the fight starts without picture and text. Chapter 3 shows the
  // picture "Campaign3".
  LoadScreen::SetLoadUI("LoadSceneCampaign");
  if (const Ref<LoadProgressUI> screen = LoadScreen::loadProgressUI) {
    screen->SetIconImg("Campaign" + text(row.chapter));
    screen->SetLoadInfo(fight->describeInfo);
  }
  GameInfo::LoadBattleScene(fight);
}

void LoadBattleScene(int tFightMode, const Ref<FightStartDailyCopy>& data) {
  data->listStarMission.clear();
  data->fightMode = tFightMode;
  GameInfo::LoadBattleScene(data);
}

// --- bounties and manors

std::string ChangeJsonStr(const std::string& jsonStr) {
  constexpr int boss = 2;
  // No text means no waves, and it goes back as it came instead of being parsed.
  if (jsonStr.empty()) return jsonStr;
  const Json waves = Json::parse(jsonStr);
  // The loop below goes over the original while the new keys go into this copy, so the document
  // isn't changed during the iteration.
  Json changed = waves.copy();
  // An id that has no row in the table counts as an ordinary enemy.
  const auto isBoss = [](const Json& unit) {
    const Ref<Base_enemy> row = Base_enemy::table.find(as<int>(unit["id"]));
    return row && row->enemyType == boss;
  };
  // Keys that aren't whole numbers are skipped, so settings such as "s2" aren't taken for waves.
  // If wave "2" contains a boss, "s2": {"startWait": 1} is added beside it, and the wave itself
  // stays the same.
  for (const auto& [key, units] : waves.members())
    if (int index; read(Json(key), index) && std::ranges::any_of(units.items(), isBoss)) changed.set("s" + key, {{"startWait", 1}});
  return changed.dump();
}

void LoadBattleScene(const Ref<User_copyactivity_reward>& reward, int ft) {
  if (GameInfo::isLoadFight()) return;
  const auto fight = make<FightStartReward>();
  fight->ft = ft;
  fight->data = reward;
  fight->indexStr = reward->indexStr();
  // Without a row the descriptor keeps its default name, time and level. The enemies come from the
  // reward itself, so they are loaded either way.
  if (const Ref<Base_rewardorder_fight> row = reward->battlefight()) {
    fight->name = row->name;
    fight->conditionInfo = row->conditionInfo;
    fight->time = row->passTime;
    fight->battleLv = row->battleLv;
    fight->battleData = "Chapter_Reward" + row->RandomBattleData();
  }
  fight->LoadEnemyJsonData(ChangeJsonStr(reward->enemyDataJsonStr()));
  fight->battleDataSetting = reward->battleDataSetting();
  GameInfo::LoadBattleScene(fight);
}

// Overwrites fields of one unit in the wave named by key. With key "2", index 1 and values {"id":
// 7, "lv": 30}, the first unit of wave "2" whose "index" is 1 gets this id and level and keeps its
// other fields. If the key is missing, the text is returned unchanged.
std::string GetHomelandJsonStr(const std::string& jsonStr, const std::string& key, int index, const Json& values) {
  const Json waves = columnDocument(jsonStr);
  if (!waves.has(key)) return jsonStr;
  for (Json unit : waves[key].items()) {
    if (unit["index"] != index) continue;
    for (const auto& [name, value] : values.members()) unit.set(name, value);
    break;
  }
  return waves.dump();
}

void LoadBattleScene(const Ref<FightStartHomeland>& data) {
  if (GameInfo::isLoadFight()) return;
  constexpr size_t places = 4;
  // A defender's position in the list is the "index" of the unit that it replaces. Defenders after
  // the fourth are ignored.
  for (size_t i = 0; i < std::min(places, data->listUserDef.size()); ++i) {
    const Ref<User_homeland_defense> defender = data->listUserDef[i];
    data->LoadEnemyJsonData(GetHomelandJsonStr(data->jsonData, "2", int(i), {{"id", defender->did}, {"lv", defender->lv}}));
  }
  GameInfo::LoadBattleScene(data);
}

// --- against other players

static void faceToFace(const Ref<FightStartTypeBase>& fight, const Challenger& opponent, bool showRank) {
  constexpr double timeToLook = 2;
  fight->SetUserFightPower();
  // The duel screen appears only if no other loading screen is up and the fight isn't refused.
  // Otherwise there is nothing to look at, and loading starts without the delay.
  const bool shows = !LoadScreen::loadProgressUI && fight->refusal().empty();
  if (shows) LoadScreen::loadProgressUI = LoadProgressUI_1V1::Show(opponent, showRank);
  GameInfo::LoadBattleScene(fight, shows ? timeToLook : 0);
}

void LoadArenaBattleScene(const Ref<FightStartArena>& arena, const Challenger& opponent) {
  if (GameInfo::isLoadFight()) return;
  arena->mRank = ladderRank();
  arena->enemyCountryId = opponent.countries;
  faceToFace(arena, opponent, true);
}

void LoadPetsBattleScene(const Ref<FightStartPets>& pets, const Challenger& opponent) {
  if (!GameInfo::isLoadFight()) faceToFace(pets, opponent, false);
}

// Here the descriptor already knows the opponent's country, so no Challenger is needed and no duel
// screen is shown.
void LoadArenaBattleScene(const Ref<FightStartArenaSuper>& arena) {
  if (GameInfo::isLoadFight()) return;
  arena->mRank = ladderRank();
  arena->enemyCountryId = arena->country;
  GameInfo::LoadBattleScene(arena);
}

void LoadEscortBattleScene(const Ref<FightStartEscort>& escort) { GameInfo::LoadBattleScene(escort); }

// Reports the start to the server, and stores the fight as the latest one. There is no battle to play.
void LoadLadderBattleScene() {
  if (GameInfo::isLoadFight()) return;
  api(forever(), "LadderHigh.battleBegin", Json::members({}), [] { make<FightStartType>()->Init(make<FightStartLadder>()); });
}

// --- from one battle to the next

void NextFight(const Ref<FightStartTypeBase>& data) {
  constexpr double untilTheLastIsGone = 0.1;
  // Asked before anything is closed: if the fight is refused, the player sees the reason and the
  // running battle stays as it is.
  if (const std::string why = data->refusal(); !why.empty()) return ViewSys(why);
  const Ref<FightStartTypeBase> next = data;  // closing the battle releases its descriptor
  GameInfo::CloseBattleScene(true);
  LoadManager::SetLoadUISetActive(true, 0);
  GameInfo::LoadBattleScene(next, untilTheLastIsGone);
}

void ReFight(const Ref<FightStartTypeBase>& data) {
  // The descriptor prepares itself for the repeat first, so NextFight asks for a refusal in its
  // new state.
  data->ReFight();
  NextFight(data);
}

// Builds a new descriptor, so the stage begins again at fightId 0, whichever fight it had reached.
void ReFight(const Ref<User_copy>& copy, int ft) { ReFight(stageFight(copy, ft)); }
void ReFight(const Ref<User_copyactivity_outcast>& outCast, int ft) { NextFight(sideStoryFight(outCast, ft)); }
void NextTower(const Ref<FightStartTower>& data) { NextFight(data); }

void ReFightNext() {
  const Ref<FightStartTypeBase> last = FightStartType::fightStartTypeLast;
  if (!last) return;
  // Changes the stored descriptor itself: after fight 0 the same object is loaded again as fight
  // 1, and keeps its other settings.
  ++last->fightId;
  NextFight(last);
}

void ReFightSinta() {
  const Ref<FightStartSanta> fight = GameInfo::kind().as<FightStartSanta>();
  // The repeat runs only as the callback of refightBiography, and the lambda keeps the descriptor
  // alive until then. If the current fight is of another kind, the pointer is null and nothing
  // happens, not even the message.
  if (fight && !refightBiography(fight->santaBId, {forever(), [fight] { ReFight(fight); }})) ViewSys(say("Stage/noAttempts"));
}

}  // namespace BattleLaunch
