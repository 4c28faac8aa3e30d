// Ticks every second. It has its own server clock, corrected for the connection's delay, and keeps an idle connection alive.
#pragma once
#include "engine/core/question.h"
#include "framework/TimeManager.h"

extern Question<bool()> lineLost;  // the game was connected in this session, and the connection has ended. Answered by net/

class TimerGlobal : public Component {
 public:
  static Ref<TimerGlobal> single();
  static void restart();  // each login creates a new one

  static inline ServerClock<int64_t> SEVER_TIME;  // in seconds
  static inline int64_t holdUntil = -1;
  static void SERVER_TIME_HOLD_LINK(int64_t now) { holdUntil = now + 120; }  // the next ping is due in two minutes
  static int64_t COINLEAVE_TIME();
  static void COINLEAVE_TIME(int64_t time);

  Event<> onTimerSecond;
  void settime();
  void actionFunc();  // asks for an action point when the player is short of them

  void onStart() override;

 private:
  void addAction();
  int toApiTime = 0;
  bool toAddAction = false;
};
