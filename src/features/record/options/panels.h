// The pages that set sound, picture and controls.
#pragma once
#include "engine/interface/blocks.h"

namespace record {

// Two volumes, each with its switch; kept on this device.
class OptionsPanelSound : public Component {
 public:
  Ref<Slider> slideBG, slideEff;
  Ref<Toggle> togBG, togEff;
  void OnChangeBG() { slid(music); }
  void OnChangeEff() { slid(effects); }
  void OnChangeTogBGM() { switched(music); }
  void OnChangeTogEff() { switched(effects); }
  void onEnable() override;

 private:
  struct Channel;
  static const Channel music, effects;
  void slid(const Channel& channel);
  void switched(const Channel& channel);
  void draw(const Channel& channel);
  bool drawing = false;  // switches and sliders tell of what code sets, too
};

// The switches that the server keeps: town music and interface sounds. They are saved when the page goes.
class OptionsSoundsSwitch : public Component {
 public:
  Ref<Toggle> Toggle_CitySount, Toggle_GameUiMusic;
  void OnValueChanged_City(bool on);
  void OnValueChanged_Ui(bool on);
  void ToSave();
  void onStart() override;
  void onDisable() override { ToSave(); }
};

// The same with battle music, and one switch that silences all.
class OptionsSounds : public Component {
 public:
  Ref<Toggle> Toggle_CitySount, Toggle_FightSount, Toggle_GameUiMusic, Toggle_StopAll;
  void OnValueChanged_City(bool on);
  void OnValueChanged_Fight(bool on);
  void OnValueChanged_Ui(bool on);
  void OnValueChanged_All(bool on);
  void ToSave();
  void onStart() override;
  void onDisable() override { ToSave(); }

 private:
  void followWithStopAll(bool on);
  bool isSample = false;    // the switch for all only follows another
  bool isStopFlag = false;  // he has used it himself
};

class OptionsPicture : public Component {
 public:
  Ref<Tabs> togs;
  void OnClick(int index);
  void onEnable() override;
};

// Whether the stick comes to the finger, in the town or in battles.
class OptionsDir : public Component {
 public:
  bool isUISetting = true;
  Ref<Tabs> togs;  // free, fixed
  void OnClick(int index);
  void ClickDIY();
  void onEnable() override;
};

}  // namespace record
