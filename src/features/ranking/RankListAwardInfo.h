// Which ranks of the daily rankings earn what: a panel inside the activity centre's own.
#pragma once
#include "ui/screens.h"

namespace ranking {

class RankListAwardInfoCell;

class RankListAwardInfoController : public Component {
 public:
  Ref<RankListAwardInfoCell> pref;
  Ref<Text> txt_time;
  Event<> onClosed;  // its owner shows what it had hidden

  void newOnBeforeShow();
  void OnBtnClickClose();
  void onStart() override { newOnBeforeShow(); }
};

}  // namespace ranking
