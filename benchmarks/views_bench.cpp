/*
 * Two benchmarks of the interface, one for opening a long form and one for scrolling a long list.
 * Both run on EmptyScreen, which points the global display and data hooks at an invisible screen
 * with empty documents, and takes the display away again at the end. The described types LongForm
 * and Line supply the fields that are filled. The display draws to no target, so what is timed is
 * building, filling and layout.
 */
#include <benchmark/benchmark.h>

#include "data/database.h"
#include "engine/interface/fields.h"
#include "engine/interface/list.h"
#include "engine/interface/maker.h"
#include "engine/interface/screen.h"
#include "engine/io/authored.h"
#include "engine/io/files.h"
#include "engine/scene/loop.h"
#include "framework/GlobalData.h"
#include "ui/views/UIViewController.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/shell.h"
#include "ui/views/templates.h"

namespace {

// The interface on an empty, invisible screen.
struct EmptyScreen {
  // The body runs after the members are built, so own is ready when display is pointed at it. The
  // loop is cleared first, so that nothing from an earlier benchmark steps on this screen.
  EmptyScreen() {
    loop.clear();
    display = &own;
    usePictureFolder();
    useWords(parseYaml(readFile("content/words.yaml")));
    packagedData = [](std::string_view) { return Json(); };
    bundledData = [](std::string_view, std::string_view) { return Json(); };
    openConfiguration("");
    forgetTemplates();
    screen.start();
  }
  // Runs before own is destroyed, so the loop is emptied while there is still a display.
  ~EmptyScreen() {
    loop.clear();
    forgetTemplates();
    display = nullptr;
  }
  Display own{1280, 720, Painter::Target::none};
};

struct LongForm : ViewController {  // 22 fields with captions, and the page's bar and buttons: 50 widgets
  Ref<InputField> inputName, inputWord;
  Ref<Text> txtLv, txtExp, txtFight, txtAtk, txtDef, txtHp, txtSpeed, txtRank, txtScore, txtGrade, txtId, txtNum, txtTime, txtCd, txtValue,
      txtCount, txtType, txtLeader, txtFrom, txtInfo;
  void OnBeforeShow() override {
    for (Ref<Text>* field : {&txtLv, &txtExp, &txtFight, &txtAtk, &txtDef,   &txtHp,    &txtSpeed, &txtRank,   &txtScore, &txtGrade,
                             &txtId, &txtNum, &txtTime,  &txtCd,  &txtValue, &txtCount, &txtType,  &txtLeader, &txtFrom,  &txtInfo})
      setText(*field, "12,400");
  }
  void OnClickCreate() {}
  void OnClickReset() {}
};
DESCRIBE("bench.LongForm", LongForm, ViewController, inputName, inputWord, txtLv, txtExp, txtFight, txtAtk, txtDef, txtHp, txtSpeed,
         txtRank, txtScore, txtGrade, txtId, txtNum, txtTime, txtCd, txtValue, txtCount, txtType, txtLeader, txtFrom, txtInfo,
         OnClickCreate, OnClickReset);

struct Line : Component {
  Ref<Text> txtName, txtInfo;
  Ref<Image> imgIcon;
};
DESCRIBE("bench.Line", Line, void, txtName, txtInfo, imgIcon);

}  // namespace

static void openView(benchmark::State& state) {  // the template is loaded already, and is copied, filled and laid out
  EmptyScreen empty;
  // This parameter hides the benchmark's state of the same name.
  const auto go = [](ViewState state) { UIViewSwitcher::LoadToState("LongForm", state, {.parent = container(Layer::Normal)}); };
  // The first opening is left untimed, as it loads the template; twenty steps of .05 then give it
  // one second to settle.
  go(ViewState::Show);
  for (int i = 0; i < 20; ++i) loop.step(.05);
  for (auto _ : state) {
    // Hiding and the two steps after it are not timed; each round thus measures one opening from a
    // hidden view.
    state.PauseTiming();
    go(ViewState::Hide);
    loop.step(.05);
    loop.step(.05);
    state.ResumeTiming();
    go(ViewState::Show);
    UIViewManager::instance()->MovePanels();  // other views make room
    UIViewManager::instance()->MovePanels();  // the page opens
    screen.layout();
  }
  const Ref<SceneObject> view = &UIViewManager::FindPanel("LongForm")->object();
  state.counters["widgets"] =
      double(view->allBelow<Text>(false).size() + view->allBelow<InputField>(false).size() + view->allBelow<Button>(false).size());
}
BENCHMARK(openView)->Unit(benchmark::kMillisecond);

static void scrollList(benchmark::State& state) {  // 10,000 rows, scrolled by half a row each time
  EmptyScreen empty;
  const Ref<SceneObject> canvas = create("canvas");
  canvas->add<Canvas>();
  const Ref<ListView> list = hang(put<ListView>(*canvas->box, "list"), hangFull(24, 92, 24, 100));
  list->cell = makeCell(*Described<Line>::type, {}, false, canvas);
  list->most = 1;
  list->rows = 10000;
  list->fill = {list.get(), [](Ref<SceneObject> cell, int i) { cell->get<Line>()->txtName->text = "Company " + text(i); }};
  screen.layout();
  float at = 0;
  for (auto _ : state) {
    // Starts again at the top once past 900,000: at 900,000 it still moves on to 900,050, and the
    // next round goes to 0. With half a row being 50, the 10,000 rows are 1,000,000 long, so the
    // end is not reached.
    list->scrollTo(at = at > 900000 ? 0 : at + 50);
    screen.layout();
  }
  // Shows how many objects the list holds for its 10,000 rows.
  state.counters["cells"] = double(list->object().children().size());
}
BENCHMARK(scrollList)->Unit(benchmark::kMicrosecond);
