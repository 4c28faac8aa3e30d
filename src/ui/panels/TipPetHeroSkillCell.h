#pragma once
#include "ui/views/UIViewController.h"

class TipPetHeroSkillCell : public UIDataController<Any> {  // shows a User_skill or a Base_skill
 public:
  Ref<Image> img_skillIcon;
  Ref<Text> txt_name, txt_info;
  void UpdateUI() override;
};
