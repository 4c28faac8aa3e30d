#pragma once
#include <cstdint>
#include <string>

struct Base_item;

// What a cost can take of "pf_1003", "g_201:5" or "gold", as the world's goods.csv counts it.
int64_t heldOf(const std::string& entry);

// Whether one can say how many of it he has: what an award gives to his guild is never his.
bool isCounted(const Base_item& item);
