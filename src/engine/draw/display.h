// Everything that draws. Created once, by main or by a test.
#pragma once
#include "engine/draw/pictures.h"
#include "engine/draw/texts.h"

struct Display {
  Display(int width, int height, Painter::Target target, const std::string& title = "")
      : painter(width, height, target, title), texts(painter), pictures(painter) {
    texts.pictures = &pictures;
  }
  Painter painter;
  Texts texts;
  Pictures pictures;
};
extern Display* display;  // null: nothing is drawn
