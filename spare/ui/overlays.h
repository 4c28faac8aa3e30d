// Pieces that follow others about.
#pragma once
#include "engine/interface/blocks.h"

// Flies to a target, wherever that goes, and is there after six seconds at the latest.
class FlyingObject : public Component {
 public:
  bool objectDestroy = true;
  void Fly(const Ref<SceneObject>& target, float speed, float minDistance, Callback<> then);
  void DestroyObj();
  void onUpdate() override;

 private:
  Ref<SceneObject> target;
  float speed = 0, minDistance = 1;
  Callback<> onFlyingEnd;
};

// Keeps a piece of the interface over something in the world.
class RectOverlay : public Component {
 public:
  Ref<SceneObject> target;
  Vec3 posTargetOff;  // in the world
  Vec2 posRectOff;    // on the screen
  void onLate() override;
};
