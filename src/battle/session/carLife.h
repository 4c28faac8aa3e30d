// A car takes the blows for its crew, so what makes a hero healthier has to reach it.
#pragma once
#include "battle/objects/FightDataVo.h"
#include "battle/session/Battle.h"
#include "battle/session/fighters.h"
#include "data/GameConfig.h"
#include "data/columns.h"
#include "data/heroes/User_pet.h"
#include "data/heroes/User_skill_buff.h"
#include "data/heroes/growth.h"

// The factor that a side's research gives to each member's life: "300001:5,300003:2".
inline float lifeByResearch(const std::string& buffs) {
  constexpr int raisesLife = 2210, ofBuildings = 3;
  float factor = 1;
  for (const std::string& entry : split(buffs))
    if (const User_skill_buff buff(countOfEntry(entry), numberOf(entry, 0, ':')); buff.bid > ofBuildings && buff.Type() == raisesLife)
      factor += as<float>(buff.Values()["hp"]) / 100;
  return factor;
}

inline void giveLife(FightDataVo& car, float hp) {
  Stats stats = car.property;
  stats.hp = hp;
  car.Improve(stats);
}

// Its own life is made for the few blows that get through on a stage. In a duel it takes all that another crew deals: with its crew's life
// added it lasts as long against equals, however far heroes have outgrown cars.
inline void armourForDuel(const CrewedCar& duellist, const std::string& research) {
  float life = duellist.car->property.hp;
  const float factor = lifeByResearch(research);
  for (const Ref<FightDataVo>& member : duellist.crew) life += member->property.hp * factor;
  giveLife(*duellist.car, life * Port_GameConfig::GetFloatValue("duelLife", 0));
}

// Stages are weighed against a car and heroes who have no more than their levels and each other's company. What they have gained besides,
// by equipment, gems, mounts or this research, counts for their car as their defence does: by the mean.
inline void armourForStage(const CrewedCar& crewed, const std::string& research) {
  const Fighters heroes = HeroesOf(crewed.crew);
  const float factor = lifeByResearch(research);
  float gained = 0;
  for (const Ref<FightDataVo>& hero : heroes) {
    if (!hero->userPet) continue;
    const User_pet& pet = *hero->userPet;
    const float expected = pet.Get(User_pet::Baseproperty).hp + pet.Get(User_pet::LvProperty).hp + bondsBonus(pet).hp;
    gained += std::max(0.f, hero->property.hp * factor - expected);
  }
  if (gained > 0) giveLife(*crewed.car, crewed.car->property.hp + gained / float(heroes.size()));
}
