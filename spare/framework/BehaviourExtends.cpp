/*
 * Coroutines that wait for a time or a frame and then call what they were given, once or over and
 * over. Handed an empty function, each ends at once without waiting. The functions are taken by
 * value, so that the coroutine still owns them after it was suspended.
 */
#include "spare/framework/BehaviourExtends.h"

#include "framework/Util.h"

Routine BehaviourExtends::Delay(double time, std::function<void()> action) {
  if (!action) co_return;
  co_await seconds(time);
  action();
}

Routine BehaviourExtends::FrameEnd(std::function<void()> action) {
  if (!action) co_return;
  co_await frame(Phase::end);
  action();
}

Routine BehaviourExtends::Loop(double least, double most, std::function<bool()> done) {
  while (done) {
    // Only a real range is drawn from; equal or reversed bounds wait for least.
    const double time = least < most ? std::uniform_real_distribution(least, most)(chance()) : least;
    co_await seconds(time);
    if (done()) break;
  }
}

Routine BehaviourExtends::LoopFrame(std::function<void()> action) {
  while (action) {
    co_await frame();
    action();
  }
}

Routine BehaviourExtends::LoopFrameBreak(std::function<bool()> done) {
  while (done) {
    co_await frame();
    if (done()) break;
  }
}
