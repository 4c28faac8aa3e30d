// Measures how long a page with a long list takes to open: copying, sorting, filling and layout.
#pragma once
#include <benchmark/benchmark.h>

#include "engine/core/log.h"
#include "engine/draw/display.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "tests/content.h"
#include "ui/lists/TableView.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/shell.h"

// makeUp fills the tables and ports with the player's data, and has to run before the page first
// opens. The page is then hidden and shown again for each iteration, and only the showing is
// timed.
inline void measureOpening(benchmark::State& state, const char* view, void (*makeUp)()) {
  quietLog(true);
  loop.clear();
  Display shown(1280, 720, Painter::Target::none);
  // The global pointer leads to a local object, so it has to be reset before this function
  // returns.
  display = &shown;
  useContent();
  makeUp();
  screen.start();
  const auto go = [view](ViewState to) { UIViewSwitcher::LoadToState(view, to, {.parent = container(Layer::Normal)}); };
  go(ViewState::Show);
  // The first opening gets a second of game time and isn't measured, so one-time loading stays out
  // of the results.
  for (int i = 0; i < 20; ++i) loop.step(.05);
  for (auto _ : state) {
    state.PauseTiming();
    go(ViewState::Hide);
    // Half a second for the hiding to end before the page is shown again.
    for (int i = 0; i < 10; ++i) loop.step(.05);
    state.ResumeTiming();
    go(ViewState::Show);
    UIViewManager::instance()->MovePanels();
    UIViewManager::instance()->MovePanels();
    screen.layout();
  }
  state.counters["entries"] = UIViewManager::FindPanel(view)->object().getBelow<TableView>()->rows;
  loop.clear();
  forgetTemplates();
  display = nullptr;
}
