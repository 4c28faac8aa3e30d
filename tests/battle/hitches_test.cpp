// Faults that could stop a battle for ever, but must not.
#include "assets/LoadProgressUI.h"
#include "battle/loading/LoadScreen.h"
#include "battle/loading/loading.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/states.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/messages.h"
#include "battle/records/MoveInfo.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/spawn/points.h"
#include "battle/units/kinds.h"
#include "data/database.h"
#include "data/stages/campaign.h"
#include "tests/battle/battle.h"

namespace {

// Takes over the routine and awaits it, because a started routine doesn't otherwise tell its
// starter that it has ended.
Routine noteTheEnd(Routine wait, bool* over) {
  co_await std::move(wait);
  *over = true;
}

// The game seconds that a routine takes, 60 at most.
double lengthOf(Routine wait) {
  // Steps the loop by hand and measures loop time, not real time. A routine that never ends gives
  // a result of about 60 instead of hanging the test.
  const Ref<Object> owner = make<Object>();
  const double begun = loop.time;
  bool over = false;
  loop.routines.start(owner.get(), noteTheEnd(std::move(wait), &over));
  while (!over && loop.time < begun + 60) loop.step(loop.fixedStep);
  return loop.time - begun;
}

// Taking the errors also empties the log, so a second question about the same stretch of time
// finds nothing.
bool wasLogged(std::string_view error) { return join(takeErrors(), "\n").find(error) != std::string::npos; }

}  // namespace

TEST_CASE("a battle waits for a banner only if something shows it, and not for ever") {
  Game game;
  CHECK(lengthOf(BattleUtility::ShowGameStart()) == 0);
  const Ref<Object> forgetful = make<Object>();
  // This listener receives the message but never reports that a banner has closed, so only the
  // limit of 10 seconds can end the wait. The tolerance leaves room for the length of a step.
  messages.add(ConstUtility::MESSAGESTARTGAME, forgetful.get(), [] {});
  CHECK(lengthOf(BattleUtility::ShowGameStart()) == doctest::Approx(10).epsilon(0.02));
  CHECK(wasLogged("waits no longer for a banner"));
}

TEST_CASE("a battle begins even if a wagon's entry never ends, and ends even if a hero's move never does") {
  BattleGame fight({});
  fight.leave();
  const Ref<Object> ear = make<Object>();
  // Registered before the launch, so that it hears of the wagon's spawn and can swap in an entry
  // of 99999 frames before that entry is over. Other spawned units have no SiegeCar and are left
  // alone.
  messages.add("m_0", ear.get(), [](const Message& told) {
    if (const Ref<SiegeCar> car = told.data.as<SpawnItemMessage>()->gameObject->get<SiegeCar>())
      car->moveSetScript()->intro = makeFrom<MoveInfo>({{"moveName", "Intro"}, {"totalFrames", 99999}});
  });
  BattleLaunch::LoadBattleScene(port<Port_copy>()->GetSection(101), 0);
  // Each poll also dismisses the new-enemy tip, so one that opens during the wait doesn't stay
  // open. IsValid() comes before manager(), as there is no manager while the scene loads.
  const auto hasBegun = [] {
    NewEnemyTipController::Dismiss();
    return InGameManager_Base::IsValid() && BattleGame::manager().isReadyStart;
  };
  REQUIRE(fight.drive.until(hasBegun, 60));
  CHECK(wasLogged("waits no longer for the cars' entry"));

  const Ref<Player> hero = fight.manager().player;
  REQUIRE(fight.until([&] { return bool(hero->currentMove()); }, 20));
  // A looping move has no end to wait for, yet the fight must be over within 5 seconds of the
  // message below.
  hero->currentMove()->canLoopMove = true;
  hero->SetHide(true);
  messages.send("m_34", Json(false));
  CHECK(fight.until([] { return GameInfo::isFightEnd(); }, 5));
}

TEST_CASE("a battle doesn't wait for ever for first units whose spawn points are blocked") {
  BattleGame fight({});
  // With all other spawns closed, the only first wave is the one set up here. It may not pick
  // random points and its own points are all blocked, so it can never place a unit.
  SpawnManager::I()->CloseAllSpawn();
  const Ref<SmartSpawnScript> wave = SpawnManager::I()->GetSmartSpawnScript(1);
  wave->isTheFirstSpawn = true;
  wave->useRandomPoint = false;
  for (const Ref<SmartSpawnPointCheck>& point : wave->spawnChecks) point->SetCanWeSpawn(false);
  CHECK(lengthOf(BattleUtility::OpenFirstSpawnAndSpawn()) == doctest::Approx(20).epsilon(0.02));
  CHECK(wasLogged("waits no longer for the first units"));
}

TEST_CASE("if the next scene is missing, the fight continues in the old one") {
  BattleGame fight({});
  // Waits for an enemy to be present, so that the scene change interrupts a fight that is really
  // under way.
  REQUIRE(fight.until([&] { return bool(fight.unit("goblin-spearman")); }, 20));
  using State = InGameManager_Base::State;
  InGameManager_Base& manager = fight.manager();
  const auto change = manager.m_StateManager.AddState<State_InGame_LoadNewScene>(State::LOADNEWSCENE, &manager);
  bool over = false;
  // The scene and the callback are set before Change(), which enters the state that uses them.
  change->newScene = "Nowhere";
  change->OnComplete = {&manager, [&] { over = true; }};
  manager.m_StateManager.Change(State::LOADNEWSCENE);
  REQUIRE(fight.until([&] { return over; }, 10));
  CHECK(wasLogged("Load Scene Error battle/scenes/nowhere:::Nowhere"));
  CHECK(manager.currentSceneName == "battle_scene_normal");
  // Exactly one: the old scene was neither closed nor opened a second time.
  CHECK(std::ranges::count(scenes.open(), manager.currentSceneName) == 1);
  CHECK_FALSE(LoadScreen::loadProgressUI->begin());
  // The fight can still be played to a win after the failed change.
  CHECK(fight.outcome() == true);
}

TEST_CASE("launching a high ladder fight blocks no later battle, and a side story uses the player's heroes") {
  BattleGame fight({.heroes = "1003,1004"});
  fight.leave();
  fight.play("allow LadderHigh.battleBegin");
  BattleLaunch::LoadLadderBattleScene();
  REQUIRE(fight.drive.until([] { return bool(cast<FightStartLadder>(FightStartType::fightStartTypeLast)); }, 10));
  // The launch must not leave the game marked as loading a fight, since that would hold back the
  // battle begun below.
  CHECK_FALSE(GameInfo::isLoadFight());

  // Makes sure that both tables exist. The first gets one row, because the story below takes its
  // id from the table's first entry; the second may stay empty.
  configuration().rows("CREATE TABLE IF NOT EXISTS base_copyactivity_outcast AS SELECT 1 AS id, 60 AS passTime, 'Base_Data' AS battleData");
  configuration().rows("CREATE TABLE IF NOT EXISTS base_fight (id)");
  const auto story = make<User_copyactivity_outcast>();
  story->cid = Base_copyactivity_outcast::table.all()[0]->id;
  fight.begin({.launch = [&] { BattleLaunch::LoadBattleScene(story, 0); }});
  CHECK(GameInfo::kind().as<FightStartGaiden>());
  CHECK(fight.manager().units.mine.car());
  CHECK(fight.manager().units.mine.fighters.size() == 3);
}
