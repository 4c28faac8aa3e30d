// Red dots about growth are only for heroes of the normal line-up and its helpers.
#pragma once
#include "data/heroes/lineup.h"

inline bool isInNormalLineup(int pid) {
  return HeroLineups::InFormationBuyPID(pid, FormationType::NORMAL) || HeroLineups::InFormationAIDByPID(pid, FormationType::NORMAL);
}
