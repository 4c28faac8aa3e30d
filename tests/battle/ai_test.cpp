/*
 * Tests how units think and move in battle, from single rules to whole fights. The first cases ask
 * the patrol, the overrides and the sight directly. The others use the Skirmish fixture: it puts
 * units into a duel, gives some of them an AI, and steps the loop until a condition holds or the
 * time is up. Time there is counted in fixed steps, so the speed of the machine doesn't matter.
 * The auto mode is shared by the whole process, so the fixture puts it back after each case.
 */
#include <doctest/doctest.h>

#include "battle/ai/AIBase.h"
#include "battle/ai/AIUtility.h"
#include "battle/ai/AiController.h"
#include "battle/hits/PullIn.h"
#include "battle/movement/NavMeshDriver.h"
#include "engine/core/space.h"
#include "engine/physics/collider.h"
#include "framework/GameSetting.h"
#include "tests/battle/duel.h"

TEST_CASE("a patrol walks back and forth") {
  const Ref<AIData> data = make<AIData>();
  data->guidePosList = {{1, 0, 0}};
  // A single point makes no patrol: asked from the origin, the answer is the origin and not the
  // point.
  CHECK(data->GetNextGuidePos({}) == Vec3());
  data->guidePosList = {{1, 0, 0}, {2, 0, 0}, {3, 0, 0}};
  std::string way;
  // The walk starts near the first point but not on it, so the nearest point counts as reached.
  // From 0.8 the answers are 2 and 3, then back over 2 to 1, and again 2 and 3.
  Vec3 at{0.8f, 0, 0};
  for (int i = 0; i < 6; ++i) way += text(toInt((at = data->GetNextGuidePos(at)).x));
  CHECK(way == "232123");
}

TEST_CASE("a behaviour tree reads its overrides once, and unreadable ones don't count") {
  const Ref<AIData> data = make<AIData>();
  // The failed attempt doesn't use up the one reading: the next text is still taken, and the one
  // after it, with Wait at 5, is ignored.
  CHECK_THROWS(data->InitJson("{oops"));
  data->InitJson(R"({"Wait": 2, "Flee": true, "Attack": {"range": 3}})");
  data->InitJson(R"({"Wait": 5})");
  CHECK(data->jsonDataDic["Wait"] == "2");
  // Simple values are kept as text, with true written as "True". Nested ones are read from
  // jsonData.
  CHECK(data->jsonDataDic["Flee"] == "True");
  CHECK(data->jsonData["Attack"]["range"] == 3);
}

TEST_CASE("units prefer a target straight ahead, unless another is much nearer") {
  const auto thing = [](Vec3 at) {
    const Ref<SceneObject> made = create("thing");
    made->local.position = at;
    made->add<SphereCollider>();
    return made;
  };
  const Ref<SceneObject> ahead = thing({0, 0, 8}), aside = thing({2, 0, 3}), behind = thing({0, 0, -1});
  AIUtility::Sight sight{.transform = create("eyes"), .viewDistance = 8};
  CHECK(!AIUtility::WithinSight(sight, ahead).object);  // it is exactly at the view distance
  CHECK(!AIUtility::WithinSight(sight, behind).object);
  sight.viewDistance = 10;
  CHECK(AIUtility::WithinSight(sight, layers::all) == aside);
  // The thing aside is about 3.6 away but some 34 degrees off the axis, outside the best field.
  // The one ahead is 8 away at 0 degrees, so it now wins.
  sight.bestFieldOfViewAngle = 30;
  CHECK(AIUtility::WithinSight(sight, layers::all) == ahead);

  // The angle is the whole field: 60 reaches 30 degrees to each side, which leaves out the thing
  // at 34.
  sight.fieldOfViewAngle = 60;
  CHECK(!AIUtility::WithinSight(sight, aside).object);
  // Despite the name, layers in this mask still stop the line: with all of them set, the thing
  // placed at z = 4 below hides the one behind it.
  sight.ignoreLayerMask = layers::all;
  CHECK(AIUtility::LineOfSight(sight, ahead) == ahead);
  thing({0, 0, 4});
  CHECK(!AIUtility::LineOfSight(sight, ahead));
}

