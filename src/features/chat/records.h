// Chat lines, their senders, and private conversations.
#pragma once
#include <map>

#include "engine/core/describe.h"

namespace chat {

enum class ChatMsgType { MyMsg, OtherMsg, SysMsg, WorldMsg, PrivateMsg, GuildMsg };
enum class ChatStringType { Time, Vip, MyName, MyMsg, OtherName, OtherMsg, SysName, SysMsg, GuildDice, Lv };
enum class ChatJumpType { NOT = 1, GUILD, PRIVATE, NOTICE };  // the window's pages: world, guild, private, system
enum class SocialFlowerJumpType { SOCIALNOTICE, SOCIALFLOWERONE, SOCIALFLOWERTWO };

struct ChatData {
  std::string name, msg;  // name: what Sender::parse reads
  ChatMsgType type = ChatMsgType::OtherMsg;
  std::string channel = {};  // "world", "guild", "sys", "private", or a partner's uid
  int chatTime = 0;
  int jump = 0;  // the kind of the line's link; 0: no link
  bool isread = false;
  std::string uid = {};    // the sender of a private line
  std::string prote = {};  // the link's target
  bool isOld = false;      // the line comes from the history
};

struct ChatAllMsgData {
  ChatMsgType chatMsy;  // the channel, for the mixed list
  ChatData chatData;
};

// A partner, for the page with name tabs.
struct ChatUserData {
  std::string name, lv, vip;
  int state = 0, pet = 0;
};

// A partner with the conversation, the oldest line first.
struct ChatUserPrivateData : Object {
  enum Check { unknown, unread, seen };
  static constexpr std::string_view official = "0";  // the channel of the game's own herald

  explicit ChatUserPrivateData(const Json& partner);
  void UpdateData(const Json& push);
  void UpdateData(ChatData line);
  bool CheckShowRed();
  void UpdateRead() { isCheck = seen; }

  std::string name, lv, vip, channel, dressid;
  int state = 0;  // 0: offline
  int pet = 0;    // the partner's avatar
  int phase = 1;
  std::vector<ChatData> chatData;
  Check isCheck = unknown;

 private:
  void readPartner(const Json& partner);
};

// The sender of a line, read from the line's `name`. That text has fields between commas, in one of these orders:
//   name, level, time [, uid [, portrait [, vip [, plain name]]]]      the window, the herald
//   name, time, portrait [, vip]                                       private lines
//   name, level, uid [, portrait [, vip]]                              two-sided bubbles
//   [time] name, uid                                                   the small box
// Of any other text only the first field is read, as the name.
struct Sender {
  static Sender parse(std::string_view text);
  bool isOwn() const;
  bool isNobody() const { return name.empty() && !isSystem; }  // such lines aren't shown: without a name, they would look like notices

  std::string name, time, uid, portrait;  // portrait: an avatar's id, or an award's code
  std::string plainName;
  int lv = 0, vip = 0;
  bool isSystem = false;  // the text is only a name, or has level 0
};
std::string pictureOf(const std::string& portrait);  // the first avatar if the portrait isn't known
std::string ownUid();
std::string serverClock(int64_t stamp);  // "08:30"
std::string deviceClock(int64_t stamp);

// Settings of the chat's views.
struct ChatConfig {
  static constexpr int ChatNum = 20;  // lines that a list shows
  struct Icon {
    std::string symbol;
    uint32_t colour;
  };
  static const std::map<std::string, Icon, std::less<>>& iconsList();  // the expressions, by their four digits
  static const Icon* GetIcon(std::string_view key);
};

// Adds an item. If the list is full, the oldest one goes.
template <class T> void append(std::vector<T>& list, size_t most, T item) {
  if (list.size() >= most) list.erase(list.begin());
  list.push_back(std::move(item));
}

}  // namespace chat
