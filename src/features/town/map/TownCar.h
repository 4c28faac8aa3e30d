// What the siege car in the town must know of the holy towers, which stand around it.
#pragma once
#include "engine/core/callback.h"
#include "engine/core/question.h"

namespace town {
extern Question<std::vector<std::string>()> holyTowers;  // the model at each place of their line-up; empty: the place is free
inline Event<> onHolyTowersChanged;
}  // namespace town
