/*
 * Computes rotations, poses and colour blends, and converts such values from and to JSON. Callers
 * give angles in degrees, and the formulas use radians. The readers of vectors, rectangles and
 * rotations share numbers(), while colours are texts that colourFrom() parses; a failed read
 * leaves its target unchanged.
 */
#include "engine/core/math.h"

#include <charconv>

#include "engine/core/describe.h"
#include "engine/core/text.h"

static constexpr float degree = 3.14159265358979f / 180;

// A quaternion holds half the angle: 90 degrees around y give y = w = .707.
Quat Quat::around(Vec3 axis, float degrees) {
  const Vec3 v = axis.unit() * std::sin(degrees * degree / 2);
  return {v.x, v.y, v.z, std::cos(degrees * degree / 2)};
}
// The rightmost factor turns first: z, then x, then y. The other euler() depends on this order.
Quat Quat::euler(Vec3 d) { return around({0, 1, 0}, d.y) * around({1, 0, 0}, d.x) * around({0, 0, 1}, d.z); }

Vec3 Quat::euler() const {
  // Rounding can push the sine slightly past 1, where asin() would give NaN.
  const float up = std::clamp(2 * (w * x - y * z), -1.f, 1.f);
  Vec3 all;
  // Here y and z turn around the same line and can't be told apart, so y takes the whole turn and
  // z is 0.
  if (std::abs(up) > .99999f)
    all = {std::asin(up), std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z)), 0};  // looking straight up or down
  else
    all = {std::asin(up), std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)),
           std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z))};
  const auto turn = [](float radians) {
    const float d = radians / degree;
    // -90 becomes 270, but a tiny negative from rounding becomes 0 instead of nearly 360.
    return d < -.0001f ? d + 360 : std::max(d, 0.f);
  };
  return {turn(all.x), turn(all.y), turn(all.z)};
}

Quat Quat::operator*(Quat o) const {
  return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y - x * o.z + y * o.w + z * o.x, w * o.z + x * o.y - y * o.x + z * o.w,
          w * o.w - x * o.x - y * o.y - z * o.z};
}
Vec3 Quat::operator*(Vec3 v) const {
  // Equals q * v * inverse of q, but only for a quaternion of length 1.
  const Vec3 axis{x, y, z}, twice = axis.cross(v) * 2;
  return v + twice * w + axis.cross(twice);
}

Quat slerp(Quat a, Quat b, float part) {
  float same = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
  // q and -q are the same rotation; the flip makes the blend take the shorter way.
  if (same < 0) {
    b = {-b.x, -b.y, -b.z, -b.w};
    same = -same;
  }
  float from = 1 - part, to = part;
  // For nearly equal rotations sin(angle) is close to 0, so the linear weights stay, and the
  // division by the length below corrects the result.
  if (same < .9995f) {
    const float angle = std::acos(same);
    from = std::sin(angle * (1 - part)) / std::sin(angle);
    to = std::sin(angle * part) / std::sin(angle);
  }
  Quat q{a.x * from + b.x * to, a.y * from + b.y * to, a.z * from + b.z * to, a.w * from + b.w * to};
  const float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
  return {q.x / length, q.y / length, q.z / length, q.w / length};
}

Vec3 Pose::inverse(Vec3 point) const {
  // Takes off the position, then the rotation, then the scale. Where the scale is 0, part() gives
  // 0 instead of dividing.
  const Vec3 p = rotation.inverse() * (point - position);
  const auto part = [](float value, float by) { return by == 0 ? 0 : value / by; };
  return {part(p.x, scale.x), part(p.y, scale.y), part(p.z, scale.z)};
}

Colour mix(Colour p, Colour q, float k) {
  const auto m = [k](uint8_t a, uint8_t b) {
    // Adding .5 rounds: halfway from 0 to 255 is 127.5 and gives 128.
    return uint8_t(std::clamp(float(a) + float(b - a) * k + .5f, 0.f, 255.f));
  };  // clamped, because k may be below 0 or above 1
  Colour c;
  c.r = m(p.r, q.r);
  c.g = m(p.g, q.g);
  c.b = m(p.b, q.b);
  c.a = m(p.a, q.a);
  return c;
}

// --- reading and writing

static bool numbers(const Json& from, float* to, size_t least, size_t most) {
  const std::vector<Json> all = pieces(from);
  if (all.size() < least || all.size() > most) return false;
  // Holds the values until all are read, so a bad one can't leave the target half changed. "most"
  // must not exceed 4.
  float read4[4] = {};
  for (size_t i = 0; i < all.size(); ++i)
    if (!read(all[i], read4[i])) return false;
  std::copy_n(read4, all.size(), to);
  return true;
}
bool read(const Json& from, Vec2& to) { return numbers(from, &to.x, 2, 2); }
// With two numbers, z keeps its old value.
bool read(const Json& from, Vec3& to) { return numbers(from, &to.x, 2, 3); }
bool read(const Json& from, Rect& to) { return numbers(from, &to.x, 4, 4); }
bool read(const Json& from, Quat& to) {
  Vec3 angles;
  // Four numbers are the quaternion itself, three are angles in degrees.
  if (from.isArray() && from.size() == 4) return numbers(from, &to.x, 4, 4);
  if (!numbers(from, &angles.x, 3, 3)) return false;
  to = Quat::euler(angles);
  return true;
}

bool colourFrom(std::string_view text, Colour& to) {
  struct Name {
    std::string_view name;
    uint32_t rgb;
  };
  static constexpr Name names[] = {{"red", 0xFF7F6C},   {"green", 0x83C463},  {"blue", 0x7CBEF5},   {"yellow", 0xF6DA94},
                                   {"white", 0xF3E9D2}, {"orange", 0xFFB35C}, {"purple", 0xC79BFA}, {"grey", 0xAEB8B8},
                                   {"gray", 0xAEB8B8},  {"black", 0x0B1116}};
  if (text.size() > 1 && text.front() == '"' && text.back() == '"') text = text.substr(1, text.size() - 2);
  for (const Name& each : names)
    if (sameWord(text, each.name)) {
      to = each.rgb;
      return true;
    }
  // # with 6 digits, or with 8 including alpha. This also keeps an empty text from the accesses
  // below.
  if (text.size() != 7 && text.size() != 9) return false;
  uint32_t value = 0;
  const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
  if (text[0] != '#' || error != std::errc() || end != text.data() + text.size()) return false;
  if (text.size() == 7) to = Colour(value);
  else {
    // #11223380 gives 0x112233 by the shift, and the cast keeps 0x80 as alpha.
    to = Colour(value >> 8);
    to.a = uint8_t(value);
  }
  return true;
}
bool read(const Json& from, Colour& to) { return colourFrom(from.str(), to); }

static Json list(std::initializer_list<float> all) {
  Json out = Json::list();
  for (const float value : all) out.add(write(value));
  return out;
}
Json write(const Vec2& v) { return list({v.x, v.y}); }
Json write(const Vec3& v) { return list({v.x, v.y, v.z}); }
Json write(const Quat& v) { return list({v.x, v.y, v.z, v.w}); }
Json write(const Rect& v) { return list({v.x, v.y, v.w, v.h}); }
Json write(const Colour& c) {
  constexpr char hex[] = "0123456789ABCDEF";
  std::string text = "#";
  for (const uint8_t part : {c.r, c.g, c.b, c.a}) (text += hex[part >> 4]) += hex[part & 15];
  // An opaque colour loses its alpha digits; colourFrom() accepts both lengths.
  if (c.a == 255) text.resize(7);
  return text;
}
