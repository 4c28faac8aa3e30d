/*
 * Builds the main screen's entries from the rows of "base_menu" and keeps their dots and times
 * current. onCreate() sends each row through put(), which makes the button and notes it in dots or
 * timed if it needs care later. showDots() and SetCurStatus() then work on those two lists and
 * don't read the table again.
 */
#include "shell/TownMenu.h"

#include <algorithm>

#include "services/Language.h"
#include "shell/MainBtnAnimCtrl.h"
#include "shell/MainController.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/badges/RedNodeController.h"
#include "ui/func/Func.h"
#include "ui/lock/OpenFuncBtn.h"

DESCRIBE("base_menu", Base_menu, void, id, place, key, name, symbol, colour, func, view, call, red, quiet, module);
DESCRIBE("TownMenu", TownMenu, void, wall, seals, today, offers, realm, pages);

namespace {
// A less striking dot, for things to do that aren't news.
class Ember : public Badge {
 public:
  // The inner circle is set in 3 further than the outer one, which leaves a dark rim.
  void paint(Painter& to) override {
    paintSymbol(to, "plain-circle", at.in(3), theme::night, theme::night, false);
    paintSymbol(to, "plain-circle", at.in(6), theme::brassPale, theme::brass, false);
  }
};
DESCRIBE("Ember", Ember, Badge);
}  // namespace

// The row's own name wins. With neither a name nor a function the title is empty.
std::string Base_menu::title() const {
  const Ref<Base_openFunc> function = OpenFunc::GetBaseListTypeID(func);
  return name.empty() && function ? function->name2 : name;
}

void TownMenu::onCreate() {
  // Has to keep the order of places(): "today" is at index 2 here and there. An unknown place
  // gives index 5, and at() throws.
  const std::vector<std::string> names{"wall", "seal", "today", "offers", "realm"};
  for (const Ref<Base_menu> row : rows.all()) put(*row, places().at(size_t(std::ranges::find(names, row->place) - names.begin())));
  if (pages) pages->setNames({say("Town/today"), say("Town/offers"), say("Town/realm")});
  if (redV2()) redV2()->OnAfterUpdateNode.add(this, &TownMenu::showDots);
}

Ref<SceneObject> TownMenu::entry(std::string_view key) const {
  for (const Ref<SceneObject>& place : places())
    if (const Ref<SceneObject> found = place ? place->child("to" + std::string(key)) : nullptr) return found;
  return nullptr;
}

void TownMenu::put(const Base_menu& row, const Ref<SceneObject>& place) {
  // A place that isn't set just leaves out its entries.
  if (!place) return;
  const Ref<SceneObject> object = create("to" + row.key, place);
  const Ref<Base_openFunc> function = OpenFunc::GetBaseListTypeID(row.func);
  Ref<Button> button;
  if (row.place == "wall") {
    const Ref<Shield> shield = object->add<Shield>();
    shield->name = row.title();
    shield->symbol = row.symbol;
    shield->colour = row.colour;
    if (row.key == "March") {
      shield->scale = 1.3f;
      shield->wish.before = 18;
    }
    button = shield;
  } else {
    const Ref<Seal> seal = object->add<Seal>();
    seal->name = row.title();
    seal->symbol = row.symbol;
    // Starts hidden, until SetCurStatus() finds the module open. Only seals are timed; a shield's
    // module isn't read.
    if (!row.module.empty()) {
      timed.push_back({seal, row.module});
      object->setActive(false);
    }
    button = seal;
  }
  // The row's view comes before the function's. If both are empty, the operation is called without
  // an argument.
  const std::string view = row.view.empty() && function ? function->viewName : row.view,
                    call = row.call.empty() ? "OnClickOpenUI" : row.call;
  // Copies both strings, and looks up the main screen only at the tap.
  button->onClick.add(button.get(), [view, call] {
    const Any with(view);
    ::call(*MainController::instance, call, {&with, view.empty() ? size_t(0) : size_t(1)});
  });
  if (row.func) object->add<OpenFuncBtn>()->btnFuncType = row.func;
  // "Events" gets a dot without a path of its own, because showDots() works it out from the tabs
  // behind it.
  if (row.red.empty() && row.key != "Events") return;
  const Ref<Badge> dot = row.quiet ? ::put<Ember>(*button, "news") : ::put<Badge>(*button, "news");
  hang(dot, hangAt(1, 0, -2, row.place == "wall" ? -8 : -6));
  if (!row.red.empty()) dots.push_back({redDot(dot, row.red), row.func});
}

// Shows the red dots, but not on locked entries. "More" and its tabs have a dot if an entry behind them has one.
// The arrow has one if there is news on the seals that it has folded away.
void TownMenu::showDots() {
  for (const auto& [dot, function] : dots) {
    if (!dot) continue;
    dot->UpdateNew(!function || OpenFunc::IsOpen(function), false);
    dot->onEnable();
  }
  // From here on the entries' dots are read, so the loop above has to have updated them first.
  const Ref<SceneObject> events = entry("Events");
  if (!events || !pages) return;
  // An entry that is switched off, such as a seal whose module is closed, doesn't count even if
  // its dot is lit.
  const auto isLit = [](const Ref<SceneObject>& hidden) {
    const Ref<SceneObject> dot = hidden->child("news");
    return hidden->activeSelf() && dot && dot->get<Badge>()->news;
  };
  bool any = false;
  for (const auto& [tab, page] : {std::pair(0, today), {1, offers}, {2, realm}}) {
    const bool lit = page && std::ranges::any_of(page->children(), isLit);
    dotOn(*pages->tab(tab))->news = lit;
    any = any || lit;
  }
  dotOn(*events->box)->news = any;

  // Leaves out the quiet dots. isLit() comes first, since it makes sure that the child "news"
  // exists.
  const auto isNews = [isLit](const Ref<SceneObject>& seal) { return isLit(seal) && !seal->child("news")->get<Ember>(); };
  if (const Ref<MainBtnAnimCtrl> side = MainBtnAnimCtrl::instance)
    dotOn(*side->mainBtn)->news = !seals->activeSelf() && std::ranges::any_of(seals->children(), isNews);
}

// The dots come first, so a seal that appears or goes below counts for its tab only from the next
// showDots().
void TownMenu::SetCurStatus(const TipModules& modules) {
  showDots();
  for (const auto& [seal, name] : timed) {
    if (!seal) continue;
    const auto found = modules.find(name);
    const Ref<TimeModelDataResult> now = found == modules.end() ? nullptr : found->second;
    // A module that is missing from the list hides its seal, just like one that has ended.
    const bool there = now && now->show && now->curTimeLeast >= 0;
    if (seal->object().activeSelf() != there) seal->object().setActive(there);
    if (there)
      seal->time =
          now->content.empty() ? Func::dateFormat("d/h/m/s", std::max<int64_t>(0, now->curTimeLeast - now->timeSee)) : now->content;
  }
}
