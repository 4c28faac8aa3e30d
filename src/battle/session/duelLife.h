// A car's own life is made for the few blows that get through on a stage. In a duel it takes all that another crew deals.
#pragma once
#include "battle/objects/FightDataVo.h"
#include "data/GameConfig.h"

// With its crew's life added it lasts as long against equals, however far heroes have outgrown cars.
inline void armourForDuel(FightDataVo& car, const std::vector<Ref<FightDataVo>>& crew) {
  Stats stats = car.property;
  for (const Ref<FightDataVo>& member : crew) stats.hp += member->property.hp;
  stats.hp *= Port_GameConfig::GetFloatValue("duelLife", 0);
  car.SetPro(stats);
}
