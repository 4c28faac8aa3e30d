// The world's days, which begin at midnight in its machine's zone, and a clock that never runs backwards.
#pragma once
#include <cstdint>

namespace world {

int zoneHours(int64_t moment);                   // by which the zone is ahead of UTC then: whole hours, as the game reckons with them
int64_t dayOf(int64_t moment);                   // the number of its day; day 0 was a Thursday
int64_t dayBegins(int64_t day);                  // its midnight. When summer time comes or goes, a day has 23 or 25 hours
int64_t likelyDateOf(int64_t midnight);          // the day that began with it in another zone, but for zones a day apart (Realm::dateOf)
int64_t timeOfDay(int64_t moment);               // what the clocks show then, in seconds
int64_t atTime(int64_t day, int64_t timeOfDay);  // when they show it

// It goes with the machine's. When that is set back, it goes on at half its pace until both agree, so that no night comes twice, and
// nothing that has happened lies ahead of it. What is further ahead than a day was wrong, and is dropped at once.
class SteadyClock {
 public:
  int64_t at(double machineTime);
  void begin(int64_t lastSeen) { shown = double(lastSeen); }
  static constexpr int64_t most = 86400;

 private:
  double shown = 0, machine = 0;
};

}  // namespace world
