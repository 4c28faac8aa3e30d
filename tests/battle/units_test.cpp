/*
 * Places a fighter or two on the x axis, advances the fight by counted steps and reads what came
 * of it: life, tags, messages and positions. Blows come either through strike, which plays a whole
 * attack and so depends on reach, or straight through GetHit where only the consequences matter.
 * Losses are measured against a starting life of 1000 points.
 */
#include "battle/movement/CharacterController.h"
#include "battle/objects/TagManager.h"
#include "battle/objects/space.h"
#include "battle/units/BallZhu.h"
#include "engine/motion/animator.h"
#include "tests/battle/duel.h"

namespace {
constexpr int spearThrust = 200011;

void strike(const Ref<Character>& attacker) {
  REQUIRE(attacker->SetMove("Attack1"));
  // The steps must suffice for the blow to land, as callers read the life straight afterwards.
  Duel::steps(45);
}
}  // namespace

TEST_CASE_FIXTURE(Duel, "a fighter stands still while the fight is paused, and a requested kill waits, too") {
  const auto goblin = foe("goblin-spearman", 0);
  goblin->SetDoKillInfo(nullptr);
  // The kill is requested before the pause, and only a step with the game running carries it out.
  FightHub::gameRunning = false;
  steps(3);
  CHECK_FALSE(goblin->IsDied);
  FightHub::gameRunning = true;
  steps(1);
  CHECK(goblin->IsDied);
  CHECK_FALSE(goblin->InvokeAttack(10));
}

TEST_CASE_FIXTURE(Duel, "a building takes blows without flinching, and falls without the messages of a fighter's death") {
  const auto tower = foe("watchtower", 1), goblin = ally("goblin-spearman", 0, {spearThrust});
  steps(3);
  strike(goblin);
  const float blow = 1000 - tower->currentLifePoints();
  CHECK(blow > 50);
  CHECK(tower->currentSubState() != SubStates::Stunned);
  CHECK(tower->position().x == 1);
  shot("tower");

  // Half a blow's life is left, so a second thrust of like strength fells the tower: after a blow
  // of 80 it has 40.
  tower->currentLifePoints(blow / 2);
  strike(goblin);
  steps(60);
  // The comparison is exact, so one more message, or another order, fails it.
  CHECK(heard == "m_8 m_12 ");
}

TEST_CASE_FIXTURE(Duel, "the move that destroys a building gets its reward even if it is already over") {
  const auto tower = foe("watchtower", 3), goblin = ally("goblin-spearman", 0);
  const auto hit = makeFrom<Hit>(parseYaml("{damageValue: {damageOnHit: 500}}"));
  hit->owner = goblin;
  // The goblin itself never starts this move, so the 7 points have to come from the move that the
  // hit carries.
  hit->currentMoveInfo = makeFrom<MoveInfo>({{"rageOnKill", 7}});
  const float rage = goblin->currentRagePoint();
  tower->GetHit(goblin, {hit, 0, {}});
  REQUIRE(tower->IsDied);
  CHECK(goblin->currentRagePoint() == rage + 7);
}

TEST_CASE_FIXTURE(Duel, "a flier is out of a spear's reach until it swoops") {
  const auto bat = foe("blood-bat", 0.7f), goblin = ally("goblin-spearman", 0, {spearThrust});
  bat->FlyHight = bat->animator()->object().local.position.y;
  bat->UpdateSubduction(StageObjectTag::Fly, 0);
  steps(3);
  strike(goblin);
  CHECK(bat->currentLifePoints() == 1000);
  shot("flier");

  bat->UpdateSubduction(StageObjectTag::Floor, 0);
  CHECK((bat->IsTag(StageObjectTag::FlyToFloor) && !bat->IsTag(StageObjectTag::Fly)));
  strike(goblin);
  CHECK(bat->currentLifePoints() < 1000);
}

