// Closes a question that names its price as the day turns, and says why: a yes would now pay another price.
#pragma once
#include "engine/scene/scene.h"

void endsWithDay(Component& popup, bool does = true);
bool closeQuestions();  // closes them now, as what they offer has changed; true: there were any
