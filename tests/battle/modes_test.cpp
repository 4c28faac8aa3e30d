/*
 * Plays the battle modes through to their end and compares the report that each would send to the
 * server. Small builders make a fight's descriptor from fixed enemy data, and starting() wraps a
 * builder as a launch that ModeBattle can run again and again. A test then ends the fight by
 * command, by time-out, by kills or by leaving, and reads the request as one line of text. Most of
 * the numbers given to a builder come back in that line, so the builders and the expected reports
 * have to be changed together.
 */
#include "tests/battle/modes.h"

#include "battle/level/DropManager.h"
#include "battle/manager/SpawnManager.h"
#include "battle/modes/InGameManager_Endless.h"
#include "battle/modes/ventures.h"
#include "battle/objects/FightDataVo.h"
#include "battle/results/FightEndManager.h"
#include "battle/session/neighbours.h"
#include "data/contests/siege.h"
#include "data/fights/Base_fight.h"
#include "data/fights/drops.h"
#include "data/guild/boss.h"
#include "data/heroes/User_pet.h"
#include "data/heroes/User_skill_buff.h"
#include "data/mounts/User_ride.h"
#include "data/stages/biography.h"
#include "data/stages/dig.h"
#include "data/stages/idle.h"
#include "engine/draw/window.h"
#include "engine/world/camera.h"

namespace {
using Descriptor = Ref<FightStartTypeBase>;
// The outer keys are the waves: two goblins first, and one of another kind after them.
constexpr const char* goblins = R"({"1": [{"id": 20001, "amount": 2, "lv": 30}], "2": [{"id": 20002, "amount": 1, "lv": 30}]})";
constexpr const char* boss = R"({"1": [{"id": 20101, "amount": 1, "lv": 30}]})";
// Unlike the two above, this has a tower_building, and fights made from it have an enemy wagon.
constexpr const char* garrison = R"({"tower_building": {"lv": 20, "fightcoefficient": "1_3"}, "user_formation": {"pet_pos": "1003"},
                                     "pets": [{"pid": 1003}], "enmeydata": {"1": [{"id": 20001, "amount": 2, "lv": 30}]}})";
constexpr const char* mineData = R"({"lv": "20", "cBu": "1_3", "pet": "1003", "cPe": "1_1", "paPos": "", "eAt": "20001:2", "cAt": "2_9"})";

// The descriptor is built when the launch runs, not here, so a launch that is used twice gets a
// new descriptor each time.
std::function<void()> starting(std::function<Descriptor()> build) {
  return [build] { GameInfo::LoadBattleScene(build()); };
}

template <class Row> Ref<Row> rowWith(const char* enemies) {
  const auto row = make<Row>();
  row->enemyData = enemies;
  row->backgroundPic = "war-plain";
  row->battleData = "Base_Data";
  // Not every kind of row has a passTime, so it is set only where the field exists.
  if constexpr (requires { row->passTime; }) row->passTime = 120;
  return row;
}

// The type also picks the enemies: 0, the occupation, gets the garrison with its wagon, and any
// other gets goblins alone.
template <int type> Descriptor city() {
  const auto fight = make<FightStartCityFight>();
  fight->name = "Saltgate";
  fight->battleBg = "war-coast";
  fight->cfId = 5;
  fight->cityType = type;
  fight->time = 120;
  fight->battleLv = 20;
  fight->LoadEnemyJsonData(type ? goblins : garrison);
  return fight;
}

Descriptor siegeBoss() {
  const auto row = rowWith<Base_siege_boss>(boss);
  row->headPic = "20101";
  // The 2 comes back as "type=2" in the report.
  return make<FightStartTimeLimitBoss>(2, row);
}

Descriptor guildBoss() {
  const auto fight = make<FightStartBossGuild>();
  fight->baseGuildBoss = make<Base_guild_boss>();
  fight->name = "Grakk";
  fight->battleBg = "war-bridge";
  fight->bossLifePoint = 2500000;
  fight->time = 90;
  fight->LoadEnemyJsonData(boss);
  fight->Init();
  return fight;
}

// Type 0 attacks the manor, and type 1 helps a friend there, which changes the name of the
// request.
template <int type> Descriptor manor() {
  const auto fight = make<FightStartHomeland>();
  fight->name = "Brannoc's manor";
  fight->otherUid = 7;
  fight->battleType = type;
  fight->time = 120;
  fight->interval = 20;
  fight->LoadEnemyJsonData(garrison);
  return fight;
}

