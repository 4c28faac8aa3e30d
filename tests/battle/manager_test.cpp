// What a battle's manager handles besides the line-ups: towers, summoned units' places, the camera's rooms and the statistics.
#include "battle/ai/AiController.h"
#include "battle/camera/InGameCameraManager.h"
#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/SpawnManager.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/MoveInfo.h"
#include "battle/records/enums.h"
#include "battle/session/neighbours.h"
#include "engine/io/authored.h"
#include "engine/scene/template.h"
#include "framework/AsyncUploadTimeSlice.h"
#include "services/ConstUtility.h"
#include "tests/battle/battlefield.h"

TEST_CASE("a defensive tower stands in its place and shoots; one without a place isn't built") {
  BattleGame fight({.heroes = "1003"});
  // Of the two places that the towers below ask for, only 77 exists in the scene, as "T_77".
  // Position 78 has no counterpart.
  const Ref<SceneObject> place = create("T_77", SpawnManager::I()->GetSpawnRootTrans());
  place->setWorld({{-1, 0, 0}, Quat::euler({0, 90, 0})});
  // Both towers are clones of the same hero and differ only in pos, so the place alone decides
  // which of them is built.
  for (const int pos : {77, 78}) {
    GameInfo::mine().towers.push_back(GameInfo::mine().crew[0]->Clone());
    GameInfo::mine().towers.back()->pos = pos;
  }
  AsyncUploadTimeSlice slice(1);
  fight.manager().run(fight.manager().SpawnTower(&slice));
  // The spawning gets half a second of battle time before the towers are counted.
  fight.run(0.5);
  REQUIRE(fight.manager().units.towers.size() == 1);
  const Ref<Character> tower = fight.manager().units.towers[0];
  CHECK(tower->position().x == doctest::Approx(-1));
  CHECK(tower->IsInvincable());

  // The check below reads the tower's share of the damage under its hashCode, so the tower is
  // entered in the statistics before it gets its AI.
  BattleUtility::AddGameDataStatistics(tower);
  tower->ResetAI();
  const BattleStatsInfo& table = InGameDataStatsManager::I()->battleStatsInfo;
  // The share rises above zero only when a shot has done damage, so this proves a hit and not
  // merely an attack. The wait gives up after 15.
  CHECK(fight.until([&] { return table.GetHurtPercentage(0, tower->hashCode()) > 0; }, 15));
}

TEST_CASE("from every place, a tower strikes foes even at the near edge of the lane") {
  Battlefield field;
  // The tower comes from a row on the server and passes through the same line-up functions as a
  // player's own, which must yield exactly one fighter. That fighter is then cloned for all eight
  // places.
  field.play("server add user_wartower with tid = 3101, lv = 10, pos = 1");
  Fighters towers;
  AddRole(towerWarLineup(), towers, true);
  REQUIRE(towers.size() == 1);
  field.templateOf(*towers[0]);
  for (const int pos : {1, 2, 3, 4, 11, 12, 13, 14}) {
    GameInfo::mine().towers.push_back(towers[0]->Clone());
    GameInfo::mine().towers.back()->pos = pos;
  }
  AsyncUploadTimeSlice slice(1);
  field.manager().run(field.manager().SpawnTower(&slice));
  // doctest runs the whole test once for each subcase, with a new battlefield each time. The empty
  // subcase "from afar" keeps the 3, while the other moves the foe to -1. The foe's z of -1 is the
  // near edge of the lane.
  float where = 3;
  SUBCASE("at the wagon") { where = -1; }
  SUBCASE("from afar") {}
  field.toughen(field.foe(20001, "", {where, 0, -1}));
  field.run(0.5);
  CHECK(field.manager().units.towers.size() == 8);
  // The towers get their AI one after another, and earlier ones may go on shooting. The share is
  // looked up by each tower's own hashCode, so a hit by one tower can't pass for a hit by the
  // next.
  for (const Ref<Character>& tower : field.manager().units.towers) {
    CAPTURE(tower->FightRoleVo()->pos);
    BattleUtility::AddGameDataStatistics(tower);
    tower->ResetAI();
    const BattleStatsInfo& table = InGameDataStatsManager::I()->battleStatsInfo;
    CHECK(field.until([&] { return table.GetHurtPercentage(0, tower->hashCode()) > 0; }, 5));
  }
}

