#include "features/chat/window/ChatPrivateController.h"

#include "data/player/UserPort.h"
#include "features/chat/ExpressionPanel.h"
#include "features/chat/window/ChatAll.h"
#include "features/friends/SocialBLL.h"
#include "services/Language.h"
#include "ui/blocks/drafts.h"
#include "ui/blocks/needs.h"

namespace chat {

DESCRIBE("zelq.ui.chat.ChatPrivateIconCell", ChatPrivateIconCell, void, icon, nameText, statusText, nofri, imgSelected, rnode,
         OnChangedValue);
DESCRIBE("zelq.ui.chat.ChatPrivateIcon", ChatPrivateIcon, TableViewList<ChatPrivateIconCell>);
DESCRIBE("zelq.ui.chat.ChatPrivateController", ChatPrivateController, void, partners, conversation, nobody, txtPartner, controller,
         btnAddFriend, viewport, messages, expressionPanel, input, OnClickGM, OnClickSendPrivate, OnClickCloseChat, OnClickAddFriend,
         OnClickExpressionClick, OnClickOpenFriend);

// Returns whether the partner isn't a friend. Until the list of friends is loaded, nobody counts as a stranger.
static bool isStranger(const ChatUserPrivateData& partner) {
  return (socials()->isInitData || !socials()->uSocial->fids.empty()) && !socials()->isFriend(partner.channel);
}

// --- a partner in the list

Ref<ChatPrivateController> ChatPrivateIconCell::page() const { return object().getAbove<ChatPrivateController>(); }

void ChatPrivateIconCell::UpdateUI() {
  const ChatUserPrivateData& partner = *Data();
  icon->picture = pictureOf(text(partner.pet));
  icon->quality = theme::Quality::none;
  icon->blocksTouches = false;
  setGrey(icon, !partner.state);
  setName(nameText, partner.name);
  setText(statusText, say(partner.state ? "Chat/here" : "Chat/away"));
  statusText->look.colour = partner.state ? theme::good : theme::ash;
  show(nofri, isStranger(partner));
  show(imgSelected, page()->selectChatUserPrivateData == Data());
  rnode->SetNodeName(dotOf(partner.channel));
}

void ChatPrivateIconCell::OnChangedValue() { page()->OnClickIcon(Data()); }

// --- the page

// Shows or hides the page. Before it is shown, the list of partners has been loaded again.
void ChatPrivateController::IsPrivateChoose(bool isChoose) {
  if (!object().activeSelf()) followNewest(viewport);
  object().setActive(isChoose);
  if (!isChoose) return;
  ChatAll::instance->CurChannel("private");
  input->hint = say("Chat/saySomething");
  socials()->onValueChanged.addOnce(this, &ChatPrivateController::followFriends);
  socials()->Get({this, [this] { partners->Reload(); }});  // shows strangers and blocked players, who are known only now
  const auto isWelcome = [this](bool tell) { return !socials()->CheckInBlack(curSelectFid) || unmet(tell, "Friends/isOnBlackList"); };
  needs(btnAddFriend, this, [this](bool tell) { return socials()->mayBefriend(curSelectFid, tell); });
  needs("OnClickSendPrivate", this,
        [this, isWelcome](bool tell) { return isWelcome(tell) && ChatAll::instance->maySay(input->text, "private", tell); });
  if (!chats()->FriendOpenChannel.empty()) curSelectFid = std::exchange(chats()->FriendOpenChannel, "");
  UpdateUI();
  const Port_chat::Partner partner = chats()->partnerOf(curSelectFid);
  if (!partner || partner == chats()->chatUserPrivate) return OnClickGM();
  OnClickIcon(partner);
  partners->tbView->showItem(int(std::ranges::find(partners->dataList, partner) - partners->dataList.begin()));
}

// Lists the partners: those with unread lines first, then those who are online.
void ChatPrivateController::UpdateUI() {
  std::vector<Port_chat::Partner>& all = chats()->ListChatUserPrivate;
  std::ranges::stable_sort(all, std::greater(),
                           [](const Port_chat::Partner& each) { return std::pair(each->CheckShowRed(), each->state); });
  // The server lists a partner only after the first line.
  const Port_chat::Partner asked = std::exchange(chats()->chatUserPrivateOnly, nullptr), kept = asked ? asked : selectChatUserPrivateData;
  if (kept && !chats()->partnerOf(kept->channel)) all.push_back(kept);
  partners->SetList(all);
  partners->Reload();
}

void ChatPrivateController::ReceivedPrivate(const ChatData& line) {
  if (!running()) return;
  if (chats()->partnerOf(line.channel)->chatData.size() == 1) return askForAll();
  UpdateUI();
  const Port_chat::Partner shown = selectChatUserPrivateData;
  if (!shown || shown->channel != line.channel) return;
  after(0, [this, shown] { shown == chats()->chatUserPrivate ? OnClickGM() : OnClickIcon(shown); });  // by then its red dot is lit
}

// Loads all conversations again. A partner's first line here may continue a closed conversation, whose older lines are missing.
void ChatPrivateController::askForAll() {
  chats()->GetPrivateData({this, [this] {
                             if (running()) IsPrivateChoose(true);
                           }});
}

void ChatPrivateController::OnClickIcon(const Port_chat::Partner& partner) {
  select(partner);
  partner->UpdateRead();
  SaveChatPrivateData(partner->channel, true);
  api("Chat.refushStatue", {{"fid", partner->channel}}, {});
}

void ChatPrivateController::OnClickGM() { select(chats()->chatUserPrivate); }

void ChatPrivateController::select(const Port_chat::Partner& partner) {
  const Port_chat::Partner before = std::exchange(selectChatUserPrivateData, partner);
  if (!before || !partner || before->channel != partner->channel) followNewest(viewport);  // else keep the older lines in view
  curSelectFid = ChatAll::instance->curPrivateChannel = partner ? partner->channel : "";
  show(conversation, bool(partner));
  show(nobody, !partner);
  followFriends();
  if (!partner) return;
  setName(txtPartner, partner->name);
  keepsWords(input, "chat " + partner->channel);
  show(controller, partner->channel != ChatUserPrivateData::official);
  UpdateDatalist();
}

// Updates the page when the friends change: the partner may accept a friend request during the conversation.
void ChatPrivateController::followFriends() {
  partners->Reload();
  show(btnAddFriend, !socials()->isFriend(curSelectFid));
}

// Adds the time and a portrait to a sender's text that is only a name.
static ChatData withSender(ChatData line, const ChatUserPrivateData& partner) {
  if (line.name.find(',') != std::string::npos) return line;
  const std::string portrait = line.uid == ownUid() ? "p_" + text(loadedPlayer()->roleId) + ":0" : text(partner.pet);
  line.name = join({line.name, deviceClock(line.chatTime), portrait});
  return line;
}

void ChatPrivateController::UpdateDatalist() {
  if (!selectChatUserPrivateData) return;
  const std::vector<ChatData>& lines = selectChatUserPrivateData->chatData;
  for (; listContent.size() > lines.size(); listContent.pop_back()) destroy(&listContent.back()->object());
  while (listContent.size() < lines.size()) listContent.push_back(putPart<ChatPrivateContent>(messages));
  for (size_t i = 0; i < lines.size(); ++i) {
    listContent[i]->widthMax = 400;
    listContent[i]->CreateChatBubble(withSender(lines[i], *selectChatUserPrivateData));
  }
}

void ChatPrivateController::showOwnLine() {
  UpdateDatalist();
  followNewest(viewport);
}

// --- buttons

void ChatPrivateController::OnClickSendPrivate() {
  if (!ChatAll::instance->curPrivateChannel.empty()) ChatAll::instance->OnClickSendPrivate(input->text, whenSent(input));
}

void ChatPrivateController::OnClickCloseChat() {
  const std::string channel = selectChatUserPrivateData->channel;
  api(this, "Chat.closeChat", {{"fid", channel}}, [this, channel] {
    std::erase(chats()->ListChatUserPrivate, chats()->partnerOf(channel));
    OnClickGM();
    UpdateUI();
  });
}

void ChatPrivateController::OnClickAddFriend() {
  socials()->MakeFriendAskFor(selectChatUserPrivateData->channel, {this, [] { tip()->ViewSys(say("Friends/requestSent")); }});
}

void ChatPrivateController::OnClickExpressionClick() { ExpressionPanel::toggle(expressionPanel, input); }

void ChatPrivateController::OnClickOpenFriend() {
  constexpr int addFriendTab = 1;
  Port_chat::showFriends(addFriendTab);
}

}  // namespace chat
