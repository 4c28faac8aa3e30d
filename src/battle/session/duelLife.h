// A car's own life is made for the few blows that get through on a stage. In a duel it takes all that another crew deals.
#pragma once
#include "battle/objects/FightDataVo.h"
#include "battle/session/Battle.h"
#include "data/GameConfig.h"
#include "data/columns.h"
#include "data/heroes/User_skill_buff.h"

// The factor that a side's research gives to each member's life: "300001:5,300003:2".
inline float lifeByResearch(const std::string& buffs) {
  constexpr int raisesLife = 2210, ofBuildings = 3;
  float factor = 1;
  for (const std::string& entry : split(buffs))
    if (const User_skill_buff buff(countOfEntry(entry), numberOf(entry, 0, ':')); buff.bid > ofBuildings && buff.Type() == raisesLife)
      factor += as<float>(buff.Values()["hp"]) / 100;
  return factor;
}

// With its crew's life added it lasts as long against equals, however far heroes have outgrown cars.
inline void armourForDuel(const CrewedCar& duellist, const std::string& research) {
  Stats stats = duellist.car->property;
  const float factor = lifeByResearch(research);
  for (const Ref<FightDataVo>& member : duellist.crew) stats.hp += member->property.hp * factor;
  stats.hp *= Port_GameConfig::GetFloatValue("duelLife", 0);
  const std::optional<float> carried = duellist.car->carriedLife;
  duellist.car->SetPro(stats);
  duellist.car->carriedLife = carried;  // it comes as hurt as it was
}
