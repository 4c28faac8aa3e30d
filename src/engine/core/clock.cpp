#include "engine/core/clock.h"

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <random>

static double machineTime() { return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count(); }

// What the player's clock is ahead of the machine's; at the start as WALLMARCH_CLOCK says, in seconds since 1970.
static std::atomic<double> ahead = [] {
  const char* start = std::getenv("WALLMARCH_CLOCK");
  return start ? std::atof(start) - machineTime() : 0;
}();
static std::atomic<double> stands = -1;

unsigned seedOfDice() {
  const char* given = std::getenv("WALLMARCH_DICE");
  return given ? unsigned(std::atoi(given)) : std::random_device()();
}

double wallTime() {
  const double still = stands;
  return still < 0 ? machineTime() + ahead : still;
}
void standAt(double wallTime) { stands = wallTime; }
void goOnFrom(double wallTime) {
  ahead = wallTime - machineTime();
  stands = -1;
}