Descriptor mine() {
  User_dig_map cell;
  cell.sortId = 14;
  cell.type = 2;
  // The share .25 is the morale, which a later test finds again as a bonus of 25 in the player's
  // buff.
  return make<FightStartMining>(cell, .25f, Json::parse(mineData));
}

Descriptor ruins() {
  const auto row = rowWith<Base_hangupcopy>(garrison);
  row->name = "The Sunken Gate";
  // Replaces the "Base_Data" that rowWith has set.
  row->battleData = "";
  return make<FightStartPlanetRuins>(row);
}

// The 3 and the 1 are reported as pid and sortId, and "Mail" is the page to which the result leads
// back.
Descriptor carChallenge() { return make<FightStartSiegeCarChallenge>(3, 1, rowWith<Base_fight>(garrison), "Mail", Any()); }

Descriptor endless(std::vector<const char*> waves) {
  List<Base_endless> rows;
  for (const char* enemies : waves) {
    const auto row = rowWith<Base_endless>(enemies);
    // The row isn't in the list yet, so with none before it the first wave is called "Horde 1".
    row->name = "Horde " + text(int(rows.size()) + 1);
    rows.add(row);
  }
  return make<FightStartEndless>(2, rows);
}

template <class Fight> Descriptor wavesOf(const std::string& enemies) {
  const auto fight = make<Fight>();
  // Only a fight that has an indexStr gets one; for bounties it is reported as formation="4,9".
  if constexpr (requires { fight->indexStr; }) fight->indexStr = "4,9";
  fight->name = "Two waves";
  fight->time = 120;
  fight->LoadEnemyJsonData(enemies);
  return fight;
}

// To be called only during an endless fight, since the result of the cast is used without a check.
InGameManager_Endless& endlessRun() { return *cast<InGameManager_Endless>(InGameManager_Base::I()); }

// Goes through the pause menu and its confirmation as a player would, and returns when the new
// fight has begun.
void restart(ModeBattle& fight) {
  fight.screen().PauseClick();
  fight.play("wait GameSetting_Common/goBtnAgain");
  fight.play("click GameSetting_Common/goBtnAgain");
  fight.play("wait TipDialog/btnEnter");
  fight.play("click TipDialog/btnEnter");
  fight.play("begun");
}

// The blows are repeated at every poll, because later waves arrive only after earlier ones have
// fallen. Fixed units, such as the wagon, are spared. The condition is tested after the blows, so
// whoever was present at the last poll has been struck too.
void killUntil(ModeBattle& fight, const std::function<bool()>& done) {
  const auto strike = [&] {
    for (const Ref<Character>& unit : Characters(fight.manager().units.all))
      if (unit->IsTag(StageObjectTag::Opponent) && !unit->isFixed()) unit->DoKill(nullptr, false);
    return done();
  };
  REQUIRE(fight.until(strike, 60));
}
}  // namespace

