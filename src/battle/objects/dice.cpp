#include "battle/objects/dice.h"

#include <random>

// The library's distributions differ from one library to the next; the generator itself doesn't.
static std::mt19937 battleDice;

void Dice::seed(uint32_t seed) { battleDice.seed(seed); }
int Dice::below(int limit) { return limit > 0 ? int(uint64_t(battleDice()) * uint64_t(limit) >> 32) : 0; }
int Dice::from(int least, int below) { return least + Dice::below(below - least); }
float Dice::between(float least, float most) { return least + (most - least) * (float(battleDice() >> 8) / 0x1p24f); }