namespace {
struct Skirmish : Duel {
  const int autoMode = GameSetting::AutoAiMode();
  ~Skirmish() { GameSetting::AutoAiMode(autoMode); }

  // Returns the same unit, so calls can be nested to give it several AIs, as a case below does.
  static Ref<Character> driven(const Ref<Character>& unit, const std::string& ai) {
    open("battle/ai");
    unit->InitAI(asset<SceneObject>("battle/ai/" + ai));
    unit->ResetAI();
    return unit;
  }
  static Ref<Character> grunt(float x) { return driven(foe("orcish-grunt", x, {200031}), "DefTower"); }  // its AI needs no battle screen

  // False: it didn't happen in time.
  static bool until(float seconds, auto done) {
    // The condition is tested before each step and once more at the end, so it may already hold at
    // the start or come true in the last step.
    for (; seconds > 0 && !done(); seconds -= loop.fixedStep) loop.step(loop.fixedStep);
    return done();
  }
  static void pass(float seconds) {
    until(seconds, [] { return false; });
  }
};
}  // namespace

TEST_CASE_FIXTURE(Skirmish, "a foe walks around a wall to the nearest hero, kills this hero, and attacks the next") {
  build(parseYaml("{layer: Wall, position: [3, 1, 0], components: {BoxCollider: {size: [0.4, 2, 2]}}}"));
  // The orc at 6 is 6 away from the hero at 0 and 8 from the one at 14, and the wall at 3 stands
  // on the straight line to the nearer.
  const Ref<Character> behind = ally("Male", 14), nearer = ally("Male", 0), orc = grunt(6);
  REQUIRE(until(8, [&] { return nearer->currentLifePoints() < 1000; }));
  CHECK(orc->position().x < 1.5f);
  CHECK(orc->position().x > 0.5f);
  CHECK(!orc->AiContrl()->CurBehaviorTree->aiData->damageDic.empty());
  REQUIRE(until(40, [&] { return nearer->IsDied; }));
  CHECK(behind->currentLifePoints() == 1000);
  CHECK(until(12, [&] { return behind->currentLifePoints() < 1000; }));
}

TEST_CASE_FIXTURE(Skirmish, "foes that arrive later step beside the first and strike too, and nobody is pushed") {
  const Ref<Character> hero = ally("Male", 0);
  // The hero can't be thrown by blows or die, so any shift from 0 would come from the orcs
  // crowding in.
  hero->armored(true);
  hero->ignoreForce(true);
  hero->LifePoints(1e5f);
  hero->currentLifePoints(1e5f);
  std::vector<Ref<Character>> orcs;
  for (int i = 0; i < 3; ++i) orcs.push_back(grunt(4 + float(i)));
  const auto struck = [](const Ref<Character>& orc) { return !orc->AiContrl()->CurBehaviorTree->aiData->damageDic.empty(); };
  CHECK(until(12, [&] { return std::ranges::count_if(orcs, struck) >= 2; }));
  pass(3);
  CHECK(std::abs(hero->position().x) < 0.01f);
}

TEST_CASE_FIXTURE(Skirmish, "a hero attacks without orders, but casts the skill only on auto") {
  GameSetting::AutoAiMode(0);
  const Ref<Character> hero = driven(ally("master-bowman", 0, {10031, 10032}), "Player1"), orc = foe("orcish-grunt", 3);
  orc->LifePoints(1e5f);
  orc->currentLifePoints(1e5f);
  const auto casts = [&] { return hero->currentMoveName() == "Skill1"; };
  // The six seconds must pass in full without the skill. The orc's lost life then shows that the
  // hero wasn't simply idle.
  CHECK(!until(6, casts));
  CHECK(orc->currentLifePoints() < 1e5f);
  GameSetting::AutoAiMode(1);
  CHECK(until(3, casts));
}

