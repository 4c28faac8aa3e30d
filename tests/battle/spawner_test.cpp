/*
 * Checks how spawners time, place, strengthen, save and end their waves, and how the units they
 * create walk and fight. Most cases share the Lane fixture, which fills the asset cache with
 * templates before a spawner is made and empties it afterwards. A case describes units and
 * settings as YAML, lets time pass in steps of a thirtieth of a second, and then reads the
 * spawner's lists or the totals of SpawnManager. Where only the bookkeeping matters, units are
 * declared dead without a fight. The last case needs no lane: it follows a player's spawn point
 * from one spawner object to the next.
 */
#include "assets/LoadManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/spawn/GetPreLoadData.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/SiegeCar.h"
#include "data/fights/Base_enemy.h"
#include "engine/core/space.h"
#include "spare/battle/SmartPlayerSpawner.h"
#include "tests/battle/duel.h"

namespace {

// Spawners on a bare lane, with a manager that sets their units up but runs no battle.
struct Lane : Duel {
  // Units come from the cache, so their templates and move sets must be there before the first
  // spawner runs. A case that uses another model, such as the goblin-knight, has to open and offer
  // it itself.
  Lane() {
    for (const std::string model : {"goblin-spearman", "orcish-grunt", "master-bowman"}) {
      open("moves/" + model);
      offer("battle/role/" + model, model);
    }
    for (const char* ai : {"Player1", "Enemy"}) offer("battle/ai", ai);
    open("battle/siegecar/siegecar_1");
    InGameManager_Base::CreateInstance(false)->clock.isPlacingUnits = true;
    SpawnManager::CreateInstance(false);
  }
  // The cache is static, so without this the templates of one case would still be there in the
  // next.
  ~Lane() { LoadManager::UnloadCacheAsset(); }

  // Adds a template to the cache, as if the battle had loaded it.
  static void offer(const std::string& bundle, const std::string& name) {
    // The bundle must be open before its asset can be taken. The path repeats the name:
    // "battle/role/goblin-spearman" and "goblin-spearman" give
    // "battle/role/goblin-spearman/goblin-spearman".
    open(bundle);
    AssetBundleManager::AddCacheAsset(bundle, name, asset<SceneObject>(bundle + "/" + name));
  }

  // Makes a spawner with three points across the lane. Without settings it has no waiting times.
  static Ref<SmartSpawnScript> spawner(const std::string& units, const std::string& settings = "{}", float x = 5) {
    const Ref<SceneObject> object = create("wave");
    for (int index = 0; index < 3; ++index) {
      const Ref<SceneObject> point = create("P" + text(index), object);
      // The points lie at z = 0, 0.6 and 1.2 and face the middle of the lane: a spawner at
      // positive x sends its units towards smaller x, one at negative x towards greater.
      point->local = {{x, 0, 0.6f * float(index)}, Quat::euler({0, x > 0 ? 270.f : 90.f, 0})};
      point->add<SmartSpawnPointCheck>()->pointIndex = index;
    }
    const Ref<SmartSpawnScript> made = object->add<SmartSpawnScript>();
    // These defaults are filled in first, so that the caller's settings can override single values
    // and leave the others as they are here.
    fill(*made,
         parseYaml("{autoActive: true, useConditions: false, waitFirstSpawnerTime: 0, resetSpawnPointTime: 0, isAutoResetAi: false}"));
    fill(*made, parseYaml(settings));
    made->InitFormationJson(parseYaml(units));
    made->InitFormationData();
    made->isOpen = true;
    return made;
  }

  // Marks a unit as dead and frees its spawn point, without a blow or a loss of life. The spawner
  // notices only in a later step, so callers wait before they check.
  static void fell(const Ref<Character>& unit) {
    unit->IsDied = true;
    unit->object().send("ReleasePoint");
  }
  // Adding a half rounds to the nearest step, so that 0.3 seconds are 9 steps even if the float
  // product falls just short.
  static void wait(float seconds) { steps(toInt(seconds * 30 + 0.5f)); }
  // Stops at the first step after which the condition holds. The condition is asked once more for
  // the result, so it must not change anything itself.
  template <class Done> static bool within(float seconds, Done done) {
    for (int left = toInt(seconds * 30); left > 0 && !done(); --left) steps(1);
    return done();
  }

