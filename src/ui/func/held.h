// Rounds an amount down, so that its short form never shows more than the player has: Func::NumAddUint(Func::cutToShort(gold)). Prices may
// be rounded up.
#pragma once

namespace Func {
double cutToShort(double amount);
}
