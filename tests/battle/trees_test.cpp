/*
 * Puts units on a battlefield, lets time pass until something is observed or a limit runs out, and
 * judges their behaviour trees by positions, moves, damage and tree variables. The first test case
 * stages small scenes by hand; the last two play story stages through BattleGame, to see a pack's
 * order and a boss's rage arise there. REQUIRE guards the setup, so that later checks don't judge
 * a scene that never came about.
 */
#include <set>

#include "battle/ai/AIBase.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/manager/SpawnOrder.h"
#include "battle/tasks/AiTask.h"
#include "data/fights/Base_enemy.h"
#include "data/heroes/User_pet.h"
#include "tests/battle/battlefield.h"

namespace {
constexpr int goblin = 20001, wolf = 20002, grunt = 20003, archer = 20004, ferryman = 20101, hemlock = 20102;

Ref<BehaviourTree> treeOf(const Ref<Character>& unit) { return unit->object().getBelow<BehaviourTree>(); }
// Reads the damage noted in the unit's own AI data, so the unit must have a running tree.
bool hasStruck(const Ref<Character>& unit) { return !unit->AiContrl()->CurBehaviorTree->aiData->damageDic.empty(); }
// Sets the share that is left, not the loss: with 1000 points and 0.3, the unit goes on with 300.
void wound(const Ref<Character>& unit, float shareLeft) { unit->currentLifePoints(unit->LifePoints() * shareLeft); }
}  // namespace

