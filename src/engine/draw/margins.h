// Pixels of the window that others have: above and below nothing is drawn; at the sides the picture goes on, but its scale leaves the
// interface its room between. Painter::adapt heeds them.
#pragma once
struct WindowMargins {
  int above = 0, below = 0, beside = 0;
  bool operator==(const WindowMargins&) const = default;
};
extern WindowMargins windowMargins;
