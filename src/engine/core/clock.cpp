/*
 * Gives the game's time as the machine's time plus an offset, or as a fixed value while the clock
 * is stopped. Stopping or restarting it stores the new state first and then calls the registered
 * functions, so a thread they wake reads the new time. Random seeds and the time spent asleep are
 * found here too.
 */
#include "engine/core/clock.h"

#include <atomic>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <mutex>
#include <random>
#include <vector>

static double machineTime() { return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count(); }

static double timeIn(const char* written) {
  std::tm date{};
  // A plain number such as 1781733000 fills only the first field and is taken as seconds.
  // 2026-06-17 fills three, which is enough: it means midnight.
  if (std::sscanf(written, "%d-%d-%dT%d:%d", &date.tm_year, &date.tm_mon, &date.tm_mday, &date.tm_hour, &date.tm_min) < 3)
    return std::atof(written);
  date.tm_year -= 1900;
  date.tm_mon -= 1;
  // Lets mktime find out whether summer time applies on that date.
  date.tm_isdst = -1;
  return double(std::mktime(&date));
}

// Seconds by which the game's clock is ahead of the machine's. Read on first use, because the program's options may set WALLMARCH_CLOCK.
static std::atomic<double>& ahead() {
  static std::atomic<double> seconds = [] {
    const char* start = std::getenv("WALLMARCH_CLOCK");
    return start ? timeIn(start) - machineTime() : 0;
  }();
  return seconds;
}
// Any negative value means that the clock runs.
static std::atomic<double> stands = -1;

std::optional<unsigned> givenSeed() {
  const char* given = std::getenv("WALLMARCH_DICE");
  return given ? std::optional(unsigned(std::atoi(given))) : std::nullopt;
}
unsigned seedOfDice() { return givenSeed().value_or(std::random_device()()); }

double wallTime() {
  const double still = stands;
  return still < 0 ? machineTime() + ahead() : still;
}

static std::atomic<double> pretended = 0;
double timeAsleep() {
  const auto now = [](clockid_t clock) {
    timespec time{};
    ::clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
  };
  return now(CLOCK_BOOTTIME) - now(CLOCK_MONOTONIC) + pretended;
}
bool hasSlept(double since) { return timeAsleep() >= since + 1; }  // a second of tolerance: two clocks are read one after the other
void pretendSleep(double seconds) { pretended = pretended + seconds; }

static std::mutex sleepersLock;
static std::vector<std::weak_ptr<std::function<void()>>> sleepers;

std::shared_ptr<void> whenClockMoves(std::function<void()> tell) {
  const auto sleeper = std::make_shared<std::function<void()>>(std::move(tell));
  const std::lock_guard hold(sleepersLock);
  sleepers.push_back(sleeper);
  return sleeper;
}

static void wakeSleepers() {
  const std::lock_guard hold(sleepersLock);
  // The functions run while the lock is held, so they must not set the clock or call
  // whenClockMoves() themselves.
  std::erase_if(sleepers, [](const auto& each) {
    const auto sleeper = each.lock();
    if (sleeper) (*sleeper)();
    return !sleeper;
  });
}

void stopClockAt(double wallTime) {
  stands = wallTime;
  wakeSleepers();
}
void runClockFrom(double wallTime) {
  // Set before the clock is released, so a thread that sees it running again also gets the new
  // offset.
  ahead() = wallTime - machineTime();
  stands = -1;
  wakeSleepers();
}
