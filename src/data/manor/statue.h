// Equipment of the manor's statue, and the forge, workshop and chests that produce it.
#pragma once
#include "data/table.h"

struct User_skill_buff;

struct Base_homeland_statue_equip : Object {
  static inline const Table<Base_homeland_statue_equip> table{"base_homeland_statue_equip"};
  int id = 0, star = 0, quality = 0, lv = 0, skill_id = 0, weights = 0;
  int type = 0;  // its slot, 1 to 6
  std::string name, smelt_award, smelt_cost, path, info;
};

struct Base_homeland_statue_skill : Object {
  static inline const Table<Base_homeland_statue_skill> table{"base_homeland_statue_skill"};
  int id = 0;
  std::string name, mark_property, data_property;
};

struct User_homeland_statue_equip : Object {
  int id = 0, uid = 0, seid = 0, lv = 0, isequip = 0;
  std::string skill_property;  // buffs and their levels: "12:3,14:1"
  Ref<Base_homeland_statue_equip> BaseData() const { return Base_homeland_statue_equip::table.find(seid); }
  List<User_skill_buff> GetBuffs() const;
};

// What a level of the forge can make for one slot.
struct GodEquipForgeLvVO : Object {
  int eType = 0, star = 0, lvMin = 0, lvMax = 0;
};

struct Base_homeland_forge_lv : Object {
  static inline const Table<Base_homeland_forge_lv> table{"base_homeland_forge_lv", "lv"};
  int lv = 0;
  std::string name, unlock1, cd, unlock2, unlock3, unlock4, unlock5, unlock6;
  std::string GetTypeUnlockStr(int type) const;
  Ref<GodEquipForgeLvVO> GetUnLockVO(int type) const;  // null: nothing for that slot
};

struct Base_homeland_forge_make : Object {
  static inline const Table<Base_homeland_forge_make> table{"base_homeland_forge_make"};
  int type = 0, star = 0, cd = 0, costSpeed = 0, timeSubAd = 0, skilled = 0;
  std::string cost, info;
};

struct User_homeland_forge_create : Object {
  int uid = 0, type = 0, starLast = 0;
  int64_t timeEnd = 0;
};

// Whether the player has made equipment and sped up the work before. 0: not yet, so the first time is free.
struct User_homeland_first : Object {
  int createEquip = 1, equipSpd = 1;
};

struct Base_homeland_manufacturing : Object {
  static inline const Table<Base_homeland_manufacturing> table{"base_homeland_manufacturing"};
  int id = 0, lv = 0, star = 0, equip_type = 0;
  std::string equip_lv, cost, times;
};

struct User_homeland_manufacturing : Object {
  int id = 0, uid = 0, make_type = 0, make_endtimes = 0;
  int64_t mf_times = 0;
  std::string mf_id;
  List<Base_homeland_manufacturing> GetBaseList() const;  // an entry is null if its id has no row
};

struct Base_homeland_treasure : Object {
  static inline const Table<Base_homeland_treasure> table{"base_homeland_treasure"};
  int id = 0, type = 0, open_homelandlv = 0, cooling_time = 0, weights = 0;
  std::string name, cost, cost2, treasure_chest, equip_icon;
};

struct Base_homeland_treasure_item : Object {
  static inline const Table<Base_homeland_treasure_item> table{"base_homeland_treasure_item"};
  int id = 0, htid = 0, weights = 0, open_lv = 0, open_statue_lv = 0;
  std::string award;
};
