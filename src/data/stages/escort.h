// Escorts: a cart on a timed journey. Other players may rob it.
#pragma once
#include "data/table.h"

struct Base_dart : Object {
  static inline const Table<Base_dart> table{"base_dart"};
  int id = 0, quality = 0, despatch_loss = 0, fight_loss = 0;
  int vip = 0;            // the VIP level that it is for
  int delivery_time = 0;  // seconds
  int runTime = 0;        // seconds between encounters
  std::string award, robbery_reward, battleData, info;
};

struct Base_dart_robber_set : Object {
  static inline const Table<Base_dart_robber_set> table{"base_dart_robber_set"};
  int id = 0;
  int set_time = 0;  // seconds after its start in which an escort can be robbed
  std::string num, interval_time;
};

struct User_dart : Object {
  int id = 0, uid = 0, did = 0, waiting_time = 0, haul_num = 0, buy_haul_num = 0, robber_num = 0, buy_robber_num = 0;
  int schedule = 0;  // 1: on the way, 2: arrived
  std::string robber;
  std::string encounter;  // "7|1,9|0": player 7 is passed, player 9 blocks the way
  std::string load;       // what encounters and robberies have left of the load
};
