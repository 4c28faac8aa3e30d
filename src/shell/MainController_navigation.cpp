// Opens and closes screens by name: checks whether they may open, finds their layer, and closes what is in the way.
#include <algorithm>
#include <map>

#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "net/SocketServer.h"
#include "services/Language.h"
#include "shell/MainController.h"
#include "ui/FuncPort.h"
#include "ui/tips/TipPort.h"
#include "ui/top/MainTop.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/Loader.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/about.h"
#include "ui/views/templates.h"

// Only a name with a slash can give data here. "ExchangeTab/guild" gives an ExchangeOpenVO made
// from "guild", and "ActivityYY/103" the hub's data. Anything else gives an empty Any.
Any MainController::GetOpenData(const std::string& text) {
  const std::vector<std::string> parts = split(text, '/');
  if (parts.size() < 2) return {};
  if (parts[0] == "ExchangeTab") return Any(make<ExchangeOpenVO>(parts[1]));
  if (parts[0] != "ActivityYY" || parts[1] != "103") return {};
  const Ref<ActivitYYOpenData> hub = make<ActivitYYOpenData>();
  hub->activityOpenType = 103;
  return Any(hub);
}

// Not a mere check: when the answer is true, the player has also been shown a tip that says so. A
// gid below 1 counts as no guild.
static bool inNoGuild() {
  if (port<UserPort>()->GetUser()->gid >= 1) return false;
  tip()->ViewSys(say("Guild/inNone"));
  return true;
}

// Replaces names that stand for another screen. False: this call opens nothing; showGuild() opens the guild's pages later.
static bool rename(std::string& viewName, Opening& how, Layer& layer) {
  // While DigGems is there, the caller's parent is dropped, because navigate() prefers a given
  // parent to the layer's container.
  if (viewName == "RaidsV2" && UIViewManager::FindPanel("DigGems")) {
    how.parent = nullptr;
    layer = Layer::FrontTop;
  }
  // Has to come before the next line: once the name is "GuildFight", it would no longer match, and
  // a player without a guild would get past.
  if ((viewName == "GuildEnemyList" || viewName == "GuildFightPanelRoom") && inNoGuild()) return false;
  if (viewName == "GuildFightPanelRoom" && how.data.given()) viewName = "GuildFight";
  if (viewName == "DressUp") {
    viewName = "HeroUpgradeMainRole";
    how.data = MainRoleOpenVo::GetOpenList({MainRoleOpenType::DRESS_UP});
  }
  if (viewName == "GuildTownUI" || viewName == "GuildNotice") return showGuild(how.data);
  if (viewName.empty()) how.isShowLoading = false;
  return true;
}

// Data from the caller wins over data in the name. In that case the name isn't split either, so
// "ExchangeTab/guild" would be looked up whole, slash included. "ToMain" is no screen: it goes
// back to the city and counts as opened.
bool MainController::OpenUI(const std::string& name, Opening how) {
  std::string viewName = name;
  if (const std::vector<std::string> parts = split(name, '/'); !how.data.given() && !parts.empty()) {
    how.data = GetOpenData(name);
    viewName = parts[0];
  }
  if (viewName == "ToMain") {
    MainTopBtn::instance ? MainTopBtn::instance->onClickCity() : void();
    return true;
  }
  // Keeps this value if navigate() throws, so a caller gets true although the error was reported.
  // navigate() takes the name by value, so the report has the name from before rename().
  bool answer = true;
  try {
    answer = navigate(viewName, how);
  } catch (const std::exception& error) {
    if (viewName == "NpcTalkV2") return true;
    report("OpenUI");
    SocketServer::ReportErr(std::string(error.what()) + "   viewName:" + viewName);
  }
  return answer;
}

// Opens "More" again once the player is back in the town. It closes for a screen that is opened from it.
static void bringMoreBack() {
  const Ref<MainController> main = MainController::instance;
  // Asks again for as long as something loads, waits for the server, moves or lies on top. Once
  // all is quiet it shows the buttons, unless the player is being taught or weakFunction() is
  // anything but -1.
  if (UIViewLoader::busy() || SocketServer::isWaiting() || !UIViewManager::instance()->movingViews.empty() || topView())
    main->after(0, [] { bringMoreBack(); });
  else if (!isTeach() && weakFunction() == -1) main->showActivBtn(true);
}

