// Pages are designed for a height of 720. On a tablet, which is higher, large boxes grow, and others move to the middle.
#pragma once
#include "engine/draw/display.h"

inline float taller() { return display ? display->painter.screen.y - 720 : 0; }  // how much higher the screen is
constexpr float mostOfAPage = 400, widestScreen = 1560;
