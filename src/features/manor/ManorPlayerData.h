// Other players and their manors.
#pragma once
#include "data/manor/buildings.h"
#include "data/manor/camp.h"
#include "data/manor/raids.h"

class User_pet;

// A player to visit, help or raid. Given one, the view "Manor" opens that player's manor.
struct ManorPlayerData : Object {
  int id = 0, uid = 0, lv = 0, hid = 0, roleId = 0, combat_status = 0, avatar = 0;
  std::string name, formation, formation_fight;
  int fight() const { return sumOfList(formation_fight); }
};

struct HomelandOtherUser : Object {
  int uid = 0, fight = 0, lv = 0, roldId = 0;
  std::string name;
};

// All that a visit shows of a manor.
struct ManorBuildingCell_VO : Object {
  ManorBuildingCell_VO() = default;
  explicit ManorBuildingCell_VO(const Json& reply);
  List<User_homeland> listHomeland;
  List<User_homeland_cell> listHomelandCell;
  Ref<User_homeland_camp> userHomelandCamp = make<User_homeland_camp>();
  Ref<User_homeland_hall> userHomelandHall = make<User_homeland_hall>();
  List<User_pet> listUserCampPet, listUserHostPet;  // the owner's guards, and those of the player who holds the manor
  int lv = 0, vip = 0;
  int levelOf(int hid) const;  // 1 if there is no record
  const List<User_pet>& defenders() const { return userHomelandHall->be_lock ? listUserHostPet : listUserCampPet; }
};