// The order matters: refusals come first, then the layer is found by the name that was asked for,
// then rename() may change both, and only then is anything loaded.
bool MainController::navigate(std::string viewName, Opening& how) {
  // Both checks see the name before rename(). "DressUp" is looked up as "DressUp", not as
  // "HeroUpgradeMainRole".
  if (UIViewManager::HasPanelActiv(viewName) || !OpenFunc::IsOpen(viewName, how.data, true)) return false;
  if (instance && instance->hideActivBtn()) instance->after(0, [] { bringMoreBack(); });
  onOpening(viewName);
  static constexpr std::pair<const char*, Layer> layers[] = {
      {"middle", Layer::Middle}, {"top", Layer::Top}, {"front", Layer::Front}, {"frontTop", Layer::FrontTop}};
  Layer layer = Layer::Normal;
  // There is no break, so the last match in the table wins: a screen with both "middle" and
  // "front" goes to the front. Without a match it stays in the normal layer.
  for (const auto& [word, each] : layers)
    if (viewHas(viewName, "opens", word)) layer = each;
  // Can only switch isAdd on. A caller who asked for it keeps it, whatever the screen's own entry
  // says.
  how.isAdd |= viewHas(viewName, "opens", "beside");
  if (!rename(viewName, how, layer)) return false;

  const Ref<SceneObject> parent = how.parent ? how.parent : container(layer);
  TipPort::ViewNoTouchShow();
  FuncPort::OnBeforeOpenUI(viewName);
  // Screens listed in MainTopBtn get no clouds. This already compares the new name from rename().
  const bool comesBack = std::ranges::any_of(MainTopBtn::listView, [&](const Ref<TopVO>& entry) { return entry->viewName == viewName; });
  const bool clouds = instance && isShowCloud && !comesBack && viewHas(viewName, "opens", "clouds");
  const auto there = [clouds, then = how.callBack](const Ref<SceneObject>& view) {
    then(view);
    if (clouds) instance->SetCloudAnim(false);
  };
  // The clouds have two ways to go away: the screen is there, or its loading was given up. Without
  // the second they would stay over the town. The controller may be gone by then, hence the check.
  const Callback<> givenUp{forever(), [clouds] {
                             if (clouds && instance) instance->SetCloudAnim(false);
                           }};
  // Captures copies, since with clouds it is handed over as a callback and may run after
  // navigate() has returned and its locals are gone.
  const auto load = [viewName, how, parent, there, givenUp] {
    if (instance && parent && parent == instance->m_ContainerFrontTop)  // raises the layer above popups beside it
      parent->setIndex(int(parent->parent()->children().size()));
    UIViewSwitcher::LoadToState(viewName, ViewState::Show,
                                {.parent = parent,
                                 .data = how.data,
                                 .additional = how.isAdd,
                                 .loaded = {forever(), there},
                                 .isShowLoading = how.isShowLoading,
                                 .givenUp = givenUp});
    // A screen in the normal container clears the middle one. The views there are destroyed
    // outright and don't pass through ViewState::Hide. A caller's own parent leaves them alone.
    if (!instance || parent != instance->m_ContainerNormal || !instance->m_ContainerMiddle) return;
    for (const Ref<UIView>& view : instance->m_ContainerMiddle->allBelow<UIView>(false)) destroy(&view->object());
  };
  if (clouds) instance->SetCloudAnim(true, {instance.get(), load});
  else load();
  return true;
}

// Takes a plain screen name or JSON. {"name":"ExchangeTab","data":"Rank"} finds "ranking" in the
// table below and opens ExchangeTab with an ExchangeOpenVO made from it.
bool MainController::OpenUIJumpViewName(const std::string& jumpData, Opening how) {
  if (jumpData.find('{') == std::string::npos) return OpenUI(jumpData, how);
  // Logs the reason and gives false, so that a failing branch can log and return in one statement.
  const auto unread = [&](const std::string& why) { return logError("the jump " + jumpData + " can't be read" + why), false; };
  Json jump;
  try {
    jump = Json::parse(jumpData);
  } catch (const std::exception& error) {
    return unread(std::string(": ") + error.what());
  }
  const std::string name = jump["name"].text(), data = jump["data"].text();
  if (name.empty()) return false;
  if (!jump.has("data")) return OpenUI(name, how);
  if (name == "ExchangeTab") {
    static const std::map<std::string, const char*, std::less<>> tabs{
        {"Ladder", "ladder"}, {"Guild", "guild"}, {"Rank", "ranking"}, {"Hunt", "hunt"}};
    const auto tab = tabs.find(data);
    // The result is dropped on purpose of the flow below: an unknown shop is logged, but
    // ExchangeTab still opens, with empty data.
    if (tab == tabs.end()) unread(": there is no such shop");
    how.data = tab == tabs.end() ? Any() : Any(make<ExchangeOpenVO>(tab->second));
  } else if (name == "ActivityYY" || name == "ActivityYYNew") {
    int plan = 0;
    if (!read(jump["data"], plan)) return unread(": no plan has that number");
    how.data = plan;
    // If tellOpen() answers true for either name, the jump is done and OpenUI() isn't called.
    if (tellOpen("ActivityYY", how.data) || tellOpen("ActivityYYNew", how.data)) return true;
  } else if (name == "GuildTownUI" && data == "GuildScienceAddition") how = {.data = data, .isShowLoading = true};
  // For a name without a branch above, "data" is ignored and the caller's own options are used.
  return OpenUI(name, how);
}

