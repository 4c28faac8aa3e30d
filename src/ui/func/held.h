// What he has, in the short form: Func::NumAddUint(Func::cutToShort(gold)). A price may be rounded up; a purse never says more than it
// holds.
#pragma once

namespace Func {
double cutToShort(double amount);
}
