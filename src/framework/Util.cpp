/*
 * Implements the random draws, the tests of what a touch hits and the clean-up of texts. The draws
 * share the one generator that chance() seeds on its first use, so each draw affects what later
 * callers get.
 */
#include "framework/Util.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/interface/screen.h"
#include "engine/motion/ease.h"

std::mt19937& chance() {
  static std::mt19937 dice(seedOfDice());
  return dice;
}
// Limits of 1 and below give 0 without a draw, so they leave the generator as it is.
int randomBelow(int limit) { return limit > 1 ? int(drawnBelow(uint32_t(limit), chance())) : 0; }

Vec3 Util::ClerpEulerAngles(Vec3 from, Vec3 to) { return {clerp(from.x, to.x, 1), clerp(from.y, to.y, 1), clerp(from.z, to.z, 1)}; }

bool Util::IsOverDownUI(Vec2 at, const Ref<SceneObject>& object) {
  return object && std::ranges::any_of(screen.hits(at), [&](const Ref<Box>& box) { return &box->object() == object.get(); });
}
bool Util::IsOverDownUI(Vec2 at, const std::vector<Ref<SceneObject>>& ignore) {
  return screen.hit(at) && std::ranges::none_of(ignore, [&](const Ref<SceneObject>& object) { return IsOverDownUI(at, object); });
}

std::vector<std::string> ToArray(std::string_view text, char key, bool removeEmptyEntries, bool delSpace) {
  if (text.empty()) return {};
  // Spaces go before the split, so an entry of spaces counts as empty: "a, ,b" becomes "a,,b".
  const std::string all = delSpace ? replaced(std::string(text), " ", "") : std::string(text);
  return removeEmptyEntries ? split(all, key) : splitAll(all, std::string_view(&key, 1));
}

std::string CleanRichText(std::string text) {
  for (const char* tag : {"<b>", "</b>", "<i>", "</i>", "</size>", "</color>"}) text = replaced(std::move(text), tag, "");
  for (const std::string_view tag : {"<color=", "<size="})
    for (size_t at = 0; (at = text.find(tag, at)) != std::string::npos;) {
      const size_t end = text.find('>', at);
      if (end == std::string::npos) break;  // a tag that is never closed stays
      // `at` stays where the tag began, so a tag directly behind it is found next.
      text.erase(at, end - at + 1);
    }
  return text;
}

// Without a "<", no tag can begin in the name.
std::string plainName(std::string theirs) { return replaced(std::move(theirs), "<", "‹"); }
