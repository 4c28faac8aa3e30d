// The requests that have gone to any server.
#pragma once
#include <cstdint>

inline int64_t requestsSent = 0;  // tells whether something that failed has done anything yet
bool areWebAnswersOut();          // some web service still works on one