TEST_CASE("a summoned unit is never placed behind a wall") {
  BattleGame fight({});
  REQUIRE(fight.until([&] { return bool(fight.unit("goblin-spearman")); }, 20));
  const Ref<Character> goblin = fight.unit("goblin-spearman");
  goblin->SetPositionAndRotation({2, 0, 0}, Quat::euler({0, 90, 0}));
  // SetSummonPos returns its result through place and facing. Only the place matters here. The
  // goblin is both of the first two arguments, so the distances are measured from its own position
  // at x = 2.
  const auto placeFor = [&](Vec3 wanted) {
    Vec3 place;
    Quat facing;
    Summons::SetSummonPos(goblin, goblin, place, facing, wanted);
    return place;
  };
  // Without a wanted point the summoned unit is expected two body radii in front of its master,
  // and with one it goes exactly there.
  const float apart = 2 * goblin->BodyRadius();
  CHECK(placeFor({}).x == doctest::Approx(2 + apart).epsilon(0.01));
  CHECK(placeFor({5, 0, 0}).x == doctest::Approx(5).epsilon(0.01));

  // The wall stands just where the first unit was placed. A unit without a wanted point must now
  // stop less than halfway to it, and a wish for x = 5, beyond the wall, must end near the master
  // at x = 2.
  build(parseYaml("{layer: Wall, components: {BoxCollider: {size: [0.1, 4, 10]}}}"))->setPosition({2 + apart, 0, 0});
  CHECK(placeFor({}).x < 2 + apart / 2);
  CHECK(placeFor({5, 0, 0}).x == doctest::Approx(2).epsilon(0.05));
}

TEST_CASE("the camera stops at its room's wall, and a warp needs both its points") {
  const auto manager = create("manager")->add<InGameManager_Base>();
  // Both rooms are centred on x = 0. The outer one is 40 wide and so reaches from -20 to 20, which
  // is why 19 passes below and 21 doesn't. The inner one is 10 wide, from -5 to 5, which gives the
  // 5 and -5 in the table.
  build(parseYaml(R"({name: cw, tag: CameraInitializeTr, children: [
                        {name: cw_1, scale: [40, 1, 1]}, {name: cw_1_0, scale: [10, 1, 1]}, {name: cw_2_0}]})"));
  // Only one point of warp 1 is built, so SetWarpPoint(1) has to refuse.
  build(parseYaml("{name: wpp_1, tag: PlayerInitializeTr}"));
  manager->rooms.InitWarpPoint();
  CHECK_FALSE(manager->SetWarpPoint(1));
  // Despite its name, CheckCameraOutWall returns true for a point within the room.
  CHECK(manager->rooms.CheckCameraOutWall({19, 0, 0}));
  CHECK_FALSE(manager->rooms.CheckCameraOutWall({21, 0, 0}));

  // All values lie on the x axis. The camera wants to go from "from" to "to"; "inside" is the
  // expected return value, "held" the expected flag, and "reached" where "to" ends after the call.
  // Going from 3 to 7 with the anchor at 2 is stopped at the wall, at 5. Starting at 8, already
  // beyond that wall, the move to 7 goes through. With the anchor at 30, outside both rooms, "to"
  // stays at 7 although held is set.
  const struct {
    float from, to, anchor;
    bool inside, held;
    float reached;
  } cases[] = {{3, 4, 4.5f, true, false, 4},
               {3, 7, 2, false, true, 5},
               {-3, -7, -9, false, true, -5},
               {8, 7, 2, false, false, 7},
               {3, 7, 30, true, true, 7}};
  for (const auto& each : cases) {
    CAPTURE(each.anchor);
    Vec3 to{each.to, 0, 0};
    bool changeWall, held;
    CHECK(manager->rooms.CheckCameraByWall({each.from, 0, 0}, to, changeWall, held, {each.anchor, 0, 0}) == each.inside);
    CHECK(held == each.held);
    CHECK(to.x == doctest::Approx(each.reached));
  }
  loop.clear();
}

