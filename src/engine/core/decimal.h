// A float is a hair beside the decimal that it was read from: 0.6f of 100, rounded up, make 61.
#pragma once
#include <cmath>

inline double decimalOf(float value) { return std::round(value * 1e6) / 1e6; }
