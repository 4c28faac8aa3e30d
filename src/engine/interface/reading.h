// Receives everything that is drawn, in words. Drives and tests read the screen with it.
#pragma once
#include "engine/interface/box.h"

class ScreenReader {
 public:
  virtual ~ScreenReader() = default;
  virtual void begins(const Box& box) = 0;  // everything until ends() is inside this box
  virtual void ends() = 0;
  virtual void text(std::string_view text, const Look& look, bool plain, Rect at) = 0;
  virtual void picture(std::string_view name, Colour tint, Rect at) = 0;
};
extern ScreenReader* screenReader;  // null: nothing reads the screen

// Added to a text that counts up or down. The reader gets the final words instead.
class CountsTo : public Component {
 public:
  std::string words;
};
