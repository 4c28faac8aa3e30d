#include "spare/battle/RadialBlurController.h"

#include "battle/camera/InGameCameraManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "ui/effects/RadialBlur.h"

DESCRIBE("M.Battle.RadialBlurController", RadialBlurController, void, maxBlur, radius, enterTime, stayTime, exitTime, Open);

static void letEnemyAct(bool on) {
  if (InGameManager_Base::IsValid()) InGameManager_Base::I()->units.SetEnemyAI(on);
}

// The blur of the rig's own scale effect is hidden between its uses, and isn't for sharing.
void RadialBlurController::Open(int index) {
  if (!radialBlur && InGameCameraManager::IsValid()) {
    const Ref<InGameCameraManager> cameras = InGameCameraManager::I();
    if (const Ref<Camera> camera = cameras->mainCamera()) radialBlur = camera->object().getOrAdd<RadialBlur>();
  }
  if (radialBlur && std::exchange(curIndex, index) != index) run(blurConvert());
}

Routine RadialBlurController::blurConvert() {
  ++pulses;
  letEnemyAct(false);
  radialBlur->Open();
  radialBlur->SetRadialBlur(radius, 0);
  radialBlur->enable(true);
  co_await ramp(0, maxBlur, enterTime);
  co_await seconds(stayTime);
  co_await ramp(maxBlur, 0, exitTime);
  endPulse();
}

Routine RadialBlurController::ramp(float from, float to, float time) {
  for (float gone = 0; gone < time && radialBlur;) {
    gone = std::min(gone + loop.delta, time);
    radialBlur->SetRadialBlur(-1, mix(from, to, gone / time));
    co_await frame();
  }
}

void RadialBlurController::endPulse() {
  --pulses;
  letEnemyAct(true);
  if (!radialBlur) return;
  radialBlur->SetRadialBlur(-1, 0);
  radialBlur->Close();
}

// An effect that goes in the middle of its pulse leaves no frozen enemy behind.
void RadialBlurController::onDisable() {
  stopRoutines();
  while (pulses > 0) endPulse();
}
