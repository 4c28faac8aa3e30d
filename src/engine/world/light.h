// The light in which the cameras see the world, whose art is painted as by day. Names, and what lies over them, aren't in it.
#pragma once
#include "engine/core/math.h"

inline Colour worldLight{0xFFFFFF};
constexpr int orderOfNames = 29;  // of what is Visible
