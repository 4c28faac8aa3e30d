// Battles, from their launch to the return to the town.
#include "assets/AssetBundleManager.h"
#include "battle/hits/damage.h"
#include "battle/hits/moves.h"
#include "battle/loading/LoadProgressUI_1V1.h"
#include "battle/loading/LoadScreen.h"
#include "battle/loading/loading.h"
#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/SpawnOrder.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterBattleData.h"
#include "battle/records/CharacterInfo.h"
#include "battle/session/FightMission.h"
#include "battle/session/FightStartPvp.h"
#include "battle/session/fighters.h"
#include "battle/session/neighbours.h"
#include "data/heroes/User_pet.h"
#include "drive/hand.h"
#include "features/heroes/lineup/CarWithCrew.h"
#include "framework/TimeManager.h"
#include "services/Language.h"
#include "stage/plot/PlayPlotCommand.h"
#include "tests/battle/battle.h"

namespace {

size_t objectsInAllScenes() {
  std::vector<SceneObject*> all = loop.roots();
  // Children are appended to the list that is being walked, so the loop reaches every depth. It
  // goes by index and reads the size anew on each pass, because an insert may move the vector's
  // storage and would leave an iterator dangling.
  for (size_t i = 0; i < all.size(); ++i) all.insert(all.end(), all[i]->children().begin(), all[i]->children().end());
  return size_t(std::ranges::count_if(all, [](SceneObject* one) { return one->name != "Dust"; }));  // walkers in the town raise dust
}

// Returns a function that starts the first stage with these changes.
std::function<void()> firstStage(std::function<void(FightStartCommon&)> change) {
  // Nothing is launched until the returned function is called. Each call asks for a start of stage
  // 101 and applies the change to it, so the same options can begin several fights. The change is
  // captured by value because the function outlives this call.
  return [change] {
    const Ref<FightStartCommon> fight = BattleLaunch::Copy2FightStart(port<Port_copy>()->GetSection(101), 0);
    change(*fight);
    GameInfo::LoadBattleScene(fight);
  };
}

}  // namespace

TEST_CASE("the first stage is loaded, fought, won and left, and the same dice give the same fight") {
  BattleGame fight({.stage = 101, .seed = 7, .heroes = "1003"});
  CHECK(fight.manager().units.mine.fighters.size() == 2);
  CHECK_FALSE(GameInfo::LoadBattleScene(make<FightStartCommon>()));
  // The first goblin must be on the field before its life can be read. REQUIRE ends the case if it
  // never comes, since the next line would follow a null.
  REQUIRE(fight.until([] { return bool(BattleGame::unit("goblin-spearman")); }, 10));
  const float goblin = BattleGame::unit("goblin-spearman")->LifePoints();
  // The total already covers the whole stage when the first goblin is met: 18 lives, the same 18
  // that are counted as dead at the end.
  CHECK(SpawnManager::I()->GetTotalOpHp() == 18 * goblin);
  REQUIRE(fight.until([&] { return fight.trace->count("dies") > 0; }, 30));
  // One death leaves at most 17 full lives. It may be less, since other goblins can be wounded by
  // the time the death is seen.
  CHECK(SpawnManager::I()->GetCurrentTotalHp(true) <= 17 * goblin);
  CHECK(SpawnManager::I()->GetCurrentTotalHp(true) > 0);
  REQUIRE(fight.until([] { return loop.scale < 0.25; }, 90));  // the last goblin falls slowly
  CHECK(fight.until([&] { return fight.manager().units.mine.fighters.back()->currentMoveName() == "Victory"; }, 10));
  CHECK(fight.outcome() == true);
  CHECK(fight.trace->count("dies goblin-spearman") == 18);
  CHECK(fight.manager().tally.totalEnemyCount == 18);
  CHECK(fight.manager().tally.killEnemyCount == 18);
  CHECK(fight.manager().tally.killEmenyHp == doctest::Approx(fight.manager().tally.totalEnemyHp));
  CHECK(FightMission::GetResult() == "1,1,1");
  // Kept as the yardstick for the three fights below, before leaving and before another fight
  // writes its own trace.
  const std::string first = join(fight.trace->lines, "\n");
  fight.leave();
  CHECK_FALSE(InGameManager_Base::IsValid());
  // The slow fall of the last goblin lowered the scale, so leaving has to restore it or the town
  // would run slowly too.
  CHECK(loop.scale == 1);
  CHECK(loop.longest == doctest::Approx(1 / 30.f));  // otherwise the town is slow at 30 frames a second

  std::vector<size_t> objects;
  // The second 7 shows that the course depends on nothing left over from the fights between. The 8
  // shows that the seed matters at all: without it, a trace that ignores the dice would pass.
  for (const uint32_t seed : {7, 8, 7}) {
    fight.begin({.stage = 101, .seed = seed});
    fight.run(5);
    // One count is added per finished fight, so the size is 0, 1 and 2 here and only the third
    // fight is drawn. Its trace is still compared with the first, which proves that drawing
    // doesn't influence the fight.
    fight.own.painter.unseen = objects.size() < 2;  // the last fight is drawn for a while
    fight.run(2);
    fight.own.painter.unseen = true;
    CHECK(fight.outcome() == true);
    // Compares two truths: the traces must be equal for seed 7 and must differ for seed 8.
    CHECK((join(fight.trace->lines, "\n") == first) == (seed == 7));
    fight.leave();
    objects.push_back(objectsInAllScenes());
  }
  // Both counts come from fights with seed 7, so what remains can be compared directly. Fewer
  // objects are fine, more would mean that something is left behind.
  CHECK(objects[2] <= objects[0]);
}