// doctest runs the body again from the top for each SUBCASE, so every scene begins on a new field.
TEST_CASE("foes act by their own behaviour trees") {
  Battlefield field;
  const auto begins = [&](const Ref<Character>& unit, const std::string& move, double seconds) {
    return field.until([&] { return unit->currentMoveName() == move; }, seconds);
  };

  SUBCASE("every AI reaches the wagon and strikes it, and every task is used in a tree") {
    std::set<const Type*> used;
    for (const Ref<Base_ai> row : Base_ai::table.all()) {
      if (!LoadManager::GetBundleAsset<SceneObject>("battle/ai", row->name)->get<BehaviourTree>()) continue;
      INFO(row->name);
      const Ref<Character> unit = field.foe(row->name == "Sorcerer" ? hemlock : wolf, row->name, {7, 0, 0.5f}, row->data);
      for (const auto& task : treeOf(unit)->tasks()) used.insert(Type::of(*task));
      const bool struck = field.until([&] { return hasStruck(unit); }, 20);
      CHECK_MESSAGE(struck, field.play("units"));
      unit->DoKill(nullptr, true);
    }
    for (const Type* type : Type::every()) {
      // A type from which another derives is taken for a mere base; only the leaves below AiTask
      // must occur in a tree. A new task class fails here until some AI's tree holds it.
      const bool isBase = std::ranges::any_of(Type::every(), [&](const Type* other) { return *other->base == type; });
      if (!isBase && type->is(Described<tasks::AiTask>::type)) CHECK_MESSAGE(used.contains(type), std::string(type->name));
    }
  }

  SUBCASE("a skirmisher backs away from a foe that is nearer than its settings allow") {
    const Ref<Character> post = Battlefield::toughen(field.ally(grunt, "", {1, 0, 0}));
    // Both archers start 1.5 from the post along x. The default settings must drive one beyond
    // 3.3, over 2.3 away, while a Distance of 1 is already met and lets the other stay below 2.6.
    const Ref<Character> shy = field.foe(archer, "Skirmisher", {2.5f, 0, 0.6f});
    const Ref<Character> bold = field.foe(archer, "Skirmisher", {2.5f, 0, -0.6f}, R"({"Distance": 1})");
    REQUIRE(field.until([&] { return hasStruck(shy) && hasStruck(bold); }, 6));
    CHECK(shy->position().x > 3.3f);
    CHECK(bold->position().x < 2.6f);
  }

  SUBCASE("a pack stays behind its leader until it is called, and fights on its own after the leader's death") {
    const Ref<Character> leader = field.foe(grunt, "PackLeader", {7, 0, 0});
    const Characters pack = {Battlefield::toughen(field.foe(wolf, "Pack", {8, 0, 0.7f})),
                             Battlefield::toughen(field.foe(wolf, "Pack", {8.5f, 0, -0.7f}))};
    REQUIRE(field.until([&] { return leader->position().x < 2.5f; }, 12));
    // The leader walks towards lower x, so a positive difference means that the follower is behind
    // it.
    for (const Ref<Character>& follower : pack) {
      CHECK(follower->position().x - leader->position().x > 0.2f);  // though the pack is faster
      CHECK(follower->position().x - leader->position().x < 1.6f);
    }
    const float before = pack[0]->position().x;
    // The order is sent by hand while the leader still lives, and must move the follower against
    // the direction of the march.
    pack[0]->AiContrl()->CallOwnAI("pack", "order", "2");
    field.run(0.9);
    CHECK(pack[0]->position().x > before + 0.5f);
    leader->DoKill(nullptr, true);
    for (const int left : {2, 1}) {  // one after the other, as the first to strike blocks the way
      // A follower killed in the first round may be an empty reference in the second, hence the
      // test before its state is read.
      const auto strikes = [&](const Ref<Character>& follower) { return follower && !follower->IsDied && hasStruck(follower); };
      const bool struck = field.until([&] { return std::ranges::any_of(pack, strikes); }, 12);
      CHECK_MESSAGE(struck, left, field.play("units"));
      if (const auto first = std::ranges::find_if(pack, strikes); first != pack.end()) (*first)->DoKill(nullptr, true);
    }
  }

  SUBCASE("a unit stuck between a fellow and the lane's edge walks around the fellow") {
    const float front = Battlefield::car()->position().x + 4.5f;
    for (const float z : {0.5f, 0.6f, 0.75f, 0.85f, -0.55f, -0.8f}) {
      const Ref<Character> fellow = field.foe(grunt, "", {front, 0, z});
      fellow->isFixed(true);
      // copysign puts the walker on the fellow's side of the lane: z = -0.55 gives -1.18. It then
      // has to get from 0.7 behind the fellow to 0.4 past it.
      const Ref<Character> walker = field.foe(wolf, "Enemy", {front + 0.7f, 0, std::copysign(1.18f, z)});
      const bool passed = field.until([&] { return walker->position().x < front - 0.4f; }, 3);
      CHECK_MESSAGE(passed, "beside a fellow at z = ", z);
      for (const Ref<Character>& unit : {fellow, walker}) unit->DoKill(nullptr, true);
      field.run(0.1);
    }
  }

  SUBCASE("a follower that arrives when its leader is already fighting doesn't wait for orders") {
    const Ref<Character> leader = field.foe(grunt, "PackLeader", {0, 0, 1});
    REQUIRE(field.until([&] { return hasStruck(leader); }, 4));
    const Ref<Character> late = field.foe(wolf, "Pack", {7, 0, -0.5f});
    CHECK(field.until([&] { return hasStruck(late); }, 6));
  }

  SUBCASE("a flanker runs past a troop in the middle of the lane") {
    Battlefield::toughen(field.ally(grunt, "", {3, 0, 0}));
    const Ref<Character> flanker = field.foe(wolf, "Flanker", {8, 0, 0});
    REQUIRE(field.until([&] { return hasStruck(flanker); }, 10));
    CHECK(flanker->position().x < 3);
  }

  SUBCASE("a brute leaves the nearest foe for one that shoots at it") {
    const Ref<Character> nearest = Battlefield::toughen(field.ally(grunt, "", {5, 0, 0.8f}));
    const Ref<Character> brute = Battlefield::toughen(field.foe(grunt, "Brute", {6, 0, 0.8f}));
    REQUIRE(field.until([&] { return hasStruck(brute); }, 4));
    // The shooter comes only after the brute has struck the nearest foe, and on the brute's other
    // side, so a hit on it shows a change of target.
    const Ref<Character> shooter = Battlefield::toughen(field.ally(archer, "DefTower", {9, 0, 0.8f}));
    CHECK(field.until([&] { return shooter->currentLifePoints() < 1e7f; }, 10));
    shooter->stageObjectTag(StageObjectTag::Opponent);  // a charm has changed the shooter's side
    const float before = shooter->currentLifePoints();
    // The tree must let go of its rival once both are on one side; the unchanged life afterwards
    // shows that no blow follows.
    CHECK(field.until([&] { return *treeOf(brute)->variable<Ref<SceneObject>>("rival") == nullptr; }, 4));
    field.run(4);
    CHECK(shooter->currentLifePoints() == before);
  }

  SUBCASE("a bodyguard stays with the unit that its settings name") {
    const Ref<Character> ward = field.foe(ferryman, "", {5, 0, 0});
    // Ward repeats the ferryman's id inside the JSON text, so it must change together with the
    // constant above.
    const Ref<Character> guard = field.foe(wolf, "Bodyguard", {8, 0, 0}, R"({"Ward": 20101})");
    field.run(5);
    CHECK(space::distance(guard->position(), ward->position()) < 1.2f);
  }

  SUBCASE("a unit called for a while leaves when its time is up") {
    constexpr int militiaman = 20231;
    const Ref<SceneObject> model = field.templateOf(*GetFightData({.id = militiaman, .ignoreSuppress = true}));
    SpawnOrder order;
    order.obj = model;
    order.position = {2, 0, 0};
    order.petId = militiaman;
    order.roleType = "Enemy";
    order.isFriend = true;
    field.manager().SpawnCharacter(order);
    const Ref<Character> called = field.manager().units.mine.called.back();
    REQUIRE(called->FightRoleVo()->eid == militiaman);
    // With its AI stopped, the unit can't owe the TimeOver move to its own tree.
    called->StopAI();
    CHECK(begins(called, "TimeOver", 16));
    CHECK(field.until([&] { return !called || !called->object().active(); }, 4));
  }

  SUBCASE("a boss keeps its skill for the second phase") {
    for (const auto& [id, ai] : {std::pair(ferryman, "Warlord"), std::pair(hemlock, "Sorcerer")}) {
      INFO(std::string(ai));
      const Ref<Character> boss = field.foe(id, ai, {0, 0, 0});
      // At full life, 12 seconds must pass without Skill1; at half life it has to come within 8.
      // At a fifth, the phase variable must reach 3 before an ordinary Attack1 is awaited.
      CHECK(!begins(boss, "Skill1", 12));
      wound(boss, 0.5f);
      CHECK(begins(boss, "Skill1", 8));
      wound(boss, 0.2f);
      CHECK(field.until([&] { return *treeOf(boss)->variable<int>("phase") == 3; }, 6));
      CHECK(begins(boss, "Attack1", 8));
      boss->DoKill(nullptr, true);
    }
  }
}

