// The game's functions where they are announced.
#pragma once
#include "data/OpenFunc.h"
#include "engine/interface/blocks.h"

std::string symbolOfFunction(const Base_openFunc& row);
std::string pictureOfFunction(const Base_openFunc& row);
void showFunction(const Ref<Cell>& cell, const Base_openFunc& row, bool isOpen);
std::string missionOpening(const Base_openFunc& row);  // the name of the mission that opens it; empty: there is none

void showFunctionsToCome(const List<Base_openFunc>& rows);  // a list of them, with what opens each
