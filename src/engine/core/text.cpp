/*
 * Converts numbers to text and back into range, fills in patterns, and takes strings apart.
 * Everything that counts or repairs characters walks the text with nextCharacter, which always
 * moves on by at least one byte, so those loops end even on invalid UTF-8. The number formatting
 * uses to_chars, which ignores the system language.
 */
#include "engine/core/text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

template <class N> static std::string shortest(N value) {
  char buffer[64];
  // to_chars writes no closing zero, so the returned end pointer sets the length.
  return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr};
}
std::string text(double value) { return shortest(value); }
std::string text(float value) { return shortest(value); }

// Rounds the digits that a person would write: 0.145 is rounded up, although the nearest double is slightly less.
std::string decimals(double value, int most, int least) {
  if (!std::isfinite(value)) return shortest(value);
  char buffer[400];
  // The sign is left off here and put back at the end. The largest double has 309 digits before
  // the point, which the buffer holds.
  std::string digits(buffer, std::to_chars(buffer, buffer + sizeof buffer, std::abs(value), std::chars_format::fixed).ptr);
  size_t point = digits.find('.');
  if (point == std::string::npos) {
    point = digits.size();
    digits += '.';
  }
  // Pads with zeros so that the digit after the last one kept exists, as it decides the rounding.
  // For 0.145 and most = 2 that digit is 5, so 0.14 becomes 0.15.
  digits.resize(std::max(digits.size(), point + 2 + size_t(most)), '0');
  const bool up = digits[point + 1 + size_t(most)] >= '5';
  digits.resize(point + 1 + size_t(most));
  if (up) {
    size_t i = digits.size();
    // Carries the one to the left through nines and over the point. With most = 1, 9.99 is cut to
    // 9.9, turns into 0.0, gets a 1 in front and ends as 10.
    while (i-- > 0) {
      if (digits[i] == '.') continue;
      if (digits[i] != '9') {
        ++digits[i];
        break;
      }
      digits[i] = '0';
      if (i == 0) {
        digits.insert(0, 1, '1');
        ++point;
      }
    }
  }
  while (digits.size() > point + 1 + size_t(least) && digits.back() == '0') digits.pop_back();
  if (digits.back() == '.') digits.pop_back();
  // A negative value that rounds to nothing loses its sign: -0.001 with two decimals gives 0, not
  // -0.
  const bool zero = digits.find_first_not_of("0.") == std::string::npos;
  return value < 0 && !zero ? "-" + digits : digits;
}

// The sign doesn't count towards digits: -7 with 2 digits becomes -07.
std::string padded(int64_t value, int digits) {
  std::string all = std::to_string(value < 0 ? -value : value);
  if (int(all.size()) < digits) all.insert(0, size_t(digits) - all.size(), '0');
  return value < 0 ? "-" + all : all;
}

std::string Format::operator()(std::string_view pattern, std::span<const std::string> arguments) const {
  std::string out;
  for (size_t i = 0; i < pattern.size(); ++i) {
    const char c = pattern[i];
    if ((c == '{' || c == '}') && i + 1 < pattern.size() && pattern[i + 1] == c) {
      out += c;
      ++i;
      continue;
    }
    size_t index = 0;
    // A single closing brace never begins a placeholder, and an opening one without a partner
    // doesn't either. Both are copied as they are.
    const size_t end = c == '{' ? pattern.find('}', i) : std::string_view::npos;
    if (end == std::string_view::npos) {
      out += c;
      continue;
    }
    const auto [stop, error] = std::from_chars(pattern.data() + i + 1, pattern.data() + end, index);
    if (error != std::errc() || stop != pattern.data() + end) {  // not a number: the brace stays as it is
      out += c;
      continue;
    }
    if (index < arguments.size()) out += arguments[index];
    i = end;
  }
  return out;
}