TEST_CASE("in the story, a pack fights on its own as soon as its leader falls") {
  BattleGame fight({.stage = 205});
  Battlefield::toughen(Battlefield::car());
  const auto withAi = [&](const std::string& ai) {
    // The first living match is returned, and an empty reference if there is none, so callers can
    // use the result as a condition.
    for (const Ref<Character>& unit : fight.manager().units.all)
      if (unit && !unit->IsDied && unit->AiContrl() && unit->AiContrl()->CurBehaviorTree &&
          unit->AiContrl()->CurBehaviorTree->BehaviorName == ai)
        return unit;
    return Ref<Character>();
  };
  REQUIRE(fight.until([&] { return withAi("PackLeader") && withAi("Pack"); }, 30));
  fight.run(1);
  const Ref<Character> follower = withAi("Pack");
  REQUIRE(follower);
  CHECK(*treeOf(follower)->variable<int>("order") != 2);
  withAi("PackLeader")->DoKill(nullptr, false);
  CHECK(fight.until([&] { return *treeOf(follower)->variable<int>("order") == 2; }, 1));
}

TEST_CASE("a boss of the story visibly rages when a third of its life is left") {
  BattleGame fight({.stage = 108});
  // The comma operator toughens the wagon at every poll and returns only whether the boss is
  // there, so the wagon can last through the long wait.
  const auto bossHasCome = [] { return Battlefield::toughen(Battlefield::car()), bool(BattleGame::unit("orcish-warrior")); };
  REQUIRE(fight.until(bossHasCome, 90));
  const Ref<Character> boss = Battlefield::toughen(BattleGame::unit("orcish-warrior"));
  const Ref<SceneObject> fury = boss->AiContrl()->effectDic["Fury"];
  fight.run(4);
  CHECK(!fury->active());
  // 0.3 is just under a third, and the effect was seen to be off before, so it is the wound that
  // turns it on.
  wound(boss, 0.3f);
  CHECK(fight.until([&] { return fury->active(); }, 8));
  fight.run(0.5);
  fight.shot("fury");
}
