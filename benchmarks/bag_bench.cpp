// A bag of 2,000 stacks is put in order for its page. Only the cells in sight are made, however many there are.
#include <benchmark/benchmark.h>

#include "data/items/ItemPort.h"
#include "features/bag/pages.h"
#include "framework/DataPort.h"
#include "tests/tables.h"

static void bagOf2000(benchmark::State& state) {
  Json rows = Json::list(), stacks = Json::list();
  for (int id = 1; id <= 2000; ++id) {
    rows.add({{"id", id}, {"type", 2 + id % 5}, {"quality", 1 + id * 7 % 6}});
    stacks.add({{"id", id}, {"iid", id}, {"num", 1 + id * 31 % 997}});
  }
  openTables(Json{{"base_item", rows}}.dump());
  DataPort::New("ItemPort"), DataPort::New("EquipPort");
  port<ItemPort>()->Load(stacks);
  for (auto _ : state) benchmark::DoNotOptimize(bag::entriesOf(bag::materialsPage));
  DataPort::End();
}
BENCHMARK(bagOf2000)->Unit(benchmark::kMillisecond);
