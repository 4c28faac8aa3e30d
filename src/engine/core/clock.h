// What no two runs have in common, unless they are told to: the time, and the dice.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>

// Seconds since 1970, for all threads: the machine's time, or from when WALLMARCH_CLOCK lets the game begin:
// such a number, or 2026-06-17T23:50 in the machine's zone.
double wallTime();
void standAt(double wallTime);   // from now on only this moves it
void goOnFrom(double wallTime);  // from there it keeps the machine's pace
// For a thread that sleeps until some time: told whenever the clock is moved, by whoever moves it, as long as it keeps what it gets here.
std::shared_ptr<void> whenClockMoves(std::function<void()> tell);

// Of the machine's sleep, as under a closed lid, its steady clock knows nothing.
double timeAsleep();                // seconds, since the machine was started
bool hasSlept(double since);        // since timeAsleep() was this; it may have woken in another network
void pretendSleep(double seconds);  // for who has no lid

std::optional<unsigned> givenSeed();  // from WALLMARCH_DICE: with the same seed, chance repeats itself
unsigned seedOfDice();                // that seed, or a random one
// 0 to limit - 1, of dice of 32 bits. The library's own distributions differ from one library to the next.
template <class Dice> uint32_t drawnBelow(uint32_t limit, Dice& dice) { return uint32_t(uint64_t(dice()) * limit >> 32); }
