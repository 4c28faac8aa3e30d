// Words that stand in the world, of one size on the screen however far off they are. Always shown as text, never as markup.
#pragma once
#include "engine/draw/texts.h"
#include "engine/world/camera.h"

class Label : public Visible {
 public:
  std::string text;
  float size = 20;
  Colour colour{0xF3E9D2};
  float aside = 0;  // on the screen, from where it stands
  void draw(const Camera& camera) override;
  Rect room(const Camera& camera) const;  // what its words cover of the screen, once they are drawn

 private:
  Words words;
  std::string laidText;
  Look laidLook;
  int laidAge = 0;
};
