// Shows what a prize box holds, as a part of a screen or as a popup:  tip()->ShowPreviewLook(vo).
#pragma once
#include "ui/screens.h"

struct RankingCompetitionTipVo : Object {
  std::string name;
  std::string sprite;  // the box; empty: a plain chest
  std::string award;
  bool isShowNum = true;
};

class RankingCompetitionTip : public Component {
 public:
  Ref<Image> img_icon;
  Ref<CellItemList> obj_tip_two;
  void SetData(const RankingCompetitionTipVo& vo);
  void OnClickPreview();  // hides or shows the contents
};
