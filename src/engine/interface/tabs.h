// Lets a higher floor handle the choice of a tab, so that it can drop what the former tab has requested.
#pragma once
#include "engine/core/question.h"
#include "engine/interface/blocks.h"

extern Question<void(Tabs& tabs, int index)> tellChosen;  // default: raises onChosen
