// The book of heroes. Each hero has an entry with its own level, and the entries' points raise the level of the book.
#pragma once
#include "data/stats/Property.h"
#include "data/table.h"

// A level of an entry, for heroes of one quality.
struct Base_pet_illustration : Object {
  static inline const Table<Base_pet_illustration> table{"base_pet_illustration"};
  int id = 0, quality = 0, lv = 0, plv = 0;
  int grow = 0;  // the hero's `grow` that the next level needs
  int num = 0;   // points that the entry adds to the book
  std::string cost, property;
  static Ref<Base_pet_illustration> of(int lv, int quality);
  static Property totalOf(int lv, int quality);  // the stats of all levels up to this one
};

struct Base_pet_illustration_lv : Object {
  static inline const Table<Base_pet_illustration_lv> table{"base_pet_illustration_lv"};
  int id = 0, lv = 0;
  int schedule = 0;  // points that the level needs
  std::string property;
  Property rates() const;                                      // percentages, as fractions
  static Ref<Base_pet_illustration_lv> reachedBy(int points);  // null: below the first level
};

struct User_pet_illustration : Object {
  int pid = 0, bexp = 0, gets = 0;
  int lv = 0;  // 0: not activated
};

// An entry of another player's book.
struct User_HeroBook : Object {
  int pid = 0, quality = 0, lv = 0, num = 0;
  Property property;
  void afterRead(const Json&);
};
