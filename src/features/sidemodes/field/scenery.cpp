/*
 * Paints the side modes' scenery: earth to dig in, a vault with its door, a road and a cart. The
 * paint methods build the picture from a few fields, and layGround covers areas with tiles.
 * Movement comes from distances and times that onUpdate adds up, or from the loop's clock.
 * Whatever looks random comes from scatter, so it stays the same from frame to frame without being
 * stored. Code that clips or adds light saves the painter's state and puts it back afterwards.
 */
#include "features/sidemodes/field/scenery.h"

#include <cmath>

#include "engine/scene/loop.h"

namespace sidemodes {

// A random number from 0 to 1, always the same for the same a and b.
static float scatter(int a, int b) {
  // Unsigned arithmetic wraps around, so large products and negative inputs are well defined. The
  // upper 16 bits make the result: 0 gives 0 and 65535 gives 1.
  const uint32_t mixed = (uint32_t(a) * 73856093u ^ uint32_t(b) * 19349663u) * 2654435761u;
  return float(mixed >> 16) / 65535;
}

// Wraps into the range from 0 up to length, also for negative values, where fmod would keep the
// sign: -10 with length 480 gives 470. The length must not be 0.
static float within(float value, float length) { return value - std::floor(value / length) * length; }

// Fills a rectangle with a seamless tile. from: the point of the tile that is at the rectangle's upper left corner.
static void layGround(Painter& to, const char* name, Rect at, Vec2 from = {}, Colour top = {}, Colour bottom = {}) {
  constexpr float scale = .75f;  // units in a pixel
  const Json* about = pictureAbout(name);
  if (!about) return;
  const Vec2 size = as<Vec2>((*about)["size"]) * scale;
  const Sprite tile = pictures().picture(name, size.x, size.y);
  // The shade depends on the height within the whole rectangle, so the gradient doesn't start
  // again with each tile. The clamp covers tiles that stick out above or below.
  const auto shade = [&](float y) { return mix(top, bottom, std::clamp((y - at.y) / at.h, 0.f, 1.f)); };
  const Painter::State before = to.now;
  to.clip(at);
  // Starts up to one tile outside the rectangle, and the clip cuts off the rest. With from.y 100
  // and a tile 96 high, the first row starts 4 above the edge.
  for (float y = at.y - within(from.y, size.y); y < at.bottom(); y += size.y)
    for (float x = at.x - within(from.x, size.x); x < at.right(); x += size.x)
      to.draw(tile, {x, y, size.x, size.y}, shade(y), shade(y + size.y));
  to.now = before;
}

// --- earth

bool Diggings::isCovered(int column, int row) const {
  // Everything outside the grid counts as covered, so the pits at the border get their earth edges
  // too. The column needs its own check: in a grid of 5 columns, column 5 of row 0 would otherwise
  // read the first square of row 1.
  const size_t index = size_t(row * columns + column);
  return column < 0 || column >= columns || row < 0 || index >= squares.size() || squares[index].covered;
}

void Diggings::paint(Painter& to) {
  const int rows = int(squares.size()) / columns;
  const Vec2 side{at.w / columns, at.h / float(rows)};
  const Colour low = mix(earth, Colour(theme::night), .25f);
  layGround(to, "icon/field/gravel", at, {}, low, low);
  for (int i = 0; i < std::ssize(squares); ++i) {
    const int column = i % columns, row = i / columns;
    const Vec2 from{float(column) * side.x, float(row) * side.y};
    const Rect place{at.x + from.x, at.y + from.y, side.x, side.y};
    if (!isCovered(column, row)) {
      paintPit(to, place, column, row);
      continue;
    }
    const float broken = squares[size_t(i)].broken, lit = 1 - scatter(column, row) * .14f;
    // Each square gets a grey of its own between about .86 and 1, multiplied into the earth's
    // colour. The opacity falls as broken rises, so the pieces fade out while they fly.
    const Colour own = times(earth, Colour(uint32_t(lit * 255) * 0x010101u, 1 - broken));
    // The pit goes below the pieces, as it shows between them while they fly apart.
    if (broken > 0) paintPit(to, place, column, row);
    for (int piece = 0; piece < (broken > 0 ? 4 : 1); ++piece) {  // it breaks into four, which fly apart
      const Vec2 part{piece % 2 ? side.x / 2 : 0, piece / 2 ? side.y / 2 : 0}, size = broken > 0 ? side * .5f : side;
      // The square of broken acts as a fall. At broken .5 the pieces move 8 sideways; the upper
      // ones are 5 up and 7.5 down, so 2.5 down in all, and the lower ones 12.5 down.
      const Vec2 flown{(piece % 2 ? 1.f : -1.f) * broken * 16, (piece / 2 ? 1.f : -1.f) * broken * 10 + broken * broken * 30};
      // The tile's offset follows the square's place in the grid, so neighbours join without a
      // seam. It leaves out flown, so a piece takes its pattern along.
      layGround(to, "icon/field/earth", Rect{place.x + part.x + flown.x, place.y + part.y + flown.y, size.x, size.y}.in(1), from + part,
                own, own);
    }
    // The edges and gems belong to a whole square and would hang in the air over flying pieces.
    if (broken > 0) continue;
    to.fill({place.x + 1, place.y + 1, place.w - 2, 3}, Colour(theme::brassPale, .3f));
    to.fill({place.x + 1, place.y + 1, 3, place.h - 2}, Colour(theme::brassPale, .2f));
    to.fill({place.right() - 6, place.y + 1, 5, place.h - 2}, Colour(theme::night, .4f));
    to.fill({place.x + 1, place.bottom() - 10, place.w - 2, 9}, Colour(theme::night, .1f), Colour(theme::night, .55f));
    if (hasGems) paintGems(to, place, i);
  }
}

// Gems glint through the earth, whatever is below it.
void Diggings::paintGems(Painter& to, Rect square, int seed) const {
  constexpr uint32_t stones[] = {0xFF5A6E, 0x6FA8FF, 0x6FE08A, 0xC88BFF};
  const Painter::State before = to.now;
  to.now.add = true;
  for (int gem = 0; gem < 3; ++gem) {
    // The square's index is the seed, so the gems keep their places in every frame.
    const float x = square.x + 12 + scatter(seed, gem) * (square.w - 36), y = square.y + 10 + scatter(seed, gem + 9) * (square.h - 36);
    // Swings between .05 and .85. Speed and phase differ from gem to gem, so they don't glint in
    // step.
    const float lit = .45f + .4f * float(std::sin(loop.realTime * (1 + scatter(seed, gem + 5)) + scatter(gem, seed) * 6));
    // Steps of 3 through four colours never repeat within a square: seed 0 gives colours 0, 3 and
    // 2.
    const Colour colour(stones[size_t(seed + gem * 3) % std::size(stones)], lit);
    paintKit(to, "glow", {x - 10, y - 10, 34, 34}, colour);
    paintSymbol(to, "cut-diamond", {x, y, 14, 14}, colour, colour, false);
  }
  to.now = before;
}

// An open square. If the one above is still covered, the edge of its earth shows, with a shadow.
void Diggings::paintPit(Painter& to, Rect square, int column, int row) const {
  constexpr float face = 20, shade = 22;
  if (isCovered(column, row - 1)) {
    const Colour lit = mix(earth, Colour(theme::night), .45f), deep = mix(earth, Colour(theme::night), .75f);
    // Using the square's own x as the offset lines the pattern up with the faces to its left and
    // right.
    layGround(to, "icon/field/earth", {square.x, square.y, square.w, face}, {square.x, square.y * 3}, lit, deep);
    to.fill({square.x, square.y + face, square.w, shade}, Colour(theme::night, .6f), Colour(theme::night, 0));
  }
  if (isCovered(column - 1, row)) to.fill({square.x, square.y, 7, square.h}, Colour(theme::night, .42f));
  if (isCovered(column + 1, row)) to.fill({square.right() - 4, square.y, 4, square.h}, Colour(theme::night, .3f));
}

// --- a vault

static void paintBrazier(Painter& to, Vec2 foot) {
  constexpr const char* name = "icon/field/brazier";
  constexpr float size = .5f;
  const double time = loop.realTime;
  // Two sine waves of different speed keep the flame from pulsing evenly; the strength stays
  // between .39 and .61.
  const float flicker = .5f + .06f * float(std::sin(time * 11)) + .05f * float(std::sin(time * 17));
  const Painter::State before = to.now;
  to.now.add = true;
  paintKit(to, "glow", {foot.x - 190, foot.y - 250, 380, 380}, Colour(0xE08A3C, flicker));
  to.now = before;
  const Pictures::Frame frame = pictures().frame(name, pictures().frameAt(name, "stand", time), size);
  if (frame.sprite) to.draw(frame.sprite, {foot.x - frame.anchor.x, foot.y - frame.anchor.y, frame.size.x, frame.size.y});
}

void Masonry::paint(Painter& to) {
  const Rect wall = at.in(0, 0, 0, floor), ground = at.in(0, wall.h, 0, 0);
  layGround(to, "icon/field/masonry", wall, {}, mix(colour, Colour(theme::night), .6f), colour);
  layGround(to, "icon/field/flagstones", ground, {}, mix(colour, Colour(theme::night), .5f), mix(colour, Colour(theme::night), .1f));
  to.fill({ground.x, ground.y - 8, ground.w, 8}, Colour(theme::night, .75f));
  to.fill({ground.x, ground.y, ground.w, 26}, Colour(theme::night, .6f), Colour(theme::night, 0));
  const Painter::State before = to.now;
  // The glow starts 190 to the left of a brazier that stands 28 from the edge, so without the clip
  // it would spill 162 beyond the wall.
  to.clip(at);
  for (const float x : {28.f, at.w - 28}) paintBrazier(to, {at.x + x, ground.y + 30});
  to.now = before;
}

void Doorway::paint(Painter& to) {
  constexpr const char* looks[] = {"icon/field/vault-shut", "icon/field/vault-broken", "icon/field/vault-stairs"};
  const Painter::State before = to.now;
  to.now.add = true;
  if (state == stairs) paintKit(to, "glow", at.in(-60, -20, -60, -90), Colour(theme::brassLight, .35f));
  to.now = before;
  // state is the index into looks, so the order of the pictures must match its values.
  paintPicture(to, looks[state], at);
}

// --- a road

void Road::onUpdate() {
  if (moving) travelled += float(loop.delta) * 140;
}

void Road::paint(Painter& to) {
  constexpr const char* growth[] = {"icon/field/pine", "icon/field/rocks", "icon/field/oak", "icon/field/cairn", "icon/field/signpost"};
  const Rect track = at.in(0, at.h * horizon, 0, 0);
  const Painter::State before = to.now;
  to.clip(at);
  paintPicture(to, landscape, {at.x, at.y, at.w, at.h * horizon});
  layGround(to, "icon/field/road", track, {travelled, 0}, Colour(0xF4F4F4), Colour(0xA8A8A8));
  to.fill({track.x, track.y, track.w, 10}, Colour(theme::night, .3f), Colour(theme::night, 0));
  // The round trip is 240 longer than the view. x runs from -140 to at.w + 100, and nothing is
  // wider than 140, so things jump from one end to the other out of sight.
  const float round = at.w + 240, apart = round / float(std::size(growth));
  for (int i = 0; i < std::ssize(growth); ++i) {
    // The random shift is at most .6 of the spacing, so the things keep their order along the
    // road.
    const float size = 90 + 50 * scatter(i, 4), x = within((float(i) + scatter(i, 1) * .6f) * apart - travelled, round) - 140;
    paintPicture(to, growth[i], {at.x + x, track.y + 20 - size, size, size});
  }
  to.now = before;
}

// --- a cart

void Cart::onUpdate() {
  if (walking) walked += loop.delta;
}

void Cart::paint(Painter& to) {
  constexpr float wide = 172, high = 86;  // all sizes below are in pixels of the painted pictures
  // The smaller ratio keeps the proportions: a box of 344 by 200 gives 2, so the cart is 344 by
  // 172, centred and standing on the bottom edge.
  const float dot = std::min(at.w / wide, at.h / high), jolt = float(std::sin(walked * 9)) * .7f,
              step = float(std::abs(std::sin(walked * 6))) * 2;
  const auto part = [&](float x, float y, float w, float h) {
    // Mirrors the place of a part when flip is set: the horse at 106 with width 66 moves to 172 -
    // 106 - 66 = 0. The pictures are flipped separately.
    return Rect{at.middle().x + ((flip ? wide - x - w : x) - wide / 2) * dot, at.bottom() - (high - y) * dot, w * dot, h * dot};
  };
  to.draw(pictures().kit("shade").sprite, part(2, 78, 168, 12));
  paintPicture(to, "icon/field/horse", part(106, 16 - step, 66, 66), {.tint = {}, .flip = flip});
  paintPicture(to, "icon/field/cart" + text(std::clamp(quality, 1, 5)), part(0, jolt, 122, 78), {.tint = {}, .flip = flip});
  const Sprite wheel = pictures().picture("icon/field/cart-wheel", 43 * dot, 43 * dot);
  // The wheels come after the body, so they lie over it, and they leave out the jolt to stay on
  // the ground. They turn the other way when the cart is flipped.
  for (const float x : {8.f, 62.f})
    if (wheel) to.draw(wheel, part(x, 42, 43, 43), {}, {}, flip ? -walked * 3 : walked * 3);
}

}  // namespace sidemodes
