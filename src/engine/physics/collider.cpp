/*
 * Turns the settings of each collider and the pose of its object into a Volume, the one form in
 * which shapes are measured against each other. Colliders join the PhysicsWorld when enabled and
 * leave it when disabled.
 */
#include "engine/physics/collider.h"

#include "engine/physics/body.h"
#include "engine/physics/gap.h"
#include "engine/physics/world.h"

DESCRIBE_ENUM("PhysicsMaterial.Combine", PhysicsMaterial::Combine, average, multiply, minimum, maximum);
DESCRIBE("PhysicsMaterial", PhysicsMaterial, void, dynamicFriction, frictionCombine);
DESCRIBE("Collider", Collider, void, isTrigger, center, material);
DESCRIBE("SphereCollider", SphereCollider, Collider, radius);
DESCRIBE("BoxCollider", BoxCollider, Collider, size);
DESCRIBE("CapsuleCollider", CapsuleCollider, Collider, radius, height, direction);

float PhysicsMaterial::frictionWith(float other) const {
  switch (frictionCombine) {
    case Combine::multiply: return other * dynamicFriction;
    case Combine::minimum: return std::min(other, dynamicFriction);
    case Combine::maximum: return std::max(other, dynamicFriction);
    default: return (other + dynamicFriction) / 2;
  }
}

static int collidersBorn = 0;
Collider::Collider() : id_(++collidersBorn) {}

Ref<Body> Collider::body() const { return object().getAbove<Body>(); }
void Collider::onEnable() { PhysicsWorld::one().add(*this); }
void Collider::onDisable() { PhysicsWorld::one().remove(*this); }

Vec3 Collider::closestPoint(Vec3 to) const {
  const Gap gap = gapBetween(Volume::sphere(to, 0), volume());
  // The point is measured as a sphere of radius 0, so a distance of 0 or less means that it lies
  // inside or on the surface.
  return gap.distance > 0 ? gap.point : to;
}

static Vec3 unsignedOf(Vec3 v) { return {std::abs(v.x), std::abs(v.y), std::abs(v.z)}; }

Volume SphereCollider::volumeAt(const Pose& pose) const {
  const Vec3 scale = unsignedOf(pose.scale);
  // The shape must stay round, so the largest scale counts: radius 0.5 with scale (1, 2, -3) gives
  // 1.5.
  return Volume::sphere(pose * center, std::abs(radius) * std::max({scale.x, scale.y, scale.z}));
}

Volume BoxCollider::volumeAt(const Pose& pose) const {
  return Volume::box(pose * center, unsignedOf(size.times(pose.scale)) / 2, pose.rotation);
}

Volume CapsuleCollider::volumeAt(const Pose& pose) const {
  const Vec3 scale = unsignedOf(pose.scale), axis{float(direction == 0), float(direction == 1), float(direction == 2)};
  const Vec3 sideways = scale - scale.times(axis);
  const float round = std::abs(radius) * std::max({sideways.x, sideways.y, sideways.z});
  // The core is half the height less one round end: height 2 and radius 0.5 leave 0.5 on each side
  // of the centre. If the radius takes up the whole half height, the core shrinks to a point and
  // the capsule becomes a sphere.
  return {pose * center, pose.rotation, axis * std::max(0.f, height * scale.dot(axis) / 2 - round), round};
}
