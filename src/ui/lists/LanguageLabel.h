// A text between fixed words: a figure with its unit, a name after what it belongs to.
#pragma once
#include "engine/interface/widgets.h"

class LanguageLabel : public Text {
 public:
  std::string prefix, suffix;
  void set(const std::string& value) { text = value.empty() ? "" : prefix + value + suffix; }
  void onCreate() override { set(std::string(text)); }
};
