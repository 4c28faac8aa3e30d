// The moves of one stance of a fighter.
#pragma once
#include "battle/records/casts.h"
#include "framework/pools.h"

// What a fighter does without playing a move: stand, walk, flinch or die.
class BasicMoveInfo : public PoolObjectData<BasicMoveInfo> {
 public:
  std::string name;
  BasicMoveReference reference = BasicMoveReference::Idle;
  Ref<AnimationClip> clip1;
  WrapMode wrapMode = WrapMode::Default;
  bool autoSpeed = true;
  float animationSpeed = 1, restingClipInterval = 6;
  bool overrideBlendingIn = false, overrideBlendingOut = false;
  float blendingIn = 0, blendingOut = 0;
  bool invincible = false, disableHeadLook = false, applyRootMotion = false;
  std::vector<InvincibleBodyParts> invincibleBodyParts;
  std::vector<SoundEffect> soundEffects;
  std::vector<MoveParticleEffect> particleEffects;
  int currentFrame = 0;
  // While the move plays:
  std::vector<StartedSound> playSoundEffectsResult;

  bool clipNull() const { return !clip1; }
  void DestroySoundEffect() { stopSounds(playSoundEffectsResult, currentFrame); }
};

struct BasicMoves : Object {
  Own<BasicMoveInfo> idle = make<BasicMoveInfo>(), moveForward = make<BasicMoveInfo>(), getHitHigh = make<BasicMoveInfo>();
  Own<BasicMoveInfo> diedFromStanding = make<BasicMoveInfo>(), moveing = make<BasicMoveInfo>(), moveEnd = make<BasicMoveInfo>();
  bool autoRotateToMoveDirection = true, moveEnabled = true, rotateEnable = true, blockEnabled = true;
  bool jumpEnabled = true, crouchEnabled = true, parryEnabled = true, canUseInGameEvent = true;
  bool canUseSlowMotionEffect = true, canUseAlterSceneBackGround = true, canUseCinematicOptions = true;

  // The names of the basic moves' clips.
  static constexpr const char *IDLE = "idle", *MOVEFORWARD = "moveForward", *GETHITHIGH = "getHitHigh",
                              *DIEDFROMSTANDING = "diedFromStanding", *MOVING = "moving", *MOVEEND = "moveEnd",
                              *FALLSTRAIGHT = "fallStraight";
};

// A fighter's own effects for hits and falls.
struct HurtEffects {
  bool useHitRecoverBreakerEffect = false, userHitEffect = false, overrideFalldownEffect = false;
  Ref<HitTypeOptions> hitRecoverBreakerEffect, hitEffect, FallDownLowEffect, FallDownHightEffect;
};

class MoveSetDataScriptableObj : public PoolObjectData<MoveSetDataScriptableObj>, public HurtEffects {
 public:
  Ref<MoveInfo> appearMoveInfo, cinematicIntro, cinematicOutro, moveingMoveInfo, moveEndMoveInfo, diedMoveInfo, substitution, victory,
      failure;
  Own<BasicMoves> basicMoves = make<BasicMoves>();
  std::vector<Ref<MoveInfo>> attackMoves;
  Ref<OverrideCameraSettingProperty> overrideaCameraSetting;
};

// Where the moves of a stance are: the asset itself, or "bundle|asset".
struct MoveSetData {
  CombatStances combatStance = CombatStances::Stance1;
  std::string assetBundle, assetName, moveSetDataPath;
  Ref<MoveSetDataScriptableObj> moveSetData;

  void ResolveAssetPath();
  const std::string& AssetBundle();
  const std::string& AssetName();
  Ref<MoveSetDataScriptableObj> originalMoveSetData();
  // Returns this fighter's own copy, created on first use. Its fields may be changed. Null: the asset can't be loaded.
  Ref<MoveSetDataScriptableObj> runtimeMoveSetData();
  const Ref<MoveSetDataScriptableObj>& safeRuntimeMoveSetData() const { return m_runtimeMoveSetData; }
  void safeRuntimeMoveSetData(const Ref<MoveSetDataScriptableObj>& copy);

 private:
  Ref<MoveSetDataScriptableObj> m_runtimeMoveSetData;
};
