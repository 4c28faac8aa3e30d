// Replaces these functions of the C library in the whole program. Each release of that library rounds differently, and a single bit can
// change a fight. Calculated as double, the results are the same on every system.
#include <cmath>

extern "C" {
float tanf(float angle) noexcept { return float(std::tan(double(angle))); }
float asinf(float sine) noexcept { return float(std::asin(double(sine))); }
float acosf(float cosine) noexcept { return float(std::acos(double(cosine))); }
float atanf(float tangent) noexcept { return float(std::atan(double(tangent))); }
float atan2f(float y, float x) noexcept { return float(std::atan2(double(y), double(x))); }
}
