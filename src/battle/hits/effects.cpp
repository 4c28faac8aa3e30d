/*
 * Shows the effects and sounds of hits and moves, and shakes the camera. For each kind of effect,
 * a pose, a scale and a parent are worked out first, and showEffect then creates it through the
 * effect manager. Some effects are also recorded in their move, which is how they can later be
 * slowed with their owner or ended. A record loses its object when the effect is destroyed, so
 * code that walks the records skips empty ones.
 */
#include "battle/hits/effects.h"

#include "battle/camera/InGameCameraManager.h"
#include "battle/hits/placement.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/moves/FightHub.h"
#include "battle/objects/TargetController.h"
#include "battle/records/Hit.h"
#include "battle/records/MoveInfo.h"
#include "battle/units/kinds.h"
#include "engine/core/space.h"
#include "framework/Extensions.h"
#include "framework/FixedMirrorManager.h"
#include "stage/effects/EffectManager.h"
#include "stage/sound/SoundManager.h"

// Returns the part that carries a fighter's figure, and rises with it in a leap. `place` is the fighter or one of its parts.
static Ref<SceneObject> carriedAt(const SceneObject& place) {
  // The place may be the fighter, with its parts directly below it or inside a model. If neither
  // path exists, the place may itself be a part, and its sibling is looked up below. Anything else
  // has no carrier and gives null.
  for (const char* path : {"parts/carried", "model/parts/carried"})
    if (const Ref<SceneObject> own = place.child(path)) return own;
  const Ref<SceneObject> parts = place.parent();
  return parts && parts->name == "parts" ? parts->child("carried") : nullptr;
}

void BattleUtility::hangOn(SceneObject& effect, const Ref<SceneObject>& place) {
  const Ref<SceneObject> carried = carriedAt(*place);
  effect.setParent(carried ? carried : place, true);
  // This comes after the parent is set, since the local position is relative to the parent. With
  // the carrier raised by 2, the effect's local height gains 2 as well. The place must not be
  // null.
  if (carried) effect.local.position += carried->local.position;
}

Ref<EffectController> BattleUtility::showEffect(const Ref<SceneObject>& effect, const EffectShow& how) {
  BoolEnum flags = BoolEnum::AutoInit | BoolEnum::AutoDestroy;
  if (how.limited) flags |= BoolEnum::Limit;
  if (GlobalData::I()->UseEffectPool()) flags |= BoolEnum::Pool;
  const Ref<EffectManager> effects = EffectManager::I();
  // Create receives only the id of the effect, so the asset has to be registered before that call.
  effects->RegisterAssetPool(effect, "");
  const Ref<EffectController> shown = effects->Create(how.key, effect->id(), nullptr, how.pose.position, how.pose.rotation, how.scale,
                                                      how.duration > 0 ? how.duration : -1, 0, flags);
  // The parent is attached only if the manager reports the effect as enabled. Otherwise it keeps
  // the pose it was created with.
  if (how.parent && effects->IsEffectEnable(effect->id())) hangOn(shown->object(), how.parent);
  if (how.keepsPaceOf && FixedMirrorManager::IsValid())
    FixedMirrorManager::I()->CheckFixedOwnerEffect(how.keepsPaceOf->m_transform, &shown->object());
  return shown;
}

// Notes an effect in its move, until the effect returns to the pool, where others may take it.
static void recordEffect(MoveInfo& move, EffectController& effect, const std::string& key, int from = 0, int until = -1) {
  CreatePrefabResult& record = move.particleEffectsResult.emplace_back();
  record.gameobject = &effect.object();
  record.key = key;
  record.castingFrame = from;
  record.endFrame = until;
  // The callback searches for the record by its object instead of keeping a reference to it. The
  // list may have grown or been emptied by then, which would leave such a reference dangling.
  effect.OnEffectDestory = {&move, [move = &move, object = record.gameobject] {
                              for (CreatePrefabResult& each : move->particleEffectsResult)
                                if (each.gameobject == object) each.gameobject = nullptr;
                            }};
}

// --- effects of hits

Vec3 BattleUtility::GetParticleSpawnPoint(HitEffectSpawnPoint point, const ContactPoints& location) {
  // This relies on the enum listing the contact points in the order of ContactPoints, up to
  // InBetween. Later values stand for places on a unit and have no contact point.
  return point <= HitEffectSpawnPoint::InBetween ? location[size_t(point)] : space::nowhere;
}

static Quat hitDirection(const ContactPoints& location) {
  // The height is dropped so that the effect turns only sideways and doesn't tilt. If the points
  // lie exactly above each other, no direction is left and the rotation stays neutral.
  const Vec3 way = space::flat(location[1] - location[0]);
  return space::zero(way) ? Quat() : space::looking(way);
}

