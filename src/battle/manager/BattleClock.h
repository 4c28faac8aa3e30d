// The battle's clock, which counts up, or down to its end. A siege's last seconds are its overtime: the cars close in, and everybody
// strikes harder.
#pragma once

class InGameManager_Base;

struct BattleClock {
  bool isPlacingUnits = false;  // until then the fighters' time stands at 0
  float GameRunTime = 0, GameShowTime = 0, GameCountDown = 0;
  bool isTimeEnd = false;
  void SetGameTime(int countDown);
  void advance(float seconds);
  float GameTimeRemaining() const;  // -1 without a limit

  float crazyTime = 60, moveOffX = 2, moveSpeed = 3;  // of the overtime: its length; how far the cars drive, in how many seconds
  bool isCrazyTime = false;
  bool isLate() const { return GameCountDown > 0 && GameShowTime <= crazyTime; }
  void MoveToCar(InGameManager_Base& battle) const;
};
