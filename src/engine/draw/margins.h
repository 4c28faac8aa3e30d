// Parts of the window that the game can't use, in pixels. above, below: the system's bars, where nothing is drawn. beside: a notch. The
// picture continues there, but is scaled so that the interface has enough room in between. Painter::adapt applies this.
#pragma once
struct WindowMargins {
  int above = 0, below = 0, beside = 0;
  bool operator==(const WindowMargins&) const = default;
};
extern WindowMargins windowMargins;
