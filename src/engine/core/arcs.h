// The angle to a sine, a cosine or two sides. How <cmath> rounds these for a float differs between systems, and one bit gives a fight
// another course; reckoned as double they are the same.
#pragma once
#include <cmath>

inline float arcSine(float sine) { return float(std::asin(double(sine))); }
inline float arcCosine(float cosine) { return float(std::acos(double(cosine))); }
inline float arcTangent(float y, float x) { return float(std::atan2(double(y), double(x))); }
