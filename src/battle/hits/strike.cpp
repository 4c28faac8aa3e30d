/*
 * Takes a move's hit through its life: CreateHitTrigger builds its triggers and hurt boxes,
 * SetHurtActiveTrue shows them, strikeWithMove tests them for contact and DestroyHitTrigger
 * removes them. Flags in the Hit let the building, showing and removing happen once, however often
 * they are called. The controllers are stored in the hit's own records, where the later steps find
 * them.
 */
#include "battle/hits/strike.h"

#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/HitStageObjectInfo.h"
#include "battle/hits/HitTriggerController.h"
#include "battle/hits/HitTriggerInfo.h"
#include "battle/hits/PullIn.h"
#include "battle/hits/effects.h"
#include "battle/hits/placement.h"
#include "battle/hits/triggers.h"
#include "battle/objects/StageObject.h"
#include "battle/objects/TagManager.h"
#include "battle/records/Hit.h"
#include "battle/records/MoveInfo.h"

// Returns the first valid target, from the touched units if the type asks for Trigger, otherwise
// from the spawn candidates. On null, Place falls back to the owner.
static Ref<StageObject> triggerTarget(const Hit& hit, GetTargetType type, const StageObject& owner, const HitBoxesScript& body) {
  const StageObjects touched = body.hitTargets();
  const TagMarks marks = has(type, GetTargetType::Trigger) ? TagManager::I()->GetHitTargets(owner.m_targetController, &touched, type)
                                                           : spawnCandidates(owner, type, hit.getTargetType);
  for (const Ref<TagMark>& mark : marks)
    if (mark && mark->owner && !TagManager::IsRemoveInvalidTarget(*mark->owner, type)) return mark->owner;
  return nullptr;
}

static Ref<SceneObject> triggerObject(const HitTriggerInfo& info, const Hit& hit) {
  if (info.triggerPrefab) return instantiate(info.triggerPrefab);
  logError("Cant Find TriggerPrefab In Move:" + (hit.currentMoveInfo ? hit.currentMoveInfo->moveName : ""));
  // An empty object stands in for the missing prefab, so that the hit still gets a controller.
  return create("hitObj");
}

static void makeTrigger(Hit& hit, const Ref<HitTriggerInfo>& info, const Ref<StageObject>& owner, const HitBoxesScript& body) {
  const Placement how = Placement::of(*info, info->castingOffSet, info->castingOffSetSpace);
  const Ref<StageObject> target = how.needsTarget() ? triggerTarget(hit, info->spawnTriggerTargetType, *owner, body) : nullptr;
  const Place place(how, *owner, owner->m_transform, target);

  const Ref<SceneObject> object = triggerObject(*info, hit);
  // The object stays inactive while it is placed and set up; SetHurtActiveTrue shows it later.
  object->setActive(false);
  // The offset is already part of this pose, so stickGround overrides its height, unlike in
  // ProjectileLaunch::startPose.
  Pose pose = how.grounded(place.pose());
  const Vec3 size = owner->object().world().scale;
  // A mirrored owner has a negative scale. With the absolute values, an owner scale of (-1.5, 1,
  // 1) widens the trigger by 1.5 without turning it inside out.
  pose.scale = object->local.scale.times({std::abs(size.x), std::abs(size.y), std::abs(size.z)});
  object->setWorld(pose);
  place.hang(*object);

  const Ref<HitTriggerController> trigger = object->getOrAdd<HitTriggerController>();
  if (asksLockedTargets(hit.getTargetType))
    trigger->lockTarget = TagManager::I()->GetHitTargets(owner->m_targetController, nullptr, hit.getTargetType);
  trigger->serve(&hit, info, owner);
  info->hitTriggerController = trigger;
}

void BattleUtility::CreateHitTrigger(Hit& hit, const Ref<StageObject>& owner, HitBoxesScript& body) {
  if (std::exchange(hit.createTrigger, true)) return;
  for (const Ref<HitTriggerInfo>& info : hit.hitTriggers)
    if (!std::exchange(info->makeTrigger, true)) makeTrigger(hit, info, owner, body);
  for (const Ref<HurtBox>& box : hit.hurtBoxes) body.CreateHurtBox(box, owner);
}

