// A car's own life is made for the few blows that get through on a stage. In a duel it takes all that another crew deals.
#pragma once
#include "battle/objects/FightDataVo.h"
#include "battle/session/Battle.h"
#include "data/GameConfig.h"

// With its crew's life added it lasts as long against equals, however far heroes have outgrown cars.
inline void armourForDuel(const CrewedCar& duellist) {
  Stats stats = duellist.car->property;
  for (const Ref<FightDataVo>& member : duellist.crew) stats.hp += member->property.hp;
  stats.hp *= Port_GameConfig::GetFloatValue("duelLife", 0);
  duellist.car->SetPro(stats);
}
