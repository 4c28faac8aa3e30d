/*
 * Runs the life of one striking volume: it follows a target if it has one, waits out a delay,
 * strikes what it touches and destroys its own object when its time is over. serve must supply the
 * hit, the settings and the attacker first, as the fixed step does no more than follow the target
 * without settings. The centre and the end are also checked between fixed steps, through onUpdate
 * and onLate.
 */
#include "battle/hits/HitTriggerController.h"

#include "battle/hits/HitStageObjectInfo.h"
#include "battle/hits/HitTriggerInfo.h"
#include "battle/hits/strike.h"
#include "battle/objects/StageObject.h"
#include "battle/records/Hit.h"
#include "battle/records/MoveInfo.h"
#include "engine/scene/loop.h"

DESCRIBE("HitTriggerInfo", HitTriggerInfo, void, triggerPrefab, spawnTriggerTargetType, duration, bodyPart, customBodyPart, castingOffSet,
         castingOffSetSpace, rotationSpace, rotation, basedUpon, baseUponRotation, baseUponPosition, parent, delayHit, forceSpace,
         stickGround, orientToGround);
DESCRIBE("HitTriggerController", HitTriggerController, IOnTriggerTest, centerTr);

void HitTriggerController::serve(const Ref<Hit>& of, const Ref<HitTriggerInfo>& info, const Ref<StageObject>& attacker) {
  hit = of;
  hitTriggerInfo = info;
  owner = attacker;
  move.hold(hit->currentMoveInfo);
  // A record that the hit already has is kept, together with the strikes booked in it.
  if (!hit->hitGameObjectInfo && hit->currentMoveInfo) hit->hitGameObjectInfo = BattleUtility::bookOf(*hit->currentMoveInfo);
}

void HitTriggerController::SetTarget(const Ref<SceneObject>& target, Vec3 offset) {
  m_Target = target;
  m_TargetPositionOffset = offset;
  UpdateTargetPosition();
}

void HitTriggerController::UpdateTargetPosition() {
  // The offset is added as it is and doesn't turn with the target.
  if (m_Target && centerTr) centerTr->setPosition(m_Target->position() + m_TargetPositionOffset);
}

void HitTriggerController::onCreate() {
  if (!centerTr) centerTr = &object();
}

void HitTriggerController::onEnable() {
  // Only the active time starts again; what is left of the delay is kept in the settings.
  activeTime = 0;
  UpdateTargetPosition();
}

void HitTriggerController::onFixed() {
  UpdateTargetPosition();
  if (!hitTriggerInfo) return;
  if (hitTriggerInfo->delayHit > 0) hitTriggerInfo->delayHit -= loop.delta;
  // The step that ends the delay already counts: with a delay of 0.05 and steps of 0.02, the third
  // step leaves -0.01 and adds 0.02 here.
  if (hitTriggerInfo->delayHit <= 0) activeTime += loop.delta;
  // Without a duration of its own, the volume doesn't strike from here; CheckHit has to be called
  // from elsewhere.
  if (hitTriggerInfo->duration > 0) CheckHit();
  CheckActive();
}

void HitTriggerController::onDisable() {
  if (hit && hit->hitGameObjectInfo) hit->hitGameObjectInfo->clear();
  IOnTriggerTest::onDisable();
}

void HitTriggerController::CheckActive() {
  if (!hitTriggerInfo) return;
  // A volume without a duration ends with its hit, so the hit must be set by then.
  const bool over = hitTriggerInfo->duration > 0 ? activeTime >= hitTriggerInfo->duration : hit->doEnd;
  if (over) destroy(Ref<SceneObject>(&object()));
}

void HitTriggerController::CheckHit() {
  if (!hit || !hit->currentMoveInfo || isSpent() || hitTriggerInfo->delayHit > 0) return;
  strikeAll(*this, &lockTarget);
}

std::optional<ContactPoints> HitTriggerController::contactWith(const Ref<StageObject>& target) {
  return BattleUtility::TestCollision(centerTr, target, hurtTriggerDir, hit->hitConfirmType);
}

Ref<SceneObject> HitTriggerController::forceFrame() const {
  // Null stands for world space; Self uses the volume's centre, and the other values use the
  // attacker's transform.
  if (hitTriggerInfo->forceSpace == Space::World) return nullptr;
  return hitTriggerInfo->forceSpace == Space::Self ? centerTr : owner->m_transform;
}
