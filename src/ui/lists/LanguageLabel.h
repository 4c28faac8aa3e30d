// A text between fixed words, such as a number with its unit.
#pragma once
#include "engine/interface/widgets.h"

class LanguageLabel : public Text {
 public:
  std::string prefix, suffix;
  void set(const std::string& value) { text = value.empty() ? "" : prefix + value + suffix; }
  void onCreate() override { set(std::string(text)); }
};
