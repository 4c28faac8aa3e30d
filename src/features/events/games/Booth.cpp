/*
 * Paints the stall that surrounds a game: a section of the picture darkened towards night, then
 * the counter, the two posts and the awning, each layer covering the edges of the one before.
 * paint() fixes that order and clips these layers to the box, then lifts the clip for the border
 * and the children. The three helpers are const and share only the box and the public fields.
 */
#include "features/events/games/Booth.h"

#include "features/events/games/common.h"

namespace events {

DESCRIBE("Booth", Booth, Box, picture, cloth, counter);

constexpr Colour boothWood{0x7A5030}, boothShade{0x2A1A10}, boothLinen{0xE9DCBE};

// The picture keeps a width of at least 1.4 times the box height, is centred, and loses its
// overhang to the clip set in paint(). A box of 300 by 516 gives wide = 722.4; the painting is
// then 534.6 high, so above is limited to 18.6 instead of 158.9 and the section doesn't run past
// its lower end.
void Booth::paintGreen(Painter& to) const {
  const float wide = std::max(at.w, at.h * 1.4f);
  const float above = std::min(wide * .22f, wide * .74f - at.h);  // cut off at the top; the painting is .74 times as high as wide
  to.draw(pictures().backdrop(picture, wide, at.h, above), {at.middle().x - wide / 2, at.y, wide, at.h});
  const float dusk = at.h * .55f;
  // Both gradients have the same colour and alpha where they meet, so no seam shows at 55% of the
  // height.
  to.fill({at.x, at.y, at.w, dusk}, Colour(0x182C54, .86f), Colour(0x7A4A3A, .52f));
  to.fill({at.x, at.y + dusk, at.w, at.h - dusk}, Colour(0x7A4A3A, .52f), Colour(0x1E161E, .8f));
}

void Booth::paintCounter(Painter& to) const {
  if (counter <= 0) return;
  const Rect front{at.x, at.bottom() - counter + 10, at.w, counter - 10};
  // Boards share the width evenly: 300 gives 3 boards of 100, and a box narrower than 92 still
  // gets one.
  const int boards = std::max(1, int(at.w / 92));
  for (int i = 0; i < boards; ++i) {
    const Rect board{front.x + front.w * float(i) / float(boards), front.y, front.w / float(boards), front.h};
    to.fill(board, mix(boothWood, theme::night, i % 2 ? .5f : .44f), mix(boothWood, theme::night, i % 2 ? .72f : .68f));
    to.fill({board.x, board.y, 2, board.h}, Colour(theme::night, .55f));
  }
  to.fill({at.x, front.y, at.w, 12}, Colour(theme::night, .6f), Colour(theme::night, 0));
  to.fill({at.x, front.y - 12, at.w, 12}, mix(boothWood, boothLinen, .22f), boothWood);
  to.fill({at.x, front.y - 14, at.w, 2}, theme::night);
}

void Booth::paintAwning(Painter& to) const {
  const int stripes = std::max(3, int(at.w / 44) | 1);  // an odd number, so that both ends look the same
  // The round hems are centred on low, so they reach down to exactly awning below the top.
  const float wide = at.w / float(stripes), low = at.y + awning - wide / 2;
  to.fill({at.x, low, at.w, 56}, Colour(theme::night, .6f), Colour(theme::night, 0));
  // All dark rounds come before any cloth. In a single pass, each stripe's outline would lie over
  // its left neighbour.
  for (const bool edge : {true, false})
    for (int i = 0; i < stripes; ++i) {
      const Colour colour = i % 2 ? boothLinen : cloth, hem = edge ? Colour(theme::night) : mix(colour, theme::night, .12f);
      const float out = edge ? 2 : 0;
      const Rect stripe{at.x + wide * float(i), at.y, wide, low - at.y};
      to.draw(roundShape(48).in(to), Rect{stripe.x, low - wide / 2, wide, wide}.in(-out), hem, hem);
      if (!edge) to.fill(stripe, mix(colour, theme::night, .55f), hem);
    }
  to.fill({at.x, at.y, at.w, 7}, boothWood, boothShade);
  for (int i = 2; i < stripes; i += 4) paintLamp(to, {at.x + wide * float(i), low + wide * .3f}, true);
}

void Booth::paint(Painter& to) {
  const Painter::State before = to.now;
  to.clip(at);
  paintGreen(to);
  paintCounter(to);
  for (const float x : {at.x, at.right() - 14}) {
    to.fill({x - 2, at.y, 18, at.h}, theme::night);
    to.fill({x, at.y, 14, at.h}, boothWood, mix(boothWood, theme::night, .5f));
  }
  paintAwning(to);
  // The border is drawn 2 outside the box, so the clip has to be gone by then.
  to.now = before;
  paintKit(to, "cell-line", at.in(-2), theme::edge);
  paintChildren(to);
}

}  // namespace events
