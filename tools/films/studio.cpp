/*
 * Paints films frame by frame and encodes them as video. shoot() goes through the shots at a fixed
 * frame rate, lets one Set paint each frame into its picture, and hands that to the writer.
 * Set::show() first aims the view at a part of the backdrop, because play() needs it to place the
 * actors. An actor's frame is copied straight from its sheet, or first redrawn as a Posed if it is
 * turned or walks. Everything is blended over what is already there, so later actors cover earlier
 * ones.
 */
#include "tools/films/studio.h"

#include <map>

#include "engine/io/files.h"
#include "engine/video/theora.h"

namespace studio {
static constexpr int frameRate = 24;
static constexpr float dip = .35f;         // seconds of fading to and from black at a cut
static constexpr float figureShare = .5f;  // size of a figure's pixel, in pixels of the backdrop
static constexpr float quarter = 3.14159265f / 2;
static constexpr float manHigh = 222;  // height of a man, in pixels of the figure

// Returns a place in a row of pixels, in 256ths of a pixel. part: from 0 to 1
static int placeIn(float first, float length, float part) {
  // The half pixel is taken off because colours belong to the middles of pixels. The upper limit
  // leaves room for the next pixel, which drawPixel reads too: with first 0 and length 4, part 1
  // gives 2.99, so pixels 2 and 3 are mixed and nothing beyond the crop is touched.
  return int(std::clamp(first + part * length - .5f, first, first + length - 1.01f) * 256);
}

// Draws a pixel of another picture over this one. column, row: the place in that picture, in 256ths of a pixel. by: the tint as red, green,
// blue and alpha, each up to 256
static void drawPixel(uint8_t* pixel, const Bitmap& from, int column, int row, const int* by) {
  // The low 8 bits say how much of the right and lower neighbours is mixed in; the rest is the
  // whole pixel.
  const int across = column & 255, down = row & 255;
  const uint8_t *upper = from.pixels.data() + ((row >> 8) * from.w + (column >> 8)) * 4, *lower = upper + from.w * 4;
  int colour[4];
  for (int c = 0; c < 4; ++c) {
    const int top = upper[c] * (256 - across) + upper[4 + c] * across;
    const int bottom = lower[c] * (256 - across) + lower[4 + c] * across;
    // Both mixing steps multiply by 256 in total, hence the shift by 16. A tint of 256 then
    // changes nothing.
    colour[c] = ((top * (256 - down) + bottom * down) >> 16) * by[c] >> 8;
  }
  // The colours count as already multiplied by their alpha, so they are added whole, and only what
  // lies beneath is weakened: with an alpha of 128, a 200 beneath leaves 100.
  for (int c = 0; c < 4; ++c) pixel[c] = uint8_t(std::min(255, colour[c] + (pixel[c] * (256 - colour[3]) >> 8)));
}

// Scales the crop to the rectangle `at` and paints the part that lies inside `to`. The columns to
// read are the same in every row, so they are worked out once.
static void drawOver(Bitmap& to, const Bitmap& from, Rect crop, Rect at, bool mirrored, Colour tint) {
  const Rect seen = at.meet({0, 0, float(to.w), float(to.h)});
  // The tint's colours are multiplied by its alpha, as those of the pixels are. Adding 1 makes 255
  // a full 256, so that a white, opaque tint leaves the picture as it is.
  const int by[] = {tint.r * tint.a / 255 + 1, tint.g * tint.a / 255 + 1, tint.b * tint.a / 255 + 1, tint.a + 1};
  const int left = int(std::ceil(seen.x)), right = int(seen.right());
  std::vector<int> columns;
  for (int x = left; x < right; ++x) {
    const float part = (float(x) + .5f - at.x) / at.w;
    columns.push_back(placeIn(crop.x, crop.w, mirrored ? 1 - part : part));
  }
  for (int y = int(std::ceil(seen.y)); y < int(seen.bottom()); ++y) {
    const int row = placeIn(crop.y, crop.h, (float(y) + .5f - at.y) / at.h);
    uint8_t* pixel = to.pixels.data() + (y * to.w + left) * 4;
    for (const int column : columns) {
      drawPixel(pixel, from, column, row, by);
      pixel += 4;
    }
  }
}

// Black with an alpha that falls from about 120 in the middle to 0 at a distance of 16 pixels. In
// the corners `far` is about 1.37, so without the max the alpha would be negative. play()
// stretches this circle to a flat ellipse.
static Bitmap softShadow() {
  constexpr int side = 32;
  Bitmap shade{side, side, std::vector<uint8_t>(side * side * 4)};
  for (int i = 0; i < side * side; ++i) {
    const float far = std::hypot(float(i % side) - 15.5f, float(i / side) - 15.5f) / 16;
    shade.pixels[size_t(i) * 4 + 3] = uint8_t(120 * std::max(0.f, 1 - far * far));
  }
  return shade;
}

// A picture made for a single frame of the film, such as a turned wheel.
struct Posed {
  Bitmap picture;
  Vec2 anchor;

