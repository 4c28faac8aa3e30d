/*
 * Registers the parts of a move's look and feel for copying, and chooses and stops its sounds.
 * GetSounds only picks entries and starts nothing; the caller keeps what it starts as a list of
 * StartedSound, which it later hands to stopSounds.
 */
#include "battle/records/casts.h"

#include <random>

#include "engine/core/clock.h"
#include "engine/sound/sound.h"

DESCRIBE_ENUM("InGameEvent.EventType", InGameEvent::EventType, None, ShowIntroduceUI, TextAlert, ShowCinemaFadeInUI, ShowMainUI);
DESCRIBE_ENUM("InGameAction.EventType", InGameAction::EventType, Skill, Spawn);
DESCRIBE("BaseSoundEffect.Sounds", BaseSoundEffect::Sounds, void, dynamicSound, sound, soundNetAsset, key, busName, volume, is3D, followTr,
         radio);
DESCRIBE("ParticleInfo", ParticleInfo, void, isCameraFX, cameraFxPostion, cameraFxRotation, cameraFxScale, Layer, prefab, duration,
         spawnEffectTargetType, basedUpon, baseUponRotation, baseUponPosition, parent, positionOffSetSpace, rotationSpace, positionOffSet,
         rotation, stickGround, orientToGround, customBodyPart, bodyPart, userLocalScale);
// hashCode is listed, so a copy keeps the number of its source, unlike a copy of a MoveInfo.
DESCRIBE("MoveParticleEffect", MoveParticleEffect, CastingFrames, particleEffect, hashCode);
DESCRIBE("SlowMoEffect", SlowMoEffect, CastingFrames, duration, percentage, animationSpeed, fixedOwnerEffect, checkBeforeFixedEffect,
         fixedEffectSpeed);
DESCRIBE("ShakeEffect", ShakeEffect, CastingFrames, offset, shakeType, shakeDistance, shakeDensity, shakeTime, hashCode);
DESCRIBE("CameraMovement", CameraMovement, CastingFrames, useInitialSetting, useSmoothFadeOut, overrideUserSetting, initialSetting,
         targetSetting, fadeOutTransitionInfo, cinematicType, animationClip, prefab, bodyPart, camAnimationSpeed, duration,
         myAnimationSpeed, opAnimationSpeed, startTime, over, time, hashCode);
DESCRIBE("MoveAlterSceneBackGround", MoveAlterSceneBackGround, CastingFrames, fadeInUseFromColor, fadeInFromColor, fadeInToColor,
         fadeInTransition, fadeInDuration, fadeInUnScaleTime, fadeOutUseFromColor, fadeOutFromColor, fadeOutTransition, fadeOutUnScaleTime);
DESCRIBE("BaseSoundEffect", BaseSoundEffect, void, useRandomSound, maxRandomSoundCount, nullRadio, sounds);
DESCRIBE("SoundEffect", SoundEffect, CastingFrames, soundEffect);
// addBuffs is left out, so a copy doesn't take over buffs that its source has added.
DESCRIBE("BuffOption", BuffOption, ActiveFrames, buffs, removeInEnd, removeOnExit, isCasted, isRemoveInEnd, isRemoveOnExit);
DESCRIBE("InGameEvent", InGameEvent, CastingFrames, sender, eventType, floatParameter, intParameter, stringParameter, boolParameter,
         objectParameter);
DESCRIBE("InGameAction", InGameAction, CastingFrames, sender, eventType, data, effect, posEffect, rotationEffect, durationEffect);

// Draws from a random generator of its own. The shared one also decides how the next fight goes, and that must not depend on sounds.
static int soundBelow(int limit) {
  // Has the default seed, so its sequence is the same in each run of the program.
  static std::mt19937 chance;
  return int(drawnBelow(uint32_t(limit), chance));
}

std::vector<BaseSoundEffect::Sounds> BaseSoundEffect::GetSounds() const {
  if (sounds.empty()) return {};
  // Each entry is equally likely here; radio and nullRadio play no part.
  if (!useRandomSound) return {sounds[size_t(soundBelow(int(sounds.size())))]};
  // Without the test for above 0, a nullRadio of 0 would still bring silence whenever the draw is
  // 0.
  if (nullRadio > 0 && nullRadio >= soundBelow(100)) return {};
  std::vector<Sounds> chosen;
  for (const Sounds& sound : sounds) {
    // The draw is from 0 to 99, so a radio of 100 always passes, 0 never does, and 30 passes for 0
    // to 29.
    if (soundBelow(100) < sound.radio) chosen.push_back(sound);
    // Stops at the limit, so earlier entries have the advantage: with a limit of 1 and chances of
    // 50 and 100, the second is chosen only when the first fails. A limit of 0 or less still lets
    // one sound through.
    if (!chosen.empty() && int(chosen.size()) >= maxRandomSoundCount) break;
  }
  // Can be empty if every draw fails.
  return chosen;
}

void stopSounds(std::vector<StartedSound>& started, int frame) {
  // The exchange empties the caller's list first, so a second call finds nothing to stop. Sounds
  // whose window doesn't include this frame are forgotten but may play on to their end.
  for (const StartedSound& sound : std::exchange(started, {}))
    if (sound.lastsAt(frame) && sound.soundResult && sound.soundResult->playing()) sound.soundResult->stop();
}
