// The one-second tick. It keeps a server clock of its own, corrected for the line's delay, and holds the line while nobody speaks.
#pragma once
#include "engine/core/question.h"
#include "framework/TimeManager.h"

extern Question<bool()> lineLost;  // there was one to the server; net/ answers it

class TimerGlobal : public Component {
 public:
  static Ref<TimerGlobal> single();
  static void restart();  // the login makes it anew

  static inline ServerClock<int64_t> SEVER_TIME;  // SEVER_TIME(), SEVER_TIME(seconds)
  static inline int64_t holdUntil = -1;
  static void SERVER_TIME_HOLD_LINK(int64_t now) { holdUntil = now + 120; }  // a reply came: the line needs no call until then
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
