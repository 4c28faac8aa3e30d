// Other panels that tell of skills.
#pragma once
#include "data/heroes/Base_pet.h"
#include "ui/panels/skillTips.h"

class Tip_Skill : public SimpleSkillTip {
 public:
  void display(const Base_skill& bSkill) { setInfo(bSkill.name, bSkill.info); }
};

// With what the next level brings and needs.
class TipSkillInfo : public SimpleSkillTip {
 public:
  void Show(const User_skill& uSkill, Vec2 above);
  void Hide() { hidden(); }
};

class TipPetSkillInfo : public UIDataController<Base_pet> {  // all of a hero's, as they will be at their best
 public:
  Ref<TableView> tableView;
  void UpdateUI() override;
  void UpdateUINull() override { UpdateUI(); }
};
