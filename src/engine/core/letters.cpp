#include "engine/core/letters.h"

#include <unicode/uchar.h>
#include <unicode/uspoof.h>

#include <memory>

#include "engine/core/text.h"

// True for invisible marks, such as those that join letters, change the writing direction or choose a letter's form.
static bool hasNoWidth(uint32_t letter) {
  return u_hasBinaryProperty(UChar32(letter), UCHAR_DEFAULT_IGNORABLE_CODE_POINT) || (u_iscntrl(UChar32(letter)) && letter != '\n');
}

bool isBlankLetter(uint32_t letter) {
  constexpr uint32_t emptyBraille = 0x2800;
  return u_isUWhiteSpace(UChar32(letter)) || letter == emptyBraille || hasNoWidth(letter);
}

std::string tidied(std::string_view text) {
  std::string tidy;
  size_t end = 0;  // after the last visible letter
  for (size_t at = 0; at < text.size();) {
    const uint32_t letter = nextCharacter(text, at);
    const bool blank = isBlankLetter(letter);
    if (hasNoWidth(letter) || (blank && tidy.empty())) continue;
    addCharacter(tidy, letter == '\n' ? ' ' : letter);
    if (!blank) end = tidy.size();
  }
  return tidy.substr(0, end);
}

std::string tidiedLower(std::string_view name) {
  const std::string tidy = tidied(name);
  std::string small;
  for (size_t at = 0; at < tidy.size();) addCharacter(small, uint32_t(u_foldCase(UChar32(nextCharacter(tidy, at)), U_FOLD_CASE_DEFAULT)));
  return small;
}

static std::string withSingleBlanks(std::string_view name) {
  std::string single;
  bool afterBlank = false;
  for (size_t at = 0; at < name.size();) {
    const uint32_t letter = nextCharacter(name, at);
    const bool blank = isBlankLetter(letter);
    if (!blank || !afterBlank) addCharacter(single, blank ? ' ' : letter);
    afterBlank = blank;
  }
  return single;
}

// Replaces letters that look alike by the same letter.
static std::string skeleton(const std::string& text) {
  UErrorCode error = U_ZERO_ERROR;
  static const std::unique_ptr<USpoofChecker, void (*)(USpoofChecker*)> letters{uspoof_open(&error), uspoof_close};
  std::string like(text.size() * 8 + 32, 0);
  const int size = uspoof_getSkeletonUTF8(letters.get(), 0, text.data(), int(text.size()), like.data(), int(like.size()), &error);
  return U_SUCCESS(error) ? like.substr(0, size_t(size)) : text;
}

// Returns how a name looks, ignoring capitals. skeleton() turns a capital I into a small l. A capital L doesn't look like that, so it stays
// a capital: "Ian" and "Lan" are different names.
static std::string looks(std::string_view name) {
  const std::string like = skeleton(withSingleBlanks(tidied(name)));
  std::string small;
  for (size_t at = 0; at < like.size();) {
    const uint32_t letter = nextCharacter(like, at);
    addCharacter(small, letter == 'L' ? letter : uint32_t(u_foldCase(UChar32(letter), U_FOLD_CASE_DEFAULT)));
  }
  return skeleton(small);
}

// Returns how a name reads. Letters of other alphabets become the Latin letters that they look like.
static std::string reads(std::string_view name) {
  std::string latin;
  for (size_t from = 0, at = 0; at < name.size(); from = at) {
    const bool isOther = nextCharacter(name, at) > 127;
    const std::string letter(name.substr(from, at - from)), like = isOther ? skeleton(letter) : letter;
    latin += like.size() == 1 ? like : letter;
  }
  return withSingleBlanks(tidiedLower(latin));
}

bool sameName(std::string_view a, std::string_view b) { return reads(a) == reads(b) || looks(a) == looks(b); }

bool namesLike(std::string_view name, std::string_view word) {
  const auto holds = [](const std::string& all, const std::string& part) { return all.find(part) != std::string::npos; };
  return holds(reads(name), reads(word)) || (len16(word) > 1 && holds(looks(name), looks(word)));
}

int widthOf(std::string_view text) {
  int width = 0;
  for (size_t at = 0; at < text.size();) {
    const uint32_t character = nextCharacter(text, at);
    width += character > 0xFFFF ? 4 : character > 127 || character == '?' ? 2 : 1;
  }
  return width;
}
