// The server's data on the statue that a guild builds together.
#pragma once
#include "engine/core/records.h"

struct GuildStatueData : Object {
  static constexpr int stone = 1048;  // the item that it is built of
  std::string cast_time_text, show_time_text;
  int quality = 1, next_quality = 1, cast_time_end = 0, show_time_end = 0;
  std::string awards;         // the awards for each stone
  std::vector<int> cast_num;  // what a stone adds, depending on the strike
  bool isfull = false;
};

struct GuildStatuePartData : Object {
  std::string name, pic, forge_awards;
  int type = 0, cur = 0, max = 0, box_get = 0, part_quality = 1;
  bool iscast = false;  // whether it still takes stones
};

// A box at the foot of the finished statue.
struct GuildStatueBoxData : Object {
  std::string awards, name, uid;
  int isopen = 0;
};
