// A small panel beside the fight, for tuning how it is seen: six stored settings, stepped or typed.
#pragma once
#include "engine/interface/widgets.h"
#include "framework/GameSetting.h"

class CamerOptionSetting : public Component {
 public:
  struct Info {
    Ref<Button> AddBtn, ReduceButton;
    Ref<Text> nameTxt;
    Ref<InputField> numTxt;
  };
  Ref<SceneObject> panel;
  std::vector<Info> infos;

  static void toggleOn(const Ref<SceneObject>& screen);
  void OnClick() { show(panel, !panel->activeSelf()); }
  void onCreate() override;

 private:
  Info putSetting(const Flow& in, const std::string& name, const Stored<float>& setting);
};
