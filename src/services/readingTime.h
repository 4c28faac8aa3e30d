// How long words stand that go by themselves.
#pragma once
#include <string>

// In seconds. By their bytes: a Chinese sign takes three, and about as long to read as three letters.
inline float readingTime(const std::string& text) { return 2 + float(text.size()) / 22; }
