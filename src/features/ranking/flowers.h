// The ranking by flowers received, with its weekly prize.
#pragma once
#include "data/social.h"

namespace ranking {

constexpr int flowerPlaces = 50;

struct FlowerRow {
  int rank = 0, getNum = 0, avatar = -1;
  std::string name = {};
};

// What "TipFlowerRanking" shows. Opened without one, it asks for it.
struct FlowerRankVO_My : Object {
  std::vector<FlowerRow> rankList;
  int64_t refreshTime = 0, endTime = 0;  // of the list, and of the week
  int rank = 0;
  void setList(const Json& rows);  // by rank, then by flowers; empty places fill it up
};

void showFlowerRanking();  // opens the flower tab of the rankings

}  // namespace ranking
