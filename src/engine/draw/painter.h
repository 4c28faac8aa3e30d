// The renderer. It draws textured and tinted quads, later ones on top. One atlas holds all pictures, letters and symbols, so a whole screen
// is one draw call. Very large pictures need extra calls, and so does anything lit or grey.
// Callers measure in units: the screen is 1280 to 1560 wide and 720 high, on a tablet up to 960. The rest of the window stays black.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/core/math.h"

struct Bitmap {  // RGBA, with colours multiplied by alpha
  int w = 0, h = 0;
  std::vector<uint8_t> pixels;
  explicit operator bool() const { return w > 0; }
};

struct Sprite {  // a rectangle of texels. page: from 0 pictures, below 0 letters and symbols, from 100 a picture with a texture of its own
  int16_t page = 0;
  float x = 0, y = 0, w = 0, h = 0;
  explicit operator bool() const { return w > 0; }
};

struct Patch {  // a picture in nine slices; insets in units. out: how far it reaches beyond its rectangle
  Sprite sprite;
  float left = 0, top = 0, right = 0, bottom = 0;
  float outLeft = 0, outTop = 0, outRight = 0, outBottom = 0;
  Vec2 size;
  bool tile = false;  // repeats the picture sideways, instead of slicing it
};

class Painter {
 public:
  enum class Target { window, offscreen, none };  // none: no graphics at all, for tests that need only the layout
  Painter(int width, int height, Target target, const std::string& title = "");
  ~Painter();
  Painter(const Painter&) = delete;

  float unit = 1;                      // pixels per unit
  Vec2 screen;                         // size of the screen, in units
  Vec2 window;                         // size of the part that the game fills, in the window's pixels
  int age = 0;                         // grows when all Sprites handed out so far become invalid: ask again for those that you still show
  bool unseen = false;                 // nobody sees the frames: they are prepared, but not drawn
  void resize(int width, int height);  // size of the window
  void adapt(float match);             // match: the scale follows the window's width (0) or its height (1)
  void detail(float part);             // draws at this fraction of the resolution, and stretches the result

  Sprite add(const Bitmap& picture);                      // into the atlas or, if it is large, into a texture of its own
  Sprite addChanging(const Bitmap& picture);              // into a texture of its own, so that change() works: for videos
  void change(const Sprite& own, const Bitmap& picture);  // the new picture has the same size
  void forget(const Sprite& own);
  Sprite addMask(int w, int h, const uint8_t* cover);
  Sprite white;  // an opaque white spot, for plain rectangles

  void begin();
  bool end();      // sends the frame to the driver. False: the atlas was full and something is missing, so draw the frame again
  void present();  // shows the frame in the window, unless it is there already
  const Target target;
  Vec2 fromWindow(Vec2 pixels) const;  // from the window's pixels to units

  struct State {  // to change it for a while, copy it and put the copy back
    Vec2 move;
    float scale = 1;
    Colour tint;
    Colour light{0};                 // a flash: makes the picture lighter, above all where it is dark
    Rect clip;                       // in pixels
    bool grey = false, add = false;  // add: its light is added to what is behind it
  };
  State now;
  void clip(Rect units) { now.clip = now.clip.meet(toPixels(units)); }
  void zoom(float by, Vec2 around);  // scales everything that is drawn from now on
  Rect toPixels(Rect units) const;
  bool seen(Rect units) const;

  void draw(const Sprite& sprite, Rect at, Colour top, Colour bottom, float turn = 0, bool flip = false);  // turn in radians
  void draw(const Sprite& sprite, Rect at, Colour colour = {}) { draw(sprite, at, colour, colour); }
  void nine(const Patch& patch, Rect at, Colour top = {}, Colour bottom = {});
  void fill(Rect at, Colour top, Colour bottom) { draw(white, at, top, bottom); }
  void fill(Rect at, Colour colour) { draw(white, at, colour, colour); }
  void letter(const Sprite& sprite, float x, float y, Colour colour);  // x, y: in pixels. The sprite keeps its size, apart from now.scale
  void stretch(const Sprite& sprite, Rect pixels, Colour colour, float turn = 0, bool flip = false);  // placed in pixels, fractions allowed
  // Draws a sprite between four corners, in units: upper left, upper right, lower left, lower right.
  void corners(const Sprite& sprite, const std::array<Vec2, 4>& at, Colour top, Colour bottom);
  void rush(Vec2 from, float part);  // smears everything drawn so far outwards from a point, by this fraction of the distance
  void again();                      // draws everything drawn so far once more, on top of itself, with now's tint, light, grey and add

  Bitmap shot();  // what the player sees
  struct {
    int calls = 0, quads = 0;
  } last;  // counts of the last frame

 private:
  void empty();
  void close();
  struct Deep;
  Deep* deep;
};

Colour times(Colour colour, Colour tint);
Bitmap decode(std::string_view file);                                              // from PNG or JPEG; anything else gives an empty bitmap
Bitmap resample(const Bitmap& from, Rect crop, int w, int h, bool crisp = false);  // crisp: for thin lines
std::string encodePng(const Bitmap& picture);
