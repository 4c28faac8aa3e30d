/*
 * Runs a chat box with a column of lines for each tab. SendMsg only queues a line; onLate takes
 * one from the queue per frame and has SendMsg2 add it to its column and mark the tab if another
 * is open. The fade hangs on a timer that scrolling, dragging, changing tabs and a focused text
 * field set back to 0. The player's words leave through onSend and aren't drawn here: the owner
 * has to hand them back through SendMsg.
 */
#include "features/chat/box/MsgSender.h"

#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "features/chat/ExpressionPanel.h"
#include "features/chat/bubbles.h"
#include "features/chat/wording.h"
#include "ui/blocks/drafts.h"

namespace chat {

DESCRIBE("zelq.ui.chat.ChatNameHandler", ChatNameHandler, void, label, OnClick);
DESCRIBE("MsgPanel", MsgPanel, void, nameButton, words);
DESCRIBE("zelq.ui.chat.ChannelController", ChannelController, void, scrollView, contentSize);
DESCRIBE("MsgSender", MsgSender, void, frame, channelTabs, channels, inputRow, ResizeAreaHorizontal, ResizeAreaVertical, inputField,
         expressionPanel, selfName, wordOfReplace, wordList, useChannel, useWordShield, canDisappear, touchWhenDisappear,
         horizontalResizable, verticalResizable, disappearTime, minAlpha, senderMinWidth, senderMaxWidth, senderMinHeight, senderMaxHeight,
         inputMaxLength, msgMaxCount, OnSendClick, OnChannel, OnInputExpressionClick, OnClickSendWorld);

// --- lines

void ChatNameHandler::OnClick() { openMenuOf(uid, &object()); }

void MsgPanel::show(const BoxLine& line) {
  const Sender sender = Sender::parse(line.name);
  ::show(nameButton, line.type != MsgType::SysMsg);
  nameButton->uid = sender.uid;
  // With the time 10:05 and the name Ann, the label reads "[10:05] Ann: ". Without a time, the
  // brackets go too.
  setName(nameButton->label, (sender.time.empty() ? "" : "[" + sender.time + "] ") + sender.name + ": ");
  nameButton->label->look.colour = line.senderColor;
  setSaid(words, drawnMessage(replaced(line.msg, "\n", "")));
  words->look.colour = line.msgColor;
}

void ChannelController::onCreate() {
  scrollView->onScroll.add(this, [this] { object().getAbove<MsgSender>()->ActivateMsgSender(); });
  followNewest(scrollView);
}

// --- the chat box

void MsgSender::onCreate() {
  keepsWords(inputField, "box");
  // The badges must be in place before OnChannel at the end of this method, which clears the first
  // one.
  for (size_t id = 0; id < channels.size(); ++id) channels[id]->blinkIcon = dotOn(*channelTabs->tab(int(id)));
  show(channelTabs, useChannel);
  ResizeAreaHorizontal->add<TouchEvents>()->onDrag.add(this, [this](const Touch& touch) { resize({touch.by.x, 0}); });
  // The sign is turned: a drag with a y of -10 makes the box 10 higher.
  ResizeAreaVertical->add<TouchEvents>()->onDrag.add(this, [this](const Touch& touch) { resize({0, -touch.by.y}); });
  for (const Ref<SceneObject>& handle : {ResizeAreaHorizontal, ResizeAreaVertical}) handle->get<Image>()->stops = true;
  OnChannel(0);
}

void MsgSender::OnChannel(int id) {
  constexpr int heraldsTab = 2;
  channelIdNow = id;
  for (size_t each = 0; each < channels.size(); ++each) show(channels[each], int(each) == id);
  channels[size_t(id)]->blinkIcon->news = false;
  setInput(id != heraldsTab);
  ActivateMsgSender();
}

void MsgSender::resize(Vec2 by) {
  ActivateMsgSender();
  Wish& size = frame->wish;
  // A width of 590 dragged by 20 stops at the default maximum of 600.
  if (horizontalResizable && by.x != 0) size.w = std::clamp(size.w + by.x, senderMinWidth, senderMaxWidth);
  if (verticalResizable && by.y != 0) size.h = std::clamp(size.h + by.y, senderMinHeight, senderMaxHeight);
}

void MsgSender::onLate() {
  inputField->limit = inputMaxLength;
  timer = screen.focus.get() == inputField.get() ? 0 : timer + loop.delta;
  // Each frame covers a share of the way that is left. At 0.02 seconds the share is 0.1, so 1
  // falls to 0.915 with the default minimum. The cap of 1 keeps a long frame from overshooting.
  // Any use brings the box back at once.
  frame->alpha = isDisappear() ? mix(frame->alpha, minAlpha, std::min(1.f, 5 * loop.delta)) : 1;
  frame->blocksTouches = !isDisappear() || touchWhenDisappear;
  if (pending.empty()) return;
  SendMsg2(pending.front());
  // The line leaves the queue only now, because SendMsg2 works on a reference to it.
  pending.pop_front();
}

void MsgSender::SendMsg2(const BoxLine& line) {
  const int id = std::max(line.channelId, 0);
  // Without tabs only the first column is in use, and lines for the others are dropped.
  if (!line.msg.empty() && (useChannel || id == 0)) {
    ChannelController& column = *channels.at(size_t(id));
    if (id != channelIdNow) column.notice();
    nextBubble(column.panels, *column.contentSize, size_t(std::max(msgMaxCount, 2)))->show(line);
  }
  if (line.type == MsgType::UserMsg) ToActivateField();
}

void MsgSender::OnSendClick() {
  constexpr int speakingLevel = 15;
  if (loadedPlayer()->lv < speakingLevel) return logInfo("团队达15级后才可发言");
  if (inputField->text.empty()) return logInfo("不能发送空信息");
  std::string words = inputField->text;
  for (const std::string& word : wordList)
    if (useWordShield && !word.empty()) words = replaced(std::move(words), word, wordOfReplace);
  // The text stays in the field, since the owner may yet have the line refused.
  onSend(words);
}

void MsgSender::OnInputExpressionClick() { ExpressionPanel::toggle(expressionPanel, inputField); }
void MsgSender::ToActivateField() { screen.setFocus(inputField); }

}  // namespace chat
