// Pages as features write them: opened by name, filled with data, and closed again.
#include "spare/ui/TipSelectNum.h"
#include "tests/stage.h"

#include "data/player/UserPort.h"
#include "engine/io/authored.h"
#include "engine/scene/scenes.h"
#include "framework/DataPort.h"
#include "net/SocketController.h"
#include "shell/TownMenu.h"
#include "tests/content.h"
#include "ui/cells/CommonCell.h"
#include "ui/lists/DataListController.h"
#include "ui/tips/TipDialogVo.h"
#include "ui/tips/TipPort.h"
#include "ui/views/Loader.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewSwitcher.h"

namespace {

std::string told;  // what happened, in order

struct Muster : Object {
  Muster(std::string name, int lv, int num, std::string awards) : name(std::move(name)), awards(std::move(awards)), lv(lv), num(num) {}
  std::string name, awards;
  int lv, num;
};

class MusterCell : public UIDataController<Muster> {
 public:
  Ref<Text> txtName, txtLv;
  Ref<SceneObject> select;
  Ref<CommonCell> cell;
  void UpdateUI() override {
    setText(txtName, Data()->name);
    setText(txtLv, text(Data()->lv));
    cell->Data(make<CommonCellData>(Any(Data()->awards)));
  }
  void onClick() { told += "cell " + Data()->name + " "; }
};
DESCRIBE("test.MusterCell", MusterCell, void, txtName, txtLv, select, cell, onClick);

class MusterRoll : public DataListController<MusterCell> {
 public:
  Ref<Text> txt_num;
  void OnBeforeShow() override {
    told += "before ";
    dataList.clear();
    for (int i = 0; i < 30; ++i)
      dataList.push_back(make<Muster>("Company " + text(i + 1), 40 - i, i, "i_" + text(1000 + i % 4) + ":" + text(i + 1)));
    setText(txt_num, text(dataList.size()));
    ReloadToTop();
  }
  void OnAfterShow() override { told += "after "; }
  void OnBeforeHide() override { told += "leaving "; }
  void OnAfterHide() override { told += "gone "; }
  void OnClickAllGet() { told += "all "; }
  void OnClickBack() {
    told += "back ";
    view->Close();
  }
};
DESCRIBE("test.MusterRoll", MusterRoll, DataListController<MusterCell>, txt_num, OnClickAllGet, OnClickBack);

struct Order : Object {
  std::string what;
};
class MusterOrder : public UIViewController<Order> {
 public:
  Ref<Text> txtTitle, txtContent;
  void UpdateUI() override {
    told += "draw ";
    setText(txtTitle, "Orders");
    setText(txtContent, Data()->what);
  }
  void UpdateUINull() override { told += "nothing "; }
  void OnClickEnter() {
    told += "enter ";
    view->Close();
  }
  void OnClickClose() {
    told += "close ";
    view->Close();
  }
  void OnAfterEnter() { told += "entered "; }
  void OnHideBeforeEnter() { throw std::runtime_error("the scribe fell asleep"); }
};
DESCRIBE("test.MusterOrder", MusterOrder, ViewController, txtTitle, txtContent, OnClickEnter, OnClickClose, OnAfterEnter,
         OnHideBeforeEnter);

class MusterNumber : public UIViewController<int> {
 public:
  void UpdateUI() override { told += text(Data()) + " "; }
  void UpdateUINull() override { told += "none "; }
};
DESCRIBE("test.MusterNumber", MusterNumber, ViewController);

// Adds view files for the classes above, as the content has none.
struct Mustered : Stage {
  explicit Mustered(int width = 1280, int height = 720) : Stage(width, height) {
    static const Json files = parseYaml(R"(
MusterRoll: {layout: {column: [txt_num, tbView]}}
MusterCell: {layout: {row: [cell, txtName, txtLv]}}
MusterOrder: {kind: popup, title: txtTitle, layout: [txtContent], buttons: [OnClickClose, OnClickEnter]}
)");
    packagedData = [](std::string_view name) {
      const Json* own = files.find(name.substr(name.rfind('/') + 1));
      return own ? *own : PackedContent::document(packageBundle, name);
    };
  }
};

std::string heard() { return std::exchange(told, {}); }
int objects() {
  int count = 0;
  for (SceneObject* root : loop.roots()) count += int(root->allBelow<Component>().size());
  return count;
}

// Makes a view that moves: it is shown at x = 0, and hidden at x = 100.
Ref<UIView> panel(const std::string& name, const Ref<SceneObject>& parent, float seconds = .3f) {
  const Ref<SceneObject> object = create(name, parent);
  object->add<Box>();
  const Ref<UIView> view = object->add<UIView>();
  view->m_duration = seconds;
  view->stateTransform(ViewState::Hide).pos = {100, 0};
  UIViewManager::instance()->AddViews(object);
  return view;
}

// A player who has just logged in. The screen is small, unless WALLMARCH_SHOTS asks for pictures.
struct Quiet : Mustered {
  const Kept kept{answeredOffline};
  const bool seen = std::getenv("WALLMARCH_SHOTS");
  Quiet() : Mustered(std::getenv("WALLMARCH_SHOTS") ? 1280 : 160, std::getenv("WALLMARCH_SHOTS") ? 720 : 90) {
    answeredOffline = [](const std::string&, const Json&, const Reply& then, bool) { return then(Json::members({})), true; };
    DataPort::CreatPort_DataPort();
    port<UserPort>()->Load({{"uid", 7}, {"lv", 40}, {"roleId", 3000}, {"gold", 123456}, {"haverole", "1001"}});
    takeErrors();
  }
  static Any given(std::string_view name) {  // the data that these views need
    if (name == "TipSeletNum") return Any(make<TipSelectNumVO>());
    if (name == "TipSys") return "The gate is shut.";
    return name.starts_with("TipDialog") || name == "TipSeeAD" ? Any(make<TipDialogVo>()) : Any();
  }
  void open(const std::string& name) {
    if (name == "TipDialogTop") tip()->ViewDialogTop(make<TipDialogVo>());  // it closes unless TipPort has a dialog for it
    else UIViewSwitcher::LoadToState(name, ViewState::Show, {.parent = container(Layer::Normal), .data = given(name)});
    for (int i = 0; i < 4; ++i) loop.step(.2);
  }
  void close(const std::string& name) {
    UIViewSwitcher::SetState(name, ViewState::Hide);
    for (int i = 0; i < 2; ++i) loop.step(.2);
  }
};

}  // namespace

