/*
 * Advances a body by its velocity, gravity and drag, then moves it through slide and moveTo, which
 * records both ends of the move. For drawing, showBetween writes a blend of these ends into the
 * object's own position, so showTrue must restore the true place before the next move.
 */
#include "engine/physics/body.h"

#include <numbers>

#include "engine/core/space.h"
#include "engine/physics/gap.h"
#include "engine/physics/world.h"
#include "engine/scene/loop.h"

DESCRIBE("Body", Body, void, isKinematic, useGravity, interpolate, drag, velocity, angularVelocity);

void Body::onEnable() { PhysicsWorld::one().add(*this); }

void Body::onDisable() {
  // Otherwise the object would keep the place where it was last drawn.
  showTrue();
  movedAt = -1;
  PhysicsWorld::one().remove(*this);
}

void Body::moveTo(Vec3 position) {
  showTrue();
  // A second move in the same fixed step keeps the first start, so both are drawn as one. If other
  // code has set the position since, the movement starts there.
  if (movedAt != loop.fixedTime || object().local.position != to) from = object().local.position;
  object().setPosition(position);
  to = object().local.position;
  movedAt = loop.fixedTime;
}

void Body::step(float seconds) {
  if (isKinematic) return;
  velocity = (velocity + (useGravity ? physics::gravity : Vec3()) * seconds) * std::max(0.f, 1 - drag * seconds);
  if (!space::zero(angularVelocity)) {
    Pose pose = object().world();
    const float degrees = angularVelocity.length() * seconds * 180 / std::numbers::pi_v<float>;
    pose.rotation = Quat::around(angularVelocity.unit(), degrees) * pose.rotation;
    object().setWorld(pose);
  }
  if (!space::zero(velocity)) slide(velocity * seconds);
}

// Moves the body. A solid one slides along the surface of the first obstacle, and keeps only the speed in that direction.
void Body::slide(Vec3 way) {
  const Ref<Collider> own = object().get<Collider>();
  if (!own || !own->running() || own->isTrigger) return moveTo(position() + way);
  const Volume volume = own->volume();
  const Bounds swept = sweptBounds(volume, way);
  RayHit hit{nullptr, {}, {}, way.length()};
  for (Collider* other : physics::colliders()) {
    if (!PhysicsWorld::stops(*own, *other) || !other->bounds().meets(swept)) continue;
    if (const std::optional<Gap> met = meeting(volume, way.unit(), hit.distance, other->volume()))
      hit = {other, met->point, met->normal, met->distance};
  }
  // A way of (3, -4, 0) that meets a floor after 2.5 of its 5 units goes (1.5, -2, 0), then slides
  // on by (1.5, 0, 0).
  moveTo(position() + (hit ? way.unit() * hit.distance + space::across(way.unit() * (way.length() - hit.distance), hit.normal) : way));
  if (!hit) return;
  velocity = space::across(velocity, hit.normal);
  PhysicsWorld::tellCollision(*own, hit);
  // Checked again, because a listener called just before may have removed the other collider.
  if (hit.collider) PhysicsWorld::tellCollision(*hit.collider, {own, hit.point, -hit.normal, hit.distance});
}

// Shows the body between its last two places. Only late hooks and drawing see this; all rules see the true place.
void Body::showBetween(float part) {
  if (!interpolate || movedAt != loop.fixedTime || object().local.position != to) return;
  object().local.position = shown = mix(from, to, std::clamp(part, 0.f, 1.f));
  between = true;
}

void Body::showTrue() {
  // If the position no longer equals the drawn one, other code has set it, and that place stays.
  if (std::exchange(between, false) && object().local.position == shown) object().local.position = to;
}
