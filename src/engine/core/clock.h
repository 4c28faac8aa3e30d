// The time and the random seed. Environment variables can set both, to repeat a run.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>

// Returns the seconds since 1970; works on all threads. WALLMARCH_CLOCK sets the time at which the game starts, as seconds since 1970 or as
// 2026-06-17T23:50 in the machine's time zone.
double wallTime();
void stopClockAt(double wallTime);
void runClockFrom(double wallTime);
// Calls `tell` whenever the clock is set, on the thread that sets it, as long as the result is kept. Use it to wake threads that wait for a
// time.
std::shared_ptr<void> whenClockMoves(std::function<void()> tell);

// Time that the machine spent asleep, such as with its lid closed. The machine's steady clock leaves it out.
double timeAsleep();                // in seconds, since the machine was started
bool hasSlept(double since);        // true: the machine has slept since timeAsleep() returned `since`, so the network may have changed
void pretendSleep(double seconds);  // for tests

std::optional<unsigned> givenSeed();  // from WALLMARCH_DICE: the same seed gives the same random numbers
unsigned seedOfDice();                // the given seed, or else a random one
// Returns a random number from 0 to limit - 1, the same on every system (std's distributions differ). dice: a generator of 32-bit numbers.
template <class Dice> uint32_t drawnBelow(uint32_t limit, Dice& dice) { return uint32_t(uint64_t(dice()) * limit >> 32); }
