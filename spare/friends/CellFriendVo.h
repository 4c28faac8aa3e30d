#pragma once
#include "data/heroes/User_pet.h"

// A friend with his heroes, in a list from which helpers are chosen.
struct CellFriendVo : Object {
  std::string name;
  int love = 0, uid = 0, power = 0, roleID = 0;
  bool isFriend = false, isSelect = false;
  List<User_pet> listPet;
  void afterRead(const Json& json);
};
