// Small panels that show themselves on the manor's screen.
#pragma once
#include "features/manor/widgets.h"

namespace manor {

// A building's name, level and first two properties.
class ManorTipBuilding : public Component {
 public:
  Ref<Image> imgBuilding;
  Ref<Text> txtName, txtInfo;
  Ref<ManorBuilding_ProCell> line;
  void SetContent(const Ref<Base_homeland_lv>& level);
  void OnClickClose() { object().setActive(false); }
};

class ManorTipBarrack : public Component {
 public:
  Ref<Text> txtName, txtHp, txtMission;
  Ref<ManorLineup> heroes;
  void SetContent(const Ref<Base_homeland_lv>& level, const List<User_pet>& listUserPet);
  void OnClickClose() { object().setActive(false); }
};

// Up to three things to do with one building.
class ManorTipChooseBtn : public Component {
 public:
  struct Choice {
    std::string name;
    Callback<> action;
  };
  Ref<Text> txtName;
  std::vector<Ref<Button>> arrBtn;
  void SetData(const std::string& title, std::vector<Choice> offered);
  void OnClickBtn(int index);
  void OnClickClose() { object().setActive(false); }

 private:
  std::vector<Choice> choices;
};

// What the hall has earned since he last collected, as a bar.
class ManorTipSilder : public Component {
 public:
  Ref<Text> txtName;
  Ref<Slider> imgSlider;
  void UpdateSlider();
  void onEnable() override { every(1, &ManorTipSilder::UpdateSlider, 0); }
  void onDisable() override { cancelAll(); }
};

// The guards of the visited manor.
class ManorEnemyFormation : public Component {
 public:
  Ref<ManorLineup> cells;
  Ref<Text> txt_fight;
  void SetData(const ManorBuildingCell_VO& vo);
};

}  // namespace manor
