// Chests for signing in on a certain number of days in a month.
#pragma once
#include "engine/interface/meters.h"

namespace sign {

class ActivSignMthBoxs : public Component {
 public:
  Ref<ChestBar> boxs;
  void onStart() override;
  void onClickBox(int index);

 private:
  void draw();
  double currTime = 0;  // time of the last request
};

}  // namespace sign
