// Finds the ground.
#pragma once
#include "engine/core/math.h"

struct RayHit;

namespace BattleUtility {
bool OrientToGround(Vec3 start, Vec3 direction, RayHit& ground, float maxDis);
Vec3 GetGroundPoint(Vec3 position, float maxDis);  // returns the position if there is no ground below it
}  // namespace BattleUtility
