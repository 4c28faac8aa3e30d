// One day of a calendar of prizes.
#pragma once
#include "ui/screens.h"

namespace recharge {

struct PrizeDay {
  enum State { later, ready, taken };
  std::string title = {}, award = {};
  int state = later;
  Callback<> pressed = {};  // if empty, a tap shows the prize's details
  std::string note = {};
  bool chosen = false, locked = false;  // locked: with a padlock
};

class DayCell : public UIDataController<PrizeDay> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtNote;
  Ref<Image> imgLock;
  Ref<SceneObject> objSelect, objComplete;
  void UpdateUI() override;
  void OnClick();
};

}  // namespace recharge
