// Opens and sorts a bag with 2,000 stacks. Only visible cells are made.
#include "benchmarks/opening.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "framework/DataPort.h"
#include "tests/tables.h"

static void madeUpStacks() {
  const char* gift = R"({"open": "g", "itype": "0"})";  // shown on the bag's first tab
  Json rows = Json::list(), stacks = Json::list();
  for (int id = 1; id <= 2000; ++id) {
    rows.add({{"id", id}, {"type", 0}, {"property", gift}, {"quality", 1 + id * 7 % 6}, {"name", "Box " + text(id)}});
    stacks.add({{"id", id}, {"iid", id}, {"num", 1 + id * 31 % 997}});
  }
  openTables(Json{{"base_item", rows}}.dump());
  DataPort::CreatPort_DataPort();
  loop.destroyEnded();
  port<UserPort>()->Load({{"uid", 7}, {"lv", 60}});
  port<ItemPort>()->Load(stacks);
}

static void openBag(benchmark::State& state) { measureOpening(state, "Bag", madeUpStacks); }
BENCHMARK(openBag)->Unit(benchmark::kMillisecond);
