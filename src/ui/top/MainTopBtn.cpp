/*
 * Keeps the history of pages and panels in listView, lowest first, and runs the title row's back,
 * help and town buttons from it. Entries come in through AddHistory, and RemoveViewHistory tidies
 * the list when a view closes. A tap on back goes from OnClickBack, past questions that may hold
 * it up, to `back`, which finds the page in front, and to `leave`, which closes it or reopens the
 * one below. When the title row is destroyed, the history moves to beforeFight; comesBackTo then
 * picks the part to keep, and the next AddHistory into an empty list restores it.
 */
#include "ui/top/MainTopBtn.h"

#include <algorithm>

#include "engine/io/prefs.h"
#include "engine/scene/messages.h"
#include "framework/DataPort.h"
#include "net/SocketServer.h"
#include "services/Singleton.h"
#include "ui/tips/TipPort.h"
#include "ui/top/makeWay.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/shell.h"

DESCRIBE("MainTopBtn", MainTopBtn, void, txtTitle, btnHelp, btnCity, btnCityManor, OnClickBack, OnClickBack_First, OnClickHelp,
         onClickCity);
DESCRIBE("MainBackView", MainBackView, void, clickBackFunc, keyDownCheck, keyDownHelp);

Question<bool(Callback<>)> beforeBack, beforeTown;
Question<bool()> manorGoesBack;
Question<bool(const Any&)> backIsTown;
Question<bool(Callback<>)> throughClouds([](Callback<> then) { return then(), true; });
Question<void()> townEnters, forgetTownPlace;

// An entry made from a name alone, as in AddHistory_First, is given no view and counts as not
// shown.
static bool isShown(const Ref<TopVO>& entry) { return entry->view && entry->view->active(); }
static auto named(std::string_view name) {
  return [name](const Ref<TopVO>& entry) { return entry->viewName == name; };
}
static std::string plain(const std::string& name) { return replaced(name, "(Clone)", ""); }

// The page that the player leaves by "back", and the one that opens again. `from` stays in the history until `to` is open.
static struct {
  Ref<TopVO> from, to;
} wayBack;
static std::string doneView;  // a page that has closed itself

// The history when the town was last destroyed, such as for a fight.
static std::vector<Ref<TopVO>> beforeFight;
static struct {
  std::string page;
  std::vector<Ref<TopVO>> below;
} comesBack;
static const AtReentry cameFromNowhere{[] { beforeFight.clear(), comesBack = {}; }};

// Returns whether `name` is the wanted page. Any of the guild's pages will do, as the player may have joined or left a guild.
static bool leadsTo(std::string_view wanted, std::string_view name) {
  const auto isGuild = [](std::string_view view) { return view == "GuildList" || view == "GuildNotice" || view == "GuildTownUI"; };
  return wanted == name || (isGuild(wanted) && isGuild(name));
}

// Opens a page again. The list of guilds opens by way of GuildNotice: that asks the server whether the player has a guild.
static void reopen(const Ref<TopVO>& entry) {
  OpenUI(entry->viewName == "GuildList" ? "GuildNotice" : entry->viewName, {.parent = entry->contParent, .data = entry->data});
}

void MainTopBtn::onCreate() {
  if (!instance) instance = this;
}
void MainTopBtn::onDestroy() {
  // comesBackTo has to be called after this: it reads the history saved here, and the reset below
  // would wipe its result.
  beforeFight = std::exchange(listView, {});
  comesBack = {};
  wayBack = {};
  doneView.clear();
  instance = nullptr;
}

// --- the title row

void MainTopBtn::show(const Ref<TopVO>& entry) {
  if (!instance) return;
  ::show(instance->btnHelp, entry && entry->help);
  if (entry && !entry->titleName.empty()) setText(instance->txtTitle, entry->titleName);
}
void MainTopBtn::showTop() {
  for (size_t i = listView.size(); i--;)
    if (isShown(listView[i])) return show(listView[i]);
}
void MainTopBtn::SetCityBtn() {
  if (!instance) return;
  if (!instance->waiting(&MainTopBtn::bringBack)) instance->after(0, &MainTopBtn::bringBack);
  ::show(instance->btnCity, listView.size() > 1);
  ::show(instance->btnCityManor, listView.size() > 1);
}
void MainTopBtn::SetHomeButton(bool visible) {
  if (instance) ::show(instance->btnCityManor, visible);
}

