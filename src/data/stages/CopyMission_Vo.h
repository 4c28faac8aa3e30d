// A stage's missions, one for each star.
#pragma once
#include "data/table.h"

struct Base_copy_mission : Object {
  static inline const Table<Base_copy_mission> table{"base_copy_mission"};
  int id = 0;
  std::string info;
  // Returns the text with the arguments of `extra`. "3:2,enemy_101" gives mission 3 the number 2 and the name of enemy 101.
  std::string GetInfo(std::string_view extra) const;
};

struct CopyMission_Vo : Object {
  std::string info;
  std::vector<std::string> values;
  Ref<Base_copy_mission> baseVo;
  CopyMission_Vo() = default;
  explicit CopyMission_Vo(std::string_view misStr);                 // "12:3,5"
  static List<CopyMission_Vo> allOf(std::string_view starMission);  // "1#2:105#3"
};
