/*
 * Shows an aiming pad whose slime and knob follow the finger. StartController has to come first,
 * since it sets the base from which MoveController measures the pull; EndController then fades or
 * crushes the pad. With the filter New2 the pad is fixed: it keeps its place and its knob stops at
 * the rim. Otherwise it appears at the finger, turns towards the pull and stretches along its own
 * y.
 */
#include "ui/touch/PowerController.h"

#include "engine/interface/blocks.h"
#include "ui/touch/SlimeController.h"

DESCRIBE("PowerController", PowerController, Box, m_RotateObj, m_FingerLight, slimeController, crushAnimScale, moveToOrigPosWaitTime);

void PowerController::onCreate() {
  // A pad that comes with a slimeController is taken as complete, and nothing is built.
  if (slimeController) return;
  const Ref<Box> turning = hang(put<Box>(*this, "rotate"), hangAt(.5f, .5f));
  m_RotateObj = &turning->object();
  slimeController = hang(put<SlimeController>(*turning, "slime"), hangAt(.5f, .5f));
  slimeController->m_FilterType = SlimeController::Legacy;  // with New, nothing is seen under a finger that has hardly moved
  slimeController->object().add<ParametricPlane>()->shape = {
      .subdivisionsWidth = 10, .subdivisionsHeight = 10, .align = ParametricPlane::alignZ};
  m_FingerLight = hang(put<Image>(*this, "knob"), hangAt(.5f, .5f), 56, 56);
  m_FingerLight->symbol = "plain-circle";
}

void PowerController::onStart() {
  m_originalPos = object().local.position.xy();
  m_FingerLight->stops = isFixed();
  if (isFixed()) return;
  const auto breathe = [this](float part) {
    // With m_FingerLightScale at 1 the size swings between .875 and 1.125; near 0 it is kept from
    // going negative.
    const float size = std::max((part - .5f) * .25f + m_FingerLightScale, 0.f);
    m_FingerLight->object().local.scale = {std::max(size, .01f), size, 1};
  };
  tween(.4, {this, breathe}, {.ease = EaseType::easeInOutQuart, .loops = 0, .back = true});
}

bool PowerController::isFixed() const { return slimeController->m_FilterType == SlimeController::New2; }

void PowerController::SetFingerIcon(const std::string& symbol) { m_FingerLight->symbol = symbol; }

void PowerController::lightKnob(float opacity) {
  // A fade that is still running would overwrite the opacity set here.
  killTweens(m_FingerLight.get());
  m_FingerLight->alpha = opacity;
}

void PowerController::StartController(Vec2 position) {
  // A fixed pad at {100, 100} touched at {110, 95} gets the offset {-10, 5}, so BasePos is {100,
  // 100} and the pull starts at zero wherever the finger lands.
  m_BasePosOffset = isFixed() ? m_originalPos - position : Vec2();
  object().local.position = BasePos = ToPos = position + m_BasePosOffset;
  isStartController = true;
  slimeController->FadeInAnim();
  m_RotateObj->local.rotation = {};
  m_FingerLightScale = 0;
  m_FingerLight->object().local.position = {};
  // A return still waiting from the last touch would crush and fade the pad during this one.
  if (isFixed()) return cancel(&PowerController::IEMoveToOriginalPos);
  lightKnob(0);
  tween(m_FingerLight, "alpha", 1, .1, {.ease = EaseType::linear});
}

void PowerController::MoveController(Vec2 position) {
  ToPos = position + m_BasePosOffset;
  const Vec2 pull = ToPos - BasePos;
  const float distance = pull.length(), padSize = slimeController->object().local.scale.y, rim = SlimeController::DEFAULT_SCALE / 2;
  if (isFixed()) {
    slimeController->m_TargetVector = pull * (1 / padSize);
    m_FingerLight->object().local.position = distance > rim ? pull * (rim / distance) : pull;
  } else {
    m_RotateObj->local.rotation = turnTowards(pull);
    // The rotation already holds the direction, so only the length goes in here, as a share of the
    // pad's size.
    slimeController->m_TargetVector = {0, distance / padSize};
    lightKnob(1);
    // A pull of 75 gives .5, and from 150 on it stays at 1.
    m_FingerLightScale = std::min(distance / 150, 1.f);
    m_FingerLight->object().local.position = pull;
  }
  slimeController->SetVisible(true);
}

void PowerController::EndController(bool isCrushAnimation) {
  if (isFixed() && !isStartController) return;
  if (!isFixed() && isCrushAnimation) slimeController->CrushAnim(crushAnimScale);
  // A fixed pad with isCrushAnimation skips both animations here; IEMoveToOriginalPos plays them
  // after the wait.
  if (!isFixed() || !isCrushAnimation) slimeController->FadeOutAnim(!isFixed() && !isCrushAnimation && GetStickDistance() > 5);
  slimeController->m_TargetVector = {};
  if (isFixed()) {
    m_FingerLight->object().local.position = {};
    SetVisible(false);
    cancel(&PowerController::IEMoveToOriginalPos);
    after(moveToOrigPosWaitTime, &PowerController::IEMoveToOriginalPos);
  } else {
    lightKnob(0);
  }
  isStartController = false;
  m_BasePosOffset = {};
}

void PowerController::IEMoveToOriginalPos() {
  slimeController->CrushAnim(crushAnimScale);
  slimeController->FadeOutAnim(false);
  object().local.position = m_originalPos;
}

void PowerController::SetVisible(bool isVisible) {
  if (isFixed()) m_FingerLight->object().local.scale = isVisible ? Vec3(.9f, .9f, 1) : Vec3(1, 1, 1);
  else if (!isVisible) slimeController->m_TargetVector = {};
  // For a fixed pad `isVisible` means held: its knob stays in sight, at .7 while held and at 1 at
  // rest.
  lightKnob(!isFixed() ? isVisible : isVisible ? .7f : 1);
  slimeController->SetVisible(isVisible);
}
