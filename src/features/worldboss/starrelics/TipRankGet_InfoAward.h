// The data that opens "TipRankGet_InfoAward": rows of prizes, and how they are collected.
#pragma once
#include "engine/core/records.h"
#include "engine/scene/scene.h"

namespace relics {

struct TipRankGet_InfoAwardCell_VO : Object {
  int status = 0;  // 0 not yet earned, 1 to be collected, 2 collected
  std::string name, award, progress;
};

struct TipRankGet_InfoAward_OpenVo : Object {
  using Rows = List<TipRankGet_InfoAwardCell_VO>;
  std::string title;
  Rows listData;
  Callback<Ref<TipRankGet_InfoAwardCell_VO>> CB_GetAward;

  static inline Event<const Rows&> onRowsChanged;  // the open popup shows these rows instead
};

}  // namespace relics
