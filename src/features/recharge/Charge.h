// What the ruby store must know of the player's privileges.
#pragma once
#include "engine/core/question.h"

#include <cstdint>

namespace recharge {

extern Question<int64_t()> fightCardEnds;  // server time; 0: he has none

}  // namespace recharge
