// Ground that has rolled by below everybody, along x: wheels turn over it.
#pragma once

inline float groundPassed = 0;
