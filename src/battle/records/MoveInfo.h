// One move of a fighter. The authored move is never played: each stance has a copy, and each start plays a copy of that.
#pragma once
#include <optional>

#include "battle/objects/MovePosition.h"
#include "battle/records/casts.h"
#include "framework/pools.h"

// Joins in one object what was authored for a move and the state of one run of it, so code that
// plays a move needs a single Ref. The authored part is a set of plain fields and timeline lists;
// the base MoveProgress holds what changes from frame to frame. The small queries combine both:
// cancelable, for example, compares the authored cancelableFrame with the running currentFrame.
// Release puts the progress back to its start before a copy is used again.
class BlockArea;
class FightDataVo;
class Hit;
class HitStageObjectInfo;
class Projectile;
class SkillData;

// The progress of one playing copy.
struct MoveProgress : HitConfirm {
  Ref<SkillData> skillData;
  Ref<FightDataVo> fightRoleVo;
  Ref<HitStageObjectInfo> hitGameObjectInfo;
  // Results are kept in the copy that made them, so two runs of the same move don't touch each
  // other's effects or sounds.
  std::vector<CreatePrefabResult> particleEffectsResult;
  std::vector<StartedSound> soundEffectResult;
  std::vector<Ref<BaseBuff>> buffOption_GrowChangeBuff;
  int currentFrame = 0, overrideStartupFrame = 0;
  float currentTick = 0, lastTick = -1, animationSpeedTemp = 0;
  CurrentFrameData currentFrameData = CurrentFrameData::Any;
  bool isInit = false, isLoopInit = false, isInMove = false, _cancelable = false;
  bool isCanControlMovement = false, isCanControlRotation = false;
  // Empty means that no position was set, which a zero vector could not tell from the origin of
  // the world.
  std::optional<MovePosition> movePosition;
  std::optional<Vec3> lastProjectileTargetPosition;
  std::optional<Quat> lastProjectileTargetRotation;
};

class MoveInfo : public PoolObjectData<MoveInfo>, public MoveProgress {
 public:
  std::string name;      // the asset's name
  std::string moveName;  // the key of every lookup
  std::string dataId;    // id of its skill, or two ids: "10011_10012"
  // Overrides the first id in dataId while it isn't empty.
  std::string m_currentDataID1, moveIconName, description;
  MoveType moveType = MoveType::Default;
  AttackTargetType attackTargetType = AttackTargetType::All;
  MoveClassification moveClassification;

  // Clip and frames.
  Ref<AnimationClip> animationClip;
  WrapMode wrapMode = WrapMode::Default;
  // A cancelableFrame below 1 means that no frame makes the move cancelable; only the _cancelable
  // flag can do so before its end.
  int fps = 60, totalFrames = 15, startUpFrames = 0, activeFrames = 1, recoveryFrames = 2, cancelableFrame = -1;
  // A length of 0 means the clip's own length; see moveLength.
  float length = 0, animationSpeed = 1;
  bool fixedSpeed = true, applyRootMotion = false, forceGrounded = false, hitAnimationOverride = false;
  BodyPart rootMotionNode = BodyPart::none;
  // On by default, unlike in BasicMoveInfo, so a move that sets nothing here asks for a blendingIn
  // of 0.
  bool overrideBlendingIn = true, overrideBlendingOut = false;
  float blendingIn = 0, blendingOut = 0;
  StandUpOptions standUpOptions = StandUpOptions::None;
  bool canMovementBeforeInMove = false, canRotationBeforeInMove = false, canLoopMove = false;
  bool useGravityByCurve = false, ignoreGravity = false, ignoreFriction = false, cancelMoveWheLanding = false;
  bool autoSetAttackLockTarget = true, useLastAttackLockTarget = false;

  // Cost and gain.
  int times = -1;  // charges; below 0: no limit
  float timesCD = -1, cdOnUsage = 0;
  bool ignoreSqlCd = false, ignoreSqlMp = false;  // the move's own cool-down and cost count, not the skill row's
  int gaugeUsage = 0, gaugeReduce = 0, gaugeGainOnMiss = 0, gaugeGainOnHit = 0, gaugeGainOnBlock = 0, gaugeGainOnKill = 0;
  int opGaugeGainOnBlock = 0, opGaugeGainOnParry = 0, opGaugeGainOnHit = 0, rageOnHit = 0, rageOnKill = 0, effectiveScore = 0;

  // For the AI.
  Ref<MoveInfo> judgmentMove;
  std::string moveMode;
  float attackDistance = 0, attackDisWidth = 0.8f;
  bool autoSeek = true, autoRotate = true, lastAttak = false;

