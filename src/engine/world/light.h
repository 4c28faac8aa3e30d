// The colour of the light in the world. White is daylight, as the art was painted. Names, and everything above them, keep their colours.
#pragma once
#include "engine/core/math.h"

inline Colour worldLight{0xFFFFFF};
constexpr int orderOfNames = 29;  // the lowest `order` of names and titles in the world
