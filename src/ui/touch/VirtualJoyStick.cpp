/*
 * Turns the first finger's touches into stick movements, and these into moves, taps, flicks and
 * holds. hear starts and ends a touch, and onUpdate calls OnTouch in each frame between.
 * VirtualJoyStick works out stickDirection first and then calls its SkillLauncher, which reads the
 * distance back through virtualStick and fires the events. The PowerController draws the result.
 * release() ends each touch and frees the finger id, without which no new touch could start.
 */
#include "ui/touch/VirtualJoyStick.h"

#include "engine/interface/blocks.h"
#include "engine/interface/screen.h"
#include "engine/motion/animator.h"
#include "framework/Util.h"
#include "ui/touch/PowerController.h"
#include "ui/touch/SlimeController.h"

DESCRIBE("SkillLauncher", SkillLauncher, void, EnableSwiftMoveTime, EnableTapTime, enableChargeTime, zeroMinDistance, swiftMoveDistance,
         virtualStick);
DESCRIBE("VirtualJoyStick", VirtualJoyStick, void, ignoreOverDownUI, powerController, launcher);

// --- gestures

void SkillLauncher::ControlOnTouchDown(const Gesture& gesture) {
  touchTime = 0;
  isChargeDone = isDoMove = false;
  OnControlTouchDown(gesture);
}

void SkillLauncher::ControlOnTouch(const Gesture& gesture) {
  OnControlTouch(gesture);
  touchTime += loop.fixedStep;
  // Comes before the hold is recognised below, so OnChargeDown fires first and OnCharge follows
  // from the next call on.
  if (isChargeDone) OnCharge(touchTime - enableChargeTime);
  // A hold is recognised only near the starting point, but time spent moving counts as well: a
  // finger that comes back after enableChargeTime starts the hold at once.
  if (virtualStick->GetStickDistance() >= zeroMinDistance) return Move(gesture);
  OnControlTouchMinRoundingOffMagnitude();
  if (isChargeDone) return;
  isChargeDone = touchTime >= enableChargeTime;
  if (isChargeDone) OnChargeDown(0);
  else virtualStick->IsCharging = true;
}

void SkillLauncher::Move(const Gesture& gesture) {
  // Stays set until the next touch, so a finger that moved out and came back is no tap.
  isDoMove = true;
  virtualStick->UpdatePowerStick();
  OnControlMove(gesture, GetMoveVector().unit(), isChargeDone);
}

void SkillLauncher::ControlOnTouchUp(const Gesture& gesture) {
  if (!isDoMove && virtualStick->GetStickDistance() > zeroMinDistance) Move(gesture);
  if (isChargeDone) {
    // Worked out first, because ControlInvokeSkill ends in ResetCharge, which sets touchTime to 0.
    const float charge = touchTime - enableChargeTime;
    ControlInvokeSkill(gesture.position);
    OnChargeUp(charge);
  } else {
    virtualStick->powerController->EndController(false);
    tellRelease(gesture);
  }
  OnControlTouchUp(gesture);
}

void SkillLauncher::tellRelease(const Gesture& gesture) {
  const float distance = virtualStick->GetStickDistance();
  // With the default values, 40 units in .2 seconds is a flick. A finger that went out to 40 and
  // came back to 10 fires neither event.
  if (isDoMove && distance > swiftMoveDistance && touchTime < EnableSwiftMoveTime) OnControlSwiftMove(gesture, GetMoveVector());
  if (!isDoMove && touchTime < EnableTapTime && distance < std::min(swiftMoveDistance, zeroMinDistance)) OnControlTap(gesture);
}

void SkillLauncher::ControlInvokeSkill(Vec2 position) {
  const auto isSkill = [](const Ref<Box>& box) {
    const std::string& name = box->object().name;
    // The length matters: "Skill10" also sorts between the two names.
    return name.size() == 6 && name >= "Skill1" && name <= "Skill4";
  };
  if (std::ranges::any_of(screen.hits(position), isSkill)) InvokeSkillAction();
  ResetCharge();
}

Vec3 SkillLauncher::GetMoveVector() const {
  // About 184, the diagonal of the pad's default size. The strength counts from the edge of the
  // dead zone: a distance of 112 gives (112 - 20) / 184 = .5, and from about 204 on it is 1.
  const float fullPull = Vec3(SlimeController::DEFAULT_SCALE, SlimeController::DEFAULT_SCALE, 1).length();
  return Vec3(virtualStick->stickDirection).unit() * std::clamp((virtualStick->GetStickDistance() - zeroMinDistance) / fullPull, 0.f, 1.f);
}

void SkillLauncher::ResetCharge() {
  touchTime = 0;
  isChargeDone = false;
  virtualStick->powerController->SetVisible(false);
  virtualStick->powerController->EndController(false);
}

