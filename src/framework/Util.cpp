#include "framework/Util.h"

#include <charconv>
#include <stdexcept>

#include "engine/core/clock.h"
#include "engine/interface/screen.h"
#include "engine/io/files.h"
#include "engine/io/hash.h"
#include "engine/motion/ease.h"

std::mt19937& chance() {
  static std::mt19937 dice(seedOfDice());
  return dice;
}
int randomBelow(int limit) { return limit > 1 ? std::uniform_int_distribution(0, limit - 1)(chance()) : 0; }

std::string Util::DecodeUTF32(std::string_view text) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    const std::string_view digits = text.substr(std::min(i + 2, text.size()), 8);
    const auto plain = [](char c) { return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
    if (!text.substr(i).starts_with("\\U") || digits.size() < 8 || !std::ranges::all_of(digits, plain)) {
      out += text[i];
      continue;
    }
    uint32_t character = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + 8, character, 16);
    if (error != std::errc() || end != digits.data() + 8 || character > 0x10FFFF || (character >= 0xD800 && character < 0xE000))
      throw std::invalid_argument("no character: " + std::string(digits));
    addCharacter(out, character);
    i += 9;
  }
  return out;
}

std::string Util::CompressString(std::string_view text) { return base64(gzip(text)); }
std::string Util::DecompressString(std::string_view packed) { return gunzip(fromBase64(packed)); }
Vec3 Util::ClerpEulerAngles(Vec3 from, Vec3 to) { return {clerp(from.x, to.x, 1), clerp(from.y, to.y, 1), clerp(from.z, to.z, 1)}; }

bool Util::IsOverDownUI(Vec2 at, const Ref<SceneObject>& object) {
  return object && std::ranges::any_of(screen.hits(at), [&](const Ref<Box>& box) { return &box->object() == object.get(); });
}
bool Util::IsOverDownUI(Vec2 at, const std::vector<Ref<SceneObject>>& ignore) {
  return screen.hit(at) && std::ranges::none_of(ignore, [&](const Ref<SceneObject>& object) { return IsOverDownUI(at, object); });
}

Json jsonFile(const std::string& path) {
  try {
    std::string text = readFile(path);
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
    return Json::parse(text);
  } catch (const std::exception& error) {
    logWarning(path + ": " + error.what());
    return {};
  }
}
void saveJsonFile(const Json& json, const std::string& path) { writeFile(path, json.dump()); }

std::vector<std::string> ToArray(std::string_view text, char key, bool removeEmptyEntries, bool delSpace) {
  if (text.empty()) return {};
  const std::string all = delSpace ? replaced(std::string(text), " ", "") : std::string(text);
  return removeEmptyEntries ? split(all, key) : splitAll(all, std::string_view(&key, 1));
}

std::string CleanRichText(std::string text) {
  for (const char* tag : {"<b>", "</b>", "<i>", "</i>", "</size>", "</color>"}) text = replaced(std::move(text), tag, "");
  for (const std::string_view tag : {"<color=", "<size="})
    for (size_t at = 0; (at = text.find(tag, at)) != std::string::npos;) {
      const size_t end = text.find('>', at);
      if (end == std::string::npos) break;  // never closed: it stays
      text.erase(at, end - at + 1);
    }
  return text;
}

std::string plainName(std::string theirs) { return replaced(std::move(theirs), "<", "‹"); }

Vec2 IntersectionRange(Vec2 range, Vec2 other) {
  const float first = std::trunc(std::max(range.x, other.x)), last = std::trunc(std::min(range.y - 1, other.y - 1));
  return {first, last - first + 1};
}
