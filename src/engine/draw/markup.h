// Markup cut into runs of one look.
#pragma once
#include "engine/draw/texts.h"

struct Run {
  size_t from = 0, to = 0;  // in the shown text
  size_t source = 0;        // where that begins in the text as given
  Face face = Face::text;
  float size = 24;
  Colour colour;
  bool slanted = false, underlined = false;
  std::string sprite, link;
};
std::vector<Run> readMarkup(std::string_view text, const Look& look, bool plain, std::string& shown);
float hueOf(Colour colour);           // red 0, green 120, blue 240
Colour ofThePalette(Colour named);    // a pure colour as the look has it
bool isBlank(std::string_view text);  // nothing of it can be seen