TEST_CASE("a fight at 15 frames a second is the same as at 30, blow by blow, and takes as long") {
  BattleGame fight({.stage = 101, .seed = 7});
  std::vector<std::string> courses;
  std::vector<double> lengths;
  for (const double picture : {1 / 30., 1 / 15.}) {
    // The constructor has already begun the fight for the first pass, so only the second has to
    // begin one, with the same stage and seed.
    if (!courses.empty()) fight.begin({.stage = 101, .seed = 7});
    // The loop below gives up after 400 seconds of real time. A fight that never ends then fails
    // the check for a win instead of hanging the test.
    const double begun = loop.realTime;
    while (!GameInfo::isFightEnd() && loop.realTime < begun + 400) playFrame(picture);
    CHECK(GameInfo::outcome().isWin == true);
    courses.push_back(join(fight.trace->lines, "\n"));
    lengths.push_back(loop.realTime - begun);
    fight.leave();
  }
  CHECK(courses[0] == courses[1]);
  // The trace must match exactly, but a fight can only end on a frame, and frames at 15 a second
  // are twice as long. One percent allows for that: about 0.6 seconds in a fight of 60.
  CHECK(lengths[0] == doctest::Approx(lengths[1]).epsilon(.01));
}

TEST_CASE("a foe that dies of a wound counts as killed") {
  BattleGame fight({});
  const BattleTally& tally = fight.manager().tally;
  REQUIRE(fight.until([&] { return !tally.AllBattleData.empty(); }, 20));
  // Finds the unit that belongs to the first record by comparing the record itself. The loop runs
  // over a copy of the list, so a death that changes units.all can't disturb it. DoKill gets no
  // killer, as with a wound that has no blow behind it.
  for (const Ref<Character>& each : Characters(fight.manager().units.all))
    if (each->characterInfo && each->characterInfo->characterBattleData == tally.AllBattleData[0]) each->DoKill(nullptr);
  fight.run(1);
  CHECK(tally.AllBattleData[0]->isDied);
}

