/*
 * Holds the lines of one channel and the buttons beside its text field. SendMsg only queues a
 * line; onLate turns one queued line into a bubble each frame, which spreads a long history over
 * many frames. IsChoose shows or hides the list and reports the open channel to the window,
 * through which all sending goes. CreateChannel has to run first, because the other methods rely
 * on the window and the channel's name it stores.
 */
#include "features/chat/window/ChatList.h"

#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "engine/io/prefs.h"
#include "features/chat/ExpressionPanel.h"
#include "features/chat/Port_chat.h"
#include "features/chat/window/ChatAll.h"
#include "features/friends/SocialBLL.h"
#include "services/Singleton.h"
#include "ui/blocks/drafts.h"
#include "ui/blocks/needs.h"

namespace chat {

DESCRIBE("zelq.ui.chat.ChatList", ChatList, void, chat, TxtOnlineNum, bar, chatContent, nothing, expressionPanel, control, input,
         btnGuildDics, diceCD, OnClickSend, SendGuildDice, OnInputExpressionClick);

void ChatList::CreateChannel(const Ref<ChatAll>& window, std::string name) {
  chatAll = window;
  channel = std::move(name);
  input->hint = say("Chat/saySomething");
  keepLine();
  // A partner's channel is named by uid, so everything but the guild is checked under "private".
  needs("OnClickSend", this, [this](bool tell) { return chatAll->maySay(input->text, channel == "guild" ? "guild" : "private", tell); });
  show(control, channel != "world" && channel != "sys");
  show(btnGuildDics, channel == "guild");
  showChat(false);
  UpdateBar();
  curChatServerTime = prefs().get("curChatServerTime", 0);
  // The end of the pause comes from the saved settings, so closing and reopening the window does
  // not unlock the dice early.
  allowDice(Singleton::curServerTime() >= curChatServerTime);
}

void ChatList::keepLine() { keepsWords(input, "chat " + (channel == "guild" ? "guild " + text(loadedPlayer()->gid) : channel)); }

// A hidden list takes no room, but still receives lines.
void ChatList::showChat(bool on) {
  show(chat, on);
  object().box->wish.grow = on;
}

// --- lines

void ChatList::SendMsg(const ChatData& line) {
  if (pending.size() >= ChatConfig::ChatNum) pending.pop_front();  // newer lines would push the oldest out before the player could read it
  pending.push_back(line);
}

void ChatList::onLate() {
  if (pending.empty()) return;
  // The dot is lit only while another channel is open and the port still reports something new;
  // newMsg is null for lists without a dot.
  if (newMsg && chatAll->CurChannel() != channel && IsNew()) newMsg->news = true;
  SendMsg2(pending.front());
  pending.pop_front();
  // The flag is shared by all lists. Testing isChoose first keeps a hidden list from using it up.
  if (isChoose && std::exchange(chatAll->IsGotoBottom, false)) UpdateBar();
}

void ChatList::SendMsg2(const ChatData& line) {
  if (!IsShowMsg(line)) return;
  nextBubble(bubbleList, *chatContent, ChatConfig::ChatNum, *chatBubble)->CreateChatBubble(line);
  show(nothing, false);
}

void ChatList::Clear() {
  // Queued lines have to go too, or onLate would add them to the emptied list.
  pending.clear();
  for (const Ref<Balloon>& bubble : std::exchange(bubbleList, {})) destroy(&bubble->object());
  UpdateBar();
}

// Drops the older queued lines, turns the rest into bubbles at once and then removes bubbles from
// the front. With 20 queued and a count of 15, the first 5 go; if 2 of the others are not to be
// shown, 13 bubbles remain. A count above the queue's length keeps the whole queue, but bubbles
// from before it still go.
void ChatList::replaceWithLatest(size_t count) {
  pending.erase(pending.begin(), pending.end() - std::ptrdiff_t(std::min(count, pending.size())));
  const size_t all = size_t(std::ranges::count_if(pending, IsShowMsg));
  for (const ChatData& line : std::exchange(pending, {})) SendMsg2(line);
  for (; bubbleList.size() > all; bubbleList.pop_front()) destroy(&bubbleList.front()->object());
}

bool ChatList::IsNew() const { return (channel == "world" && chats()->HaveWorldNew) || (channel == "sys" && chats()->HaveSysNew); }

// Marks the channel as read, both in the port and on the tab's dot.
void ChatList::SetNew() {
  if (channel == "world") chats()->HaveWorldNew = false;
  if (channel == "sys") chats()->HaveSysNew = false;
  if (newMsg) newMsg->news = false;
}

void ChatList::IsChoose(bool value) {
  const bool barred = channel == "guild" && !loadedPlayer()->gid;
  // Stands before the early return, so the note for an empty page is brought up to date even when
  // the choice is unchanged.
  show(nothing, channel != "world" && bubbleList.empty() && pending.empty());
  if (value == std::exchange(isChoose, value)) return;
  setText(TxtOnlineNum, "");
  // Without a guild the page counts as chosen but its list stays hidden.
  showChat(isChoose && !barred);
  if (!isChoose) return;
  UpdateBar();
  chatAll->CurChannel(channel);
  SetNew();
  if (channel == "guild" && !barred) askWhoIsHere();
}

void ChatList::askWhoIsHere() {
  api(this, "Guild.onlineNum", {{"gid", loadedPlayer()->gid}}, [this](const Json& reply) {
    if (reply.has("num")) setText(TxtOnlineNum, say("Chat/membersHere", reply["num"].text()));
  });
}

// --- buttons

void ChatList::OnClickSend() {
  const Callback<> done = whenSent(input);
  if (channel == "guild") chatAll->OnClickSendGuild(input->text, done, false);
  else chatAll->OnClickSendPrivate(input->text, done);
}

void ChatList::SendGuildDice() {
  if (!isInteractable || Singleton::curServerTime() < curChatServerTime) return;
  // Runs only once the throw is accepted, so a refused one costs no pause. With diceCD at 3 and
  // server time 1000, the dice are locked until 1003; the window's check every second then unlocks
  // them.
  const auto thrown = [this] {
    allowDice(false);
    curChatServerTime = Singleton::curServerTime() + diceCD;
    prefs().set("curChatServerTime", curChatServerTime);
  };
  chatAll->OnClickSendGuild("1", {this, thrown}, true);
}

void ChatList::SetGuildDicsStatus() {
  if (!isInteractable && Singleton::curServerTime() >= curChatServerTime) allowDice(true);
}

void ChatList::allowDice(bool may) {
  isInteractable = may;
  Func::SetGrey(btnGuildDics, !may);
}

void ChatList::OnClickJoinGuild() {
  if (!OpenFunc::IsOpen("GuildTownUI", {}, true)) return;
  OpenUI("GuildTownUI");
  CloseUI("Chat");
}

void ChatList::OnInputExpressionClick() { ExpressionPanel::toggle(expressionPanel, input); }

void ChatList::deleteFriend() { socials()->DelFriend(channel, {this, &ChatList::removeChannel}); }

void ChatList::removeChannel() {
  destroy(&object());
  onRemoved(channel);
}

}  // namespace chat
