// Another player, or a robot, as one side of a fight.
#pragma once
#include "data/FightStartTypeEnum.h"
#include "data/equipment/Base_equip.h"
#include "data/heroes/FormationType.h"
#include "data/heroes/User_skill.h"
#include "data/heroes/lineup.h"
#include "data/items/User_dress.h"

class User_pet;

struct FightPlayerVO : Object {
  int uid = 0, country = -1, fightRobot = 0, fightLv = 0, homeland_p_tower_lv = 1, homeland_m_tower_lv = 1, homeland_cap_lv = 1,
      homeland_cap_outtime = 20, lv = 1, carLv = 1, skinID = -1, phid = 1, phid_lv = 1, goldSnatchPlayerUID = 0, goldSnatchGoldID = 0,
      homelandFightType = 0, homelandmuid = -1, homelandpkuid = -1;
  int fight = 0;  // the side's power
  std::string name, urlIcon, homeland_urlswf_p_tower, homeland_urlswf_m_tower, homeland_urlswf_camp, phalanx, formation, formation2,
      restrain, formation_str_my;
  std::string coe = "1,1,1,1,1";               // a robot's factors of pAtk, mAtk, pDef, mDef, hp
  List<User_pet> listUserPets, listUserPets2;  // the second team is for the super ladder
  List<User_pet> UserRide_Pet;                 // the player's mount, as a fighter
  List<User_skill_buff> GodEquipBuffs;         // buffs of the equipment on the player's statue
  FormationType formationType = FormationType::NORMAL;
  std::vector<PetPosSoldier> petpossoldier;

  FightPlayerVO() = default;
  explicit FightPlayerVO(const Json& data) { readSide(data, false); }
  // A second call adds to `formation` and, if data has no "fight", to `fight`.
  void SetData(const Json& data, FightStartTypeEnum fightstartType);
  void Clear();
  std::string Getrestrain() const;
  std::vector<PetPosSoldier> GetPetStateSoldierFormation() const;
  std::vector<int> GetUserPetsPhalanx() const;  // occupied places

 private:
  void readSide(const Json& data, bool twoTeams);
  void readManor(const Json& buildings);
  void readStatue(const Json& equipment);
  void readHeroes(const Json& data, bool twoTeams);
  void readIdentity(const Json& data);
};

// Returns another player's heroes with all their bonuses. data: the whole side, with "equips", "dresses", "rides", "plv", "illustration";
// side: needs fightLv, coe and skinID.
List<User_pet> GetUserPetsFromJson(const Json& pets, const Json& data, const FightPlayerVO& side);
