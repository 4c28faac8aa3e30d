// Moves layers when the player tilts the phone.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/scene.h"

extern Question<Vec3()> deviceAcceleration;  // in units of gravity. The game doesn't read the sensor yet, so it is 0

// Follows a value: fast after large jumps, slowly after small ones.
class ShakeNot {
 public:
  float dis = .1f, timeShort = .1f, timeLong = 2;
  void SetData(float far, float quick, float slow) {
    dis = far;
    timeShort = quick;
    timeLong = slow;
  }
  float Update(float to);  // returns the previous value

 private:
  float cur = 0;
};

// Moves and turns a layer within these ranges.
class Perspective : public Component {
 public:
  Vec3 originalPosition, acceleration;
  Quat originalRotation;
  Ref<SceneObject> tf;
  float dis = .05f, timeShort = .1f, timeLong = 1;
  Vec2 rangePosX{-100, 100}, rangePosY{-100, 100}, rangeRotX{-100, 100}, rangeRotY{-100, 100};
  Vec2 basePosX{-.15f, .15f}, basePosY{-.8f, -.9f};  // the acceleration at the ends of the ranges
  bool isInput = true, used = true;                  // isInput: reads the device's sensor
  void SetData(float dis, float timeShort, float timeLong);
  void onCreate() override { SetData(dis, timeShort, timeLong); }
  void onStart() override;
  void onUpdate() override;

 private:
  ShakeNot shakeNotX, shakeNotY;
};
