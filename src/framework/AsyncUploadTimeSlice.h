// Long loading loops do their work in slices, so that the screen never freezes:
//   AsyncUploadTimeSlice slice(0.02); for (…) { …one unit…; if (slice.waite()) co_await frame(); }
#pragma once
#include <algorithm>
#include <chrono>

#include "engine/scene/loop.h"

class AsyncUploadTimeSlice {
 public:
  explicit AsyncUploadTimeSlice(double timeSlice) : slice(std::max(.01, timeSlice)) {}
  // True for the rest of the frame after the slice has run out. The call that notices it still returns false: one more unit is done.
  bool waite() {
    const bool before = spent == loop.frame;
    if (now() - begun > slice) {
      UpdateTimeSlice();
      spent = loop.frame;
    }
    return before;
  }
  void UpdateTimeSlice() { begun = now(); }  // starts a new slice
  inline static bool isHurried = false;      // slices never run out, so that a drive needs equally many frames on any machine

 private:
  // Not the loop's time, which doesn't change during a frame.
  static double now() { return isHurried ? 0 : std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }
  double slice, begun = now();
  int spent = -1;
};