TEST_CASE_FIXTURE(Duel, "a fighter reused from the pool keeps nothing of its last life") {
  const auto goblin = foe("goblin-spearman", 0, {spearThrust}), target = ally("orcish-grunt", -0.7f);
  // Cloned while the goblin is alive, so that the second life starts from data which the first
  // can't change.
  const Ref<FightDataVo> record = goblin->FightRoleVo()->Clone();
  goblin->secondaryObjTags.push_back(StageObjectTag::Summon);
  goblin->SetTags();
  goblin->AddlockTarget(target);
  goblin->DoKill(target, true);
  goblin->object().tell(&Component::onReturned);
  goblin->object().setActive(false);
  CHECK(TagManager::I()->GetTargets(StageObjectTag::Opponent).empty());

  goblin->object().setActive(true);
  goblin->isActivated = true;
  goblin->Initialize();
  goblin->InitCharacterProperty(record);
  BattleUtility::SetInValidMove(*goblin->moveSetScript(), record);
  CHECK(goblin->GetHpPercent() == 1);
  CHECK_FALSE(goblin->IsTag(StageObjectTag::Summon));
  CHECK(goblin->GetLockTarget().empty());
  steps(3);
  strike(goblin);
  CHECK(target->currentLifePoints() < 1000);
  strike(target);
  CHECK(goblin->currentLifePoints() < 1000);
}

TEST_CASE_FIXTURE(Duel, "a unit from behind the wall can pass it only once") {
  // The wall fills x from 3.75 to 4.25. The goblin walks from 6 to 2 in steps of 0.08; the way
  // back would end at 6 again if the wall let it through.
  build(parseYaml("{layer: Wall, position: [4, 0, 0], components: {BoxCollider: {size: [0.5, 4, 10]}}}"));
  const auto goblin = foe("goblin-spearman", 6);
  const auto walk = [&](float way) {
    for (int step = 0; step < 50; ++step) {
      goblin->characterController()->Move({way / 50, 0, 0});
      steps(1);
    }
  };
  BattleUtility::IgnoreCollideUntilThrough(goblin->characterController(), {}, uint32_t(layers::mask("Wall").bits));
  walk(-4);
  CHECK(goblin->position().x == doctest::Approx(2).epsilon(0.05));
  walk(4);
  CHECK(goblin->position().x < 3.75f);
}

TEST_CASE_FIXTURE(Duel, "an orb rolls until it is struck or its time is over") {
  open("battle/role/goblin-spearman");
  open("moves/goblin-spearman");
  // The packed document stays as it is, because only a copy is altered. components refers into
  // that copy, so build sees BallZhu in the place of Enemy.
  const Json document = PackedContent::document("battle/role/goblin-spearman", "goblin-spearman").copy();
  Json components = document["components"];
  components.set("BallZhu", components["Enemy"]);
  components.remove("Enemy");
  const Ref<BallZhu> orb = build(document)->get<BallZhu>();
  orb->skillMove = asset<MoveInfo>("moves/goblin-spearman/Attack1");
  orb->SetComponent();
  orb->Initialize();
  orb->SetRotation(Quat::euler({0, 90, 0}));
  steps(30);
  // doctest scales epsilon by one plus the larger value, so 0.2 accepts an x from about 0.6 to
  // 1.5.
  CHECK(orb->position().x == doctest::Approx(1).epsilon(0.2));
  CHECK(orb->stageObjectTag() == StageObjectTag::OpponentObstacles);

  SUBCASE("a struck orb plays its explosion and disappears") {
    orb->GetHit(nullptr, {});
    steps(10);
    CHECK(orb->currentMoveName() == "Attack1");
    CHECK(orb->GetHpPercent() == 1);
    steps(30);
    CHECK_FALSE(orb);
  }
  SUBCASE("an orb left alone disappears after its time") {
    steps(18 * 30);
    // With the 30 steps above, the orb is still there after 570 steps and must be gone after 630.
    CHECK(bool(orb));
    steps(2 * 30);
    CHECK_FALSE(orb);
  }
}
