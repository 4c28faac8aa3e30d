/*
 * Small helpers for text, JSON files and index ranges. Reading a JSON file turns failures into a
 * logged warning and a null value, while a bad character code in DecodeUTF32 throws.
 */
#include "spare/framework/Util.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "engine/core/text.h"
#include "engine/io/files.h"
#include "engine/io/hash.h"

std::string Util::DecodeUTF32(std::string_view text) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    // The min keeps substr from throwing when the text ends right after a backslash.
    const std::string_view digits = text.substr(std::min(i + 2, text.size()), 8);
    // Letters beyond f pass here on purpose of the check below: \U0000zzzz throws there, while an
    // escape that is too short is copied as plain text.
    const auto plain = [](char c) { return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
    if (!text.substr(i).starts_with("\\U") || digits.size() < 8 || !std::ranges::all_of(digits, plain)) {
      out += text[i];
      continue;
    }
    uint32_t character = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + 8, character, 16);
    // from_chars stops at the first digit that isn't hexadecimal, hence the test of end.
    // Surrogates and values above 0x10FFFF are no characters either.
    if (error != std::errc() || end != digits.data() + 8 || character > 0x10FFFF || (character >= 0xD800 && character < 0xE000))
      throw std::invalid_argument("no character: " + std::string(digits));
    addCharacter(out, character);
    // Nine here and one from the loop pass the ten characters of the escape.
    i += 9;
  }
  return out;
}

std::string Util::CompressString(std::string_view text) { return base64(gzip(text)); }

std::string Util::DecompressString(std::string_view packed) { return gunzip(fromBase64(packed)); }

Json jsonFile(const std::string& path) {
  try {
    std::string text = readFile(path);
    // A UTF-8 byte order mark is no part of the JSON and is cut off before parsing.
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
    return Json::parse(text);
  } catch (const std::exception& error) {
    logWarning(path + ": " + error.what());
    return {};
  }
}

void saveJsonFile(const Json& json, const std::string& path) { writeFile(path, json.dump()); }

Vec2 IntersectionRange(Vec2 range, Vec2 other) {
  // The ends are exclusive, hence the -1: {0, 5} and {3, 10} share 3 and 4 and give {3, 2}. Ranges
  // that don't meet give a count of zero or less, as {0, 2} and {5, 8} give {5, -3}.
  const float first = std::trunc(std::max(range.x, other.x)), last = std::trunc(std::min(range.y - 1, other.y - 1));
  return {first, last - first + 1};
}