  // The four lengths are the room on each side of the anchor. The anchor is rounded down to a
  // whole pixel, and the pixels start out transparent.
  Posed(float left, float right, float above, float below)
      : picture{int(left + right) + 1, int(above + below) + 1, {}}, anchor{std::floor(left), std::floor(above)} {
    picture.pixels.resize(size_t(picture.w * picture.h) * 4);
  }

  // Fills a part of the picture. comesFrom returns the place in the frame for each place here, both relative to their anchors.
  void draw(Rect part, const Bitmap& sheet, const Frame& frame, const auto& comesFrom) {
    constexpr int unchanged[] = {256, 256, 256, 256};
    const Rect seen = Rect{part.x + anchor.x, part.y + anchor.y, part.w, part.h}.meet({0, 0, float(picture.w), float(picture.h)});
    for (int y = int(seen.y); y < int(seen.bottom()); ++y)
      for (int x = int(seen.x); x < int(seen.right()); ++x) {
        // Goes from each pixel of the result back to its source, so that no gaps appear when the
        // frame is turned or stretched.
        const Vec2 at = comesFrom(Vec2{float(x) + .5f, float(y) + .5f} - anchor) + frame.anchor;
        // Pixels without a source keep what an earlier piece has drawn there.
        if (!Rect{0, 0, frame.crop.w, frame.crop.h}.has(at)) continue;
        drawPixel(&picture.pixels[size_t(y * picture.w + x) * 4], sheet, placeIn(frame.crop.x, frame.crop.w, at.x / frame.crop.w),
                  placeIn(frame.crop.y, frame.crop.h, at.y / frame.crop.h), unchanged);
      }
  }
};

// Returns the frame turned clockwise around its anchor.
static Posed turned(const Bitmap& sheet, const Frame& frame, float radians) {
  // The corner farthest from the anchor decides the size, so the frame fits at any angle.
  const Vec2 far{std::max(frame.anchor.x, frame.crop.w - frame.anchor.x), std::max(frame.anchor.y, frame.crop.h - frame.anchor.y)};
  const float reach = std::ceil(far.length()) + 1, c = std::cos(radians), s = std::sin(radians);
  Posed made(reach, reach, reach, reach);
  // This turns backwards, from the result to the frame. With a quarter turn, the place (1, 0) on
  // the right comes from (0, -1), which is above the anchor: what was painted pointing upwards
  // points to the right.
  made.draw({-reach, -reach, reach * 2, reach * 2}, sheet, frame, [&](Vec2 at) { return Vec2{c * at.x + s * at.y, c * at.y - s * at.x}; });
  return made;
}

// Returns the place in the painted picture for a place in the moving figure. Places are relative to the anchor, y upwards.
static Vec2 beforeStep(const GaitPiece& piece, Vec2 at) {
  // The upper edge moves by `rises`, the lower corners by `near` on the left and `far` on the
  // right. This returns how far down the moved piece a place is. With upper 100, lower 0, no rise
  // and a foot lifted by 20, the height 60 is 40 / 80 = 0.5 of the way, so it comes from the
  // painted height 50.
  const auto down = [&](Vec2 foot) { return (piece.upper + piece.rises.y - at.y) / (piece.upper + piece.rises.y - piece.lower - foot.y); };
  const float near = down(piece.near), far = down(piece.far);
  const float left = piece.left + mix(piece.rises.x, piece.near.x, near), right = piece.right + mix(piece.rises.x, piece.far.x, far);
  const float across = (at.x - left) / (right - left), part = mix(near, far, across);
  // Far outside of any crop, so Posed::draw skips the pixel.
  constexpr Vec2 nowhere{1e6f, 0};
  return across < 0 || across >= 1 || part < 0 || part >= 1
             ? nowhere
             : Vec2{mix(piece.left, piece.right, across), mix(piece.upper, piece.lower, part)};
}

static Posed striding(const Bitmap& sheet, const Frame& frame, const Gait& gait, float steps) {
  // Only the fraction of `steps` counts, as a whole step is a full circle. `room` is a margin for
  // limbs that swing out of the painted frame.
  const float step = std::fmod(steps, 1.f) * 2 * 3.14159265f, rise = gait.rise(step) * manHigh, room = frame.crop.h * .2f;
  const Rect painted{-frame.anchor.x, frame.anchor.y, frame.crop.w, frame.crop.h};
  Posed made(frame.anchor.x + room, frame.crop.w - frame.anchor.x + room, frame.anchor.y + room, frame.crop.h - frame.anchor.y + room);
  for (const GaitPiece& piece : gait.pieces(painted, step, 1, rise))
    made.draw({piece.left - room, -piece.upper - room, piece.right - piece.left + room * 2, piece.upper - piece.lower + room * 2}, sheet,
              frame, [&](Vec2 at) {
                const Vec2 from = beforeStep(piece, {at.x, -at.y});
                return Vec2{from.x, -from.y};
              });
  // A larger anchor.y makes play() place the picture higher, so the body is lifted by `rise`.
  made.anchor.y += rise;
  return made;
}

// Returns the frame that is due, or null while the actor is not to be seen. There has to be at
// least one frame. If all of them last 0 seconds, fmod gives NaN, no comparison holds, and the
// last frame is returned.
static const Frame* frameAt(const Actor& actor, float seconds) {
  float length = 0;
  for (const Frame& frame : actor.frames) length += frame.seconds;
  if (actor.ends > 0 && (seconds < actor.begins || seconds >= actor.ends)) return nullptr;
  seconds -= actor.begins;
  if (!actor.stands && actor.ends <= 0 && (seconds < 0 || seconds >= length)) return nullptr;
  // A standing figure is seen before `begins` too. The full length then runs through all frames
  // and ends at the last one. Later the frames repeat: with frames of 0.1 and 0.2 seconds, 0.35 is
  // 0.05 into the first.
  seconds = seconds < 0 ? length : std::fmod(seconds, length);
  for (const Frame& frame : actor.frames)
    if ((seconds -= frame.seconds) < 0) return &frame;
  return &actor.frames.back();
}

namespace {
class Set {
 public:
  explicit Set(const Film& film) : picture{film.width, film.height, std::vector<uint8_t>(size_t(film.width * film.height) * 4)} {}

