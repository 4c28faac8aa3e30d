// Returns the decimal number that a float was read from. 0.6f is slightly more than 0.6, so 100 * 0.6f, rounded up, would be 61.
#pragma once
#include <cmath>

inline double decimalOf(float value) { return std::round(value * 1e6) / 1e6; }
