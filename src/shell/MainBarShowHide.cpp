/*
 * Decides from the open views which bars, chat seat and joystick the main screen shows. Views
 * report through the answers at the end; SetStatus records them in `open`, and updateUI works out
 * the whole state again from that map. Nothing is restored step by step, so views may close in any
 * order. The town itself is shown and hidden through showTown, and the keys open views of their
 * own.
 */
#include "shell/MainBarShowHide.h"

#include <algorithm>

#include "engine/core/answer.h"
#include "engine/interface/screen.h"
#include "shell/MainController.h"
#include "shell/TownMenu.h"
#include "ui/popups/TipGetNewItem.h"
#include "ui/touch/TouchControl.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/about.h"
#include "ui/views/templates.h"

DESCRIBE("MainBarShowHide", MainBarShowHide, void, bar_Main, bar_Top, bar_Floor, bar_Menu, topBtnsObj, chatMain, commonBg, onKeyDownF2,
         onKeyDownSpace, onKeyDownEsc);

Question<void(bool)> showTown;
Question<void(bool)> townJoystick;
Question<Any()> nearbyNpc;

void MainBarShowHide::onCreate() {
  instance = this;
  // updateUI moves the chat to another parent, so its first one is remembered here for the way
  // back.
  if (chatMain) chatHome = chatMain->parent();
  screen.onKey.add(this, [this](std::string key) {
    if (isTeach()) return;  // the tutorial can't point at anything in the views that these keys open
    if (key == "f2") onKeyDownF2();
    else if (key == "space") onKeyDownSpace();
  });
}

// --- open views. A page hides the main bar and the town. What else a view hides or keeps is in its file.

bool MainBarShowHide::anyOpen(const char* key, std::string_view word) const {
  return std::ranges::any_of(open, [&](const auto& view) { return viewHas(view.first, key, word); });
}
bool MainBarShowHide::anyPage() const {
  return std::ranges::any_of(open, [](const auto& view) { return view.second; });
}

void MainBarShowHide::SetStatus(const std::string& viewName, bool isAwake, bool isBack) {
  const Ref<MainBarShowHide> bars = instance;
  const Json& about = aboutView(fileOfView(viewName));
  if (!bars || !(isBack || about.has("hides") || about.has("keeps"))) return;  // it affects neither bars nor chat
  // The name is the key: a view reported twice has one entry, and closing it once removes that.
  if (isAwake) bars->open[viewName] = isBack;
  else bars->open.erase(viewName);
  // This only hides the town. It comes back through sceneFollows below, when no page is left.
  if (isBack && isAwake) showTown(false);
  bars->updateUI(viewName);
}

// --- visible parts

void MainBarShowHide::SetBarMainShowHide(bool isShow) {
  show(bar_Main, isShow);
  if (!isShow) TipGetNewItem::ClearData();
}

void MainBarShowHide::updateUI(std::string_view cause) {
  // A view that hides "bars" wins over a page. With a page alone, the top bar replaces the main
  // bar; with such a view as well, both are hidden.
  const bool page = anyPage(), covered = anyOpen("hides", "bars");
  SetBarMainShowHide(!page && !covered);
  // "keeps" beats "hides" for the top bar, even if the two words come from different views.
  TopBarShowHide(page && !covered && (!anyOpen("hides", "top") || anyOpen("keeps", "top")));
  show(bar_Floor, !anyOpen("hides", "floor"));
  show(bar_Menu, true);

  const Ref<MainController> main = MainController::instance;
  // Without a MainController, the chat stays where it is and the joystick isn't told anything.
  if (!main) return;
  const bool over = anyOpen("keeps", "chat") && !isTeach() && main->m_ContainerMiddle;
  // Changes the parent only if it differs, as updateUI runs for many views that don't affect the
  // chat.
  const auto seat = [](const Ref<SceneObject>& piece, const Ref<SceneObject>& in) {
    if (piece && piece->parent() != in) piece->setParent(in);
  };
  seat(chatMain, over ? main->m_ContainerMiddle->child("OnWall") : chatHome);
  // Without the test of `cause`, opening the chat would close it again at once.
  if (const Ref<UIView> chat = UIViewManager::FindPanel("Chat"); chat && chat->object().active() && cause != "Chat") {
    if (over) seat(&chat->object(), main->m_ContainerMiddle);
    else chat->Close();  // it would cover the new view
  }
  townJoystick(!page && !covered && !anyOpen("hides", "joystick"));
}

// A view lends its background to commonBg while it is shown. Afterwards the background returns to
// its old parent, or is destroyed if that is gone.
void MainBarShowHide::SetBgPosition(const std::string&, bool isShow, const Ref<SceneObject>& bg, const Ref<SceneObject>& oldParent) {
  if (!bg || !instance || !instance->commonBg) return;
  if (isShow) bg->setParent(instance->commonBg);
  else if (oldParent) bg->setParent(oldParent);
  else destroy(bg);
}

// --- keys

void MainBarShowHide::onKeyDownF2() {
  const Ref<MainController> main = MainController::instance;
  const Ref<SceneObject> heroes = main && main->menu ? main->menu->entry("Heroes") : nullptr;
  // The key presses the menu's own button, so it does nothing when that button is missing or can't
  // be pressed.
  if (const Ref<Button> button = heroes ? heroes->get<Button>() : nullptr; canPress(button)) button->click();
}
void MainBarShowHide::onKeyDownSpace() {
  // Does nothing without a person nearby, or while the talk is already open.
  if (const Any npc = nearbyNpc(); npc.given() && !UIViewManager::HasPanelActiv("NpcTalkV2")) OpenUI("NpcTalkV2", {.data = npc});
}
void MainBarShowHide::onKeyDownEsc() { OpenUI("Options"); }

static const Answer answersViews[]{
    {barsFollow, [](const std::string& viewName, bool open, bool isBack) { MainBarShowHide::SetStatus(viewName, open, isBack); }},
    {sceneFollows,
     [](const std::string&, bool, bool isBack) {
       // anyPage() reads the map that SetStatus fills, so barsFollow must be asked before this.
       if (isBack && MainBarShowHide::instance) showTown(!MainBarShowHide::instance->anyPage());
     }},
    {backWithNothingOpen,
     [] {
       const Ref<MainBarShowHide> bars = MainBarShowHide::instance;
       if (!bars || !bars->bar_Menu || !bars->bar_Menu->active()) return;
       // If hideActivBtn() returns true, that was the whole effect of going back; otherwise the
       // options open.
       if (!MainController::instance || !MainController::instance->hideActivBtn()) bars->onKeyDownEsc();
     }},
    {lendBackground, [](const std::string& viewName, bool show, const Ref<SceneObject>& bg,
                        const Ref<SceneObject>& view) { MainBarShowHide::SetBgPosition(viewName, show, bg, view); }},
};
