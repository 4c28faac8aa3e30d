// Checks the wording of texts. texts/wording.yaml lists names that aren't used any more, and characters that the language doesn't have.
#include <algorithm>
#include <cctype>

#include "engine/core/text.h"
#include "tools/pack/pack.h"

static bool isAscii(char c) { return uint8_t(c) < 128; }

// Whether a text has a word, also in the plural: "car" is in "two cars", but not in "scarce". Chinese has no blanks between words.
static bool says(std::string_view text, std::string_view term) {
  const auto goesOn = [&](size_t at) { return at < text.size() && isAscii(text[at]) && std::isalpha(text[at]); };
  for (size_t at = 0; (at = text.find(term, at)) != text.npos; ++at) {
    const size_t end = at + term.size();
    if (!isAscii(term[0]) || !((at && goesOn(at - 1)) || goesOn(end + (end < text.size() && text[end] == 's')))) return true;
  }
  return false;
}

static bool hasHalfWidthSign(std::string_view text) {
  for (size_t i = 1; i < text.size(); ++i)
    if (std::string_view(",.:;!?()[]").find(text[i]) != text.npos && !isAscii(text[i - 1]) &&
        (i + 1 == text.size() || !isAscii(text[i + 1])))
      return true;
  return false;
}

void Content::checkWording(const std::string& file, int line, const std::string& language, const std::string& text) {
  if (std::ranges::any_of(wording["kept"].items(), [&](const Json& kept) { return kept.str() == text; })) return;
  const auto bad = [&](const std::string& why) { wrong(file, line, "\"" + text + "\" " + why); };
  if (text.find("  ") != std::string::npos) bad("has two blanks in a row");
  const std::string plain = lower(text);
  for (const auto& [term, name] : wording[language].members())
    if (says(plain, lower(term))) bad("says " + term + ", which is called " + name.text());
  if (language != "zh_CN") return;
  if (hasHalfWidthSign(text)) bad("has a half-width sign after a Chinese character");
  for (size_t at = 0, begin = 0; at < text.size(); begin = at)
    if (nextCharacter(text, at) >= 0x4E00)
      for (const Json& row : wording["traditional"].items())
        if (const std::string character = text.substr(begin, at - begin); row.str().find(character) != std::string::npos)
          bad("has a traditional character, " + character);
}
