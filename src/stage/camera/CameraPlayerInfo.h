// What a tap on the world meets.
#pragma once
#include "engine/physics/physics.h"
#include "engine/world/camera.h"

struct Touch;

// Beside a camera: it notes which other players' figures were tapped.
class CameraPlayerInfo : public Component {
 public:
  static inline Ref<CameraPlayerInfo> Instance;

  std::vector<int> personUID;
  bool isClick = true;  // off while a popup is shown, and once somebody was picked
  void onStart() override;

 private:
  void touched(const Touch& touch);
};

std::vector<RayHit> hitsUnder(const Camera& camera, Vec2 finger, LayerMask mask);
