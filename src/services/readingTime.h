// How long texts stay on the screen if they disappear by themselves.
#pragma once
#include <string>

constexpr float readingPace = 12;  // letters a second. A Chinese character has three bytes and takes about as long as three letters
constexpr double glance = .4;      // seconds: a tap on a line newer than this was meant for the line before

// Returns seconds, for a slow reader who has yet to notice the text. Markup doesn't count.
inline float readingTime(const std::string& text) {
  size_t letters = text.size();
  for (size_t at = 0, end; (at = text.find('<', at)) != std::string::npos && (end = text.find('>', at)) != std::string::npos; at = end)
    letters -= end + 1 - at;
  return 2 + float(letters) / readingPace;
}
