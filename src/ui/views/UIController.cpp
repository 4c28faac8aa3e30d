#include "ui/views/UIController.h"

#include "engine/interface/blocks.h"
#include "engine/scene/loop.h"
#include "engine/sound/sound.h"
#include "framework/start.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/UIViewSwitcher.h"

DESCRIBE("UIController", UIController, void, canvasMain, canvasFront);
DESCRIBE("SoundCell", SoundCell, void, soundCellName);

void UIController::onCreate() {
  ++innum;
  instance = this;
}
void UIController::onDestroy() {
  if (--innum < 1) innum = 0, instance = nullptr;
}

void UIController::SetShowHide(bool isShow) {
  if (!instance) return;
  show(instance->canvasMain, isShow);
  show(instance->canvasFront, isShow);
}

Ref<SceneObject> UIController::canvas(const std::string& tag) {
  if (const Ref<SceneObject> there = loop.findTagged(tag); there && there->active()) return there;
  const Ref<SceneObject> made = create(tag);
  made->tag = tag;
  made->add<Canvas>()->order = tag == "CanvasFront"    ? 100
                               : tag == "CanvasTop"    ? 1000
                               : tag == "CanvasDialog" ? 1050
                               : tag == "CanvasAlert"  ? 1100
                                                       : 0;
  if (tag == "CanvasTop" || tag == "CanvasAlert") keep(made);
  return made;
}

bool UIController::CheckGuiRaycastObjects(std::string_view excludeTag) {
  const Ref<Box> hit = screen.hit(screen.pointer());
  return hit && (excludeTag.empty() || hit->object().tag != excludeTag);
}
bool UIController::CheckGuiRaycastByObject(const Ref<SceneObject>& object) {
  if (!object || !object->active()) return true;
  const Ref<Box> hit = screen.hit(screen.pointer());
  return hit && hit->object().below(*object);
}

// --- sounds

std::string UISoundController::soundOf(std::string_view name) {
  const size_t last = name.rfind('_');
  return std::string(last == std::string_view::npos ? "C" : name.substr(last + 1));
}
void UISoundController::start() {
  static bool started = false;
  if (std::exchange(started, true)) return;
  onAnyClick.add(forever(), [](Ref<Box> button) {
    if (!sounds) return;
    const Ref<SoundCell> own = button->object().get<SoundCell>();
    const std::string name =
        own && !own->soundCellName.empty() ? own->soundCellName : soundOf(replaced(button->object().name, "(Clone)", ""));
    sounds->play(soundAbout(name) ? name : "C");
  });
  screen.onKey.add(forever(), [](std::string key) {
    if (key == "back" || key == "escape") backKey();
  });
}

Question<void()> backAtHome;
void backKey() {
  if (UIViewNoTouch::isOn()) return;
  const Ref<UIViewManager> manager = UIViewManager::safeInstance();
  Ref<UIView> top;
  int order = -1;
  if (manager)
    for (const Ref<UIView>& view : manager->managedViews) {
      if (!view || view->isBack || !view->object().active() || view->viewState != ViewState::Show || !view->clickBackFunc.evt.count())
        continue;
      const Ref<Canvas> canvas = view->object().getAbove<Canvas>();
      const int here = (canvas ? canvas->order : 0) * 1000 + view->object().index();
      if (here >= order) top = view, order = here;
    }
  if (top) top->clickBackFunc.evt();
  else if (UIViewLoader::busy()) return;  // what he has just tapped comes first
  else if (MainTopBtn::instance && !MainTopBtn::listView.empty()) MainTopBtn::instance->OnClickBack();
  else backAtHome();
}

// --- the blocker

static Ref<SceneObject> blocker;
void UIViewNoTouch::OnShow(const Ref<SceneObject>& parent) {
  if (!blocker) {
    if (!parent) return;
    blocker = create("UIViewNoTouch", parent);
    const Ref<Ground> ground = hang(blocker->add<Ground>(), hangFull());
    ground->tint = ground->tint2 = Colour(0, 0), ground->stops = true;
  } else if (parent && blocker->parent() != parent) blocker->setParent(parent);
  if (parent && !blocker->activeSelf()) blocker->setActive(true);
  if (parent) blocker->setIndex(int(parent->children().size()) - 1);
}
void UIViewNoTouch::OnHide() { show(blocker, false); }
bool UIViewNoTouch::isOn() { return blocker && blocker->active(); }
