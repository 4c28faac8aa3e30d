#include "engine/draw/pictures.h"

#include <bit>
#include <chrono>
#include <cstring>
#include <future>
#include <map>
#include <unordered_map>

#include "engine/core/callback.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/draw/atlas.h"
#include "engine/draw/reader.h"

Question<const Json*(std::string_view)> pictureAbout;
Question<std::string(std::string_view)> pictureBytes;
Question<std::string(std::string_view)> pictureInText;

// --- descriptions and files

static Rect rectOf(const Json& frame) { return {as<float>(frame[0]), as<float>(frame[1]), as<float>(frame[2]), as<float>(frame[3])}; }
static Vec2 sizeOf(const Json& about) { return as<Vec2>(about["size"], {1, 1}); }
static bool isLarge(Vec2 size) { return size.x * size.y > 100'000; }  // reading it would stop the game for a moment

static std::string bytesOf(std::string_view name) {  // empty if it can't be read: the frame goes on without it
  std::string bytes;
  guarded("picture", [&] { bytes = pictureBytes(name); });
  return bytes;
}

// --- pixels

static Bitmap blank(int w, int h) { return {w, h, std::vector<uint8_t>(size_t(w) * size_t(h) * 4)}; }

static void copyInto(Bitmap& to, const Bitmap& from, int left, int top) {
  for (int y = std::max(0, -top); y < std::min(from.h, to.h - top); ++y) {
    const int x = std::max(0, -left), count = std::min(from.w, to.w - left) - x;
    if (count > 0)
      std::memcpy(&to.pixels[(size_t(y + top) * size_t(to.w) + size_t(x + left)) * 4],
                  &from.pixels[(size_t(y) * size_t(from.w) + size_t(x)) * 4], size_t(count) * 4);
  }
}

// Cuts all frames out of their sheet, and then scales each. Otherwise neighbours would mix at the edges.
static std::vector<Bitmap> cutFrames(const std::string& file, const std::vector<Rect>& frames, float pixels) {
  const Bitmap sheet = decode(file);
  std::vector<Bitmap> out;
  if (!sheet) return out;
  for (const Rect& frame : frames) {
    Bitmap one = blank(int(frame.w), int(frame.h));
    copyInto(one, sheet, -int(frame.x), -int(frame.y));
    out.push_back(resample(one, {0, 0, frame.w, frame.h}, std::max(1, int(std::lround(frame.w * pixels))),
                           std::max(1, int(std::lround(frame.h * pixels)))));
  }
  return out;
}

// Fades out both sides over this many pixels.
static void fadeSides(Bitmap& picture, int over) {
  over = std::min(over, picture.w / 2);
  for (int y = 0; y < picture.h; ++y)
    for (int x = 0; x < over; ++x) {
      const float part = (float(x) + .5f) / float(over), cover = part * part * (3 - 2 * part);
      for (const int column : {x, picture.w - 1 - x}) {
        uint8_t* const pixel = &picture.pixels[(size_t(y) * size_t(picture.w) + size_t(column)) * 4];
        for (int k = 0; k < 4; ++k) pixel[k] = uint8_t(float(pixel[k]) * cover + .5f);
      }
    }
}

// Cuts a part out of a picture, and scales it to a size in pixels. An empty `crop` means the whole picture. Beyond the picture's edge the
// result is transparent.
static Bitmap cutOut(const std::string& file, Rect crop, int wide, int high, bool crisp, int fading) {
  const Bitmap from = decode(file);
  if (crop.w == 0) crop = {0, 0, float(from.w), float(from.h)};
  const Rect inside = crop.meet({0, 0, float(from.w), float(from.h)});
  if (!from || inside.w < 1 || inside.h < 1) return {};
  const float x = float(wide) / crop.w, y = float(high) / crop.h;
  const int left = int(std::lround((inside.x - crop.x) * x)), right = int(std::lround((inside.right() - crop.x) * x));
  const int top = int(std::lround((inside.y - crop.y) * y)), bottom = int(std::lround((inside.bottom() - crop.y) * y));
  Bitmap small = resample(from, inside, std::max(1, right - left), std::max(1, bottom - top), crisp);
  fadeSides(small, fading);
  if (small.w == wide && small.h == high) return small;
  Bitmap out = blank(wide, high);
  copyInto(out, small, left, top);
  return out;
}

// --- cache

static constexpr size_t mostFilmBytes = 64 << 20;

// All frames of a figure in one size, ready for the atlas.
struct Film {
  std::vector<Bitmap> frames;
  std::future<std::vector<Bitmap>> coming;
  bool missing = false;
  size_t bytes = 0;
  uint64_t used = 0;
};

struct Pictures::Deep {
  struct Kept {
    Sprite sprite;
    int age = 0;
    double seen = 0;
  };
  std::unordered_map<uint64_t, Kept> sprites;
  double seen = 0, left = 0;  // seen: when any sprite was last shown; left: the same for the painter's previous age
  int age = 0;
  // Large pictures, by their keys in `sprites`: those that are still being read, and when each was last asked for.
  std::unordered_map<uint64_t, std::future<Bitmap>> coming;
  std::unordered_map<uint64_t, double> shown;
  std::unordered_map<uint64_t, float> cuts;  // the last scale in which a figure, building or effect was ready, in screen pixels per pixel
  struct Texture {
    Patch patch;
    int age = 0;
  };
  std::map<std::string, Texture, std::less<>> kit;
  std::unordered_map<uint64_t, Film> films;
  size_t filmBytes = 0;
  uint64_t clock = 0;
  Reader reader;

  void keep(Film& film, std::vector<Bitmap> frames);
  Sprite add(const Pictures& of, uint64_t key, std::string_view name, Vec2 size, Rect crop, float w, float h, float fading = 0);
  void forgetOld(Painter& painter);
};

// Keeps a film's frames. If all films together are too large, it forgets those that have added nothing to the atlas for longest. Their
// sprites there stay.
void Pictures::Deep::keep(Film& film, std::vector<Bitmap> frames) {
  film.frames = std::move(frames);
  film.missing = film.frames.empty();
  for (const Bitmap& frame : film.frames) film.bytes += frame.pixels.size();
  filmBytes += film.bytes;
  while (filmBytes > mostFilmBytes) {
    const auto oldest = std::min_element(films.begin(), films.end(), [](const auto& a, const auto& b) {
      const auto last = [](const Film& film) { return film.bytes ? film.used : ~uint64_t(0); };
      return last(a.second) < last(b.second);
    });
    if (&oldest->second == &film || !oldest->second.bytes) return;
    filmBytes -= oldest->second.bytes;
    films.erase(oldest);
  }
}

static uint64_t keyOf(const char* kind, std::string_view name, std::initializer_list<float> numbers) {
  uint64_t key = std::hash<std::string_view>()(name) ^ uint64_t(kind[0]) << 56;
  for (const float number : numbers) key = std::rotl(key * 0x9E3779B97F4A7C15u, 29) ^ std::bit_cast<uint32_t>(number);
  return key;
}

// Rounds to quarters of a unit. Layouts get 145.99997 in one place and 146.00003 in another, and both must find the same picture.
static float steady(float units) { return std::floor(units * 4 + .51f) / 4; }

// False only while a picture waits to be read, or is read, in the background.
static bool isReady(const auto& coming) {
  return !coming.valid() || coming.wait_for(std::chrono::seconds(0)) != std::future_status::timeout;
}

Pictures::Pictures(Painter& painter) : deep(new Deep), painter(painter) {}
Pictures::~Pictures() { delete deep; }

template <class Make> Sprite Pictures::kept(uint64_t key, Make make) {
  Deep::Kept& kept = deep->sprites[key];
  if (std::exchange(deep->age, painter.age) != painter.age) deep->left = deep->seen;
  if (kept.age != painter.age) {
    const Sprite made = make();
    if (deep->coming.contains(key)) return {};
    kept = {made, painter.age};
  }
  kept.seen = wallTime();
  if (kept.seen - std::exchange(deep->seen, kept.seen) > 60)  // nothing was shown (a minimised game): that time doesn't count
    for (auto& [any, last] : deep->shown) last = kept.seen;
  if (const auto large = deep->shown.find(key); large != deep->shown.end()) {
    large->second = kept.seen;
    deep->forgetOld(painter);
  }
  return kept.sprite;
}

// Frees the textures of large pictures that weren't shown for three minutes. Those that fit into the atlas stay there. If the largest are
// needed again, they are read in the background, like new ones, because reading them at once would stop the game.
void Pictures::Deep::forgetOld(Painter& painter) {
  std::erase_if(shown, [&](const auto& large) {
    if (seen - large.second < 180) return false;
    if (const auto late = coming.find(large.first); late != coming.end()) {
      if (!isReady(late->second)) return false;
      coming.erase(late);
    }
    Kept& kept = sprites[large.first];
    if (kept.sprite.page < firstLarge) return true;
    if (kept.age == painter.age) painter.forget(kept.sprite);
    kept.age = 0;
    if (kept.sprite.w * kept.sprite.h > 2'000'000) kept.sprite = {};
    return true;
  });
}

// Sizes are in units. Without graphics, the bitmap has only a size.
Bitmap Pictures::part(std::string_view name, Rect crop, float w, float h, bool crisp, float fading) const {
  const int wide = std::max(1, int(std::lround(w * painter.unit))), high = std::max(1, int(std::lround(h * painter.unit)));
  return painter.target == Painter::Target::none ? Bitmap{wide, high, {}}
                                                 : cutOut(bytesOf(name), crop, wide, high, crisp, int(std::lround(fading * painter.unit)));
}

// Adds a picture to the painter. A new large one is read in the background, and the sprite is empty until then. Pictures that were on the
// screen when all sprites became invalid are read immediately, so that they don't vanish. The same goes for pictures that had a texture of
// their own, because there are only a few.
Sprite Pictures::Deep::add(const Pictures& of, uint64_t key, std::string_view name, Vec2 size, Rect crop, float w, float h, float fading) {
  Painter& painter = of.painter;
  if (isLarge(size)) shown[key] = wallTime();
  const Kept& before = sprites[key];
  const bool stays = before.sprite && !coming.contains(key) && (before.seen > left - 1 || before.sprite.page >= firstLarge);
  if (!isLarge(size) || painter.target != Painter::Target::window || stays) return painter.add(of.part(name, crop, w, h, false, fading));
  const int wide = std::max(1, int(std::lround(w * painter.unit))), high = std::max(1, int(std::lround(h * painter.unit)));
  std::future<Bitmap>& next = coming[key];
  if (!next.valid())
    next = reader.begin([file = bytesOf(name), crop, wide, high, over = int(std::lround(fading * painter.unit))] {
      return cutOut(file, crop, wide, high, false, over);
    });
  if (!isReady(next)) return {};
  const Bitmap read = next.get();
  coming.erase(key);
  const bool fits = std::abs(read.w - wide) < 2 && std::abs(read.h - high) < 2;  // the window may have grown meanwhile
  return painter.add(fits ? read : of.part(name, crop, w, h, false, fading));
}

bool Pictures::has(std::string_view name) const { return pictureAbout(name); }

void Pictures::changed() {
  std::erase_if(deep->sprites, [](const auto& each) { return !each.second.sprite; });
  std::erase_if(deep->films, [](const auto& each) { return each.second.missing; });
  for (auto& [name, texture] : deep->kit)
    if (!texture.patch.sprite) texture.age = 0;
}

// --- pictures

Sprite Pictures::picture(std::string_view name, float w, float h) {
  const Json* json = pictureAbout(name);
  if (!json || w <= 0 || h <= 0) return {};
  if (const Json& frames = (*json)["frames"]; frames.size()) {
    const Rect first = rectOf(frames[0]);
    return frame(name, 0, std::min(steady(w) / first.w, steady(h) / first.h),
                 painter.target != Painter::Target::window || !isLarge(sizeOf(*json)))
        .sprite;
  }
  const uint64_t key = keyOf("picture", name, {steady(w), steady(h)});
  return kept(key, [&] {
    const Vec2 size = sizeOf(*json);
    const float fit = std::min(w / size.x, h / size.y);
    return deep->add(*this, key, name, size, {}, size.x * fit, size.y * fit);
  });
}

Sprite Pictures::bust(std::string_view name, float w, float h, float shown, float head, float fading) {
  const Json* json = pictureAbout(name);
  if (!json || w <= 0 || h <= 0 || shown <= 0) return {};
  const uint64_t key = keyOf("bust", name, {steady(w), steady(h), std::round(shown * 1024), head, fading});
  return kept(key, [&] {
    const Vec2 size = sizeOf(*json), focus = as<Vec2>((*json)["focus"], {.5f, .3f});
    const float scale = h / (size.y * shown), high = size.y * scale;
    float top = h * head - focus.y * high;
    if (top > 0) top = std::min(top, h * .06f);  // little room above the head, and no gap below
    top = std::max(top, h - high);
    const float left = w / 2 - focus.x * size.x * scale;
    return deep->add(*this, key, name, size, {-left / scale, -top / scale, w / scale, h / scale}, w, h, fading);
  });
}

Sprite Pictures::backdrop(std::string_view name, float w, float h, float top, float high) {
  const Json* json = pictureAbout(name);
  if (!json || w <= 0 || h <= 0) return {};
  const uint64_t key = keyOf("wide", name, {steady(w), steady(h), steady(top), steady(high)});
  return kept(key, [&] {
    const Vec2 size = sizeOf(*json);
    const bool soft = size.x < 200;  // a page's ground: a quarter of the resolution is enough
    const float fine = soft ? .25f / painter.unit : 1;
    if (const float wide = size.y * w / h; high == 0 && wide < size.x - .5f)  // in a narrower place, the picture loses its sides
      return deep->add(*this, key, name, size, {(size.x - wide) / 2, 0, wide, size.y}, w * fine, h * fine);
    const float whole = high > 0 ? high : size.y * w / size.x, k = size.y / whole;
    return deep->add(*this, key, name, size, {0, (soft ? (whole - h) / 2 : top) * k, size.x, h * k}, w * fine, h * fine);
  });
}

Pictures::Frame Pictures::whole(std::string_view name) {
  const Json* json = pictureAbout(name);
  if (!json) return {};
  const Vec2 own = sizeOf(*json), size = own * (1 / painter.unit);
  const uint64_t key = keyOf("own", name, {});
  return {kept(key, [&] { return deep->add(*this, key, name, own, {}, size.x, size.y); }), size, size * .5f};
}

Sprite Pictures::symbol(std::string_view name, float size) {
  std::string full;
  if (name.find('/') == std::string_view::npos) name = full.append("symbols/").append(name);
  const Json* json = pictureAbout(name);
  if (!json || size <= 0) return {};
  return kept(keyOf("symbol", name, {steady(size)}), [&] {
    const Bitmap picture = part(name, {}, size, size);
    std::vector<uint8_t> cover(size_t(picture.w) * size_t(picture.h));
    for (size_t i = 0; i * 4 < picture.pixels.size(); ++i) cover[i] = picture.pixels[i * 4 + 3];
    return painter.addMask(picture.w, picture.h, cover.data());
  });
}

const Patch& Pictures::kit(std::string_view name) {
  const auto found = deep->kit.find(name);
  Deep::Texture& texture = found != deep->kit.end() ? found->second : deep->kit[std::string(name)];
  if (texture.age == painter.age) return texture.patch;
  const std::string full = format("kit/{0}", name);
  const Json* json = pictureAbout(full);
  if (!json && !texture.age) logWarning(format("there is no texture {0}", full));
  texture.age = painter.age;
  if (!json) return texture.patch;
  Patch& patch = texture.patch = {};
  patch.size = sizeOf(*json);
  const Json &slice = (*json)["slice"], &out = (*json)["out"];
  patch.left = as<float>(slice[0]);
  patch.top = as<float>(slice[1]);
  patch.right = as<float>(slice[2]);
  patch.bottom = as<float>(slice[3]);
  patch.outLeft = as<float>(out[0]);
  patch.outTop = as<float>(out[1]);
  patch.outRight = as<float>(out[2]);

  patch.outBottom = as<float>(out[3]);
  patch.tile = as<bool>((*json)["tile"]);
  patch.sprite = painter.add(part(full, {}, patch.size.x, patch.size.y, true));
  return patch;
}

// --- figures

// While a frame is read in a new size, because a camera has moved or the window has grown, this returns the old size.
Pictures::Frame Pictures::frame(std::string_view name, int number, float scale) {
  const bool atOnce = painter.target != Painter::Target::window;
  Frame out = frame(name, number, scale, atOnce);
  float& cut = deep->cuts[keyOf("film", name, {})];
  if (out.sprite) cut = scale * painter.unit;
  else if (cut > 0 && cut != scale * painter.unit) out.sprite = frame(name, number, cut / painter.unit, atOnce).sprite;
  return out;
}

Pictures::Frame Pictures::frame(std::string_view name, int number, float scale, bool atOnce) {
  const Json* json = pictureAbout(name);
  if (!json || scale <= 0) return {};
  const std::vector<Json>& frames = (*json)["frames"].items();
  if (frames.empty()) {  // a picture without frames is placed by its middle
    const Vec2 size = sizeOf(*json) * scale;
    return {picture(name, size.x, size.y), size, size * .5f};
  }
  if (number < 0 || size_t(number) >= frames.size()) return {};
  const Json& entry = frames[size_t(number)];
  const Rect rect = rectOf(entry);
  Frame out{{}, Vec2{rect.w, rect.h} * scale, Vec2{as<float>(entry[4]), as<float>(entry[5])} * scale};
  const uint64_t key = keyOf("frame", name, {scale, float(number)});
  if (const auto kept = deep->sprites.find(key); kept != deep->sprites.end() && kept->second.age == painter.age) {
    out.sprite = kept->second.sprite;
    return out;
  }

  const float pixels = scale * painter.unit;
  if (painter.target == Painter::Target::none) {
    out.sprite = kept(key, [&] { return painter.add({std::max(1, int(rect.w * pixels)), std::max(1, int(rect.h * pixels)), {}}); });
    return out;
  }
  Film& film = deep->films[keyOf("film", name, {std::round(pixels * 4096)})];
  film.used = ++deep->clock;
  if (film.frames.empty() && !film.missing && !film.coming.valid()) {
    std::vector<Rect> rects;
    for (const Json& each : frames) rects.push_back(rectOf(each));
    const bool quick = atOnce || (rects.size() < 3 && !isLarge(sizeOf(*json)));
    const auto cut = [file = bytesOf(name), rects = std::move(rects), pixels] { return cutFrames(file, rects, pixels); };
    film.coming = quick ? std::async(std::launch::deferred, cut) : deep->reader.begin(cut);
  }
  if (film.coming.valid()) {
    if (!atOnce && !isReady(film.coming)) return out;
    deep->keep(film, film.coming.get());
  }
  if (size_t(number) >= film.frames.size()) return out;  // the sheet is missing, or has changed
  out.sprite = kept(key, [&] { return painter.add(film.frames[size_t(number)]); });
  return out;
}

bool Pictures::busy() const {
  return std::ranges::any_of(deep->films, [](const auto& film) { return !isReady(film.second.coming); }) ||
         std::ranges::any_of(deep->coming, [](const auto& picture) { return !isReady(picture.second); });
}

void Pictures::finish() {
  for (const auto& [key, film] : deep->films)
    if (film.coming.valid()) film.coming.wait();
  for (const auto& [key, picture] : deep->coming)
    if (picture.valid()) picture.wait();
}

int Pictures::frameAt(std::string_view name, std::string_view state, double seconds, bool* over) {
  if (over) *over = true;
  const Json* json = pictureAbout(name);
  if (!json) return 0;
  const Json& play = (*json)["play"];
  const Json* list = play.find(state);
  const bool painted = list || play.isNull();
  if (!list) list = &play["stand"];
  const size_t count = play.isNull() ? (*json)["frames"].size() : list->size();
  const float each = as<float>((*json)["ms"], 110);  // buildings and effects: all frames, each equally long
  const auto lasts = [&](size_t n) { return (play.isNull() ? each : as<float>((*list)[int(n)][1])) / 1000; };
  float all = 0;
  for (size_t n = 0; n < count; ++n) all += lasts(n);
  if (all <= 0) return 0;
  if (over) *over = !painted || seconds >= all;
  const bool again =
      play.isNull() || !painted || state == "stand" || state == "idle" || state == "move";  // all other states stop at their last frame
  float left = float(again ? std::fmod(seconds, all) : std::min(seconds, double(all)));
  size_t n = 0;
  while (n + 1 < count && left >= lasts(n)) left -= lasts(n++);
  return play.isNull() ? int(n) : as<int>((*list)[int(n)][0]);
}
