/*
 * Lays out and paints the outermost canvases in each frame, and turns window events into touches
 * and keys for boxes. down() picks a box for the first finger and keeps it in held. move() may
 * give the touch to a dragged box, and if that is another one, held loses its click. up() ends in
 * a click or an exit. Touches that began outside all boxes also go to onWorldTouch. from, last and
 * under describe the current touch, and both up() and letGo() clear held and dragged.
 */
#include "engine/interface/screen.h"

#include <algorithm>
#include <array>

#include "engine/draw/showing.h"
#include "engine/interface/dragging.h"
#include "engine/interface/keys.h"
#include "engine/interface/multitouch.h"
#include "engine/interface/over.h"
#include "engine/interface/thumb.h"
#include "engine/scene/loop.h"

Screen screen;

void Screen::start() {
  if (!std::exchange(started, true)) loop.onDraw.add(forever(), [this] { frame(); });
}

void Canvas::onEnable() { screen.all.push_back(this); }

std::vector<Ref<Canvas>> Screen::canvases() const {
  std::vector<Ref<Canvas>> shown;
  for (const Ref<Canvas>& canvas : all)
    if (canvas && canvas->running() && !canvas->parentBox()) shown.push_back(canvas);
  // The sort is stable, so of two canvases with the same order, the one enabled later is on top.
  std::ranges::stable_sort(shown, {}, [](const Ref<Canvas>& canvas) { return canvas->order; });
  return shown;
}

// --- each frame

void Screen::layout() {
  if (!display) return;
  const Vec2 size = display->painter.screen;
  const bool allChanged = laidFor != size || age != display->painter.age;
  laidFor = size;
  age = display->painter.age;
  for (const Ref<Canvas>& canvas : canvases())
    if (canvas->stale() || allChanged) {
      canvas->place({0, 0, size.x, size.y});
      lastChange = loop.realTime;
    }
}

// Keeps the last picture while the next screen is incomplete. It does so only for a moment, otherwise the game would seem to hang.
static void standStill() {
  constexpr double longest = 1.5;
  static double since = 0;
  // since stops following the clock once a wait begins. A wait from second 10 ends at 11.5, even
  // if stillUntil is moved on to 14.
  if (loop.realTime >= stillUntil) since = loop.realTime;
  isStill = isWholeAwaited && loop.realTime < std::min(stillUntil, since + longest);
}

void Screen::frame() {
  standStill();
  std::erase_if(all, [](const Ref<Canvas>& canvas) { return !canvas || !canvas->running(); });
  if (isNobodyThere) return void(isFrameShown = false);
  layout();
  if (!isStill) thumb.watch();
  if (!display) return;
  // The loop repeats until end() returns true, so onWorld and paintAll() can run more than once in
  // a frame and mustn't advance any state per call.
  do {
    display->painter.begin();
    guarded("world", [this] { onWorld(); });
    for (const Ref<Canvas>& canvas : canvases())
      if (canvas->shown()) guarded("paint", [&] { canvas->paintAll(display->painter); });
  } while (!display->painter.end());
  display->painter.present();
}

// --- touches

static std::string nameOfKey(const InputEvent& event) { return event.text == "Return" ? "enter" : lower(event.text); }

// Updates heldKeys. A window without the focus isn't told when a key goes up, so losing the focus releases all keys.
static void noteHeldKeys(const InputEvent& event, bool typing) {
  if (event.kind == InputEvent::focus || event.kind == InputEvent::pause) heldKeys.clear();
  if (event.kind != InputEvent::key) return;
  // A key pressed while a text field has the focus doesn't count as held. Releases get through in
  // either case.
  if (event.on && !typing) heldKeys.insert(nameOfKey(event));
  else heldKeys.erase(nameOfKey(event));
}

void Screen::input(const InputEvent& event) {
  using Kind = InputEvent;
  if (event.kind == Kind::up) lastAct = loop.realTime;  // any finger counts
  noteHeldKeys(event, bool(cast<InputField>(focus)));
  // Moves and lifts still pass, so a touch that began before the standstill can end.
  if (isStill && (event.kind == Kind::down || event.kind == Kind::wheel || event.kind == Kind::key)) return;
  multiTouch.input(event);
  if (event.finger) return;
  // Losing the focus ends all touches, gaining it doesn't. A pause event ends them whether it is
  // on or off.
  if (event.kind == Kind::focus ? !event.on : event.kind == Kind::pause) letGo();
  switch (event.kind) {
    case Kind::down: return down(event.at);
    case Kind::move: return move(event.at);
    case Kind::up: return up(event.at);
    case Kind::wheel: return wheel(event.at, event.by.y * 60);
    case Kind::typed: return typed(event.text);
    case Kind::key: return event.on ? key(nameOfKey(event)) : void();
    case Kind::focus: return loop.focus(event.on);
    case Kind::pause: return loop.pause(event.on);
    default: return;
  }
}

