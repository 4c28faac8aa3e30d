// The maze: layers of doors, with fights, shops and props behind them.
#pragma once
#include "data/table.h"

struct Base_maze : Object {
  static inline const Table<Base_maze> table{"base_maze", "layer"};
  int id = 0, layer = 0;
  int cost_physical = 0;  // stamina that a door costs
  double dead_cost_pro = 0;
  std::string battleData;
  std::string escort_city;  // "spar:15#0.1": the price of an escort for a fallen player, and the share of the finds that is then lost
};

struct Base_maze_props : Object {
  static inline const Table<Base_maze_props> table{"base_maze_props"};
  int id = 0, type = 0, skill_buff = 0;
  float addNumber = 0, addPercent = 0;
  std::string name, property;
};

struct Base_maze_shop : Object {
  static inline const Table<Base_maze_shop> table{"base_maze_shop"};
  int id = 0, type = 0;
  std::string items, price, original_price;
};

struct Base_maze_box : Object {
  static inline const Table<Base_maze_box> table{"base_maze_box"};
  int id = 0, type = 0;
  std::string award;
};

struct Base_maze_enemy : Object {
  static inline const Table<Base_maze_enemy> table{"base_maze_enemy"};
  int id = 0, type = 0;
  std::string award;
};

struct User_maze : Object {
  int id = 0, uid = 0, layer = 0, physical = 0, revival = 0, dead = 0;
  std::string event_content, record_award;
  std::string event_open;       // one for each door; "1": opened, "2": its foe is beaten or its goods are bought
  std::string event_type;       // one for each door; 1: the way on, 2 and 6: a player, 5: a shop
  std::string record_property;  // ids of the player's props, once for each piece
  Ref<Base_maze> BaseData() const {
    return Base_maze::table.first([&](const Base_maze& row) { return row.layer == layer; });
  }
};

// A line of the maze's log.
struct User_maze_intelligence : Object {
  int id = 0, uid = 0, ouid = 0, times = 0, type = 0;
  std::string ouid_name, content;
};
