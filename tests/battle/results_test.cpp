/*
 * Checks what follows a fight: the report for the server, the awards read from its reply, and the
 * result screen with its buttons. The tests hold a real battle still and exchange its descriptor,
 * so that one battle can stand for many kinds of fight. Clock, tally, loot and outcome are shared
 * state that outlasts a case, so a test sets what it depends on before it reports or opens a
 * result. Most screens are opened first and get their reply afterwards; then the game runs on for
 * a moment, because content and buttons appear with time.
 */
#include "battle/manager/InGameDataStatsManager.h"
#include "battle/results/FightEndBase.h"
#include "battle/results/FightEndManager.h"
#include "battle/results/questions.h"
#include "battle/results/screen/FRBtnCommon.h"
#include "battle/results/screen/FightEndCellItemList.h"
#include "battle/session/FightMission.h"
#include "battle/session/neighbours.h"
#include "drive/reading.h"
#include "engine/interface/screen.h"
#include "tests/battle/battle.h"

namespace {
using Press = ResultBtnState;
using Descriptor = Ref<FightStartTypeBase>;

// The change is made before policy() is asked, so that fields which tell variants of one kind
// apart, such as E_type or fightMode, are already set when the result panel is chosen.
template <class T, class Change> Descriptor fightOf(Change change) {
  const auto fight = make<T>();
  change(*fight);
  fight->winResultVo = fight->policy().result;
  return fight;
}
template <class T> Descriptor fightOf() {
  return fightOf<T>([](T&) {});
}

// Makes the running battle look like one of another kind.
void pretend(const Descriptor& fight, std::optional<bool> win) {
  // Replaces the kind and the outcome but not the units, clock, tally or loot, which stay as the
  // last test step left them.
  GameInfo::battle().kind->Init(fight);
  GameInfo::outcome().isWin = win;
  // Drops the advertisement of the case before. A test that wants one has to set it after this
  // call.
  GameInfo::outcome().adInfo = nullptr;
}

// Writes a report as its request and then key=value in the order of sending. Values are dumped as
// JSON, so the text "7" keeps its quotes while the number 1 has none, and a change of type fails
// the test, too.
std::string keysOf(const FightReport& report) {
  std::vector<std::string> keys;
  // The time differs from run to run, so just its place is checked. The three long keys are left
  // out.
  for (const auto& [key, value] : report.parameters.members())
    if (key == "fightTime") keys.push_back("…");
    else if (key != "gameRunInfo" && key != "battleStatsInfo" && key != "fightpro") keys.push_back(key + "=" + value.dump());
  // A kind that sends no report has a null request and gives "nothing " with the space at its end.
  return std::string(report.request ? report.request : "nothing") + " " + join(keys, " ");
}

// Opens the result as the game can before the server has answered, with nothing but the verdict
// and the panel of the current descriptor. The frame it returns is the one that FightEndManager
// holds and later fills.
Ref<ResultFrame> openResult() {
  const auto early = make<FightEndCommonVo>();
  early->fightWinType = GameInfo::descriptor().winResultVo;
  early->win = GameInfo::hasWon();
  FightEndManager::ViewResult(early, FightEndManager::centerTrans(), true);
  return cast<ResultFrame>(FightEndManager::frBase);
}

// The frame has to be open before the reply is handed over, since the reply fills it. The seconds
// then let the contents appear; a screen read too early lacks awards or buttons.
Ref<ResultFrame> answer(BattleGame& battle, const std::string& reply, double seconds = 1.2) {
  const Ref<ResultFrame> frame = openResult();
  FightEndManager::I()->FightEndApiCommonCallback(Json::parse(reply));
  battle.run(seconds);
  return frame;
}

// Lists the buttons that are switched on, in the order of the frame's list. Stats is left out, so
// the expected lists hold just the ways to go on.
std::vector<Press> shownButtons(const Ref<ResultFrame>& frame) {
  std::vector<Press> states;
  for (const BtnData& data : cast<FRBtnCommon>(frame->btnCell())->listBtnData)
    if (data.btn->object().activeSelf() && data.state != Press::Stats) states.push_back(data.state);
  return states;
}

// A battle in which nobody strikes, so that it doesn't end.
struct HeldBattle : BattleGame {
  HeldBattle() : BattleGame({.heroes = "1003,1004", .player = {.veteran = true}}) {
    // Gives the battle a second to set itself up before it is stopped.
    run(1);
    // With the battle marked as ended and all units idle, the tests alone decide when a result
    // opens.
    manager().isGameEnd = true;
    manager().units.SetAllAI(false);
    // seen() reads the whole screen, so the battle's own display has to be gone.
    hud().ActiveMainUI(false);
  }
  // Reads just the texts below FightResult, whereas seen() draws a frame and reads all that is on
  // it, pictures and buttons included.
  std::string said() { return drive.textOf("FightResult"); }
  static std::string seen() {
    return join(readScreen([] { screen.frame(); }), "\n");
  }
};
}  // namespace

