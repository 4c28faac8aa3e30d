#include <benchmark/benchmark.h>

#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "engine/draw/display.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "framework/DataPort.h"
#include "tests/content.h"
#include "tests/tables.h"
#include "ui/lists/TableView.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/shell.h"

// 300 heroes, of whom the player has two in three.
static void madeUpHeroes() {
  Json rows, owned;
  for (int i = 0; i < 300; ++i) {
    rows.add({{"id", 1001 + i},
              {"isShow", 1},
              {"card_type", 1},
              {"career", 1 + i % 4},
              {"quality", 1 + i % 6},
              {"need", 20},
              {"name", "Hero " + text(i)},
              {"urlPic", "1003"},
              {"hp", 1000 + i},
              {"Attack", 100}});
    if (i % 3) owned.add({{"uid", 7}, {"pid", 1001 + i}, {"lv", 1 + i % 60}, {"grow", 1}, {"pet_upgrade", 1}});
  }
  const Json step = {{"grow", 1}, {"star", 1}, {"star_type", 1}, {"phase", 1}}, grade = {{"grade", 2}, {"quality", 1}, {"cost_card", 5}};
  openTables(Json{{"base_pet", rows}, {"base_grow", Json::list({step})}, {"base_pet_grade", Json::list({grade})}}.dump());
  DataPort::CreatPort_DataPort();
  loop.bury();
  port<UserPort>()->Load({{"uid", 7}, {"lv", 60}});
  port<PetPort>()->Load(owned);
}

static void openRoster(benchmark::State& state) {  // copied, sorted, filled and laid out
  quietLog(true);
  loop.clear();
  Display shown(1280, 720, Painter::Target::none);
  display = &shown;
  useContent();
  madeUpHeroes();
  screen.start();
  const auto go = [](ViewState to) { UIViewSwitcher::LoadToState("HeroPet", to, {.parent = container(Layer::Normal)}); };
  go(ViewState::Show);
  for (int i = 0; i < 20; ++i) loop.step(.05);
  for (auto _ : state) {
    state.PauseTiming();
    go(ViewState::Hide);
    for (int i = 0; i < 10; ++i) loop.step(.05);
    state.ResumeTiming();
    go(ViewState::Show);
    UIViewManager::instance()->MovePanels(), UIViewManager::instance()->MovePanels();
    screen.layout();
  }
  state.counters["heroes"] = UIViewManager::FindPanel("HeroPet")->object().getBelow<TableView>()->rows;
  loop.clear();
  forgetTemplates();
  display = nullptr;
}
BENCHMARK(openRoster)->Unit(benchmark::kMillisecond);
