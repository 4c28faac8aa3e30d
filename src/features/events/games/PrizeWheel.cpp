/*
 * Paints a prize wheel from back to front: glow, rim, turning board, pointers and hub. set creates
 * the prize cells, and place arranges them around the middle by the current turn. onLate derives
 * the speed from the change of turn, and painting uses it to blur the board, fade the prizes and
 * put out the lights.
 */
#include "features/events/games/PrizeWheel.h"

#include <map>
#include <numbers>

#include "engine/scene/loop.h"
#include "features/events/games/common.h"

namespace events {

DESCRIBE("PrizeWheel", PrizeWheel, Box, hasHand, hasPeg, hub);

constexpr float wheelDegree = std::numbers::pi_v<float> / 180;
constexpr float boardReach = .88f, lampReach = .935f;

// In radians: 22.5 degrees for 8 fields. The minimum of two avoids a division by zero and keeps
// the half at 90 degrees or less.
static float halfOfWedge(int fields) { return 180 * wheelDegree / float(std::max(2, fields)); }

// Returns how far a point is outside the topmost field, which has a narrow gap at its sides.
static float fromWedge(Vec2 point, int fields) {
  // The field lies around the upward axis, where y is negative. The absolute x lets one edge serve
  // for both sides, and the greater of the distances from rim and edge counts, so a point inside
  // must be within both.
  const float half = halfOfWedge(fields);
  return std::max(point.length() - .995f, std::abs(point.x) * std::cos(half) + point.y * std::sin(half) + .006f);
}

// A triangle with its tip at y = -.98, which widens downwards to about .2 on each side, where it
// is cut off at y = .2.
static float fromNeedle(Vec2 point, int) { return std::max(std::abs(point.x) - (point.y + .98f) * .17f, point.y - .2f); }

static DrawnShape wheelNeedle{256, fromNeedle};

// Makes a shape once for each number of fields. Entries of a std::map don't move, so the returned
// reference stays valid when others are added.
static DrawnShape& wedgeOf(int fields) {
  static std::map<int, DrawnShape> wedges;
  return wedges.try_emplace(fields, 440, fromWedge, fields).first->second;
}

void PrizeWheel::set(const std::string& awards) {
  const std::vector<Ref<CommonCell>> cells = showAwards(&object(), awards);
  // Fields that remain keep their lit and bet flags.
  fields.resize(cells.size());
  for (size_t i = 0; i < cells.size(); ++i) {
    fields[i].cell = cells[i];
    cells[i]->SetBoarder(false);
    cells[i]->object().get<Cell>()->side = cells.size() > 8 ? 76 : 96;
  }
}

void PrizeWheel::lightOnly(int index) {
  for (int i = 0; i < std::ssize(fields); ++i) fields[size_t(i)].lit = i == index;
}

void PrizeWheel::onLate() {
  // The remainder takes the short way round: from 350 to 10 degrees is 20, not -340. lateTurn is
  // updated in the same step.
  const float by = std::remainder(turn - std::exchange(lateTurn, turn), 360.f);
  // Without elapsed time the last speed stays, as a division by zero would spoil it.
  if (loop.delta > 0) speed = by / loop.delta;
}

// y grows downwards, so the negative cosine puts angle 0 at the top and 90 at the right.
Vec2 PrizeWheel::pointAt(float angle, float reach) const {
  return at.middle() + Vec2{std::sin(angle * wheelDegree), -std::cos(angle * wheelDegree)} * (radius() * reach);
}

Rect PrizeWheel::round(float reach) const {
  const float r = radius() * reach;
  return {at.middle().x - r, at.middle().y - r, 2 * r, 2 * r};
}

void PrizeWheel::place(Rect rect) {
  // Must come first: the sizes and points below are computed from at.
  Box::place(rect);
  for (size_t i = 0; i < fields.size(); ++i) {
    Box& cell = *fields[i].cell->object().box;
    const Vec2 size = cell.size(at.w), middle = pointAt(angleOf(float(i)), fields.size() > 8 ? .69f : .64f);
    cell.place({middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y});
  }
}

void PrizeWheel::paintField(Painter& to, int index) const {
  const Field& field = fields[size_t(index)];
  const Colour own = field.bet ? Colour(0xE0503C) : theme::lineOf(field.cell->object().get<Cell>()->quality);
  // Neighbours get different shades by odd and even index, except for red bet fields.
  Colour outer = mix(own, theme::night, field.bet ? .1f : index % 2 ? .56f : .44f), inner = mix(own, theme::night, .95f);
  if (shines(field)) {
    outer = mix(outer, theme::brassLight, field.bet ? .25f : .85f);
    inner = mix(inner, theme::brass, .5f);
  }
  // Draws only the middle of the upper half of the shape's square: the rest is empty, and a fast board is painted many times a frame.
  const Sprite& whole = wedgeOf(int(fields.size())).in(to);
  // Half the wedge's width as a fraction of its radius, .38 for 8 fields. It cuts the sprite and
  // scales the target alike, so the picture isn't distorted.
  const float angle = angleOf(float(index)), wide = std::sin(halfOfWedge(int(fields.size())));
  const Vec2 middle = at.middle(), up = pointAt(angle, boardReach) - middle, aside = pointAt(angle + 90, boardReach * wide) - middle;
  to.corners({whole.page, whole.x + whole.w * (1 - wide) / 2, whole.y, whole.w * wide, whole.h / 2},
             {middle + up - aside, middle + up + aside, middle - aside, middle + aside}, outer, mix(outer, inner, .5f));
}

void PrizeWheel::paintLamps(Painter& to) const {
  const int each = fields.size() > 8 ? 2 : 3;
  for (int lamp = 0; lamp < each * std::ssize(fields); ++lamp) {
    // Spreads a field's lamps evenly about its middle: three lie at -1/3, 0 and 1/3 of a field,
    // two at -1/4 and 1/4.
    const Vec2 middle = pointAt(angleOf((float(lamp) + .5f) / float(each) - .5f), lampReach);
    paintLamp(to, middle, shines(fields[size_t(lamp / each)]));
  }
}

void PrizeWheel::paintPointers(Painter& to) const {
  const auto needle = [&](Rect place, float angle) {
    to.draw(wheelNeedle.in(to), place.in(-7), theme::night, theme::night, angle * wheelDegree);
    to.draw(wheelNeedle.in(to), place, theme::brassPale, 0xA8742A, angle * wheelDegree);
  };
  if (hasHand) needle(round(.5f), hand);
  // The needle's tip is at its top, so half a turn makes the peg point down into the wheel.
  if (hasPeg) needle({at.middle().x - 48, round(1).y - 34, 96, 96}, 180);
}

// Paints the board with motion blur, in all its positions of the last fifteenth of a second. The faster it turns, the paler the prizes.
void PrizeWheel::paintBoard(Painter& to) {
  const Painter::State before = to.now;
  const auto cover = [&](float part) { to.now.tint.a = uint8_t(float(before.tint.a) * part); };
  const float now = turn, way = std::clamp(speed / 15, -90.f, 90.f);
  // One position for each 4 degrees of blur: at 300 degrees a second, way is 20 and places is 6.
  const int places = 1 + int(std::abs(way) / 4);
  for (int i = 1; i <= places; ++i) {
    // The last pass sets turn to exactly now, so it needs no restoring and the prizes below belong
    // to the current position.
    turn = now - way * float(places - i) / float(places);
    // With three positions the strengths are 1, 1/2 and 1/3, which leaves a third of each visible.
    cover(1 / float(i));  // covers the earlier positions just enough to make all equally strong
    for (int field = 0; field < std::ssize(fields); ++field) paintField(to, field);
    cover(1 / float(places));
    paintLamps(to);
  }
  // The prizes vanish at a way of 30 degrees, which is 450 degrees a second.
  cover(std::max(0.f, 1 - std::abs(way) / 30));
  paintChildren(to);
  to.now = before;
}

void PrizeWheel::paint(Painter& to) {
  const auto disc = [&](Rect place, Colour top, Colour bottom) { to.draw(roundShape(500).in(to), place, top, bottom); };
  paintGlow(to, at.middle(), radius() * 1.5f, Colour(0xEE9030, .2f));
  disc(round(1), theme::night, theme::night);
  disc(round(1).in(3), theme::brassLight, 0x8A6428);
  disc(round(1).in(7), 0xA5332B, 0x501514);
  disc(round(boardReach).in(-3), 0x8A6428, theme::brass);
  paintBoard(to);
  paintPointers(to);
  // The hub comes after the pointers to cover the hand's inner end.
  disc(round(hub).in(-3), theme::night, theme::night);
  disc(round(hub), theme::brassLight, 0x8A6428);
  disc(round(hub).in(5), theme::row, theme::night);
}

}  // namespace events
