// Queries about colliders. They use current places, even of objects that were moved or created a moment ago.
// Results are sorted by distance, then by age, so that the same fight always runs the same way.
#pragma once
#include "engine/physics/collider.h"
#include "engine/scene/layers.h"

namespace physics {
inline Vec3 gravity{0, -9.81f, 0};
constexpr float farthest = 10000;

struct Filter {
  LayerMask mask = layers::all;
  bool triggers = true;
};

// A ray ignores the colliders that it starts in; a moving shape reports them with a distance of 0. Directions may have any length.
RayHit raycast(Vec3 from, Vec3 direction, float distance = farthest, Filter filter = {});
std::vector<RayHit> raycastAll(Vec3 from, Vec3 direction, float distance = farthest, Filter filter = {});
RayHit sweep(const Volume& volume, Vec3 direction, float distance, Filter filter = {});
std::vector<RayHit> sweepAll(const Volume& volume, Vec3 direction, float distance, Filter filter = {});
std::vector<Ref<Collider>> overlap(const Volume& volume, Filter filter = {});  // volume: such as Volume::sphere(at, 2)
bool touching(const Volume& a, const Volume& b);

// Lets two colliders pass through each other without contacts. `on` false ends this, and so does disabling one of them.
void ignore(const Collider& a, const Collider& b, bool on = true);
bool ignored(const Collider& a, const Collider& b);

const std::vector<Collider*>& colliders();  // all enabled colliders, oldest first
}  // namespace physics
