/*
 * Follows the fingers by number and turns what all but finger 0 do into button presses or a
 * two-finger gesture. Screen::input() passes events here before it handles the first finger
 * itself. land() decides what a finger does, follow() measures the gesture on each move, and
 * lift() or letGo() ends it. A gesture starts only if both fingers land outside all boxes.
 */
#include "engine/interface/multitouch.h"

#include <numbers>
#include <optional>

#include "engine/core/log.h"
#include "engine/interface/thumb.h"

MultiTouch multiTouch;

static std::optional<Touch::Kind> touchOf(const InputEvent& event) {
  if (event.kind == InputEvent::down) return Touch::down;
  if (event.kind == InputEvent::move) return Touch::drag;
  if (event.kind == InputEvent::up) return Touch::up;
  return {};
}

void MultiTouch::input(const InputEvent& event) {
  // A finger that letGo() has forgotten raises nothing more until it comes down again.
  const bool counts = event.finger && (event.kind == InputEvent::down || places.contains(event.finger));
  if (const std::optional<Touch::Kind> kind = counts ? touchOf(event) : std::nullopt)
    onFurther(event.finger, {*kind, event.at, event.at, {}});
  if (event.kind == InputEvent::down) land(event.finger, event.at);
  if (event.kind == InputEvent::up) lift(event.finger, event.at);
  if (event.kind != InputEvent::move || !places.contains(event.finger)) return;
  places[event.finger] = event.at;
  if (gesturing()) follow();
}

static Ref<Button> buttonAt(Vec2 at) {
  const std::vector<Ref<Box>> chain = screen.hits(at);
  // One box in the chain that isn't interactable blocks the button, even from further out.
  if (!std::ranges::all_of(chain, [](const Ref<Box>& box) { return box->interactable; })) return nullptr;
  for (const Ref<Box>& box : chain)
    if (const Ref<Button> button = cast<Button>(box)) return button->enabled() ? button : nullptr;
  return nullptr;
}

static void tellButton(const Ref<Button>& button, Touch::Kind kind, Vec2 at) {
  if (button) guarded("touch", [&] { button->touched({kind, at, at, {}}); });
}

// Only one button can be pressed at a time: two would open two screens.
void MultiTouch::land(int finger, Vec2 at) {
  places[finger] = at;
  const bool isFree = !screen.hit(at);
  if (finger == 0) {
    firstIsFree = isFree;
  } else if (isFree && firstIsFree && !gesturing()) {
    partner = finger;
    // firstIsFree is true only while finger 0 is down, so places[0] exists here.
    span = at - places[0];
  } else if (pressed.empty() && !cast<Button>(screen.pressed())) {
    if (const Ref<Button> button = buttonAt(at); button && !thumb.isAhead(at, button))
      tellButton(pressed[finger] = button, Touch::down, at);
  }
}

void MultiTouch::lift(int finger, Vec2 at) {
  places.erase(finger);
  if (finger == 0) firstIsFree = false;
  if (finger == 0 || finger == partner) endGesture();
  // Taken out before the button is told, so a handler that calls letGo() doesn't release it a
  // second time.
  const auto held = pressed.extract(finger);
  if (!held) return;
  const Ref<Button> button = held.mapped();
  if (button) thumb.pressed(at, button);
  tellButton(button, Touch::up, at);
  if (button == buttonAt(at)) tellButton(button, Touch::click, at);
}

void MultiTouch::letGo() {
  for (const auto& [finger, at] : std::exchange(places, {}))
    if (finger) onFurther(finger, {Touch::exit, at, at, {}});
  for (const auto& [finger, button] : std::exchange(pressed, {})) tellButton(button, Touch::exit, {});
  firstIsFree = false;
  endGesture();
}

void MultiTouch::follow() {
  constexpr float leastPinch = 12, leastTwist = 8;
  const Vec2 now = places[partner] - places[0];
  const float apart = now.length() - span.length();
  const float turned = std::atan2(span.y * now.x - span.x * now.y, span.x * now.x + span.y * now.y) * 180 / std::numbers::pi_v<float>;
  if (kind == TwoFingerGesture::end) {
    // Until a limit is passed, span stays as it was at landing, so slow movement adds up.
    if (std::abs(apart) < leastPinch && std::abs(turned) < leastTwist) return;
    // Each change is measured against its own limit: 15 units and 8 degrees give 1.25 against 1,
    // so it is a pinch.
    kind = std::abs(apart) / leastPinch >= std::abs(turned) / leastTwist ? TwoFingerGesture::pinch : TwoFingerGesture::twist;
  }
  span = now;
  onGesture({kind, kind == TwoFingerGesture::pinch ? apart : turned});
}

void MultiTouch::endGesture() {
  partner = 0;
  // Two fingers that never moved enough for a pinch or twist end without an event.
  if (std::exchange(kind, TwoFingerGesture::end) != TwoFingerGesture::end) onGesture({TwoFingerGesture::end});
}
