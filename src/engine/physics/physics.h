// Questions to the world of colliders. They see everything where it stands now, also what was moved or made a moment ago.
// Lists come nearest first, then by age, so that the same fight runs the same way.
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

// A ray doesn't see what it starts in; a moving shape tells that with a distance of 0. Directions may have any length.
RayHit raycast(Vec3 from, Vec3 direction, float distance = farthest, Filter filter = {});
std::vector<RayHit> raycastAll(Vec3 from, Vec3 direction, float distance = farthest, Filter filter = {});
RayHit sweep(const Volume& volume, Vec3 direction, float distance, Filter filter = {});
std::vector<RayHit> sweepAll(const Volume& volume, Vec3 direction, float distance, Filter filter = {});
std::vector<Ref<Collider>> overlap(const Volume& volume, Filter filter = {});  // overlap(Volume::sphere(at, 2), {mask, false})
bool touching(const Volume& a, const Volume& b);

// The two pass through each other and tell nothing, until it is taken back or one of them is switched off.
void ignore(const Collider& a, const Collider& b, bool on = true);
bool ignored(const Collider& a, const Collider& b);

const std::vector<Collider*>& colliders();  // all that run, oldest first
}  // namespace physics
