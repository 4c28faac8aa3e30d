/*
 * Measures, places and paints boxes that put their children on top of one another, on even lines,
 * on a map or on pages. want() answers with a size, place() gives the children their rectangles,
 * and paint() and the touch handling rely on these. The map draws its paths between the middles of
 * children that are already placed. The carousel is driven by two values: set() changes the chosen
 * page at once, and onUpdate() lets the offset follow, from which place() works out where the
 * pages are. WallShare instead moves boxes to another parent and has to clean them up itself.
 */
#include "engine/interface/arrangements.h"

#include "engine/interface/evenlines.h"
#include "engine/interface/screen.h"
#include "engine/interface/taller.h"
#include "engine/scene/loop.h"

using namespace theme;

DESCRIBE("Overlay", Overlay, Box);
DESCRIBE("EvenLines", EvenLines, Wrap);
DESCRIBE("CaptionLine", CaptionLine, Flow);
DESCRIBE("WallShare", WallShare, void, shared);
DESCRIBE("MapBox", MapBox, Box, picture, path, links, reached, step, low);
DESCRIBE("FigurePlace", FigurePlace, Box, glow);
DESCRIBE("Carousel", Carousel, Box, chosen, every, onChosen, set);

static Vec2 largestIn(const Box& box, float width) {
  Vec2 most;
  box.eachInFlow([&](Box& child) {
    const Vec2 size = child.size(width);
    most = {std::max(most.x, size.x), std::max(most.y, size.y)};
  });
  return most;
}

Vec2 Overlay::want(float width) { return largestIn(*this, width); }
void Overlay::place(Rect rect) {
  eachInFlow([&](Box& child) { child.place(rect); });
  Box::place(rect);
}
// Even without children, an overlay with a size or growth of its own isn't blank, so it can serve
// as a spacer.
bool Overlay::blank() const {
  bool empty = !wish.w && !wish.h && !wish.grow;
  eachChild([&](Box& child) { empty &= !child.shown(); });
  return empty;
}

// Finds how many children of the widest size fit on a line, how many lines that takes, and then
// spreads them evenly. Five children 100 wide with a gap of 10 in a width of 450: four fit, so two
// lines are needed, and with three on a line the result is 3 * 110 - 10 = 320. That gives 3 + 2
// instead of 4 + 1. The half unit forgives rounding errors.
float EvenLines::lineOf(float width) const {
  float count = 0, one = 1;
  eachInFlow([&](Box& child) { ++count, one = std::max(one, child.size(width).x + gapX); });
  const float most = std::max(1.f, std::floor((width + gapX + .5f) / one)), lines = std::max(1.f, std::ceil(count / most));
  return std::ceil(count / lines) * one - gapX;
}
void EvenLines::place(Rect rect) {
  const float line = std::min(rect.w, lineOf(rect.w));
  // Wrap breaks its lines at the width it is given, so the narrower rectangle makes the lines
  // even. along decides where it lies in the free space.
  Wrap::place({rect.x + (rect.w - line) * along, rect.y, line, rect.h});
}

void putOnWall(Wall& wall, const std::vector<Ref<Box>>& shared) {
  for (const Ref<Box>& box : shared) (box->object().getBelow<Button>() ? wall.right : wall.totals).push_back(box);
}
void WallShare::onCreate() {
  // Goes up from the part and takes the nearest wall. The check for "dim" comes first on each
  // level, so that a part in a popup never reaches the wall of the page behind it. The object "on
  // the wall" must have a Wall.
  for (const SceneObject* in = &object(); in; in = in->parent().get()) {
    if (in->child("dim")) return;  // a popup has no wall
    const Ref<SceneObject> place = in->child("on the wall");
    if (!place) continue;
    const Ref<Wall> wall = place->get<Wall>();
    for (const Ref<Box>& box : shared) box->object().setParent(place);
    putOnWall(*wall, shared);
    return;
  }
}
void WallShare::onDestroy() {
  // After the move these boxes are no longer below the part, so they wouldn't go away with it.
  // References that are already empty are skipped.
  for (const Ref<Box>& box : shared)
    if (box) destroy(&box->object());
}

// --- maps

void MapBox::put(const Ref<Component>& place, Vec2 percent) {
  // Hanging takes the box out of the flow, so it no longer counts for the winding line. {25, 50}
  // puts its middle at a quarter of the width and half of the height.
  Box* const box = place ? place->object().box : nullptr;
  if (!box) return;
  const Vec2 share = percent * .01f;
  box->wish.hung = true;
  box->wish.hang = {share, share, {.5f, .5f}};
}

