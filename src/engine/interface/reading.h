// What is drawn, in words: for whoever reads the screen instead of looking at it.
#pragma once
#include "engine/interface/box.h"

class ScreenReader {
 public:
  virtual ~ScreenReader() = default;
  virtual void begins(const Box& box) = 0;  // all that follows stands in it, until it ends
  virtual void ends() = 0;
  virtual void text(std::string_view text, const Look& look, bool plain, Rect at) = 0;
  virtual void picture(std::string_view name, Colour tint, Rect at) = 0;
};
extern ScreenReader* screenReader;  // null: nobody reads along

// Beside a text that counts up or down: what it comes to, which is read instead.
class CountsTo : public Component {
 public:
  std::string words;
};