TEST_CASE("each kind of fight sends its own report, with the keys in their order") {
  HeldBattle battle;
  // These become dropitem="gold:200,spar:5" in the report below.
  GameInfo::loot().worth = 200;
  GameInfo::loot().diamond = 5;
  // The two flags give typesFv="1,2".
  battle.manager().isAutoUsed = battle.manager().isSpeed3Used = true;
  GameInfo::outcome().isWin = true;
  CHECK(keysOf(FightEndManager::Report(false)).starts_with(R"(Copy.endFight typesFv="1,2" realLost=1 cid=101 star=")"));
  // An empty verdict isn't a defeat: it sends win=-1 and realLost=0, while false sends realLost=1.
  CHECK(keysOf(FightEndManager::Report({})).find(R"(realLost=0)") != std::string::npos);
  CHECK(keysOf(FightEndManager::Report({})).find(R"(awards="" win=-1 pass=)") != std::string::npos);
  CHECK(keysOf(FightEndManager::Report(false)).ends_with(R"(box_open="" dropitem="gold:200,spar:5" …)"));
  // With isPass at 0, weakID joins the report, behind all other keys.
  GameInfo::descriptor().isPass = 0;
  CHECK(FightEndManager::Report(true).parameters.members().back().first == "weakID");
  const std::string statistics = FightEndManager::Report(true).parameters["battleStatsInfo"].text();
  // The statistics are a list without its brackets and with one character too many in front, so
  // that is cut off and the brackets are added before parsing. The Chinese keys are part of the
  // format and must stay as they are.
  CHECK(Json::parse("[" + statistics.substr(1) + "]")[0][0]["输出"][0].has("总伤害百分比"));

  // Clears what the first report needed. The diamonds stay at 5, so the biography below still
  // reports dropitem="spar:5", now without gold.
  battle.manager().isAutoUsed = battle.manager().isSpeed3Used = false;
  GameInfo::loot().worth = 0;
  // The fields set here come back in the reports, and some also choose the request: a homeland
  // fight of battleType 2 goes to helpEndFight, and E_type tells escort from robber. The bounty's
  // isWin is "0" although the fight is won.
  const std::pair<Descriptor, std::string> cases[] = {
      {fightOf<FightStartArena>([](auto& f) { f.puid = "7"; }), R"(Ladder.fightEnd puid="7" isWin=1 …)"},
      {fightOf<FightStartArenaSuper>(), "SuperSport.endFight win=1 …"},
      {fightOf<FightStartHunt>([](auto& f) { f.hId = 3; }),
       R"(ExperienceHunt.endFight ehid=3 win=1 uid_pet="" uid_info="" ouid_info="" …)"},
      {fightOf<FightStartRobGold>([](auto& f) { f.ouid = 4, f.eoid = 5; }), "ExperienceOre.endfight win=1 ouid=4 eoid=5 …"},
      {fightOf<FightStartBossWorldHelp>([](auto& f) { f.difId = 2; }), "WorldBoss.fightEnd id=2 win=1 …"},
      {fightOf<FightStartReward>([](auto& f) { f.indexStr = "4"; }), R"(RewardOrder.endFight isWin="0" formation="4" …)"},
      {fightOf<FightStartHomeland>([](auto& f) { f.otherUid = 8, f.battleType = 0; }), "Homeland.endfight win=1 ouid=8 …"},
      {fightOf<FightStartHomeland>([](auto& f) { f.battleType = 2, f.otherHostUid = 9; }),
       "Homeland.helpEndFight win=1 ouid=0 type=2 otherHost=9 …"},
      {fightOf<FightStartSanta>([](auto& f) { f.santaBId = 6; }), R"(Biography.endfight win=1 bioid=6 star="1,1,1" dropitem="spar:5")"},
      {fightOf<FightStartMaze>([](auto& f) { f.enterIndex = 2; }), "Maze.endfight index=2 win=1"},
      {fightOf<FightStartEscort>([](auto& f) { f.E_type = 1, f.hId = 3; }), "Dart.endFightTote ouid=0 did=3 win=1"},
      {fightOf<FightStartEscort>([](auto& f) { f.E_type = 2; }), "Dart.endFightRobber ouid=0 win=1"},
      {fightOf<FightStartCityFight>([](auto& f) { f.cfId = 12; }), "Siege.endfight sid=12 win=1 …"},
      {fightOf<FightStartPets>([](auto& f) { f.puid = "3"; }), R"(Ride.endfight ouid="3" win=1 …)"},
      {fightOf<FightStartEquipTower>([](auto& f) { f.etid = 4; }), "EquipTower.endFight win=1 etid=4 …"},
      {fightOf<FightStartChest>(), "nothing "},
  };
  // The goals belong to the battle that was really started, not to the kinds that it now pretends
  // to be.
  FightMission::Destroy();
  for (const auto& [fight, report] : cases) {
    // Has to come before Report, which looks at the current descriptor.
    pretend(fight, true);
    CHECK(keysOf(FightEndManager::Report(true)) == report);
  }
  // This report is built directly, without a descriptor. Its own two keys come after the time.
  CHECK(keysOf(FightEndSiegeCarChallenge(3, 4).Report(false)) == "PlanFight.endFight realLost=1 win=0 … pid=3 sortId=4");

  // 7 of 10 would be a share of 0.7, but neither of the next two calls counts kills that way.
  battle.manager().tally.totalEnemyCount = 10;
  battle.manager().tally.killEnemyCount = 7;
  CHECK(reporting::earnedShare(2) == 0);
  CHECK(reporting::earnedShare(1) == 0);  // the life of enemies that haven't come yet counts, too
  GameInfo::outcome().field = FieldState{.lifeTaken = 200, .foesLife = 300};
  // 200 of 300 is 0.666…, rounded to two places.
  CHECK(reporting::earnedShare(1) == 0.67);
  GameInfo::outcome().field.reset();
}

TEST_CASE("a reply's awards come in a fixed order, and its experience is counted separately") {
  const FightAwards all(
      Json::parse(R"({"awardEx": "i_2:1", "awardFirst": "spar:5,pexp:350", "awardCom": "pexp_1:30,exp:9", "addWards": "gold:1"})"));
  // The order is awardFirst, awardEx, awardCom, whatever the order in the reply. The gold:1 of
  // addWards is missing, because the reply has the other awards.
  CHECK(join(all.all) == "spar:5,pexp:350,i_2:1,pexp_1:30,exp:9");
  // The drops are the same list without pexp, pexp_1 and exp.
  CHECK(join(all.drops()) == "spar:5,i_2:1");
  // 350 from pexp and 30 from pexp_1; the plain exp goes to expPet instead.
  CHECK(all.expRole == 380);
  CHECK(all.expPet == 9);
  // Without the other awards addWards counts, and it goes before addAwards.
  CHECK(join(FightAwards(Json::parse(R"({"addAwards": "gold:2", "addWards": "gold:1"})")).all) == "gold:1");
}

TEST_CASE("each kind of fight shows its result over its own buttons") {
  HeldBattle battle;
  // Shared by most cases. The pexp:40 shows up as +40 on the level line or as an item, or not at
  // all, depending on the kind.
  const std::string loot = R"("awardCom": "gold:500,i_1000:2,i_1051:3,pexp:40")";
  struct Case {
    const char* picture;
    Descriptor fight;
    bool won;
    std::string reply, shows;  // the whole screen in words
    std::vector<Press> buttons;
    // The daily fights need more time, as their goals come before their awards. "trial" and
    // "trial_goals" are the same fight: after 2.5 s the goals are on the screen and no button is,
    // after 4.5 s the awards and both buttons have come.
    double seconds = 1.2;
  };
  const Case cases[] = {
      {"arena",
       fightOf<FightStartArena>(),
       true,
       R"("addWards": "spar:20", "data": "1,12,0,0,9")",
       R"(Time  1:23  Damage  5,400  Siege wagon  64%
Rank 12  Best rank: 9  [red: {item/7}]  20  {gold-coins-small}  Your gold  5.02M
Victory
[{histogram}]  [Collect])",
       {Press::GetDownNoAD}},
      {"super",
       fightOf<FightStartArenaSuper>(),
       false,
       R"("sSportEndFight": {"point": 980, "pointC": -12})",
       R"(Time  1:23  Damage  5,400  Siege wagon  64%  {laurel-crown}  Points  980  -12  grey: Defeat
[{histogram}]  [Back])",
       {Press::ToArenaSuper}},
      {"mounts",
       fightOf<FightStartPets>(),
       true,
       R"("addWards": "spar:8")",
       R"(Time  1:23  Damage  5,400  Siege wagon  64%  [red: {item/7}]  8  {gold-coins-small}  Your gold  5.02M  Victory
[{histogram}]  [Collect])",
       {Press::GetDownNoAD, Press::GetDownAD}},
      {"world_boss",
       fightOf<FightStartBossWorld>(),
       true,
       loot + R"(, "user_worldboss_ranking": {"rank": 6, "total": 81234})",
       R"(Time  1:23  Damage  5,400  Siege wagon  64%
Rank 6
[orange: {item/1}]  500  [green: {item/1000}]  2  [green: {item/1051}]  3
{gold-coins-small}  Your gold  5.01M
Victory
[{histogram}]  [Collect])",
       {Press::GetDownNoAD, Press::GetDownAD}},
      {"helper",
       fightOf<FightStartBossWorldHelp>(),
       true,
       loot + R"(, "user_worldboss_ranking": {"rank": 6, "hurt": 4321})",
       R"(Time  1:23  Damage  5,400  Siege wagon  64%
[orange: {item/1}]  500  [green: {item/1000}]  2  [green: {item/1051}]  3
Victory
[{histogram}]  [To town]  [Back])",
       {Press::ToTown, Press::WorldBoss}},
      {"siege",
       fightOf<FightStartCityFight>(),
       true,
       loot,
       R"(Time  1:23  Damage  5,400  Siege wagon  64%
[orange: {item/1}]  500  [green: {item/1000}]  2  [green: {item/1051}]  3
Level  1  0%  0/80  +40(green)  {gold-coins-small}  Your gold  5.01M
Victory
★×3
[{histogram}]  [Collect])",
       {Press::GetDownNoAD, Press::GetDownAD}},
      {"famous",
       fightOf<FightStartFamous>(),
       true,
       loot,
       R"(Time  1:23  Damage  5,400  Siege wagon  64%
[orange: {item/1}]  500  [green: {item/1000}]  2  [green: {item/1051}]  3
Level  1  0%  0/80  +40(green)  {gold-coins-small}  Your gold  5.02M
Victory
[{histogram}]  [To town]  [Back])",
       {Press::ToTown, Press::Famous}},
      {"hunt",
       fightOf<FightStartHunt>(),
       true,
       loot,
       R"({master-bowman}  Joss Reed  {dwarvish-fighter}  Orm Flint
[orange: {item/1}  500]  [green: {item/1000}  2]  [green: {item/1051}  3]
Victory
★×3
[{histogram}]  [To town]  [Back])",
       {Press::ToTown, Press::ToHunt}},
      {"maze",
       fightOf<FightStartMaze>(),
       true,
       R"("end_awards": "gold:77")",
       R"({master-bowman}  Joss Reed  {dwarvish-fighter}  Orm Flint  [orange: {item/1}  77]  Victory  ★×3
[{histogram}]  [To town]  [Back])",
       {Press::ToTown, Press::ToMaze}},
      {"robbery_in_vain",
       fightOf<FightStartRobGold>(),
       true,
       R"("ok": 1)",
       R"(Time  1:23  Damage  5,400  Siege wagon  64%  No reward this time.  Victory  [{histogram}]  [To town]  [Back])",
       {Press::ToTown, Press::ToRobGold}},
      {"robbery",
       fightOf<FightStartRobGold>(),
       false,
       R"("ok": 1)",
       R"(Time  1:23  Damage  5,400  Siege wagon  64%  No reward this time.  grey: Defeat
[{histogram}]  [To town]  [Back])",
       {Press::ToTown, Press::ToRobGold}},
      {"bounty",
       fightOf<FightStartReward>(),
       true,
       loot,
       R"(Time  1:23  Damage  5,400  Siege wagon  64%
[orange: {item/1}  500]  [green: {item/1000}  2]  [green: {item/1051}  3]
Victory
★×3
[{histogram}]  [Back])",
       {Press::Reward}},
      {"escort",
       fightOf<FightStartEscort>(),
       true,
       loot,
       R"({Male}  [purple: {head/1003}  {crown purple}  1]  [green: {head/1004}  {crown green}  1]
[orange: {item/1}  500]  [green: {item/1000}  2]  [green: {item/1051}  3]
Victory
★×3
[{histogram}]  [To town]  [Back])",
       {Press::ToTownNoData, Press::ToEscort}},
      {"manor",
       fightOf<FightStartHomeland>(),
       true,
       loot,
       R"(Time  1:23  Damage  5,400  Siege wagon  64%
[orange: {item/1}  500]  [green: {item/1000}  2]  [green: {item/1051}  3]  You are free again.
Victory
★×3
[{histogram}]  [To town]  [Back])",
       {Press::ToTown, Press::ToPrison}},
      {"tower",
       fightOf<FightStartTower>(),
       true,
       loot,
       R"(Time  1:23  Damage  5,400  Siege wagon  64%
[green: {item/1000}  2]  [green: {item/1051}  3]  [blue: {item/4}  40]  {gold-coins-small}  x500
Victory
[{histogram}]  [Back]  [Next floor])",
       {Press::Tower, Press::NextTower}},
      {"armoury",
       fightOf<FightStartEquipTower>(),
       true,
       loot,
       R"(Time  1:23  Damage  5,400  Siege wagon  64%
[orange: {item/1}  500]  [green: {item/1000}  2]  [green: {item/1051}  3]
Victory
★×3
[{histogram}]  [Back])",
       {Press::ToEquipTower}},
      {"guild_boss",
       fightOf<FightStartBossGuild>(),
       true,
       loot + R"(, "rank": 4)",
       R"(Time  1:23  Damage  5,400  Siege wagon  64%
Rank 4  Damage: 5,400
[orange: {item/1}]  500  [green: {item/1000}]  2  [green: {item/1051}]  3  [blue: {item/4}]  40
Victory
[{histogram}]  [Collect])",
       {Press::GetDownNoAD, Press::GetDownAD}},
      {"endless",
       fightOf<FightStartEndless>(),
       false,
       R"("wave": 14)",
       R"(Time  1:23  Damage  5,400  Siege wagon  64%  Wave 0  Your best: wave 14  Held for 1:23  grey: Defeat
[{histogram}]  [Back])",
       {Press::ToEndless}},
      {"daily",
       fightOf<FightStartDailyCopy>([](auto& f) { f.fightMode = 1; }),
       true,
       loot,
       R"(Time  1:23  Damage  5,400  Siege wagon  64%
[green: {item/1000}  2]  [green: {item/1051}  3]
Enemy health taken: 67%
Fight to the end: the more health you take, the greater the reward.
Victory
★×3
[{histogram}]  [To town]  [Back])",
       {Press::ToTown, Press::ToDailyCopy},
       4.5},
      {"trial",
       fightOf<FightStartDailyCopy>(),
       true,
       loot,
       R"(Time  1:23  Damage  5,400  Siege wagon  64%  [green: {item/1000}  2]  [green: {item/1051}  3]  Victory
[{histogram}]  [To town]  [Back])",
       {Press::ToTown, Press::ToDailyCopy},
       4.5},
      {"trial_goals",
       fightOf<FightStartDailyCopy>(),
       true,
       loot,
       R"(Time  1:23  Damage  5,400  Siege wagon  64%
{cross-mark red}  Win the fight  {cross-mark red}  Hold out to the end  {cross-mark red}  Win within 90 s
Victory
[{histogram}])",
       {},
       2.5},
      {"biography",
       fightOf<FightStartSanta>(),
       false,
       loot,
       R"(The field is theirs today.
Something was saved all the same.
[orange: {item/1}]  500  [green: {item/1000}]  2  [green: {item/1051}]  3
Grow stronger, and march again.  [{spears}  Line-up]  [{visored-helm}  Heroes]  [{cartwheel}  Siege wagon]
grey: Defeat
[{histogram}]  [Collect])",
       {Press::GetDownNoAD}},
      {"ladder",
       fightOf<FightStartLadder>(),
       true,
       R"("ok": 1)",
       R"(Time  1:23  Damage  5,400  Siege wagon  64%  Victory  [{histogram}]  [To town]  [Back])",
       {Press::ToTown, Press::ToLadder}},
  };
  // 83 s are shown as 1:23.
  battle.manager().clock.GameRunTime = 83;
  // This number is in none of the expected texts. The screens take their damage from the
  // statistics set in the next line, so one that read the tally instead would fail.
  battle.manager().tally.totalDamage = 45678;
  InGameDataStatsManager::I()->battleStatsInfo.GetGroup(0).front()->skill = 5400.f;
  for (const Case& each : cases) {
    INFO(std::string(each.picture));
    pretend(each.fight, each.won);
    // The mainstay of .64 gives the siege wagon's 64%, and 200 of 300 gives the 67% of health
    // taken in the daily fight.
    GameInfo::outcome().field = FieldState{.felled = 7, .foes = 10, .lifeTaken = 200, .foesLife = 300, .mainstay = .64f};
    GameInfo::outcome().adInfo = make<AdBtnInfo>(Json{{"open", 1}});  // an ad is available, but not every kind offers it
    const Ref<ResultFrame> frame = answer(battle, "{" + each.reply + "}", each.seconds);
    // The picture is taken before the checks, so it also exists for a case that fails.
    battle.shot(std::string("result_") + each.picture);
    CHECK(battle.seen() == each.shows);
    // Needed beside the text: for the mounts, GetDownAD is among the buttons although the words
    // show just [Collect].
    CHECK(shownButtons(frame) == each.buttons);
  }
}

