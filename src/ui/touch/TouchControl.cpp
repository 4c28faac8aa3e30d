/*
 * Turns held keys and finger offsets into axis values, and passes touches on to controls that can
 * be held. TouchAxis eases its value towards the push and can move an object by it. TouchControl
 * listens to the first finger and to further ones, and lets only the finger that holds it through.
 * Its state is updated once per frame or per fixed step, as useFixedUpdate says.
 */
#include "ui/touch/TouchControl.h"

#include "engine/interface/keys.h"
#include "engine/interface/multitouch.h"
#include "engine/interface/screen.h"
#include "engine/physics/motor.h"
#include "engine/scene/loop.h"

DESCRIBE("TouchAxis", TouchAxis, void, name, enable, inverted, deadValue, threshold, speed, inertia, actionOnPress, lockInJump,
         directTransform, directAxis, gravity);
DESCRIBE("TouchArea", TouchArea, Box, isTouchPad);

// --- keys

namespace {
struct KeyBinding {
  std::string_view input, key;
  float push = 1;
};
constexpr KeyBinding keyBindings[] = {{"Horizontal", "d"}, {"Horizontal", "right"}, {"Horizontal", "a", -1}, {"Horizontal", "left", -1},
                                      {"Vertical", "w"},   {"Vertical", "up"},      {"Vertical", "s", -1},   {"Vertical", "down", -1},
                                      {"PetSkill", "q"},   {"Roll", "left shift"},  {"Strike", "space"},     {"OwnSkill", "e"},
                                      {"RallyCall", "r"},  {"CameraReset", "c"}};
}  // namespace

float heldInputOf(std::string_view name) {
  float pushed = heldKeys.contains(name);
  for (const KeyBinding& each : keyBindings)
    if (each.input == name && heldKeys.contains(each.key)) pushed += each.push;
  // Two keys for one direction add up to 2 and are cut to 1, while opposite keys cancel out.
  return std::clamp(pushed, -1.f, 1.f);
}

static bool liesUnder(const Box& control, Vec2 finger) {
  return std::ranges::any_of(screen.hits(finger), [&](const Ref<Box>& box) { return box.get() == &control; });
}

// Tests only the middle point, so a control covered just at its edge still counts as uncovered.
bool isUncovered(const Box& control) { return liesUnder(control, seenAt(control).middle()); }
bool canPress(const Ref<Button>& button) { return button && button->object().active() && button->interactable && isUncovered(*button); }

// --- axes

float TouchAxis::speedValue() const { return value * speed * loop.delta; }

void TouchAxis::UpdateAxis(float offset) {
  // Rescales what lies beyond the dead zone, so the value starts at 0 there: with deadValue .1, an
  // offset of .55 gives .45 / .9 = .5. deadValue must not be 1.
  const float pushed = enable ? std::clamp(Remap(std::abs(offset), deadValue, 1, 0, 1), 0.f, 1.f) : 0;
  const float goal = pushed == 0 ? 0 : std::copysign(pushed, inverted ? -offset : offset);
  // The largest step per frame: .04 for a delta of .02 and an inertia of .5. Without inertia it is
  // 2, the whole span from -1 to 1, so the goal is reached at once.
  const float most = inertia > 0 ? loop.delta / inertia : 2;
  value = std::abs(goal - value) <= most ? goal : value + std::copysign(most, goal - value);
}

void TouchAxis::UpdateButton() {
  // Any other state drops the value to 0 at once, without inertia.
  if (state != Down && state != Press) return ResetAxis();
  UpdateAxis(1);
  if (actionOnPress || state == Down) DoDirectAction();
}

bool TouchAxis::airborne() const {
  const Ref<Motor> motor = directTransform ? directTransform->get<Motor>() : nullptr;
  return motor && !motor->landed();
}

void TouchAxis::DoDirectAction() const {
  if (directTransform) directTransform->local.position += directTransform->local.rotation * directAxis * speedValue();
}

void TouchAxis::DoGravity() const {
  // airborne() is false without a directTransform, so it also guards the access after it.
  if (gravity != 0 && airborne()) directTransform->local.position.y -= gravity * loop.delta;
}

// --- controls

void TouchControl::visible(bool on) {
  // The new value is stored before the hook runs, and setting the same value again doesn't call
  // it.
  if (std::exchange(m_visible, on) != on) SetVisible();
}

void TouchControl::activated(bool on) {
  if (std::exchange(m_activated, on) != on) SetActivated();
}

Vec2 TouchControl::middle() const { return seenAt(*this).middle(); }

void TouchControl::onEnable() {
  screen.onFinger.add(this, &TouchControl::hear);
  multiTouch.onFurther.add(this, &TouchControl::hearFinger);
}

void TouchControl::onDisable() {
  screen.onFinger.remove(this, &TouchControl::hear);
  multiTouch.onFurther.remove(this, &TouchControl::hearFinger);
}

// Handles touches by any finger, as one can steer while another strikes. The screen itself calls touched() only for the first finger.
void TouchControl::hearFinger(int finger, const Touch& touch) {
  // Must come first, as isOthers() compares it with the holder. It goes back to 0 at the end, so
  // that calls from outside count as the first finger's.
  telling = finger;
  if (!isOthers()) {
    holder = finger;
    fingered(touch);
    if (finger > 0 && touch.kind == Touch::down && liesUnder(*this, touch.at)) touched(touch);
  }
  telling = 0;
}

void TouchControl::onUpdate() {
  if (!useFixedUpdate) UpdateControlState();
}

void TouchControl::onFixed() {
  if (useFixedUpdate) UpdateControlState();
}