TEST_CASE("a page opens by its name, calls its controller, shows its list and closes without a trace") {
  Mustered stage;
  told.clear();
  const Ref<MusterRoll> page = stage.open<MusterRoll>("MusterRoll");
  CHECK(told == "before after ");
  stage.shot("muster");
  stage.click("MusterRoll/tbView/0");
  CHECK(told == "before after cell Company 1 ");
  told.clear();
  stage.close("MusterRoll");
  CHECK(told == "leaving gone ");
  CHECK(!page);
}

TEST_CASE("a popup shows its data, and closes by its button, a tap beside it and the back key") {
  Mustered stage;
  heard();
  const Ref<Order> order = make<Order>();
  order->what = "Hold the ford until the carts are over. Then burn the bridge, but not the baker's boat.";
  stage.open("MusterRoll");
  heard();
  struct Case {
    const char* how;
    std::string told;
  };
  for (const auto& [how, expected] :
       {Case{"click MusterOrder/OnClickEnter", "draw entered enter "}, {"empty", "draw entered close "}, {"back", "draw entered close "}}) {
    stage.open("MusterOrder", order, {.isAdd = true});
    CHECK(UIViewManager::HasPanelActiv("MusterRoll"));
    if (*how == 'c') {
      stage.shot("order");
      stage.play(how);
    } else if (*how == 'e') {
      screen.down({40, 400});
      screen.up({40, 400});
    } else backKey();
    stage.wait(.1);
    CHECK(heard() == expected);
    CHECK_FALSE(UIViewManager::HasPanelActiv("MusterOrder"));
    CHECK(join(takeErrors()).find("the scribe fell asleep") != std::string::npos);  // the popup closed all the same
  }
}

