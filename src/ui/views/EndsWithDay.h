// When the day changes, closes a question that names a price, and says why: the price may be another now.
#pragma once
#include "engine/scene/scene.h"

void endsWithDay(Component& popup, bool does = true);
bool closePriceQuestions();  // as a shop does when its goods change. False: none was open
