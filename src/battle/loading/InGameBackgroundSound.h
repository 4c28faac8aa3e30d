// On a battle's data: the music that it brings along.
#pragma once
#include "engine/scene/scene.h"

class InGameBackgroundSound : public Component {
 public:
  std::string bg;
  bool autoSet = false, autoPlay = false;
  void SetClip(const std::string& clip);
  void AutoSetBg();  // once, as soon as the battle has its sound manager

  void onCreate() override;
  void onUpdate() override;

 private:
  bool init = false;
};
