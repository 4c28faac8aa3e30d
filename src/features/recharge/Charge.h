// Questions that the ruby store asks other features.
#pragma once
#include "engine/core/question.h"

#include <cstdint>

namespace recharge {

extern Question<int64_t()> fightCardEnds;  // in server time; 0: the player has no fight card

}  // namespace recharge