TEST_CASE("each mode has its own rule for victory, defeat and time-out, and reports the result") {
  struct Mode {
    const char* name;
    // A plain function pointer, so that the loop can tell the siege boss, the one mode with music
    // of its own, by comparing builders.
    Descriptor (*build)();
    const char* report;  // {0}: 1 if won, {1}: 1 if lost
    bool winsAtTimeOut;
  };
  const Mode modes[] = {{"occupation", city<0>, "Siege.endfight sid=5 win={0} +stats", false},
                        {"challenge", city<1>, "Siege.endfight sid=5 win={0} +stats", false},
                        {"siege_boss", siegeBoss, "SiegeBoss.endFight win={0} type=2 +stats", false},
                        {"manor", manor<0>, "Homeland.endfight win={0} ouid=7 +stats", false},
                        {"mine", mine, "Dig.endFight realLost={1} win={0} +stats sortId=14", false},
                        {"ruins", ruins, "HangupCopy.endFight realLost={1} win={0} +stats", true},
                        {"car_challenge", carChallenge, "PlanFight.endFight realLost={1} win={0} +stats pid=3 sortId=1", true}};
  // This first fight only sets up the game; the loop replaces it before anything is checked.
  ModeBattle fight(starting(ruins));
  for (const Mode& mode : modes) {
    INFO(std::string(mode.name));
    // Both flags are always passed, and a report without {1} simply doesn't use the second.
    const auto expected = [&](bool won) { return format(mode.report, int(won), int(!won)); };
    fight.next(starting(mode.build));
    fight.run(2.5);
    CHECK(GameInfo::descriptor().Music() == (mode.build == siegeBoss ? "music/boss" : ""));
    fight.shot("modes_" + std::string(mode.name));
    CHECK(fight.restsWhileAway());
    CHECK(fight.reportAfter("won") == expected(true));
    // A fight reports only one result, so each of the three endings needs a new one.
    fight.next(starting(mode.build));
    CHECK(fight.reportAfter("lost") == expected(false));
    fight.next(starting(mode.build));
    CHECK(fight.reportAtTimeOut() == expected(mode.winsAtTimeOut));
  }

  // The reply goes to the last fight of the loop, the car challenge won by time-out. That row must
  // therefore stay last in the table, or the page behind R1 would no longer be Mail.
  fight.answer(R"({"awardCom": "gold:900,spar:5"})");
  fight.shot("modes_car_challenge_won");
  fight.play("click FightResult/R1");
  fight.play("wait Mail 60");
}

static Ref<User_ride> tiredHorse() { return makeFrom<User_ride>({{"rid", 1}, {"lv", 1}, {"isUsed", true}}); }  // already used in a tower
template <class T> static List<T> oneHorse(const Ref<T>& horse) {
  List<T> all;
  all.add(horse);
  return all;
}

TEST_CASE("a fight's report lists the bounties that were caught, or the foes that are left on the Stair") {
  ModeBattle fight(starting([] { return wavesOf<FightStartReward>(goblins); }));
  // Collects the living opponents anew at each call, as units fall and waves arrive.
  const auto foes = [&] {
    Characters present = fight.manager().units.all;
    std::erase_if(present, [](const Ref<Character>& unit) { return !unit->IsTag(StageObjectTag::Opponent) || unit->IsDied; });
    return present;
  };
  fight.holdStill();
  // The two goblins of the first wave fall, and the single foe of the second comes and stays
  // alive.
  killUntil(fight, [&] { return fight.manager().tally.killEnemyCount == 2; });
  REQUIRE(fight.until([&] { return foes().size() == 1; }, 20));
  // The flags stand for the waves: the first bounty was caught and the second wasn't. One catch
  // makes it a victory, even though the fight was ended as lost.
  CHECK(fight.reportAfter("lost") == R"(RewardOrder.endFight isWin="1,0" formation="4,9" +stats)");
  CHECK(GameInfo::hasWon());

  fight.next(starting([] { return wavesOf<FightStartTower>(goblins); }));
  REQUIRE(fight.until([&] { return foes().size() == 2; }, 20));
  CHECK(fight.restsWhileAway());
  fight.holdStill();
  ModeBattle::wound(foes()[0], .25f);
  // The life is read before the fight ends, and as a whole number, as the report gives it.
  const int life = toInt(foes()[0]->currentLifePoints());
  fight.reportAfter("lost");
  const std::string left = ModeBattle::sent["fightpro"].text();
  const std::string whole = R"("amount":1,"lv":30}])";
  // Foes of one wave are listed singly: the wounded one with its hp and no amount, the unhurt one
  // with an amount of 1. The second wave, which never came, is listed whole.
  CHECK(left == R"({"1":[{"id":20001,"hp":)" + text(life) + R"(,"lv":30},{"id":20001,)" + whole + R"(,"2":[{"id":20002,)" + whole + "}");

  const Kept followers{fightFollowers};
  const Kept stable{playerRides};
  // The same used horse is offered both as a ride and as a follower, and neither may bring it into
  // the line-up, so idols stays empty.
  playerRides = [] { return oneHorse<User_ride>(tiredHorse()); };
  fightFollowers = [] { return oneHorse<User_pet>(tiredHorse()->UserRide2UserPet()); };
  // The reported text becomes the enemy data of the next fight, which shows that what is written
  // can be read back. Exactly one foe must then have the life that was saved.
  fight.next(starting([left] { return wavesOf<FightStartTower>(left); }));
  CHECK(GameInfo::mine().idols.empty());
  REQUIRE(fight.until([&] { return foes().size() == 2; }, 20));
  CHECK(std::ranges::count(foes(), life, [](const Ref<Character>& unit) { return toInt(unit->currentLifePoints()); }) == 1);
}

