// The renderer: textured, tinted quads in painter's order. One atlas holds every picture, letter and symbol, so a whole screen is
// one draw call; a picture too large for it adds some, and so does what is lit or grey. Everything above it is measured in units: the
// screen is 1280 to 1560 wide and 720 high, on a tablet up to 960; what a window has beyond that stays black.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/core/math.h"

struct Bitmap {  // four bytes a pixel, colours multiplied by their cover
  int w = 0, h = 0;
  std::vector<uint8_t> pixels;
  explicit operator bool() const { return w > 0; }
};

struct Sprite {  // a rect of texels. page: from 0 pictures, below 0 letters and symbols, from 100 a large picture of its own
  int16_t page = 0;
  float x = 0, y = 0, w = 0, h = 0;
  explicit operator bool() const { return w > 0; }
};

struct Patch {  // nine slices; insets in units. out: how far it reaches beyond its block
  Sprite sprite;
  float left = 0, top = 0, right = 0, bottom = 0;
  float outLeft = 0, outTop = 0, outRight = 0, outBottom = 0;
  Vec2 size;
  bool tile = false;  // repeated sideways instead
};

class Painter {
 public:
  enum class Target { window, offscreen, none };  // none: no graphics at all, for tests that only lay out
  Painter(int width, int height, Target target, const std::string& title = "");
  ~Painter();
  Painter(const Painter&) = delete;

  float unit = 1;                      // pixels in a unit
  Vec2 screen;                         // in units
  Vec2 window;                         // what the game fills of it, in its pixels
  int age = 0;                         // grows when every Sprite handed out so far has become invalid: ask again for what is still shown
  bool unseen = false;                 // nobody looks at the frames: everything but the drawing itself is done
  void resize(int width, int height);  // of the window
  void adapt(float match);             // its scale follows its width, 0, or its height, 1
  void detail(float part);             // how much of its resolution is drawn; the rest is stretched

  Sprite add(const Bitmap& picture);                      // into the atlas, or a texture of its own when large
  Sprite addChanging(const Bitmap& picture);              // always a texture of its own: a film's
  void change(const Sprite& own, const Bitmap& picture);  // of the same size
  void forget(const Sprite& own);
  Sprite addMask(int w, int h, const uint8_t* cover);
  Sprite white;  // a texel of full cover

  void begin();
  bool end();      // sends what was drawn. False: the atlas was full and something is missing; draw the frame once more
  void present();  // shows it in the window, unless it is there already
  const Target target;
  Vec2 fromWindow(Vec2 pixels) const;  // a place in the window, in units

  struct State {  // copy it, change it, put it back
    Vec2 move;
    float scale = 1;
    Colour tint;
    Colour light{0};                 // added under a picture's cover, the more the darker it is there: a flash
    Rect clip;                       // in pixels
    bool grey = false, add = false;  // add: light, laid over what is there
  };
  State now;
  void clip(Rect units) { now.clip = now.clip.meet(toPixels(units)); }
  void zoom(float by, Vec2 around);  // of all that is drawn from now on
  Rect toPixels(Rect units) const;
  bool seen(Rect units) const;

  void draw(const Sprite& sprite, Rect at, Colour top, Colour bottom, float turn = 0, bool flip = false);  // turn in radians
  void draw(const Sprite& sprite, Rect at, Colour colour = {}) { draw(sprite, at, colour, colour); }
  void nine(const Patch& patch, Rect at, Colour top = {}, Colour bottom = {});
  void fill(Rect at, Colour top, Colour bottom) { draw(white, at, top, bottom); }
  void fill(Rect at, Colour colour) { draw(white, at, colour, colour); }
  void letter(const Sprite& sprite, float x, float y, Colour colour);                                 // 1:1, placed in whole pixels
  void stretch(const Sprite& sprite, Rect pixels, Colour colour, float turn = 0, bool flip = false);  // placed in pixels, also between two
  // By its corners, in units: upper left, upper right, lower left, lower right.
  void corners(const Sprite& sprite, const std::array<Vec2, 4>& at, Colour top, Colour bottom);
  void rush(Vec2 from, float part);  // all that is drawn so far is smeared outwards from a spot, by that part of its distance
  void again();                      // all that is drawn so far is drawn over itself, in the present state

  Bitmap shot();  // what the player sees
  struct {
    int calls = 0, quads = 0;
  } last;  // of the last frame

 private:
  void empty();
  void close();
  struct Deep;
  Deep* deep;
};

Colour times(Colour colour, Colour tint);
Bitmap decode(std::string_view file);                                              // PNG or JPEG; nothing when it is neither
Bitmap resample(const Bitmap& from, Rect crop, int w, int h, bool crisp = false);  // any size; crisp: for thin lines
std::string encodePng(const Bitmap& picture);
