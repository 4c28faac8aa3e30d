#pragma once
#include <cstdint>
#include <string>

// What a cost can take of "pf_1003", "g_201:5" or "gold", as the world's goods.csv counts it.
int64_t heldOf(const std::string& entry);