std::vector<std::string> split(std::string_view text, char at) {
  std::vector<std::string> all;
  while (!text.empty()) {
    const size_t end = std::min(text.find(at), text.size());
    if (end) all.emplace_back(text.substr(0, end));
    // The last piece has no separator behind it, so the step is limited to what is left.
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return all;
}

std::vector<std::string> splitAll(std::string_view text, std::string_view at) {
  std::vector<std::string> all;
  for (;;) {
    // An empty separator would be found at once forever, so the text then comes back as one piece.
    // An empty text gives one empty piece, unlike in split.
    const size_t end = at.empty() ? std::string_view::npos : text.find(at);
    all.emplace_back(text.substr(0, end));
    if (end == std::string_view::npos) return all;
    text.remove_prefix(end + at.size());
  }
}

std::string join(const std::vector<std::string>& pieces, std::string_view with) {
  std::string all;
  for (size_t i = 0; i < pieces.size(); ++i) {
    if (i) all += with;
    all += pieces[i];
  }
  return all;
}

std::string replaced(std::string text, std::string_view what, std::string_view with) {
  // The search goes on behind the inserted text, so replacing a with aa ends.
  for (size_t at = 0; !what.empty() && (at = text.find(what, at)) != std::string::npos; at += with.size())
    text.replace(at, what.size(), with);
  return text;
}

std::string_view trimmed(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n";
  const size_t from = text.find_first_not_of(blanks);
  return from == std::string_view::npos ? std::string_view() : text.substr(from, text.find_last_not_of(blanks) - from + 1);
}

std::string lower(std::string_view text) {
  std::string out(text);
  for (char& c : out)
    if (c >= 'A' && c <= 'Z') c = char(c + 32);
  return out;
}
std::string upper(std::string_view text) {
  std::string out(text);
  for (char& c : out)
    if (c >= 'a' && c <= 'z') c = char(c - 32);
  return out;
}
bool sameWord(std::string_view a, std::string_view b) { return a.size() == b.size() && lower(a) == lower(b); }

// at has to be less than the size of the text. After a broken sequence it has moved by one byte
// only, so the next call tries again from the byte that follows.
uint32_t nextCharacter(std::string_view text, size_t& at) {
  constexpr uint32_t broken = 0xFFFD;
  const auto first = uint8_t(text[at++]);
  if (first < 0x80) return first;
  const int more = first >= 0xF0 && first < 0xF5 ? 3 : first >= 0xE0 && first < 0xF0 ? 2 : first >= 0xC2 && first < 0xE0 ? 1 : 0;
  if (!more) return broken;
  // Keeps the payload bits of the first byte: 4 of them if two bytes follow. E2 82 AC gives 2,
  // then 0x82, then 0x20AC.
  uint32_t value = first & (0x3Fu >> more);
  size_t i = at;
  for (int n = 0; n < more; ++n, ++i) {
    if (i >= text.size() || (uint8_t(text[i]) & 0xC0) != 0x80) return broken;
    value = value << 6 | (uint8_t(text[i]) & 0x3F);
  }
  constexpr uint32_t least[] = {0, 0x80, 0x800, 0x10000};
  // Refuses characters written with more bytes than they need, values beyond Unicode, and the
  // surrogates, which belong to UTF-16 only.
  if (value < least[more] || value > 0x10FFFF || (value >= 0xD800 && value < 0xE000)) return broken;
  at = i;
  return value;
}

void addCharacter(std::string& to, uint32_t c) {
  if (c < 0x80) to += char(c);
  else if (c < 0x800) (to += char(0xC0 | c >> 6)) += char(0x80 | (c & 0x3F));
  else if (c < 0x10000) ((to += char(0xE0 | c >> 12)) += char(0x80 | (c >> 6 & 0x3F))) += char(0x80 | (c & 0x3F));
  else (((to += char(0xF0 | c >> 18)) += char(0x80 | (c >> 12 & 0x3F))) += char(0x80 | (c >> 6 & 0x3F))) += char(0x80 | (c & 0x3F));
}

std::string validUtf8(std::string_view text) {
  std::string out;
  out.reserve(text.size());
  // Each broken byte turns into the three bytes of U+FFFD, so the result can be longer than the
  // text.
  for (size_t i = 0; i < text.size();) addCharacter(out, nextCharacter(text, i));
  return out;
}

int len16(std::string_view text) {
  int length = 0;
  for (size_t i = 0; i < text.size();) length += nextCharacter(text, i) < 0x10000 ? 1 : 2;
  return length;
}

// A character that begins before from is skipped, and one that would pass the end is left out
// whole. If a character of two units starts at unit 1, from = 1 with length 2 returns it, but
// length 1 returns nothing.
std::string cut16(std::string_view text, int from, int length) {
  // Added in 64 bits, so a huge length that means the rest of the text can't overflow.
  const int64_t end = int64_t(from) + length;
  int64_t unit = 0;
  size_t begin = text.size(), stop = text.size();
  for (size_t i = 0; i < text.size();) {
    const size_t here = i;
    const int wide = nextCharacter(text, i) < 0x10000 ? 1 : 2;
    if (begin == text.size() && unit >= from) begin = here;
    if (unit + wide > end) {
      stop = here;
      break;
    }
    unit += wide;
  }
  return std::string(text.substr(begin, stop > begin ? stop - begin : 0));
}

// The limits are tested before the cast, because casting NaN or a number out of range is
// undefined. NaN gives 0, and toInt turns 3e9 into 2147483647 and -2.7 into -2.
template <class N> static N whole(double value) {
  if (std::isnan(value)) return 0;
  // This has to be >=, since the largest int64_t rounds up to 2^63 as a double, which no longer
  // fits.
  if (value >= double(std::numeric_limits<N>::max())) return std::numeric_limits<N>::max();
  if (value <= double(std::numeric_limits<N>::min())) return std::numeric_limits<N>::min();
  return N(value);
}
int toInt(double value) { return whole<int>(value); }
int64_t toLong(double value) { return whole<int64_t>(value); }
