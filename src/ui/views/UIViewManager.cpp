/*
 * Moves views between their states through a list of transitions. Requests such as SetPanelState,
 * show and TogglePanelState mostly just edit movingViews; MovePanels walks the list from its end
 * and hands the entries to process(), which raises the events, moves the view a step and finishes
 * with settle(). Views are found by their object's name, in this manager's managedViews and in the
 * static managedViewsStatic, which outlives it. Listeners can make new requests while a transition
 * is handled, so loops that raise events work on a copy or check the list's size again.
 */
#include "ui/views/UIViewManager.h"

#include <algorithm>

#include "engine/interface/screen.h"
#include "engine/motion/animator.h"
#include "engine/scene/loop.h"
#include "engine/scene/scenes.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/asking.h"

DESCRIBE("UIViewManager", UIViewManager, void, useFixedDeltaTime, showMainPanelInstantOnSceneLoad);

static Ref<UIViewManager> remembered;

Ref<UIViewManager> UIViewManager::safeInstance() { return remembered; }
Ref<UIViewManager> UIViewManager::instance() {
  // A manager that is already in the scene is preferred, even if its onCreate hasn't run yet. A
  // new one is remembered by its own onCreate, not here.
  if (!remembered) remembered = loop.findAny<UIViewManager>();
  if (!remembered) create("UIViewManager")->add<UIViewManager>();
  return remembered;
}
void UIViewManager::onCreate() {
  // A second manager removes itself and leaves the first in charge. The comparison is needed
  // because instance() may have remembered this very object before its onCreate.
  if (remembered && remembered != Ref<UIViewManager>(this)) return destroy(Ref<SceneObject>(&object()));
  remembered = this;
  UISoundController::start();
  scenes.onLoaded.add(this, &UIViewManager::SearchViews);
  // Must come before ShowMainView, which goes through the list that this fills.
  SearchViews();
  ShowMainView();
}
void UIViewManager::onDestroy() {
  // A surplus manager that is being destroyed mustn't make the others forget the real one.
  if (remembered == Ref<UIViewManager>(this)) remembered = nullptr;
}

// --- the list of views

static void enroll(std::vector<Ref<UIView>>& list, const std::vector<Ref<UIView>>& views) {
  // Drops the views that are gone, then adds the new ones. Names are unique in a list: if a second
  // view has the same object name, the first stays and the second is left out.
  std::erase(list, nullptr);
  for (const Ref<UIView>& view : views)
    if (std::ranges::find(list, view->object().name, [](const Ref<UIView>& each) { return each->object().name; }) == list.end())
      list.push_back(view);
}
void UIViewManager::AddAllViews(const std::vector<Ref<UIView>>& views) {
  enroll(managedViews, views);
  enroll(managedViewsStatic, views);
}

static Ref<UIView> named(std::vector<Ref<UIView>>& list, std::string_view name) {
  std::erase(list, nullptr);
  for (const Ref<UIView>& view : list)
    if (view->object().name == name) return view;
  return nullptr;
}
// Looks in the manager's own list first. A view found only in the static list is adopted into the
// own list, so the next search finds it there.
Ref<UIView> UIViewManager::FindPanel(std::string_view name) {
  const Ref<UIViewManager> self = instance();
  if (const Ref<UIView> here = named(self->managedViews, name)) return here;
  const Ref<UIView> kept = named(managedViewsStatic, name);
  if (kept) self->managedViews.push_back(kept);
  return kept;
}
bool UIViewManager::HasPanelActiv(std::string_view name) {
  const Ref<UIView> view = FindPanel(name);
  return view && view->object().active();
}

// Hides all views below the object, including those that the lists left out because of a name they
// already had. No events are raised.
std::vector<Ref<UIView>> UIViewManager::AddViews(const Ref<SceneObject>& object) {
  const std::vector<Ref<UIView>> views = object->allBelow<UIView>();
  AddAllViews(views);
  for (const Ref<UIView>& view : views) view->DirectHide();
  return views;
}
void UIViewManager::RemoveViews(const SceneObject& object) {
  std::erase_if(managedViews, [&](const Ref<UIView>& view) { return !view || view->object().below(object); });
  std::erase_if(managedViewsStatic, [](const Ref<UIView>& view) { return !view || view->object().parent(); });
}

void UIViewManager::SearchViews() {
  for (const Ref<Canvas>& canvas : loop.findAll<Canvas>()) AddAllViews(canvas->object().allBelow<UIView>());
}
void UIViewManager::ShowMainView() {
  for (const Ref<UIView>& view : managedViews) view->DirectHide();
  bool first = true;
  // `additional` keeps the main panels from hiding each other. Only the first of them is queued
  // behind other transitions.
  for (const Ref<UIView>& view : std::vector(managedViews))
    if (view->isMainPanel)
      SetPanelState(view, ViewState::Show,
                    {.additional = true, .queued = std::exchange(first, false), .instant = showMainPanelInstantOnSceneLoad});
}

