// Returns the decimal number that a float was read from. The float 0.6f is slightly more than 0.6: 100 times as much, rounded up, is 61.
#pragma once
#include <cmath>

inline double decimalOf(float value) { return std::round(value * 1e6) / 1e6; }
