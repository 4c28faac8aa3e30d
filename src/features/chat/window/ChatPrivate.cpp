/*
 * Shows private conversations with a tab and a ChatList for each partner. The port owns the
 * partners, their lines and the unread counts; this page builds its tabs from them, in the order
 * of privateIndex. getUserData loads the conversations once, onLate adds the missing tabs, and
 * file stores each new line before passing it to its list. Opening a conversation clears its
 * unread count and makes that partner the one to whom the window sends.
 */
#include "features/chat/window/ChatPrivate.h"

#include "data/player/UserPort.h"
#include "features/chat/Port_chat.h"
#include "features/chat/window/ChatAll.h"
#include "features/friends/SocialBLL.h"
#include "net/refusal.h"
#include "services/Language.h"

namespace chat {

DESCRIBE("zelq.ui.chat.ChatPrivateName", ChatPrivateName, void, icon, nameText, vip, statusText, newMsg, imgSelected, OnClick,
         OnClickDelete);
DESCRIBE("zelq.ui.chat.ChatPrivate", ChatPrivate, void, bar, tabColumn, lists, addFriend, OnClickFriend);

// --- a partner's tab

void ChatPrivateName::setIcon(const ChatUserData& partner, const Ref<ChatList>& list) {
  data = partner;
  chat = list;
  icon->picture = pictureOf(text(data.pet));
  icon->level = data.lv == "0" ? "" : data.lv;
  icon->quality = theme::Quality::none;
  icon->blocksTouches = false;
  setTitle();
  ChatAll::instance->SetPrivateChannel(chat->Channel());
}

// A vip of "0" shows nothing. The dot follows the unread count, so callers that clear the count
// have to do so before they call this.
void ChatPrivateName::setTitle() {
  setName(nameText, data.name);
  setName(vip, data.vip == "0" ? "" : "[" + say("Vip/mark") + data.vip + "]");
  setText(statusText, say(data.state ? "Chat/here" : "Chat/away"));
  setGrey(icon, !data.state);
  newMsg->news = chats()->privateNums[chat->Channel()] != 0;
}

void ChatPrivateName::markRead() {
  // Cleared first, because SetPrivateChannel recounts the unread total for the window's tab.
  chats()->privateNums[chat->Channel()] = 0;
  ChatAll::instance->SetPrivateChannel(chat->Channel());
}

void ChatPrivateName::updateTitle(const std::string& openChannel) {
  // A line that arrives in the open conversation counts as read at once, so its tab gets no dot.
  if (openChannel == chat->Channel()) markRead();
  setTitle();
}

void ChatPrivateName::IsUserChoose(bool isChoose) {
  if (isChoose) {
    markRead();
    setTitle();
    chat->UpdateBar();
  }
  show(imgSelected, isChoose);
  chat->showChat(isChoose);
}

void ChatPrivateName::OnClick() { object().getAbove<ChatPrivate>()->choose(this); }

// --- the page

// Discards what an earlier page has loaded: newer lines are missing there.
void ChatPrivate::onCreate() {
  // Loops over a copy, so removing conversations from the port cannot disturb the loop.
  for (const std::string& uid : std::vector(chats()->privateIndex)) chats()->removePrivateChat(uid);
  // Makes the next getUserData ask the server again.
  chats()->isInitPrivate = false;
  chats()->onReceivedPrivate.add(this, &ChatPrivate::file);
}

void ChatPrivate::IsPrivateChoose(bool isChoose) {
  object().setActive(isChoose);
  if (!isChoose) return;
  ChatAll::instance->CurChannel("private");
  getUserData(false);
}

void ChatPrivate::getUserData(bool isInit) {
  if (!isInit) SetNoChat();
  // The flag is set before the request, so a second call meanwhile does not ask twice; askNextTime
  // takes it back so that a later call can ask again. If the data was already requested, isInit
  // only refreshes the unread number.
  if (std::exchange(chats()->isInitPrivate, true)) return isInit ? ChatAll::instance->SetPrivateNum() : void();
  const OrElse askNextTime{chats().get(), [] { chats()->isInitPrivate = false; }};
  api(this, "Chat.getPrivateChat", socials()->isInitData ? Json::members({}) : Json{{"socialData", 1}}, [this](const Json& reply) {
    chats()->privateNumForLogin = 0;
    if (!reply.has("noMsg")) chats()->SetPrivate(reply["Chat"]);
    ChatAll::instance->SetPrivateNum();
    SetNoChat();
  });
}

void ChatPrivate::SetNoChat() {
  wasEmpty = chats()->privateChatUser.empty();
  show(addFriend, wasEmpty);
  show(bar, !wasEmpty);
}

// Adds one partner each frame. After the last one, a conversation opens.
void ChatPrivate::onLate() {
  const std::vector<std::string>& partners = chats()->privateIndex;
  // The number of tabs is also the index of the next partner. With three partners, three frames
  // add one each, and the third opens the conversation asked for in FriendOpenChannel or else the
  // first.
  const bool grows = names.size() < partners.size();
  if (grows) addPartner(partners[names.size()]);
  if (names.empty() || names.size() < partners.size()) return;
  // Reached only when all tabs exist, so the request is not used up before its partner has one. It
  // is cleared on reading and therefore opens a conversation once.
  if (const Ref<ChatPrivateName> asked = nameOf(std::exchange(chats()->FriendOpenChannel, ""))) choose(asked);
  else if (grows) choose(names.front());
}

void ChatPrivate::addPartner(const std::string& channel) {
  const Ref<ChatList> list = putPart<ChatList>(lists);
  list->CreateChannel(ChatAll::instance, channel);
  list->chatBubble = Described<ChatBubbleN>::type;
  list->onRemoved = {this, &ChatPrivate::OnRemoveChat};
  // The tab has to be in names before the stored lines are sent, because SendMsg finds the list
  // through it.
  names.emplace_back(putPart<ChatPrivateName>(tabColumn))->setIcon(chats()->privateChatUser[channel], list);
  for (const ChatData& line : chats()->privateChat[channel]) SendMsg(line);
}

void ChatPrivate::file(const ChatData& line) {
  if (const Port_chat::Partner partner = chats()->partnerOf(line.channel))
    chats()->SavePrivateUser({partner->name, partner->lv, partner->vip, partner->state, partner->pet}, line.channel);
  // Stored before SendMsg, which drops a line whose partner has no tab yet. Such a line is not
  // lost: addPartner later reads it from the port.
  chats()->SavePrivate(line.name, line.msg, line.type == ChatMsgType::MyMsg ? line.type : ChatMsgType::OtherMsg, line.channel);
  SendMsg(line);
  SetNoChat();
  ChatAll::instance->SetPrivateNum();
}

// Returns the sender's text with an id, which private lines lack. The id decides on which side the bubble is.
static std::string sidedSender(const ChatData& line, const ChatUserData& partner) {
  const User& own = *loadedPlayer();
  // The name alone decides whose line it is. The partner's id is the channel itself.
  if (Sender::parse(line.name).name == own.name) return join({own.name, text(own.lv), ownUid(), text(own.avatar), text(own.vip)});
  return join({partner.name, partner.lv, line.channel, text(partner.pet), partner.vip});
}

void ChatPrivate::SendMsg(ChatData line) {
  const Ref<ChatPrivateName> name = nameOf(line.channel);
  if (!name || line.msg.empty()) return;
  line.name = sidedSender(line, name->Data());
  name->chat->SendMsg(line);
  name->updateTitle(ChatAll::instance->curPrivateChannel);
}

Ref<ChatPrivateName> ChatPrivate::nameOf(std::string_view channel) const {
  const auto found = std::ranges::find_if(names, [&](const Ref<ChatPrivateName>& name) { return name->chat->Channel() == channel; });
  return found == names.end() ? nullptr : *found;
}

void ChatPrivate::choose(const Ref<ChatPrivateName>& name) {
  // Visits every tab, so the one that was open is closed; a null name closes them all.
  for (const Ref<ChatPrivateName>& each : names) each->IsUserChoose(each == name);
  after(.1, [this, name] {  // by then the tabs are laid out
    if (name) bar->scrollTo(name->object().box->at.y - tabColumn->box->at.y);
  });
}

void ChatPrivate::OnRemoveChat(std::string channel) {
  const Ref<ChatPrivateName> name = nameOf(channel);
  // The tab and the port's entry both have to go, because onLate matches tabs to partners by
  // position and count. The local reference keeps the tab reachable for the call below.
  std::erase(names, name);
  destroy(&name->object());
  chats()->removePrivateChat(channel);
  names.empty() ? SetNoChat() : choose(names.front());
}

void ChatPrivate::updatePrivateScreen() {
  if (ChatAll::instance->CurChannel() == "private" && std::exchange(wasEmpty, false) && !names.empty()) choose(names.front());
}

void ChatPrivate::OnClickFriend() { Port_chat::showFriends(); }

}  // namespace chat
