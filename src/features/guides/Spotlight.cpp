/*
 * Draws a pointer to one place on the screen and can keep touches away from the rest. show()
 * stores an Aim and lays four child boxes around its window as walls, and paint() draws from the
 * stored Aim. Both take their strips from around(), so shade and blocked area match. A touch on a
 * wall only notes the time, which paint() turns into a closing circle. windowOn() finds the window
 * for a scene object.
 */
#include "features/guides/Spotlight.h"

#include <cmath>
#include <numbers>

#include "engine/interface/blocks.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"

namespace guides {

DESCRIBE("Spotlight", Spotlight, Box);

static float beat(double period) { return float(std::fmod(loop.realTime, period) / period); }
// Goes 0, 1, 0 in one period. The cosine ends where it began, so nothing jumps when beat() wraps.
static float swing(double period) { return .5f - .5f * std::cos(beat(period) * 2 * std::numbers::pi_v<float>); }
static Rect squareAround(Vec2 middle, float side) { return {middle.x - side / 2, middle.y - side / 2, side, side}; }

void Spotlight::onCreate() {
  for (Ref<Box>& wall : walls) {
    wall = hang(put<Box>(*this, "wall"), hangAt(0, 0));
    wall->object().add<TouchEvents>()->onDown.add(this, [this] { missedAt = loop.realTime; });
  }
}

// The four strips meet without overlapping, or the shade would be darker twice over. On a 1000 by
// 600 screen, a window at (100, 200) of 300 by 50 leaves 1000x200 above, 1000x350 below, 100x50
// left and 600x50 right. Without a window the second strip is the whole screen.
std::array<Rect, 4> Spotlight::around() const {
  const Vec2 all = display->painter.screen;
  const Rect gap = now.window ? now.window->meet({0, 0, all.x, all.y}) : Rect{};
  return {{{0, 0, all.x, gap.y},
           {0, gap.bottom(), all.x, all.y - gap.bottom()},
           {0, gap.y, gap.x, gap.h},
           {gap.right(), gap.y, all.x - gap.right(), gap.h}}};
}

// If `holds` is set, blocks touches outside the window, except during a drag, which may end anywhere.
void Spotlight::show(const Aim& to) {
  now = to;
  const bool holds = now.holds && !(now.dragTo && screen.touching());
  const std::array<Rect, 4> places = around();
  for (size_t i = 0; i < walls.size(); ++i) {
    ::show(walls[i], holds && places[i].w > 0 && places[i].h > 0);
    if (holds) hang(walls[i], hangAt(0, 0, places[i].x, places[i].y), places[i].w, places[i].h);
  }
}

std::optional<Rect> Spotlight::windowOn(const Ref<SceneObject>& target) {
  if (!target || !target->box) return std::nullopt;
  const Rect seen = seenAt(*target->box);
  // Lowered for this one query, so that the layer covering the screen isn't itself the box found.
  blocksTouches = false;
  const Ref<Box> top = screen.hit(seen.middle());
  blocksTouches = true;
  if (!top || !(top->object().below(*target) || target->below(top->object()))) return std::nullopt;
  return seen.in(-4);
}

void Spotlight::paint(Painter& to) {
  if (now.shades)
    for (const Rect& part : around()) to.fill(part, Colour(0x070B0E, .45f));
  if (!now.window) return;
  const Colour light = Colour(0xF6DA94).at(.6f + .4f * swing(1.2));
  const float size = std::max(now.window->w, now.window->h);
  if (now.ring && now.shape == EmptyType::Circle && !now.shades)
    paintSymbol(to, "circle", squareAround(now.window->middle(), size * 1.3f), light, light, false);
  else if (now.ring) paintKit(to, "sel", *now.window, Colour().at(.6f + .4f * swing(1.2)));
  // The circle shrinks from four times the window's size to once within a second.
  if (const float since = float(loop.realTime - missedAt); since < 1)
    paintSymbol(to, "circle", squareAround(now.window->middle(), size * (4 - 3 * since)), light, light, false);
  // `part` passes 1 after .8 seconds, so the circle runs at the start of each five-second beat and
  // then rests.
  if (const float part = beat(5) * 5 / .8f; now.pulses && part < 1)
    paintSymbol(to, "circle", squareAround(now.window->middle(), size * (3 - 2 * part)), light, light, false);
  if (now.dragTo) paintWay(to);
  if (now.hand) paintHand(to);
}

void Spotlight::paintWay(Painter& to) const {
  const Vec2 from = now.window->middle(), way = *now.dragTo - from;
  const float turn = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> - 90;
  // With the goal 300 away, arrows stand at 90, 138, 186 and 234. Below 130 there are none, so a
  // zero length is not divided by.
  for (float gone = 90; gone < way.length() - 40; gone += 48)
    paintSymbol(to, "plain-arrow", squareAround(from + way * (gone / way.length()), 28), theme::brassPale, theme::brass, true, turn);
}

// The hand points from below, or from above near the bottom of the screen.
void Spotlight::paintHand(Painter& to) const {
  constexpr float side = 88;
  const bool fromAbove = now.window->bottom() > 600 && !now.dragTo;
  Vec2 tip = now.window->middle();
  // The clamp lets the hand rest for .375 seconds at each end of its two-second trip.
  if (now.dragTo) tip = tip + (*now.dragTo - tip) * std::clamp(beat(2) * 1.6f - .3f, 0.f, 1.f);
  else tip.y += (fromAbove ? -1.f : 1.f) * (std::min(now.window->h / 2, 40.f) + 14 * swing(.9) - 8);
  const Rect place = squareAround({tip.x, tip.y + (fromAbove ? -side : side) / 2}, side);
  const float turn = fromAbove ? 90 : -90;
  for (const Vec2 off : {Vec2{-3, 0}, {3, 0}, {0, -3}, {0, 3}})
    paintSymbol(to, "pointing", {place.x + off.x, place.y + off.y, side, side}, theme::night, theme::night, false, turn);
  paintSymbol(to, "pointing", place, theme::vellum, theme::brassPale, false, turn);
}

}  // namespace guides
