// The parts of a move that players see and hear.
#include "battle/camera/InGameCameraManager.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/effects.h"
#include "battle/hits/moves.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveReader.h"
#include "battle/objects/BattleStageObject.h"
#include "battle/records/CharacterInfo.h"
#include "engine/sound/sound.h"
#include "framework/DelayActionManager.h"
#include "framework/FixedMirrorManager.h"
#include "stage/sound/SoundManager.h"

// Casts what players see and hear of a move on one frame, from particles and sounds to slow motion
// and cinematics. A reading method walks its list in the move, lets casts test the frame and the
// hit outcome, and asks actsFor only after that, because asking can use up an effect's single
// chance in a life. Slow motion, cinematics and backgrounds first need a permission in the owner's
// CharacterInfo. A cinematic goes on over later frames: its entry counts the time, and the camera
// manager keeps which movement holds the camera and the pace.
Question<void(const Ref<SceneObject>& owner, const MoveAlterSceneBackGround& change)> alterSceneBackGround;

// The prefab is tested first because its id serves as the key for once in a life, so entries with
// the same prefab share that key.
bool castsParticle(MoveParticleEffect& entry, int frame, const HitConfirm& outcome, StageObject& owner) {
  const Ref<SceneObject>& effect = entry.particleEffect.prefab;
  return effect && entry.casts(frame, outcome) && actsFor(entry.activeType, owner, effect->id());
}

void MoveReader::particles() {
  for (MoveParticleEffect& entry : move->particleEffects)
    if (castsParticle(entry, frame, *move, *owner)) BattleUtility::CreateParticleEffect(owner, *move, entry);
}

// The offset is in the owner's space, so the point that is passed on moves and turns with the
// fighter.
void MoveReader::shakes() {
  for (ShakeEffect& entry : move->shakeEffects)
    if (entry.casts(frame, *move) && actsFor(entry.activeType, *owner, entry.hashCode))
      FightHub::ShakeCam(owner->object().world() * entry.offset, entry.shakeDistance, entry.shakeType, entry.shakeDensity, entry.shakeTime);
}

// --- sounds

// Returns whether the sound may play. If it may play only once in a life, none of its clips may have played yet, and the first is noted.
static bool isHeardFrom(const SoundEffect& entry, StageObject& owner) {
  int first = 0;
  for (const BaseSoundEffect::Sounds& sound : entry.soundEffect.sounds) {
    if (sound.sound.empty()) continue;
    // Tests the named clips before actsFor below notes one, so a refusal here uses nothing up.
    // With clips "", "a" and "b", both a and b are tested, and a is the one noted.
    if (!BattleUtility::IsActive(entry.activeType, owner, nameHash(sound.sound))) return false;
    if (!first) first = nameHash(sound.sound);
  }
  return actsFor(entry.activeType, owner, first);
}

void castSounds(std::vector<SoundEffect>& entries, int frame, const HitConfirm& outcome, StageObject& owner,
                std::vector<StartedSound>& started) {
  for (SoundEffect& entry : entries) {
    if (!entry.casts(frame, outcome) || !isHeardFrom(entry, owner)) continue;
    for (const BaseSoundEffect::Sounds& sound : entry.soundEffect.GetSounds()) {
      const PlaySoundResult played =
          SoundManager::FightHub_PlayKeySound({sound.dynamicSound, sound.sound, sound.busName, sound.is3D, owner.position(), sound.followTr,
                                               &owner.object(), sound.key, sound.volume});
      // Keeps a record of a sound only if it started and its entry lasts, so that it can be ended
      // at endFrame or with the move.
      if (played.soundResult && entry.lasting())
        started.push_back({{.castingFrame = frame, .endFrame = entry.endFrame}, played.soundResult});
    }
  }
}

void MoveReader::sounds() { castSounds(move->soundEffects, frame, *move, *owner, move->soundEffectResult); }

// --- time, camera and background, for fighters that may change them

bool MoveReader::may(bool CharacterInfo::*allowed) const { return owner->characterInfo && (*owner->characterInfo).*allowed; }

