/*
 * Sorts pushed chat lines by type into the channels' lists and raises events for them, so that a
 * window can draw old lines from the lists and follow new ones by the events. Received is the way
 * in for pushes; LoadGuildChatData sends guild history down the same path, but past the mixed list
 * and the strip in town. Private lines go to a partner object that is found by channel or made on
 * the spot, with the herald kept outside the list. The page with name tabs has its own maps, which
 * Received doesn't fill.
 */
#include "features/chat/Port_chat.h"

#include <algorithm>

#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/scene/loop.h"
#include "features/chat/wording.h"
#include "features/friends/SocialBLL.h"
#include "features/town/popups/TipMenu.h"
#include "framework/PortLine.h"
#include "services/Language.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/func/Func.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/WhenHidden.h"
#include "ui/views/shell.h"

namespace chat {

DESCRIBE("Port_chat", Port_chat, Port, Received, LoadGuildChatData, ClearWorldData);
PORT(Port_chat, {176, "user_chat_guild", "LoadGuildChatData"}, {192, "worldchat", "ClearWorldData() Received(worldChat,parsed)"});

static constexpr size_t mostLines = 50, mostSystemLines = 20, mostMixedLines = 30, mostPrivateLines = 20;

static const Answer offersWhispers{
    town::social::privateChat,
    [](const std::string& uid, Callback<> done, Callback<> closed) { chats()->AddPrivateChat(uid, done, closed); },
};

// --- received lines

void Port_chat::Received(const std::string& type, const Json& push) {
  if (type == "worldChat") {
    HaveWorldNew = true;
    ReceivedWorld(push);
  } else if (type == "privateChat") ReceivedPrivate(push);
  else if (type == "sysChat") {
    HaveSysNew = true;
    ReceivedSys(push);
  } else if (type == "guildChat") ReceivedGuild(push, false);
  // These two fire for each type, even one that no branch above knows. They come last, so a
  // listener to a private line finds its partner already in place.
  MyReceived(type);
  OnReceivedChat(type, push);
}

static ChatData publicLine(const Json& push) {
  return {.name = push["name"].text(),
          .msg = push.at("msg").text(),
          .jump = as<int>(push["jump"]),
          .prote = push["prote"].text(),
          .isOld = !push.has("ChatType")};
}

void Port_chat::ReceivedWorld(const Json& push) {
  const ChatData line = publicLine(push);
  const Sender sender = Sender::parse(line.name);
  // A horn gets a line past the block list. A sender without an id can't be looked up there, so
  // the line stays.
  if (sender.isNobody() || (!push.has("horn") && !sender.uid.empty() && socials()->CheckInBlack(sender.uid))) return;
  SaveWorld(line);
  onReceivedWorld(line);
  // A horn line raises both events: it belongs in the world channel as well as in the banner.
  if (push.has("horn")) onReceivedHorn(line);
}

void Port_chat::ReceivedGuild(const Json& push, bool isLoad) {
  ChatData line = publicLine(push);
  if (Sender::parse(line.name).isNobody()) return;
  // The mixed list and the strip take the text as it was pushed, because the dice wording is put
  // in only further down. History skips both, or each load would announce old lines as new.
  if (!isLoad) SaveAll(ChatMsgType::GuildMsg, {.name = line.name, .msg = line.msg, .type = ChatMsgType::GuildMsg, .channel = "guild"});
  if (!isLoad && push.has("jump")) onReceivedGuildMain(line);
  if (push["type"] == 1) line.msg = GetChatString(ChatStringType::GuildDice, line.msg);
  // The type is set before saving, so the stored line counts as the player's own, while listeners
  // get the changed copy below.
  if (push["uid"] == ownUid()) line.type = ChatMsgType::MyMsg;
  SaveGuild(line);
  line.type = ChatMsgType::OtherMsg;  // MyMsg would hide its link
  onReceivedGuild(line);
}

void Port_chat::LoadGuildChatData(const Json& lines) {
  // A single line comes without an array around it and is wrapped, so that one loop serves both
  // forms.
  for (const Json& line : lines.isArray() ? lines.items() : std::vector{lines}) ReceivedGuild(line, true);
}

void Port_chat::ReceivedSys(const Json& push) {
  // The sender is one string with commas: the styled name, then 1, then the styled time.
  const std::string sender = GetChatString(ChatStringType::SysName, say("Chat/herald")) + ",1," +
                             GetChatString(ChatStringType::Time, deviceClock(Func::getLocalTimeStamp()));
  ChatData line{.name = sender, .msg = push.at("msg").text(), .type = ChatMsgType::SysMsg, .channel = "sys"};
  append(sysChat, mostSystemLines, line);
  onReceivedSys(line);
  // From here on the line has the plain name. The system list and its event got the full sender
  // above; the strip and the mixed list need only the name.
  line.name = say("Chat/herald");
  onReceivedSysMain(line);
  SaveAll(ChatMsgType::SysMsg, line);
}

void Port_chat::ReceivedPrivate(const Json& push) {
  const std::string channel = push.at("channel").text();
  Partner partner = partnerOf(channel);
  // The first line from a new partner creates the object. UpdateData below then runs for new and
  // known partners alike.
  if (!partner) {
    partner = make<ChatUserPrivateData>(push);
    if (channel == ChatUserPrivateData::official) chatUserPrivate = partner;
    else ListChatUserPrivate.push_back(partner);
  }
  partner->UpdateData(push);
  // A new line brings back a conversation that the player closed. If its id stayed in fchat,
  // SetPrivateN would leave the partner out at the next load.
  reopen(channel);

  const Json& message = push["Chat"];
  ChatData line{.name = partner->name, .msg = message["msg"].text(), .type = ChatMsgType::PrivateMsg, .channel = channel};
  onReceivedPrivate(line);
  if (message["jump"] == 1 || message["jump"] == 2) onReceivedFlower(message["jump"].text());
  // In the mixed list, channel names the kind of line, so the partner's id moves to uid, where
  // forget looks first. This has to wait until the listeners above have had the id in channel.
  line.channel = "private";
  line.uid = channel;
  SaveAll(ChatMsgType::PrivateMsg, line);
}

void Port_chat::SaveWorld(ChatData line) {
  line.channel = "world";
  // This call takes a copy, since the next one moves the line away.
  append(worldChat, mostLines, line);
  SaveAll(ChatMsgType::WorldMsg, std::move(line));
}
void Port_chat::SaveGuild(ChatData line) {
  line.channel = "guild";
  append(guildChat, mostLines, std::move(line));
}
void Port_chat::SaveAll(ChatMsgType channel, ChatData line) { append(allChat, mostMixedLines, {channel, std::move(line)}); }

void Port_chat::forget(const std::string& uid) {
  // Public lines have no uid of their own, so the id is read from the sender's name. Private lines
  // in the mixed list do have one and are removed with the rest; the partners' own conversations
  // stay.
  const auto isTheirs = [&uid](const ChatData& line) { return (line.uid.empty() ? Sender::parse(line.name).uid : line.uid) == uid; };
  std::erase_if(worldChat, isTheirs);
  std::erase_if(guildChat, isTheirs);
  std::erase_if(allChat, [&isTheirs](const ChatAllMsgData& entry) { return isTheirs(entry.chatData); });
}

// After a line at 100 seconds, the next may go at 105. The start value of -10 lets the first line
// through at once, even at time 0.
bool Port_chat::isTooSoon() const { return loop.realTime - lastWorldChatTime < pause; }

void Port_chat::ToApiGetGuild(Reply then) {
  // Loaded lines are appended, so the list is emptied first, or lines from an earlier load could
  // stand there twice.
  guildChat.clear();
  api("Chat.getGuildChat", {{"gid", loadedPlayer()->gid}}, std::move(then));
}

// --- private conversations

void Port_chat::GetPrivateData(Callback<> then) {
  // The block list is asked for along with the chats as long as the game holds no blocked players.
  const Json asked = socials()->BlackFriends.empty() ? Json{{"blackData", 1}} : Json::members({});
  api(this, "Chat.getPrivateChat", asked, [this, then](const Json& reply) {
    // The answer "none" leaves the current list as it is. The callback runs in both cases.
    if (!(reply["Chat"] == "none")) SetPrivateN(reply["Chat"]);
    if (reply.has("blacks")) socials()->PostGetBlackFriendCb(reply["blacks"]);
    then();
  });
}

void Port_chat::ToApiGetPrivate(Callback<> then) {
  GetPrivateData({this, [then] {
                    then();
                    // SetPrivateN has by now announced each listed partner, which lights the dots
                    // of those with unread lines. Only then does the server's common dot go out.
                    if (redV2()) redV2()->RemoveServerData(RedNodeType::Chat);
                    updateRed(chatDots);
                  }});
}

void Port_chat::SetPrivateN(const Json& partners) {
  ListChatUserPrivate.clear();
  // One partner may come as a bare object instead of a list. The list is built anew, but the
  // herald is only replaced if the reply has him.
  for (const Json& each : partners.isObject() ? std::vector{partners} : partners.items()) {
    const Partner partner = make<ChatUserPrivateData>(each);
    if (partner->channel == ChatUserPrivateData::official) chatUserPrivate = partner;
    else if (!hasId(socials()->uSocial->fchat, partner->channel)) {
      ListChatUserPrivate.push_back(partner);
      OnChatUserPrivateDataNew(partner);
    }
  }
}

void Port_chat::AddPrivateChat(const std::string& uid, Callback<> done, Callback<> closed) {
  api(this, "Chat.privateChat", {{"fid", uid}}, [this, uid, done, closed](const Json& reply) {
    // Without a channel there is no conversation: no window opens, and neither callback runs.
    if (!reply.has("channel")) return;
    // The partner and the id are stored before the window opens, because it starts with them.
    chatUserPrivateOnly = make<ChatUserPrivateData>(reply);
    FriendOpenChannel = uid;
    showConversation(closed);
    done();
  });
}

void Port_chat::showConversation(const Callback<>& closed) {
  const auto tellClosing = [closed](const Ref<SceneObject>& window) {
    if (closed) window->add<WhenHidden>()->then = closed;
  };
  // A closed window is opened on the private page and gets its closing callback once it exists. An
  // open one is told to switch and gets the callback directly.
  if (!UIViewManager::HasPanelActiv("Chat"))
    return void(OpenUI("Chat", {.parent = container(Layer::Top), .data = int(ChatJumpType::PRIVATE), .callBack = {this, tellClosing}}));
  const Ref<SceneObject> window = &UIViewManager::FindPanel("Chat")->object();
  window->send("SwitchPrivateChat", {}, false);
  tellClosing(window);
}

void Port_chat::UpdatePrivateData(ChatData line) {
  if (const Partner partner = partnerOf(line.channel)) partner->UpdateData(std::move(line));
}

void Port_chat::SaveRedRecord() {
  std::vector<std::string> seen;
  for (const Partner& partner : ListChatUserPrivate)
    if (partner->isCheck == ChatUserPrivateData::seen) seen.push_back(partner->channel);
  // All partners read so far go out in one request, and none is sent if there are none.
  if (!seen.empty()) api("Chat.refushStatue", {{"fid", join(seen)}}, {});
}

Port_chat::Partner Port_chat::partnerOf(std::string_view channel) const {
  // The herald isn't in the list, so he is answered from his own field, which is null until he has
  // written.
  if (channel == ChatUserPrivateData::official) return chatUserPrivate;
  const auto found = std::ranges::find_if(ListChatUserPrivate, [&](const Partner& partner) { return partner->channel == channel; });
  return found == ListChatUserPrivate.end() ? nullptr : *found;
}

bool Port_chat::IsShowRed() const {
  return std::ranges::any_of(ListChatUserPrivate, [](const Partner& partner) { return partner->CheckShowRed(); });
}

void Port_chat::reopen(std::string_view channel) { socials()->uSocial->fchat = withoutId(socials()->uSocial->fchat, channel); }

// --- private conversations on the page with name tabs

void Port_chat::SetPrivate(const Json& partners) {
  for (const Json& each : partners.items()) {
    const ChatUserPrivateData partner(each);
    SavePrivateUser({partner.name, partner.lv, partner.vip, partner.state, partner.pet}, partner.channel);
    for (const ChatData& line : partner.chatData) SavePrivate(line.name, line.msg, line.type, line.channel);
  }
}

void Port_chat::SavePrivateUser(const ChatUserData& partner, const std::string& uid) {
  // Only a new id joins privateIndex. A known partner gets fresh data but keeps the same place,
  // and no id appears twice.
  if (privateChatUser.insert_or_assign(uid, partner).second) privateIndex.push_back(uid);
}

void Port_chat::SavePrivate(const std::string& name, const std::string& msg, ChatMsgType type, const std::string& uid) {
  // The first line counts as unread whoever wrote it; after that, only the partner's lines do.
  // OtherMsg, MyMsg, OtherMsg gives 1, 1, 2. The test must come before the append, which creates
  // the entry.
  if (!privateChat.contains(uid)) privateNums[uid] = 1;
  else if (type == ChatMsgType::OtherMsg) ++privateNums[uid];
  append(privateChat[uid], mostPrivateLines, {.name = name, .msg = msg, .type = type, .channel = uid});
}

void Port_chat::removePrivateChat(const std::string& uid) {
  if (!privateChatUser.erase(uid)) return;
  std::erase(privateIndex, uid);
  privateNums.erase(uid);
  privateChat.erase(uid);
}

int Port_chat::privateNum() const {
  int all = privateNumForLogin;
  for (const auto& [uid, unread] : privateNums) all += unread;
  return all;
}

// --- the friends' window, and clean-up

void Port_chat::ChatJump(SocialFlowerJumpType kind) {
  constexpr int noticeTab = 2;  // then come the two flower records
  // A kind with the value 1 opens tab 3.
  showFriends(noticeTab + int(kind));
}

void Port_chat::showFriends(int tab) {
  if (tellOrOpen("Social", {.data = tab})) CloseUI("Chat");  // it covered the friends' window
}

void Port_chat::Destroy() {
  onReceivedWorld.clear();
  onReceivedSys.clear();
  onReceivedPrivate.clear();
  OnReceivedChat.clear();
}

}  // namespace chat
