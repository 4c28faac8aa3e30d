// Updates the whole tree of red dots for a player with 300 heroes and 2,000 stacks of items. The aim is 4 ms.
#include <benchmark/benchmark.h>

#include "benchmarks/game.h"
#include "data/database.h"
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/table.h"
#include "tests/guest.h"
#include "tests/stage.h"
#include "ui/badges/Port_RedMessageV2.h"

// Copies the row that `where` finds. The copies have the ids from 900001 on.
static void multiplyRow(const std::string& table, const std::string& where, int copies) {
  configuration().rows("CREATE TEMP TABLE model AS SELECT * FROM " + table + " WHERE " + where + " LIMIT 1");
  for (int id = 900001; id <= 900000 + copies; ++id) {
    configuration().rows("UPDATE model SET id=?", {id});
    configuration().rows("INSERT INTO " + table + " SELECT * FROM model");
  }
  configuration().rows("DROP TABLE model");
}

static void growRich() {
  constexpr int heroCount = 300, stackCount = 2000;
  multiplyRow("base_pet", "id=1004", heroCount);
  multiplyRow("base_item", "id=1001", stackCount);
  forgetTables();
  Json heroes = Json::list(), stacks = Json::list();
  for (int id = 900001; id <= 900000 + heroCount; ++id) heroes.add({{"id", id}, {"pid", id}, {"lv", 30}, {"card", 5}});
  for (int id = 900001; id <= 900000 + stackCount; ++id) stacks.add({{"id", id}, {"iid", id}, {"num", 3}});
  port<PetPort>()->Load(heroes);
  port<ItemPort>()->Load(stacks);
}

static void wholeTreeOfDots(benchmark::State& state) {
  gameBench();
  Stage stage;
  Guest guest({.level = 60, .veteran = true});
  growRich();
  redV2()->Init();
  for (auto _ : state) redV2()->UpdateAll();
}
BENCHMARK(wholeTreeOfDots)->Unit(benchmark::kMillisecond);
