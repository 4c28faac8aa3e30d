// The ranking by flowers received, with its weekly prize.
#pragma once
#include "data/social.h"

namespace ranking {

constexpr int flowerPlaces = 50;

struct FlowerRow {
  int rank = 0, getNum = 0, avatar = -1;
  std::string name = {};
};

// The data of "TipFlowerRanking". Without it, the popup asks the server.
struct FlowerRankVO_My : Object {
  std::vector<FlowerRow> rankList;
  int64_t refreshTime = 0, endTime = 0;  // when a fresh list is due; when the week ends
  int rank = 0;
  void setList(const Json& rows);  // sorts by rank, then by flowers, and adds empty places
};

void showFlowerRanking();  // opens the flower tab of the rankings

}  // namespace ranking
