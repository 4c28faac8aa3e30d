// A component of battle data that sets the battle's music.
#pragma once
#include "engine/scene/scene.h"

class InGameBackgroundSound : public Component {
 public:
  std::string bg;
  bool autoSet = false, autoPlay = false;
  void SetClip(const std::string& clip);
  void AutoSetBg();  // gives bg to the sound manager once there is one; autoPlay: also starts the music

  void onCreate() override;
  void onUpdate() override;

 private:
  bool init = false;
};