Ref<Box> Screen::hit(Vec2 at) const {
  const std::vector<Ref<Canvas>> shown = canvases();
  for (size_t i = shown.size(); i--;)
    if (Box* box = shown[i]->hit(at)) return box;
  return nullptr;
}

std::vector<Ref<Box>> Screen::hits(Vec2 at) const {
  std::vector<Ref<Box>> chain;
  for (Ref<Box> box = hit(at); box; box = box->parentBox()) chain.push_back(box);
  return chain;
}

bool listens(const Box& box, Touch::Kind kind) {
  if (box.takes(kind)) return true;
  const Ref<TouchEvents> events = box.object().get<TouchEvents>();
  return events && events->listens(kind);
}

Ref<Box> Screen::listener(Ref<Box> from, Touch::Kind kind, Vec2 by) const {
  // One box that isn't interactable blocks the touch for the whole chain, even for listeners
  // further out.
  for (Ref<Box> above = from; above; above = above->parentBox())
    if (!above->interactable) return nullptr;
  Ref<Box> nearest;
  for (; from; from = from->parentBox()) {
    if (!listens(*from, kind)) continue;
    // With a sideways list inside an upright one, an upright drag skips the inner list and reaches
    // the outer. If no listener drags that way, the nearest one gets it.
    if (by == Vec2() || from->dragsAlong(by)) return from;
    if (!nearest) nearest = from;
  }
  return nearest;
}

void Screen::tell(Touch::Kind kind, const Ref<Box>& box, Vec2 by) {
  if (!box) return;
  const Touch touch{kind, last, from, by};
  if (box->enabled()) guarded("touch", [&] { box->touched(touch); });  // a disabled box only raises TouchEvents, to say why it is locked
  // box is checked again, because touched() may have destroyed it.
  const Ref<TouchEvents> events = box ? box->object().get<TouchEvents>() : nullptr;
  if (events)
    if (const auto* event = events->of(kind)) (*event)(touch);
}

void Screen::tellWorld(Touch::Kind kind, Vec2 by) const {
  if (onNothing) onWorldTouch({kind, last, from, by});
}

// Stops all moving lists around a box. True: that was the touch's only effect, and nothing is pressed.
static bool stopsList(Ref<Box> from) {
  bool stops = false;
  // The loop goes on after the first list that stops, so nested lists all come to rest.
  for (; from; from = from->parentBox())
    if (const Ref<Scroll> list = cast<Scroll>(from)) stops |= list->stop();
  return stops;
}

void Screen::down(Vec2 at) {
  // Stale canvases are placed first, so that the hit test sees current positions.
  layout();
  from = last = at;
  isDown = true;
  spent = false;
  dragged = nullptr;
  onFinger({Touch::down, at, at, {}});
  under = hit(at);
  if (focus && (!under || under != focus)) setFocus(nullptr);
  // A box that takes clicks wins over a nearer one that only listens for the press. The thumb is
  // asked only if neither exists.
  held = listener(under, Touch::click);
  if (!held) held = listener(under, Touch::down);
  if (!held) held = thumb.beside(at);
  if (stopsList(under) || thumb.isAhead(at, held)) held = nullptr;
  tell(Touch::down, held);
  onNothing = !under;
  worldDragged = false;
  tellWorld(Touch::down);
}

// True if a finger on a button has moved too little for a drag, because a thumb never rests quite still. Movement across the direction of a
// list hardly counts. A list with nothing to scroll needs twice the distance.
static bool isRolling(const Ref<Box>& pressed, const Ref<Box>& taker, Vec2 way) {
  if (!pressed || !taker || !listens(*pressed, Touch::click)) return false;
  // Across the list's direction only the smaller part counts: a way of (14, 3) on an upright list
  // gives 3, well below 16, so the button stays pressed.
  const float along = taker->dragsAlong(way) ? way.length() : std::min(std::abs(way.x), std::abs(way.y));
  const Ref<Scroll> list = cast<Scroll>(taker);
  return along < screen.rollDistance * (list && list->furthest() <= .5f ? 2 : 1);
}

void Screen::move(Vec2 to) {
  const Vec2 by = to - last;
  last = to;
  if (!isDown) return;
  // Outside the boxes, a drag starts at rollDistance, not dragDistance. Its first event carries
  // only the latest movement, not the whole way.
  if (!worldDragged && (worldDragged = (to - from).length() >= rollDistance)) tellWorld(Touch::dragStart);
  if (worldDragged) tellWorld(Touch::drag, by);
  onFinger({Touch::drag, to, from, by});
  if (!dragged && (to - from).length() >= dragDistance) {
    const Ref<Box> taker = listener(under, Touch::drag, to - from);
    if (isRolling(held, taker, to - from)) return;
    dragged = taker;
    // Emptying held keeps up() from clicking a button after the list around it was dragged.
    if (dragged && held && dragged != held) tell(Touch::exit, std::exchange(held, nullptr));
    tell(Touch::dragStart, dragged);
    // The first drag carries the whole way since the press, so the content catches up with the
    // finger. Later ones carry only the latest movement.
    return tell(Touch::drag, dragged, to - from);
  }
  if (dragged) tell(Touch::drag, dragged, by);
}

