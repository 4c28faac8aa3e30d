#include "tools/films/studio.h"

#include <map>

#include "engine/io/files.h"
#include "engine/video/theora.h"

namespace studio {
static constexpr int frameRate = 24;
static constexpr float dip = .35f;         // seconds through black, on both sides of a cut
static constexpr float figureShare = .5f;  // pixels of the backdrop in one of a figure

// Smoothly, also between two pixels.
static void drawOver(Bitmap& to, const Bitmap& from, Rect crop, Rect at, bool mirrored, Colour tint) {
  const Rect seen = at.meet({0, 0, float(to.w), float(to.h)});
  const int by[] = {tint.r * tint.a / 255 + 1, tint.g * tint.a / 255 + 1, tint.b * tint.a / 255 + 1, tint.a + 1};
  const auto source = [](float part, float first, float length) {
    return int(std::clamp(first + part * length - .5f, first, first + length - 1.01f) * 256);
  };
  const int left = int(std::ceil(seen.x)), right = int(seen.right());
  std::vector<int> columns;
  for (int x = left; x < right; ++x) {
    const float part = (float(x) + .5f - at.x) / at.w;
    columns.push_back(source(mirrored ? 1 - part : part, crop.x, crop.w));
  }
  for (int y = int(std::ceil(seen.y)); y < int(seen.bottom()); ++y) {
    const int row = source((float(y) + .5f - at.y) / at.h, crop.y, crop.h), down = row & 255;
    const uint8_t *upper = from.pixels.data() + (row >> 8) * from.w * 4, *lower = upper + from.w * 4;
    uint8_t* pixel = to.pixels.data() + (y * to.w + left) * 4;
    for (const int column : columns) {
      const int across = column & 255, i = (column >> 8) * 4;
      int colour[4];
      for (int c = 0; c < 4; ++c) {
        const int top = upper[i + c] * (256 - across) + upper[i + 4 + c] * across;
        const int bottom = lower[i + c] * (256 - across) + lower[i + 4 + c] * across;
        colour[c] = ((top * (256 - down) + bottom * down) >> 16) * by[c] >> 8;
      }
      for (int c = 0; c < 4; ++c) pixel[c] = uint8_t(std::min(255, colour[c] + (pixel[c] * (256 - colour[3]) >> 8)));
      pixel += 4;
    }
  }
}

static Bitmap softShadow() {
  constexpr int side = 32;
  Bitmap shade{side, side, std::vector<uint8_t>(side * side * 4)};
  for (int i = 0; i < side * side; ++i) {
    const float far = std::hypot(float(i % side) - 15.5f, float(i / side) - 15.5f) / 16;
    shade.pixels[size_t(i) * 4 + 3] = uint8_t(120 * std::max(0.f, 1 - far * far));
  }
  return shade;
}

// A quarter to the right.
static Bitmap turned(const Bitmap& sheet, Rect crop) {
  const int w = int(crop.w), h = int(crop.h);
  Bitmap made{h, w, std::vector<uint8_t>(size_t(w * h) * 4)};
  for (int y = 0; y < h; ++y)
    for (int x = 0; x < w; ++x)
      std::copy_n(&sheet.pixels[size_t((int(crop.y) + y) * sheet.w + int(crop.x) + x) * 4], 4, &made.pixels[size_t(x * h + h - 1 - y) * 4]);
  return made;
}

static const Frame* frameAt(const Actor& actor, float seconds) {
  float length = 0;
  for (const Frame& frame : actor.frames) length += frame.seconds;
  if (actor.ends > 0 && (seconds < actor.begins || seconds >= actor.ends)) return nullptr;
  seconds -= actor.begins;
  if (!actor.stands && actor.ends <= 0 && (seconds < 0 || seconds >= length)) return nullptr;
  seconds = seconds < 0 ? length : std::fmod(seconds, length);
  for (const Frame& frame : actor.frames)
    if ((seconds -= frame.seconds) < 0) return &frame;
  return &actor.frames.back();
}

namespace {
class Set {
 public:
  explicit Set(const Film& film) : picture{film.width, film.height, std::vector<uint8_t>(size_t(film.width * film.height) * 4)} {}

  const Bitmap& show(const Shot& shot, float seconds) {
    const float part = seconds / shot.seconds, bright = std::min({1.f, seconds / dip, (shot.seconds - seconds) / dip});
    const Colour light = mix(Colour(0), shot.light, bright);
    const Bitmap& backdrop = sheet(shot.backdrop);
    aim(backdrop, mix(shot.from, shot.to, part));
    drawOver(picture, backdrop, view, {0, 0, float(picture.w), float(picture.h)}, false, light);
    for (const Actor& actor : shot.cast) play(actor, seconds, part, actor.stands ? light : mix(Colour(0), actor.tint, bright));
    return picture;
  }

 private:
  const Bitmap& sheet(const std::string& file) {
    Bitmap& known = sheets[file];
    if (!known) known = decode(readFile(file));
    if (!known) throw std::runtime_error(file + " is no picture");
    return known;
  }

  void aim(const Bitmap& backdrop, Vec3 at) {
    whole = {float(backdrop.w), float(backdrop.h)};
    const float w = whole.x / std::max(1.f, at.z), h = std::min(whole.y, w * float(picture.h) / float(picture.w));
    view = {std::clamp(at.x * whole.x - w / 2, 0.f, whole.x - w), std::clamp(at.y * whole.y - h / 2, 0.f, whole.y - h), w, h};
  }

  void play(const Actor& actor, float seconds, float part, Colour light) {
    const Frame* frame = frameAt(actor, seconds);
    if (!frame) return;
    if (actor.ends > 0) part = (seconds - actor.begins) / (actor.ends - actor.begins);
    const float zoom = float(picture.w) / view.w, scale = zoom * figureShare * actor.size;
    const Vec2 place = actor.from + (actor.to - actor.from) * part;
    const Vec2 foot = Vec2{place.x * whole.x - view.x, place.y * whole.y - view.y} * zoom;
    const float hop = actor.walks ? std::abs(std::sin(seconds * 8 + actor.from.x * 90)) * 10 * scale : 0;
    const float before = actor.mirrored ? frame->crop.w - frame->anchor.x : frame->anchor.x;
    if (actor.stands)
      drawOver(picture, shadow, {0, 0, 32, 32}, {foot.x - 75 * scale, foot.y - 24 * scale, 150 * scale, 44 * scale}, false, {});
    if (actor.flies) {
      const Rect lying{foot.x - (frame->crop.h - frame->anchor.y) * scale, foot.y - frame->anchor.x * scale, frame->crop.h * scale,
                       frame->crop.w * scale};
      return drawOver(picture, turned(sheet(actor.file), frame->crop), {0, 0, frame->crop.h, frame->crop.w}, lying, false, light);
    }
    const Rect at{foot.x - before * scale, foot.y - frame->anchor.y * scale - hop, frame->crop.w * scale, frame->crop.h * scale};
    drawOver(picture, sheet(actor.file), frame->crop, at, actor.mirrored, light);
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
  for (const Shot& shot : film.shots)
    for (int frame = 0, count = int(std::lround(shot.seconds * frameRate)); frame < count; ++frame)
      writer.add(set.show(shot, float(frame) / frameRate), &shot == &film.shots.back() && frame == count - 1);
  return writer.bytes();
}
}  // namespace studio
