// A few sliders at the edge of the fight, for how it is seen.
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
