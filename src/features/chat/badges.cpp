// The chat's red dots: one for each partner with unread lines.
#include "data/player/UserPort.h"
#include "features/chat/Port_chat.h"
#include "features/friends/SocialBLL.h"
#include "net/SocketController.h"
#include "net/refusal.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/views/UIViewManager.h"

namespace chat {

static std::string nodeOf(std::string_view channel) { return "chat_pri_uid_" + std::string(channel); }
std::string dotOf(std::string_view channel) { return std::string(privateDots) + "/" + nodeOf(channel); }

namespace {

struct Node_ChatPrivateRecevice : Node_Of<BtnFuncCellType::l聊天> {
  using Node_Of::Node_Of;
  bool isReceive = false;  // this partner has written something that the player hasn't read
  bool GetSelfRed() override { return isReceive; }
};

}  // namespace

void RemoveChatPrivate(const std::string& channels) {
  for (const std::string& channel : split(channels)) redV2()->RemoveRedNode(dotOf(channel));
  updateRed(chatDots);
}

void SaveChatPrivateData(const std::string& channel, bool isRead) {
  const Ref<Node_Red> tab = redV2() ? redV2()->GetNodeRedFromRoot(privateDots) : nullptr;
  if (!tab || channel == ChatUserPrivateData::official || (loadedPlayer() && channel == text(loadedPlayer()->uid))) return;
  const Ref<Node_Red> node = tab->add(nodeOf(channel))->add<Node_ChatPrivateRecevice>("recevice");
  static_cast<Node_ChatPrivateRecevice&>(*node).isReceive = !isRead;
  updateRed(chatDots);
}

namespace {

// The server lights this dot for lines that came while the player was offline.
struct Node_Chat : Node_Of<BtnFuncCellType::l聊天> {
  using Node_Of::Node_Of;
  bool GetSelfRed() override { return serverRed || redV2()->GetServerIDStatus(RedNodeType::Chat); }
};

const RedBranch partnersDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  root.add<Node_Of<BtnFuncCellType::l聊天>>("chat")->add<Node_Chat>("chat_tab_private");
  chats()->OnChatUserPrivateDataNew.add(&reds, [](Port_chat::Partner partner) {
    if (partner->CheckShowRed()) SaveChatPrivateData(partner->channel, false);
  });
  // After a lost connection, the game asks for the lines that it missed. An open chat window does so itself.
  SocketServer::handlers("local_connect").add(&reds, [] {
    const Asking now{.unseen = true};
    const bool isIn = loadedPlayer() && !SocketController::isUpdateBlock;
    if (isIn && !UIViewManager::HasPanelActiv("Chat")) chats()->GetPrivateData({});
  });
  // A blocked partner's dot goes out. The server has one dot for all partners, so the game asks which others have unread lines.
  socials()->onBlocked.add(&reds, [](const std::string& uid) {
    const Asking now{.unseen = true};
    RemoveChatPrivate(uid);
    chats()->ToApiGetPrivate({});
  });
  chats()->OnReceivedChat.add(&reds, [](std::string type, const Json& push) {
    if (type == "privateChat") SaveChatPrivateData(push["channel"].text(), false);
  });
}};

}  // namespace
}  // namespace chat
