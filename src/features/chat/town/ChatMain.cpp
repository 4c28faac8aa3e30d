/*
 * Feeds the chat strip with lines from the four channels and lights the red dot for world lines.
 * Received lines go through SendMsg into `pending`, and onLate moves one at a time from there into
 * a bubble, so a burst appears step by step. After a block, and at the start, showKept discards
 * both queue and bubbles and rebuilds them from the kept lines. ChatRed listens to the world
 * channel on its own and limits how often its dot lights up.
 */
#include "features/chat/town/ChatMain.h"

#include "engine/draw/markup.h"
#include "features/chat/Port_chat.h"
#include "features/chat/window/ChatAll.h"
#include "features/chat/wording.h"
#include "features/friends/SocialBLL.h"
#include "framework/Util.h"
#include "services/Singleton.h"
#include "ui/screens.h"

namespace chat {

DESCRIBE("zelq.ui.chat.ChatMainBubble", ChatMainBubble, void, curText);
DESCRIBE("zelq.ui.chat.ChatMain", ChatMain, void, bar, chatContent, invitation, OnClickChat);
DESCRIBE("zelq.ui.chat.ChatRed", ChatRed, void, red, timeShowRed);

// Returns how many characters fit into this width. Those beyond ASCII count twice.
static int fitting(std::string_view words, int width) {
  int count = 0;
  // The last character may overshoot: a width of 3 admits two wide characters, as 1 is still left
  // after the first.
  for (size_t at = 0; at < words.size() && width > 0; ++count) width -= nextCharacter(words, at) < 128 ? 1 : 2;
  return count;
}

void ChatMainBubble::CreateChatBubble(const ChatData& line) {
  constexpr int room = 36, roomOfLink = 5;
  const bool leads = line.jump && line.type != ChatMsgType::MyMsg;
  const std::string name = say("Name/says", cut16(Sender::parse(line.name).name, 0, 14));
  const std::string words = CleanRichText(line.msg);
  // A name of length 10 on a line with a link leaves 36 - 10 - 5 = 21. However long the name is,
  // at least 6 remain for the words.
  int most = fitting(words, std::max(6, room - Func::GetLength(name) - leads * roomOfLink));
  // A slash among the last four characters means an unfinished code: "/001" is caught, while the
  // whole "/0012" has its slash five from the end. If `kept` is shorter than four, the start
  // position wraps to a huge number and nothing is found.
  if (const std::string kept = cut16(words, 0, most); most < len16(words) && kept.find('/', kept.size() - 4) != std::string::npos)
    most = len16(kept.substr(0, kept.rfind('/')));  // so that no code of an expression is cut in half
  setSaid(curText, asText(name) + drawnMessage(words, most) + (leads ? " <u>" + say("Chat/go") + "</u>" : ""));
  curText->look.colour = ofThePalette(ChatMain::GetTextColor(line.type));
}

// --- the chat strip

Colour ChatMain::GetTextColor(ChatMsgType type) {
  constexpr uint32_t worldBubble = 0xD2FFFF, guildBubble = 0x70FDEF, privateBubble = 0x00FFEA, sysBubble = 0xFFED00;
  if (type == ChatMsgType::SysMsg) return sysBubble;
  if (type == ChatMsgType::PrivateMsg) return privateBubble;
  return type == ChatMsgType::GuildMsg ? guildBubble : worldBubble;
}

void ChatMain::onStart() {
  instance = this;
  if (!chats()) return;
  const auto follow = [this](Event<const ChatData&>& lines, ChatMsgType channel) {
    lines.add(this, [this, channel](const ChatData& line) { SendMsg(line, channel); });
  };
  follow(chats()->onReceivedWorld, ChatMsgType::WorldMsg);
  follow(chats()->onReceivedSysMain, ChatMsgType::SysMsg);
  follow(chats()->onReceivedGuildMain, ChatMsgType::GuildMsg);
  follow(chats()->onReceivedPrivate, ChatMsgType::PrivateMsg);
  socials()->onBlocked.add(this, [this](const std::string& uid) {
    // The blocked player's lines must be forgotten first, as showKept reads the kept lines again.
    chats()->forget(uid);
    showKept();
  });
  showKept();
  redDot(this, chatDots);
}

void ChatMain::showKept() {
  pending.clear();
  for (const Ref<ChatMainBubble>& bubble : std::exchange(bubbleList, {})) destroy(&bubble->object());
  for (const ChatAllMsgData& entry : chats()->allChat) SendMsg(entry.chatData, entry.chatMsy);
  while (!pending.empty()) showNext();  // all in one frame, as the player has seen these lines before
}

void ChatMain::SendMsg(ChatData line, ChatMsgType channel) {
  line.type = channel;
  // Outside the world channel the link is removed. This also means that IsShowMsg can hold back
  // world lines only.
  if (channel != ChatMsgType::WorldMsg) line.jump = 0;
  if (pending.size() >= ChatConfig::ChatNum) pending.pop_front();  // newer lines would push the oldest out before the player could read it
  pending.push_back(std::move(line));
}

void ChatMain::showNext() {
  // SendMsg2 gets a reference into the queue, so the entry may be removed only afterwards. Callers
  // make sure that the queue isn't empty.
  SendMsg2(pending.front());
  pending.pop_front();
}

void ChatMain::onLate() {
  if (!pending.empty()) showNext();
}

void ChatMain::SendMsg2(const ChatData& line) {
  // A line held back here takes no bubble from the list and leaves the invitation in view.
  if (!IsShowMsg(line)) return;
  nextBubble(bubbleList, *chatContent)->CreateChatBubble(line);
  show(invitation, false);
  followNewest(bar);
}

void ChatMain::OnClickChat() { OpenUI("Chat", {.parent = container(Layer::Top)}); }

// When the strip returns to the wall, it is drawn behind its neighbours again.
void ChatMain::onParentChanged() {
  if (object().parent() && object().parent()->name == "OnWall") object().setIndex(0);
}

// --- the red dot

void ChatRed::onStart() {
  instance = this;
  if (chats()) chats()->onReceivedWorld.add(this, &ChatRed::ReceivedWorld);
}

void ChatRed::ReceivedWorld() {
  if (running() && !ChatAll::instance && Singleton::curServerTime() >= timeCurr) showRed(true);
}

void ChatRed::showRed(bool on) {
  // The wait starts anew whether the dot goes on or off. With 60 seconds, a dot cleared at 1000
  // can light up again from 1060.
  timeCurr = Singleton::curServerTime() + timeShowRed;
  red->news = on;
}

}  // namespace chat
