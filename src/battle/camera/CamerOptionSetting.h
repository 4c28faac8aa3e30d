// A few sliders at the edge of the fight, for how it is seen.
#pragma once
#include "engine/interface/widgets.h"

struct CameraOption;

class CamerOptionSetting : public Component {
 public:
  Ref<SceneObject> panel;

  static void toggleOn(const Ref<SceneObject>& screen);
  void OnClick() { show(panel, !panel->activeSelf()); }
  void SetDefaults();
  void onCreate() override;

 private:
  void putSetting(const Flow& in, const std::string& name, std::string caption, const CameraOption& option);
  Event<> onDefaults;
};
