#pragma once
#include "engine/motion/animator.h"
#include "framework/BaseISingleton.h"

// An overlay of the stick that leaves by its animation when the key goes up.
class VirtualUI : public BaseISingleton<VirtualUI> {
 public:
  Ref<SceneObject> bg, sprint;
  void onCreate() override;
  void onDisable() override;
  static void KeyUp();

 private:
  Ref<Animator> anBg, anSprint;
};
