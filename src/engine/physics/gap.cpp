#include "engine/physics/gap.h"

#include <array>

#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include "engine/core/space.h"
#include "engine/physics/physics.h"

static btVector3 toBullet(Vec3 v) { return {v.x, v.y, v.z}; }
static Vec3 fromBullet(const btVector3& v) { return {float(v.x()), float(v.y()), float(v.z())}; }

namespace {
// A volume without its radius. Measured like this, round shapes give exact results.
struct Core {
  explicit Core(const Volume& volume)
      : shape(toBullet(volume.half)),
        place({volume.rotation.x, volume.rotation.y, volume.rotation.z, volume.rotation.w}, toBullet(volume.center)) {
    shape.setMargin(0);
  }
  btBoxShape shape;
  btTransform place;
};
}  // namespace

static float reachAlong(const Volume& volume, Vec3 axis) {
  const Vec3 own = volume.rotation.inverse() * axis;
  return std::abs(own.x) * volume.half.x + std::abs(own.y) * volume.half.y + std::abs(own.z) * volume.half.z + volume.radius;
}

// Returns the shortest way out of the second volume, if the cores of both overlap.
static Gap wayOut(const Volume& one, const Volume& other) {
  Gap best{-FLT_MAX, {}, one.center};
  for (const Vec3 side : {space::right, space::up, space::forward}) {
    const Vec3 axis = other.rotation * side;
    const float apart = (one.center - other.center).dot(axis);
    const float distance = std::min(0.f, std::abs(apart) - reachAlong(one, axis) - reachAlong(other, axis));
    if (distance > best.distance) best = {distance, apart < 0 ? -axis : axis, one.center};
  }
  return best;
}

// Returns the nearest point of the core, in the volume's own coordinates.
static Vec3 nearestIn(const Volume& volume, Vec3 own) {
  const Vec3& half = volume.half;
  return {std::clamp(own.x, -half.x, half.x), std::clamp(own.y, -half.y, half.y), std::clamp(own.z, -half.z, half.z)};
}

// Measures from a sphere, which needs no search.
static Gap gapFromBall(const Volume& ball, const Volume& other) {
  const Vec3 own = other.rotation.inverse() * (ball.center - other.center), nearest = nearestIn(other, own);
  const float length = space::distance(own, nearest);
  if (length < 1e-7f) return wayOut(ball, other);
  const Vec3 normal = other.rotation * ((own - nearest) / length);
  return {length - ball.radius - other.radius, normal, other.center + other.rotation * nearest + normal * other.radius};
}

// True for upright shapes, such as characters: their rotation doesn't matter.
static bool isPlumb(const Volume& volume) {
  return volume.half.x == 0 && volume.half.z == 0 && volume.rotation.x == 0 && volume.rotation.z == 0;
}

// Returns half the length of an upright capsule's core.
static std::optional<float> uprightHalf(const Volume& volume) {
  if (isPlumb(volume) && volume.half.y != 0) return std::abs(volume.half.y);
  const bool isRod = (volume.half.x == 0) + (volume.half.y == 0) + (volume.half.z == 0) == 2;
  const Vec3 axis = isRod ? volume.rotation * volume.half : space::right;
  return space::zero(space::flat(axis)) ? std::optional(std::abs(axis.y)) : std::nullopt;
}

Gap gapBetween(const Volume& one, const Volume& other) {
  if (const std::optional<float> half = uprightHalf(one); half && uprightHalf(other)) {  // both are upright: only the nearest height counts
    const float height = std::clamp(other.center.y, one.center.y - *half, one.center.y + *half);
    return gapFromBall(Volume::sphere({one.center.x, height, one.center.z}, one.radius), other);
  }
  if (one.half == Vec3()) return gapFromBall(one, other);
  const Core a(one), b(other);
  btGjkEpaSolver2::sResults found;
  if (!btGjkEpaSolver2::Distance(&a.shape, a.place, &b.shape, b.place, {1, 0, 0}, found)) return wayOut(one, other);
  const btVector3 between = found.witnesses[0] - found.witnesses[1];
  const double length = between.length();
  if (length < 1e-7) return wayOut(one, other);
  const Vec3 normal = fromBullet(between / length);
  return {float(length) - one.radius - other.radius, normal, fromBullet(found.witnesses[1]) + normal * other.radius};
}