TEST_CASE("leaving a fight reports a retreat or the decided result; a stage, or closing the game, reports only a victory") {
  ModeBattle fight(starting(manor<0>));
  // Leaves the fight with a given verdict, or with none while it is undecided. The request is
  // cleared first, so an empty result means that leaving sent nothing; report() would otherwise
  // wait in vain and fail.
  const auto left = [&](std::optional<bool> verdict) {
    fight.request.clear();
    GameInfo::outcome().verdict = verdict;
    FightEndManager::GiveUp();
    return fight.request.empty() ? std::string() : fight.report();
  };
  // An undecided fight is reported as -1, a defeat as 0 and a victory as 1. The nowApi at the end
  // marks a report sent on leaving.
  const auto told = [](int win) { return format("Homeland.endfight win={0} ouid=7 +stats nowApi=1", win); };
  fight.run(0.1);
  CHECK(left({}) == told(-1));
  CHECK(left(false) == told(0));
  CHECK(left(true) == told(1));
  fight.reportAfter("lost");
  CHECK(left({}).empty());  // it has been reported already

  // An empty launch starts an ordinary stage, whose request is Copy.endFight.
  fight.next({});
  CHECK(left({}).empty());
  CHECK(left(false).empty());
  // The drop is made right before leaving, so nobody has had time to collect it, and its 200 gold
  // must be in the report all the same.
  DropManager::I()->DropCreate(fight.manager().units.mine.car(), *Base_mobsdrop_mode::table.find(1), 2, 200);
  const std::string won = left(true);
  CHECK(won.starts_with("Copy.endFight "));
  CHECK(won.find(R"(dropitem="gold:200")") != std::string::npos);  // it was still in the air

  fight.next(starting(manor<0>));
  fight.run(0.1);
  quitGame();
  InputEvent event;
  // Takes the event that quitGame() has queued. From here on the manor keeps silent about a
  // retreat or a defeat, which it reported above.
  CHECK(nextInput(event));
  CHECK(left({}).empty());
  CHECK(left(false).empty());
  CHECK(left(true) == told(1));
}

TEST_CASE("help for a friend's manor has a report of its own") {
  ModeBattle fight(starting(manor<1>));
  CHECK(fight.reportAfter("won") == "Homeland.helpEndFight win=1 ouid=7 type=1 +stats");
}

TEST_CASE("an occupation is won only by destroying the wagon, and can be restarted") {
  ModeBattle fight(starting(city<0>));
  fight.holdStill();
  // With both goblins dead but the wagon standing, the fight must still be going on two seconds
  // later.
  killUntil(fight, [&] { return fight.manager().tally.killEnemyCount == 2; });
  fight.run(2);
  CHECK(!fight.manager().isGameEnd);
  const Ref<InGameManager_Base> first = InGameManager_Base::I();
  restart(fight);
  // The reference to the first manager reads as empty once that manager is gone, so the restart
  // has really replaced it and not just reset it.
  CHECK(!first);
  CHECK(fight.manager().tally.killEnemyCount == 0);

  // The type is changed after city<1> has loaded the goblins, which gives an occupation without
  // any wagon. The bar of the enemy's life must then show 0 and not fail.
  fight.next(starting([] {
    const Descriptor carless = city<1>();
    cast<FightStartCityFight>(carless)->cityType = 0;
    return carless;
  }));
  fight.run(0.2);
  CHECK(fight.screen().gameInfo.opAllHpSlider->part() == 0);
}

