// Rows of the tables about holy towers, defenders that the player collects as cards.
#pragma once
#include "data/heroes/Base_pet.h"

struct Base_wartower : CardUnit {
  static inline const Table<Base_wartower> table{"base_wartower"};
  int starGroups = 0;  // the `groups` of its rows in Base_wartower_star
};

struct Base_wartower_lv : Object {
  static inline const Table<Base_wartower_lv> table{"base_wartower_lv"};
  int quality = 0, lv = 0, costCar = 0;
  std::string cost;  // price of this level
  static Ref<Base_wartower_lv> of(int lv, int quality);
};

struct Base_wartower_star : PropertyJson {
  static inline const Table<Base_wartower_star> table{"base_wartower_star"};
  int groups = 0, star = 0, costCard = 0, growUp = 0, phaseUp = 0;
  std::string pro;
  static Ref<Base_wartower_star> of(int star, int groups);
  void afterRead(const Json&) { property = pro; }
};

struct Base_wartower_pos : Object {
  static inline const Table<Base_wartower_pos> table{"base_wartower_pos"};
  int id = 0, lvUnlock = 0;
};
