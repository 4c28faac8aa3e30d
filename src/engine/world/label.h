// Text at a place in the world. It has the same size on the screen at any distance, and markup in it is shown, not applied.
#pragma once
#include "engine/draw/texts.h"
#include "engine/world/camera.h"

class Label : public Visible {
 public:
  std::string text;
  float size = 20;
  Colour colour{0xF3E9D2};
  float aside = 0;  // shift to the right, on the screen
  void draw(const Camera& camera) override;
  Rect room(const Camera& camera) const;  // the part of the screen that its text covers; empty until it is first drawn

 private:
  Words words;
  std::string laidText;
  Look laidLook;
  int laidAge = 0;
};