TEST_CASE("the player's beast fights by itself, and its damage counts for the player's side") {
  constexpr int wolf = 5101;
  BattleGame fight({.launch = firstStage([](FightStartCommon& stage) {
                      stage.beasts.add(makeFrom<User_pet>({{"pid", wolf}, {"lv", 20}}));
                    })});
  const Characters& called = fight.manager().units.mine.called;
  REQUIRE(fight.until([&] { return !called.empty(); }, 5));
  CHECK(called[0]->FightRoleVo()->aiName() == "Enemy");  // a hero's AI would wait for a button, and a beast has none
  // The statistics are fetched again on each try, because the beast first has to reach a foe and
  // hurt it. Being listed in group 0 isn't enough: its damage must be above zero.
  CHECK(fight.until(
      [] {
        const auto own = InGameDataStatsManager::I()->battleStatsInfo.GetGroup(0);
        return std::ranges::any_of(own, [](const auto& unit) { return unit->name == "Rust" && unit->totalDamage() > 0; });
      },
      30));
}

TEST_CASE("after ten fights as many objects and bundles live as after two") {
  // Under the Survive rule a fight is won once its 6 seconds are over, so ten rounds stay short
  // and each has a sure result.
  const BattleOptions skirmish{.launch =
                                   firstStage([](FightStartCommon& stage) { stage.time = 6, stage.fightEndType = FightEndRule::Survive; })};
  BattleGame fight(skirmish);
  std::vector<size_t> objects, bundles;
  for (int round = 1; round <= 10; ++round) {
    if (round > 1) fight.begin(skirmish);
    REQUIRE(fight.outcome() == true);
    fight.leave();
    objects.push_back(objectsInAllScenes());
    bundles.push_back(AssetBundleManager::LoadedAssetBundles.size());
  }
  // Index 1 is the second fight and index 9 the tenth. Whatever the first two load and keep is
  // thus accepted, and only growth after that fails.
  CHECK(objects[9] <= objects[1]);
  CHECK(bundles[9] == bundles[1]);
}

TEST_CASE("a fight without its boss or its wagons is refused, and no fight keeps data of the one before") {
  BattleGame fight({.launch = firstStage([](FightStartCommon& stage) {
                      // The foe gets the player's own building, which gives this fight a second
                      // wagon. Together with the restraint list it is the data that must be gone
                      // in the plain fight below.
                      stage.enemyUserTowerBuilding = stage.myUserTowerBuilding;
                      stage.battleData = "Data_Arena";
                      stage.listCareerRestraint = {{20001, 2, 1.5f}};
                    })});
  CHECK(GameInfo::theirs().car->maxHp > 0);
  REQUIRE(bool(BattleUtility::CareerRestraint));
  // The entry {20001, 2, 1.5} matches the first argument, 2, and the last, 20001. The two zeros
  // between them don't prevent the match.
  CHECK(BattleUtility::CareerRestraint(2, 0, 0, 20001) == 1.5f);
  fight.leave();

  // Tried after leaving, so that no running fight can be the reason for the refusal.
  CHECK_FALSE(GameInfo::LoadBattleScene(make<FightStartBossGuild>()));
  CHECK_FALSE(GameInfo::LoadBattleScene(make<FightStartArenaSuper>()));
  fight.begin({});
  CHECK_FALSE(GameInfo::theirs().car);
  constexpr int knight = 1, archer = 2, mage = 3, none = 0;
  // Without a list of its own the stage uses the usual rule: a knight gets 1.25 against an archer.
  // The other way round it is 1, as it is against a mage or against none.
  CHECK(BattleUtility::CareerRestraint(knight, archer, 0, 20001) == 1.25f);
  CHECK(BattleUtility::CareerRestraint(archer, knight, 20001, 0) == 1);
  CHECK(BattleUtility::CareerRestraint(knight, mage, 0, 0) == 1);
  CHECK(BattleUtility::CareerRestraint(knight, none, 0, 0) == 1);
  fight.leave();
  CHECK_FALSE(bool(BattleUtility::CareerRestraint));
}