TEST_CASE("a fight that pays for each killed foe has stars only after a kill") {
  HeldBattle battle;
  // The descriptor pays 170 for a foe of type 1, and awardsNumDic below says how many of that type
  // were killed.
  pretend(fightOf<FightStartCampaign>([](auto& f) { f.halfAward = true, f.goldTypeDic = {{1, 170}}; }), true);
  FightMission::listData.front().isPass = true;  // a goal that needs no kill, such as a combo
  for (const int felled : {0, 1}) {
    INFO(felled);
    GameInfo::loot().awardsNumDic = {{1, felled}};
    // With no kill the passed goal earns no star; with one kill it earns its one star.
    CHECK(answer(battle, "{}")->vo->star == felled);
  }
}

TEST_CASE("the results of ranked fights and of fights between several players show ranks and names") {
  HeldBattle battle;
  pretend(fightOf<FightStartArena>([](auto& f) { f.mRank = 15; }), true);
  // Opens a panel by its name with a finished record, without the manager or a reply, and returns
  // the words on it. The record is marked as won, whatever it held.
  const auto show = [&](const char* panel, const Ref<FightEndVo>& record) {
    record->win = true;
    ResultFrame::Open<FightResultCommon>({panel, "", "FRBtnConnent"}, record, FightEndManager::centerTrans())->Reset(record);
    battle.run(1.2);
    battle.shot(std::string("result_") + panel);
    return battle.said();
  };
  const auto arena = make<FightEndArenaVo>();
  arena->curRank = 12;
  arena->bestRank = 9;
  arena->honor = 30;
  arena->star = 2;
  arena->awards = "gold:100";
  // The arrow is the gain on the mRank set above: 15 - 12 = 3.
  CHECK(show("FEVictoryCommon", arena).find("Rank 12 ↑3 Best rank: 9") != std::string::npos);
  const auto rank = make<FightEndVo_Rank>();
  rank->score = 5;
  rank->currentScore = 40;
  rank->scoreMax = 100;
  rank->data = 2;
  rank->award = "300";
  // The score of 5 becomes +5, data is the win streak, and 40/100 is currentScore over scoreMax.
  CHECK(show("FEVictoryNetRank", rank).find("+5 Win streak: 2 (40/100)") != std::string::npos);
  const auto boss = make<FightEndVo_Boss>();
  // The second name holds an open tag, so that the panel is also laid out with markup in a
  // player's name.
  boss->playerList = {{"Wat", "", "900", true}, {"<b>Hob", "", "300"}};
  boss->valueNazme = "Damage";
  boss->award = "gold:5,spar:5,i_1000:1";
  boss->mvpStartIndex = 1;
  boss->gold = boss->gold2 = boss->score = 7;
  // The label before 900 comes from valueNazme.
  CHECK(show("FEVictoryNetBoss", boss).find("MVP Wat Damage:900") != std::string::npos);
}