static bool touchesBall(const Volume& volume, const Volume& ball) {
  const Vec3 own = volume.rotation.inverse() * (ball.center - volume.center), off = own - nearestIn(volume, own);
  const float reach = volume.radius + ball.radius;
  return off.dot(off) <= reach * reach;
}

// Two boxes are apart if there is a gap along an axis of either, or along the cross product of two axes.
static bool boxesTouch(const Volume& one, const Volume& other) {
  const Vec3 apart = other.center - one.center;
  const std::array sides{space::right, space::up, space::forward};
  std::array<Vec3, 3> ones, others;
  for (size_t i = 0; i < 3; ++i) {
    ones[i] = one.rotation * sides[i];
    others[i] = other.rotation * sides[i];
  }
  const auto reach = [](const std::array<Vec3, 3>& axes, Vec3 half, Vec3 along) {
    return std::abs(axes[0].dot(along)) * half.x + std::abs(axes[1].dot(along)) * half.y + std::abs(axes[2].dot(along)) * half.z;
  };
  const auto parts = [&](Vec3 axis) { return std::abs(apart.dot(axis)) > reach(ones, one.half, axis) + reach(others, other.half, axis); };
  if (std::ranges::any_of(ones, parts) || std::ranges::any_of(others, parts)) return false;
  for (const Vec3 edge : ones)
    for (const Vec3 its : others)
      if (const Vec3 axis = edge.cross(its); !space::zero(axis) && parts(axis)) return false;
  return true;
}

// Only says whether the two touch. Each step needs this for many pairs, so it avoids measuring the distance.
bool physics::touching(const Volume& one, const Volume& other) {
  if (other.half == Vec3()) return touchesBall(one, other);
  if (one.half == Vec3()) return touchesBall(other, one);
  if (one.radius == 0 && other.radius == 0) return boxesTouch(one, other);
  return gapBetween(one, other).distance <= 0;
}

// Moves the shape in strides. Each ends at a plane that separates the two shapes. As both are convex, none can meet before that plane.
std::optional<Gap> meeting(Volume moving, Vec3 direction, float distance, const Volume& other) {
  constexpr float near = 2e-4f, grazing = 1e-4f;
  const Vec3 start = moving.center;
  float gone = 0;
  for (int stride = 0; stride < 32; ++stride) {
    const Gap gap = gapBetween(moving, other);
    const float closing = -direction.dot(gap.normal);
    if (closing < grazing) return std::nullopt;
    if (gap.distance < near) return Gap{std::min(distance, gone + std::max(0.f, gap.distance)), gap.normal, gap.point};
    gone += (gap.distance - near / 2) / closing;
    if (gone > distance) return std::nullopt;
    moving.center = start + direction * gone;
  }
  return std::nullopt;
}

Bounds sweptBounds(const Volume& volume, Vec3 way, float margin) {
  const Bounds still = volume.bounds();
  const Vec3 back{std::min(way.x, 0.f), std::min(way.y, 0.f), std::min(way.z, 0.f)}, around{margin, margin, margin};
  return {still.min + back - around, still.max + (way - back) + around};
}

Bounds Volume::bounds() const {
  Vec3 reach{radius, radius, radius};
  if (isPlumb(*this)) {
    reach.y += std::abs(half.y);
    return {center - reach, center + reach};
  }
  for (const Vec3 side : {Vec3(half.x, 0, 0), Vec3(0, half.y, 0), Vec3(0, 0, half.z)}) {
    if (side == Vec3()) continue;
    const Vec3 turned = rotation * side;
    reach += {std::abs(turned.x), std::abs(turned.y), std::abs(turned.z)};
  }
  return {center - reach, center + reach};
}

Volume Volume::capsule(Vec3 from, Vec3 to, float radius) {
  return {(from + to) / 2, space::looking(to - from), {0, 0, space::distance(from, to) / 2}, radius};
}
