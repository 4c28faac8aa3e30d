// Makes the records from which units are spawned, out of table rows or heroes. Null: there is no such row or hero.
#pragma once
#include <set>

#include "battle/session/Battle.h"

class FormationData;
struct Base_Property;
struct Property;

// A fighter that is made from a table row.
struct FighterOrder {
  int id = 0, lv = 1;
  int sIndex = -1, fIndex = -1;  // index of its spawner, and of its entry there; -1: none
  std::string roleType = "Enemy";
  bool isFriend = false, summon = false, ignoreSuppress = false;
  const Property* externalPro = nullptr;  // replaces the row's stats
  std::string skin = {};
  float hpCoefficient = 1, atkCoefficient = 1;
  int upgrade = 1;
};

// Settings that weaken a side by its fight power. This game doesn't use them.
struct Suppression {
  static constexpr int myFight = 0, enemyFight = 0;
  static constexpr bool outFight = false, IsMySuppress = false, IsOpSuppress = false;
};

constexpr int idolStation = 41;       // also the eighth hero's station
constexpr int firstTurretPlace = 11;  // the first turret stands at "T_11", behind the lane

// --- from table rows
Ref<Base_Property> GetFightBaseVo(std::string& roleType, int id, std::set<std::string>* keys = nullptr);
Ref<FightDataVo> GetFightData(const FighterOrder& order);
FighterOrder OrderOf(const FormationData& entry, int fIndex, const std::string& roleType, bool ignoreSuppress, bool isFriend);
void AddRoleOfEnemy(const std::vector<PetPosTower>& enemys, Fighters& list);

// --- from heroes
Ref<FightDataVo> GetFightData(const Ref<User_pet>& pet, bool toDoSuppress, bool newPet, bool isMy);
void AddRole(const std::vector<PetPosTower>& pets, Fighters& list, bool toDoSuppress);
void AddRole(const List<User_pet>& pets, Fighters& list, bool toDoSuppress, bool isRide);
void AddIdols(const List<User_pet>& followers, Fighters& idols);  // the first gets a station on the wagon
void AddBeasts(const List<User_pet>& tamed, Fighters& beasts);
void MakeCrew(const Fighters& list);      // makes them a wagon's crew
Fighters HeroesOf(const Fighters& crew);  // without wagon parts
void GuardCrew(const CrewedCar& car);     // the wagon takes all hits for its crew, and gets the mean of their defence
Fighters LeaveCar(const Fighters& crew);  // the heroes of a fight on foot, first the one that the player steers
