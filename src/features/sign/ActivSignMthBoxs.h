// The chests for having signed in on so many days of the month.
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
  double currTime = 0;  // of the last request
};

}  // namespace sign
