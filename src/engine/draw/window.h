// What the player does to the window. Places are in units, as everything on the screen.
#pragma once
#include <string>

#include "engine/core/math.h"

struct Bitmap;
struct InputEvent {
  enum Kind : uint8_t { down, move, up, wheel, key, typed, resize, quit, focus, pause } kind = quit;
  int finger = 0;    // 0 is the mouse or the first finger
  Vec2 at;           // where; resize: the new screen
  Vec2 by;           // wheel: steps to the right and up
  bool on = false;   // key: pressed, not let go; focus: got it; pause: the player left the game
  std::string text;  // typed: some text; key: "A", "Left", "Return", "Backspace", "Escape" (also a phone's back), "Ctrl+V"
};

bool nextInput(InputEvent& event);         // false: nothing more for now. A new size of the window has reached the painter already.
template <class F> bool pump(F handler) {  // false once the player wants to quit
  bool stay = true;
  for (InputEvent event; nextInput(event); handler(static_cast<const InputEvent&>(event))) stay &= event.kind != InputEvent::quit;
  return stay;
}

void useWindowIcon(Bitmap picture);  // in the task bar

void quitGame();       // as if the player had closed the window
bool isEndedForHim();  // by quitGame, and not by the player's own hand

void startTyping(Rect field);  // text comes in from now on; a phone shows its keyboard and keeps the field free
void stopTyping();
