#pragma once

// Returns when a wait of so many seconds ends, but a little early: the sum of many frames can be a tiny amount above or below.
inline double dueIn(double now, double seconds) { return now + seconds - 1e-6; }