// --- requests

void UIViewManager::add(const Ref<UIView>& view, ViewState target, ViewMove how, int at) {
  const Ref<UIMovingView> entry = make<UIMovingView>();
  entry->panel = view;
  entry->targetState = target;
  entry->additional = how.additional;
  entry->queued = how.queued;
  // A duration of 0 must be instant, because process() divides by it.
  entry->instant = how.instant || view->m_duration <= 0;
  movingViews.insert(at < 0 ? movingViews.end() : movingViews.begin() + at, entry);
  if (target == ViewState::Hide && view->viewState == ViewState::Show) keepAway(*view);
}

// Asks for a state, whatever the view is doing now. It does nothing if the view is already there
// or on its way there. Hiding is always instant by this route; HidePanel leaves that to the
// caller.
void UIViewManager::SetPanelState(const Ref<UIView>& view, ViewState target, ViewMove how) {
  if (!view) return;
  for (const Ref<UIMovingView>& entry : std::vector(movingViews)) {
    if (entry->panel != view) continue;
    if (entry->targetState == target) return;
    // Goes on only if the view still counts as being in the wanted state while this entry leads it
    // away.
    if (view->viewState != target) continue;
    if (target == ViewState::Show) std::erase(movingViews, entry);  // wanted again before it is hidden: it stays
    else {
      // Closed while it opens: it finishes opening, and is then hidden.
      entry->instant = true;
      // The view is now in Show, so the code below adds a transition to Hide. An opening that has
      // already begun doesn't repeat its first events, because settle() looks at isAnimating.
      settle(entry);
    }
  }
  if (view->viewState == target) return;
  how.instant |= target == ViewState::Hide;
  add(view, target, how);
}
Ref<UIView> UIViewManager::SetPanelState(std::string_view name, ViewState target, ViewMove how) {
  const Ref<UIView> view = FindPanel(name);
  instance()->SetPanelState(view, target, how);
  return view;
}

// Returns the state that a transition leads to. A toggle leads back if the view is at its target.
static ViewState destination(const UIMovingView& entry) {
  // With target ToggleIn and toggleState ToggleOut, a view in ToggleIn goes to ToggleOut, and a
  // view in any other state goes to ToggleIn. Without `toggle` it is always the target.
  const ViewState now = entry.panel->viewState;
  return !entry.toggle || now != entry.targetState || now == entry.toggleState ? entry.targetState : entry.toggleState;
}

// Removes all transitions of a view except the oldest, and returns that.
Ref<UIMovingView> UIViewManager::keepOldest(const Ref<UIView>& view) {
  Ref<UIMovingView> kept;
  std::erase_if(movingViews, [&](const Ref<UIMovingView>& entry) {
    if (entry->panel != view) return false;
    // The first match is remembered and stays; each later one is removed.
    return kept ? true : (kept = entry, false);
  });
  return kept;
}

void UIViewManager::TogglePanelState(const Ref<UIView>& view, ViewState target, ViewState other, ViewMove how) {
  if (!view) return;
  if (const Ref<UIMovingView> kept = keepOldest(view)) {
    if (destination(*kept) == kept->targetState) return;  // it is still on its way there
    how.queued = true;
  }
  add(view, target, how);
  // add() has put the new entry at the end, so back() is that entry.
  movingViews.back()->toggle = true;
  movingViews.back()->toggleState = other;
}
Ref<UIView> UIViewManager::TogglePanelState(std::string_view name, ViewState target, ViewState other, ViewMove how) {
  const Ref<UIView> view = FindPanel(name);
  instance()->TogglePanelState(view, target, other, how);
  return view;
}

// Unlike SetPanelState, this doesn't cut a running transition short: one with the same target
// makes the request needless, and one with another target stays, with the new one queued.
void UIViewManager::show(const Ref<UIView>& view, ViewState target, ViewMove how, int at) {
  if (!view) return;
  if (const Ref<UIMovingView> kept = keepOldest(view)) {
    if (kept->targetState == target) return;
    how.queued = true;
  } else if (view->viewState == target) return;
  // keepOldest() may have shortened the list since the caller chose the position: with three
  // entries and position 3, removing one leaves 2 as the last valid place. A position of -1 passes
  // through and means the end.
  add(view, target, how, std::min(at, int(movingViews.size())));
}
void UIViewManager::ShowPanel(std::string_view name, ViewMove how) { show(FindPanel(name), ViewState::Show, how, -1); }
void UIViewManager::HidePanel(std::string_view name, ViewMove how, int insertpos) {
  show(FindPanel(name), ViewState::Hide, how, insertpos);
}

