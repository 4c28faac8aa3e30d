/*
 * Drives a fighter's alpha from his distance to the camera. While isRun is off, onUpdate only
 * waits for the boss's intro; then UpdateShow carries out the fade that InitShow asked for, and
 * after that the distance decides. Disabling clears isInitShow, so after a finished fade InitShow
 * must be called again before the distance counts.
 */
#include "spare/battle/CharacterTransparentEffect.h"

#include "battle/camera/InGameCameraManager.h"
#include "battle/records/MoveInfo.h"
#include "battle/units/kinds.h"
#include "engine/core/log.h"
#include "engine/core/space.h"

DESCRIBE("CharacterTransparentEffect", CharacterTransparentEffect, void, nearDistance, nearValue, distance, offset, duration, curBossIntro,
         isRun, isEnableUpdate, Init, InitShow, TestDistance, TestVisible);

void CharacterTransparentEffect::Init() {
  if (std::exchange(isInit, true)) return;
  if (InGameCameraManager::IsValid() && InGameCameraManager::I()->mainCamera())
    cameraTrans = &InGameCameraManager::I()->mainCamera()->object();
  OriginalRenderer.record(object());
}

void CharacterTransparentEffect::InitShow() {
  SetTransparent(0);
  startShow = true;
  showTime = 0;
}

void CharacterTransparentEffect::onUpdate() {
  if (!isEnableUpdate) return;
  if (!isRun) {
    isRun = introIsOver();
    return;
  }
  if (cameraTrans) currentDistance = space::distance(object().position(), cameraTrans->position());
  if (!isInitShow) return UpdateShow();
  CheckDistance();
  CheckNearDistance();
}

// The move has to be seen once before its end counts: checkBoss remembers that, so a boss who
// hasn't begun his intro yet is still waited for.
bool CharacterTransparentEffect::introIsOver() {
  const Ref<Enemy> boss = object().get<Enemy>();
  if (curBossIntro.empty() || !boss) return true;
  const bool inIntro = boss->currentMove() && boss->currentMove()->moveName == curBossIntro;
  checkBoss |= inIntro;
  return checkBoss && !inIntro;
}

// With distance 34 and offset 2, a camera 33 away gives .5, one 30 away gives 2, and one at 34 or
// beyond gives -1, as does having no camera. An offset of 0 never reaches the division.
float CharacterTransparentEffect::AlphaRatio() const {
  const float left = distance - currentDistance;
  if (!cameraTrans || left <= 0) return -1;
  return left >= offset ? 2 : left / offset;
}

void CharacterTransparentEffect::UpdateShow() {
  if (!startShow) return;
  const bool inSight = AlphaRatio() >= 0;
  // Out of sight the fade isn't played to its end: the stage closes at once and CheckDistance
  // takes over in the next frame.
  if (inSight && showTime < 1) return SetMaterial(showTime = std::min(showTime + loop.delta / duration, 1.f));
  isInitShow = true;
  startShow = false;
  if (inSight) SetOriginal();
}

void CharacterTransparentEffect::showAt(float alpha) {
  SetTransparent(alpha);
  SetMaterial(alpha);
}

void CharacterTransparentEffect::CheckDistance() {
  if (const float ratio = AlphaRatio(); ratio > 1) SetOriginal();
  else showAt(std::max(ratio, 0.f));
}

// Runs after CheckDistance, so that close to the camera nearValue is the last alpha set.
void CharacterTransparentEffect::CheckNearDistance() {
  if (useNearDistance && currentDistance < nearDistance) SetTransparent(nearValue);
}

void CharacterTransparentEffect::TestDistance() const { logInfo(format("{0} Dis:{1}", object().name, currentDistance)); }

void CharacterTransparentEffect::TestVisible() const {
  for (const Ref<Visible>& renderer : object().allBelow<Visible>(false))
    if (renderer->running()) logInfo(object().name + ":" + renderer->object().name);
}