TEST_CASE_FIXTURE(Quiet, "a view that is closed while it opens disappears, unless it is asked for again") {
  struct Case {
    std::vector<ViewState> asked;
    bool stays;
  };
  for (const auto& [asked, stays] : {Case{{ViewState::Hide}, false},
                                     {{ViewState::Hide, ViewState::Show}, true},
                                     {{ViewState::Hide, ViewState::Show, ViewState::Hide}, false}}) {
    UIViewSwitcher::LoadToState("MusterNumber", ViewState::Show, {.parent = container(Layer::Normal)});
    loop.step(.02);
    loop.step(.02);
    for (const ViewState state : asked) UIViewSwitcher::SetState("MusterNumber", state);
    for (int i = 0; i < 6; ++i) loop.step(.1);
    CHECK(UIViewManager::HasPanelActiv("MusterNumber") == stays);
    close("MusterNumber");
  }
}

TEST_CASE("a view draws its data by type, and again when it returns without new data") {
  Mustered stage;
  heard();
  struct Case {
    Any data;
    std::string told;
  };
  for (const auto& [data, expected] : {Case{Any(5), "5 "}, {Any("12"), "12 "}, {{}, "none "}, {Any(Ref<Object>(make<Order>())), "none "}}) {
    stage.open("MusterNumber", data);
    CHECK(heard() == expected);
    stage.close("MusterNumber");
  }
  const Ref<SceneObject> parent = create("place");
  parent->add<Canvas>();
  const Ref<UIView> kept = panel("kept", parent);
  const Ref<MusterNumber> controller = kept->object().add<MusterNumber>();
  kept->object().setActive(true);
  kept->object().setActive(false);
  UIViewPipeline::Add("kept", 7);
  for (int i = 0; i < 2; ++i) {
    UIViewSwitcher::SetState("kept", ViewState::Show);
    stage.wait(.5);
    UIViewSwitcher::SetState("kept", ViewState::Hide);
    stage.wait(.1);
  }
  CHECK(heard() == "7 7 ");
  CHECK(controller->Data() == 7);
  CHECK(UIViewPipeline::Get("kept", true) == Any(7));
  CHECK_FALSE(UIViewPipeline::Get("kept").given());
}

TEST_CASE("a view that opens replaces those in the same place, and no others") {
  Stage stage;
  const Ref<SceneObject> place = create("place"), other = create("other");
  place->add<Canvas>();
  other->add<Canvas>();
  const Ref<UIView> a = panel("a", place), b = panel("b", place), c = panel("c", other);
  const auto shown = [&] {
    std::string all;
    for (const Ref<UIView>& view : {a, b, c})
      if (view->object().active()) all += view->object().name;
    return all;
  };
  const auto show = [&](const char* name, ViewMove how = {}) { UIViewManager::SetPanelState(name, ViewState::Show, how), stage.wait(.5); };
  CHECK(shown() == "");
  show("a");
  show("c");
  CHECK(shown() == "ac");
  show("b", {.additional = true});
  CHECK(shown() == "abc");
  UIViewManager::SetPanelState("a", ViewState::Hide);
  stage.wait(.05);
  show("a");
  CHECK(shown() == "ac");

  std::string events;
  for (const auto& [state, name] : {std::pair(ViewState::Show, "show"), {ViewState::Hide, "hide"}}) {
    ViewStateSettings& settings = b->stateTransform(state);
    const std::string said = name;
    settings.callBeforeEnterState.add(b.get(), [&events, said] { events += "+" + said; });
    settings.callAfterEnterState.add(b.get(), [&events, said] { events += "=" + said; });
    settings.callBeforeLeaveState.add(b.get(), [&events, said] { events += "-" + said; });
    settings.callAfterLeaveState.add(b.get(), [&events, said] { events += "/" + said; });
  }
  show("b");
  CHECK(std::exchange(events, "") == "-hide+show/hide=show");
  UIViewManager::SetPanelState("b", ViewState::Hide);
  stage.wait(.03);
  CHECK(std::exchange(events, "") == "-show/show+hide=hide");
  UIViewManager::SetPanelState("b", ViewState::Show, {.instant = true});
  stage.wait(.05);
  CHECK(std::exchange(events, "") == "-hide/hide+show=show");

  UIViewManager::SetPanelState("a", ViewState::Show);
  UIViewManager::SetPanelState("a", ViewState::Show);
  CHECK(UIViewManager::instance()->movingViews.size() == 1);
  stage.wait(.14);  // the view moves during the first third of its animation
  CHECK(a->object().local.position.x == 0);
  CHECK(a->isTweenNoTouch);
  CHECK(screen.hit({600, 300})->object().name == "UIViewNoTouch");
  UIViewManager::instance()->Stop();
  stage.wait(.02);
  CHECK(UIViewManager::instance()->movingViews.empty());
  CHECK((!screen.hit({600, 300}) || screen.hit({600, 300})->object().name != "UIViewNoTouch"));
}