TEST_CASE_FIXTURE(Skirmish, "a unit's AI is created once, can be switched and stopped, and ends when it is despawned") {
  ally("Male", 0);
  const Ref<Character> orc = driven(driven(grunt(9), "DefTower"), "Enemy");
  const Ref<AiController> controller = orc->AiContrl();
  // The unit got DefTower twice and Enemy once, so a repeated name adds nothing, and the last one
  // given is the current one.
  CHECK(controller->PlayerAiList.size() == 2);
  controller->ChangeAI("nobody");
  CHECK(controller->CurBehaviorTree->BehaviorName == "Enemy");
  controller->ChangeAI("DefTower");
  const Ref<AIBase> ai = controller->CurBehaviorTree;
  CHECK(ai->BehaviorName == "DefTower");
  CHECK(until(1, [&] { return orc->position().x < 8.5f; }));
  controller->DespawnAI();
  // A short time for the unit to come to rest, before its position is taken as the one to keep.
  pass(0.1f);
  const Vec3 stopped = orc->position();
  pass(1);
  CHECK(orc->position() == stopped);
  // The reference held here doesn't keep the AI alive: it reads as empty once the AI is destroyed.
  CHECK(!ai);
}

TEST_CASE_FIXTURE(Skirmish, "a walk ends at its goal, even if the fighter is thrown on the way") {
  const Ref<Character> man = ally("Male", 0);
  NavMeshDriver& driver = *man->navMeshDriver;
  driver.IsEnabled(true);
  driver.TargetPosition({-3, 0, 1});
  pass(0.5f);
  CHECK(man->position().x == doctest::Approx(-0.9).epsilon(0.15));
  man->AddForce({0, 100, 0});
  man->AddForce({0, 200, 0});
  // The two forces add up: 300 on a mass of 70 gives about 4.3 upwards, and rising and falling
  // take twice that over 9.81, about 0.87 seconds.
  CHECK(man->airTime() == doctest::Approx(2 * 300 / 70 / 9.81).epsilon(0.1));
  CHECK(until(1, [&] { return man->currentState() == PossibleStates::StraightJump; }));
  REQUIRE(until(4, [&] { return driver.HasArrived(); }));
  CHECK(space::distance(man->position(), {-3, 0, 1}) < 0.1f);
  CHECK(man->currentState() == PossibleStates::Stand);
  CHECK(!driver.IsTargetSet());
}

TEST_CASE_FIXTURE(Skirmish, "a fighter stunned in the air stays down for a while, and a pull-in moves a fighter to its point") {
  const Ref<Character> orc = foe("orcish-grunt", 0);
  pass(0.1f);
  orc->currentSubState(SubStates::Stunned);
  orc->StunTime1(2);
  orc->AddForce({0, 300, 0});
  REQUIRE(until(2, [&] { return orc->currentState() == PossibleStates::Down; }));
  CHECK(orc->StunTime2() > 0);
  REQUIRE(until(8, [&] { return orc->currentState() == PossibleStates::Stand; }));

  const Ref<PullIn> pull = make<PullIn>();
  pull->position = {3, 0, 0};
  // Both fields are set to the full time. After 0.25 of 0.5 seconds, the fighter is halfway to 3,
  // at 1.5.
  pull->duration = pull->durationTemp = 0.5f;
  pull->targetDistance = 0.1f;
  orc->activePullIn(pull);
  pass(0.25f);
  CHECK(orc->position().x == doctest::Approx(1.5).epsilon(0.1));
  pass(0.5f);
  CHECK(!orc->activePullIn());
  // The pull may end up to targetDistance, 0.1, short of its point, and the tolerance covers that.
  CHECK(orc->position().x == doctest::Approx(3).epsilon(0.03));
}