TEST_CASE("a fight ends by its rule") {
  // Makes stage 101 last 2 seconds, too short to beat its waves, so that the rule alone decides
  // the result.
  const auto shortFight = [](int rule) {
    return firstStage([rule](FightStartCommon& stage) { stage.time = 2, stage.fightEndType = rule; });
  };
  BattleGame fight({.launch = shortFight(FightEndRule::BeatAll)});
  // The same 2 seconds are a defeat under BeatAll and a win under Survive below.
  CHECK(fight.outcome() == false);
  CHECK(GameInfo::outcome().failureCause == say("Battle/timeOut"));

  fight.leave();
  fight.begin({.launch = shortFight(FightEndRule::Survive)});
  CHECK(fight.outcome() == true);

  fight.leave();
  fight.begin({.launch = firstStage([](FightStartCommon& stage) {
                 stage.time = 2;
                 stage.fightEndType = FightEndRule::AlwaysWon;
                 stage.listStarMission = CopyMission_Vo::allOf("1#6");
               })});
  CHECK(fight.outcome() == true);
  CHECK(FightMission::GetResult() == "1,0,1");  // waves were left

  fight.leave();
  fight.begin({.launch = firstStage([](FightStartCommon& stage) {
                 stage.time = 2;
                 stage.fightEndType = FightEndRule::PassMissions;
                 stage.listStarMission = CopyMission_Vo::allOf("1#6");
               })});
  // The goal that only cost a star under AlwaysWon now costs the fight, and the cause names it.
  CHECK(fight.outcome() == false);
  CHECK(GameInfo::outcome().failureCause == "Goal missed: Beat every wave");

  fight.leave();
  fight.begin({.launch = firstStage([](FightStartCommon& stage) {
                 stage.time = 0;
                 stage.listStarMission = CopyMission_Vo::allOf("1#4:3");
               })});
  CHECK(fight.outcome() == true);
  CHECK(FightMission::GetResult() == "1,0,1");  // it took longer than the goal allows, though the stage has no time limit

  fight.leave();
  // At level 40 the foes are strong enough to destroy the wagon, which ends the fight before they
  // are beaten.
  fight.begin({.launch = firstStage([](FightStartCommon& stage) { stage.battleLv = 40; })});
  CHECK(fight.outcome() == false);
  CHECK(GameInfo::outcome().failureCause == say("Battle/wagonFell"));
  CHECK(fight.trace->count("dies SiegeCar_1") == 1);

  fight.leave();
  fight.begin({});
  fight.manager().FightFailureImmediate();
  CHECK(fight.outcome(10) != true);
}

