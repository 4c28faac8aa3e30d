// The life of a wagon in battle. It takes all hits for its crew, so whatever raises the heroes' life has to raise the wagon's, too.
#pragma once
#include "battle/objects/FightDataVo.h"
#include "battle/session/Battle.h"
#include "battle/session/fighters.h"
#include "data/GameConfig.h"
#include "data/columns.h"
#include "data/heroes/User_pet.h"
#include "data/heroes/User_skill_buff.h"
#include "data/heroes/growth.h"

// Returns the factor by which a side's research raises each member's life. buffs: "id:level", such as "300001:5,300003:2".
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

// Gives a wagon its life for a duel: its own and its crew's, times the setting "duelLife". Its own is enough for the few hits of a stage.
// In a duel it takes all the damage of another crew, and heroes outgrow wagons.
inline void armourForDuel(const CrewedCar& duellist, const std::string& research) {
  float life = duellist.car->property.hp;
  const float factor = lifeByResearch(research);
  for (const Ref<FightDataVo>& member : duellist.crew) life += member->property.hp * factor;
  giveLife(*duellist.car, life * Port_GameConfig::GetFloatValue("duelLife", 0));
}

// Raises a wagon's life by the mean of what its heroes have gained with equipment, gems, mounts and research. Stages are balanced for
// heroes with only their levels and bonds.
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
