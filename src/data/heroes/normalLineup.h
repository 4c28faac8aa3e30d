// Returns whether a hero is in the normal line-up or among its helpers. Only for these do red dots suggest better equipment.
#pragma once
#include "data/heroes/lineup.h"

inline bool isInNormalLineup(int pid) {
  return HeroLineups::InFormationBuyPID(pid, FormationType::NORMAL) || HeroLineups::InFormationAIDByPID(pid, FormationType::NORMAL);
}
