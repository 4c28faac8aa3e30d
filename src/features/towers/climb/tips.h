// Shared by the climbing tower's screens.
#pragma once
#include "data/towers/climbing.h"
#include "ui/cells/holders.h"

// The data of "TipTowerInfo": rules, and prizes by floor or by rank.
struct TipTowerInfoVo : Object {
  std::string ruleS;
  std::vector<Ref<AwardListCellVo>> listAward;
  bool isShowBtnAward = true;
};

void openTowerInfo(int explanation, const Ref<TipTowerInfoVo>& info);

// Says when to ask the server again: after a given time, but at most once a minute.
class TimedRefresh {
 public:
  bool isDue(int serverTime, int grace);

 private:
  int64_t _toJavaTime = -1;
};
