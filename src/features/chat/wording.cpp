/*
 * Builds the markup of chat lines: colour tags, sprite tags for expressions, portrait codes and
 * the link. A message takes one of two paths. FormatMessage strips entities and size tags and
 * turns the codes into sprite tags, while drawnMessage also limits the length and escapes the
 * text. The escaping comes before the codes are replaced, or it would break the sprite tags made
 * from them.
 */
#include "features/chat/wording.h"

#include <algorithm>

#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "framework/Util.h"
#include "services/Language.h"

namespace chat {

static std::string coloured(std::string_view colour, const std::string& words) {
  return "<color=#" + std::string(colour) + ">" + words + "</color>";
}

std::string GetChatString(ChatStringType type, const std::string& words) {
  using enum ChatStringType;
  switch (type) {
    case Vip: return coloured("FFFFFF", "[" + say("Chat/vipMark") + words + "]");
    case Lv: return coloured("FFFFFF", "[" + say("Number/lv") + words + "]");
    case MyMsg:
    case OtherMsg:
    case SysMsg: return coloured("AFD3EA", words);
    case SysName: return " " + coloured("FFFFFFFF", words);
    case GuildDice: return coloured("FFFFFFFF", words);
    case Time:
    case MyName:
    case OtherName: return coloured("FFFFFF", words);
  }
  return {};
}

// Types other than Vip, the two names and the two messages give an empty string, so SysMsg has a
// text in GetChatString but none here.
std::string GetPriavteChatString(ChatStringType type, const std::string& words) {
  using enum ChatStringType;
  if (type == Vip) return coloured("00D4FFFF", "[" + say("Chat/vipMark") + words + "]");
  if (type == MyName || type == OtherName) return coloured("D2B87DFF", words);
  return type == MyMsg || type == OtherMsg ? coloured("a6682c", words) : "";
}

// Removes the text from each "&#" to the last ";" before the next ">".
static void eraseEntities(std::string& content) {
  for (size_t at = 0; (at = content.find("&#", at)) != std::string::npos;) {
    // Without a ">" the count becomes huge, and substr cuts it to the rest of the text.
    const std::string_view reach = std::string_view(content).substr(at, content.find('>', at) - at);
    if (const size_t end = reach.rfind(';'); end == std::string::npos) at += reach.size();
    else content.erase(at, end + 1);
  }
}

static void eraseSizes(std::string& content) {
  for (size_t at = 0; (at = content.find('<', at)) != std::string::npos;) {
    const size_t word = at + 1 + (content[at + 1] == '/');
    const size_t end = sameWord(std::string_view(content).substr(word, 4), "size") ? content.find('>', at) : std::string::npos;
    if (end == std::string::npos) ++at;
    else content.erase(at, end - at + 1);
  }
}

// Entities go first because one can split a size tag: "<si&#8203;ze=40>" becomes "<size=40>",
// which eraseSizes then finds.
std::string ClearRichText(std::string content) {
  eraseEntities(content);
  eraseSizes(content);
  return content;
}

// Replaces the codes of expressions, "/" with four digits, by what `make` returns for the digits.
template <class Make> static std::string withCodes(std::string_view message, Make make) {
  std::string made;
  for (size_t at = 0; at < message.size(); ++at) {
    // Exactly four digits are taken, so "/12345" is the code 1234 followed by a "5". Fewer than
    // four stay as text.
    const std::string_view digits = message[at] == '/' ? message.substr(at + 1, 4) : "";
    if (digits.size() == 4 && digits.find_first_not_of("0123456789") == std::string_view::npos) {
      made += make(std::string(digits));
      at += 4;
    } else made += message[at];
  }
  return made;
}

std::string FormatMessage(std::string message) {
  return withCodes(ClearRichText(std::move(message)), [](const std::string& digits) { return "<sprite name=/" + digits + ">"; });
}

std::string withoutCodes(std::string_view message) {
  return withCodes(message, [](const std::string&) { return ""; });
}

// With a head icon the phase is ignored. Otherwise role 1001 gives "p_1001:0" in phase 1 and
// "p_1001_3:0" in phase 3.
std::string ChatIcon(int phase) {
  const std::string hero = "p_" + text(loadedPlayer()->roleId), head = port<PetPort>()->getMainRoleHeadIconName();
  if (!head.empty()) return hero + "|d_" + head;
  return hero + (phase >= 2 ? "_" + text(phase) : "") + ":0";
}

// Puts an empty pair of tags after each "<", so that it can't begin a tag.
std::string asText(std::string words) { return replaced(std::move(words), "<", "<<i></i>"); }

static std::string drawnCode(const std::string& digits) {
  const ChatConfig::Icon* icon = ChatConfig::GetIcon(digits);
  if (!icon) return "/" + digits;
  std::string colour;
  // Takes six hex digits from the highest down, which keeps leading zeros: 0x00FF00 gives
  // "00FF00".
  for (int shift = 20; shift >= 0; shift -= 4) colour += "0123456789ABCDEF"[icon->colour >> shift & 15];
  return coloured(colour, "<sprite name=symbols/" + icon->symbol + ">");
}

std::string drawnMessage(const std::string& message, int most) {
  constexpr size_t mostBytes = 2000;  // the rest is ignored
  // Cutting by bytes can split a character, so validUtf8 has to come after substr.
  std::string words = validUtf8(CleanRichText(ClearRichText(message.substr(0, mostBytes))));
  // Line breaks become spaces too, which keeps the text one paragraph. The parameter is unsigned
  // because bytes of non-ASCII letters could be negative as plain char and would be replaced as
  // well.
  std::ranges::replace_if(
      words, [](unsigned char c) { return c < ' '; }, ' ');
  if (len16(words) > most) words = cut16(words, 0, most) + "…";
  return withCodes(asText(words), drawnCode);
}

std::string linkLabel() { return " " + coloured("F6DA94", "<u><link=goto>" + say("Chat/go") + "</link></u>"); }

}  // namespace chat