TEST_CASE("a mine's fight data become its enemies, and morale a buff") {
  // The short keys are spread over the usual enemy data: "eAt" of "7:4" becomes id 7 with amount
  // 4, "cAt" its coefficient, and "part" a pet with pid 5 and the coefficient from "cPe".
  CHECK(FightStartMining::EnemiesOf(Json::parse(R"({"lv": "3", "cBu": "1_2", "part": "5", "cPe": "2_2", "paPos": "0,5", "eAt": "7:4",
                                                    "cAt": "3_3"})"))
            .dump() == R"({"tower_building":{"uid":-1,"lv":3,"fightcoefficient":"1_2"},"user_formation":{"part_pos":"0,5"},)"
                       R"("enmeydata":{"1":[{"id":7,"amount":4,"fightcoefficient":"3_3"}]},"pets":[{"pid":5,"fightcoefficient":"2_2"}]})");
  // The first has a level that isn't a number, the second a pet without its "cPe". Both must throw
  // instead of giving half-filled enemies.
  for (const char* broken : {R"({"lv": "x", "cBu": "1_1", "paPos": ""})", R"({"lv": "3", "cBu": "1_1", "paPos": "", "pet": "5"})"})
    CHECK_THROWS(FightStartMining::EnemiesOf(Json::parse(broken)));

  ModeBattle fight(starting(ruins));
  // The ruins' wagon is the measure: it has level 20 like the mine's, whose life must come out
  // three times as high.
  const float unscaled = fight.manager().units.theirs.car()->LifePoints();
  fight.next(starting(mine));
  CHECK(fight.manager().units.theirs.car()->LifePoints() == doctest::Approx(unscaled * 3));
  CHECK(GameInfo::descriptor().userSkillBuff_self.at(0)->Values()["hurtFinalAllM"] == 25);

  fight.next(starting(carChallenge));
  CHECK(fight.manager().units.theirs.car()->LifePoints() > unscaled * 3);  // as in a duel, the crew's life is added
}

TEST_CASE("the guild's boss starts with the life that the server sent, and the report has the life that it lost") {
  ModeBattle fight(starting(guildBoss));
  // Waits until the boss has lost some life, so that the report has more than zero to show.
  REQUIRE(fight.until([&] { return fight.unit("orcish-warrior") && fight.unit("orcish-warrior")->GetHpPercent() < 1; }, 60));
  const Ref<Character> grakk = fight.unit("orcish-warrior");
  CHECK(grakk->LifePoints() == 2500000);
  fight.shot("modes_guild_boss");
  CHECK(fight.restsWhileAway());
  const int lost = 2500000 - toInt(grakk->currentLifePoints());
  const std::string report = fight.reportAtTimeOut();
  // The expected text takes num from the report itself, so this line checks only hp and the order
  // of the keys. The next one compares num with the loss, within two percent.
  CHECK(report == format("GuildBoss.fightEnd hp={0} num={1} +stats", lost, fight.sent["num"].dump()));
  CHECK(as<float>(fight.sent["num"]) == doctest::Approx(lost).epsilon(0.02));
  // The guild's boss counts as a victory even when the time runs out with him alive, and below
  // even after a defeat without a single hit.
  CHECK(GameInfo::hasWon());
  fight.answer(R"({"rank": 3, "addWards": "gold:900"})");
  fight.shot("modes_guild_boss_won");

  fight.next(starting(guildBoss));
  CHECK(fight.reportAfter("lost") == "GuildBoss.fightEnd hp=0 num=0.0 +stats");
  CHECK(GameInfo::hasWon());

  // With a life of 300 the boss falls in the ordinary course of the fight, so no ending has to be
  // forced.
  fight.next(starting([] {
    const Descriptor weak = guildBoss();
    cast<FightStartBossGuild>(weak)->bossLifePoint = 300;
    return weak;
  }));
  CHECK(fight.report().starts_with("GuildBoss.fightEnd hp=300 num="));  // the last blow counts no more than the life that was left
}