  // The mean x of all that is drawn on the screen; -1: the screen is empty.
  float seenAt() {
    // The first shot makes the pictures known to the loader, finish completes them, and the second
    // shot draws with them.
    shot();
    stage.own.pictures.finish();
    shot();
    const auto picture = stage.own.painter.shot();
    double sum = 0, count = 0;
    // A pixel has four bytes, so at / 4 is its number and the remainder by the width its column:
    // in a picture 1280 wide, byte 5128 is pixel 1282, column 2. The corner pixel serves as the
    // background, and only the first byte of each pixel is compared.
    for (size_t at = 0; at < picture.pixels.size(); at += 4)
      if (picture.pixels[at] != picture.pixels[0]) {
        sum += double(at / 4 % size_t(picture.w));
        ++count;
      }
    // Up to 300 differing pixels still count as an empty screen.
    return count > 300 ? float(sum / count) : -1;
  }
};

}  // namespace

TEST_CASE_FIXTURE(Lane, "a spawned goblin walks along the lane, and is drawn there") {
  const auto wall = ally("orcish-grunt", -8);  // off the screen
  CHECK(seenAt() == -1);
  const auto wave = spawner("[{id: 20001, lv: 1, ai: Enemy}]", "{isAutoResetAi: true}");
  steps(2);
  REQUIRE(wave->EnemyList.size() == 1);
  const Ref<Character> goblin = wave->EnemyList[0];
  // The screen shows 100 pixels per unit with x = 0 at 640, so a goblin at x = 5 is expected at
  // 1140.
  CHECK(std::abs(seenAt() - 1140) < 30);

  wait(4);
  CHECK(goblin->CurrentBasicMove() == BasicMoveReference::MoveForward);
  // The wide tolerance leaves room for the time before it runs at full speed. The check against
  // the screen below is the stricter one.
  CHECK(goblin->position().x == doctest::Approx(5 - 4 * goblin->currentRunForwardSpeed()).epsilon(0.5));
  CHECK(std::abs(goblin->position().y) < 0.05f);
  CHECK(std::abs(seenAt() - (640 + 100 * goblin->position().x)) < 30);
  shot("goblin");
  CHECK(within(10, [&] { return wall->currentLifePoints() < 1000; }));
}

TEST_CASE_FIXTURE(Lane, "two fighters find each other and fight to the death") {
  const auto mine = spawner("[{id: 20003, lv: 3, ai: Enemy}]", "{isAutoResetAi: true, isFriend: true}", -3);
  const auto theirs = spawner("[{id: 20001, lv: 1, ai: Enemy}]", "{isAutoResetAi: true}", 3);
  steps(2);
  const Ref<Character> orc = mine->SpawnItemList.at(0), goblin = theirs->SpawnItemList.at(0);
  REQUIRE(within(40, [&] { return goblin->IsDied; }));
  CHECK(orc->GetHpPercent() > 0);
  // Less than full life shows that the goblin struck back before it fell.
  CHECK(orc->GetHpPercent() < 1);
  wait(3);
  // The whole string is compared, so an additional, a missing or a misplaced entry fails.
  CHECK(heard == "m_8 m_9 m_1 m_12 ");
  CHECK(orc->CurrentBasicMove() == BasicMoveReference::Idle);
}

