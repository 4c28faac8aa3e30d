// The player's input, and the window. Places are in units, like everything on the screen.
#pragma once
#include <string>

#include "engine/core/math.h"

struct Bitmap;
struct InputEvent {
  enum Kind : uint8_t { down, move, up, wheel, key, typed, resize, quit, focus, pause } kind = quit;
  int finger = 0;    // 0 is the mouse or the first finger
  Vec2 at;           // the place; resize: the new size of the screen
  Vec2 by;           // wheel: steps to the right and up
  bool on = false;   // key: pressed, not released; focus: gained; pause: the player left the game
  std::string text;  // typed: some text; key: "A", "Left", "Return", "Backspace", "Escape" (also a phone's back), "Ctrl+V"
};

bool nextInput(InputEvent& event);         // false: no more for now. Before a resize event, the painter has already been resized
template <class F> bool pump(F handler) {  // handles all input. False: the game must end
  bool stay = true;
  for (InputEvent event; nextInput(event); handler(static_cast<const InputEvent&>(event))) stay &= event.kind != InputEvent::quit;
  return stay;
}

void useWindowIcon(Bitmap picture);  // shows the picture in the task bar

void quitGame();       // as if the player had closed the window
bool isEndedByGame();  // true after quitGame()

void startTyping(Rect field);  // typed text arrives from now on; a phone shows its keyboard, without covering the field
void stopTyping();
