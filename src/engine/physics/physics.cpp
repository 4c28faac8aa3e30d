/*
 * Answers ray, sweep and overlap queries by going through the enabled colliders one by one and
 * measuring each anew. Rays and sweeps share hitsAlong(), where a ray is a sphere of radius 0, and
 * the queries for a single hit take the first of the sorted list. Pairs set by ignore() are stored
 * in PhysicsWorld and have no effect on these queries.
 */
#include "engine/physics/physics.h"

#include <algorithm>

#include "engine/physics/gap.h"
#include "engine/physics/world.h"

// Visits all colliders that meet the bounds, each measured at its current place.
template <class Visit> static void eachWithin(const Bounds& bounds, physics::Filter filter, Visit visit) {
  for (Collider* collider : physics::colliders()) {
    if (!filter.mask.has(collider->layer()) || (collider->isTrigger && !filter.triggers) || !Ref<Collider>(collider)) continue;
    if (const Volume volume = collider->volume(); volume.bounds().meets(bounds)) visit(collider, volume);
  }
}

static std::vector<RayHit> hitsAlong(const Volume& moving, Vec3 direction, float distance, physics::Filter filter, bool fromInside) {
  // With a unit direction, distances are real lengths whatever the caller passes. The limit keeps
  // the swept bounds finite.
  direction = direction.unit();
  distance = std::min(distance, physics::farthest);
  std::vector<RayHit> hits;
  eachWithin(sweptBounds(moving, direction * distance), filter, [&](Collider* collider, const Volume& volume) {
    // A shape that starts in a collider has no surface to meet, so the hit gets distance 0 and a
    // normal against the movement.
    if (const Gap start = gapBetween(moving, volume); start.distance <= 0) {
      if (fromInside) hits.push_back({collider, start.point, -direction, 0});
    } else if (const std::optional<Gap> met = meeting(moving, direction, distance, volume)) {
      hits.push_back({collider, met->point, met->normal, met->distance});
    }
  });
  // Must be stable: colliders are visited oldest first, and equal distances keep that order.
  std::ranges::stable_sort(hits, {}, &RayHit::distance);
  return hits;
}

static RayHit firstOf(const std::vector<RayHit>& hits) { return hits.empty() ? RayHit() : hits.front(); }

std::vector<RayHit> physics::raycastAll(Vec3 from, Vec3 direction, float distance, Filter filter) {
  return hitsAlong(Volume::sphere(from, 0), direction, distance, filter, false);
}
std::vector<RayHit> physics::sweepAll(const Volume& volume, Vec3 direction, float distance, Filter filter) {
  return hitsAlong(volume, direction, distance, filter, true);
}
RayHit physics::raycast(Vec3 from, Vec3 direction, float distance, Filter filter) {
  return firstOf(raycastAll(from, direction, distance, filter));
}
RayHit physics::sweep(const Volume& volume, Vec3 direction, float distance, Filter filter) {
  return firstOf(sweepAll(volume, direction, distance, filter));
}

std::vector<Ref<Collider>> physics::overlap(const Volume& volume, Filter filter) {
  std::vector<std::pair<float, Collider*>> found;
  eachWithin(volume.bounds(), filter, [&](Collider* collider, const Volume& other) {
    // Sorted by the distance between centers, not surfaces, so a large collider can come after a
    // small one whose surface is farther away.
    if (touching(volume, other)) found.emplace_back((other.center - volume.center).length(), collider);
  });
  std::ranges::stable_sort(found, {}, [](const auto& one) { return one.first; });
  std::vector<Ref<Collider>> all;
  for (const auto& [distance, collider] : found) all.push_back(collider);
  return all;
}

void physics::ignore(const Collider& a, const Collider& b, bool on) {
  // pairOf() puts the smaller id first, so ignoring 7 and 3 is undone by naming 3 and 7.
  if (on) PhysicsWorld::one().ignored.insert(PhysicsWorld::pairOf(a, b));
  else PhysicsWorld::one().ignored.erase(PhysicsWorld::pairOf(a, b));
}
bool physics::ignored(const Collider& a, const Collider& b) { return PhysicsWorld::one().ignored.contains(PhysicsWorld::pairOf(a, b)); }

const std::vector<Collider*>& physics::colliders() { return PhysicsWorld::one().colliders; }
