/*
 * Times single frames of the town, once bare and once with a popup list of 300 invented companies
 * over it. CompanyCell and Companies are described under the names by which the engine builds
 * them, and OpenUI asks for the list by name. Set-up has an order: display and content first, then
 * the screen, the data port, one player's record and the two scenes. Simulated time then passes
 * before the timed loop, so that opening and loading stay out of the figures.
 */
#include <benchmark/benchmark.h>

#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "engine/draw/display.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "engine/scene/scenes.h"
#include "framework/DataPort.h"
#include "services/Singleton.h"
#include "shell/MainController.h"
#include "tests/content.h"
#include "ui/lists/DataListController.h"

namespace {

struct Company : Object {
  std::string name;
};
class CompanyCell : public UIDataController<Company> {
 public:
  Ref<Text> txtName, txtLv, txtNum;
  Ref<Image> imgIcon;
  void UpdateUI() override {
    setText(txtName, Data()->name);
    setText(txtLv, "12");
    setText(txtNum, "240");
    setPicture(imgIcon, "items/chest");
  }
  void onClick() {}
};
DESCRIBE("bench.CompanyCell", CompanyCell, void, txtName, txtLv, txtNum, imgIcon, onClick);
class Companies : public DataListController<CompanyCell> {
 public:
  void OnBeforeShow() override {
    for (int i = 0; i < 300; ++i) {
      dataList.push_back(make<Company>());
      dataList.back()->name = "Company " + text(i + 1);
    }
    ReloadToTop();
  }
};
DESCRIBE("bench.Companies", Companies, DataListController<CompanyCell>);

}  // namespace

// Measures a frame in the town without rasterising. Arg 1: with a list open over it.
static void townFrame(benchmark::State& state) {
  quietLog(true);
  loop.clear();
  Display shown(1280, 720, Painter::Target::none);
  display = &shown;
  useContent();
  // "Companies" gets a one-line popup document; every other name is looked up in the packed
  // content.
  bundledData = [](std::string_view bundle, std::string_view name) {
    return name == "Companies" ? Json{{"kind", "popup"}} : PackedContent::document(std::string(bundle), name);
  };
  screen.start();
  DataPort::CreatPort_DataPort();
  loop.destroyEnded();
  Singleton::curServerTime(1700000000);
  port<UserPort>()->Load(
      {{"uid", 7}, {"name", "Lord Aldwin"}, {"lv", 38}, {"avatar", 1}, {"gold", 128400}, {"fight", 482600}, {"mid", "0|110"}});
  for (const char* scene : {"scene_1", "Main"}) scenes.loadNow(scene, bundledData("town/" + lower(scene), scene), scene[0] == 'M');
  const auto pass = [](double seconds) {
    // One second is about fifty steps of .02, run as fast as they will go.
    for (; seconds > 0; seconds -= .02) loop.step(.02);
  };
  pass(1);
  if (state.range(0)) {
    OpenUI("Companies", {.parent = container(Layer::Top), .isAdd = true});
    pass(1);
  }
  shown.pictures.finish();
  pass(1);
  for (auto _ : state) loop.step(1. / 60);
  state.counters["quads"] = shown.painter.last.quads;
  loop.clear();
  forgetTemplates();
  // The pointer must not outlive shown, which is a local of this function.
  display = nullptr;
}
BENCHMARK(townFrame)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