static BattleUtility::EffectShow atContact(HitEffectSpawnPoint point, const Ref<StageObject>& from, const Ref<StageObject>& to,
                                           const ContactPoints& location, const HitTypeOptions& options) {
  const Ref<StageObject>& turnedLike = point == HitEffectSpawnPoint::StrikingHurtBox ? to : from;
  // An effect in between belongs to neither unit, so it follows the line of the hit. The others do
  // so too if the options ask for it, if they don't ask for the owner's direction, or if the unit
  // is missing.
  const bool alongHit = point == HitEffectSpawnPoint::InBetween || options.useHitDirection || !options.useOwnerDirection || !turnedLike;
  return {.pose = {BattleUtility::GetParticleSpawnPoint(point, location), alongHit ? hitDirection(location) : turnedLike->rotation()}};
}

static BattleUtility::EffectShow onUnit(const StageObject& unit, const ContactPoints& location, const HitTypeOptions& options) {
  const bool plain = options.customBodyPart.empty() && options.bodyPart == BodyPart::none;
  Ref<SceneObject> part;
  // A custom part name takes precedence over the enum value. If the chosen part isn't found, the
  // unit itself takes its place.
  if (!plain)
    part = options.customBodyPart.empty() ? unit.GetTransform(options.bodyPart) : FindDeepChild(unit.m_transform, options.customBodyPart);
  if (!part) part = unit.m_transform;

  BattleUtility::EffectShow how{.pose = {part->position(), {}}};
  // With Space::Root the effect follows the root but still starts at the position of the chosen
  // part. In world space it has no parent and stays where it appeared.
  if (options.parent != Space::World) how.parent = options.parent == Space::Root ? unit.GetTransform(BodyPart::root) : part;
  if (plain) return how;
  // The hit's direction comes before the owner's, and the parent's rotation is the last choice. If
  // none applies, the rotation stays neutral. Without a chosen part, these options were skipped
  // above.
  if (options.useHitDirection) how.pose.rotation = hitDirection(location);
  else if (options.useOwnerDirection) how.pose.rotation = unit.rotation();
  else if (how.parent) how.pose.rotation = how.parent->world().rotation;
  return how;
}

void BattleUtility::CreateHitEffect(const Ref<StageObject>& from, const Ref<StageObject>& to, const Hit& hit, const ContactPoints& location,
                                    const HitTypeOptions& options, bool useHitOverrideEffect) {
  const HitEffectSpawnPoint point = useHitOverrideEffect && hit.overrideEffectSpawnPoint ? hit.effectSpawnPoint : options.spawnPoint;
  // Depends on the enum order: values after InBetween place the effect on a unit. Only those need
  // a bearer, so an effect at a contact point can appear without one.
  const bool onOwner = point > HitEffectSpawnPoint::InBetween;
  const Ref<StageObject>& bearer = point == HitEffectSpawnPoint::HitOwner ? from : to;
  if (!options.hitParticle || (onOwner && !bearer)) return;

  EffectShow how = onOwner ? onUnit(*bearer, location, options) : atContact(point, from, to, location, options);
  how.pose.rotation = how.pose.rotation * Quat::euler(options.eulerAnglesOffset);
  // The offset is turned by the rotation that already includes the extra angles, so it lies in the
  // effect's own space. With a half turn about the vertical axis, an offset of (0, 0, 1) moves the
  // effect by (0, 0, -1).
  how.pose.position += how.pose.rotation * options.offset;
  how.scale = to ? to->scale() : 1;
  how.duration = options.killTime;
  how.key = text(options.hashCode);
  if (options.checkFixedMirror) how.keepsPaceOf = from;
  const Ref<EffectController> effect = showEffect(options.hitParticle, how);
  // Recording it in the move lets FixedBeforeEffect reach this effect later.
  if (options.checkFixedMirror && hit.currentMoveInfo) recordEffect(*hit.currentMoveInfo, *effect, how.key);
}

bool BattleUtility::CanGetHitShake(const Ref<StageObject>& unit) {
  // Either a net owner or being the manager's player is enough. HitEffectShakeCamera asks this of
  // both sides, so a blow between two other units leaves the camera still.
  return unit && (unit->netOwnerID > 0 || (InGameManager_Base::IsValid() && InGameManager_Base::I()->player.get() == unit.get()));
}

void BattleUtility::HitEffectShakeCamera(const Ref<StageObject>& from, const Ref<StageObject>& to, const HitTypeOptions& options,
                                         const SceneObject& at) {
  if (CanGetHitShake(from) || CanGetHitShake(to))
    FightHub::ShakeCam(at.position(), options.shakeDistance, options.shakeType, options.shakeDensity, options.shakeTime);
}

