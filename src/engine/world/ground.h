// How far the ground has moved below all figures, along x. Wheels turn with it.
#pragma once

inline float groundPassed = 0;
