// Long loading loops do their work in slices, so that the screen never freezes:
//   AsyncUploadTimeSlice slice(0.02); for (…) { …one unit…; if (slice.waite()) co_await frame(); }
#pragma once
#include <algorithm>
#include <chrono>

#include "engine/scene/loop.h"

class AsyncUploadTimeSlice {
 public:
  explicit AsyncUploadTimeSlice(double timeSlice) : slice(std::max(.01, timeSlice)) {}
  // True for the rest of a frame in which the slice ran out; whoever notices that may still do one unit.
  bool waite() {
    const bool before = spent == loop.frame;
    if (now() - begun > slice) {
      UpdateTimeSlice();
      spent = loop.frame;
    }
    return before;
  }
  void UpdateTimeSlice() { begun = now(); }  // a whole slice from here on
  inline static bool isHurried = false;      // nobody looks on: loading takes as many frames on a slow machine as on a quick one

 private:
  // The frame's own time stands still within it.
  static double now() { return isHurried ? 0 : std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }
  double slice, begun = now();
  int spent = -1;
};
