// A panel of the activity centre: what each rank of the daily rankings earns.
#pragma once
#include "ui/screens.h"

namespace ranking {

class RankListAwardInfoCell;

class RankListAwardInfoController : public Component {
 public:
  Ref<RankListAwardInfoCell> pref;
  Ref<Text> txt_time;
  Event<> onClosed;  // the owner then shows again what it has hidden

  void newOnBeforeShow();
  void OnBtnClickClose();
  void onStart() override { newOnBeforeShow(); }
};

}  // namespace ranking