void BattleUtility::SetHurtActiveTrue(Hit& hit) {
  // This must follow CreateHitTrigger: an earlier call would use up the flag, and later calls
  // return at once.
  if (std::exchange(hit.setTriggerActive, true)) return;
  for (const Ref<HurtBox>& box : hit.hurtBoxes) show(box->hurtBoxTriggerController, true);
  for (const Ref<HitTriggerInfo>& info : hit.hitTriggers) show(info->hitTriggerController, true);
}

void BattleUtility::DestroyHitTrigger(Hit& hit) {
  if (std::exchange(hit.destroyTrigger, true)) return;
  for (const Ref<HitTriggerInfo>& info : hit.hitTriggers) {
    const Ref<HitTriggerController> trigger = info->hitTriggerController;
    // A running trigger with a duration of its own outlives the hit's end and is left alone here.
    if (!trigger || (trigger->running() && info->duration > 0)) continue;
    // Notes that a trigger was still running when it was cut off.
    hit.doEnd |= trigger->running();
    trigger->object().setActive(false);
    destroy(Ref<SceneObject>(&trigger->object()));
  }
  for (const Ref<HurtBox>& box : hit.hurtBoxes)
    if (const Ref<HurtBoxTriggerController> volume = std::exchange(box->hurtBoxTriggerController, nullptr)) {
      box->isValid = false;
      volume->DestroyTrigger();
    }
}

namespace {
// Strikes with a move's hit, through the hurt boxes on its owner's body.
class BodyStriker final : Striker {
 public:
  BodyStriker(const Ref<Hit>& of, const Ref<MoveInfo>& playing, const Ref<StageObject>& attacker) {
    hit = of;
    move.hold(playing);
    owner = attacker;
  }
  // Triggers without a duration are tested here, in step with the move; those with one are passed
  // over. isSpent is asked after them, so that hits they have landed count before the hurt boxes
  // strike.
  void pass(const HitBoxesScript& body) {
    for (const Ref<HitTriggerInfo>& info : hit->hitTriggers)
      if (info->hitTriggerController && info->duration <= 0) info->hitTriggerController->CheckHit();
    if (!isSpent() && !hit->hurtBoxes.empty()) strikeAll(body, nullptr);
  }

 private:
  std::optional<ContactPoints> contactWith(const Ref<StageObject>& target) override {
    return BattleUtility::TestCollision(target, {hit->hurtBoxes.begin(), hit->hurtBoxes.end()}, hit->hitConfirmType);
  }
  Ref<SceneObject> forceFrame() const override { return owner->m_transform; }
  bool stopsAtFirstLock() const override { return false; }
};
}  // namespace

void BattleUtility::strikeWithMove(const Ref<Hit>& hit, const Ref<MoveInfo>& move, const Ref<StageObject>& owner, HitBoxesScript& body) {
  // A hit without its own book gets the move's, so such hits of one move share what is recorded
  // about their targets.
  if (!hit->hitGameObjectInfo) hit->hitGameObjectInfo = bookOf(*move);
  // The striker lives for one pass, so whatever must last belongs in the hit or its book.
  BodyStriker(hit, move, owner).pass(body);
}

Ref<HitStageObjectInfo> BattleUtility::bookOf(MoveInfo& move) {
  if (!move.hitGameObjectInfo) move.hitGameObjectInfo = make<HitStageObjectInfo>();
  return move.hitGameObjectInfo;
}

void BattleUtility::ProcessTestTrigger(const Ref<Hit>& hit, const ContactPoints& positions, const Ref<StageObject>& attacker,
                                       const Ref<IHit>& target) {
  // The hit needs its book by now; strikeWithMove provides it.
  hit->hitGameObjectInfo->spare(*hit, target, GetSpaceBetweenHits(hit->spaceBetweenHits, hit->customSpaceBetweenHits));
  if (hit->overrideHitEffects && hit->hitEffects) CreateHitEffect(attacker, target, *hit, positions, *hit->hitEffects, true);
  Ref<PullIn> pull;
  if (hit->pullEnemyIn) ProcessPullEnemyIn(pull, *hit->pullEnemyIn, *target, false, 0, *attacker);
  // ProcessPullEnemyIn fills `pull` through the reference. If it stays null, the target isn't
  // pulled.
  if (pull) target->activePullIn(pull);
}