// Half a step more than one step for each place: four places want 4.5 * 190 = 855. place() divides
// by the same count + .5, so at this width neighbours are exactly one step apart.
Vec2 MapBox::want(float) {
  int winding = 0;
  eachInFlow([&](Box&) { ++winding; });
  return {step * float(winding + 1) - step / 2, 240};
}

void MapBox::place(Rect rect) {
  if (low) rect = rect.in(0, taller(), 0, 0);
  int count = 0, index = 0;
  eachInFlow([&](Box&) { ++count; });
  eachInFlow([&](Box& child) {
    const Vec2 size = child.size(step);
    // The first and the last place are equally far from the edges: with four places, along is .17,
    // .39, .61 and .83. swing is half of the height that the child and a margin of 48 leave free,
    // and never negative.
    const float swing = std::max(0.f, rect.h - size.y - 48) / 2, along = (float(index) + .75f) / (float(count) + .5f);
    const Vec2 middle{rect.x + rect.w * along, rect.middle().y + swing * .8f * std::cos(float(index++) * 1.9f)};
    child.place({middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y});
  });
  Box::place(rect);
}

// Indexes in links and reached count only the children that are shown, in their order. eachChild()
// is used so that places hung by put() count too.
std::vector<Vec2> MapBox::places() const {
  std::vector<Vec2> all;
  eachChild([&](Box& child) {
    if (child.shown()) all.push_back(child.at.middle());
  });
  return all;
}

static void paintWay(Painter& to, Vec2 from, Vec2 end, Colour colour) {
  const Vec2 way = end - from;
  // One dash for every 24 units, but at least one. A way of 100 gets four, with their middles at
  // 12.5, 37.5, 62.5 and 87.5. Each lies on a slightly larger dark one, which makes its edge.
  const int dashes = std::max(1, int(way.length() / 24));
  const float turn = std::atan2(way.y, way.x);
  for (int i = 0; i < dashes; ++i) {
    const Vec2 middle = from + way * ((float(i) + .5f) / float(dashes));
    to.draw(to.white, {middle.x - 9, middle.y - 5, 18, 10}, Colour(night, .8f), Colour(night, .8f), turn);
    to.draw(to.white, {middle.x - 7, middle.y - 3, 14, 6}, colour, colour, turn);
  }
}

namespace {
// Marks a map on which things stand. Such a map shows the lowest part of its painting, where the ground is.
class Foreground : public Component {};
}  // namespace
DESCRIBE("Foreground", Foreground, void);

// Draws a landscape that fills its place. A long map repeats it and mirrors every second copy, so that the edges match.
static void paintLand(Painter& to, std::string_view picture, Rect at, bool foreground) {
  // One copy is as wide as its place, but at most 1560, unless a high place needs more to be
  // filled at 16:9. A place of 2000 x 300 gets copies of 1560; their full height would be 877, and
  // 70% of the surplus, 404, is left out at the top.
  const float wide = std::ceil(std::max(at.h * 16 / 9, std::min(at.w, 1560.f)));
  const float above = std::floor(foreground ? wide * .74f - at.h : (wide * 9 / 16 - at.h) * .7f);
  const Sprite land = pictures().backdrop(picture, wide, at.h, std::max(above, 0.f));
  const Painter::State before = to.now;
  to.clip(at);
  bool mirrored = false;
  // A copy wider than the place is centred and the clip cuts both sides. Otherwise the copies
  // start at the left edge.
  for (float x = at.x + std::min(0.f, at.w - wide) / 2; x < at.right(); x += wide, mirrored = !mirrored)
    to.draw(land, {x, at.y, wide, at.h}, Colour(0xD8D8D8), Colour(0xB8B8B8), 0, mirrored);
  to.now = before;
}

void MapBox::paint(Painter& to) {
  if (!picture.empty()) {
    paintLand(to, picture, at, bool(object().get<Foreground>()));
    paintKit(to, "cell-line", at.in(-2), edge);
  }
  const std::vector<Vec2> all = places();
  // Pairs with an index outside the list are skipped. A path is golden when its farther place is
  // reached: with reached at 2, the path from 1 to 2 is golden and the one from 2 to 3 isn't.
  const auto join = [&](int a, int b) {
    if (std::min(a, b) >= 0 && std::max(a, b) < std::ssize(all))
      paintWay(to, all[size_t(a)], all[size_t(b)], std::max(a, b) <= reached ? brassLight : ash);
  };
  for (int i = 1; path && i < std::ssize(all); ++i) join(i - 1, i);
  for (size_t i = 1; i < links.size(); i += 2) join(links[i - 1], links[i]);
  paintChildren(to);
}

