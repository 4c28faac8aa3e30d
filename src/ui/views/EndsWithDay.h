// When the day changes, closes a question that names a price, and says why: the price may be another now.
#pragma once
#include "engine/scene/scene.h"

void endsWithDay(Component& popup, bool does = true);
bool closeQuestions();  // closes them now, as a shop does when its goods change; true: there were any
