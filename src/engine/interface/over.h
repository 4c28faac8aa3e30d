// Finds the box that the player sees at a point.
#pragma once
#include "engine/interface/box.h"

// Returns the topmost visible box. Invisible barriers don't count: they only block touches while something opens or a reply is due.
Ref<Box> seenUnder(Vec2 point, const Box* pressed = nullptr);
