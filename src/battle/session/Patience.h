// A time limit for waiting in a battle: Patience patience(10, "the cars' entry"); while (entering() && patience.lasts()) co_await frame();
#pragma once
#include "engine/core/log.h"
#include "engine/scene/loop.h"

class Patience {
 public:
  Patience(double seconds, const char* what) : until(loop.time + seconds), what(what) {}
  bool lasts() const {
    if (loop.time < until) return true;
    logError(std::string("the battle waits no longer for ") + what);
    return false;
  }

 private:
  double until;  // game time, so that a pause doesn't count
  const char* what;
};