  // Buttons and conditions that start it.
  std::vector<ButtonPress> buttonSequence, buttonExecution;
  std::vector<std::vector<ButtonPress>> simulatedInputs;
  bool onButtonUpExecution = false, onButtonDownExecution = true, onButtonExecution = false;
  bool chargeMove = false, allowInputLeniency = false, allowNegativeEdge = true;
  float chargeTiming = 0.7f, buttonValidTiming = -1;
  int leniencyBuffer = 3;
  std::vector<Ref<MoveInfo>> previousMoves;
  std::vector<PossibleStates> possibleStates;
  std::vector<PossibleMoveStates> possibleMoveStates;
  PlayerConditions opponentConditions, selfConditions;

  // Its timeline.
  std::vector<ControllerMovementFrames> controlMovementFrames;
  std::vector<ControllerRotateFrames> controlRotationFrames;
  std::vector<AutoSetAttackLockTargetFrame> autoSetAttackLockTargetFrame;
  std::vector<AutoRotateToTargetFrames> autoRotateToTargetFrames;
  std::vector<AnimSpeedKeyFrame> animSpeedKeyFrame;
  std::vector<SlowMoEffect> slowMoEffects;
  std::vector<CameraMovement> cameraMovements;
  std::vector<MoveAlterSceneBackGround> alterSceneBackGround;
  // Own rather than Ref: a copy of the move gets projectiles of its own, so changing them leaves
  // the source alone. The same holds for hits and blockableArea.
  std::vector<Own<Projectile>> projectiles;
  std::vector<MoveParticleEffect> particleEffects;
  std::vector<ShakeEffect> shakeEffects;
  std::vector<AppliedForce> appliedForces;
  std::vector<BodyPartVisibilityChange> bodyPartVisibilityChanges;
  std::vector<SoundEffect> soundEffects;
  std::vector<InGameAction> inGameAction;
  std::vector<StanceChange> stanceChanges;
  std::vector<OpponentOverride> opponentOverride;
  std::vector<InvincibleBodyParts> invincibleBodyParts;
  std::vector<AllowPushBack> allowPushBack;
  std::vector<FrameLink> frameLinks;
  std::vector<Own<Hit>> hits;
  Own<BlockArea> blockableArea;
  ArmorOptions armorOptions;
  bool buffOption_GrowChange = false;  // true once AddGrowChangeBuff has given its buffs
  std::vector<BuffOption> buffOptions;

  // Being const, it also rules out assigning one MoveInfo to another; Release therefore assigns
  // only the MoveProgress part.
  const int hashCode = newHashCode();  // each copy has another one

  // Hashes the name at each call, so it follows a change of moveName; two names can in theory
  // share a key.
  int moveNameHasCode() const { return nameHash(moveName); }
  Ref<MoveInfo> OriginalMove() const { return Original(); }
  std::string CurrentDataID1() const;
  // Setting an empty id brings back the one taken from dataId.
  void CurrentDataID1(std::string id) { m_currentDataID1 = std::move(id); }
  std::string CurrentDataID2() const;
  bool isAttack() const { return moveType == MoveType::Attack || moveType == MoveType::Attack_; }
  // The comparison takes in AoYi and whatever follows it in the enum, so a type added after it
  // counts as a skill.
  bool isSkill() const { return moveType == MoveType::Skill || moveType == MoveType::Skill_ || moveType >= MoveType::AoYi; }
  bool isDodge() const { return moveType == MoveType::Dodge || moveType == MoveType::Dodge_; }
  std::string inputKey() const;
  float moveLength() const;
  // With cancelableFrame 10, frame 9 gives false and frame 10 true. Once that frame is reached,
  // cancelable(false) no longer has an effect.
  bool cancelable() const { return _cancelable || (cancelableFrame >= 1 && currentFrame >= cancelableFrame); }
  void cancelable(bool on) { _cancelable = on; }
  bool IsThrow(bool techable) const;
  Ref<MoveInfo> GetTechMove() const;
  // Call this before Release: the reset there empties the same list without stopping a sound. It
  // also needs currentFrame as it was in play, since that decides which sounds still last.
  void DestroySoundEffect() { stopSounds(soundEffectResult, currentFrame); }
  void Release(const MoveInfo& source);

  // All return true without a move.
  static bool IsInCancelableFrame(const Ref<MoveInfo>& move);
  static bool IsCanControlMovement(const Ref<MoveInfo>& move);
  static bool IsCanControlRotation(const Ref<MoveInfo>& move);
};
