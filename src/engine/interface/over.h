// What lies over a place, for whoever lets go of something there.
#pragma once
#include "engine/interface/box.h"

// The topmost one that he sees there. What only keeps touches away while something opens or a reply is owed covers nothing.
Ref<Box> seenUnder(Vec2 point, const Box* pressed = nullptr);
