/*
 * Draws a coat of arms by number, with more decoration the higher the effect in its table. set and
 * appear store the number in skin, which paint reads. Parts are painted from back to front, and
 * nearly all sizes are shares of the shorter side, so the emblem scales with its box.
 */
#include "features/arenas/shared/Emblem.h"

#include <cmath>

#include "engine/motion/tween.h"
#include "engine/scene/loop.h"

namespace arenas {

DESCRIBE("Emblem", Emblem, Box, skin);

namespace {
struct Arms {
  uint32_t colour;
  const char* sign;
  int effect;
};
// Number 1 is entry 0, hence the - 1 wherever the table is read.
constexpr Arms armsOfSkins[Emblem::highest] = {{0x4B5A64, "wood-axe", 0},       {0x7A5A3A, "spears", 1},    {0x56804A, "boar", 1},
                                               {0x3F8079, "wolf-head", 2},      {0x3D6F9E, "bear-head", 3}, {0x4A54A8, "eagle-emblem", 3},
                                               {0x79589A, "griffin-symbol", 4}, {0xB67932, "lion", 4},      {0xB23A30, "dragon-head", 4}};

Rect squareAround(Vec2 middle, float side) { return {middle.x - side / 2, middle.y - side / 2, side, side}; }
}  // namespace

int Emblem::effectOf(int number) { return number >= 1 && number <= highest ? armsOfSkins[number - 1].effect : 0; }

void Emblem::appear(int number) {
  const int before = skin;
  set(number);
  // Compared after set, which turns a number out of range into 1: from 1 to 12 nothing moves.
  if (skin == before) return;
  object().local.scale = {.4f, .4f, 1};
  ::scale(&object(), {1, 1, 1}, .4, {.ease = EaseType::easeOutBack});
}

void Emblem::paint(Painter& to) {
  if (!skin) return;
  const Arms& arms = armsOfSkins[skin - 1];
  const float side = std::min(at.w, at.h);
  const bool large = side > 160;
  const Vec2 middle = at.middle();
  if (large) {
    // Wrapped to stay below a full turn: a realTime of 100 gives 400, thus 40.
    turn = float(std::fmod(loop.realTime * 4, 360));
    Beams::paint(to);
  }
  if (arms.effect >= 1) paintSymbol(to, "crossed-swords", squareAround(middle, side * .84f), 0xDDE4E8, 0x7C8A91);
  if (arms.effect >= 2) {
    const bool golden = arms.effect >= 3;
    paintSymbol(to, "laurels", squareAround(middle + Vec2{0, side * .05f}, side * .92f), golden ? theme::brassLight : 0xB5D69A,
                golden ? 0xB67932 : 0x56804A);
  }
  // The shield shrinks to leave room for decorations or beams. Plain, on a side of 100, it is 80
  // high and about 73 wide.
  const float high = side * (arms.effect || large ? .62f : .8f), wide = high * 88 / 96;
  const Rect plate{middle.x - wide / 2, middle.y - high * .48f, wide, high};
  to.draw(pictures().kit("shield").sprite, plate, arms.colour);
  paintSymbol(to, arms.sign, squareAround(middle - Vec2{0, high * .04f}, high * .54f));
  to.draw(pictures().kit("shield-rim").sprite, plate);
  if (arms.effect >= 4) paintSymbol(to, "crown", squareAround({middle.x, plate.y - side * .07f}, side * .26f));
}

}  // namespace arenas
