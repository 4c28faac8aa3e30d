// Finds what the player taps in the world.
#pragma once
#include "engine/physics/physics.h"
#include "engine/world/camera.h"

struct Touch;

// A component beside a camera. It collects the other players whose figures are tapped.
class CameraPlayerInfo : public Component {
 public:
  static inline Ref<CameraPlayerInfo> Instance;

  std::vector<int> personUID;
  bool isClick = true;  // false while a popup is shown, and after a figure was tapped
  void onStart() override;

 private:
  void touched(const Touch& touch);
};

std::vector<RayHit> hitsUnder(const Camera& camera, Vec2 finger, LayerMask mask);
