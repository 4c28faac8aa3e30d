#pragma once
#include <cstdint>
#include <string>

struct Base_item;

// Returns how much of "pf_1003", "g_201:5" or "gold" the player can spend. The server's goods.csv counts in the same way.
int64_t heldOf(const std::string& entry);

// Whether the player can own this item. Awards that go to the guild are never the player's.
bool isCounted(const Base_item& item);
