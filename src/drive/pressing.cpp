// Holds a key down for a while, as the window would report it.
#include "drive/drive.h"
#include "engine/draw/window.h"
#include "engine/interface/screen.h"

static std::string holdKey(Drive& drive, DriveWords& words) {
  InputEvent event{.kind = InputEvent::key, .at = {}, .by = {}, .on = true, .text = words.word()};
  const double seconds = words.number();
  screen.input(event);
  drive.step(seconds);
  event.on = false;
  screen.input(event);
  drive.frame();
  return "ok";
}

static const DriveCommand pressCommand{"press", "KEY SECONDS", holdKey};
