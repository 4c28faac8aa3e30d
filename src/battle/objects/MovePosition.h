#pragma once
#include <string>

#include "engine/core/math.h"

// Where a move is to land.
struct MovePosition {
  std::string moveName;
  Vec3 position;
};
