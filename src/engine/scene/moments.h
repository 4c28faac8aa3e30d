// When something is due that waits for so many seconds.
#pragma once

// Frames add up to a round moment but for a hair, which lies on this side or on that, depending on how long the game has run.
inline double dueIn(double now, double seconds) { return now + seconds - 1e-6; }
