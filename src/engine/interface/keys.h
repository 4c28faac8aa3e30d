// Which keys of a keyboard are down, by the names of Screen::onKey. Those that go into a text field aren't.
#pragma once
#include <set>
#include <string>

inline std::set<std::string, std::less<>> heldKeys;
