// Drops of slain enemies, and the price of revival.
#pragma once
#include "data/memo.h"
#include "data/table.h"

struct Base_drop_item : Object {
  static inline const Table<Base_drop_item> table{"base_drop_item"};
  int id = 0, buffId = 0;
  int mode = 0;  // its group
  int eid = 0;
  int enemyType = 0;    // the kind of enemy that drops it, if no row of the group has the enemy's eid
  int probability = 0;  // per cent
  std::string dropName, prefab, particle, amount, info;
  std::string recycle;               // 1: it flies to the player when the fight ends, 2: after its own delay
  bool CanDrop() const;              // rolls the dice
  std::vector<int> Amounts() const;  // the lowest and the highest amount; empty: one piece
  std::vector<int> Recycle() const { return listOf<int>(recycle); }
  bool HasRecycle(int r) const;
};

struct Base_drop_mode : Object {
  static inline const Table<Base_drop_mode> table{"base_drop_mode"};
  int id = 0;
  int mode = 0;         // the group of its items
  int probability = 0;  // per cent
  int amount = 0;       // the most kinds of items that one death drops
  std::string info;
  bool CanDrop() const;  // rolls the dice
  const List<Base_drop_item>& DropItems() const;
  std::vector<int> GetDropIndexByEid(int eid) const { return placesOf(&Base_drop_item::eid, eid); }
  std::vector<int> GetDropIndexByEtype(int type) const { return placesOf(&Base_drop_item::enemyType, type); }
  Ref<Base_drop_item> GetDropItemByIndex(int index) const;
  Ref<Base_drop_item> GetDropItemById(int id) const;

 private:
  std::vector<int> placesOf(int Base_drop_item::*column, int value) const;
  Memo<List<Base_drop_item>> items;
};

// How an enemy's share of the stage's gold splits into pickups.
struct Base_mobsdrop_mode : Object {
  static inline const Table<Base_mobsdrop_mode> table{"base_mobsdrop_mode"};
  int id = 0, mode = 0;
  std::string prefab, name, num, proportion, particle;
  int rand(int (&roll)(int least, int below)) const;  // how many pickups: "2,5" is 2, 3 or 4
  std::vector<float> pro() const;                     // the lowest and the highest share that uses this row
};

struct Base_copy_box : Object {
  static inline const Table<Base_copy_box> table{"base_copy_box"};
  int id = 0, type = 0;
  std::string prefab;
};

struct Base_relive : Object {
  static inline const Table<Base_relive> table{"base_relive"};
  int id = 0, num = 0;
  float hp = 0, freeHp = 0;
  std::string cost;
};

struct Base_revive : Object {
  int id = 0, instr = 0;
  std::string param;
  static constexpr int SALE = 1, QUALITY = 2, EXP = 3, SALE_RATIO = 4, OPEN_HEROLV = 5;
  std::vector<std::string> paramArr() const { return split(param); }
};