TEST_CASE("a shield absorbs the wagon's damage first, pauses and cut-scenes stop the clock, and a re-fight starts from the beginning") {
  BattleGame fight({.launch = firstStage([](FightStartCommon& stage) { stage.battleLv = 40; })});
  bool usedUp = false;
  fight.manager().shields.InitBuffHp(true, 300, {forever(), [&] { usedUp = true; }});
  const Ref<SiegeCar> car = fight.manager().units.mine.car();
  REQUIRE(fight.until([&] { return fight.manager().shields.mine.curBuffHp < 300; }, 30));
  // One blow may use up the whole shield at once, and then the wagon may be hurt already. As long
  // as the shield isn't used up, the wagon must have its full life.
  CHECK((usedUp || car->currentLifePoints() == car->LifePoints()));
  REQUIRE(fight.until([&] { return car->currentLifePoints() < car->LifePoints(); }, 30));
  CHECK(usedUp);
  fight.manager().shields.InitBuffHp(true, 200, {});
  // The new shield sets its own maximum: 200, neither the earlier 300 nor a sum of both.
  CHECK(fight.manager().shields.mine.buffHp == 200);  // its bar is full again

  TimeManager::GamePause(true);
  const float paused = fight.manager().clock.GameRunTime;
  fight.run(2);
  // The tolerance is relative. With 20 on the clock it allows about 0.2, far less than the 2 that
  // an unpaused run would add.
  CHECK(fight.manager().clock.GameRunTime == doctest::Approx(paused).epsilon(0.01));
  TimeManager::GamePause(false);

  // A speed other than 1 is chosen so that the cut-scene has something to suspend. It must run at
  // 1, and bringing the battle back must restore 1.5 and not merely leave the speed alone.
  GameSetting::GameSpeed(1.5f);
  plotScenes::putBattleAway(false);
  const float before = fight.manager().clock.GameRunTime;
  CHECK(TimeManager::GameSpeed() == 1);
  fight.run(2);
  CHECK(fight.manager().clock.GameRunTime == before);
  plotScenes::bringBattleBack(true);
  CHECK(TimeManager::GameSpeed() == 1.5f);
  GameSetting::GameSpeed(1);

  // Begun straight from the running fight, in which the wagon is damaged and a shield is up. Full
  // life shows that the re-fight builds a new state, and the win shows that level 40 is gone too.
  fight.begin({.launch = [] { BattleLaunch::ReFight(port<Port_copy>()->GetSection(101), 0); }});
  CHECK(fight.manager().units.mine.car()->GetHpPercent() == 1);
  CHECK(fight.outcome() == true);
}

TEST_CASE("two wagons fight, move closer when time runs short, and the loss of one ends the fight") {
  BattleGame fight({.onAuto = true, .launch = [] {
                      const auto duel = make<FightStartCommon>(port<Port_copy>()->GetSection(101), 0);
                      // The coefficient is attack, then life. "1_2" doubles the wagon's life,
                      // which is checked below, and "0.1_1" cuts the crew's attack to a tenth, so
                      // that the player's side wins.
                      duel->LoadEnemyJsonData(
                          R"({"tower_building": {"lv": 1, "fightcoefficient": "1_2"}, "user_formation": {"pet_pos": "20004,20007"},
                                "pets": [{"pid": 20004, "fightcoefficient": "0.1_1"}, {"pid": 20007, "fightcoefficient": "0.1_1"}], "enmeydata": {}})");
                      // After the 7 seconds run below, about 56 of the 63 are left, and by then
                      // the crazy time must have begun.
                      duel->time = 63;
                      // Copies the finished duel with all its data and replaces only the way it is
                      // started: by the manager's name.
                      struct ByThePlainManager : FightStartCommon {
                        explicit ByThePlainManager(const FightStartCommon& from) : FightStartCommon(from) {}
                        void StartLoadBattleScene() override { StartManager("InGameManager"); }
                      };
                      GameInfo::LoadBattleScene(make<ByThePlainManager>(*duel));
                    }});
  const Ref<SiegeCar> other = fight.manager().units.theirs.car();
  REQUIRE(other);
  CHECK(other->LifePoints() == 2 * fight.manager().units.mine.car()->FightRoleVo()->property.hp);  // without the crew's share
  const float before = other->position().x;
  fight.run(7);
  fight.shot("two_cars");
  CHECK(fight.manager().clock.isCrazyTime);
  // The foe's wagon stands on the side of greater x, so moving closer means a smaller x.
  CHECK(other->position().x < before - 0.5f);
  CHECK(fight.outcome() == true);
}

