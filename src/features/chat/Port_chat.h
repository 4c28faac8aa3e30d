// Every chat line that the player receives, by channel, and the private conversations.
#pragma once
#include "features/chat/records.h"
#include "framework/port.h"
#include "net/api.h"

namespace chat {

class Port_chat : public Port {
 public:
  using Partner = Ref<ChatUserPrivateData>;
  static constexpr double pause = 5;  // seconds between two of the player's lines to the world

  Event<const ChatData&> onReceivedWorld, onReceivedSys, onReceivedGuild;
  Event<const ChatData&> onReceivedSysMain, onReceivedGuildMain;  // raised for the chat strip in town
  Event<const ChatData&> onReceivedPrivate;                       // the line has the partner's name and channel
  Event<const ChatData&> onReceivedHorn;                          // a world line sent with a horn
  Event<std::string> onReceivedFlower;
  Event<bool> onOpenChat;  // true: the window opens; false: it has closed
  Event<std::string> MyReceived;
  Event<std::string, const Json&> OnReceivedChat;
  Event<Partner> OnChatUserPrivateDataNew;

  std::vector<ChatData> worldChat, guildChat, sysChat;
  std::vector<ChatAllMsgData> allChat;
  double lastWorldChatTime = -10;
  bool HaveWorldNew = false, HaveSysNew = false;

  void Received(const std::string& type, const Json& push);
  void LoadGuildChatData(const Json& lines);
  void ClearWorldData() {
    worldChat.clear();
    allChat.clear();
  }
  void forget(const std::string& uid);  // removes all public lines of this player
  void SaveWorld(ChatData line);
  void SaveGuild(ChatData line);
  bool isTooSoon() const;

  void ToApiGetWorld(Reply then) { api("Chat.getWorldChat", {}, std::move(then)); }
  void ToApiGetSystem(Reply then) { ToApiGetWorld(std::move(then)); }
  void ToApiGetGuild(Reply then);

  // --- private conversations
  std::vector<Partner> ListChatUserPrivate;
  Partner chatUserPrivate;        // the herald, who speaks for the game
  Partner chatUserPrivateOnly;    // just opened by the player, and not in the list yet
  std::string FriendOpenChannel;  // the window opens with this partner's conversation

  void GetPrivateData(Callback<> then);
  void ToApiGetPrivate(Callback<> then);
  void SetPrivateN(const Json& partners);
  void AddPrivateChat(const std::string& uid, Callback<> done = {}, Callback<> closed = {});
  void UpdatePrivateData(ChatData line);  // adds one of the player's own lines
  void SaveRedRecord();
  Partner partnerOf(std::string_view channel) const;
  bool IsShowRed() const;
  static void reopen(std::string_view channel);  // shows a closed conversation again

  // --- private conversations on the page with name tabs
  bool isInitPrivate = false;
  std::vector<std::string> privateIndex;
  std::map<std::string, ChatUserData> privateChatUser;
  std::map<std::string, std::vector<ChatData>> privateChat;
  std::map<std::string, int> privateNums;  // unread lines
  int privateNumForLogin = 0;

  void SetPrivate(const Json& partners);
  void SavePrivateUser(const ChatUserData& partner, const std::string& uid);
  void SavePrivate(const std::string& name, const std::string& msg, ChatMsgType type, const std::string& uid);
  void removePrivateChat(const std::string& uid);
  int privateNum() const;
  bool IsTipOnBaseCamp() const { return privateNum() > 0; }
  bool isShowRed() const { return HaveWorldNew || HaveSysNew || IsTipOnBaseCamp(); }

  static void ChatJump(SocialFlowerJumpType kind);
  static void showFriends(int tab = 0);  // 0: the window chooses
  void Destroy() override;

 private:
  void ReceivedWorld(const Json& push);
  void ReceivedGuild(const Json& push, bool isLoad);
  void ReceivedSys(const Json& push);
  void ReceivedPrivate(const Json& push);
  void SaveAll(ChatMsgType channel, ChatData line);
  void showConversation(const Callback<>& closed);
};
inline Ref<Port_chat> chats() { return port<Port_chat>(); }

// The red dots of private conversations.
inline constexpr const char *chatDots = "root/chat", *privateDots = "root/chat/chat_tab_private";
std::string dotOf(std::string_view channel);
void RemoveChatPrivate(const std::string& channels);  // channels: the partners' ids, such as "12,15"
void SaveChatPrivateData(const std::string& channel, bool isRead);

}  // namespace chat