// Clears three layers, but only after OpenUI() has said true. A refused jump leaves the popups as
// they were. The normal and the frontTop layer aren't touched.
void MainController::OpenUI_Jump(const std::string& viewName, const Opening& how) {
  if (!OpenUI(viewName, how) || !instance) return;
  for (const Layer layer : {Layer::Middle, Layer::Top, Layer::Front}) CloseCountainerByView(container(layer));
}

// Goes past everything that navigate() does: no check whether the screen is unlocked, no renaming,
// no layer, no clouds. Of the options only parent, data and isAdd count; a callback is not passed
// on.
void MainController::directOpen(const std::string& viewName, const Opening& how) {
  const Ref<SceneObject> parent = how.parent ? how.parent : UIController::canvas("CanvasMain");
  UIViewSwitcher::LoadToState(viewName, ViewState::Show, {.parent = parent, .data = how.data, .additional = how.isAdd});
}

// --- closing

void MainController::CloseUIToView(const std::string& viewName, bool isAdd, bool queued, bool instant) {
  // Closing a screen that isn't loaded does nothing, so callers needn't check first.
  if (UIViewManager::FindPanel(viewName))
    UIViewSwitcher::SetState(viewName, ViewState::Hide, {.additional = isAdd, .queued = queued, .instant = instant});
}

// Compares the object's name to spare "TipUp", but hides by the view's name. A null container is
// allowed.
void MainController::CloseCountainerByView(const Ref<SceneObject>& container) {
  if (!container) return;
  for (const Ref<UIView>& view : container->allBelow<UIView>(false))
    if (view && view->object().name != "TipUp") UIViewSwitcher::SetState(view->name(), ViewState::Hide);
}

// The special cases run before the screen is hidden, and also if it isn't open, since only
// CloseUIToView() checks that. The screen then closes at once, not queued.
void MainController::CloseUI(const std::string& viewName, bool isAdd) {
  if (viewName == "Chat") FuncPort::OnBeforeCloseUI();
  if (viewName == "SignDayPanel") remindOfClothes();
  if ((viewName == "ExchangeTab" || viewName == "TipMenu") && UIViewManager::FindPanel("GuildTownUI")) MainTop::SetMoneyTypeDic(16, true);
  CloseUIToView(viewName, isAdd, false, true);
}

// At the first login of a day, shows a popup with the clothes that expire within 24 hours.
void MainController::remindOfClothes() {
  const std::string names = FashionIsOutOfDate();
  if (names.empty() || plotIsDue() || isTeach() || !port<UserPort>()->GetUser()->firstLoginDay) return;
  const Ref<TipDialogVo> vo = make<TipDialogVo>();
  vo->title = say("Popups/notice");
  vo->content = say("Dress/hireEnds") + "\n<color=#FFEA00>" + names + "</color>";
  vo->enterBtnName = say("Dress/chooseOthers");
  vo->cancelBtnName = say("Dress/later");
  vo->isAnswer = true;
  // Opens the same page with the same data as rename() does for "DressUp".
  vo->onEnter = {forever(), [] { ::OpenUI("HeroUpgradeMainRole", {.data = MainRoleOpenVo::GetOpenList({MainRoleOpenType::DRESS_UP})}); }};
  tip()->ViewAnswerVO(vo);
}

Ref<SceneObject> MainController::containerOf(Layer layer) const {
  switch (layer) {
    case Layer::Normal: return m_ContainerNormal;
    case Layer::Middle: return m_ContainerMiddle;
    case Layer::Top: return m_ContainerTop;
    case Layer::FrontTop: return m_ContainerFrontTop;
    // The front layer has no container here, so callers have to cope with null.
    case Layer::Front: break;
  }
  return nullptr;
}

static const Answer answersScreens[]{
    {mainOpens, [](const std::string& viewName, const Opening& how) { return MainController::OpenUI(viewName, how); }},
    {mainCloses, [](const std::string& viewName, bool isAdd) { MainController::CloseUI(viewName, isAdd); }},
    {mainContainer, [](Layer layer) { return MainController::instance ? MainController::instance->containerOf(layer) : nullptr; }},
    {mainThere, [] { return bool(MainController::instance); }},
};
