// What players notice of a hit: effect, sound, pause and shake.
#pragma once
#include "battle/records/casts.h"
#include "engine/motion/curve.h"

// Holds the settings for the feedback of a hit, with hardly any logic of its own: the one value
// worked out here is the pause, which spacingBase picks from two fields. HitOptions gathers such
// presets through Refs, so whoever refers to a preset shares one object and a change to it shows
// everywhere. Its two lookups hand out a preset by the strength of a hit or by a name.
struct HitTypeOptions : Object {
  Ref<SceneObject> hitParticle;
  bool checkFixedMirror = true;
  float killTime = -1;
  BaseSoundEffect soundEffect;
  HitEffectSpawnPoint spawnPoint = HitEffectSpawnPoint::StrokeHitBox;
  Space parent = Space::World;
  BodyPart bodyPart = BodyPart::none;
  std::string customBodyPart;
  bool useHitDirection = true, useOwnerDirection = false;
  Vec3 eulerAnglesOffset, offset;
  float freezingTime = 0, animationSpeed = 0.1f;
  bool autoHitStop = true;
  float hitStop = 0.1f;
  bool shakeCharacterOnHit = false, shakeCameraOnHit = false;
  ShakeType shakeType = ShakeType::None;
  float shakeDistance = 10, shakeDensity = 0.2f, shakeTime = 0.15f;
  int hashCode = newHashCode();

  // With the defaults this is freezingTime, 0, and hitStop is ignored; with autoHitStop off it is
  // hitStop, 0.1.
  float spacingBase() const { return autoHitStop ? freezingTime : hitStop; }
};

// A colour property of a unit's material, and the colours in which it flashes when the unit is hit.
struct HitShineEffectSettings {
  bool isAdd = false;
  Colour hitShineWhiteColor{0, 0}, hitShineRedColor{0, 0};
  std::string hitShineProperty = "_Color";
  bool useCurve = true, useAlphCurve = true;
};

struct CustomHitTypeOption {
  std::string name;
  Ref<HitTypeOptions> hitEff;
};

// The presets that all fighters share.
struct HitOptions {
  bool resetAnimationOnHit = true;
  Ref<HitTypeOptions> weakHit, mediumHit, heavyHit, crumpleHit, customHit1, customHit2, customHit3;
  Ref<HitTypeOptions> FallDownLowEffect, FallDownHightEffect;
  std::vector<CustomHitTypeOption> customHitTypeOptions;
  float FallDownLowEffectMinDistance = 2, FallDownHightEffectMinDistance = 4;
  std::string hitShineShader;
  // Two entries by default: "_Color" with both curves off, and "_Black", which keeps both curves
  // on.
  std::vector<HitShineEffectSettings> hitShineEffSettings{{.useCurve = false, .useAlphCurve = false}, {.hitShineProperty = "_Black"}};
  AnimationCurve hitShinePropertyCurve = AnimationCurve::EaseInOut(0, 1, 1, 0);
  float hitShineCurveTime = 0.35f;

  Ref<HitTypeOptions> of(HitStrengh strength) const;
  Ref<HitTypeOptions> GetCustomHitEff(std::string_view name) const;
};