TEST_CASE("an advertisement adds its awards as a second part, and collecting leaves the battle") {
  HeldBattle battle;
  pretend(fightOf<FightStartCityFight>(), true);
  // Set after pretend(), which clears it.
  GameInfo::outcome().adInfo = make<AdBtnInfo>(Json{{"open", 1}, {"txt", "Twice"}, {"pic", "gold"}});
  // Stands in for the advertisement and answers at once. The hook is global, so it is taken out
  // again at the end.
  seeFightAd = [](Reply watched) { watched(Json{{"addWards", "spar:7,pexp:3"}}); };
  const Ref<ResultFrame> frame = answer(battle, R"({"awardCom": "gold:500"})");
  CHECK(shownButtons(frame) == std::vector{Press::GetDownNoAD, Press::GetDownAD});
  battle.shot("result_offer");

  battle.play("click FightResult/btnMiddleLeft");
  const Ref<FightEndCellItemList> cells = frame->content()->object().getBelow<FightEndCellItemList>();
  // Has to stop the test on failure, as the second cell is read next.
  REQUIRE(cells->listCell().size() == 2);
  CHECK(cells->indexFirst() == 1);
  // The first part keeps gold:500. The pexp:3 is experience, so it gets no item in the second
  // part.
  CHECK(cells->listCell()[1]->entry == "spar:7");
  // Both offers are gone, so the advertisement can't be used twice.
  CHECK(shownButtons(frame) == std::vector{Press::OverADGetDown});

  battle.play("click FightResult/R1");
  battle.run(1.5);
  CHECK(GameInfo::isLoadFight());  // that press came too soon after the last
  battle.run(1);
  battle.play("click FightResult/R1");
  // Leaving takes a moment, so this waits for up to 3 s.
  CHECK(battle.until([] { return !GameInfo::isLoadFight(); }, 3));
  seeFightAd = nullptr;
}