TEST_CASE_FIXTURE(Lane, "a spawner waits, spawns at its interval on free points, and opens the next one when all its units have fallen") {
  const auto first = spawner("[{id: 20001, amount: 2, index: 0}, {id: 20003, index: 1}]",
                             "{useConditions: true, waitStartTime: 1, waitFirstSpawnerTime: 0.5, spawnCountdown: 1, openNextOnEnd: true}");
  const auto second = spawner("[{id: 20001}]", "{autoActive: false, isTheLastWave: true}", 6);
  first->nextSpawnList = {second};
  // Fallen units stay in SpawnItemList, so this counts all units spawned so far and not those
  // alive.
  const auto countAfter = [&](float seconds) { return wait(seconds), first->SpawnItemList.size(); };
  // The first unit is due after 1 + 0.5 seconds: none at 1.4, one at 1.6. The next is due a second
  // later, at 2.5, so there is still one at 2.4. By 5.4 only the orc has joined, on its own point.
  CHECK(countAfter(1.4f) == 0);
  CHECK(countAfter(0.2f) == 1);
  CHECK(countAfter(0.8f) == 1);
  CHECK(countAfter(3) == 2);  // the second goblin's point is still taken
  CHECK(first->SpawnItemList[1]->FightRoleVo()->eid == 20003);

  fell(first->SpawnItemList[0]);
  CHECK(countAfter(1.1f) == 3);
  CHECK_FALSE(second->isActive);
  // The next spawner may open only now. One fallen unit wasn't enough, as the check above shows.
  for (const Ref<Character>& unit : first->SpawnItemList) fell(unit);
  wait(0.2f);
  // A Ref turns false once its object is destroyed, so the first spawner can't be read from here
  // on.
  CHECK_FALSE(first);
  REQUIRE(second->SpawnItemList.size() == 1);

  fell(second->SpawnItemList[0]);
  wait(0.2f);
  REQUIRE(second);  // the last wave isn't removed, so that its result can be read
  CHECK(second->GetSpawnResult());
}

TEST_CASE_FIXTURE(Lane, "a spawner with limits pauses at the greatest number of units and continues at the least") {
  const auto wave = spawner("[{id: 20001, amount: 6}]", "{useRandomPoint: true, useOpenSpawnPoints: true, useMaxSpawns: true, "
                                                        "maxSpawnerSpawns: 3, minSpawnerSpawns: 1}");
  // After the first pause at 3, one death leaves two alive, which is above the least number, so
  // the count stays at 3. The second death leaves one, and spawning continues until three are
  // alive again: 3 + 2 = 5.
  for (size_t fallen = 0; const size_t spawned : {3, 3, 5}) {
    wait(0.3f);
    CHECK(wave->SpawnItemList.size() == spawned);
    fell(wave->SpawnItemList[fallen++]);
  }
}

TEST_CASE_FIXTURE(Lane, "a formation is spawned again for each wave of its spawner") {
  const auto wave = spawner("[{id: 20001}]", "{useWaveSpawning: true, maxWaveCount: 3}");
  int met = 0;
  // Each round waits for a living unit and fells the newest one, so met counts the waves. The loop
  // ends when the spawner is gone, and the limit of 9 stops it if the waves never end.
  for (; within(1, [&] { return !wave || wave->GetLastAliveAmount() > 0; }) && wave && met < 9; ++met) fell(wave->SpawnItemList.back());
  CHECK(met == 3);
}

TEST_CASE_FIXTURE(Lane, "a unit that can't be created doesn't block its wave") {
  const auto wave = spawner("[{id: 20001}]", "{isEndIfAllItemDisable: true}");
  // Created inactive, and given a Character but no move set, so that creating a unit from it
  // fails.
  const Ref<SceneObject> broken = create("no move set", nullptr, false);
  broken->add<Character>();
  wave->runningFormationData->DataList[0]->mPrefab = broken;
  wait(0.3f);
  CHECK_FALSE(wave);
  CHECK_FALSE(takeErrors().empty());
}

