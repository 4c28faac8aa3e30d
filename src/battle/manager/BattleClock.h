// The battle's clock counts up or, if there is a time limit, down. Duels between wagons end with overtime: the wagons drive closer, and all
// fighters strike harder and more often.
#pragma once

class InGameManager_Base;

struct BattleClock {
  bool isPlacingUnits = false;  // true once the first units are being placed. Until then, the fighters' time stays at 0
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