void BattleUtility::playSounds(const BaseSoundEffect& sounds, const Ref<SceneObject>& at) {
  for (const BaseSoundEffect::Sounds& each : sounds.GetSounds())
    SoundManager::FightHub_PlayKeySound(
        {each.dynamicSound, each.sound, each.busName, each.is3D, at->position(), each.followTr, at, each.key, each.volume});
}

void BattleUtility::PlayHitEffectSound(const HitTypeOptions& options, const Ref<SceneObject>& at) { playSounds(options.soundEffect, at); }

// --- effects of moves

static Ref<StageObject> firstStanding(const TagMarks& marks) {
  // Takes the first mark that still has an owner, so the order of the list decides. It doesn't
  // check whether that unit is alive.
  const auto found = std::ranges::find_if(marks, [](const Ref<TagMark>& mark) { return mark && mark->owner; });
  return found == marks.end() ? nullptr : (*found)->owner;
}

static void hangOnCamera(SceneObject& effect, const ParticleInfo& info) {
  if (InGameCameraManager::IsValid()) effect.setParent(InGameCameraManager::I()->cameraFXParent);
  // The local pose is set after the parent, because it is meant relative to the camera's node. It
  // replaces the position, rotation and scale with which the effect was created.
  effect.local = {info.cameraFxPostion, Quat::euler(info.cameraFxRotation), info.cameraFxScale};
}

static Ref<EffectController> showParticles(const Ref<StageObject>& owner, const ParticleInfo& info, bool ownSettings,
                                           const std::string& key) {
  // A camera effect gets a default placement, since hangOnCamera replaces its pose anyway. The
  // search for a target runs only if the placement needs one.
  const Placement how = info.isCameraFX ? Placement() : Placement::of(info, info.positionOffSet, info.positionOffSetSpace);
  const Ref<StageObject> target = how.needsTarget() ? firstStanding(spawnCandidates(*owner, info.spawnEffectTargetType)) : nullptr;
  const Place place(how, *owner, owner->m_transform, target);
  // No parent is passed here, because the placement attaches the effect itself further down.
  // Without its own settings, the effect keeps its built-in duration and its layer.
  const Ref<EffectController> effect = BattleUtility::showEffect(info.prefab, {.pose = how.grounded(place.pose()),
                                                                               .scale = owner->scale(),
                                                                               .duration = ownSettings ? info.duration : -1,
                                                                               .limited = !info.isCameraFX,
                                                                               .keepsPaceOf = owner,
                                                                               .key = key});
  if (ownSettings) effect->SetLayer(info.Layer);
  if (info.isCameraFX) hangOnCamera(effect->object(), info);
  else place.hang(effect->object());
  return effect;
}

Ref<SceneObject> BattleUtility::CreateParticleEffect(const Ref<StageObject>& owner, MoveInfo& move, const MoveParticleEffect& entry,
                                                     bool isNetCreate) {
  if (!entry.particleEffect.prefab) return nullptr;
  const std::string key = text(entry.hashCode);
  const Ref<EffectController> effect = showParticles(owner, entry.particleEffect, !isNetCreate, key);
  // Only lasting entries are recorded, with the current frame as their start.
  // DestroyParticleEffects can't reach the others, which run until they end by themselves.
  if (entry.lasting()) recordEffect(move, *effect, key, move.currentFrame, entry.endFrame);
  // This must come after the effect has been created and attached, since it overrides the scale
  // taken from the owner.
  if (entry.particleEffect.userLocalScale) effect->object().local.scale = {1, 1, 1};
  return &effect->object();
}

Ref<EffectController> BattleUtility::CreateParticleEffect(const Ref<StageObject>& owner, const ParticleInfo& info) {
  // There is no move to record the effect in, so the caller has to keep the returned controller if
  // it wants to end the effect early.
  return info.prefab ? showParticles(owner, info, true, "") : nullptr;
}

void BattleUtility::FixedBeforeEffect(const Ref<SceneObject>& owner, const MoveInfo& move) {
  for (const CreatePrefabResult& record : move.particleEffectsResult)
    if (record.gameobject) FixedMirrorManager::I()->CheckFixedOwnerEffect(owner, record.gameobject);
}

void BattleUtility::DestroyParticleEffects(MoveInfo& move) {
  // The list is emptied before the loop, which runs over the records taken out of it. Destroying
  // an effect can call back into the move's list, and that must not change what is being walked.
  // Records that no longer last are dropped without destroying their effects.
  for (const CreatePrefabResult& record : std::exchange(move.particleEffectsResult, {}))
    if (record.gameobject && record.lastsAt(move.currentFrame)) EffectManager::I()->DestroyEffect(record.gameobject, record.key);
}
