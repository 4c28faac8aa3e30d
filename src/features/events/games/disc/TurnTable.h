// The motion of the betting disc's pointer: it speeds up, does its laps, brakes, and creeps to the given stop. Each frame has `Rate` steps;
// speeds are in degrees a step.
#pragma once
#include "engine/scene/scene.h"

namespace events {

class TurnTable : public Component {
 public:
  float speedSub = .1f, speedEnd = .2f, speedMax = 15, runMax = 5;
  int Rate = 1;

  void setData(float currAngle, int angleNum, int runMax, int stopIndex, Callback<float> updateCB, Callback<> complete);
  void onUpdate() override;

 private:
  enum Status { accelerating, fullSpeed, braking, atRest };
  void step();
  void brake();
  void countLaps();

  Status status = atRest;
  float speedCurr = 0, angleCurr = 0, runCurr = 0;
  float addAngle = 0;  // degrees covered while speeding up; braking takes about the same
  int stopAngle = 0;
  Callback<float> updateCB;
  Callback<> Complete;
};

}  // namespace events
