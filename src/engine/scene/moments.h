// Computes when a wait ends.
#pragma once

// Returns that moment, but a little early: the sum of many frames misses it by a tiny amount, sometimes above and sometimes below.
inline double dueIn(double now, double seconds) { return now + seconds - 1e-6; }