void MainTopBtn::setTitleName(std::string_view viewName, const std::string& title) {
  const auto found = std::ranges::find_if(listView, named(plain(std::string(viewName))));
  if (found == listView.end()) return;
  (*found)->titleName = title;
  show(*found);
}

std::string MainTopBtn::musicOf(std::string_view viewName, const std::string& own) {
  const auto found = std::ranges::find_if(listView, named(viewName));
  if (found == listView.end()) return own;
  // A silent page takes the music of the entry below and stores it, so that the next one up
  // inherits it too: if A has x and B and C have none, B gets x from A, then C from B. The lowest
  // entry has nothing to inherit.
  return (*found)->music = own.empty() && found != listView.begin() ? found[-1]->music : own;
}

// --- the history

void MainTopBtn::AddHistory(const Ref<TopVO>& entry) {
  if (!instance) return;
  entry->viewName = plain(entry->viewName);
  // The first page to enter an empty history uses up comesBack even if it is a different page, so
  // an old way back can't turn up later.
  if (listView.empty())
    if (const auto [page, below] = std::exchange(comesBack, {}); leadsTo(page, entry->viewName)) listView = below;
  if (entry->viewName == "GuildTownUI") Remove("GuildList");
  // The awaited page has opened: both old entries go, and it is added anew below. In [A, B, C],
  // going back from C to B leaves [A], then [A, B].
  if (wayBack.to && entry->isView && leadsTo(wayBack.to->viewName, entry->viewName)) {
    const auto [from, to] = std::exchange(wayBack, {});
    std::erase(listView, from);
    std::erase(listView, to);
    if (isShown(from) && from->contParent != entry->contParent) CloseUI(from->viewName);  // a page in another layer doesn't close by itself
  }
  // Keeps one entry per name: opening A in [A, B, C] gives [B, C, A].
  if (const auto old = std::ranges::find_if(listView, named(entry->viewName)); old != listView.end()) listView.erase(old);
  listView.push_back(entry);
  show(entry);
  SetCityBtn();
}

void MainTopBtn::AddHistory_Back(std::string viewName) {
  viewName = plain(viewName);
  if (!listView.empty()) {
    Ref<TopVO> entry = make<TopVO>();
    entry->viewName = viewName;
    if (const auto found = std::ranges::find_if(listView, named(viewName)); found != listView.end()) {
      entry = *found;
      listView.erase(found);
    }
    // Puts the page under the top one: X into [A, B] gives [A, X, B]. The erase above may have
    // emptied the list, and then there is no top to step over.
    listView.insert(listView.end() - (listView.empty() ? 0 : 1), entry);
  }
  SetCityBtn();
}

void MainTopBtn::AddHistory_First(const std::string& viewName) {
  Ref<TopVO> entry = make<TopVO>();
  entry->viewName = viewName;
  listView.insert(listView.begin(), entry);
  SetCityBtn();
}

void MainTopBtn::comesBackTo(const std::string& viewName) {
  const std::vector<Ref<TopVO>> way = std::exchange(beforeFight, {});
  const auto page = std::ranges::find_if(way, [&](const Ref<TopVO>& entry) {
    const bool isGuildsBoss = viewName == "GuildTownUI" && entry->viewName == "GuildEnemyList";  // its fights lead to the guild's page
    return isGuildsBoss || leadsTo(viewName, entry->viewName);
  });
  if (page == way.end()) return;
  // Keeps what lay below the page but not the page itself, as AddHistory adds that: for B in [A,
  // B, C] only [A] is kept. Panels are dropped next, since their entries stand for one scene
  // object, not for a page opened by name.
  comesBack = {viewName, {way.begin(), page}};
  std::erase_if(comesBack.below, [](const Ref<TopVO>& entry) { return !entry->isView; });
}

void MainTopBtn::Remove(std::string_view name) { std::erase_if(listView, named(name)); }
void MainTopBtn::AddVoToBackView(std::string_view viewName, const Any& data) {
  for (const Ref<TopVO>& entry : listView)
    if (entry->viewName == viewName) entry->data = data;
}

