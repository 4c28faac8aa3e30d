/*
 * Polls the registered checks and hands those that report a hit to OnTimerEnter or OnTimerOnce,
 * gathered in one map for each event. Start() begins a chain of timers, in which each sets up its
 * successor until Stop() clears isStart.
 */
#include "ui/badges/TimerCheckManager.h"

#include "data/GameConfig.h"
#include "services/GlobalTimer.h"
#include "services/Singleton.h"

static constexpr const char* TIMER = "TimerCheck_timer";

void TimerCheckManager::AddTimerData(const std::string& name, const Ref<RedTimerCheck>& rtc) {
  if (_dicTimerCheck.try_emplace(name, rtc).second) rtc->name = name;
}

Ref<RedTimerCheck> TimerCheckManager::RemoveTimerData(const std::string& name) {
  const auto removed = _dicTimerCheck.extract(name);
  return removed ? removed.mapped() : nullptr;
}

void TimerCheckManager::Start() {
  if (!std::exchange(isStart, true)) initAllUpdateTimerData();
}

void TimerCheckManager::Stop() {
  if (std::exchange(isStart, false) && Singleton::isValue()) Singleton::globalTimer()->CancelTimer(TIMER);
}

void TimerCheckManager::Destroy() {
  Stop();
  _dicTimerCheck.clear();
  OnTimerOnce.clear();
  OnTimerEnter.clear();
}

// The times must be in ascending order. For 32400 and 77400, at 30000 it returns 2400; at 80000
// both have passed, so it takes the first one of the next day: 32400 + 86400 - 80000 = 38800. With
// no times it returns 0.
int TimerCheckManager::GetLeasetTargetTime(const std::vector<int>& times) {
  const int elapsed = secondOfDay();
  for (const int moment : times)
    if (moment > elapsed) return moment - elapsed;
  return times.empty() || times.back() == elapsed ? 0 : times.front() + 86400 - elapsed;
}

// Checks each second. The timer runs until just after midnight, and then starts the next.
void TimerCheckManager::initAllUpdateTimerData() {
  if (!isStart) return;
  UpdateTime();
  const Ref<GlobalTimer> timers = Singleton::globalTimer();
  timers->AddTimer(TIMER, GetLeasetTargetTime({1}), {this, [this] { UpdateTime(); }});
  if (const Ref<TimerClass> timer = timers->GetTimer(TIMER))
    timer->TimeAfterEndEvent.addOnce(this, &TimerCheckManager::initAllUpdateTimerData);
}

void TimerCheckManager::UpdateTime() {
  // Collects first and raises the events after the loop, so that a handler can add or remove
  // checks without breaking the iteration.
  Checks dicOnce, dicTimer;
  for (const auto& [name, check] : _dicTimerCheck) {
    if (check->IsTimeOnce()) dicOnce[name] = check;
    if (check->IsTimerEnter()) dicTimer[name] = check;
  }
  if (!dicTimer.empty()) OnTimerEnter(dicTimer);
  if (!dicOnce.empty()) OnTimerOnce(dicOnce);
}
