// Small parts of result panels.
#pragma once
#include "engine/core/records.h"
#include "engine/interface/blocks.h"

class CommonCell;
class User_pet;
struct CopyMission_Vo;

// The three large stars. Those that are earned come one after the other.
class FEStar : public Flow {
 public:
  std::vector<std::string> clips{"GetPrizeTip", "GetPrizeTip", "GetPrizeTip"};
  std::vector<float> playDelay{.22f, .44f, .66f};
  void SetData(int starNum);
  void onCreate() override;

 private:
  void playSound(size_t index);
  std::vector<Ref<Ground>> stars;
  int shown = 0;
};

// The battle's time, the damage of the player's side, and the life left to the wagon or, on foot, to the hero.
class BattleFigures : public Component {
 public:
  Ref<Text> txtTime, txtDamage, txtOwn, txtCar;
  void onCreate() override;
};

// A head with a name, and a value in words or as a bar.
class FEInfoItem : public Component {
 public:
  Ref<Image> iconImg;
  Ref<Text> nameText, valueNameText, valueText, tipText;
  Ref<Slider> valueBar;
  Ref<SceneObject> effectObj;  // shown if the fighter has fallen

  void SetData(const std::string& icon, const std::string& name, const std::string& valueName, const std::string& value,
               const std::string& tip);
  void SetData(const std::string& icon, const std::string& name, float value);

 private:
  void SetHead(const std::string& icon, const std::string& name);
};

class FEMission : public Component {
 public:
  std::vector<Ref<SceneObject>> checks, cross;
  std::vector<Ref<Text>> texts;
  bool useCross = true;
  void SetData(const List<CopyMission_Vo>& missions, const std::vector<std::string>& status);
};

class FEShowPlayer : public Component {
 public:
  Ref<SceneObject> parent;
  std::string actStr = "Win";
  void ShowMainPlayer();
};

// A hero with an experience bar.
class FRContent_ExpCell : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtLv, txtExp;
  Ref<Slider> imgExp;

  void setData(const Ref<User_pet>& pet);
  void setData(const Ref<User_pet>& pet, int lastExpSum);
  void setData(int lastExpSum, int curExpSum, const Ref<User_pet>& pet);  // lastExpSum -1: an empty place

 private:
  void dupdataUI(const Ref<User_pet>& pet);
  void ShowPercent(int expSum);
  void ShowProficiency(int expSum);
  void CountUp(int from, int to, void (FRContent_ExpCell::*draw)(int));
};