  // Returns the picture that the next call paints over, so it has to be used before that.
  const Bitmap& show(const Shot& shot, float seconds) {
    // Brightness rises from 0 in the first 0.35 seconds and falls in the last 0.35; at 0.175
    // seconds it is 0.5.
    const float part = seconds / shot.seconds, bright = std::min({1.f, seconds / dip, (shot.seconds - seconds) / dip});
    const Colour light = mix(Colour(0), shot.light, bright);
    const Bitmap& backdrop = sheet(shot.backdrop);
    aim(backdrop, mix(shot.from, shot.to, part));
    drawOver(picture, backdrop, view, {0, 0, float(picture.w), float(picture.h)}, false, light);
    for (const Actor& actor : shot.cast) play(actor, seconds, part, actor.stands ? light : mix(Colour(0), actor.tint, bright));
    return picture;
  }

 private:
  // Decodes each file once. References into the map stay valid when more sheets are added, which
  // show() needs, as it holds the backdrop while play() loads figures.
  const Bitmap& sheet(const std::string& file) {
    Bitmap& known = sheets[file];
    if (!known) known = decode(readFile(file));
    if (!known) throw std::runtime_error(file + " is no picture");
    return known;
  }

  // Sets `whole` and `view`, both in pixels of the backdrop. A zoom below 1 counts as 1, and the
  // view is pushed back inside the edges: with a width of 2000 and zoom 2 it is 1000 wide, and a
  // middle at 0.1 would begin at -300, so it begins at 0.
  void aim(const Bitmap& backdrop, Vec3 at) {
    whole = {float(backdrop.w), float(backdrop.h)};
    const float w = whole.x / std::max(1.f, at.z), h = std::min(whole.y, w * float(picture.h) / float(picture.w));
    view = {std::clamp(at.x * whole.x - w / 2, 0.f, whole.x - w), std::clamp(at.y * whole.y - h / 2, 0.f, whole.y - h), w, h};
  }