TEST_CASE_FIXTURE(Lane, "a spawner's entry overrides the unit's own row") {
  const auto wave = spawner("[{id: 20001, tag: Boss, final: 1, fightcoefficient: 1.5_2}, {id: 20001, index: 1}]");
  // The case runs once per subcase. The checks after them are the same, so units made beforehand
  // must get the same overrides as those made on entry.
  SUBCASE("created on entry") {}
  SUBCASE("created beforehand") { wave->PreloadSpawnItem(); }
  wait(0.2f);
  const Ref<Character> chief = wave->EnemyList.at(0), plain = wave->EnemyList.at(1);
  CHECK(chief->object().tag == "Boss");
  CHECK(plain->object().tag == "Enemy");
  CHECK(chief->IsTag(StageObjectTag::FinalTarget));
  // "1.5_2" is attack, then life. The second entry has the same id and no coefficient, so it gives
  // the plain values to compare with.
  CHECK(chief->LifePoints() == 2 * plain->LifePoints());
  CHECK(chief->attack() == 1.5f * plain->attack());
  CHECK(space::distance(plain->position(), {5, 0, 0.6f}) < 0.1f);
}

TEST_CASE_FIXTURE(Lane, "the crew stands on the wagon's stations, and every kind of enemy reaches the wagon and strikes it") {
  // The entry with index -1 becomes the wagon. Its life is multiplied by 1000, so that it outlasts
  // the attacks of all the kinds below. Index 21 is the archer's station.
  const auto side = spawner("[{id: 20003, index: -1, fightcoefficient: 1_1000}, {id: 1003, lv: 1, index: 21}]",
                            "{isSiege: true, isFriend: true, spawnCount: 9}");
  side->startPos = side->object().child("P0");
  side->startPos->local = {{-4, 0, 0}, Quat::euler({0, 90, 0})};
  // Has to happen before the first step, in which the units are created from their prefabs.
  side->runningFormationData->DataList[0]->mPrefab = asset<SceneObject>("battle/siegecar/siegecar_1/SiegeCar_1");
  steps(1);
  const Ref<SiegeCar> car = side->currentSiegeCar;
  const Ref<Character> archer = side->SpawnItemList.at(1);

  for (const Ref<Base_enemy> row : Base_enemy::table.all()) {
    INFO(row->name);
    if (row->attacks.empty() || row->urlSwf == "powder-keg") continue;  // a keg only rolls
    open("moves/" + lower(row->urlSwf));
    offer(row->bundleName, row->urlSwf);
    offer("battle/ai", "Enemy");
    // Read again for each kind, because the wagon keeps the damage of those before.
    const float before = car->currentLifePoints();
    const auto wave = spawner("[{id: " + text(row->id) + ", lv: 1, ai: Enemy, index: 1}]", "{isAutoResetAi: true}", 3);
    CHECK(within(12, [&] { return car->currentLifePoints() < before; }));
    shot("siege-" + row->urlSwf);
    // The attacker is removed, and two seconds pass for whatever it left under way, so that the
    // next loss of life belongs to the next kind.
    destroy(wave->EnemyList.at(0)->m_transform);
    wait(2);
  }
  CHECK(space::distance(archer->position(), car->station(21)->position()) < 0.01f);
  CHECK(archer->GetHpPercent() == 1);
  // After all those blows the wagon hasn't been pushed from its place.
  CHECK(car->position().x == -4);
}

TEST_CASE_FIXTURE(Lane, "the foes' total life includes what a foe's own buffs add") {
  open("moves/goblin-knight");
  offer("battle/role/goblin-knight", "goblin-knight");
  const auto wave = spawner("[{id: 20023, amount: 2}]", "{spawnCountdown: 9}");
  // Read before any step, while no goblin exists yet and the total can only come from the data.
  // The long countdown then keeps the second one back, so both the living and the expected one
  // count in the last check.
  const float expected = SpawnManager::I()->GetTotalOpHp();
  wait(0.3f);
  REQUIRE(wave->EnemyList.size() == 1);
  CHECK(SpawnManager::I()->GetTotalOpHp() > expected);
  CHECK(SpawnManager::I()->GetTotalOpHp() == doctest::Approx(SpawnManager::I()->GetCurrentTotalHp(true)));
}

