// The heroes whose growth is worth a red dot: those of the normal line-up, and its helpers.
#pragma once
#include "data/heroes/PetPort.h"

inline bool isInNormalLineup(int pid) {
  return PetPort::InFormationBuyPID(pid, FormationType::NORMAL) || PetPort::InFormationAIDByPID(pid, FormationType::NORMAL);
}
