// What the climbing tower's screens share.
#pragma once
#include "data/towers/climbing.h"
#include "ui/cells/holders.h"

// "TipTowerInfo": rules, and prizes by layer or by rank.
struct TipTowerInfoVo : Object {
  std::string ruleS;
  std::vector<Ref<AwardListCellVo>> listAward;
  bool isShowBtnAward = true;
};

void openTowerInfo(int explanation, const Ref<TipTowerInfoVo>& info);

// A screen asks again when a time of the server has come: once a minute at most.
class TimedRefresh {
 public:
  bool isDue(int serverTime, int grace);

 private:
  int64_t _toJavaTime = -1;
};
