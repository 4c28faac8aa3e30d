/*
 * Turns a finger's drag or held keys into two axis values, and these into events and direct
 * movement. Touches and followKeys set thumbPosition; UpdateControlState divides it by the radius,
 * feeds the axes and tells listeners what has changed since OldTmpAxis. The flag `following` marks
 * that a finger leads the stick, from touched or appearAt until OnUp. A dynamic stick is brought
 * under the finger by an offset to its position, which hiding it clears again.
 */
#include "ui/touch/M_TouchJoystick.h"

#include "engine/interface/screen.h"
#include "engine/scene/loop.h"

DESCRIBE("M_TouchJoystick", M_TouchJoystick, Box, onMoveStart, onMove, onMoveSpeed, onMoveEnd, onTouchStart, onTouchUp, OnDownUp,
         OnDownDown, OnDownLeft, OnDownRight, OnPressUp, OnPressDown, OnPressLeft, OnPressRight, axisX, axisY, joystickType, joystickArea,
         radiusBase, radiusBaseValue, userArea, visibleInDynamic, visibleAlpha, visibleInDynamicAlpha, followMove,
         allowJoystickOverTouchPad, isNoReturnThumb, isNoOffsetThumb, isRotateUI, visibleRotateUIOnMove, rotateRectTransform, isTurnAndMove,
         tmLockInJump, tmSpeed, tmAdditionnalRotation, tmMoveCurve, followCamera, enableKeySimulation, useFixedUpdate);

static constexpr float degreesInRadian = 57.29578f;
// Screen y grows downwards and stick y upwards: {3, -10} on the screen becomes {3, 10}.
static Vec2 upwards(Vec2 onScreen) { return {onScreen.x, -onScreen.y}; }

M_TouchJoystick::M_TouchJoystick() {
  axisX.name = "Horizontal";
  axisY.name = "Vertical";
  axisY.directAxis = {0, 0, 1};
}

float M_TouchJoystick::GetRadius() const {
  return radiusBase == Width ? at.w / 2 : radiusBase == Height ? at.h / 2 : radiusBase == UserDefinedRadius ? radiusBaseValue : 0;
}

void M_TouchJoystick::SetDynamic(bool dynamic) {
  joystickType = dynamic ? Dynamic : Static;
  visibleInDynamic = true;
  visibleInDynamicAlpha = 1;
  alpha = 1;
  blocksTouches = true;
  // For a dynamic stick this means at rest, not gone: visibleInDynamic keeps it painted and
  // updated.
  visible(!dynamic);
}

// --- drawing

void M_TouchJoystick::paint(Painter& to) {
  if (!visible() && !(joystickType == Dynamic && visibleInDynamic)) return;
  const Vec2 thumb = at.middle() + upwards(thumbPosition);
  paintSymbol(to, "plain-circle", at, Colour(theme::night, .45f), Colour(theme::night, .6f), false);
  paintSymbol(to, "move", at.in(at.w * .12f), Colour(theme::brassPale, .35f), Colour(theme::brass, .35f), false);
  paintKit(to, "seal", {thumb.x - 36, thumb.y - 36, 72, 72});
  paintChildren(to);
}

void M_TouchJoystick::SetVisible() {
  if (!visible()) {
    showArrow(false);
    // Undoes what shift() has added, so that a dynamic stick goes back to its place.
    object().local.position = {};
  }
  if (joystickType == Dynamic && visibleInDynamic) alpha = visible() ? visibleAlpha : visibleInDynamicAlpha;
}

void M_TouchJoystick::showArrow(bool moving) {
  if (!isRotateUI || !rotateRectTransform) return;
  if (visibleRotateUIOnMove) show(rotateRectTransform, moving);
  // A push up gives 0 degrees, to the right 90 and to the left -90.
  if (moving) rotateRectTransform->turn = 90 - std::atan2(axisY.value, axisX.value) * degreesInRadian;
}

void M_TouchJoystick::SetActivated() {
  if (!activated()) OnUp(false);
}

void M_TouchJoystick::onStart() {
  if (joystickType == Dynamic) visible(false);
  leadCamera();
}

void M_TouchJoystick::onDisable() {
  TouchControl::onDisable();
  OnUp(false);
}

// --- touches