// --- the stick

void VirtualJoyStick::onCreate() {
  if (!CheckInstance()) return;
  if (!object().box) hang(object().add<Box>(), hangFull());
  if (!powerController) powerController = hang(put<PowerController>(*this, "power"), hangAt(.5f, .5f));
  if (!launcher) launcher = object().getOrAdd<SkillLauncher>();
  // The launcher reads the distance through this link, so it must be set before the first touch.
  launcher->virtualStick = this;
}

void VirtualJoyStick::onEnable() { screen.onFinger.add(this, &VirtualJoyStick::hear); }

void VirtualJoyStick::onDisable() {
  screen.onFinger.remove(this, &VirtualJoyStick::hear);
  // Once the listener is gone, the finger's lifting isn't heard. Without this, the stick would
  // still count as pressed when enabled again.
  if (isPressing() && powerController) release();
}

void VirtualJoyStick::hear(const Touch& touch) {
  if (touch.kind == Touch::down) OnTouchDown({0, touch.at});
  if (touch.kind == Touch::up) OnTouchUp({0, touch.at});
  // A cancelled touch skips the launcher, so it fires no tap, flick or OnControlTouchUp.
  if (touch.kind == Touch::exit && isPressing()) release();
}

void VirtualJoyStick::onUpdate() {
  // Runs even if the finger rests, because the launcher measures a hold by these calls.
  if (isPressing() && screen.touching()) OnTouch({0, screen.pointer()});
  UpdatePowerStick();
}

Vec2 VirtualJoyStick::TouchPointToScreenPosition(Vec2 position) const {
  const Vec2 offset = position - object().box->at.middle();
  return {offset.x, -offset.y};
}

void VirtualJoyStick::SetVirtualStickDisp(bool on) {
  IsDispVirtualStick = on;
  powerController->SetVisible(on);
}

void VirtualJoyStick::UpdatePowerStick() {
  if (IsDispVirtualStick) powerController->MoveController(movedPosition);
}

void VirtualJoyStick::OnTouchUpArrowAction() { powerController->EndController(false); }
void VirtualJoyStick::HideMoveCircleForced() { powerController->SetVisible(false); }

bool VirtualJoyStick::IsOverUI(Vec2 position) const {
  return std::ranges::any_of(screen.hits(position), [this](const Ref<Box>& box) {
    return box->object().getAbove<VirtualJoyStick>().get() == this && box->object().parent() != powerController->m_RotateObj;
  });
}

bool VirtualJoyStick::mayStartAt(Vec2 position) const {
  if (powerController->isFixed()) return Util::IsOverDownUI(position, Ref<SceneObject>(&powerController->m_FingerLight->object()));
  return !Util::IsOverDownUI(position, ignoreOverDownUI);
}

void VirtualJoyStick::OnTouchDown(const Gesture& gesture) {
  // A second touch can't take over the stick while one is under way.
  if (isPressing() || !mayStartAt(gesture.position)) return;
  powerControllFingerId = gesture.fingerIndex;
  stickDirection = {};
  isDoTouch = false;
  // Both start at the same point, so the knob begins in the middle of the pad.
  StickPosition = movedPosition = TouchPointToScreenPosition(gesture.position);
  powerController->StartController(StickPosition);
  launcher->ControlOnTouchDown(gesture);
}

void VirtualJoyStick::OnTouch(const Gesture& gesture) {
  if (!isPressing() || gesture.fingerIndex != powerControllFingerId) return;
  // The pad is shown only now, not when the finger lands.
  if (!IsDispVirtualStick) SetVirtualStickDisp(true);
  movedPosition = TouchPointToScreenPosition(gesture.position);
  const Vec2 offset = movedPosition - StickPosition;
  // Keeps the direction and limits the length: (300, 400) is 500 long and becomes (150, 200).
  // movedPosition, which places the knob, isn't limited here.
  stickDirection = offset.length() < stickMaxRadius ? offset : offset * (stickMaxRadius / offset.length());
  isDoTouch = true;
  launcher->ControlOnTouch(gesture);
}

void VirtualJoyStick::OnTouchUp(const Gesture& gesture) {
  if (!isPressing() || gesture.fingerIndex != powerControllFingerId) return;
  // A finger can land and lift between two frames. This one call gives the launcher a distance and
  // a time to judge.
  if (!isDoTouch) OnTouch(gesture);
  launcher->ControlOnTouchUp(gesture);
  // Must come after the launcher, which still reads stickDirection, as release() sets it to zero.
  release();
}

void VirtualJoyStick::release() {
  powerController->EndController(true);
  IsDispVirtualStick = false;
  stickDirection = {};
  powerControllFingerId = EMPTY_FINGER_ID;
}