TEST_CASE("a popup that closes by itself keeps taps from what is below it") {
  Stage stage;
  const Ref<SceneObject> place = create("place");
  place->add<Canvas>();
  struct Case {
    const char *name, *ground;
    bool byHand, keeps;
  };
  for (const auto& [name, ground, byHand, keeps] :
       {Case{"award", "dim", false, true}, {"question", "dim", true, false}, {"banner", "cloth", false, false}}) {
    CAPTURE(name);
    const Ref<UIView> view = panel(name, place);
    create(ground, &view->object());
    UIViewManager::SetPanelState(view->object().name, ViewState::Show);
    stage.wait(.5);
    if (byHand) screen.lastAct = loop.realTime;
    UIViewManager::SetPanelState(view->object().name, ViewState::Hide);
    stage.wait(.2);
    CHECK(UIViewNoTouch::isOn() == keeps);
    stage.wait(.2);
    CHECK_FALSE(UIViewNoTouch::isOn());
  }
}

// Presses each button of the view that can be pressed.
void pressAll(const Ref<SceneObject>& view) {
  for (const Ref<Button>& button : view->allBelow<Button>(false)) {
    if (!view) return;  // the view has closed itself
    const Vec2 middle = button ? button->at.middle() : Vec2();
    if (!button || !button->reallyShown() || !screen.hit(middle) || !screen.hit(middle)->object().below(button->object())) continue;
    screen.down(middle);
    screen.up(middle);
    loop.step(.02);
  }
}

bool isBuilt(const std::string& view) {
  return Type::find(as<std::string>(bundledData("ui/views/" + lower(view), view)["class"],
                                    as<std::string>(packagedData("views/" + view)["class"], view)));
}
// Views that need no server. Tours open the others.
const std::vector<std::string> commonViews = split("TipAwardNew,TipDialog,TipDialogTop,TipExplain,TipSeeAD,TipSeletNum,TipSimple");
std::vector<std::string> allViews() {
  std::vector<std::string> all;
  for (const auto& [name, about] : packagedData("views").members()) all.emplace_back(name);
  return all;
}

TEST_CASE_FIXTURE(Quiet, "a scene's views are known by name, and only its main panels are there from the start") {
  const auto scene = [](const char* names) {
    Json views = Json::list();
    for (const std::string& name : split(names))
      views.add({{"name", name}, {"active", name != "Hidden"}, {"components", {{"UIView", {{"isMainPanel", name == "Main"}}}}}});
    return Json{{"children", Json::list({Json{{"name", "roof"}, {"components", {{"Canvas", Json::members({})}}}, {"children", views}}})}};
  };
  scenes.loadNow("first", scene("Main,Notice"), false);
  UIViewManager::instance();
  loop.step(.02);
  loop.step(.02);
  CHECK(UIViewManager::HasPanelActiv("Main"));
  CHECK_FALSE(UIViewManager::HasPanelActiv("Notice"));
  scenes.loadNow("second", scene("Hidden"), true);
  CHECK(UIViewManager::FindPanel("Hidden"));
  scenes.loadNow("third", {}, false);
  loop.step(.02);
  CHECK_FALSE(UIViewManager::FindPanel("Hidden"));
}

