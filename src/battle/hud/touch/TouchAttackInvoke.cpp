/*
 * Turns touches on a skill button into moves. AttackDown records the press in IsDown, which the
 * tutorials read to see whether the button is held, and passes through fire to the HUD; AttackUp
 * releases the key and the button. Both only set a goal for the button's size, and onUpdate moves
 * the real size towards it frame by frame. The highlight from ShowEffects runs on its own
 * countdown in onUpdate, and onDisable resets both.
 */
#include "battle/hud/touch/TouchAttackInvoke.h"

#include "battle/hud/InGameUIManager.h"
#include "battle/hud/touch/InGameCharacterControlManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/moves/P_Utility.h"
#include "battle/units/Character.h"
#include "engine/motion/animator.h"
#include "services/Language.h"
#include "stage/sound/SoundManager.h"
#include "ui/effects/small.h"
#include "ui/tips/TipPort.h"

DESCRIBE("TouchAttackInvoke", TouchAttackInvoke, void, Slot, attackStr, defaultTexture, useCd, useMoveIcon, checkCanUse, isPetSkill,
         effClickRes, soundClickRes, effectAnimator, scaleValue, scaleTime, effects, effectTime, AttackDown, AttackUp, ShowEffects);

void TouchAttackInvoke::AttackDown() {
  const Ref<InGameManager_Base> battle = battleManager();
  if (battle && battle->running() && !battle->playSkill) return;
  // Set before the disabledButton check, so a press counts as held even when it casts nothing.
  IsDown = true;
  playAll("OnDown");
  if (!battle || battle->disabledButton) return;
  if (!tipInfo.empty()) tip()->ViewSys(tipInfo);
  fire();
  ButtonUpdate(true);
}

void TouchAttackInvoke::fire() {
  const Ref<InGameUIManager> hud = InGameUIManager::present();
  // Without checkCanUse the move goes straight to the HUD, with neither the gauge check nor the
  // click effect and sound below.
  if (!hud || (checkCanUse && !hud->CanUseMove(character, attackStr))) return;
  if (checkCanUse && !character->moveSetScript()->HasEnoughGauge(character->GetMove(attackStr))) return tip()->ViewSys(say("Hud/rallyLow"));
  if (isPetSkill) hud->InvokePetSkill(character, attackStr);
  else hud->InvokeAttack(character, Slot, attackStr);
  if (!checkCanUse) return;
  if (effClickRes) SpriteEff::AddNewEff(effClickRes, &object(), 1.5f);
  SoundManager::PlayKeySound2D(soundClickRes, {.busName = "UI"});
}

void TouchAttackInvoke::AttackUp() {
  // Cleared before the early return, so the button doesn't stay held once the control manager is
  // gone.
  IsDown = false;
  if (!InGameCharacterControlManager::IsValid()) return;
  playAll("OnUp");
  if (character) character->SetKeyState(P_Utility::GetInputKeyCode(attackStr), false);
  ButtonUpdate(false);
}

void TouchAttackInvoke::playAll(const std::string& state) {
  for (const Ref<Animator>& each : effectAnimator)
    if (each && each->HasState(state)) each->CrossFade(state, .1f);
}

void TouchAttackInvoke::ButtonUpdate(bool isDown) {
  if (scaleValue >= .01f && scaleTime >= .01f) scaleGoal = isDown ? scaleValue : 1;
}

void TouchAttackInvoke::ShowEffects() {
  if (!running()) return;
  effectDeltaTime = effectTime;
  SetEffects(true);
}

void TouchAttackInvoke::SetEffects(bool on) {
  for (const Ref<SceneObject>& each : effects) show(each, on);
}

void TouchAttackInvoke::onUpdate() {
  if (const float now = object().local.scale.x; now != scaleGoal && scaleTime >= .01f) {
    // The step is per frame, not per second. With scaleValue 0.8 and scaleTime 4 it is 0.05, so
    // the size goes from 1 to 0.8 in 4 frames, and the clamp keeps it from passing the goal.
    const float step = std::abs(1 - scaleValue) / scaleTime;
    object().local.scale = Vec3(1, 1, 1) * std::clamp(scaleGoal, now - step, now + step);
  }
  if (effectDeltaTime <= 0) return;
  effectDeltaTime -= loop.delta;
  if (effectDeltaTime <= 0) SetEffects(false);
}

void TouchAttackInvoke::onDisable() {
  // A button that is disabled while held would otherwise come back at its pressed size.
  scaleGoal = 1;
  effectDeltaTime = 0;
  object().local.scale = {1, 1, 1};
  SetEffects(false);
}
