/*
 * Runs timers by key, up or down, with real time. AddTimer lets a new timer enter HandlerList
 * through start(); onUpdate then calls update() until the time reaches 0 or the limit, and
 * cancel() removes it. UpdateTimer is separate and counts frame time.
 */
#include "services/GlobalTimer.h"

#include <algorithm>

#include "engine/scene/loop.h"
#include "services/Singleton.h"

DESCRIBE("GlobalTimer", GlobalTimer, void);

bool TimerClass::start(const std::string& key) {
  if (Singleton::globalTimer()->GetTimer(key)) return true;
  begin(key);
  return false;
}

void TimerClass::reset(const std::string& key) {
  auto& all = Singleton::globalTimer()->HandlerList;
  std::erase_if(all, [&](const auto& timer) { return timer->key == key; });
  begin(key);
}

void TimerClass::begin(const std::string& key) {
  this->key = key;
  lastTime = loop.realTime;
  Singleton::globalTimer()->HandlerList.push_back(this);
}

bool TimerClass::cancel(const std::string& key) {
  auto& all = Singleton::globalTimer()->HandlerList;
  // The list may hold the last reference, and TimeEndEvent is still needed after the erasure.
  const Ref<TimerClass> keep = this;
  if (!std::erase_if(all, [&](const auto& timer) { return timer->key == key; })) return false;
  TimeEndEvent.clear();
  return true;
}

// Counts the time that has really passed, not whole seconds.
void TimerClass::update() {
  // lastTime stays until a second is over, so fractions add up: frames at 0.5, 0.9 and 1.2 take
  // 1.2 off at once.
  if (loop.realTime - lastTime < 1) return;
  time = std::min(std::max(time + (loop.realTime - lastTime) * sign, 0.), max_);
  perHandler(float(time), key);
  if (time != 0 && time != max_) {
    lastTime = loop.realTime;
    return;
  }
  TimeEndEvent();
  cancel(key);
  TimeAfterEndEvent();
}

bool GlobalTimer::AddTimer(const std::string& key, double time, TimerClass::Handler perHandler) {
  if (const Ref<TimerClass> timer = GetTimer(key)) {
    timer->time = time;
    timer->perHandler = std::move(perHandler);
    return true;
  }
  make<TimerClass>(time, std::move(perHandler))->start(key);
  return false;
}

Ref<TimerClass> GlobalTimer::GetTimer(std::string_view key) const {
  const auto found = std::ranges::find_if(HandlerList, [&](const auto& timer) { return timer->key == key; });
  return found == HandlerList.end() ? nullptr : *found;
}

void GlobalTimer::CancelTimer(const std::string& key) {
  if (const Ref<TimerClass> timer = GetTimer(key)) timer->cancel(key);
}

void GlobalTimer::onUpdate() {
  // Handlers may add or cancel timers here, which would invalidate iterators; the Ref keeps a
  // cancelled timer alive until update() returns.
  for (size_t i = 0; i < HandlerList.size(); ++i) {  // when a timer ends, the next one takes its place and waits a frame
    const Ref<TimerClass> timer = HandlerList[i];
    guarded("timer", [&] { timer->update(); });
  }
}

void UpdateTimer::Update() {
  if ((curTime += loop.delta) < time) return;
  // The surplus is dropped: with an interval of 1 and frames of 0.4, it acts at 1.2, then at 2.4.
  curTime = 0;
  action();
}