void MoveReader::slowMotion(const Ref<Animator>& animator) {
  if (move->slowMoEffects.empty() || !may(&CharacterInfo::canUseSlowMotionEffect) || !FixedMirrorManager::IsValid()) return;
  const Ref<SceneObject> self = &owner->object();
  for (SlowMoEffect& entry : move->slowMoEffects) {
    // The values are percentages: 30 becomes a speed of 0.3 below, and 100 or more would slow
    // nothing.
    if (!entry.casts(frame, *move) || !actsFor(entry.activeType, *owner) || entry.percentage >= 100) continue;
    if (!FixedMirrorManager::I()->isFreeFor(self)) continue;
    // Drops a SlowMo action that still waits from before, as the new slow motion runs under the
    // same action type.
    DelayActionManager::I()->RemoveDelayAction(DelayedActionType::SlowMo, false);
    FixedMirrorManager::I()->FixedMirror(self, animator,
                                         {.speed = entry.animationSpeed / 100,
                                          .fixedMirrorSpeed = entry.percentage / 100,
                                          .duration = entry.duration,
                                          .fixedOwnerEffect = entry.fixedOwnerEffect,
                                          .fixedEffectSpeed = entry.fixedEffectSpeed / 100,
                                          .unscaledTime = false,  // counts in fixed steps, so that a seed gives the same fight
                                          .actionType = DelayedActionType::SlowMo});
    if (entry.checkBeforeFixedEffect) BattleUtility::FixedBeforeEffect(self, *move);
  }
}

void MoveReader::cameras(const Ref<Animator>& animator) {
  if (move->cameraMovements.empty() || !may(&CharacterInfo::canUseCinematicOptions) || !InGameCameraManager::IsValid()) return;
  for (CameraMovement& entry : move->cameraMovements) {
    if (entry.casts(frame, *move)) {
      // A refused entry is over at once, so its time never runs and endCinematic isn't called for
      // it.
      if (!actsFor(entry.activeType, *owner, entry.hashCode)) entry.over = true;
      else if (entry.cinematicType == CinematicType::CameraEditor) startCinematic(entry, animator);
    }
    if (!entry.casted || entry.over) continue;
    // With a deltaTime of 0.25 and a duration of 1, the fourth counted frame ends the movement. A
    // duration of 0 ends it in the call that cast it.
    if (entry.reached(frame)) entry.time += deltaTime;
    entry.over = entry.time >= entry.duration;
    if (entry.over) endCinematic(entry, animator);
  }
}

void MoveReader::startCinematic(const CameraMovement& movement, const Ref<Animator>& animator) {
  InGameCameraManager& camera = *InGameCameraManager::I();
  const Ref<SceneObject> self = &owner->object();
  // Without a body or the named part, the camera aims at the fighter itself.
  const Ref<SceneObject> part = body ? body->GetTransform(movement.bodyPart) : nullptr;
  if (!camera.MoveCameraToLocation(owner, self, movement.hashCode, part ? part : self, movement) || !FixedMirrorManager::IsValid()) return;
  const bool slowsOthers = movement.opAnimationSpeed < 100;
  // A movement that leaves the others at full speed sets a pace only if no one holds the mirror.
  if (!slowsOthers && !FixedMirrorManager::I()->isFreeFor(nullptr)) return;
  const FixedMirrorManager::Options pace{.speed = movement.myAnimationSpeed * 0.01f, .fixedMirrorSpeed = movement.opAnimationSpeed * 0.01f};
  if (!FixedMirrorManager::I()->FixedMirror(self, slowsOthers ? animator : nullptr, pace)) return;
  // Noted only once the pace has been set, as endCinematic takes fixedMovement as proof that this
  // movement set it.
  camera.fixedOwner = self;
  camera.fixedMovement = movement.hashCode;
}

void MoveReader::endCinematic(const CameraMovement& movement, const Ref<Animator>& animator) {
  InGameCameraManager& camera = *InGameCameraManager::I();
  const Ref<SceneObject> self = &owner->object();
  // If another movement has taken the camera since, its camera and pace are left alone.
  if (camera.cinematicOwner != self || camera.cinematicMovement != movement.hashCode) return;
  if (camera.fixedMovement == movement.hashCode && FixedMirrorManager::IsValid()) FixedMirrorManager::I()->ResetFixedMirror(self, animator);
  camera.ResetCameraCinematic(self);
}

void MoveReader::backgrounds() {
  // The permission comes before the loop, so a fighter without it doesn't cast the entries at all.
  if (move->alterSceneBackGround.empty() || !may(&CharacterInfo::canUseAlterSceneBackGround)) return;
  for (MoveAlterSceneBackGround& entry : move->alterSceneBackGround)
    if (entry.casts(frame, *move) && actsFor(entry.activeType, *owner)) alterSceneBackGround(&owner->object(), entry);
}
