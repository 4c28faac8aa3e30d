// Shows functions of the game that are unlocked now or later.
#pragma once
#include "data/OpenFunc.h"
#include "engine/interface/blocks.h"

std::string symbolOfFunction(const Base_openFunc& row);
std::string pictureOfFunction(const Base_openFunc& row);
void showFunction(const Ref<Cell>& cell, const Base_openFunc& row, bool isOpen);
std::string missionOpening(const Base_openFunc& row);  // the name of the mission that unlocks it; empty: there is none

void showFunctionsToCome(const List<Base_openFunc>& rows);  // lists them, with what unlocks each
