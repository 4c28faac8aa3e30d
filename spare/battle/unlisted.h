// Kinds that no row can ask for: whoever wants one makes it himself and hands it to AddBuff.
#pragma once
#include "battle/buffs/BaseBuff.h"

// Changes how long its owner lives, or with "all" at 1 the other side's summons. Each tick adds again, and it stays.
struct Buff_1024 : BaseBuff {
  Buff_1024();
};

// More critical damage.
struct Buff_5081 : BaseBuff {
  Buff_5081();
};
