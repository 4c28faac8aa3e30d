// A panel at the edge of the fight, with sliders for the camera's view, height and angle.
#pragma once
#include "engine/interface/widgets.h"

struct CameraOption;

class CamerOptionSetting : public Component {
 public:
  Ref<SceneObject> panel;

  static void open(const Ref<SceneObject>& over, Callback<> done);
  void OnClick();
  void SetDefaults();
  void onCreate() override;

 private:
  void putSetting(const Flow& in, const std::string& name, std::string caption, const CameraOption& option);
  Event<> onDefaults;
  Callback<> done;
};