bool M_TouchJoystick::isInArea(Vec2 point) const {
  if (joystickArea == UserDefined) return userArea && seenAt(*userArea).has(point);
  const Ref<Canvas> canvas = object().getAbove<Canvas>();
  if (!canvas) return false;
  const auto [x, y] = upwards(point - canvas->at.middle());
  // The order must match JoystickArea; entry 0 is a filler, as UserDefined has returned above. A
  // point 100 left of the canvas's middle and 50 above it gives x = -100 and y = 50, and lies in
  // FullScreen, Left, Top and TopLeft.
  const bool inside[] = {false, true, x<0, x> 0, y > 0, y<0, y> 0 && x<0, y> 0 && x > 0, y < 0 && x < 0, y < 0 && x > 0};
  return joystickArea > 0 && joystickArea <= BottomRight && inside[joystickArea];
}

void M_TouchJoystick::shift(Vec2 by) { object().local.position += by; }

void M_TouchJoystick::appearAt(Vec2 point) {
  const Ref<Box> under = screen.hit(point);
  const Ref<TouchArea> area = cast<TouchArea>(under);
  // The stick must not appear where another control is under the finger.
  const bool free = !under || under.get() == this || (area && (!area->isTouchPad || allowJoystickOverTouchPad));
  if (!free || !isInArea(point)) return;
  shift(upwards(point - middle()));
  visible(true);
  // This lets solid() be true for a dynamic stick, so that it can take touches itself.
  following = true;
}

void M_TouchJoystick::fingered(const Touch& touch) {
  if (touch.kind == Touch::down && joystickType == Dynamic && activated() && !following) appearAt(touch.at);
  if (touch.kind == Touch::drag && following) drag(touch.at);
  if ((touch.kind == Touch::up || touch.kind == Touch::exit) && following) OnUp(true);
}

void M_TouchJoystick::touched(const Touch& touch) {
  if (touch.kind != Touch::down || !activated() || isOthers()) return;
  following = true;
  pressPosition = touch.at;
  onTouchStart();
  if (isNoOffsetThumb) drag(touch.at);
}

void M_TouchJoystick::drag(Vec2 to) {
  isOnTouch = true;
  // Unless the thumb jumps to the finger, only the finger's way since the press counts, added to
  // where a thumb that doesn't return was left.
  const Vec2 offset = isNoOffsetThumb ? upwards(to - middle()) : noReturnOffset + upwards(to - pressPosition);
  thumbPosition = {axisX.enable ? std::floor(offset.x) : 0, axisY.enable ? std::floor(offset.y) : 0};
  const float length = thumbPosition.length();
  // Returning here also keeps a length of 0 out of the division below.
  if (length <= GetRadius()) return;
  const Vec2 atRim = thumbPosition * (GetRadius() / length);
  if (joystickType == Dynamic && followMove && isInArea(to)) {
    // With radius 84 and the thumb 100 to the right, the stick moves by 16, and later drags count
    // from its new middle.
    shift(thumbPosition - atRim);
    pressPosition = middle();
  } else {
    thumbPosition = atRim;
  }
}

// `real` is true when a finger has ended the touch, and false when the stick is disabled or
// deactivated.
void M_TouchJoystick::OnUp(bool real) {
  isOnTouch = following = false;
  if (!isNoReturnThumb) {
    thumbPosition = {};
    axisX.state = axisY.state = TouchAxis::None;
  }
  noReturnOffset = thumbPosition;
  // With inertia on either axis the values are not reset here, and tellMove calls onMoveEnd once
  // both are 0.
  if (axisX.inertia <= 0 && axisY.inertia <= 0) {
    axisX.ResetAxis();
    axisY.ResetAxis();
    if (real) {  // otherwise the next update calls onMoveEnd
      // Cleared, or tellMove would see a move that has just ended and call onMoveEnd a second
      // time.
      OldTmpAxis = {};
      onMoveEnd();
    }
  }
  if (joystickType == Dynamic) visible(false);
  if (real) onTouchUp();
}

// --- following the stick in each frame

void M_TouchJoystick::leadCamera() {
  followCamera.Follow(axisX.directTransform || isTurnAndMove ? axisX.directTransform : axisY.directTransform);
}

void M_TouchJoystick::DoActionBeforeEndOfFrame() {
  axisX.DoGravity();
  axisY.DoGravity();
  // Last, so that the camera uses its target's position after both axes have acted.
  leadCamera();
}