void MainTopBtn::RemoveViewHistory(MainTopBackVO vo) {
  if (!instance) return;
  vo.viewName = plain(vo.viewName);
  const auto own = named(vo.viewName);
  if (!listView.empty()) {
    if (std::ranges::none_of(listView, own)) return SetCityBtn();
    // True means that the list is already settled. Otherwise the closed view's entries go, except
    // pages to be saved, and the highest other page on show gets the title row.
    if (!OnClickBackAfter(vo.isClickBack)) {
      std::erase_if(listView, [&](const Ref<TopVO>& entry) { return own(entry) && (!vo.isSave || !entry->isView); });
      for (size_t i = listView.size(); i--;)
        if (!own(listView[i]) && isShown(listView[i])) {
          show(listView[i]);
          return SetCityBtn();
        }
    }
  }
  // Even a saved page isn't kept once it is the only one left.
  if (listView.size() == 1 && own(listView[0])) listView.clear();
  SetCityBtn();
}

// Opens the page below a view that was closed by the back button. True: there is no more to do.
bool MainTopBtn::OnClickBackAfter(bool isClickTopBack) {
  if (listView.empty()) return true;
  if (!listView.back()->isView || !isClickTopBack) return false;
  listView.pop_back();
  if (listView.empty()) return true;
  for (size_t i = listView.size(); i--;) {
    const Ref<TopVO> below = listView[i];
    if (!below->isView) continue;
    // The page below is still open, so the caller only has to show its title.
    if (const Ref<UIView> view = UIViewManager::FindPanel(below->viewName); view && view->object().activeSelf()) return false;
    reopen(below);
    return true;
  }
  return false;
}

void MainTopBtn::isDone(const std::string& viewName) {
  // An empty old name means that no goOn is waiting, so just one is scheduled; a later name
  // replaces the earlier one.
  if (instance && std::exchange(doneView, viewName).empty()) instance->after(0, &MainTopBtn::goOn);
}
// Once no view moves, shows the popups again that were set aside for pages that have closed.
void MainTopBtn::bringBack() {
  if (!UIViewManager::instance()->movingViews.empty()) return after(0, &MainTopBtn::bringBack);
  std::vector<std::string> names;
  for (const Ref<TopVO>& entry : listView) names.push_back(entry->viewName);
  showPopupsAgain(names);
}
void MainTopBtn::goOn() {
  const Ref<UIViewManager> views = UIViewManager::instance();
  // doneView stays set during the wait, which keeps isDone from scheduling a second goOn.
  if (!views->movingViews.empty() || UIViewLoader::busy() || SocketServer::isWaiting()) return after(0, &MainTopBtn::goOn);
  const std::string name = std::exchange(doneView, {});
  const auto stands = [](const Ref<UIView>& view) { return view && view->isBack && view->object().active(); };
  // An active page with isBack has already taken the place of the closed one, so nothing needs to
  // be reopened.
  if (listView.empty() || std::ranges::any_of(views->managedViews, stands)) return;
  Remove(name);
  listView.empty() ? home() : reopen(listView.back());
}

// --- buttons

void MainTopBtn::OnClickBack() {
  if (manorGoesBack()) return;
  const Callback<> then{this, &MainTopBtn::back};
  if (!beforeBack(then)) then();
}

void MainTopBtn::home() {
  if (!mainThere()) return;
  weakNext("Main");
  port<TipPort>()->StartLoginShowTip();
}

// Closes the only open screen. False: the screen's own operation closes it, and removes it from the history.
static bool closeLast(const Ref<TopVO>& entry, UIView& view) {
  ViewBackVO& settings = view.clickBackFunc;
  if (settings.evtBlack.templateCount()) settings.evtBlack();
  messages.send("MainBtnBack", entry->viewName);
  if (settings.evt.templateCount()) {
    settings.evt();
    return false;
  }
  CloseUI(entry->viewName);
  return true;
}

static void closeOver(const Ref<TopVO>& entry, UIView& view) {
  messages.send("MainBtnBack", entry->viewName);
  view.keyDownCheck();
  CloseUI(entry->viewName);
}

void MainTopBtn::leave(size_t at, UIView& view) {
  // Both entries are held by reference, as the calls below can change listView and make `at` point
  // elsewhere.
  const Ref<TopVO> entry = listView[at], below = at ? listView[at - 1] : nullptr;
  if (Singleton::isValue()) prefs().set("BackLiLian", entry->viewName + "," + text(Singleton::curServerTime()));
  if (below && isTeach()) return onClickCity();  // every lesson begins in the town
  if (below && !isShown(below)) {
    const bool isRefused = wayBack.from == entry && wayBack.to == below;  // the page below was tried before, and didn't open
    if (isRefused || backIsTown(entry->data)) return onClickCity();
    // Nothing is closed yet: AddHistory drops the old entry once the page below has opened, so if
    // that fails the player still has this page.
    wayBack = {entry, below};
    messages.send("MainBtnBack", below->viewName);
    reopen(below);
    return teachNext("MainTopBack");
  }
  // Over another page, keyDownCheck runs before the page closes. The last page goes through
  // closeLast, and if its own evt takes over, the history is left to that.
  const bool closed = below ? closeOver(entry, view), true : closeLast(entry, view);
  teachNext("MainTopBack");
  if (!closed) return;
  std::erase(listView, entry);
  showTop();
  if (listView.empty()) home();
}