// Hides the views with the same parent as `except`, which therefore mustn't be null. Views
// elsewhere stay as they are.
void UIViewManager::HideAllPanels(const Ref<UIView>& except, ViewMove how, int insertpos) {
  how.additional = false;
  for (const Ref<UIView>& view : std::vector(managedViews))
    if (view && view != except && view->object().parent() == except->object().parent()) show(view, ViewState::Hide, how, insertpos);
}

// An empty name pauses everything. Only present entries are marked; a transition requested later
// runs.
void UIViewManager::Pause(std::string_view name) {
  for (const Ref<UIMovingView>& entry : movingViews)
    if (entry->panel && (name.empty() || entry->panel->object().name == name)) entry->pausing = true;
}
void UIViewManager::Continue() {
  for (const Ref<UIMovingView>& entry : movingViews) entry->pausing = false;
}

// --- place and look

static void stand(UIView& view, const ViewStateSettings& from, const ViewStateSettings& to, float part) {
  // Blends from one state's look to the other's, with `part` from 0 to 1. The depth z is never
  // changed.
  Pose& pose = view.object().local;
  const auto between = [&](float a, float b) { return a + (b - a) * part; };
  // Places that differ by .1 or less aren't blended, so such a view isn't moved on the way; at the
  // end it is still put exactly in place.
  if ((from.pos - to.pos).length() > .1f || part == 1)
    pose.position = {between(from.pos.x, to.pos.x), between(from.pos.y, to.pos.y), pose.position.z};
  pose.rotation = slerp(Quat::euler(from.rot), Quat::euler(to.rot), part);
  pose.scale = mix(from.scale, to.scale, part);
  if (from.alpha != to.alpha || part == 1) view.alpha() = between(from.alpha, to.alpha);
}
static void setTo(UIView& view, ViewState state) {
  // Switched off first, so that the jump to the hidden place and look isn't seen.
  if (state == ViewState::Hide) view.object().setActive(false);
  const ViewStateSettings& settings = view.stateTransform(state);
  stand(view, settings, settings, 1);
  view.viewState = state;
}

// Ends transitions without events. viewState changes only at the end of a transition, so each view
// returns to the state it was leaving. With a name, one entry is stopped; with an empty name, all
// are.
void UIViewManager::Stop(std::string_view name) {
  for (const Ref<UIMovingView>& entry : std::vector(movingViews)) {
    if (!entry->panel || (!name.empty() && entry->panel->object().name != name)) continue;
    setTo(*entry->panel, entry->panel->viewState);
    entry->panel->isMoving = false;
    entry->panel->time = 0;
    std::erase(movingViews, entry);
    if (!name.empty()) return;
  }
  if (name.empty()) movingViews.clear();
}

// --- each frame

void UIViewManager::MovePanels() {
  const bool untouchable = std::ranges::any_of(
      movingViews, [](const Ref<UIMovingView>& entry) { return !entry->pausing && entry->panel && entry->panel->isTweenNoTouch; });
  // Decided anew on each call, so the block ends by itself once nothing moves, the pause after a
  // popup is over and no view is loading.
  untouchable || loop.realTime < keptAwayUntil || UIViewLoader::blocksTaps() ? TipPort::ViewNoTouchShow() : TipPort::ViewNoTouchUnLock();
  bool busy = false;
  for (size_t i = movingViews.size(); i--;) {  // the newest first; queued ones wait for it
    // Listeners called by process() may have shortened the list.
    if (i >= movingViews.size()) continue;
    const Ref<UIMovingView> entry = movingViews[i];
    if (entry->pausing) continue;
    if (!entry->panel) {
      std::erase(movingViews, entry);
      continue;
    }
    // The first entry that isn't paused runs even if it is queued; after it, only those that
    // aren't queued run. If process() has changed the list, the rest waits for the next call.
    if (!(std::exchange(busy, true) && entry->queued) && process(entry)) return;
  }
}

// Asks the other views with the same parent to hide before this one opens. It returns true once
// per entry at most: it then sets `additional`, so the next call lets the entry go on.
bool UIViewManager::makeRoom(const Ref<UIMovingView>& entry, bool instant) {
  if (entry->targetState == ViewState::Hide || entry->additional) return false;
  HideAllPanels(entry->panel, {.queued = entry->queued, .instant = instant},
                int(std::ranges::find(movingViews, entry) - movingViews.begin()));
  return entry->additional = true;
}

