/*
 * Finds or makes the canvases, plays the sounds of clicks and decides what the back key closes.
 * For that, views, popups inside them and HearsBack pieces are compared by drawingOrder(), and
 * backKey() gives the press to the first taker in a fixed order. UIViewNoTouch lays one shared
 * invisible blocker over whichever parent asks for it.
 */
#include "ui/views/UIController.h"

#include <algorithm>

#include "assets/LoadProgressUI.h"
#include "engine/interface/blocks.h"
#include "engine/interface/choices.h"
#include "engine/scene/loop.h"
#include "engine/sound/sound.h"
#include "framework/start.h"
#include "ui/tips/small.h"
#include "ui/views/HearsBack.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/asking.h"
#include "ui/views/shell.h"

DESCRIBE("UIController", UIController, void, canvasMain, canvasFront);
DESCRIBE("SoundCell", SoundCell, void, soundCellName);

void UIController::onCreate() {
  ++innum;
  instance = this;
}
void UIController::onDestroy() {
  // Counted, because a new controller may be created before the old one is destroyed; the instance
  // is cleared with the last.
  if (--innum < 1) {
    innum = 0;
    instance = nullptr;
  }
}

void UIController::SetShowHide(bool isShow) {
  if (!instance) return;
  show(instance->canvasMain, isShow);
  show(instance->canvasFront, isShow);
}

Ref<SceneObject> UIController::canvas(const std::string& tag) {
  // An inactive canvas with this tag isn't reused: a new one is made.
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
  // A missing or inactive object counts as hit, so a caller can't take this for a tap beside it.
  if (!object || !object->active()) return true;
  const Ref<Box> hit = screen.hit(screen.pointer());
  return hit && hit->object().below(*object);
}

// --- sounds

std::string UISoundController::soundOf(std::string_view name) {
  // "btn_Close" gives "Close"; a name without an underscore gives "C", the common click.
  const size_t last = name.rfind('_');
  return std::string(last == std::string_view::npos ? "C" : name.substr(last + 1));
}
void UISoundController::start() {
  static bool started = false;
  // The handlers are added forever, so a second start would play each sound twice and go back
  // twice.
  if (std::exchange(started, true)) return;
  onAnyClick.add(forever(), [](Ref<Box> button) {
    if (!sounds) return;
    const Ref<SoundCell> own = button->object().get<SoundCell>();
    const std::string name =
        own && !own->soundCellName.empty() ? own->soundCellName : soundOf(replaced(button->object().name, "(Clone)", ""));
    // A name taken from a button needn't have a sound; then "C" is played.
    sounds->play(soundAbout(name) ? name : "C");
  });
  screen.onKey.add(forever(), [](std::string key) {
    if (key == "back" || key == "escape") backKey();
  });
}

// --- back

Question<void()> backWithNothingOpen;
Question<bool(Vec2)> lessonPointsAt;

// Gives the canvas order followed by the child indices from the root down, to be compared as
// lists. The third child of a root with index 0 and canvas order 1000 gives {1000, 0, 2}. Its own
// first child gives {1000, 0, 2, 0}, which is greater, as children are drawn over their parent. Of
// nested canvases the outermost one's order counts.
std::vector<int> drawingOrder(const SceneObject& object) {
  std::vector<int> place;
  int order = 0;
  for (const SceneObject* at = &object; at; at = at->parent().get()) {
    place.push_back(at->index());
    if (const Ref<Canvas> canvas = at->get<Canvas>()) order = canvas->order;
  }
  place.push_back(order);
  std::ranges::reverse(place);
  return place;
}

// Returns the darkened ground of a popup inside this view, if a click on it does something.
static Ref<TouchEvents> popupIn(const SceneObject& view) {
  // Backwards, since later children lie on top.
  for (size_t i = view.children().size(); i--;) {
    const SceneObject& child = *view.children()[i];
    // A nested view is passed over, so that its popup isn't taken for one of this view.
    if (!child.activeSelf() || child.get<UIView>()) continue;
    if (const Ref<SceneObject> dim = child.child("dim"))
      if (const Ref<TouchEvents> touches = dim->get<TouchEvents>(); touches && touches->onClick.count()) return touches;
    if (const Ref<TouchEvents> deeper = popupIn(child)) return deeper;
  }
  return nullptr;
}

