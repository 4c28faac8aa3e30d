// Small panels on the manor's screen.
#pragma once
#include "features/manor/widgets.h"

namespace manor {

// A panel beside a building. A tap elsewhere closes it.
class ManorTip : public Component {
 public:
  Ref<SceneObject> rectTip;
  void OnClickClose() { object().setActive(false); }

 protected:
  void showBeside(const Ref<SceneObject>& building);

 private:
  bool coversScreen = false;
};

// A building's name, level and first two properties.
class ManorTipBuilding : public ManorTip {
 public:
  Ref<Text> txtName, txtInfo;
  Ref<ManorBuilding_ProCell> line;
  void SetContent(const Ref<SceneObject>& building, const Ref<Base_homeland_lv>& level);
};

class ManorTipBarrack : public ManorTip {
 public:
  Ref<Text> txtName, txtHp, txtMission;
  Ref<ManorLineup> heroes;
  void SetContent(const Ref<SceneObject>& building, const Ref<Base_homeland_lv>& level, const List<User_pet>& listUserPet);
};

// Up to three buttons for one building.
class ManorTipChooseBtn : public ManorTip {
 public:
  struct Choice {
    std::string name;
    Callback<> action;
  };
  std::vector<Ref<Button>> arrBtn;
  void SetData(const Ref<SceneObject>& building, std::vector<Choice> offered);
  void OnClickBtn(int index);

 private:
  std::vector<Choice> choices;
};

// A bar of the gold that a building has earned since the last collection. Only the hall earns any.
class ManorTipSilderCell : public Component {
 public:
  int buildingID = 0;
  int goldMax = 0;  // gold of a full bar; 0: the most that the hall can save up
  Ref<Text> txtName, txtGold;
  Ref<Slider> imgSlider;
  void UpdateSlider();
};

class ManorTipSilder : public Component {
 public:
  std::vector<Ref<ManorTipSilderCell>> listCell;
  void UpdateTime();
  void onEnable() override { every(1, &ManorTipSilder::UpdateTime, 0); }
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
