/*
 * Paints a stone plinth from plain fills, and the guild's statue by laying tinted copies of one
 * guardian picture over each other. SetRole just stores the grade, the share built and the carved
 * words, and paint derives everything else from them. Words that aren't empty bring the plinth, a
 * glow and a dark edge with them. Both boxes share paintPlinth and paint their children last, so
 * these lie on top.
 */
#include "features/guild/stone.h"

#include <algorithm>

#include "engine/draw/display.h"
#include "engine/interface/shapes.h"

namespace guild {

DESCRIBE("Plinth", Plinth, Box);
DESCRIBE("zelq.ui.guild.GuildStatueRole", GuildStatueRole, Box, quality, built, words);

static void paintPlinth(Painter& to, Rect at) {
  constexpr uint32_t light = 0xA9A297, dark = 0x5B554D;
  // The rim is a fifth of the height but at most 18: a block 50 high gets 10.
  const float rim = std::min(18.f, at.h * .2f);
  to.draw(pictures().kit("shade").sprite, {at.x - at.w * .1f, at.bottom() - 22, at.w * 1.2f, 40});
  const auto block = [&](Rect stone) {
    to.fill(stone.in(-2), theme::night);
    to.fill(stone, light, dark);
    to.fill({stone.x, stone.y, stone.w, 3}, Colour(0xFFFFFF, .35f));
  };
  block(at.in(at.w * .05f, rim, at.w * .05f, rim));
  block({at.x + at.w * .02f, at.y, at.w * .96f, rim});
  block({at.x, at.bottom() - rim, at.w, rim});
}

void Plinth::paint(Painter& to) {
  paintPlinth(to, at);
  paintChildren(to);
}

void GuildStatueRole::SetRole(int of, float part, std::string carved) {
  quality = of;
  built = part;
  words = std::move(carved);
}

void GuildStatueRole::paint(Painter& to) {
  struct Stuff {
    uint32_t colour;
    float cover;
  };
  static constexpr Stuff stuffs[] = {{0x9C5F3E, .42f}, {0xD8AE6C, .4f}, {0xFFFFFF, .34f}, {0xB4682A, .45f}, {0xFFC23C, .48f}};
  const Stuff& stuff = stuffs[std::clamp(quality, 1, 5) - 1];
  // The plinth takes a fifth of the height: in a box of 200 by 200 it gets 40, and the statue is a
  // square of 160.
  const float below = words.empty() ? 0 : at.h * .2f, side = std::min(at.w, at.h - below);
  const Rect place{at.middle().x - side / 2, at.bottom() - below - side, side, side};
  constexpr std::string_view picture = "icon/guildstatue/guardian";
  const Sprite guardian = pictures().picture(picture, side, side);
  const Painter::State before = to.now;
  if (below) paintGlow(to, place.middle(), side * .75f, Colour(stuff.colour, .4f));
  to.now.grey = true;
  if (built < 1) to.draw(guardian, place, Colour(0xE0ECF4, .34f));
  // The statue fills from its foot. With .4 built and a side of 160, the upper 96 are cut off, so
  // the layers below cover the lower 64, and the faint picture drawn before the clip remains
  // above.
  const float top = side * (1 - std::clamp(built, 0.f, 1.f));
  to.clip(place.in(0, top, 0, 0));
  if (below) to.draw(guardian, place.in(-3, -2, -3, -4), Colour(theme::night, .7f));
  to.draw(guardian, place, 0xC8C8C8);
  to.now.grey = before.grey;
  to.now.light = stuff.colour;
  to.draw(guardian, place, Colour(0x000000, stuff.cover));
  to.now.light = before.light;
  to.now.grey = to.now.add = true;  // a polished shine
  to.draw(guardian, place, Colour(0xFFFFFF, .42f));
  to.now = before;
  if (below) {
    const Rect plinth{at.middle().x - side * .52f, at.bottom() - below, side * 1.04f, below};
    paintPlinth(to, plinth);
    const Look carved = theme::title(26, 32, 0x2B2520, 0xC9C2B6);
    const Rect plate = plinth.in(24, 14, 24, 14);
    // Players choose the guild's name, so markup in it is shown as text.
    display->texts.draw(display->texts.fit(words, carved, plate.w, 1, true), plate, .5f, .5f);
  }
  paintChildren(to);
}

}  // namespace guild
