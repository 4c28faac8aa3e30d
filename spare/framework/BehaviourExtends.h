// The common routines, for a component to run: run(BehaviourExtends::Loop(1, [this] { return arrived(); })).
// Each waits before its first call; one that asks ends when it is told true.
#pragma once
#include <functional>

#include "engine/scene/routine.h"

namespace BehaviourExtends {
Routine Delay(double time, std::function<void()> action);
Routine FrameEnd(std::function<void()> action);
Routine Loop(double least, double most, std::function<bool()> done);  // each wait is drawn anew
inline Routine Loop(double time, std::function<bool()> done) { return Loop(time, time, std::move(done)); }
Routine LoopFrame(std::function<void()> action);
Routine LoopFrameBreak(std::function<bool()> done);
}  // namespace BehaviourExtends

// True: it was something else before.
template <class T> bool setIfChanged(T& current, const T& value) {
  if (current == value) return false;
  current = value;
  return true;
}
