/*
 * Draws the battle's random numbers from one shared generator, so an extra draw shifts those after
 * it.
 */
#include "battle/objects/dice.h"

#include <random>

#include "engine/core/clock.h"

static std::mt19937 battleDice;

void Dice::seed(uint32_t seed) { battleDice.seed(seed); }
int Dice::below(int limit) { return limit > 0 ? int(drawnBelow(uint32_t(limit), battleDice)) : 0; }
int Dice::from(int least, int below) { return least + Dice::below(below - least); }
// The upper 24 bits fit a float exactly, so the fraction stays below 1.
float Dice::between(float least, float most) { return least + (most - least) * (float(battleDice() >> 8) / 0x1p24f); }
