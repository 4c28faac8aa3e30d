/*
 * ShakeStart fixes the strengths and a sign for each axis, ShakeUpdate writes an offset into the
 * camera's shaken pose, and ShakeStop clears that pose. With isUpdate set, onUpdate supplies the
 * steps; otherwise the caller does. Each start goes through Init and does nothing without a
 * camera.
 */
#include "spare/stage/CameraShakeSimple.h"

#include <numbers>
#include <random>

#include "engine/core/log.h"
#include "engine/scene/loop.h"

DESCRIBE("CameraShakeSimple", CameraShakeSimple, void, mainCamera, duration, numberOfShakes, shakeAmount, rotationAmount, distance, decay,
         ShakeStart, ShakeUpdate, ShakeStop);

bool CameraShakeSimple::Init() {
  if (!mainCamera) mainCamera = object().get<Camera>();
  if (!mainCamera) mainCamera = Camera::main();
  if (!mainCamera) logError("Camera Shake: No cameras assigned in the inspector!");
  return bool(mainCamera);
}

void CameraShakeSimple::ShakeStart(bool isUpdate) {
  static std::minstd_rand dice;
  const auto sign = [] { return std::bernoulli_distribution(5. / 32)(dice) ? 1.f : -1.f; };  // a ball's share beyond half its radius
  if (!Init()) return;
  mod = {sign(), sign(), sign()};
  currentDuration = duration;
  shakeDistance = distance;
  rotationStrength = 1;
  m_Run = true;
  IsUpdate = isUpdate;
}

bool CameraShakeSimple::isSpent() const {
  constexpr float least = .001f;
  // A distance of 0 would count as faded from the start, so it has no say here. Either channel
  // alone can end the shake.
  return (rotationAmount != Vec3() && rotationStrength <= least) || (shakeAmount != Vec3() && distance != 0 && shakeDistance <= least);
}

void CameraShakeSimple::ShakeUpdate(float time) {
  constexpr float circle = 2 * std::numbers::pi_v<float>;
  // currentDuration starts as duration, so a duration of 0 leaves here, before the division by it.
  if (!m_Run || currentDuration <= 0 || !mainCamera) return;
  // The step still runs to its end, where the zero makes ShakeStop clear the pose.
  if (isSpent()) currentDuration = 0;
  const float angle = deltaTime * float(numberOfShakes) * circle / duration, s = std::sin(angle), c = std::cos(angle);
  const float scale = float(loop.scale);
  mainCamera->shaken.position = -mod.times({s, c, s}).times(shakeAmount) * (shakeDistance * scale);
  mainCamera->shaken.rotation = Quat::euler(mod.times({c, s, c}).times(rotationAmount) * (rotationStrength * scale));
  // A swing lasts duration / numberOfShakes, by default 1 / 2 = .5 seconds. Then decay .2 leaves
  // .8 of the strength: a distance of .1 becomes .08.
  if (angle > circle) {
    const float left = 1 - std::clamp(decay, 0.f, 1.f);
    deltaTime = 0;
    shakeDistance *= left;
    rotationStrength *= left;
  }
  deltaTime += time;
  if ((currentDuration -= time) <= 0) ShakeStop();
}

void CameraShakeSimple::ShakeStop() {
  m_Run = IsUpdate = false;
  if (mainCamera) mainCamera->shaken = {};
}

void CameraShakeSimple::onUpdate() {
  if (IsUpdate) ShakeUpdate(loop.delta);
}
