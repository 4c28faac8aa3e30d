/*
 * Walks through the text piece by piece, where a piece is a whole tag, a run of digits or one
 * other character, and puts commas only into runs that pass as amounts.
 */
#include "engine/interface/amounts.h"

static bool isDigit(char c) { return c >= '0' && c <= '9'; }

// True if the four digits before this text are a year: "-06-17", "年".
static bool endsYear(std::string_view rest) {
  // In "1500-2000" a digit stands where a date has its second hyphen, so 1500 is an amount and not
  // a year.
  return rest.starts_with("年") || (rest.size() > 1 && rest[0] == '-' && isDigit(rest[1]) && (rest.size() < 4 || !isDigit(rest[3])));
}

std::string withSeparators(std::string_view text) {
  const auto isLetter = [](char c) { return (c | 32) >= 'a' && (c | 32) <= 'z'; };
  std::string all;
  for (size_t at = 0; at < text.size();) {
    const size_t tag = text[at] == '<' ? text.find('>', at) : std::string_view::npos;
    const bool isTag = tag != std::string_view::npos;
    size_t end = isTag ? tag + 1 : at + 1;
    while (!isTag && isDigit(text[at]) && end < text.size() && isDigit(text[end])) ++end;
    const char before = at ? text[at - 1] : ' ', after = end < text.size() ? text[end] : ' ';
    const bool amount = !isTag && isDigit(text[at]) && !isLetter(before) &&
                        std::string_view(".,_#").find(before) == std::string_view::npos && !isLetter(after) &&
                        !(end - at == 4 && endsYear(text.substr(end)));
    for (; at < end; ++at) {
      all += text[at];
      // A comma follows when the number of digits left is a multiple of three: in 12000 that is
      // after the 2.
      if (amount && end - at > 1 && (end - at - 1) % 3 == 0) all += ',';
    }
  }
  return all;
}
