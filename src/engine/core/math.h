// Points, rotations, rectangles and colours. The world is left-handed, y points up; the interface has its origin at the top left.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

#include "engine/core/json.h"

// A plain value type. Its == compares the floats exactly, with no tolerance, so results of
// arithmetic that ought to agree may still differ in the last bit.
struct Vec2 {
  float x = 0, y = 0;
  Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  Vec2 operator*(float k) const { return {x * k, y * k}; }
  float length() const { return std::sqrt(x * x + y * y); }
  bool operator==(const Vec2&) const = default;
};

struct Vec3 {
  float x = 0, y = 0, z = 0;
  Vec3() = default;
  Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  // Not explicit, so a Vec2 can be passed wherever a Vec3 is expected. Its z is then 0.
  Vec3(Vec2 v) : x(v.x), y(v.y) {}
  Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  Vec3 operator-() const { return {-x, -y, -z}; }
  Vec3 operator*(float k) const { return {x * k, y * k, z * k}; }
  Vec3 operator/(float k) const { return {x / k, y / k, z / k}; }
  Vec3 times(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
  Vec3& operator+=(Vec3 o) { return *this = *this + o; }
  Vec3& operator-=(Vec3 o) { return *this = *this - o; }
  float dot(Vec3 o) const { return x * o.x + y * o.y + z * o.z; }
  Vec3 cross(Vec3 o) const { return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x}; }
  float length() const { return std::sqrt(dot(*this)); }
  // A vector no longer than 1e-5 gives the zero vector instead of a division by almost nothing, so
  // the result has length 1 or exactly 0.
  Vec3 unit() const {
    const float l = length();
    return l > 1e-5f ? *this / l : Vec3();
  }
  Vec2 xy() const { return {x, y}; }
  bool operator==(const Vec3&) const = default;
};

// The default, with w = 1 and the rest 0, is the rotation that turns nothing.
struct Quat {
  float x = 0, y = 0, z = 0, w = 1;
  static Quat around(Vec3 axis, float degrees);
  static Quat euler(Vec3 degrees);  // around z, then x, then y
  Vec3 euler() const;
  Quat operator*(Quat o) const;
  Vec3 operator*(Vec3 v) const;
  // Flipping the axis undoes the turn only if the quaternion has length 1, because nothing is
  // divided by its length here.
  Quat inverse() const { return {-x, -y, -z, w}; }
  bool operator==(const Quat&) const = default;
};
Quat slerp(Quat from, Quat to, float part);

// Position, rotation and scale, relative to the parent.
struct Pose {
  Vec3 position;
  Quat rotation;
  Vec3 scale{1, 1, 1};
  // The order matters: scale, then rotation, then position. The position is therefore neither
  // scaled nor turned by its own pose.
  Vec3 operator*(Vec3 point) const { return position + rotation * scale.times(point); }
  // The outer pose stands on the left. With an outer position of (1, 0, 0) and scale 2, an inner
  // position of (3, 0, 0) becomes (7, 0, 0).
  Pose operator*(const Pose& inner) const { return {*this * inner.position, rotation * inner.rotation, scale.times(inner.scale)}; }
  Vec3 inverse(Vec3 point) const;
};

struct Rect {
  float x = 0, y = 0, w = 0, h = 0;
  float right() const { return x + w; }
  float bottom() const { return y + h; }
  Vec2 middle() const { return {x + w / 2, y + h / 2}; }
  // The left and top edges belong to the rectangle, the right and bottom ones don't. Of two
  // neighbours that meet at x = 10, only the right one has a point there.
  bool has(Vec2 p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < bottom(); }
  // The margins aren't checked against the size, so wide ones make w or h negative. Negative
  // margins enlarge the rectangle.
  Rect in(float left, float top, float right, float bottom) const { return {x + left, y + top, w - left - right, h - top - bottom}; }
  Rect in(float all) const { return in(all, all, all, all); }
  // Rectangles that don't overlap give a size of 0, never a negative one: for x from 0 to 10 and
  // from 20 to 30, l is 20 and 10 - 20 is raised to 0.
  Rect meet(Rect o) const {
    const float l = std::max(x, o.x), t = std::max(y, o.y);
    return {l, t, std::max(0.f, std::min(right(), o.right()) - l), std::max(0.f, std::min(bottom(), o.bottom()) - t)};
  }
  bool operator==(const Rect&) const = default;
};

struct Colour {
  uint8_t r = 255, g = 255, b = 255, a = 255;
  constexpr Colour() = default;
  // Takes 0xRRGGBB and drops higher bits. alpha has to be from 0 to 1, as a larger product
  // wouldn't fit a byte; the .5 rounds, so 0.5 gives 128.
  constexpr Colour(uint32_t rgb, float alpha = 1)
      : r(uint8_t(rgb >> 16)), g(uint8_t(rgb >> 8)), b(uint8_t(rgb)), a(uint8_t(alpha * 255 + .5f)) {}
  // Multiplies the present alpha instead of replacing it, so fades add up: 128 at 0.5 gives 64.
  constexpr Colour at(float alpha) const {
    Colour c = *this;
    c.a = uint8_t(float(a) * alpha + .5f);
    return c;
  }
  bool operator==(const Colour&) const = default;
};
Colour mix(Colour from, Colour to, float part);
// part isn't limited to 0 to 1: from 10 to 20, a part of 1.5 gives 25.
inline float mix(float from, float to, float part) { return from + (to - from) * part; }
inline Vec3 mix(Vec3 from, Vec3 to, float part) { return from + (to - from) * part; }

// In JSON a point is [x, y, z] or "x,y,z", a rotation its three angles in degrees or the four parts of its quaternion, a colour "#RRGGBB",
// "#RRGGBBAA" or a name.
bool read(const Json& from, Vec2& to);
bool read(const Json& from, Vec3& to);
bool read(const Json& from, Quat& to);
bool read(const Json& from, Rect& to);
bool read(const Json& from, Colour& to);
bool colourFrom(std::string_view text, Colour& to);
Json write(const Vec2& value);
Json write(const Vec3& value);
Json write(const Quat& value);
Json write(const Rect& value);
Json write(const Colour& value);
