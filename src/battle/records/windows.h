// The timeline of a move, in frames. Its parts are active for a window of frames, or are cast once when a frame is reached.
#pragma once
#include "battle/records/Own.h"
#include "battle/records/enums.h"
#include "engine/core/math.h"

class CharacterInfo;
class HitBox;
class MoveInfo;
struct HitTypeOptions;

// The outcomes that the hits of one move or missile have had so far.
struct HitConfirm {
  bool hitConfirmOnStrike = false, hitConfirmOnTestTrigger = false, hitConfirmOnBlock = false, hitConfirmOnParry = false;

  bool meets(ActiveCondition condition) const;  // None: always true
  // Returns whether an outcome has happened for which `wanted` waits: a hit, a missile or a link.
  template <class Record> bool confirms(const Record& wanted) const {
    return (hitConfirmOnStrike && wanted.onStrike) || confirmsOtherThanStrike(wanted);
  }
  template <class Record> bool confirmsOtherThanStrike(const Record& wanted) const {
    return (hitConfirmOnBlock && wanted.onBlock) || (hitConfirmOnParry && wanted.onParry) ||
           (hitConfirmOnTestTrigger && wanted.onTestTrigger);
  }
};

struct ActiveFrames {
  ActiveType activeType = ActiveType::Any;
  int activeFramesBegin = 0, activeFramesEnd = 2;
  bool oneLifeOneTimes = false;
  bool isFramesEnd = false;

  bool holds(int frame) const { return frame >= activeFramesBegin && frame < activeFramesEnd; }
  bool ends(int frame) { return frame >= activeFramesEnd && !std::exchange(isFramesEnd, true); }  // true only the first time
};

struct CastingFrames {
  ActiveType activeType = ActiveType::Any;
  ActiveCondition activeCondition = ActiveCondition::None;
  int castingFrame = 0;
  int endFrame = -1;     // if the move ends before this frame, what was cast ends with it
  int ignoreFrame = -1;  // after this frame nothing is cast any more; -1: no limit
  bool casted = false;

  bool reached(int frame) const { return frame >= castingFrame && (ignoreFrame < 0 || frame <= ignoreFrame); }
  bool casts(int frame) { return reached(frame) && !std::exchange(casted, true); }  // true only the first time
  bool casts(int frame, const HitConfirm& outcome) { return outcome.meets(activeCondition) && casts(frame); }
  bool lasting() const { return castingFrame < endFrame; }
  bool lastsAt(int frame) const { return frame >= castingFrame && frame < endFrame; }
};

// Like CastingFrames, but in seconds of a missile's flight.
struct CastingTimes {
  float castingTime = 0, endTime = -1;
  ActiveCondition activeCondition = ActiveCondition::None;
  bool casted = false;
};

// --- windows

struct ControllerMovementFrames : ActiveFrames {
  float movementScale = 1;
};

struct ControllerRotateFrames : ActiveFrames {
  float rotateScale = 1;
};

struct AutoRotateToTargetFrames : ActiveFrames {
  bool oneTimes = false;
  float speed = 18000;
  bool isCasted = false;
};

struct AutoSetAttackLockTargetFrame : ActiveFrames {
  bool oneTimes = false, everyFrameNew = false, autoSetUntilSuccess = false;
  bool isSetSuccess = false, isCasted = false;
};

// In this window the move can be cancelled into others.
struct FrameLink : ActiveFrames {
  LinkType linkType = LinkType::NoConditions;
  bool allowBuffer = true;
  bool onStrike = true, onBlock = true, onParry = true, onTestTrigger = true;
  CounterMoveType counterMoveType = CounterMoveType::MoveFilter;
  std::string counterMoveFilterName;
  bool disableHitImpact = true;
  bool anyHitStrength = true, anyStrokeHitBox = true, anyHitType = true;
  HitStrengh hitStrength = HitStrengh::Weak;
  HitBoxType hitBoxType = HitBoxType::high;
  HitType hitType = HitType::Mid;
  bool ignoreInputs = false, ignorePlayerConditions = false;
  int nextMoveStartupFrame = 1;
  std::vector<Ref<MoveInfo>> linkableMoves;
  bool cancelable = false, counterCancelable = false;

