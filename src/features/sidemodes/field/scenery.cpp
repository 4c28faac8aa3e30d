#include "features/sidemodes/field/scenery.h"

#include <cmath>

#include "engine/scene/loop.h"

namespace sidemodes {

// From 0 to 1, and the same for the same numbers.
static float scatter(int a, int b) {
  const uint32_t mixed = (uint32_t(a) * 73856093u ^ uint32_t(b) * 19349663u) * 2654435761u;
  return float(mixed >> 16) / 65535;
}

static Colour darker(Colour colour, float by) { return mix(colour, Colour(theme::night), by); }

void Soil::paint(Painter& to) {
  to.fill(at, darker(colour, .86f), darker(colour, .74f));
  if (!covered) return;
  const Rect clod = at.in(2 + broken * at.h * .45f);
  const Colour own = darker(colour, scatter(seed, 0) * .22f);
  to.fill(clod, own, darker(own, .25f));
  to.fill({clod.x, clod.y, clod.w, 4}, Colour(theme::brassPale, .22f));
  to.fill({clod.x, clod.bottom() - 7, clod.w, 7}, Colour(theme::night, .35f));
  for (int i = 1; i <= 7; ++i) {
    const float side = 4 + 6 * scatter(seed, i + 20);
    const Rect pebble{clod.x + (clod.w - 20) * scatter(seed, i) + 4, clod.y + (clod.h - 26) * scatter(seed, i + 10) + 6, side * 1.4f, side};
    const Colour shade = i % 2 ? Colour(theme::night, .24f) : Colour(theme::brassPale, .16f);
    to.draw(to.white, pebble, shade, shade, scatter(seed, i + 30));
  }
  if (seed % 3 == 0 && broken == 0) paintPicture(to, "icon/field/rubble", clod.in(14), {.tint = Colour(0xFFFFFF, .55f)});
}

void Masonry::paint(Painter& to) {
  constexpr float wide = 96, high = 44;
  const Rect wall = at.in(0, 0, 0, at.h * floor);
  to.fill(at, darker(colour, .8f));
  for (int row = 0; float(row) * high < wall.h; ++row)
    for (int column = 0; float(column - 1) * wide < wall.w; ++column) {
      const Rect stone{wall.x + (float(column) - float(row % 2) / 2) * wide, wall.y + float(row) * high, wide - 4, high - 4};
      const Colour own = darker(colour, .15f + scatter(row, column) * .3f);
      to.fill(stone.meet(wall), own, darker(own, .2f));
    }
  to.fill(wall, Colour(theme::night, .6f), Colour(theme::night, 0));
  to.fill(at.in(0, wall.h, 0, 0), darker(colour, .7f), darker(colour, .35f));
}

static void paintPlanks(Painter& to, Rect door) {
  constexpr int planks = 5;
  const float wide = door.w / planks;
  for (int i = 0; i < planks; ++i) {
    const Colour wood = darker(0x8A5A2E, scatter(i, 3) * .25f);
    to.fill({door.x + float(i) * wide + 1, door.y, wide - 2, door.h}, wood, darker(wood, .4f));
  }
  for (const float height : {.2f, .76f}) to.fill({door.x, door.y + door.h * height, door.w, 14}, Colour(0x56616A), Colour(0x232B31));
  paintSymbol(to, "door-ring-handle", {door.middle().x - 28, door.middle().y - 28, 56, 56});
}

static void paintStairs(Painter& to, Rect opening) {
  to.fill(opening, Colour(theme::brassLight, .85f), Colour(theme::brass, .1f));
  for (int step = 0; step < 6; ++step) {
    const float in = float(step) * 8;
    const Rect stone{opening.x + in, opening.bottom() - 22 * float(step + 1), opening.w - 2 * in, 22};
    to.fill(stone, darker(0xC9B68C, .5f - float(step) * .08f), darker(0x7A6240, .55f - float(step) * .08f));
  }
}

void Doorway::paint(Painter& to) {
  const Rect opening = at.in(16, 26, 16, 0);
  to.fill(at, Colour(0x8792A0), Colour(0x4B5560));
  for (float y = at.y + 26; y < at.bottom(); y += 46) to.fill({at.x, y, at.w, 3}, Colour(theme::night, .5f));
  to.fill({at.middle().x - 18, at.y - 8, 36, 34}, Colour(0xA9B3BE), Colour(0x6B7682));
  to.fill(opening, Colour(theme::night), Colour(theme::panel));
  if (state == shut) paintPlanks(to, opening.in(2, 2, 2, 0));
  if (state == stairs) paintStairs(to, opening);
  if (state == broken) paintPicture(to, "icon/field/rubble", {opening.x, opening.bottom() - 90, opening.w, 110});
}

void Road::onUpdate() {
  if (moving) travelled += float(loop.delta) * 140;
}

void Road::paint(Painter& to) {
  const Rect track = at.in(0, at.h * horizon, 0, 0);
  paintPicture(to, landscape, {at.x, at.y, at.w, at.h * horizon});
  to.fill(track, Colour(0xA88A58), Colour(0x6B5232));
  to.fill({track.x, track.y, track.w, 14}, Colour(0x5E7436), Colour(0x5E7436, 0));
  for (float y = track.y + 60; y < track.bottom(); y += 100) to.fill({track.x, y, track.w, 6}, Colour(0x4A3820, .25f));
  for (int i = 0; i < 60; ++i) {
    const float x = track.w - std::fmod(scatter(i, 1) * track.w + travelled, track.w);
    const Rect stone{track.x + x, track.y + 16 + scatter(i, 2) * (track.h - 24), 8 + scatter(i, 3) * 18, 4};
    to.fill(stone.meet(track), i % 2 ? Colour(theme::night, .2f) : Colour(theme::brassPale, .2f));
  }
}

void Cart::onUpdate() {
  if (walking) walked += float(loop.delta);
}

void Cart::paint(Painter& to) {
  constexpr const char* loads[] = {"items/barrel", "items/box", "items/chest-plain-closed", "items/chest", "items/chest-open"};
  const float unit = std::min(at.h, at.w / 2), jolt = std::sin(walked * 9) * .012f;
  const auto part = [&](float x, float y, float w, float h) {  // in heights, from the tail
    return Rect{at.middle().x + (flip ? 1 - x - w : x - 1) * unit, at.bottom() - (1 - y) * unit, w * unit, h * unit};
  };
  const Colour wood{0x8A5A2E};
  to.fill(part(.1f, .96f, 1.8f, .04f), Colour(theme::night, .25f));
  paintPicture(to, "icon/field/horse", part(1.08f, .1f - jolt, .92f, .9f), {.tint = {}, .flip = flip});
  to.fill(part(1, .6f, .5f, .03f), darker(wood, .4f));
  paintPicture(to, "items/barrel", part(.08f, .16f + jolt, .36f, .4f));
  paintPicture(to, loads[std::clamp(quality, 1, 5) - 1], part(.42f, .06f + jolt, .58f, .5f));
  for (const float y : {.48f, .57f, .66f}) to.fill(part(.04f, y + jolt, 1.02f, .085f), wood, darker(wood, .4f));
  to.fill(part(.04f, .48f + jolt, 1.02f, .035f), theme::lineOf(theme::Quality(std::clamp(quality, 1, 5))));
  const Sprite wheel = pictures().picture("kit/wagon-own-wheel", unit * .38f, unit * .38f);
  for (const float x : {.08f, .64f})
    if (wheel) to.draw(wheel, part(x, .61f, .38f, .38f), {}, {}, flip ? -walked * 3 : walked * 3);
}

}  // namespace sidemodes
