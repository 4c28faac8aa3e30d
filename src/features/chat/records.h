// Lines of the chat, those who say them, and the private conversations.
#pragma once
#include <map>

#include "engine/core/describe.h"

namespace chat {

enum class ChatMsgType { MyMsg, OtherMsg, SysMsg, WorldMsg, PrivateMsg, GuildMsg };
enum class ChatStringType { Time, Vip, MyName, MyMsg, OtherName, OtherMsg, SysName, SysMsg, GuildDice, Lv };
enum class ChatJumpType { NOT = 1, GUILD, PRIVATE, NOTICE };  // the window's pages: world, guild, private, system
enum class SocialFlowerJumpType { SOCIALNOTICE, SOCIALFLOWERONE, SOCIALFLOWERTWO };

struct ChatData {
  std::string name, msg;  // name: the sender's text
  ChatMsgType type = ChatMsgType::OtherMsg;
  std::string channel = {};  // "world", "guild", "sys", "private", or a partner's uid
  int chatTime = 0;
  int jump = 0;  // the kind of its link; 0: none
  bool isread = false;
  std::string uid = {};    // of a private line's sender
  std::string prote = {};  // what its link leads to
  bool isOld = false;      // it was said before he listened
};

struct ChatAllMsgData {
  ChatMsgType chatMsy;  // its channel
  ChatData chatData;
};

// A partner, as the page with name tabs knows him.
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
  int state = 0;  // 0: away
  int pet = 0;    // his avatar
  int phase = 1;
  std::vector<ChatData> chatData;
  Check isCheck = unknown;

 private:
  void readPartner(const Json& partner);
};

// What a sender's text tells. It is fields between commas, in one of these orders:
//   name, level, time [, uid [, portrait [, vip [, plain name]]]]      the window, the herald
//   name, time, portrait [, vip]                                       private lines
//   name, level, uid [, portrait [, vip]]                              two-sided bubbles
//   [time] name, uid                                                   the small box
// Of any other only the first field counts, as the name.
struct Sender {
  static Sender parse(std::string_view text);
  bool isOwn() const;
  bool isNobody() const { return name.empty() && !isSystem; }  // a line of his would look like a notice

  std::string name, time, uid, portrait;  // portrait: an avatar's id, or an award's code
  std::string plainName;
  int lv = 0, vip = 0;
  bool isSystem = false;  // a name alone, or level 0
};
std::string pictureOf(const std::string& portrait);  // what isn't known is the first avatar
std::string ownUid();
std::string serverClock(int64_t stamp);  // "08:30"
std::string deviceClock(int64_t stamp);

// How the chat's views look.
struct ChatConfig {
  static constexpr int ChatNum = 20;  // lines that a list shows
  struct Icon {
    std::string symbol;
    uint32_t colour;
  };
  static const std::map<std::string, Icon, std::less<>>& iconsList();  // the expressions, by their four digits
  static const Icon* GetIcon(std::string_view key);
};

// Before it takes one more, a full list loses its oldest.
template <class T> void append(std::vector<T>& list, size_t most, T item) {
  if (list.size() >= most) list.erase(list.begin());
  list.push_back(std::move(item));
}

}  // namespace chat
