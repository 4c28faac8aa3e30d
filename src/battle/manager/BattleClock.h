// The battle's clock counts up, or down to a limit. Duels of siege cars end with overtime: the cars drive closer, and all strike harder.
#pragma once

class InGameManager_Base;

struct BattleClock {
  bool isPlacingUnits = false;  // false: the fighters' time stays at 0
  float GameRunTime = 0, GameShowTime = 0, GameCountDown = 0;
  bool isTimeEnd = false;
  void SetGameTime(int countDown);
  void advance(float seconds);
  float GameTimeRemaining() const;  // -1: there is no limit

  float crazyTime = 60, moveOffX = 2, moveSpeed = 3;  // overtime: its length; how far the cars drive; in how many seconds
  bool isCrazyTime = false;
  bool isLate() const { return GameCountDown > 0 && GameShowTime <= crazyTime; }
  void MoveToCar(InGameManager_Base& battle) const;
};
