#include "ui/views/LooksAnew.h"

#include <algorithm>

#include "data/player/UserPort.h"
#include "engine/draw/showing.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "net/SocketController.h"
#include "net/refusal.h"
#include "services/Language.h"
#include "services/newDay.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks/drafts.h"
#include "ui/lists/DataListController.h"
#include "ui/tips/TipPort.h"
#include "ui/tips/small.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/asking.h"
#include "ui/views/shell.h"

DESCRIBE("LooksAnew", LooksAnew, void);

namespace {
ListOwner* listOwner(const Ref<Component>& page) { return dynamic_cast<ListOwner*>(page.get()); }
bool isBusy() {
  return screen.touching() || isTeach() || isLoadFight() || Tip_Block::isOn() || UIViewNoTouch::isOn() || SocketServer::isWaiting() ||
         UIViewLoader::busy();
}
size_t wordsOn(const SceneObject& page) {
  return size_t(std::ranges::count_if(page.allBelow<Text>(false), [](const Ref<Text>& each) { return !each->text.empty(); }));
}
}  // namespace

// What the replies and the page's own beginning would set back.
struct LooksAnew::Left : Object {
  explicit Left(const SceneObject& page) {
    for (const Ref<Tabs>& each : page.allBelow<Tabs>(false)) tabs.push_back({each, each->chosen});
    for (const Ref<Scroll>& each : page.allBelow<Scroll>(false)) places.emplace_back(each, each->scroll);
    for (const Ref<InputField>& each : page.allBelow<InputField>(false))
      if (!areWordsKept(*each)) words.emplace_back(each, each->text);
    for (const Ref<Component>& each : page.allBelow<Component>(false))
      if (const ListOwner* list = listOwner(each); list && list->chosen >= 0) rows.push_back({each, list->chosen, list->itemCount()});
  }
  // A reply to the page's beginning may have drawn its first tab under the one that is chosen. Then that is pressed once more.
  bool isQuiet(bool owed) {
    constexpr double rest = .2;  // what a reply leads to may take its time
    const bool isAnswered = std::exchange(wasOwed, owed) && !owed;
    const bool moves = owed || restoreTabs(isAnswered && !std::exchange(wasAnswered, true));
    if (moves || isAnswered) movedAt = loop.realTime;
    return loop.realTime >= movedAt + rest;
  }
  // Many pages begin with their first tab without a word to its row. False: there was nothing to do.
  bool restoreTabs(bool hasBegun) {
    constexpr int patience = 3;  // a page that leaves the tab again and again has its reasons
    bool any = false;
    for (auto& [row, chosen, times] : tabs) {
      const Ref<Button> tab = row ? row->tab(chosen) : nullptr;
      if (!tab || !tab->object().active() || tab->locked || (row->chosen == chosen && !(hasBegun && chosen))) continue;
      // Some operations hang on the tab itself.
      if (times++ < patience) {
        tab->onClick();
        any = true;
      }
    }
    return any;
  }
  void forgetPlaces() { places.clear(), rows.clear(), words.clear(); }
  void noteTabs() {
    for (Chosen& each : tabs)
      if (each.row) each.tab = each.row->chosen;
  }
  void restoreRows() const {  // of lists that are no longer and no shorter
    for (const auto& [owner, chosen, count] : rows)
      if (ListOwner* list = listOwner(owner); list && list->itemCount() == count && list->chosen != chosen) list->choose(chosen);
  }
  void restorePlaces() const {
    for (const auto& [list, place] : places)
      if (list && list->object().active()) list->scroll = std::min(place, list->furthest());
  }
  void restoreWords(bool hasBegun) const {  // later he may have typed on
    for (const auto& [field, typed] : words)
      if (field && !typed.empty() && (hasBegun || screen.focus != Ref<Box>(field))) field->set(typed);
  }

 private:
  struct Chosen {
    Ref<Tabs> row;
    int tab, times = 0;
  };
  struct ChosenRow {
    Ref<Component> owner;
    int chosen, count;
  };
  std::vector<Chosen> tabs;
  std::vector<ChosenRow> rows;
  bool wasOwed = false, wasAnswered = false;
  double movedAt = loop.realTime;
  std::vector<std::pair<Ref<Scroll>, float>> places;
  std::vector<std::pair<Ref<InputField>, std::string>> words;
};

void LooksAnew::onCreate() {
  onNewDay.add(this, &LooksAnew::soon);
  UserPort::onRisen.add(this, [this] { isQuestion ? void() : soon(); });  // what a question offers holds
  screen.onFinger.add(this, &LooksAnew::follow);
}

