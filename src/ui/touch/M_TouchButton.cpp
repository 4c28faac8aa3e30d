/*
 * Turns touches, and a held key if allowed, into a press that passes through the axis states Down,
 * Press, Up and None. press() and release() call onDown and onUp at once, while UpdateControlState
 * moves Down on to Press and Up on to None, and calls onPressed while the press lasts. A tap that
 * ends before the next update therefore sends onDown and onUp but no onPressed.
 */
#include "ui/touch/M_TouchButton.h"

#include "engine/interface/screen.h"

DESCRIBE("M_TouchButton", M_TouchButton, Box, onDown, onPressed, onUp, onPressedValue, axis, rawImage, normalSprite, pressedSprite,
         normalColor, pressedColor, isSwipeIn, isSwipeOut, enableKeySimulation, useFixedUpdate);

void M_TouchButton::onCreate() {
  if (!rawImage) rawImage = object().getBelow<Image>();
}

void M_TouchButton::onDisable() {
  TouchControl::onDisable();
  // A held button is released here, so that whoever got onDown also gets onUp.
  if (axis.state == TouchAxis::Down || axis.state == TouchAxis::Press) release();
}

void M_TouchButton::touched(const Touch& touch) {
  if (touch.kind == Touch::down && activated() && !isOnTouch) press();
}

void M_TouchButton::fingered(const Touch& touch) {
  const bool over = seenAt(*this).has(touch.at), slides = touch.kind == Touch::drag,
             ends = touch.kind == Touch::up || touch.kind == Touch::exit;
  // Lifting the finger ends the press at once, but sliding off counts only in the state Press,
  // after an update has seen it.
  if (isOnTouch && (ends || (slides && !over && !isSwipeOut && axis.state == TouchAxis::Press))) release();
  else if (!isOnTouch && slides && over && isSwipeIn && solid()) press();
}

void M_TouchButton::press() {
  axis.ResetAxis();
  axis.state = TouchAxis::Down;
  isOnPress = false;
  isOnTouch = true;
  onDown();
  ApllyState();
  axis.UpdateButton();
}

void M_TouchButton::release() {
  isOnPress = isOnTouch = false;
  axis.state = TouchAxis::Up;
  axis.ResetAxis();
  onUp();
  ApllyState();
}

void M_TouchButton::UpdateControlState() {
  if (axis.state == TouchAxis::Down) {
    isOnPress = true;
    axis.state = TouchAxis::Press;
  }
  if (isOnPress) {
    axis.UpdateButton();
    onPressed();
    onPressedValue(axis.value);
  }
  if (axis.state == TouchAxis::Up) {
    isOnPress = false;
    axis.state = TouchAxis::None;
  }
  if (enableKeySimulation && solid() && !isOnTouch) followKey();
}

void M_TouchButton::followKey() {
  const bool held = heldInputOf(axis.name) != 0;
  if (held && axis.state == TouchAxis::None && isUncovered(*this)) {
    press();
    // isOnTouch stands for a finger only. If it stayed true, followKey would not run again and the
    // key's release would go unnoticed.
    isOnTouch = false;
  } else if (!held && axis.state == TouchAxis::Press) release();
}

void M_TouchButton::ApllyState() {
  if (!rawImage) return;
  const bool down = axis.state == TouchAxis::Down || axis.state == TouchAxis::Press;
  rawImage->picture = down ? pressedSprite : normalSprite;
  rawImage->tint = down ? pressedColor : normalColor;
}

void M_TouchButton::SetVisible() {
  if (rawImage) rawImage->enable(visible());
}

void M_TouchButton::SetActivated() {
  if (activated()) return;
  // Deactivating drops the press without calling onUp.
  isOnPress = isOnTouch = false;
  axis.state = TouchAxis::None;
  axis.ResetAxis();
  ApllyState();
}
