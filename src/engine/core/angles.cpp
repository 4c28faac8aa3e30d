// These stand in for the C library's own, in the whole program: its releases round them differently, and one bit gives a fight another
// course. Reckoned as double they are the same on each system.
#include <cmath>

extern "C" {
float tanf(float angle) noexcept { return float(std::tan(double(angle))); }
float asinf(float sine) noexcept { return float(std::asin(double(sine))); }
float acosf(float cosine) noexcept { return float(std::acos(double(cosine))); }
float atanf(float tangent) noexcept { return float(std::atan(double(tangent))); }
float atan2f(float y, float x) noexcept { return float(std::atan2(double(y), double(x))); }
}
