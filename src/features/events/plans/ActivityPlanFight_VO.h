// The stages of a plan's fights, which are won one after the other.
#pragma once
#include "engine/core/describe.h"

namespace events {

struct ActivityPlanFight_CellVO : Object {
  enum { locked, next, cleared };
  int status = locked, fid = 0, lv = 0, index = 0;
  std::string awards;
};

struct ActivityPlanFight_VO {
  std::string info, pic;
  int64_t te = 0;
  Json playerInfo;  // the enemy whose wagon is shown
  std::vector<Ref<ActivityPlanFight_CellVO>> listCellVo;
  explicit ActivityPlanFight_VO(const Json& reply);

 private:
  void AddCellVO(const Json& stage, int index);
  void markNext();
};

}  // namespace events