  void play(const Actor& actor, float seconds, float part, Colour light) {
    const Frame* frame = frameAt(actor, seconds);
    if (!frame) return;
    // With `ends` set, the way is covered in the actor's own time instead of the shot's.
    if (actor.ends > 0) part = (seconds - actor.begins) / (actor.ends - actor.begins);
    const float zoom = float(picture.w) / view.w, scale = zoom * figureShare * actor.size;
    const Vec2 place = actor.from + (actor.to - actor.from) * part;
    const Vec2 foot = Vec2{place.x * whole.x - view.x, place.y * whole.y - view.y} * zoom;
    // The shadow comes first, so that the feet cover it.
    if (actor.stands)
      drawOver(picture, shadow, {0, 0, 32, 32}, {foot.x - 75 * scale, foot.y - 24 * scale, 150 * scale, 44 * scale}, false, {});
    const auto put = [&](const Bitmap& drawn, Rect crop, Vec2 anchor) {
      // Mirroring swaps the sides, so the anchor is measured from the right edge and the feet stay
      // in place.
      const float before = actor.mirrored ? crop.w - anchor.x : anchor.x;
      const Rect at{foot.x - before * scale, foot.y - anchor.y * scale, crop.w * scale, crop.h * scale};
      drawOver(picture, drawn, crop, at, actor.mirrored, light);
    };
    const auto putPosed = [&](const Posed& now) { put(now.picture, {0, 0, float(now.picture.w), float(now.picture.h)}, now.anchor); };
    const Bitmap& painted = sheet(actor.file);
    const Vec2 way{(place.x - actor.from.x) * whole.x, (place.y - actor.from.y) * whole.y};  // moved so far, in pixels of the backdrop
    const float pixel = figureShare * actor.size;
    // Only the first kind that applies counts. A wheel turns by its way divided by its radius, so
    // it doesn't slide: with a crop 88 wide and size 1, the radius is 22 pixels of the backdrop. A
    // walker's steps are shifted by where it starts, so figures from different places can be out
    // of step.
    if (actor.flies) putPosed(turned(painted, *frame, quarter));
    else if (actor.rolls) putPosed(turned(painted, *frame, way.x / (frame->crop.w / 2 * pixel)));
    else if (actor.gait)
      putPosed(striding(painted, *frame, *actor.gait, Gait::steps(way.length() / (manHigh * pixel), seconds) + actor.from.x * 14));
    else put(painted, frame->crop, frame->anchor);
  }

  Bitmap picture;
  const Bitmap shadow = softShadow();
  std::map<std::string, Bitmap> sheets;
  Rect view;
  Vec2 whole;
};
}  // namespace

std::string shoot(const Film& film) {
  Set set(film);
  VideoWriter writer(film.width, film.height, frameRate);
  // Only the final frame of the last shot is marked as the end for the writer, so that shot has to
  // be long enough for one frame.
  for (const Shot& shot : film.shots)
    for (int frame = 0, count = int(std::lround(shot.seconds * frameRate)); frame < count; ++frame)
      writer.add(set.show(shot, float(frame) / frameRate), &shot == &film.shots.back() && frame == count - 1);
  return writer.bytes();
}
}  // namespace studio
