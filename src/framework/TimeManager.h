// The speed of game time, and the server's time. The frame's own times are in the loop: loop.delta, loop.time.
#pragma once
#include "engine/scene/loop.h"
#include "framework/value.h"

// The server's time in seconds, as last received, plus the real time since.
template <class N> class ServerClock {
 public:
  N operator()() const { return N(at + int64_t(loop.realTime) - since); }
  void operator()(N seconds) {
    at = seconds;
    since = int64_t(loop.realTime);
  }

 private:
  int64_t at = -1, since = 0;
};

struct TimeManager {
  static void UpdateRealTimeScale();
  // Setting one of these changes the speed immediately.
  static inline Value<float, UpdateRealTimeScale> GameSpeed{1}, DialogueGameSpeed{1}, FixedMirrorSpeed{1};
  static void ResetGameSpeed();
  static bool GamePause() { return paused || IsInScreenDirector(); }
  static void GamePause(bool on);
  static float CurrentGameSpeed();
  static float RealGameSpeed();

  static inline Value<bool> IsInScreenDirector;  // a plot interrupts the fight: GamePause() is true, but game time goes on
  static inline Value<bool> IsFixedMirror;       // a hit pause is running
  static inline Value<float> FixedEffectSpeed{1}, FixedAnimationSpeed{1};

  static int targetFixedFrameRate() { return rate; }
  static void targetFixedFrameRate(int stepsInASecond);
  static float targetFixedDeltaTime() { return 1.f / float(rate); }
  static void UpdateMaximumDeltaTime();
  static float fixedTimeUnPause() { return unpaused; }  // time of all fixed steps, without pauses
  static void RewindFixedTime() { unpaused = 0; }

  static inline ServerClock<int> CurrentServerTime;
  static inline Value<int> ServerDayZero;  // when the server's day began

 private:
  friend class TimeManagerCore;
  static inline bool paused = false;
  static inline int rate = 30;
  static inline float unpaused = 0;
};
