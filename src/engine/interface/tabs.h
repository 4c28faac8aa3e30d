// A tab's page belongs to a screen, which is told when another one is chosen.
#pragma once
#include "engine/core/question.h"
#include "engine/interface/blocks.h"

extern Question<void(Tabs& tabs, int index)> tellChosen;  // raises onChosen
