// Sending the player's lines on each channel.
#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "engine/draw/markup.h"
#include "engine/scene/loop.h"
#include "features/chat/Port_chat.h"
#include "features/chat/town/ChatMain.h"
#include "features/chat/town/ChatWorldScroll.h"
#include "features/chat/window/ChatAll.h"
#include "features/chat/window/ChatList.h"
#include "features/chat/window/ChatPrivate.h"
#include "features/chat/window/ChatPrivateController.h"
#include "features/chat/wording.h"
#include "services/Singleton.h"
#include "ui/blocks/needs.h"

namespace chat {

// Finds the level from which the world channel can be used. Without a matching row it is 0, so the
// level bars nobody.
static int speakingLevel() {
  const Ref<Base_openFunc> row = OpenFunc::baseList.first(
      [](const Base_openFunc& each) { return each.typeID == int(BtnFuncCellType::l聊天世界频道) && each.enterType == 0; });
  return row ? row->lv : 0;
}

// With a required level of 12, a player at 11 is refused and one at 12 passes. The message names
// the level, and tell decides whether it is shown.
bool ChatAll::mayBeHeard(bool tell) {
  return loadedPlayer()->lv >= speakingLevel() || unmet(tell, say("Chat/opensAtLevel", speakingLevel()));
}

// The guild is exempt from the level. The ban on speaking is looked up only when tell is set, so a
// silent check can pass where the real attempt fails. Text that consists of nothing but markup
// counts as blank.
bool ChatAll::maySay(const std::string& words, std::string_view channel, bool tell) const {
  if (channel != "guild" && !mayBeHeard(tell)) return false;
  if (tell && port<UserPort>()->IsNoSpeak(channel)) return false;
  return !isBlank(ClearRichText(words)) || unmet(tell, "Chat/writeFirst");
}

// Any ChatErr means that the line was not accepted, but only "0" and "1" bring up the message
// about waiting.
static bool isRefused(const Json& reply) {
  if (reply["ChatErr"] == "0" || reply["ChatErr"] == "1") tip()->ViewSys(say("Chat/tooSoon"));
  return reply.has("ChatErr");
}

static void showOnWall(const ChatData& line, ChatMsgType channel) {
  if (ChatMain::instance) ChatMain::instance->SendMsg(line, channel);
}

// Packs the sender into one text of six fields in a fixed order. SendWorld appends the player's
// name as a seventh.
std::string ChatAll::senderText() const {
  const User& user = *loadedPlayer();
  const std::string time = GetChatString(ChatStringType::Time, serverClock(Singleton::curServerTime()));
  return join({user.name, text(user.lv), time, text(user.uid), text(user.avatar), text(user.vip)});
}

// --- the world

void ChatAll::OnClickSendWorld() {
  if (!maySay(input->text, "world")) return;
  // On any other channel the text goes to the partner in curPrivateChannel.
  if (curChannel == "world") SendWorld(input->text, false);
  else SendPrivate(input->text, {});
}

void ChatAll::SendWorld(const std::string& words, bool isWorldTalk, Accepted handler) {
  if (!isWorldTalk && chats()->isTooSoon()) return tip()->ViewSys(say("Chat/tooSoon"));
  const std::string name = senderText() + "," + loadedPlayer()->name;
  const Json asked{{"name", name}, {"msg", ClearRichText(words)}, {"isWorldTalk", int(isWorldTalk)}};
  api(this, "Chat.worldChat", asked, [this, name, isWorldTalk, handler](const Json& reply) {
    if (isRefused(reply)) return;
    // Shows the text from the reply and not the typed one, so the player sees the line as the
    // server returned it.
    const ChatData line{.name = name, .msg = reply["msg"].text(), .type = ChatMsgType::MyMsg};
    if (!isWorldTalk) CleanInput();
    // Only a flag: the line is still queued, and the open list scrolls down when its onLate takes
    // one from the queue.
    IsGotoBottom = true;
    // The waiting time starts with an accepted line, so a refused one does not prolong it.
    chats()->lastWorldChatTime = loop.realTime;
    chats()->SaveWorld(line);
    ReceivedWorld(line);
    if (!isWorldTalk && ChatWorldScroll::instance) ChatWorldScroll::instance->OnShowUserSend(line);
    handler(line);
    showOnWall(line, ChatMsgType::WorldMsg);
  });
}

// --- private conversations

void ChatAll::OnClickSendPrivate(const std::string& words, Callback<> done) {
  if (maySay(words, "private")) SendPrivate(words, std::move(done));
}

void ChatAll::SendPrivate(const std::string& words, Callback<> done) {
  const User& user = *loadedPlayer();
  // Built before the request and captured by value, so the line stays with its partner even if the
  // player opens another conversation before the reply. Its name has four fields and no id.
  const ChatData said{.name = join({user.name, serverClock(Singleton::curServerTime()), text(user.avatar), text(user.vip)}),
                      .msg = ClearRichText(words),
                      .type = ChatMsgType::MyMsg,
                      .channel = curPrivateChannel,
                      .uid = ownUid()};
  api(this, "Chat.privateChat", {{"name", said.name}, {"msg", said.msg}, {"fid", said.channel}}, [this, said, done](const Json& reply) {
    // Without a time the line counts as unsent: nothing is stored or shown, and done is not
    // called.
    if (reply.has("noUser") || !reply.has("time")) return;
    ChatData line = said;
    line.chatTime = as<int>(reply["time"]);
    chats()->UpdatePrivateData(line);
    if (hasNameTabs) chatPrivate->file(line);
    else chatPrivateController->showOwnLine();
    done();
    showOnWall(line, ChatMsgType::PrivateMsg);
    Port_chat::reopen(line.channel);
  });
}

// --- the guild

void ChatAll::OnClickSendGuild(const std::string& words, Callback<> done, bool isGuildTalk) {
  if (maySay(words, "guild")) SendGuild(words, std::move(done), isGuildTalk);
}

// isGuildTalk: rolls the dice, and the server writes the line.
void ChatAll::SendGuild(const std::string& words, Callback<> done, bool isGuildTalk) {
  const std::string name = isGuildTalk ? "" : senderText();
  // A throw sends neither name nor text; the words passed in only have to get past the blank check
  // in maySay.
  const Json asked{{"name", name}, {"msg", isGuildTalk ? "" : words}, {"isGuildTalk", int(isGuildTalk)}};
  api(this, "Chat.guildChat", asked, [this, name, done](const Json& reply) {
    if (isRefused(reply)) return;
    const bool thrown = reply.has("guildDice");
    ChatData line{.name = thrown ? reply["name"].text() : name, .msg = reply["msg"].text(), .type = ChatMsgType::MyMsg};
    // Goes out before the next step rewrites a throw, so the wall gets the server's plain msg
    // while the guild's list gets the dice wording.
    showOnWall(line, ChatMsgType::GuildMsg);
    if (thrown) line.msg = GetChatString(ChatStringType::GuildDice, line.msg);
    IsGotoBottom = true;
    chats()->SaveGuild(line);
    guildChannel->SendMsg(line);
    done();
  });
}

}  // namespace chat
