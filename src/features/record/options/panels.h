// The pages that set sound, picture and controls.
#pragma once
#include "engine/interface/blocks.h"

namespace record {

// Two volumes, each with a switch. This device keeps them.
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
  bool drawing = false;  // true while code sets switches and sliders, as they report that, too
};

// Two of the switches that the server keeps: town music and interface sounds. They are also saved when the page closes.
class OptionsSoundsSwitch : public Component {
 public:
  Ref<Toggle> Toggle_CitySount, Toggle_GameUiMusic;
  void OnValueChanged_City(bool on);
  void OnValueChanged_Ui(bool on);
  void ToSave();
  void onStart() override;
  void onDisable() override { ToSave(); }
};

// All four switches that the server keeps: town music, battle music, interface sounds, and one that silences everything.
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
  bool isSample = false;    // true while Toggle_StopAll only follows the other switches
  bool isStopFlag = false;  // Toggle_StopAll was switched, by the player or itself: it no longer switches itself on
};

class OptionsPicture : public Component {
 public:
  Ref<Tabs> togs;
  void OnClick(int index);
  void onEnable() override;
};

// Whether the joystick appears under the finger or has a fixed place, in the town or in battles.
class OptionsDir : public Component {
 public:
  bool isUISetting = true;
  Ref<Tabs> togs;  // free, fixed
  void OnClick(int index);
  void ClickDIY();
  void onEnable() override;
};

}  // namespace record
