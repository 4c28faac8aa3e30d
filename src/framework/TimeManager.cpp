#include "framework/TimeManager.h"

#include <algorithm>

constexpr float standingStill = 0.00001f;

void TimeManager::GamePause(bool on) {
  paused = on;
  UpdateRealTimeScale();
}

float TimeManager::CurrentGameSpeed() { return GameSpeed() * DialogueGameSpeed() * (paused ? standingStill : 1.f); }
float TimeManager::RealGameSpeed() { return std::max(standingStill, FixedMirrorSpeed() * CurrentGameSpeed()); }

// In a hit pause the fixed step shrinks with game time, so that there are as many steps per second as before.
void TimeManager::UpdateRealTimeScale() {
  loop.scale = RealGameSpeed();
  loop.fixedStep = targetFixedDeltaTime() * (FixedMirrorSpeed() < 1 ? std::max(0.0001f, FixedMirrorSpeed()) : 1.f);
  UpdateMaximumDeltaTime();
}

void TimeManager::UpdateMaximumDeltaTime() { loop.longest = loop.longestParticles = targetFixedDeltaTime(); }

void TimeManager::ResetGameSpeed() {
  GameSpeed = FixedMirrorSpeed = DialogueGameSpeed = 1;
  GamePause(false);
}

void TimeManager::targetFixedFrameRate(int stepsInASecond) {
  rate = stepsInASecond > 0 ? stepsInASecond : 30;
  loop.fixedStep = targetFixedDeltaTime();
}

// Counts fixedTimeUnPause(). It is created at startup, so it counts from the first frame.
class TimeManagerCore : public Component {
 public:
  TimeManagerCore() {
    loop.onFixed.add(this, [] {
      if (!TimeManager::GamePause()) TimeManager::unpaused += loop.fixedStep;
    });
  }
};
DESCRIBE("M.Common.TimeManagerCore", TimeManagerCore, void);
