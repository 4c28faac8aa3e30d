// Lets a higher floor handle the choice of a tab, so that it can drop the requests of the former tab.
#pragma once
#include "engine/core/question.h"
#include "engine/interface/blocks.h"

extern Question<void(Tabs& tabs, int index)> tellChosen;  // default: raises onChosen