TEST_CASE("a battle that can't be loaded leads back to the town, and the next battle works") {
  BattleGame fight({});
  fight.leave();
  // Launched directly and not through fight.begin, since no battle will come of it. The test
  // itself then waits for the loading to give up.
  firstStage([](FightStartCommon& stage) { stage.battleData = "Nowhere"; })();
  fight.play("allow there is no battle data Nowhere");
  REQUIRE(fight.drive.until([] { return !GameInfo::isLoadFight(); }, 60));
  fight.leave();

  const auto car = make<heroes::OpponentCar>();
  car->user_formation = make<User_formation>();
  Challenger other{.name = "Grushak", .rank = 12, .countries = 1};
  other.record = car;
  const auto screen = LoadScreen::loadProgressUI = LoadProgressUI_1V1::Show(other, true);
  // One wagon with its crew for each side, even though the opponent's formation is empty.
  CHECK(screen->object().allBelow<heroes::CarWithCrew>().size() == 2);
  CHECK(cast<LoadProgressUI_1V1>(screen)->txtRankOp->text == "Rank 12");
  fight.shot("versus");
  fight.begin({});
  CHECK(fight.outcome() == true);
}

TEST_CASE("markers are chosen by their prefix and ordered by their last number") {
  const auto manager = create("manager")->add<InGameManager_Base>();
  const auto chosen = [&](std::string_view prefix) {
    SceneObjects markers;
    // The names are deliberately out of order, and include one that only shares the beginning of
    // the prefix and one without a number.
    for (const char* name : {"OPITr_2_3", "OPITr_10", "OPITr_2", "start", "OPITr_2_1"}) markers.push_back(create(name));
    std::string names;
    for (const Ref<SceneObject>& marker : manager->initializeInfo.GetInitializeTr(markers, prefix)) names += marker->name + " ";
    return names;
  };
  // "OPITr_10" doesn't begin with the prefix. The last numbers of the others are 1, 2 and 3, which
  // puts the bare "OPITr_2" in the middle.
  CHECK(chosen("OPITr_2") == "OPITr_2_1 OPITr_2 OPITr_2_3 ");
  // No marker has this prefix, so all of them are returned instead of none. Numbers are compared
  // as numbers: 10 comes after 3, and "start", which has none, comes first.
  CHECK(chosen("OPITr_6") == "start OPITr_2_1 OPITr_2 OPITr_2_3 OPITr_10 ");
  CHECK(manager->initializeInfo.IsInBattleArea({}));
  CHECK_FALSE(manager->initializeInfo.IsInBattleArea({1}));
  // The asset is the part between "bg:" and the bar. Without a bar, as in the next check, the
  // result is empty.
  CHECK(BattleUtility::GetMoveInGameActionAsset("bg:fx/hit_01|Hit_01?ab") == "fx/hit_01");
  CHECK(BattleUtility::GetMoveInGameActionAsset("bg:fx/hit_01") == "");
}

TEST_CASE("a stage's setting strengthens all enemies, one spawner's or one entry's, but not the player's troops") {
  // The commas separate three settings: "2_2" for all enemies, "3_3|1" for spawner 1, and
  // "|2|1:5_5" for entry 1 of spawner 2.
  BattleGame fight({.launch = firstStage([](FightStartCommon& stage) { stage.battleDataSetting = "2_2,3_3|1,|2|1:5_5"; })});
  const auto life = [](int spawner, int entry) { return GetFightData({.id = 20001, .sIndex = spawner, .fIndex = entry})->maxHp; };
  const float plain = life(-1, 0);
  CHECK(life(3, 0) == doctest::Approx(2 * plain));
  // The closest setting replaces the general one and isn't multiplied with it: 3 and not 6 here, 5
  // and not 10 for the entry below. Spawner 2 has no setting for its entry 0, which falls back to
  // 2.
  CHECK(life(1, 0) == doctest::Approx(3 * plain));
  CHECK(life(2, 0) == doctest::Approx(2 * plain));
  CHECK(life(2, 1) == doctest::Approx(5 * plain));
  const auto called = [](bool isFriend) {
    SpawnOrder order;
    order.petId = 20001;
    order.isFriend = isFriend;
    return GetFightData(order.fighter())->maxHp;
  };
  CHECK(called(true) == doctest::Approx(plain));
  CHECK(called(false) == doctest::Approx(2 * plain));
}
