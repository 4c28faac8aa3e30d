#pragma once
#include <cstdint>
#include <string>

struct Base_item;

// Returns how much of "pf_1003", "g_201:5" or "gold" the player can spend. The server's goods.csv counts in the same way.
int64_t heldOf(const std::string& entry);

// Whether the player can own a number of these. Awards to the guild, for example, can't be counted.
bool isCounted(const Base_item& item);