TEST_CASE("an endless run loads wave after wave, and always counts as a victory") {
  const auto threeWaves = starting([] { return endless({goblins, goblins, boss}); });
  ModeBattle fight(threeWaves);
  CHECK(GameInfo::descriptor().dropMode == 1);
  // The index counts from 0, so 1 is the second wave, shown as "Horde 2".
  killUntil(fight, [] { return endlessRun().currentSpawnIndex() == 1; });
  fight.run(2);
  // A wave that isn't the last must not set off the closing view, nor may loading the next one add
  // a second wagon for the player.
  CHECK(!fight.manager().lastKill.doEndFixedMirror);
  CHECK(fight.manager().units.mine.cars.size() == 1);
  CHECK(fight.screen().gameInfo.levelNameText->text == "Horde 2");
  // 125.5 seconds are 2 minutes and 5 seconds, with the fraction dropped.
  fight.manager().clock.GameRunTime = 125.5f;
  fight.run(0.1);
  CHECK(fight.screen().gameInfo.gameRunningTimeInfos[0].gameRunningTimeText->text == "2:05");
  fight.shot("modes_endless");

  restart(fight);
  CHECK(endlessRun().currentSpawnIndex() == 0);
  // Ended as won, the run is credited with all three waves; ended as lost in the first, with one.
  // Both say win=1.
  CHECK(fight.reportAfter("won") == "Endless.endFight type=2 wave=3 time win=1 +stats");
  fight.answer(R"({"wave": 7})");
  fight.shot("modes_endless_won");

  fight.next(threeWaves);
  CHECK(fight.reportAfter("lost") == "Endless.endFight type=2 wave=1 time win=1 +stats");

  // The second wave can't be loaded. The run must end there with wave=2 instead of hanging, and
  // leave an error that names the step.
  fight.next(starting([] { return endless({goblins, R"({"nowhere": []})", goblins}); }));
  CHECK(fight.reportAfter("won") == "Endless.endFight type=2 wave=2 time win=1 +stats");
  CHECK(join(takeErrors()).starts_with("loading the next wave"));
}

TEST_CASE("a story stage against a wagon has an overtime, and a biography has none") {
  const auto copyArena = starting([] {
    const auto stage = make<User_copy>();
    stage->copyID = 405;
    // The stage counts as passed before, so the reports have pass=1 even after a defeat.
    stage->isPass = 1;
    return BattleLaunch::Copy2FightStart(stage, 0);
  });
  ModeBattle fight(copyArena);
  fight.holdStill();
  fight.run(6);
  fight.shot("modes_copy_arena");
  // At 121 the fight isn't over but goes into its overtime, and a victory there loses the third
  // star.
  fight.manager().clock.GameRunTime = 121;
  fight.run(0.2);
  CHECK(fight.manager().clock.isCrazyTime);
  const std::string won = fight.reportAfter("won");
  // The amount of gold is read from the loot, since it may differ from fight to fight.
  CHECK(won == format(R"(Copy.endFight realLost=0 cid=405 star="1,1,0" awards="" win=1 pass=1 box_open="" dropitem="gold:{0}" +stats)",
                      GameInfo::loot().worth));
  const std::string lost = R"(Copy.endFight realLost=1 cid=405 star="0,0,0" awards="" win=0 pass=1 box_open="" +stats)";
  fight.next(copyArena);
  CHECK(fight.reportAfter("lost") == lost);
  fight.next(copyArena);
  // Running out of time is reported exactly like a defeat.
  CHECK(fight.reportAtTimeOut() == lost);

  const auto biography = starting([] {
    const auto row = rowWith<Base_biography>(garrison);
    row->id = 101;
    row->passTime = 50;
    row->starMission = "1#16#4:90";
    return make<FightStartSanta>(Any(), row);
  });
  fight.next(biography);
  fight.run(0.2);
  CHECK(!fight.manager().clock.isCrazyTime);
  // The biography's report has neither realLost nor statistics, and again time-out and defeat read
  // the same.
  CHECK(fight.reportAtTimeOut() == R"(Biography.endfight win=0 bioid=101 star="0,0,0")");
  fight.next(biography);
  CHECK(fight.reportAfter("lost") == R"(Biography.endfight win=0 bioid=101 star="0,0,0")");
  fight.next(biography);
  CHECK(fight.reportAfter("won") == R"(Biography.endfight win=1 bioid=101 star="1,1,1")");
}

TEST_CASE("an ambush opens with a cut-scene through its own camera, and then hands over the HUD") {
  BattleGame fight({.stage = 301, .player = {.veteran = true}});
  // The usual camera is remembered before the fight runs on, as the cut-scene puts another in its
  // place. At 2.5 seconds the scene is still playing without the HUD, and at 5 both must be back.
  const Ref<Camera> usual = battleCamera();
  fight.run(2.5);
  CHECK(Camera::main() != usual);
  CHECK(!isOn(InGameUIManager::present()->MainUI));
  fight.shot("modes_cutscene");
  fight.run(2.5);
  CHECK(Camera::main() == usual);
  CHECK(isOn(InGameUIManager::present()->MainUI));
}
