// Small helpers for the whole game.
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
Vec3 ClerpEulerAngles(Vec3 from, Vec3 to);  // `to`, plus whole turns, so that it is within half a turn of `from`
// Whether a touch hits this object. With a list: whether it hits the interface, but none of these objects.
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

std::vector<std::string> ToArray(std::string_view text, char key, bool removeEmptyEntries, bool delSpace);  // for simpler cases use split()
std::string CleanRichText(std::string text);  // without its bold, italic, size and colour tags
std::string plainName(std::string theirs);    // makes another player's name safe for a text with markup
