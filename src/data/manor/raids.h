// Raids on manors: the defences, the prisoners, the log and the season's ranks.
#pragma once
#include "data/columns.h"
#include "data/stats/Base_Property.h"

struct Base_avatar;

struct Base_homeland_defense : Base_Property {
  static inline const Table<Base_homeland_defense> table{"base_homeland_defense"};
  int type = 0, series = 0, isshow = 0;
  std::string attacks, open;
  const List<Base_skill>& listAtks() const override;

 private:
  Memo<List<Base_skill>> attackRows;
};

struct Base_homeland_defense_lv : Object {
  static inline const Table<Base_homeland_defense_lv> table{"base_homeland_defense_lv"};
  int id = 0, did = 0, lv = 0;
  std::string property;
  std::string cost;  // price of the next level
  Json propertyData() const { return columnDocument(property); }
};

struct Base_homeland_defense_type : Object {
  static inline const Table<Base_homeland_defense_type> table{"base_homeland_defense_type"};
  int id = 0, type = 0;
  std::string name;
};

struct User_homeland_defense : Object {
  int id = 0, uid = 0, did = 0, lv = 0, equiped = 0;
};

struct Base_homeland_fight : Object {
  static inline const Table<Base_homeland_fight> table{"base_homeland_fight"};
  int id = 0;
  std::string name, conditionInfo, battleData, enemyData;
};

// A prison cell, and the player held in it.
struct User_homeland_cell : Object {
  int id = 0, uid = 0, hid = 0, total = 0, lock_uid_lv = 0, is_lock = 0, roleId = 0, avatar = 1;
  int lock_uid = 0;    // 0: empty
  int lock_times = 0;  // when the prisoner was locked in
  std::string formation, formation_fight, name;
  Ref<Base_avatar> baseAvatar() const;
  void afterRead(const Json& from) { avatar = as<int>(from["avatar"], 1); }
};

struct User_homeland_recording : Object {
  int id = 0, uid = 0, iswin = 0, ouid = 0, ouid_lv = 0, ouid_roleId = 0, ouid_avatar = 0;
  int times = 0;  // when it happened
  int type = 0;   // 1: fight, 2: the player was captured, 3: a prisoner got free, 4: the player was freed, 7: points of the season
  std::string ouid_name, ouid_fight, info;
  Ref<Base_avatar> baseAvatar() const;
  int Fight() const { return sumOfList(ouid_fight); }
};

struct Base_homeland_rank : Object {
  static inline const Table<Base_homeland_rank> table{"base_homeland_rank"};
  int id = 0, single_integral = 0;
  int lv = 0;  // from 1; each badge has five
  std::string name, single_award_win, single_award_lose, season_award;
  std::string integral;  // its lowest and highest score
  bool IsInintegral(int index) const { return numberOf(integral, 0) <= index && index <= numberOf(integral, 1); }
};

struct User_homeland_rank : Object {
  int id = 0, uid = 0, rand_lv = 0, integral = 0;
  int rank = 0;  // position in the ranking; 0: none
};