TEST_CASE_FIXTURE(Lane, "a spawner saves the units that are left") {
  const auto wave = spawner("[{id: 20001, amount: 5}, {id: 20003, amount: 0}]", "{useRandomPoint: true, spawnCount: 2, spawnCountdown: 9}");
  steps(2);
  wave->EnemyList.at(0)->currentLifePoints(35.7f);
  CHECK(wave->GetJsonEnemyData().dump() == R"([{"id":20001,"amount":5}])");
  // Of five goblins two are out and three still to come. The unhurt one is saved with those three
  // as an amount of 4, the wounded one by itself with its life cut to a whole number. The entry
  // with amount 0 is left out.
  CHECK(wave->GetJsonLastEnemyData().dump() == R"([{"id":20001,"amount":4},{"id":20001,"hp":35}])");
  CHECK(wave->GetTotalHp() - wave->GetCurrentTotalHp() == doctest::Approx(wave->EnemyList[0]->LifePoints() - 35.7f));

  // Gives the list below a spawner with index 4 to find.
  spawner("[]", "{spawnIndex: 4, autoActive: false}");
  steps(1);
  wave->InitSpawnJson(Json::parse(R"({"auto": 0, "last": "1", "startWait": 2.5, "nextList": "4,9,4"})"));
  // In "4,9,4" the 9 has no spawner and the second 4 is a repetition, so one 4 is left. The text
  // "1" is saved as a number, and "auto", which is 0, is omitted.
  CHECK(wave->GetJsonSpawnData().dump() == R"({"last":1,"startWait":2.5,"nextList":"4"})");
}

TEST_CASE_FIXTURE(Lane, "as many units are preloaded as one wave needs") {
  GlobalData::I()->MaxEnemyPreload.byDefault = 6;
  const Ref<GetPreLoadData> plan = create("plan")->add<GetPreLoadData>();
  plan->GetPreData({spawner("[{id: 20001, amount: 3}]", "{waveIndex: 1}"), spawner("[{id: 20001, amount: 2}]", "{waveIndex: 1}"),
                    spawner("[{id: 20001, amount: 4}, {id: 20003, amount: 9}]", "{waveIndex: 2}")});
  REQUIRE(plan->EnemyList.size() == 2);
  // Spawners of the same wave are added up, and the largest wave counts: 3 + 2 = 5 in wave 1
  // against 4 in wave 2. The nine orcs are cut to the limit of 6.
  CHECK(plan->EnemyList[0].m_Amount == 5);
  CHECK(plan->EnemyList[1].m_Amount == 6);
  CHECK(plan->TotalAiAmount() == plan->limitAiMax);
}

TEST_CASE("a player comes back at the spawn point that was set last") {
  const Ref<SceneObject> original = create("player", nullptr, false), stage = create("stage");
  const auto enter = [&] {
    // Inactive at first, so that the spawner has its prefab before it wakes.
    const Ref<SceneObject> object = create("spawner", nullptr, false);
    object->add<SmartPlayerSpawner>()->playerPrefabToSpawn = original;
    object->setActive(true);
    return object;
  };
  const Ref<SceneObject> before = enter();
  const Ref<SmartPlayerSpawnSetter> setter = stage->add<SmartPlayerSpawnSetter>();
  loop.step(0.02);
  setter->SetPlayerSpawnPoint({9, 9, 9});
  setter->SetPlayerSpawnPoint({1, 2, 3});
  // The old spawner must be gone before the new one enters, to show that the point outlives it.
  destroyNow(before);

  const Ref<SmartPlayerSpawner> after = enter()->get<SmartPlayerSpawner>();
  // The second point replaced the first instead of being added to it.
  CHECK(after->playerSpawnDictionary.Count() == 1);
  CHECK(loop.roots().back()->position() == Vec3(1, 2, 3));
  // The points survive their spawner, so they would otherwise reach later cases.
  after->ClearAllPlayerSpawnPoints();
}
