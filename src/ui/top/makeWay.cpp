#include "ui/top/makeWay.h"

#include <algorithm>
#include <set>

#include "engine/interface/screen.h"
#include "framework/start.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/shell.h"

namespace {
struct Aside {
  std::string page;  // the page that was opened from the popup
  Ref<UIView> popup;
};
}  // namespace
static std::vector<Aside> asides;
static std::set<int> pressedViews;  // the ids of views in which the player has pressed something

static const bool watchesFinger = [] {
  screen.onFinger.add(forever(), [](const Touch& touch) {
    const Ref<Box> at = touch.kind == Touch::up ? screen.hit(touch.at) : nullptr;
    if (const Ref<UIView> view = at ? at->object().getAbove<UIView>() : nullptr) pressedViews.insert(view->object().id());
  });
  return true;
}();

// Hides a popup and removes it from the view manager, so that neighbours don't close it, and another with its name can open.
static void setAside(const Ref<UIView>& popup) {
  pressedViews.erase(popup->object().id());
  UIViewManager::instance()->RemoveViews(popup->object());
  popup->object().setActive(false);
  barsFollow(popup->object().name, false, popup->isBack);
}
static void bringBack(const Ref<UIView>& popup) {
  const Ref<SceneObject> object = &popup->object();
  if (!object->parent() || UIViewManager::HasPanelActiv(object->name)) return destroy(object);
  object->setIndex(int(object->parent()->children().size()) - 1);
  UIViewManager::instance()->AddAllViews({popup});
  object->setActive(true);
  barsFollow(object->name, true, popup->isBack);
}

void makeWay(const UIView& page) {
  constexpr int questions = 1000;  // canvases from this order on are for loading, questions and urgent messages
  for (const Ref<UIView>& view : std::vector(UIViewManager::instance()->managedViews)) {
    if (!view || view.get() == &page || !view->object().active() || view->viewState != ViewState::Show) continue;
    if (view->object().below(page.object()) || page.object().below(view->object())) continue;
    const std::vector<int> at = drawingOrder(view->object());
    if (at < drawingOrder(page.object()) || at[0] >= questions) continue;
    if (view->isBack) CloseUI(view->name());
    else if (view->object().child("dim") && pressedViews.contains(view->object().id())) {
      setAside(view);
      asides.push_back({page.name(), view});
    }
  }
}

void showPopupsAgain(const std::vector<std::string>& history) {
  for (const Aside& one : std::exchange(asides, {}))
    if (std::ranges::count(history, one.page)) asides.push_back(one);
    else if (one.popup) bringBack(one.popup);
}

void destroyPopupsSetAside() {
  for (const Aside& one : std::exchange(asides, {}))
    if (one.popup) destroy(&one.popup->object());
  pressedViews.clear();
}
