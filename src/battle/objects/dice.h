// The battle's own dice. Only rules roll them, never effects or screens. So the same seed gives the same fight.
#pragma once
#include <cstdint>

namespace Dice {
void seed(uint32_t seed);
int below(int limit);            // 0 to limit - 1; 0 when there is nothing to choose
int from(int least, int below);  // least to below - 1
float between(float least, float most);
inline float value() { return between(0, 1); }
}  // namespace Dice
