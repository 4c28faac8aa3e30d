/*
 * Times the sum of the fighting power of a full roster, once after all gear was loaded again and
 * once after a change to a single piece. Both benchmarks call fullRoster first, which fills the
 * configuration tables and then the ports that they read. They also sum the powers once before the
 * timing, so work done only the first time isn't measured. The ports are global, so each iteration
 * starts from what the last one left in them.
 */
#include <benchmark/benchmark.h>

#include "data/equipment/EquipPort.h"
#include "data/heroes/PetPort.h"
#include "data/items/DressPort.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "framework/DataPort.h"
#include "tests/tables.h"

// 300 heroes, each with six enchanted pieces of gear, which have four gems each.
static constexpr int heroCount = 300, pieceCount = 6;

// The ids in these tables refer to each other, so the ranges must be changed together: skills 501
// to 1100, gems 201 to 300, gear 1 to 300 and heroes 1001 to 1300.
static void fullRoster() {
  quietLog(true);
  Json tables, heroRows, heroes, equipRows, equips, gems, enchants, suits, skills;
  for (int i = 0; i < 600; ++i) skills.add({{"id", 501 + i}, {"type", 1}, {"SetLv", 1}});
  for (int i = 0; i < 100; ++i) gems.add({{"id", 201 + i}, {"property", "{\"hp\":41.3,\"pAtk\":9.9}"}});
  // Covers the qualities 1 to 10 with the levels 0 to 19 each. Row 49 is quality 3, level 9, with
  // 0.49.
  for (int i = 0; i < 200; ++i) enchants.add({{"quality_solve", 1 + i / 20}, {"lv", i % 20}, {"attributes", 0.01 * i}});
  for (int i = 0; i < 300; ++i) {
    equipRows.add({{"id", i + 1},
                   {"type", i % pieceCount + 1},
                   {"quality_solve", 1 + i % 10},
                   {"property", "{\"atk\":55.5,\"hp\":300.3}"},
                   {"propertyUp", "{\"pAtk\":3.3}"}});
    // Every sixth piece starts a suit of the six types. For i = 6 the suit has the id 7 and the
    // eids "7,8,9,10,11,12,", with a comma at the end.
    if (i % pieceCount == 0) {
      std::string ids;
      for (int piece = 0; piece < pieceCount; ++piece) ids += text(i + piece + 1) + ",";
      suits.add({{"id", i + 1}, {"eids", ids}, {"property", "2_{\"hp\":100}|4_{\"pAtk\":70}|6_{\"crit\":0.1}"}});
    }
  }
  // Each hero has two skills of its own: the first 501 and 502, the last 1099 and 1100, which is
  // also the last row of the skills.
  for (int i = 0; i < heroCount; ++i) {
    const int pid = 1001 + i;
    heroRows.add({{"id", pid},
                  {"isShow", 1},
                  {"lead", int(i == 0)},
                  {"career", 1},
                  {"hp", 1234.5},
                  {"Attack", 98.7},
                  {"hpAdvanceRate", 61.7},
                  {"AttackUp", 7.3},
                  {"skillProperty", format("1:{0},{1}", 501 + 2 * i, 502 + 2 * i)}});
    heroes.add({{"uid", 7}, {"pid", pid}, {"lv", 60}, {"position", 1}});
    // The ids are unique, from 1 to 1800, but the eids repeat after 50 heroes, as there are only
    // 50 suits. The first piece of hero 50 has the id 301 and the eid 1, like that of hero 0. All
    // six pieces of a hero belong to one suit.
    for (int piece = 0; piece < pieceCount; ++piece)
      equips.add({{"id", i * pieceCount + piece + 1},
                  {"eid", i % 50 * pieceCount + piece + 1},
                  {"lv", 40},
                  {"enchant_lv", 9},
                  {"position", pid},
                  {"gem", "201,215,240,299"}});
  }
  tables = {
      {"base_pet", heroRows},
      {"base_equip", equipRows},
      {"base_gem", gems},
      {"base_enchant", enchants},
      {"base_equip_suit", suits},
      {"base_skill", skills},
      {"base_game_data", Json::list({{{"name", "propertyCoefficient3"}, {"data", "0.1,1.5,1.2,1.5,1.2,2,2,100,90,12,80,70,60,50"}}})}};
  // The tables come first, then the new ports, then the player's rows, which refer to the tables.
  // The gear is loaded before the heroes who wear it.
  openTables(tables.dump());
  for (const char* name : {"UserPort", "PetPort", "EquipPort", "DressPort"}) DataPort::New(name);
  port<UserPort>()->Load({{"uid", 7}, {"lv", 60}, {"roleId", 1001}});
  port<EquipPort>()->Load(equips);
  port<PetPort>()->Load(heroes);
  port<PetPort>()->UpdateRolePet();
}

// Returning the sum gives the benchmarks one value to hand to DoNotOptimize, so the calls can't be
// left out.
static int allPowers() {
  int sum = 0;
  for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPet()) sum += hero->FightPower();
  return sum;
}

static void heroesFromNothing(benchmark::State& state) {
  fullRoster();
  Json equips;
  for (const Ref<User_equip> equip : port<EquipPort>()->GetAllUserEquip())
    equips.add({{"id", equip->id}, {"eid", equip->eid}, {"lv", equip->lv}});
  allPowers();
  for (auto _ : state) {
    state.PauseTiming();
    port<EquipPort>()->Load(equips);  // drops all cached results
    // Still in the pause, so that only the summing is timed and not the loading.
    for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPet()) hero->UpdateData();
    state.ResumeTiming();
    benchmark::DoNotOptimize(allPowers());
  }
}
BENCHMARK(heroesFromNothing)->Unit(benchmark::kMillisecond);

// Piece 100 is the fourth of hero 1017, since 16 * 6 + 3 + 1 = 100. Its first gem changes from 201
// to 202. Unlike in heroesFromNothing, the loading and the update of the heroes are part of the
// time.
static void heroesAfterOneGem(benchmark::State& state) {
  fullRoster();
  allPowers();
  const Json gem = Json::parse(R"({"id": 100, "eid": 100, "lv": 40, "gem": "202,215,240,299"})");
  for (auto _ : state) {
    port<EquipPort>()->Load(gem);
    // The keyword is set just for the update on the next line and cleared after it, so it doesn't
    // pile up over the iterations.
    port<PetPort>()->AddKeyWord("equip", 1);
    port<PetPort>()->UpdateRolePet();
    port<PetPort>()->KeyWordClear();
    benchmark::DoNotOptimize(allPowers());
  }
}
BENCHMARK(heroesAfterOneGem)->Unit(benchmark::kMillisecond);
