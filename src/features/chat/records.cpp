/*
 * Turns chat data into records: private conversations from JSON, and senders from the
 * comma-separated text in a line's name. A conversation is built whole from the partner's data and
 * then grows line by line through UpdateData, which keeps it sorted by time. Sender::parse tries
 * one field layout after another until one fits completely, then tidies the names. The remaining
 * functions supply what the views draw: portraits, clock texts and expression icons.
 */
#include "features/chat/records.h"

#include <algorithm>

#include "data/player/UserPort.h"
#include "framework/Util.h"
#include "ui/cells/CommonCellData.h"
#include "ui/func/Func.h"

namespace chat {

// --- private conversations

static ChatData privateLine(const Json& message) {
  return {.name = message["name"].text(),
          .msg = message["msg"].text(),
          .type = message["type"] == "0" ? ChatMsgType::MyMsg : ChatMsgType::OtherMsg,
          .channel = message["channel"].text(),
          .chatTime = as<int>(message["time"]),
          .jump = as<int>(message["jump"]),
          .isread = as<bool>(message["isread"]),
          .uid = message["uid"].text()};
}

ChatUserPrivateData::ChatUserPrivateData(const Json& partner) : dressid(partner["dressid"].text()) {
  readPartner(partner);
  for (const Json& message : partner["Chat"].items()) chatData.push_back(privateLine(message));
  // The sort is stable, so lines with the same chatTime stay in the order in which they came.
  std::ranges::stable_sort(chatData, {}, &ChatData::chatTime);
}

void ChatUserPrivateData::readPartner(const Json& partner) {
  name = partner["userName"].text();
  lv = partner["lv"].text();
  vip = partner["vip"].text();
  state = as<int>(partner["state"]);
  pet = as<int>(partner["pet"]);
  channel = partner["channel"].text();
}

// Here "Chat" holds a single line, whereas the constructor reads a list of them. The dressid is
// not refreshed by a push.
void ChatUserPrivateData::UpdateData(const Json& push) {
  readPartner(push);
  UpdateData(privateLine(push["Chat"]));
}

void ChatUserPrivateData::UpdateData(ChatData line) {
  chatData.push_back(std::move(line));
  std::ranges::stable_sort(chatData, {}, &ChatData::chatTime);
  // This relies on the sort just above, which puts the oldest line first. A late arrival older
  // than the rest can therefore be the one that goes.
  if (chatData.size() >= ChatConfig::ChatNum) chatData.erase(chatData.begin());
}

// The lines are searched only while the state is unknown. Once found, unread lasts until
// UpdateRead, and after that the answer is false without another search. The player's own lines
// don't count as waiting.
bool ChatUserPrivateData::CheckShowRed() {
  const auto waits = [own = ownUid()](const ChatData& line) { return !line.isread && line.uid != own; };
  if (isCheck == unknown && std::ranges::any_of(chatData, waits)) isCheck = unread;
  return isCheck == unread;
}

// --- senders

static bool isNumber(std::string_view field) {
  // Nine digits are the limit because 999999999 still fits into an int, so std::stoi can't
  // overflow on a field that passed.
  return !field.empty() && field.size() <= 9 && field.find_first_not_of("0123456789") == std::string_view::npos;
}
static bool isClock(std::string_view field) {
  return field.size() == 5 && field[2] == ':' && isNumber(field.substr(0, 2)) && isNumber(field.substr(3));
}
static bool isPortrait(std::string_view field) { return isNumber(field) || field.find('_') != std::string_view::npos; }

// Each letter of a layout is a field after the name: (l)evel, (t)ime, (u)id, (p)ortrait, (v)ip, plain (n)ame. False: the text doesn't fit.
static bool readLayout(std::string_view layout, size_t least, const std::vector<std::string>& fields, Sender& to) {
  // `fields` must not be empty, or the unsigned subtraction would wrap around; parse returns early
  // in that case.
  if (fields.size() - 1 < least || fields.size() - 1 > layout.size()) return false;
  // The fields go into a copy, so a layout that fails halfway leaves nothing behind for the next
  // attempt.
  Sender read = to;
  for (size_t i = 1; i < fields.size(); ++i) {
    const char kind = layout[i - 1];
    const std::string field = kind == 't' ? CleanRichText(fields[i]) : fields[i];
    const bool fits = kind == 't' ? isClock(field) : kind == 'p' ? isPortrait(field) : kind == 'n' || isNumber(field);
    if (!fits) return false;
    if (kind == 'l') {
      read.lv = std::stoi(field);
      // Level 0 marks a system sender, even if the text has all its other fields.
      read.isSystem = read.lv == 0;
    } else if (kind == 't') read.time = field;
    else if (kind == 'u') read.uid = field;
    else if (kind == 'p') read.portrait = field;
    else if (kind == 'v') read.vip = std::stoi(field);
    else read.plainName = field;
  }
  to = std::move(read);
  return true;
}

Sender Sender::parse(std::string_view text) {
  constexpr int longestName = 32;
  const std::vector<std::string> fields = splitAll(text, ",");
  Sender sender;
  sender.isSystem = fields.size() < 2;
  if (fields.empty()) return sender;
  std::string name = fields[0];
  // In "[08:30] Ann,77" the brackets are at 0 and 6 and the clock at 1 to 5. Removing the first 8
  // characters leaves "Ann", and 77 becomes the uid.
  const bool stamped = name.size() > 8 && name[0] == '[' && name[6] == ']' && isClock(name.substr(1, 5));
  if (stamped && readLayout("u", 1, fields, sender)) {
    sender.time = name.substr(1, 5);
    // A clock is never a number, so these layouts exclude each other. "Ann,12,08:30" fits the
    // first, "Ann,08:30,5" the second and "Ann,12,77" the third. If none fits, the name alone is
    // kept and the sender isn't marked as system.
    name.erase(0, 8);
  } else if (!readLayout("ltupvn", 2, fields, sender) && !readLayout("tpv", 2, fields, sender)) readLayout("lupv", 2, fields, sender);

  const auto oneLine = [](const std::string& words) {
    std::string line = cut16(trimmed(CleanRichText(words)), 0, longestName);
    // Line breaks and other control characters become spaces, so a name stays on one row. The
    // unsigned type matters: as negative chars, the bytes of letters beyond ASCII would be
    // replaced too.
    std::ranges::replace_if(
        line, [](unsigned char c) { return c < ' '; }, ' ');
    return line;
  };
  sender.name = oneLine(name);
  sender.plainName = sender.plainName.empty() ? sender.name : oneLine(sender.plainName);
  return sender;
}

// ownUid is empty until a player is loaded, so without the first check a sender with no uid would
// pass for the player.
bool Sender::isOwn() const { return !uid.empty() && uid == ownUid(); }

// An award code that leads to no row falls through to the avatars. The result is empty only if
// there is no avatar at all, or if the chosen picture itself is empty.
std::string pictureOf(const std::string& portrait) {
  if (portrait.find('_') != std::string::npos) {
    const AwardEntry code = Award2Dict(portrait);
    const bool known = (code.type == "p" || code.type == "i") && isNumber(code.id);
    if (const Ref<Object> row = known ? Award2BaseData(code.type, std::stoi(code.id)) : nullptr) return CommonCellData(row).picture();
  }
  Ref<Base_avatar> avatar = UserPort::ListBaseAvatar.find(as<int>(Json(portrait)));
  if (!avatar) avatar = UserPort::ListBaseAvatar.first([](const Base_avatar&) { return true; });
  return avatar ? port<UserPort>()->GetHeadIcon_Sprite(avatar->id) : "";
}

std::string ownUid() { return loadedPlayer() ? text(loadedPlayer()->uid) : ""; }

static std::string clockOf(const DateTime& time) { return padded(time.hour, 2) + ":" + padded(time.minute, 2); }
std::string serverClock(int64_t stamp) { return clockOf(Func::GetTime(stamp)); }
std::string deviceClock(int64_t stamp) { return clockOf(Func::StampToDateTime(stamp)); }

// --- expressions

const std::map<std::string, ChatConfig::Icon, std::less<>>& ChatConfig::iconsList() {
  constexpr uint32_t gold = 0xF6DA94, red = 0xFF7F6C, green = 0x86D077, blue = 0x7CBEF5, amber = 0xFFB35C, pale = 0xF3E9D2;
  static const std::map<std::string, Icon, std::less<>> icons{
      {"0000", {"thumb-up", green}},      {"0001", {"thumb-down", red}},     {"0002", {"hearts", red}},
      {"0003", {"broken-heart", red}},    {"0004", {"imp-laugh", amber}},    {"0005", {"gluttonous-smile", gold}},
      {"0006", {"surprised", gold}},      {"0007", {"tear-tracks", blue}},   {"0008", {"angry-eyes", red}},
      {"0009", {"sleepy", blue}},         {"0010", {"think", gold}},         {"0011", {"shrug", gold}},
      {"0012", {"shaking-hands", amber}}, {"0013", {"beer-stein", amber}},   {"0014", {"rose", red}},
      {"0015", {"crossed-swords", pale}}, {"0016", {"shield", blue}},        {"0017", {"crown", gold}},
      {"0018", {"laurels-trophy", gold}}, {"0019", {"happy-skull", pale}},   {"0020", {"campfire", amber}},
      {"0021", {"two-coins", gold}},      {"0022", {"rolling-dices", pale}}, {"0023", {"clover", green}}};
  return icons;
}

// The map is static and constant, so the returned pointer stays valid after the call. Its
// transparent comparison finds a string_view without building a string. An unknown key gives null.
const ChatConfig::Icon* ChatConfig::GetIcon(std::string_view key) {
  const auto found = iconsList().find(key);
  return found == iconsList().end() ? nullptr : &found->second;
}

}  // namespace chat
