// Turns numbers into text, and splits, joins and cuts text. Decimals always have a point, in every system language.
#pragma once
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

std::string text(double value);  // the shortest text that reads back as the same number
std::string text(float value);
template <std::integral N> std::string text(N value) { return std::to_string(value); }
std::string decimals(double value, int most, int least = 0);  // rounds as people do: 0.145 becomes 0.15
std::string padded(int64_t value, int digits);                // 7 with 2 digits becomes 07

// Fills in a pattern such as "{0} of {1}". A number without an argument is left out, and "{{" gives a brace.
// This is an object, because a function would be ambiguous with std::format if an argument is a std::string.
struct Format {
  std::string operator()(std::string_view pattern, std::span<const std::string> arguments) const;
  template <class... A> std::string operator()(std::string_view pattern, const A&... arguments) const {
    const auto word = [](const auto& value) {
      if constexpr (std::is_convertible_v<decltype(value), std::string_view>) return std::string(std::string_view(value));
      else return text(value);
    };
    const std::string all[] = {word(arguments)..., std::string()};
    return (*this)(pattern, std::span<const std::string>(all, sizeof...(A)));
  }
};
inline constexpr Format format{};

std::vector<std::string> split(std::string_view text, char at = ',');           // without empty pieces
std::vector<std::string> splitAll(std::string_view text, std::string_view at);  // with empty pieces
std::string join(const std::vector<std::string>& pieces, std::string_view with = ",");
std::string replaced(std::string text, std::string_view what, std::string_view with);
std::string_view trimmed(std::string_view text);
std::string lower(std::string_view text);  // changes ASCII letters only
std::string upper(std::string_view text);
bool sameWord(std::string_view a, std::string_view b);  // ignores the case of ASCII letters

// A player's text is counted in UTF-16 units, as the server does. A cut never splits a character.
int len16(std::string_view text);
std::string cut16(std::string_view text, int from, int length);
uint32_t nextCharacter(std::string_view text, size_t& at);  // moves `at` on; invalid UTF-8 gives U+FFFD
void addCharacter(std::string& to, uint32_t character);
std::string validUtf8(std::string_view text);

// Turns a number into a whole one: without its decimals, and within the type's range.
int toInt(double value);
int64_t toLong(double value);