TEST_CASE("a defeat that brings only experience can be left, and without a reply a countdown opens a way out") {
  HeldBattle battle;
  GameInfo::outcome().isWin = false;
  // No reply is handed over here, so the screen has to find a way out by itself.
  const Ref<ResultFrame> frame = openResult();
  battle.run(2.5);
  CHECK(battle.drive.textOf("FightResult/R1") == "8 s");
  // During the countdown the button is there but a press does nothing.
  battle.play("click FightResult/R1");
  CHECK(GameInfo::isLoadFight());
  // Longer than the 8 s that were left.
  battle.run(9);
  CHECK(battle.drive.textOf("FRBtnConnent/R1") == "To town");

  // A late reply is still taken, and its button replaces the way out. It brings no item to show,
  // yet it has to be possible to collect it.
  FightEndManager::I()->FightEndApiCommonCallback(Json{{"awardCom", "pexp:5"}});
  CHECK(shownButtons(frame) == std::vector{Press::GetDownNoAD});
  battle.play("click FightResult/R1");
  CHECK(battle.until([] { return !GameInfo::isLoadFight(); }, 1));
}

TEST_CASE("without a choice, a team member gets the first chest that is left, with the promised award") {
  HeldBattle battle;
  // The three awards are what the chests hold. The reply's settle_award, spar:33, is the one
  // promised to this player.
  pretend(fightOf<FightStartTeam>([](auto& f) { f.otherAward = "gold:11,spar:33,gold:22"; }), true);
  answer(battle, R"({"awardCom": "pexp:40,exp:20,i_1000:1", "settle_award": "spar:33"})", 2);
  battle.shot("result_team");
  battle.play("click FightResult/btnNext");
  // Long enough for the time to choose to run out.
  battle.run(10.5);
  battle.shot("result_chests");
  // The player gets 33 although spar:33 is second in otherAward, so settle_award decides and not
  // the place of the chest.
  CHECK(battle.said().find("(You) 33") != std::string::npos);
  battle.play("click FightResult/okbut");
  battle.run(0.5);
  CHECK(battle.drive.textOf("FightResult/myAward") == "33");
  battle.play("click FightResult/backBut");
  // Here the battle is left at once, without the wait that the other tests need.
  CHECK_FALSE(GameInfo::isLoadFight());
}
