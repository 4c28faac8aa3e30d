// A button that is visible while the player has boxes with a choice of content. It opens "OptionalBoxBag" with given(List<User_item>).
#pragma once
#include "engine/interface/blocks.h"

class BtnOptionalBox : public Component {
 public:
  Ref<Button> objBtn;
  void OnClickOpen();
  void onStart() override;

 private:
  void ChangeValue();
};
