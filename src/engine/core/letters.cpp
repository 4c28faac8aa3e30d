#include "engine/core/letters.h"

#include <unicode/uchar.h>

#include "engine/core/text.h"

// Marks that join letters, turn their direction or choose their form.
static bool hasNoWidth(uint32_t letter) {
  return u_hasBinaryProperty(UChar32(letter), UCHAR_DEFAULT_IGNORABLE_CODE_POINT) || (u_iscntrl(UChar32(letter)) && letter != '\n');
}

bool isBlankLetter(uint32_t letter) {
  constexpr uint32_t emptyBraille = 0x2800;
  return u_isUWhiteSpace(UChar32(letter)) || letter == emptyBraille || hasNoWidth(letter);
}

std::string tidied(std::string_view text) {
  std::string tidy;
  size_t end = 0;  // of the last letter that can be seen
  for (size_t at = 0; at < text.size();) {
    const uint32_t letter = nextCharacter(text, at);
    const bool blank = isBlankLetter(letter);
    if (hasNoWidth(letter) || (blank && tidy.empty())) continue;
    addCharacter(tidy, letter);
    if (!blank) end = tidy.size();
  }
  return tidy.substr(0, end);
}

std::string readAs(std::string_view name) {
  const std::string tidy = tidied(name);
  std::string small;
  for (size_t at = 0; at < tidy.size();) addCharacter(small, uint32_t(u_foldCase(UChar32(nextCharacter(tidy, at)), U_FOLD_CASE_DEFAULT)));
  return small;
}

static std::string withSingleBlanks(const std::string& name) {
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

bool sameName(std::string_view a, std::string_view b) { return withSingleBlanks(readAs(a)) == withSingleBlanks(readAs(b)); }
