/*
 * Runs a banner that shows one chat line at a time, scrolls through its rows and then hides. Open
 * creates the single instance and connects it to world lines, horn lines and the main screen's
 * showing and hiding. Each accepted line restarts the banner in `begin`, whose timers lead to
 * nextRow; that moves the target position, and onUpdate glides towards it. While a horn line runs,
 * isHorn keeps world lines out.
 */
#include "features/chat/town/ChatWorldScroll.h"

#include "data/OpenFunc.h"
#include "engine/scene/loop.h"
#include "features/chat/Port_chat.h"
#include "features/chat/bubbles.h"
#include "features/chat/wording.h"
#include "features/town/hud/notes.h"
#include "shell/HudPlace.h"
#include "shell/MainController.h"
#include "ui/views/UIController.h"
#include "ui/views/templates.h"

namespace chat {

DESCRIBE("zelq.ui.chat.ChatWorldScroll", ChatWorldScroll, void, sign, txtName, txtContent, rectContent, scrollTime, scrollNum, isHorn);

static const WithMain bannerComes{WithMain::there, ChatWorldScroll::Open};

void ChatWorldScroll::Open() {
  if (instance || !chats()) return;
  instance = putPart<ChatWorldScroll>(UIController::canvas("CanvasMain"));
  instance->object().box->blocksTouches = false;
  show(instance, false);
  // The event reports later changes only, so the present state has to be read once here.
  instance->isHide = !town::NoteUIController::isShown;
  chats()->onReceivedWorld.add(instance.get(), &ChatWorldScroll::OnReceivedWorld);
  chats()->onReceivedHorn.add(instance.get(), &ChatWorldScroll::SetHorn);
  town::NoteUIController::onShowHide.add(instance.get(), &ChatWorldScroll::SetScrollShowHide);
}

bool ChatWorldScroll::mayShow() const { return !isHide && OpenFunc::IsOpen(BtnFuncCellType::l聊天); }

void ChatWorldScroll::OnReceivedWorld(const ChatData& line) {
  // A world line replaces a running world line, but not a horn. SetHorn has no such check, so a
  // new horn takes over from either.
  if (mayShow() && !isHorn && !line.isOld) begin(line);
}

void ChatWorldScroll::SetHorn(const ChatData& line) {
  if (mayShow()) {
    isHorn = true;
    begin(line);
  }
}

void ChatWorldScroll::SetScrollShowHide(bool isShow) {
  isHide = !isShow;
  // On return the banner reappears only if it has rows left to scroll.
  if (!isShow || scrollNum > 0) object().setActive(isShow);
}

// Starts the banner. A line sent with a horn shows above the open windows, any other on the main screen.
void ChatWorldScroll::begin(const ChatData& line) {
  object().setActive(true);
  const HudPlace& place = *hudPlace("WorldChat");
  object().setParent(isHorn ? UIController::canvas("CanvasMain") : Ref<SceneObject>(&place.object()));
  const Hang& here = place.wish.hang;
  hang(Ref<Box>(object().box), hangAt(0, 0, screen.side + here.left, here.top), place.wish.w)->wish.hung = isHorn;
  object().setIndex(int(object().parent()->children().size()) - 1);
  if (!room) room = put<Box>(place, "room");
  show(room, isHorn);
  sign->symbol = isHorn ? "hunting-horn" : "chat-bubble";
  setName(txtName, Sender::parse(line.name).plainName + ":");
  setSaid(txtContent, isHorn ? "<color=#ffff3a>" + drawnMessage(line.msg) + "</color>" : drawnMessage(line.msg));
  rectContent->scroll = positionY = 0;
  scrollNum = 0;
  // Timers of the previous line must go before new ones start, or they would scroll or hide this
  // line too early.
  cancelAll();
  after(.1, [this] {  // by then the text is laid out
    // The first row is already visible and isn't counted: a text three rows high gives 2, a single
    // row 0.
    scrollNum = std::max(0, toInt(txtContent->at.h / txtContent->look.line + .5f) - 1);
    after(scrollTime, &ChatWorldScroll::nextRow);
  });
}

// With 2 rows left, the calls scroll, scroll and then hide, each after another scrollTime.
// Clearing isHorn at the end lets world lines in again.
void ChatWorldScroll::nextRow() {
  if (scrollNum < 1) {
    isHorn = false;
    show(room, false);
    return object().setActive(false);
  }
  --scrollNum;
  positionY += txtContent->look.line;
  after(scrollTime, &ChatWorldScroll::nextRow);
}

void ChatWorldScroll::onUpdate() {
  const float left = positionY - rectContent->scroll;
  // The step is a share of what is left, so the movement slows down: with 20 to go and a delta of
  // 0.05, it is 2. Closer than 1, it jumps to the target, which it would otherwise only approach.
  if (left != 0) rectContent->scrollTo(std::abs(left) < 1 ? positionY : rectContent->scroll + left * loop.delta * 2);
}

}  // namespace chat
