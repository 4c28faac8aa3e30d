// Splits a text with markup into runs that each have one look.
#pragma once
#include "engine/draw/texts.h"

struct Run {
  size_t from = 0, to = 0;  // in the text as shown, without tags
  size_t source = 0;        // where the run begins in the given text
  Face face = Face::text;
  float size = 24;
  Colour colour;
  bool slanted = false, underlined = false;
  std::string sprite, link;
};
std::vector<Run> readMarkup(std::string_view text, const Look& look, bool plain, std::string& shown);
float hueOf(Colour colour);           // red 0, green 120, blue 240
Colour ofThePalette(Colour named);    // replaces a pure colour with the palette's colour of the same hue
bool isBlank(std::string_view text);  // true: nothing in it is visible
