// Small things that the whole game shares.
#pragma once
#include <random>

#include "engine/core/describe.h"
#include "engine/core/log.h"
#include "engine/core/math.h"
#include "engine/scene/scene.h"

std::mt19937& chance();      // the game's shared dice
int randomBelow(int limit);  // 0 to limit - 1
inline int randomFrom(int least, int below) { return least + randomBelow(below - least); }

namespace Util {
Vec3 ClerpEulerAngles(Vec3 from, Vec3 to);  // "to", turned so that it lies within half a turn of "from"
// What of the interface lies under a touch: this object, or anything that isn't in one of the ignored ones.
bool IsOverDownUI(Vec2 at, const Ref<SceneObject>& object);
bool IsOverDownUI(Vec2 at, const std::vector<Ref<SceneObject>>& ignore);

namespace Random {
template <class List> auto GetRandom(const List& list) {  // an empty list gives an empty value
  using Item = std::decay_t<decltype(list[0])>;
  return list.size() ? Item(list[size_t(randomBelow(int(list.size())))]) : Item();
}
}  // namespace Random
}  // namespace Util

// --- texts

std::vector<std::string> ToArray(std::string_view text, char key, bool removeEmptyEntries, bool delSpace);  // otherwise split() does it
std::string CleanRichText(std::string text);  // without its bold, italic, size and colour tags
std::string plainName(std::string theirs);    // another player's, fit to stand between markup
