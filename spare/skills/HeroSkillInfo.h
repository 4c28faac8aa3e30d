#pragma once
#include "ui/screens.h"

namespace skills {

// Leaves the sheet of bonds that it stands in.
class HeroSkillInfo : public Component {
 public:
  void ClickClose() { CloseUI("HeroPanel_Fetter"); }
};

}  // namespace skills
