// So many requests have gone to any server: tells whether something that failed has done anything yet.
#pragma once
#include <cstdint>

inline int64_t requestsSent = 0;
