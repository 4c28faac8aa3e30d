// The realm's days, which begin at midnight in the machine's time zone, and a clock that never runs backwards.
#pragma once
#include <cstdint>

namespace world {

int zoneHours(int64_t moment);           // how far the time zone is ahead of UTC then, in whole hours
int64_t dayOf(int64_t moment);           // the day's number, counted from 1970; day 0 was a Thursday
int64_t dayBegins(int64_t day);          // the day's midnight. When summer time begins or ends, a day has 23 or 25 hours
int64_t likelyDateOf(int64_t midnight);  // the day that began then, if the time zone is unknown; can be a day off (see Realm::dateOf)
int64_t timeOfDay(int64_t moment);       // the seconds since midnight, as clocks show them
int64_t atTime(int64_t day, int64_t timeOfDay);  // the moment when clocks show that time on that day

// Follows the machine's clock. If that is set back by up to a day, this one runs at half speed until both agree, so that no midnight comes
// twice. If it is set back further, this one follows immediately.
class SteadyClock {
 public:
  int64_t at(double machineTime);
  void begin(int64_t lastSeen) { shown = double(lastSeen); }
  static constexpr int64_t most = 86400;

 private:
  double shown = 0, machine = 0;
};

}  // namespace world