TEST_CASE("the view moves to an entering boss and back, and at the end to the last foe that falls") {
  BattleGame fight({.stage = 108});
  const auto eye = [] { return InGameCameraManager::I()->mainCamera()->object().position().x; };
  // This search also changes the battle: it kills each living opponent that it meets before the
  // boss. Polling it therefore clears the field until the boss comes, and returns null as long as
  // there is none.
  const auto boss = [&]() -> Ref<Character> {
    // The loop runs over a copy of the list, so that a kill can't disturb the iteration.
    for (const Ref<Character>& unit : Characters(fight.manager().units.all))
      if (unit && !unit->IsDied && unit->IsTag(StageObjectTag::Opponent)) {
        if (unit->object().tag == ConstUtility::TagBoss) return unit;
        unit->DoKill(nullptr, false);
      }
    return nullptr;
  };
  const float home = eye();
  REQUIRE(fight.until([&] { return bool(boss()); }, 60));
  // The view is checked in the middle of the boss's "Intro" move, and again three seconds later,
  // when it must be back at its first place within the tolerance.
  fight.run(1.2);
  CHECK(boss()->currentMove()->moveName == "Intro");
  CHECK(eye() > home + .5f);
  fight.run(3);
  CHECK(eye() == doctest::Approx(home).epsilon(.05));
  boss()->DoKill(nullptr, false);
  // The comma calls boss() only for its kills, which remove the foes that are still standing. The
  // condition itself is the flag of the last kill.
  REQUIRE(fight.until([&] { return boss(), fight.manager().lastKill.doEndFixedMirror; }, 60));
  fight.run(.8);
  CHECK(eye() > home + .5f);
  CHECK(fight.outcome() == true);
}

TEST_CASE("the statistics count attacks, skills, healing and wounds separately") {
  const auto stats = InGameDataStatsManager::CreateInstance(false);
  BattleStatsInfo& table = stats->battleStatsInfo;
  // Enters a fighter with nothing counted yet. The group and key given here are those by which
  // CountGameData finds it again.
  const auto enter = [&](int group, int key) {
    const auto data = make<BattleStatsInfo::Data>();
    data->group = group;
    data->hashCode = key;
    table.AddGameBattleInfo(data);
    return data;
  };
  const auto hero = enter(0, 1), mate = enter(0, 2), foe = enter(1, 3);
  // Before any damage the group's total is zero, and the share must then be 0 and not the result
  // of a division by zero.
  CHECK(table.GetHurtPercentage(0, 1) == 0);
  // The arguments are the group and key of the one who acts, the group and key of the one who is
  // struck, the kind and the amount.
  stats->CountGameData(0, 1, 1, 3, InGameDataStatsManager::Attack, 100);
  stats->CountGameData(0, 2, 1, 3, InGameDataStatsManager::Skill, 300);
  stats->CountGameData(0, 1, 1, 3, InGameDataStatsManager::Other, 7);
  // A negative amount is healing. It goes to the healer's reply, not to its skill damage, and adds
  // nothing to the mate's wounds.
  stats->CountGameData(0, 1, 0, 2, InGameDataStatsManager::Skill, -40);
  CHECK(std::array{hero->attack(), hero->skill(), hero->reply()} == std::array{100.f, 0.f, -40.f});
  // The foe's wounds include the kind Other: 100 + 300 + 7 = 407.
  CHECK(std::array{mate->hut_absorb(), foe->hut_absorb()} == std::array{0.f, 407.f});
  // The share leaves out both the 7 and the healing: 100 / (100 + 300) = 0.25. The greatest damage
  // in the group is the mate's 300.
  CHECK(table.GetHurtPercentage(0, 1) == 0.25f);
  CHECK(table.GetMaxtDamage(0) == 300);
  loop.clear();
}
