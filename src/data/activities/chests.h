// Chests in the town, and random gifts.
#pragma once
#include "data/table.h"
#include "engine/core/math.h"

struct Base_chest : Object {
  static inline const Table<Base_chest> table{"base_chest"};
  int id = 0, appear = 0, small = 0, middle = 0, monster = 0, integral = 0;
  std::string name, saward, maward, monsterAward, fight;
};

struct Base_chest_per : Object {
  int id = 0;
  float time = 0;
};

struct User_chest : Object {
  int id = 0, uid = 0, integral = 0, oldIntegral = 0;
  int num = 0;  // opened today
};

// A chest in the town that all players see.
struct User_chest_common : Object {
  int id = 0, cid = 0, fightid = 0;
  int status = 0;  // 1: somebody is opening it, 2: gone
  std::string award;
  Vec3 zone;
  bool SetData(const std::vector<std::string>& fields);  // id, cid, x, y, z, fightid, status. False: unreadable, nothing changed
  Ref<Base_chest> baseData() const { return Base_chest::table.find(cid); }
};

struct User_random_reward : Object {
  int uid = 0, num = 0, type = 0, adid = 0, st = 0, et = 0;
  int64_t id = 0;
  std::string awards;
};
