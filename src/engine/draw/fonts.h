// Finds the font for each character, shapes text, and draws letters as masks.
#pragma once
#include "engine/draw/texts.h"

class Fonts {
 public:
  explicit Fonts(Painter& painter);
  ~Fonts();
  Fonts(const Fonts&) = delete;

  static bool draw(uint32_t character);  // false: no font has it, and readers see a box

  int of(Face face);
  int of(Face face, uint32_t character);
  float up(int font);    // height above the base line, as a fraction of the font size
  float down(int font);  // depth below the base line, as a fraction of the font size

  // Lengths are fractions of the font size.
  struct Glyph {
    uint32_t id, byte;
    float advance, x, y;
  };
  const std::vector<Glyph>& shape(int font, std::string_view text, const std::string& language);  // valid until the next call

  // x, y: from the pen to the sprite's corner, in pixels.
  struct Letter {
    Sprite sprite;
    int16_t x = 0, y = 0;
  };
  struct Form {
    float pixels;  // font size
    int part;      // shift to the right, in quarters of a pixel
    float edge;    // width of the outline; 0: the letter itself
    bool slanted;
  };
  const Letter& letter(int font, uint32_t glyph, const Form& form);

 private:
  struct Deep;
  Deep* deep;
  Painter& painter;
};