void M_TouchJoystick::followKeys() {
  // Clearing the thumb first brings it back once the keys are let go. A key value of 1 with radius
  // 84 puts it at 84, on the rim.
  if (!isNoReturnThumb) thumbPosition = {};
  if (const float x = heldInputOf(axisX.name); x != 0) thumbPosition.x = x * GetRadius();
  if (const float y = heldInputOf(axisY.name); y != 0) thumbPosition.y = y * GetRadius();
}

namespace {
struct Way {
  TouchAxis::State down, press;
  const Event<>&onDown, &onPress;
};
}  // namespace

// An axis is down in the update in which it reaches its threshold, then pressed until it is back
// at 0, even below the threshold. With a threshold of .5, the values .6, .3 and 0 after a start at
// 0 give onDown, onPress and no event.
static void tellDirection(TouchAxis& axis, float before, const Way& forth, const Way& back) {
  const bool crossed = std::abs(before) < axis.threshold && std::abs(axis.value) >= axis.threshold;
  if (!crossed && axis.state == TouchAxis::None) return;
  // An inverted axis is turned back, so that the events name the way the stick is pushed.
  const float pushed = axis.inverted ? -axis.value : axis.value;
  const Way& way = pushed > 0 ? forth : back;
  axis.state = pushed == 0 ? TouchAxis::None : crossed ? way.down : way.press;
  if (pushed != 0) (crossed ? way.onDown : way.onPress)();
}

void M_TouchJoystick::UpdateControlState() {
  const bool byKeys = enableKeySimulation && !isOnTouch && activated();
  const bool seen = visible() || (joystickType == Dynamic && visibleInDynamic);
  if (!seen || GetRadius() <= 0) return;
  if (byKeys) followKeys();
  axisX.UpdateAxis(thumbPosition.x / GetRadius());
  axisY.UpdateAxis(thumbPosition.y / GetRadius());
  tellMove();
  using Axis = TouchAxis;
  tellDirection(axisX, OldTmpAxis.x, {Axis::DownRight, Axis::PressRight, OnDownRight, OnPressRight},
                {Axis::DownLeft, Axis::PressLeft, OnDownLeft, OnPressLeft});
  tellDirection(axisY, OldTmpAxis.y, {Axis::DownUp, Axis::PressUp, OnDownUp, OnPressUp},
                {Axis::DownDown, Axis::PressDown, OnDownDown, OnPressDown});
  // Stored last, since tellMove and tellDirection compare the new values with those of the update
  // before.
  OldTmpAxis = {axisX.value, axisY.value};
}

void M_TouchJoystick::tellMove() {
  const Vec2 value{axisX.value, axisY.value};
  const bool moving = value != Vec2(), moved = OldTmpAxis.length() >= 1e-5f;
  if (moving && !moved) onMoveStart();
  actDirectly(moving);
  if (moving || moved) showArrow(moving);
  if (moving) {
    onMove(value);
    onMoveSpeed({axisX.speedValue(), axisY.speedValue()});
  } else if (moved) onMoveEnd();
}

void M_TouchJoystick::actDirectly(bool moving) {
  if (isTurnAndMove) {
    if (moving || (tmLockInJump && axisX.airborne())) DoTurnAndMove();
    return;
  }
  for (const TouchAxis* axis : {&axisX, &axisY}) {
    // This range test depends on the order of the states in TouchAxis::State.
    const bool justDown = axis->state >= TouchAxis::DownUp && axis->state <= TouchAxis::DownRight;
    // In the air, a locked axis goes on acting although its value is back at 0.
    const bool carriedOn = axis->value == 0 && axis->lockInJump && axis->airborne();
    if ((moving && (axis->actionOnPress || justDown)) || carriedOn) axis->DoDirectAction();
  }
}

void M_TouchJoystick::DoTurnAndMove() {
  if (!axisX.directTransform) return;
  Pose& pose = axisX.directTransform->local;
  // With x as the first argument, a push up gives 0 degrees and a push to the right 90, before the
  // additional rotation.
  pose.rotation = Quat::around({0, 1, 0}, std::atan2(axisX.value, axisY.value) * degreesInRadian + tmAdditionnalRotation);
  const float speed = tmMoveCurve.Evaluate(Vec2{axisX.value, axisY.value}.length()) * tmSpeed;
  // While locked in the air the last movement is kept: the object still turns, but its course and
  // speed don't change.
  if (!tmLockInJump || !axisX.airborne()) tmLastMove = pose.rotation * Vec3(0, 0, speed);
  pose.position += tmLastMove * loop.delta;
}
