// How long words stand that go by themselves.
#pragma once
#include <string>

constexpr float readingPace = 12;  // letters a second. A Chinese sign takes three bytes, and about as long to read as three letters
constexpr double glance = .4;      // seconds: a tap on a line that is newer meant the one before

// In seconds, for who reads slowly and has yet to see that there is something to read. Markup isn't read.
inline float readingTime(const std::string& text) {
  size_t letters = text.size();
  for (size_t at = 0, end; (at = text.find('<', at)) != std::string::npos && (end = text.find('>', at)) != std::string::npos; at = end)
    letters -= end + 1 - at;
  return 2 + float(letters) / readingPace;
}