  bool opensOn(const HitConfirm& outcome) const;
};

struct InvincibleBodyParts : ActiveFrames {
  std::vector<BodyPart> bodyParts;
  bool completelyInvincible = true, ignoreBodyColliders = false;
  int ignoreColliderLayer = 0;
  std::vector<Ref<HitBox>> hitBoxes;  // the fighter's hit boxes on bodyParts
  bool ignoringLayer = false;         // the fighter's CharacterController ignores the layer now
};

struct AllowPushBack : ActiveFrames {
  bool allowPushBack = true, allowOtherPushBack = true;
  int pushWeights = 0;
};

// The armour of a move: this many hits (hitAbsorption) don't interrupt it.
struct ArmorOptions : ActiveFrames {
  bool overrideHitEffects = false;
  Ref<HitTypeOptions> hitEffects;
  int hitAbsorption = 0, damageAbsorption = 0;
  std::vector<BodyPart> nonAffectedBodyParts;
};

// --- casts that act on fighters

struct AnimSpeedKeyFrame : CastingFrames {
  float speed = 1;
};

struct StanceChange : CastingFrames {
  CombatStances newStance = CombatStances::Stance1;
};

struct BodyPartVisibilityChange : CastingFrames {
  BodyPart bodyPart = BodyPart::none;
  bool visible = false;
};

struct CharacterSpecificMoves {
  Ref<MoveInfo> move;
  std::string characterName;
};

// A throw: it stops the first attack target, makes it play a move, and pulls it to a position.
struct OpponentOverride : CastingFrames {
  Vec3 position;
  int blendSpeed = 80;
  bool stun = false;
  float stunTime = 0;
  bool overrideHitAnimations = false, resetAppliedForces = false;
  StandUpOptions standUpOptions = StandUpOptions::None;
  bool characterSpecific = false;
  Ref<MoveInfo> move;
  std::vector<CharacterSpecificMoves> characterSpecificMoves;
};

struct AppliedForce : CastingFrames {
  bool resetPreviousVertical = false, resetPreviousHorizontal = false;
  Vec3 force;
};

// --- conditions

struct PossibleMoveStates {
  PossibleStates possibleState = PossibleStates::Stand;
  JumpArc jumpArc = JumpArc::Any;
  int jumpArcBegins = 0, jumpArcEnds = 100;
  CharacterDistance opponentDistance = CharacterDistance::Any;
  int proximityRangeBegins = 0, proximityRangeEnds = 100;
  bool movingForward = true, movingBack = true, standBy = true, blocking = false, stunned = false;
};

// Requires that another move was used a while ago, is cooling down, or has cooled down.
struct PlayerConditionsRequiredMoveInfo {
  Ref<MoveInfo> moveInfo;
  bool conditionAfterUse = false;
  float afterUseActiveTimeBegin = 0, afterUseActiveTimeEnd = 5;
  bool conditionActiveWinInCD = false, conditionAfterCD = false;

  bool IsValidade(const Ref<CharacterInfo>& characterInfo) const;
};

struct PlayerConditions {
  std::vector<BasicMoveReference> basicMoveLimitation;             // if there are any, the unit has to play one of them
  std::vector<PossibleMoveStates> possibleMoveStates;              // if there are any, one has to be met
  std::vector<PlayerConditionsRequiredMoveInfo> requiredMoveInfo;  // all have to be met
  bool requiredTarget = false;
};

struct MoveClassification {
  AttackType attackType = AttackType::Neutral;
  HitType hitType = HitType::Mid;
  FrameSpeed startupSpeed = FrameSpeed::Any, recoverySpeed = FrameSpeed::Any;
  HitConfirmType hitConfirmType = HitConfirmType::Hit;
  CharacterDistance preferableDistance = CharacterDistance::Any;
  GaugeUsage gaugeUsage = GaugeUsage::Any;
  bool anyAttackType = true, anyHitType = true, anyHitConfirmType = true;
};