Rect seenAt(const Box& box) {
  Rect seen = box.at;
  for (const SceneObject* each = &box.object(); each; each = each->parent().get()) {
    seen.x += each->local.position.x;
    // Local positions count y upwards, rectangles on the screen downwards.
    seen.y -= each->local.position.y;
  }
  return seen;
}

static bool isBarrier(const Box& box) {
  const Ground* ground = dynamic_cast<const Ground*>(&box);
  return ground && ground->kit.empty() && ground->backdrop.empty() && !ground->tint.a && !ground->tint2.a;
}

Ref<Box> seenUnder(Vec2 point, const Box* pressed) {
  std::vector<Ref<Box>> barriers;
  Ref<Box> top = screen.hit(point);
  for (; top && top.get() != pressed && isBarrier(*top); top = screen.hit(point)) {
    // With this barrier switched off, the next hit() finds what lies behind it. The loop below has
    // to switch all of them on again before returning, or they would let touches through.
    top->blocksTouches = false;
    barriers.push_back(top);
  }
  for (const Ref<Box>& barrier : barriers) barrier->blocksTouches = true;
  return top;
}

// True if something has opened over the pressed box since the finger came down.
static bool isCovered(const Box& pressed, Vec2 from) {
  const Rect now = seenAt(pressed);
  // A box pressed at x = 150 that has since moved to 300-400 is also tested at 300. It counts as
  // covered only if it is found at neither point.
  const Vec2 within{std::clamp(from.x, now.x, now.right()), std::clamp(from.y, now.y, now.bottom())};  // the box may have moved
  return std::ranges::none_of(std::array{from, within}, [&](Vec2 point) {
    const Ref<Box> top = seenUnder(point, &pressed);
    return top && top->object().below(pressed.object());
  });
}

void Screen::up(Vec2 at) {
  if (!std::exchange(isDown, false)) return;
  // Worked out before any handler is told, because a handler may open something over the box.
  const bool covered = held && isCovered(*held, from), worldCovered = onNothing && seenUnder(at);
  last = at;
  lastAct = loop.realTime;
  if (!dragged && (held || (onNothing && !worldDragged))) thumb.pressed(from, held);
  onFinger({Touch::up, at, from, {}});
  // Both are emptied before the boxes are told, so a handler that asks pressed() finds nothing
  // held.
  const Ref<Box> box = std::exchange(held, nullptr), moved = std::exchange(dragged, nullptr);
  tellWorld(Touch::up);
  if (worldDragged || !worldCovered) tellWorld(worldDragged ? Touch::dragEnd : Touch::click);
  tell(Touch::dragEnd, moved);
  tell(Touch::up, box);
  if (!box || moved || spent) return;
  const Rect area = seenAt(*box).in(-reachOfThumb(*box));
  // The box has already received the up. Here it gets an exit instead of a click if it is covered,
  // hidden or no longer under the finger.
  if (covered || !area.has(at) || !box->reallyShown()) return tell(Touch::exit, box);
  if (const Ref<Cell> cell = cast<Cell>(box); cell && cell->onClick.count())
    onAnyClick(cell);  // buttons and switches raise it themselves, because they may refuse
  tell(Touch::click, box);
}

void Screen::letGo() {
  multiTouch.letGo();
  if (!std::exchange(isDown, false)) return;
  onFinger({Touch::exit, last, from, {}});
  tell(Touch::dragEnd, std::exchange(dragged, nullptr));
  tell(Touch::exit, std::exchange(held, nullptr));
}

void Screen::wheel(Vec2 at, float by) {
  from = last = at;
  // The same amount goes into both directions, so the box can use either one.
  tell(Touch::wheel, listener(hit(at), Touch::wheel), {by, by});
}

void Screen::setFocus(const Ref<Box>& to) {
  const Ref<Box> before = std::exchange(focus, to);
  if (display && to && to != before) startTyping(to->at);
  if (display && !to && before) stopTyping();
  // focus has its new value by now, so an onEnd handler can read it. Setting the same field again
  // raises nothing.
  if (const Ref<InputField> field = cast<InputField>(before); field && before != to) field->onEnd(field->text);
}

void Screen::typed(std::string_view text) {
  if (const Ref<InputField> field = cast<InputField>(focus)) field->type(text);
}

void Screen::key(std::string_view name) {
  lastAct = loop.realTime;
  if (const Ref<InputField> field = cast<InputField>(focus); field) field->key(name);
  else onKey(std::string(name));
}