Ref<UIView> topView() {
  Ref<UIView> top;
  std::vector<int> highest;
  const Ref<UIViewManager> manager = UIViewManager::safeInstance();
  if (!manager) return top;
  for (const Ref<UIView>& view : manager->managedViews) {
    if (!view || !view->object().active() || view->viewState != ViewState::Show) continue;
    // A view with no way to go back is passed over, and the key goes to one below it.
    if (!view->isBack && !view->clickBackFunc.evt.count() && !popupIn(view->object())) continue;
    if (std::vector<int> here = drawingOrder(view->object()); here > highest) {
      top = view;
      highest = std::move(here);
    }
  }
  return top;
}

static Ref<HearsBack> pieceOver(const Ref<UIView>& top) {
  const Ref<HearsBack> piece = HearsBack::top();
  return piece && (!top || drawingOrder(piece->object()) > drawingOrder(top->object())) ? piece : nullptr;
}
bool isUncoveredTopView(const Ref<UIView>& page) { return topView() == page && !popupIn(page->object()) && !pieceOver(page); }

// In a lesson the key works only if the lesson points at the middle of the page's back arrow, so
// it can't lead the player off the path.
static bool lessonWants(const Ref<UIView>& page) {
  const Ref<SceneObject> arrow = page ? page->object().child("bar/back") : nullptr;
  return arrow && arrow->box && lessonPointsAt(seenAt(*arrow->box).middle());
}

// The order matters: what lies on top or is still under way must take the key before the page
// does. A press closes one thing and returns.
void backKey() {
  // Noted before the checks, so a press that is then ignored still counts as an act of the player.
  screen.lastAct = loop.realTime;
  if ((UIViewNoTouch::isOn() && !UIViewLoader::blocksTaps()) || Tip_Block::isOn()) return;  // a view that still loads can be cancelled
  const Ref<UIView> top = topView();
  if (isTeach() && !lessonWants(top)) return;
  if (closeChoices()) return;
  if (UIViewLoader::giveUp() || giveUpPressed()) return;
  if (const Ref<HearsBack> piece = pieceOver(top)) return piece->close();
  if (!top) return LoadProgressUI::isShown() ? void() : backWithNothingOpen();  // nothing may open behind a loading screen
  // Clicks the darkened ground as a tap beside the popup would, so both ways of closing do the
  // same.
  if (const Ref<TouchEvents> ground = popupIn(top->object())) ground->onClick({Touch::click, {}, {}, {}});
  else if (top->isBack) top->OnClickBar();
  else top->clickBackFunc.evt();
}

// --- blocking taps

static Ref<SceneObject> blocker;
// Without a parent this changes nothing: no blocker is made, and an existing one stays where and
// as it is.
void UIViewNoTouch::OnShow(const Ref<SceneObject>& parent) {
  if (!blocker) {
    if (!parent) return;
    blocker = create("UIViewNoTouch", parent);
    const Ref<Ground> ground = hang(blocker->add<Ground>(), hangFull());
    ground->tint = ground->tint2 = Colour(0, 0);
    ground->stops = true;
  } else if (parent && blocker->parent() != parent) blocker->setParent(parent);
  if (parent && !blocker->activeSelf()) blocker->setActive(true);
  // Moved to the end, over its siblings, even if others were added since. The blocker is itself a
  // child here, so among 5 children its index becomes 4.
  if (parent) blocker->setIndex(int(parent->children().size()) - 1);
}
void UIViewNoTouch::OnHide() { show(blocker, false); }
// Asks active(), not activeSelf(), as a blocker under a hidden parent stops no taps.
bool UIViewNoTouch::isOn() { return blocker && blocker->active(); }
