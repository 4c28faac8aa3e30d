// Objects that can be struck, and what they receive with a hit.
#pragma once
#include <array>

#include "engine/core/math.h"
#include "engine/core/ref.h"

class Hit;
class StageObject;
using IHit = StageObject;  // every stage object can be struck

// The attack's centre, the body part that it struck, and the point between them.
using ContactPoints = std::array<Vec3, 3>;

// Passed by value, as one hit can cause another before it is done.
struct HitPayload {
  Ref<Hit> hit;
  int framesLeft = 0;  // frames until the attacker's move ends
  ContactPoints positions;
};
