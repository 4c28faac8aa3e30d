// The keys that are held down, by the names of Screen::onKey. Keys typed into a text field don't count.
#pragma once
#include <set>
#include <string>

inline std::set<std::string, std::less<>> heldKeys;