// Takes the focus away from the view's text field first, so that what the player has typed counts.
static void tellLeaving(UIView& view) {
  if (view.viewState == ViewState::Show && screen.focus && screen.focus->object().below(view.object())) screen.setFocus(nullptr);
  view.stateTransform(view.viewState).callBeforeLeaveState();
}
static void tellEntering(const Ref<UIView>& view, ViewState state, Event<> ViewStateSettings::*moment) {
  // Old answers go before the listeners run, so that what these ask now is kept.
  if (moment == &ViewStateSettings::callBeforeEnterState) forgetAnswers(view);
  // Lives until the end of the function, so it covers the listeners' run. Only entering Show names
  // the view as the page.
  const Asking own{.page = Watch(state == ViewState::Show ? view.get() : nullptr)};
  (view->stateTransform(state).*moment)();
}

// Takes one step of a transition. True means that the list may have changed and MovePanels must
// stop for now; false means that the entry is still under way or waits.
bool UIViewManager::process(const Ref<UIMovingView>& entry) {
  const Ref<UIView> view = entry->panel;
  if (!entry->toggle && view->viewState == entry->targetState) {
    std::erase(movingViews, entry);
    return true;
  }
  const Ref<Animator> animator = view->object().get<Animator>();
  if (entry->instant || (!animator && view->HasFinishedAnimation())) {
    // An instant entry makes room in one call and settles in a later one. The others have made
    // room before they began to move.
    if (!(entry->instant && makeRoom(entry, true))) settle(entry);
    return true;
  }
  if (animator && entry->isAnimating) {
    // An animated view is finished when its animation has played through once; `time` and
    // m_duration don't count for it.
    if (animator->normalizedTime() <= 1) return false;
    settle(entry);
    return true;
  }
  if (animator && view->isMoving) return false;  // another transition moves it
  if (makeRoom(entry, false)) return true;

  const ViewState to = destination(*entry);
  // The opening events run once per entry, at its first step. The object is switched on before
  // them, so listeners find it active.
  if (!std::exchange(entry->isAnimating, true)) {
    view->object().setActive(true);
    tellLeaving(*view);
    tellEntering(view, to, &ViewStateSettings::callBeforeEnterState);
    if (to != entry->targetState) view->stateTransform(entry->targetState).callAfterLeaveState();
    if (animator) {
      view->SetState(to);
      view->isMoving = true;
    }
  }
  // The listeners above may have destroyed the view.
  if (animator || !entry->panel) return false;
  // With a duration of .3 and a curveTime of 1, `way` is .5 after .05 seconds and 1 after .1; the
  // view then rests at its goal until .3. The lower limit prevents a division by zero.
  const float way = std::min(1.f, view->time / view->m_duration * 3 / std::max(view->curveTime, .001f));
  stand(*view, view->stateTransform(view->viewState), view->stateTransform(to), std::clamp(easing(view->curve)(0, 1, way), 0.f, 1.f));
  // Added after the view is placed, so the first step shows it exactly where it starts.
  view->time += useFixedDeltaTime ? loop.fixedStep : loop.realDelta;
  return false;
}

// Blocks taps for a moment after a popup closes by itself: a tap meant for the popup mustn't press what was below it.
void UIViewManager::keepAway(const UIView& gone) {
  const bool isByHand = loop.realTime == screen.lastAct;  // a touch or a key is being handled
  // Only a view with a child "dim" counts as a popup here.
  if (isByHand || !gone.object().child("dim")) return;
  keptAwayUntil = loop.realTime + .3;
  // Blocks at once; MovePanels then keeps up the block until keptAwayUntil.
  TipPort::ViewNoTouchShow();
}

void UIViewManager::settle(const Ref<UIMovingView>& entry) {
  const Ref<UIView> view = entry->panel;
  // Both are read before setTo() changes viewState, on which destination() depends.
  const ViewState from = view->viewState, to = destination(*entry);
  // True if process() hasn't begun this entry, so the events of leaving and entering are still to
  // be raised here. For a view closed in the middle of its opening it is false, and they aren't
  // raised twice.
  const bool atOnce = entry->instant && !entry->isAnimating;
  view->object().setActive(true);
  if (atOnce) tellLeaving(*view);
  view->stateTransform(from).callAfterLeaveState();
  // Removed before the entering events, or a listener that asks for another state would find this
  // finished entry still in the list.
  std::erase(movingViews, entry);
  view->isMoving = false;
  view->time = 0;
  setTo(*view, to);
  // On this path viewState is already the new state when the listeners run; in a gradual
  // transition it is still the old one.
  if (atOnce) tellEntering(view, to, &ViewStateSettings::callBeforeEnterState);
  tellEntering(view, to, &ViewStateSettings::callAfterEnterState);
  if (const Ref<SceneObject>& selected = view->stateTransform(to).FirstSelected; selected && selected->box) screen.setFocus(selected->box);
}