TEST_CASE_FIXTURE(Quiet, "common views, and views that have only a name yet, open, take presses and close") {
  for (const std::string& name : allViews()) {
    if (isBuilt(name) && !std::ranges::count(commonViews, name)) continue;
    CAPTURE(name);
    open(name);
    const Ref<UIView> view = UIViewManager::FindPanel(name);
    CHECK(view);
    if (!view) continue;
    if (seen && (isBuilt(name) || name == "Bag" || name == "TipItem")) shot("view-" + name);
    pressAll(&view->object());
    close(name);
    CHECK(join(takeErrors(), "\n") == "");
  }
}

TEST_CASE_FIXTURE(Quiet, "no page shows English to a Chinese player") {
  addTerms("zh-CN", PackedContent::document("texts.zh_cn", "texts"));
  GlobalData::I()->currentLanguage(LanguageType::zh_CN);
  std::vector<std::string> names = allViews();
  std::erase_if(names, [](const std::string& name) { return !isBuilt(name); });
  CHECK(names.size() > 5);
  for (const std::string& name : names)
    eachCaption(*viewTemplate(name), {forever(), [&name](std::string& said) {
                                        const auto small = [](char a, char b) { return islower(uint8_t(a)) && islower(uint8_t(b)); };
                                        const bool english =
                                            std::ranges::adjacent_find(said, small) != said.end() && said.find('<') == said.npos;
                                        CHECK_MESSAGE(!english, name << " says \"" << said << "\"");
                                      }});
}

TEST_CASE_FIXTURE(Quiet, "views that are opened and closed a hundred times leave nothing behind") {
  std::vector<std::string> names{"MusterRoll", "MusterNumber", "Bag"};
  names.insert(names.end(), commonViews.begin(), commonViews.end());
  for (const std::string& name : names) {
    CAPTURE(name);
    int before = 0;
    for (int i = 0; i <= 100; ++i) {
      open(name);
      close(name);
      if (!i) before = objects();
    }
    CHECK(objects() == before);
  }
}

TEST_CASE_FIXTURE(Quiet, "the loading screen names the place in its picture") {
  const Ref<SceneObject> canvas = create("canvas", nullptr, false);
  canvas->add<Canvas>();
  const Ref<LoadProgressUIv2> loading = canvas->add<LoadProgressUIv2>();
  loading->showIcon = put<Image>(*canvas->box, "picture");
  loading->txtIcon = put<Text>(*canvas->box, "place");
  for (const auto& [picture, place] : {std::pair("2", "Wallmarch"), {"3", "North Wall"}, {"7", ""}}) {
    loading->showIcon->picture = std::string("icon/loading/") + picture;
    loading->SetIconText();
    CHECK(loading->txtIcon->text == place);
  }
}

static void eachNode(const Json& json, const std::function<void(const std::string& name, const Json& says)>& visit) {
  for (const auto& [name, says] : json.members()) {
    visit(std::string(name), says);
    eachNode(says, visit);
  }
  for (size_t i = 0; json.isArray() && i < json.size(); ++i) eachNode(json[int(i)], visit);
}

TEST_CASE("rays mark a gain and never a price, and each symbol has one meaning") {
  useContent();
  std::map<std::string, std::string> signs, names;  // signs: the symbols of the town's buttons, by title; names: the titles, by symbol
  for (const Ref<Base_menu> way : TownMenu::rows.all()) {
    const auto [other, isNew] = names.emplace(way->symbol, way->title());
    CHECK_MESSAGE(isNew, way->title(), " wears the sign of ", other->second);
    signs[way->title()] = way->symbol;
  }
  int worn = 0;
  for (const std::string& file : listFiles("content/views", true)) {
    const Json view = parseYaml(readFile("content/views/" + file));
    eachNode(view, [&](const std::string& name, const Json& says) {
      const std::string caption = says["text"].text();
      const bool isAgain = name.ends_with("Again") || caption.ends_with(" again");  // "again" costs something, unless the button is plain
      const bool isPrice = caption == "Buy" || (isAgain && says["kind"] != "plain");
      CHECK_FALSE_MESSAGE((view["light"] == true && isPrice), file, ": rays around a price, ", name);
      if ((says["block"] != "seal" && says["block"] != "shield") || !signs.contains(caption)) return;
      ++worn;
      CHECK_MESSAGE(says["symbol"] == signs[caption], file, ": ", caption, " has another sign in the town");
    });
  }
  CHECK(worn > 5);
}