void MainTopBtn::back() {
  weakNext("TopBack");
  if (listView.size() == 1 && (listView[0]->viewName == "Manor" || listView[0]->viewName.empty()) && isShown(listView[0])) townEnters();
  const Ref<UIView> page = topView();
  for (size_t i = listView.size(); i--;) {
    const Ref<TopVO> entry = listView[i];
    // While the top view has isBack, an entry takes the tap only if its object lies below that
    // view, so a page behind it isn't closed by mistake.
    if (!isShown(entry) || (page && page->isBack && !entry->view->below(page->object()))) continue;
    if (const Ref<UIView> view = entry->view->get<UIView>()) return leave(i, *view);
    // A panel isn't removed from the history here: its onDisable does that once it goes.
    if (const Ref<MainBackView> panel = entry->view->get<MainBackView>()) {
      messages.send("MainBtnBack", entry->view->name);
      panel->keyDownCheck();
      return teachNext("MainTopBack");
    }
  }
  if (page && page->isBack) page->keyDownCheck();  // it isn't in the history
  teachNext("MainTopBack");
}

void MainTopBtn::OnClickBack_First() {
  const Ref<TopVO> top = GetLastKey();
  if (!top) return;
  // These two leave by way of throughClouds, which by default runs the callback at once.
  if (top->viewName == "Manor" || top->viewName == "CityFight") throughClouds({this, &MainTopBtn::OnClickBack});
  else OnClickBack();
}

void MainTopBtn::OnClickHelp() {
  for (size_t i = listView.size(); i--;) {
    if (!isShown(listView[i])) continue;
    if (const Ref<UIView> view = listView[i]->view->get<UIView>()) return view->keyDownHelp();
    if (const Ref<MainBackView> panel = listView[i]->view->get<MainBackView>()) return panel->keyDownHelp();
  }
}

void MainTopBtn::onClickCity() {
  forgetTownPlace();
  const Callback<> then{this, &MainTopBtn::toTown};
  if (!beforeTown(then)) then();
}

void MainTopBtn::toTown() {
  if (listView.empty()) return;
  // Goes through a copy, as a destroyed panel calls RemoveViewHistory from onDisable, and that
  // changes listView.
  for (const Ref<TopVO>& entry : std::vector(listView)) {
    if (!entry->isView) {
      destroy(entry->view);
      continue;
    }
    const Ref<UIView> view = UIViewManager::FindPanel(entry->viewName);
    if (!view || !view->object().activeSelf()) continue;
    if (view->clickBackFunc.evt.templateCount()) view->clickBackFunc.evt();
    CloseUI(entry->viewName);
  }
  listView.clear();
  // A leftover way back would make AddHistory take a later opening of that page for a return.
  wayBack = {};
  destroyPopupsSetAside();
  teachNext("-1");
  home();
}

// --- panels

void MainBackView::onEnable() {
  // The object can be enabled again after a back tap, and would otherwise report its next closing
  // as one too.
  isClickTopBack = false;
  const Ref<TopVO> entry = make<TopVO>();
  entry->isView = false;
  entry->viewName = object().name;
  entry->view = &object();
  entry->contParent = object().parent();
  entry->titleName = clickBackFunc.TitleLanguage();
  entry->help = clickBackFunc.evtHelp.templateCount() > 0;
  MainTopBtn::AddHistory(entry);
}
// The entry goes although saving is asked for, since RemoveViewHistory saves only entries with
// isView.
void MainBackView::onDisable() { MainTopBtn::RemoveViewHistory({object().name, isClickTopBack, true}); }
void MainBackView::keyDownCheck() {
  // Set first, as destroying the panel leads to onDisable, which passes this on.
  isClickTopBack = true;
  if (clickBackFunc.evt.count()) clickBackFunc.evt();
  else destroy(Ref<SceneObject>(&object()));
}
