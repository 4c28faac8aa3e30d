/*
 * Signs request parameters: signP() sorts them by name, joins their values, appends the key, and
 * hashes the text in upper case. The order and spelling of the values go into the hash, so a
 * change to keyBefore() or valueText() changes the signatures.
 */
#include "net/signature.h"

#include <unicode/uchar.h>

#include <algorithm>

#include "engine/io/hash.h"

std::string valueText(const Json& value) {
  if (value.kind() == Json::boolean) return as<bool>(value) ? "True" : "False";
  return value.isObject() || value.isArray() ? "{}" : value.text();
}

// The order: "_", digits, then letters regardless of case. If only the case differs, lower case comes first.
static bool keyBefore(std::string_view a, std::string_view b) {
  const auto rank = [](char c) {
    if (c == '_') return 1;
    if (c >= '0' && c <= '9') return 2 + (c - '0');
    if (c >= 'A' && c <= 'Z') return 20 + (c - 'A');
    if (c >= 'a' && c <= 'z') return 20 + (c - 'a');
    return uint8_t(c) < 0x80 ? 0 : 50 + int(uint8_t(c));
  };
  const auto ranked = [&](char x, char y) { return rank(x) < rank(y); };
  if (std::ranges::lexicographical_compare(a, b, ranked)) return true;
  // Here the ranks are equal, and the greater byte goes first: "ab" comes before "aB", since b is
  // 98 and B is 66.
  return !std::ranges::lexicographical_compare(b, a, ranked) && a > b;
}

std::string signP(const Json& parameters, std::string_view key) {
  std::vector<const Json::Pair*> sorted;
  for (const Json::Pair& pair : parameters.members())
    if (pair.first != "sig" && pair.first != "signP" && pair.first != "no_callback") sorted.push_back(&pair);
  std::ranges::sort(sorted, [](auto* a, auto* b) { return keyBefore(a->first, b->first); });
  std::string all;
  // Names only decide the order and aren't hashed: {"b": 1, "a": true} gives "True1" before the
  // key is added.
  for (const Json::Pair* pair : sorted) all += valueText(pair->second);
  all += key;
  std::string upper;  // letter by letter: ß stays ß
  for (size_t i = 0; i < all.size();) addCharacter(upper, uint32_t(u_toupper(int32_t(nextCharacter(all, i)))));
  return md5(upper);
}
