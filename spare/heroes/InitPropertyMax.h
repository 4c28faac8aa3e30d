// The best that any hero brings with him when he joins.
#pragma once

struct InitPropertyMax {
  float initHpMax = 0, initAttackMax = 0, initPDefMax = 0, initCritRateMax = 0, initEnergyMax = 0;
  static const InitPropertyMax& get();
};
