/*
 * Turns raw touches on a box into presses, holds, taps, swipes and turns, and keeps toggles and
 * buttons looking right. The touch components hook into one shared TouchEvents on their object in
 * onCreate and keep what they need between events in a few fields. PointerAction is a small state
 * machine: down starts a press, a timer makes it held, leaving makes it outside, and up reports
 * the result. Toggle_ex follows the toggle beside it, while ColorButton checks its own state in
 * every frame.
 */
#include "spare/ui/pointers.h"

#include "engine/interface/screen.h"
#include "engine/scene/loop.h"

DESCRIBE("PointerButton", PointerButton, void);
DESCRIBE("PointerAction", PointerAction, void, time);
DESCRIBE("DragNone", DragNone, void);
DESCRIBE("TouchModule", TouchModule, void, target, valueMove, doubleClickTime, oneClickEvt, doubleClickEvt);
DESCRIBE("TouchMove", TouchMove, void);
DESCRIBE("Toggle_ex", Toggle_ex, void, choose, unChoose, sign);
DESCRIBE("ColorButton", ColorButton, Button, imgs, normalColor, pressedColor, disabledColor, fadeDuration);

// Created by whichever component asks first, so the order among those on one object doesn't
// matter.
static TouchEvents& touchesOn(const Component& beside) { return *beside.object().getOrAdd<TouchEvents>(); }

void PointerButton::onCreate() {
  // The lambdas read the callbacks when the touch comes, so these can be set or changed after
  // onCreate.
  touchesOn(*this).onDown.add(this, [this] { onPointerDown(); });
  touchesOn(*this).onUp.add(this, [this] { onPointerUp(); });
}

// --- holding

void PointerAction::onCreate() {
  touchesOn(*this).onDown.add(this, &PointerAction::down);
  touchesOn(*this).onExit.add(this, &PointerAction::exit);
  touchesOn(*this).onUp.add(this, &PointerAction::up);
  // Also watches drags over the whole screen, to notice a finger that has left the box. If onExit
  // tells the same, exit ignores the second report.
  screen.onFinger.add(this, [this](const Touch& touch) {
    if (touch.kind == Touch::drag && press != Press::none && !seenAt(*object().box).has(touch.at)) exit();
  });
}

void PointerAction::down() {
  press = Press::short_;
  OnPointerDownAction();
  // A timer left from an earlier press would make this one count as held too soon.
  CancelDelayTimeAction();
  after(time, &PointerAction::DelayTimeAction, Clock::real);
}

void PointerAction::DelayTimeAction() {
  press = Press::held;
  OnPointerLongTouchAction();
}

void PointerAction::exit() {
  // Leaving is told once for each press. Nothing leads back from outside, so a finger that returns
  // still ends outside.
  if (press == Press::none || press == Press::outside) return;
  press = Press::outside;
  CancelDelayTimeAction();
  OnPointerExitAction();
}

void PointerAction::up() {
  CancelDelayTimeAction();
  // The press is reset before the callback runs. With the default time of 1, letting go after .4
  // seconds is a plain press and after 1.5 a held one; leaving first makes it outside in both
  // cases.
  switch (std::exchange(press, Press::none)) {
    case Press::outside: return OnPointerUpOutSideAction();
    case Press::held: return OnPointerLongTouchUpInsideAction();
    default: return OnPointerInsideUpAction();
  }
}

// --- drags

void DragNone::onCreate() {
  // The handlers do nothing; being there is enough for this box to take the drag.
  for (const Touch::Kind kind : {Touch::dragStart, Touch::drag, Touch::dragEnd}) touchesOn(*this).of(kind)->add(this, [] {});
}

void TouchModule::onCreate() {
  object().getOrAdd<DragNone>();
  touchesOn(*this).onDown.add(this, &TouchModule::down);
  touchesOn(*this).onDrag.add(this, &TouchModule::turn);
}

void TouchModule::down() {
  oneClickEvt();
  // The exchange stores this tap and returns the one before. The first tap is measured against
  // -1e9 and so can't be double, while a third quick one counts as double again. A double tap also
  // sends oneClickEvt both times.
  if (loop.realTime - std::exchange(firstClicked, loop.realTime) < doubleClickTime) doubleClickEvt();
}

void TouchModule::turn(const Touch& touch) {
  // copysign would make a full step out of a purely vertical move, as 0 has a sign too.
  if (!target || touch.by.x == 0) return;
  // The step has a fixed size and takes just its direction from the finger: moves of -2 and -40
  // both turn by -3 degrees.
  target->local.rotation = Quat::around({0, 1, 0}, std::copysign(float(valueMove), touch.by.x)) * target->local.rotation;
}

void TouchMove::onCreate() {
  // The switch is static, so creating one of these turns swiping back on for all.
  isCanTouch = true;
  object().getOrAdd<DragNone>();
  // Each move replaces the last, so the final one decides the swipe and not the whole distance.
  touchesOn(*this).onDrag.add(this, [this](const Touch& touch) { lastMove = touch.by.x; });
  touchesOn(*this).onDragEnd.add(this, &TouchMove::ended);
}

void TouchMove::ended() {
  // Reset for the next drag. A last move of 8 calls toLeft, -8 calls toRight, and anything from -1
  // to 1 neither.
  const float moved = std::exchange(lastMove, 0.f);
  if (isCanTouch && std::abs(moved) > 1) (moved > 0 ? toLeft : toRight)();
}

// --- looks

void Toggle_ex::onCreate() {
  object().get<Toggle>()->onChanged.add(this, &Toggle_ex::handler);
  view();
}

void Toggle_ex::setIsOn(std::string_view btn) {
  // Sets the toggle's field directly and refreshes the view by hand; onSwitch is sent from handler
  // alone.
  object().get<Toggle>()->on = btn == sign;
  view();
}

void Toggle_ex::view() {
  const bool on = object().get<Toggle>()->isOn();
  show(choose, on);
  show(unChoose, !on);
}

void Toggle_ex::handler(bool on) {
  view();
  // Turning off isn't told, so in a group just the newly chosen sign is reported.
  if (on) onSwitch(sign);
}

void ColorButton::onUpdate() {
  const Colour wanted = !interactable ? disabledColor : pressed ? pressedColor : normalColor;
  // A new fade starts from the colour now shown, so a change halfway through doesn't jump.
  if (wanted != to) {
    from = curColor;
    to = wanted;
    curtime = 0;
  }
  curtime += loop.realDelta;
  // .02 into a fade of .08 mixes in a quarter. With a duration of 0 the test fails at once, and
  // nothing is divided by it.
  curColor = curtime < fadeDuration ? mix(from, to, curtime / fadeDuration) : to;
  for (const Ref<Image>& image : imgs)
    if (image) image->tint = curColor;
}