// He goes on by himself. A reply to the page's beginning may still be on its way, and would lead him back from the tab that he presses.
void LooksAnew::follow(const Touch& touch) {
  wholeBy = 0;
  if (!left) return;
  if (!SocketServer::unanswered()) left = nullptr;
  else if (touch.kind != Touch::up) left->forgetPlaces();
  else after(0, [this] { left ? left->noteTabs() : void(); });  // once it is pressed
}

// Else he would see his list at its top for a moment, and a page that begins empty without what its reply brings back.
void LooksAnew::onLate() {
  constexpr double moment = .05;
  if (left) left->restorePlaces();
  if (loop.realTime < wholeBy && SocketServer::unanswered() && wordsOn(object()) < words)
    stillUntil = std::max(stillUntil, loop.realTime + moment);
}

void LooksAnew::soon() {
  if (isQuestion) return waiting(&LooksAnew::close) ? void() : after(0, &LooksAnew::close, Clock::real);
  if (!waiting(&LooksAnew::look)) after(.2, &LooksAnew::look, Clock::real);
}

void LooksAnew::look() {
  const Ref<UIView> page = object().getAbove<UIView>();
  if (!page || page->viewState != ViewState::Show) return;                    // it asks as it opens
  if (page->object().active() && !object().active()) return;                  // or as its tab is chosen
  const bool isOver = &object() != &page->object() && object().child("dim");  // a popup that is a piece of the page
  if (left) return soon();                                                    // else it would note how the first look has left the page
  if (!page->object().active() || !(isOver ? topView() == page : liesOpen(page)) || isBusy()) return soon();
  words = wordsOn(object());
  wholeBy = loop.realTime + 1;
  const Asking own{.page = page.get(), .unseen = true};
  if (const Callback<> own = then) return own();  // it may set another
  left = make<Left>(page->object());
  page->stateTransform(ViewState::Show).callBeforeEnterState();
  left->restoreTabs(true);
  left->restoreWords(true);
  after(0, &LooksAnew::settle, Clock::real);
}

// In each frame: else he would see the page's first tab for a moment, too.
void LooksAnew::settle() {
  if (!left) return;
  const Asking own{.page = pageOf(*this), .unseen = true};
  if (!left->isQuiet(isBusy() || SocketServer::unanswered())) return after(0, &LooksAnew::settle, Clock::real);
  left->restoreRows();
  left->restorePlaces();
  left->restoreWords(false);
  left = nullptr;
}

// Lessons and fights know no day, and neither does who hasn't come in yet.
void LooksAnew::close() {
  const Ref<UIView> popup = object().getAbove<UIView>();
  if (isTeach() || !mainThere() || !popup || popup->viewState == ViewState::Hide) return;
  if (!popup->object().active() || popup->viewState != ViewState::Show) return void(after(.2, &LooksAnew::close, Clock::real));
  if (closeQuestions()) tip()->ViewSys(say("Popups/newDay"));
}

bool closeQuestions() {
  const Ref<UIViewManager> manager = UIViewManager::safeInstance();
  bool any = false;
  for (const Ref<UIView>& view : manager ? std::vector(manager->managedViews) : std::vector<Ref<UIView>>()) {
    if (!view || !view->object().active() || view->viewState != ViewState::Show) continue;
    if (const Ref<LooksAnew> way = view->object().get<LooksAnew>(); way && way->isQuestion) {
      view->clickBackFunc.evt();
      any = true;
    }
  }
  return any;
}

void endsWithDay(Component& popup, bool does) { popup.object().getOrAdd<LooksAnew>()->isQuestion = does; }
void goesOn(Component& page) {
  page.object().getOrAdd<LooksAnew>()->then = {&page, [] {}};
}
// A piece that has no way of its own goes its page's.
void lookAnew(const Component& piece) {
  Ref<LooksAnew> way = piece.object().get<LooksAnew>();
  const Ref<UIView> page = piece.object().getAbove<UIView>();
  if (!way && page) way = page->object().get<LooksAnew>();
  if (way) way->soon();
}

// A push has its kind, or names the request that it asks for: "Homeland.init". What came while the line was gone nobody has told.
void lookAnewAt(Component& piece, std::string_view push) {
  SocketServer::handlers("local_connect").add(&piece, [&piece] { lookAnew(piece); });
  SocketServer::handlers("sig_boUser").add(&piece, [&piece, name = std::string(push)](const Json& told) {
    if (std::ranges::count(split(told["sigType"].text()), name) || told["api"] == name) lookAnew(piece);
  });
}
