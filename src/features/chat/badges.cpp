// The chat's red dots: one for each partner who waits for an answer.
#include "features/chat/Port_chat.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace chat {

static std::string nodeOf(std::string_view channel) { return "chat_pri_uid_" + std::string(channel); }
std::string dotOf(std::string_view channel) { return std::string(privateDots) + "/" + nodeOf(channel); }

void SaveChatPrivateData(const std::string& channel, bool isRead) {
  const Ref<Node_Red> tab = redV2() ? redV2()->GetNodeRedFromRoot(privateDots) : nullptr;
  if (!tab || channel == ChatUserPrivateData::official) return;
  tab->add(nodeOf(channel))->serverRed = !isRead;
  updateRed(chatDots);
}

namespace {

// The server lights it for what came while he was away.
struct Node_ChatPrivate : Node_Of<BtnFuncCellType::l聊天> {
  using Node_Of::Node_Of;
  bool GetSelfRed() override { return redV2()->GetServerIDStatus(RedNodeType::Chat); }
};

const RedBranch partnersDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  root.add<Node_Of<BtnFuncCellType::l聊天>>("chat")->add<Node_ChatPrivate>("chat_tab_private");
  chats()->OnChatUserPrivateDataNew.add(&reds, [](Port_chat::Partner partner) {
    if (partner->CheckShowRed()) SaveChatPrivateData(partner->channel, false);
  });
  chats()->OnReceivedChat.add(&reds, [](std::string type, const Json& push) {
    if (type == "privateChat") SaveChatPrivateData(push["channel"].text(), false);
  });
}};

}  // namespace
}  // namespace chat
