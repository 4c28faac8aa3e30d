// The world channel in the small chat box, and the developer's panel that opens it.
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "features/chat/ChatFly.h"
#include "features/chat/ChatWorldTalk.h"
#include "features/chat/Port_chat.h"
#include "features/chat/box/ChatNameTip.h"
#include "features/chat/box/MsgSender.h"
#include "features/chat/wording.h"
#include "ui/blocks/drafts.h"
#include "ui/screens.h"

namespace chat {
namespace {

// Joins the chat box to the world channel. Lines from others arrive as events of the port, while
// the player's own are drawn from the server's reply in sendWorld; both pass through
// ReceivedWorld, which picks the colours and lets new lines fly.
class SimpleChat : public ViewController {
 public:
  Ref<Toggle> KeyChatFly;
  Ref<MsgSender> sender;
  Ref<ChatNameTip> tip;

  void onStart() override {
    Init();
    chatFly = ChatFly::over(*this);
    sender->onSend = {this, [this](const std::string& words) {
                        // The field's callback is made when sending starts but called only if the
                        // server accepts the line, so refused words aren't treated as sent.
                        sendWorld(words, false, {this, [sent = whenSent(sender->inputField)] { sent(); }});
                      }};
    sender->onWorldTalk = {this, &SimpleChat::onClickWorldTalk};
    // Stored lines go in before the events are joined, so they stand above new ones. The flag
    // keeps them from flying across the screen.
    for (const ChatData& line : chats()->worldChat) ReceivedWorld(line, true);
    for (const ChatData& line : chats()->sysChat) ReceivedSys(line);
    chats()->onReceivedWorld.add(this, [this](const ChatData& line) { ReceivedWorld(line, false); });
    chats()->onReceivedSys.add(this, &SimpleChat::ReceivedSys);
  }
  void updateKeyChatFly() { isChatFly = KeyChatFly->isOn(); }
  void onClickWorldTalk() {
    ShowWorldTalk({this, [this](const std::string& words, Accepted handler) { sendWorld(words, true, handler); }});
  }

 private:
  static constexpr uint32_t myNameColor = 0xFF9292, myMsgColor = 0xFFD0FF, otherColor = 0xFFFFFF, sysColor = 0xFF0000;
  static constexpr const char* tooOften = "发言过于频繁，请稍后再试";

  void Init() {
    const User& user = *loadedPlayer();
    // A player Ann with vip 3 appears as "Vip3 Ann".
    sender->selfName = user.vip ? "Vip" + text(user.vip) + " " + user.name : user.name;
  }
  void sendWorld(const std::string& words, bool isWorldTalk, const Accepted& handler) {
    // A horn isn't held back by the pause, but once accepted it starts the pause for the next
    // plain line.
    if (!isWorldTalk && chats()->isTooSoon()) return logInfo(tooOften);
    // The id stands after the comma, as in "[time] Ann,12". ReceivedWorld needs it to tell the
    // player's own lines from others.
    const std::string name = "[" + deviceClock(Func::getLocalTimeStamp()) + "] " + sender->selfName + "," + ownUid();
    const Json asked{{"name", name}, {"msg", ClearRichText(words)}, {"isWorldTalk", isWorldTalk}};
    api(this, "Chat.worldChat", asked, [this, name, handler](const Json& reply) {
      if (reply["ChatErr"] == "0") logInfo(tooOften);
      if (reply["ChatErr"] == "1") logInfo("缺少喇叭，请到商店购买");
      // Both refusals above only show a notice. A reply without a text ends here, so the pause
      // doesn't start and the handler isn't called.
      if (!reply.has("msg")) return;
      const ChatData line{.name = name, .msg = reply["msg"].text()};
      chats()->lastWorldChatTime = loop.realTime;
      // Saving raises no event, so the line has to be drawn by the call that follows.
      chats()->SaveWorld(line);
      ReceivedWorld(line, false);
      handler(line);
    });
  }
  void ReceivedWorld(const ChatData& line, bool isInit) {
    // The type matters beyond the colour: after a UserMsg, the box puts the focus back in the text
    // field.
    if (Sender::parse(line.name).isOwn()) sender->SendMsg({line.msg, myMsgColor, MsgType::UserMsg, line.name, myNameColor, 0});
    else sender->SendMsg({line.msg, otherColor, MsgType::OthersUserMsg, line.name, otherColor, 0});
    if (!isInit && isChatFly) chatFly->sendChatFly(line.msg);
  }
  // Tab 2 is the one where MsgSender hides the text field. The name "sys" isn't seen, because a
  // SysMsg has its name button hidden.
  void ReceivedSys(const ChatData& line) { sender->SendMsg({line.msg, sysColor, MsgType::SysMsg, "sys", otherColor, 2}); }

  Ref<ChatFly> chatFly;
  bool isChatFly = false;
};
DESCRIBE("zelq.ui.chat.SimpleChat", SimpleChat, ViewController, KeyChatFly, sender, tip, updateKeyChatFly);

// A developer's tool. It makes the server send test lines, which arrive like any others.
class ChatTest : public ViewController {
 public:
  Ref<InputField> uid, tname, msg;

  void onStart() override { keepsWords(msg, "test line"); }
  void onClickWorld() { ask("Chat.TestWorldChat"); }
  void onClickUser() { ask("Chat.TestUserChat"); }
  void onClickSys() {
    // A system line has no sender, so the other two fields may stay empty.
    if (!msg->text.empty()) api("Chat.TestSysChat", {{"msg", msg->text}}, {});
  }
  void onClickBox() { OpenUI("SimpleChat"); }
  void onClickNameTabs() { OpenUI("Chat", {.parent = container(Layer::Top), .data = Json{{"nameTabs", true}}}); }

 private:
  void ask(const char* request) const {
    // Nothing is sent unless the id, the name and the text are all filled in.
    if (uid->text.empty() || tname->text.empty() || msg->text.empty()) return;
    api(request, {{"tuid", uid->text}, {"name", tname->text}, {"msg", msg->text}}, {});
  }
};
DESCRIBE("zelq.ui.chat.ChatTest", ChatTest, ViewController, uid, tname, msg, onClickWorld, onClickUser, onClickSys, onClickBox,
         onClickNameTabs);

}  // namespace
}  // namespace chat
