// Other players as the manor sees them.
#pragma once
#include "data/manor/buildings.h"
#include "data/manor/camp.h"
#include "data/manor/raids.h"

class User_pet;

// Whom he visits, helps or raids. The view "Manor" opens on that player's manor when it is given one.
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
  List<User_pet> listUserCampPet, listUserHostPet;  // its own guards, and those of whoever holds it
  int lv = 0, vip = 0;
  int levelOf(int hid) const;  // 1 without a record
  const List<User_pet>& defenders() const { return userHomelandHall->be_lock ? listUserHostPet : listUserCampPet; }
};
