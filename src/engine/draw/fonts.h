// The fonts: which has a character, how a stretch of text is shaped, and each letter as a mask.
#pragma once
#include "engine/draw/texts.h"

class Fonts {
 public:
  explicit Fonts(Painter& painter);
  ~Fonts();
  Fonts(const Fonts&) = delete;

  static bool draw(uint32_t character);  // none does: readers see a box

  int of(Face face);
  int of(Face face, uint32_t character);
  float up(int font);  // above and below the base line, as shares of the size
  float down(int font);

  struct Glyph {
    uint32_t id, byte;
    float advance, x, y;
  };                                                                                              // lengths as shares of the size
  const std::vector<Glyph>& shape(int font, std::string_view text, const std::string& language);  // until the next is shaped

  struct Letter {
    Sprite sprite;
    int16_t x = 0, y = 0;
  };  // its corner, counted in pixels from the pen
  struct Form {
    float pixels;
    int part;
    float edge;
    bool slanted;
  };  // size, quarter of a pixel, width of the outline: 0 for the letter itself
  const Letter& letter(int font, uint32_t glyph, const Form& form);

 private:
  struct Deep;
  Deep* deep;
  Painter& painter;
};
