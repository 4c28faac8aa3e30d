// What is struck, and what it is handed.
#pragma once
#include <array>

#include "engine/core/math.h"
#include "engine/core/ref.h"

class Hit;
class StageObject;
using IHit = StageObject;  // every stage object answers for itself

// The attack's centre, the body part that it struck, and the point between them.
using ContactPoints = std::array<Vec3, 3>;

// It travels by value: one hit may cause another before it is done.
struct HitPayload {
  Ref<Hit> hit;
  int framesLeft = 0;  // of the attacker's move
  ContactPoints positions;
};
