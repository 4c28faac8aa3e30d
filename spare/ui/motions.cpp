/*
 * Moves, fades and resizes boxes, draws a scrolling tiled picture, centres children and swaps
 * panels. UIItween sets its starting look in onCreate, runs two tweens from onStart and kills them
 * in onDisable. UVAnimation and UIAutoResize instead advance a little in every onUpdate. The two
 * layouts go over their children twice, first to measure and then to place. SystemOpen remembers
 * its current panel in a static shared by all callers.
 */
#include "spare/ui/motions.h"

#include "engine/motion/tween.h"
#include "engine/scene/loop.h"
#include "ui/views/templates.h"

DESCRIBE("UIItween", UIItween, void, timeNum, callBack);
DESCRIBE("UIImageAlpha", UIImageAlpha, void, alpha);
DESCRIBE("BGAlphaTween", BGAlphaTween, void, TweenAlpha);
DESCRIBE("UVAnimation", UVAnimation, Image, pauseTimer, uvDefaultTiling, uvDefaultOffset, uvOffsetSpeed);
DESCRIBE("UIAutoResize", UIAutoResize, void, initSize, endSize, speed);
DESCRIBE_ENUM("TypeLayout", LayoutMiddle::TypeLayout, Horizontal, Vertical);
DESCRIBE("LayoutMiddle", LayoutMiddle, Box, interval, offset, typeLayout);
DESCRIBE("LayoutMiddleGUI", LayoutMiddleGUI, Box, interval);

// The starting look is set before onStart, so the tweens have something to run from: invisible and
// a fifth too large.
void UIItween::onCreate() {
  object().box->alpha = 0;
  object().local.scale = {1.2f, 1.2f, 1};
}

void UIItween::onStart() {
  scale(&object(), {1, 1, 1}, timeNum, {.ease = EaseType::easeInBack});
  // The fade starts .1 later than the scaling and lasts as long, so it ends last: at .4 with the
  // default timeNum. That is why callBack hangs on it.
  const Ref<Tween> fade = tween(Ref<Component>(object().box), "alpha", 1, timeNum, {.ease = EaseType::linear, .delay = .1});
  fade->onComplete.add(this, [this] { callBack(); });
}

void UIItween::onDisable() {
  // The scaling belongs to the object and the fade to its box, so each needs its own call.
  killTweens(&object());
  if (object().box) killTweens(object().box);
}

void BGAlphaTween::TweenAlpha() {
  // Without this, a second call during the fade would leave two tweens writing the same alpha.
  killTweens(object().box);
  object().box->alpha = .3f;
  tween(Ref<Component>(object().box), "alpha", 1, .3);
}

void UVAnimation::onUpdate() {
  m_offset = m_offset + uvOffsetSpeed * (pauseTimer ? loop.delta : loop.realDelta);
  // Whole pictures make no visible difference, so just the fraction is kept. fmod keeps the sign:
  // -1.25 becomes -.25, which paint evens out.
  m_offset = {std::fmod(m_offset.x, 1.f), std::fmod(m_offset.y, 1.f)};
}

void UVAnimation::paint(Painter& to) {
  const Vec2 tile{at.w / uvDefaultTiling.x, at.h / uvDefaultTiling.y};
  // The loops below advance by the tile's size, so a negative one would never end and a tiny one
  // would take very long. Written as a negation, the test also turns away NaN.
  if (!(tile.x >= 1 && tile.y >= 1)) return;
  // Subtracting the floor brings the offset into 0 to 1: -.25 becomes .75, and tiles 100 wide then
  // start 75 left of the edge, which leaves no gap there.
  const Vec2 first{at.x - (m_offset.x - std::floor(m_offset.x)) * tile.x, at.y - (m_offset.y - std::floor(m_offset.y)) * tile.y};
  const Painter::State before = to.now;
  to.clip(at);
  for (float y = first.y; y < at.bottom(); y += tile.y)
    for (float x = first.x; x < at.x + at.w; x += tile.x) paintPicture(to, picture, {x, y, tile.x, tile.y}, {.tint = tint});
  // Undoes the clip, which would otherwise cut whatever is painted next.
  to.now = before;
}

void UIAutoResize::onUpdate() {
  const Vec2 now{object().box->wish.w, object().box->wish.h}, left = endSize - now;
  // Each step covers a share of what is left and would never quite arrive, so the last half unit
  // is jumped.
  const bool there = std::abs(left.x) + std::abs(left.y) < .5f;
  // At speed 7.5 a frame of .02 seconds covers 15% of the rest. The clamp keeps a long frame from
  // overshooting.
  resize(there ? endSize : now + left * std::clamp(loop.delta * speed, 0.f, 1.f));
}

void LayoutMiddle::place(Rect rect) {
  at = rect;
  int count = 0;
  eachInFlow([&](Box&) { ++count; });
  // Three children with an interval of 5 stand at -5, 0 and 5, which is why they are counted
  // first.
  float along = -interval * float(count - 1) / 2;
  eachInFlow([&](Box& child) {
    const Vec2 size = child.size(rect.w);
    // Screen y grows downwards, so with a positive interval a vertical layout starts at the bottom
    // and climbs, and a positive offset lifts a horizontal one.
    const Vec2 middle = rect.middle() + (typeLayout == Horizontal ? Vec2{along, -offset} : Vec2{offset, -along});
    child.place({middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y});
    along += interval;
  });
  placeHung();
}

// Works from the place stored in at, so place sets that first.
void LayoutMiddleGUI::setLayVH() {
  // Starting one gap below zero makes up for the last child's: widths of 40 and 60 with a gap of 5
  // give 105.
  float wide = -interval;
  eachInFlow([&](Box& child) { wide += child.size(at.w).x + interval; });
  float x = at.middle().x - wide / 2;
  eachInFlow([&](Box& child) {
    const Vec2 size = child.size(at.w);
    child.place({x, at.middle().y - size.y / 2, size.x, size.y});
    x += size.x + interval;
  });
  placeHung();
}

Ref<SceneObject> SystemOpen::SelectType(const std::string& type, const Ref<SceneObject>& objParent) {
  // The old panel goes even when the new type is unknown; currOpen is null then.
  destroy(currOpen);
  return currOpen = createObj(type, objParent);
}

// A panel made directly through here isn't remembered in currOpen, so SelectType won't remove it.
Ref<SceneObject> SystemOpen::createObj(const std::string& type, const Ref<SceneObject>& objParent) {
  const Type* known = Type::find(type);
  return known ? putPart(*known, objParent) : nullptr;
}
