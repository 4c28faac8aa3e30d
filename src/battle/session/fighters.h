// The records that units are spawned from: out of rows of the configuration, and out of heroes. Null without one.
#pragma once
#include <set>

#include "battle/session/Battle.h"

class FormationData;
struct Base_Property;
struct Property;

// A fighter to be made from a row.
struct FighterOrder {
  int id = 0, lv = 1;
  int sIndex = -1, fIndex = -1;  // its spawner, and its entry there
  std::string roleType = "Enemy";
  bool isFriend = false, summon = false, ignoreSuppress = false;
  const Property* externalPro = nullptr;  // in place of the row's stats
  std::string skin = {};
  float hpCoefficient = 1, atkCoefficient = 1;
  int upgrade = 1;
};

// No fight of this game weakens a side for its fight power.
struct Suppression {
  static constexpr int myFight = 0, enemyFight = 0;
  static constexpr bool outFight = false, IsMySuppress = false, IsOpSuppress = false;
};

constexpr int idolStation = 41;       // which an eighth hero shares
constexpr int firstTurretPlace = 11;  // "T_11" behind the lane

// --- from rows
Ref<Base_Property> GetFightBaseVo(std::string& roleType, int id, std::set<std::string>* keys = nullptr);
Ref<FightDataVo> GetFightData(const FighterOrder& order);
FighterOrder OrderOf(const FormationData& entry, int fIndex, const std::string& roleType, bool ignoreSuppress, bool isFriend);
void AddRoleOfEnemy(const std::vector<PetPosTower>& enemys, Fighters& list);

// --- from heroes
Ref<FightDataVo> GetFightData(const Ref<User_pet>& pet, bool toDoSuppress, bool newPet, bool isMy);
void AddRole(const std::vector<PetPosTower>& pets, Fighters& list, bool toDoSuppress);
void AddRole(const List<User_pet>& pets, Fighters& list, bool toDoSuppress, bool isRide);
void AddIdols(const List<User_pet>& followers, Fighters& idols);  // the first has a station on the car
void AddBeasts(const List<User_pet>& tamed, Fighters& beasts);
void MakeCrew(const Fighters& list);      // they stand on a car
Fighters HeroesOf(const Fighters& crew);  // without what is bolted to the car
void GuardCrew(const CrewedCar& car);     // nobody strikes them: it takes the blows, with their defence
Fighters LeaveCar(const Fighters& crew);  // those who walk when it stays at home; one of them is the player's to steer
