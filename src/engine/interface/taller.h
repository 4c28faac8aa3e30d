// A page is laid out for a screen 720 high. On a tablet, which is higher, what takes most of its height grows with it or stands in the
// middle.
#pragma once
#include "engine/draw/display.h"

inline float taller() { return display ? display->painter.screen.y - 720 : 0; }  // by how much
constexpr float mostOfAPage = 400, widestScreen = 1560;