void FigurePlace::paint(Painter& to) {
  const float side = std::min(at.w, at.h) * 1.2f;
  // A light glow is added to what is behind it. Adding a dark colour would hardly show, so a shade
  // is painted over it normally, and higher.
  const bool isDark = glow.r + glow.g + glow.b < 128;  // a shade, for a figure in front of a picture
  const float high = isDark ? at.h * 1.2f : side;
  const bool light = std::exchange(to.now.add, !isDark);
  const float middle = foot().y - side * .317f;  // the figure's middle, which is near the bottom of a high box
  to.draw(pictures().kit("glow").sprite, {at.middle().x - side / 2, middle - high / 2, side, high}, glow);
  to.now.add = light;
  to.draw(pictures().kit("shade").sprite, {foot().x - side * .25f, foot().y - side * .05f, side * .5f, side * .1f});
  paintChildren(to);
}

// --- carousels

static constexpr float arrowRoom = 56, dotsRoom = 24;

int Carousel::pages() const {
  int count = 0;
  eachInFlow([&](Box&) { ++count; });
  return count;
}

void Carousel::set(int index) {
  const int count = std::max(pages(), 1);
  // In C++ the remainder of a negative number is negative, hence the second step: with three
  // pages, -1 becomes 2. Without pages the index is 0.
  index = (index % count + count) % count;
  // Also after a turn by hand, the page gets its full time before the next one comes.
  rested = 0;
  if (std::exchange(chosen, index) != index) onChosen(index);
}

Vec2 Carousel::want(float width) { return largestIn(*this, width - 2 * arrowRoom) + Vec2{2 * arrowRoom, dotsRoom}; }

void Carousel::place(Rect rect) {
  // Each page is one width further right. At offset 1 the first page lies just outside on the left
  // and the second fills the area; halfway through a turn, parts of both are visible.
  float page = -offset;
  eachInFlow([&](Box& child) {
    const Rect room = Rect{rect.x + rect.w * page++, rect.y, rect.w, rect.h}.in(arrowRoom, 0, arrowRoom, dotsRoom);
    const Vec2 size = child.wish.across == -1 ? Vec2{room.w, room.h} : child.size(room.w);
    child.place({room.middle().x - size.x / 2, room.middle().y - size.y / 2, size.x, size.y});
  });
  Box::place(rect);
}

void Carousel::paint(Painter& to) {
  const Painter::State before = to.now;
  to.clip(at.in(0, -9, 0, 0));
  paintChildren(to);
  to.now = before;
  const int count = pages();
  if (count < 2) return;
  const float y = at.middle().y - dotsRoom / 2 - 18;
  paintSymbol(to, "plain-arrow", {at.x + 8, y, 36, 36}, brassPale, brass, true, 90);
  paintSymbol(to, "plain-arrow", {at.right() - 44, y, 36, 36}, brassPale, brass, true, -90);
  for (int i = 0; i < count; ++i) {
    const Colour colour = i == chosen ? brassLight : edge;
    // Dots are 14 wide and 22 apart. Three of them span from 29 left of the middle to 29 right of
    // it.
    paintSymbol(to, "plain-circle", {at.middle().x + (float(i) - float(count) / 2) * 22 + 4, at.bottom() - 14, 14, 14}, colour, colour);
  }
}

void Carousel::touched(const Touch& touch) {
  const int way = touch.at.x < at.x + arrowRoom ? -1 : touch.at.x > at.right() - arrowRoom ? 1 : 0;
  if (touch.kind == Touch::click && way && pages() > 1) {
    onAnyClick(this);
    set(chosen + way);
  }
  held = touch.kind == Touch::dragStart || touch.kind == Touch::drag;
  // The pages follow the finger: 30 units on a width of 300 are a tenth of a page. A swipe of 60
  // units or less leaves chosen as it is, and onUpdate() slides the page back.
  if (touch.kind == Touch::drag) offset -= touch.by.x / std::max(at.w, 1.f);
  const float swiped = touch.start.x - touch.at.x;
  if (touch.kind == Touch::dragEnd && std::abs(swiped) > 60) set(chosen + (swiped > 0 ? 1 : -1));
}

void Carousel::onUpdate() {
  if (held || (screen.touching() && seenAt(*this).has(screen.pointer()))) return;  // a page under the finger must not move
  if (every > 0 && (rested += loop.realDelta) >= every) set(chosen + 1);
  // The limit of 1 keeps a slow frame from overshooting. The snap below ends the slide, after
  // which changed() has nothing more to report.
  offset = mix(offset, float(chosen), std::min(1.f, loop.realDelta * 12));
  if (std::abs(offset - float(chosen)) < .002f) offset = float(chosen);
}
