// The groups of the options that all fights share.
#pragma once
#include "battle/records/HitTypeOptions.h"

// The zero value is OnlyMoveLinks; doing without a buffer has to be chosen explicitly as NoBuffer
// (2).
enum class ExecutionBufferType { OnlyMoveLinks, AnyMove, NoBuffer };
enum class ComboDisplayMode { ShowDuringComboExecution, ShowAfterComboExecution };
enum class AirJuggleDeteriorationType { ComboHits, AirHits };
// HoldButton1 is 3, so button N has the value N + 2. ButtonPress counts differently (Button1 is 4,
// N + 3), so a plain cast between the two would name the wrong button: HoldButton12 is 14, which
// is Button11 there.
enum class BlockType {
  None,
  HoldBack,
  AutoBlock,
  HoldButton1,
  HoldButton2,
  HoldButton3,
  HoldButton4,
  HoldButton5,
  HoldButton6,
  HoldButton7,
  HoldButton8,
  HoldButton9,
  HoldButton10,
  HoldButton11,
  HoldButton12
};
// The buttons have the same numbers as in BlockType, N + 2, but 2 means TapForward here and
// AutoBlock there.
enum class ParryType {
  None,
  TapBack,
  TapForward,
  TapButton1,
  TapButton2,
  TapButton3,
  TapButton4,
  TapButton5,
  TapButton6,
  TapButton7,
  TapButton8,
  TapButton9,
  TapButton10,
  TapButton11,
  TapButton12
};
enum class ParryStunType { Fixed, BlockStunPercentage };
enum class AIEngine { RandomAI, FuzzyAI };
// Ordered from easiest to hardest, 0 to 5, so levels can be compared by value.
enum class AIDifficultyLevel { VeryEasy, Easy, Normal, Hard, VeryHard, Impossible };

struct CharacterRotationOptions {
  bool autoMirror = true, rotateWhileJumping = false, rotateOnMoveOnly = false;
  bool fixRotationWhenStunned = false, fixRotationWhenBlocking = true, fixRotationOnHit = true;
  float rotationSpeed = 10, mirrorBlending = 0.1f;
};

struct RoundOptions {
  int totalRounds = 3;
  bool hasTimer = true;
  // The two start positions mirror each other around x = 0, ten units apart by default.
  float timer = 99, timerSpeed = 100, p1XPosition = -5, p2XPosition = 5, endGameDelay = 4, newRoundDelay = 1;
  std::string victoryMusic;
  bool resetLifePoints = true, resetPositions = true, allowMovement = true, slowMotionKO = true, cameraZoomKO = true,
       freezeCamAfterOutro = true;
};

struct BounceOptions {
  Sizes bounceForce = Sizes::None;
  Ref<SceneObject> bouncePrefab, dynamicSound;
  // maximumBounces is a float like its neighbours in this declaration, so a whole-number counter
  // is converted when it is compared with it.
  float bounceKillTime = 2, minimumBounceForce = 30, maximumBounces = 2;
  bool bounceHitBoxes = true, shakeCamOnBounce = true;
  ShakeType shakeType = ShakeType::None;
  float shakeDistance = 10, shakeDensity = 0.6f, shakeTime = 0.15f;
  // The initial value belongs to busName alone; bounceSound and key start empty.
  std::string bounceSound, key, busName = "FX";
  float volume = 1;
  bool is3D = true, followTr = false;
};

// Extra stun, in percent, for hits on a unit during these parts of its own move. Buildings also take extra damage.
struct CounterHitOptions {
  // By default just the start-up part counts. The three switches match the named parts of
  // CurrentFrameData; its value Any has no switch here.
  bool startUpFrames = true, activeFrames = false, recoveryFrames = false;
  float damageIncrease = 10, hitStunIncrease = 50;
  std::string sound;

  bool counts(CurrentFrameData part) const;
};

struct ComboOptions {
  ComboDisplayMode comboDisplayMode = ComboDisplayMode::ShowDuringComboExecution;
  // Three separate settings that share one type: hit stun, damage and air juggle can each have
  // their own size, and start with None.
  Sizes hitStunDeterioration = Sizes::None, damageDeterioration = Sizes::None, airJuggleDeterioration = Sizes::None;
  float minHitStun = 0.5f, minDamage = 5, minPushForce = 5;
  int maxConsecutiveCrumple = 1, maxCombo = 99;
  AirJuggleDeteriorationType airJuggleDeteriorationType = AirJuggleDeteriorationType::ComboHits;
  AirRecoveryType airRecoveryType = AirRecoveryType::CantMove;
  bool neverAirRecover = false, resetFallingForceOnHit = true, neverCornerPush = false, fixJuggleWeight = true;
  float maxComboTime = 1, knockBackMinForce = 0, juggleWeight = 70;
};

struct BlockOptions {
  // Both start as None, so options without data choose no input for blocking or parrying.
  BlockType blockType = BlockType::None;
  ParryType parryType = ParryType::None;
  bool allowAirBlock = false, ignoreAppliedForceBlock = false, overrideBlockHitEffects = false;
  bool allowAirParry = false, ignoreAppliedForceParry = false, overrideParryHitEffects = false;
  Ref<SceneObject> blockPrefab, parryPrefab;
  float blockKillTime = 0, parryKillTime = 0, parryTiming = 0;
  std::string blockSound, parrySound;
  Ref<HitTypeOptions> blockHitEffects, parryHitEffects;
  // Belongs with parryStunFrames below: the kind has to be known before that number can be read.
  ParryStunType parryStunType = ParryStunType::Fixed;
  int parryStunFrames = 10;
  Colour parryColor{0, 0};
  bool highlightWhenParry = false, resetButtonSequence = false, easyParry = false;
  Sizes blockPushForce = Sizes::None;
  std::vector<ButtonPress> pushBlockButtons;
};

struct SubKnockdownOptions {
  float knockedOutTime = 2, standUpTime = 0.6f;
  int hideHitBoxesOnFrame = 10;
  bool hideHitBoxes = false, hasQuickStand = false, hasDelayedStand = false;
  Vec2 predefinedPushForce;
  std::vector<ButtonPress> quickStandButtons, delayedStandButtons;
  float minQuickStandTime = 0, maxDelayedStandTime = 0;
};

struct KnockDownOptions {
  // Six independent copies of one type. They start alike, so a changed default in
  // SubKnockdownOptions changes each kind of knockdown for which data sets nothing else.
  SubKnockdownOptions air, high, highLow, sweep, crumple, wallbounce;
};

// Five of the values have an override switch of the same name, which is off by default, so setting
// a value doesn't turn on its switch. startupBehavior has none.
struct AIDifficultySettings {
  AIDifficultyLevel difficultyLevel = AIDifficultyLevel::VeryEasy;
  bool overrideTimeBetweenDecisions = false, overrideTimeBetweenActions = false, overrideAggressiveness = false;
  bool overrideRuleCompliance = false, overrideComboEfficiency = false;
  float timeBetweenDecisions = 0, timeBetweenActions = 0.05f, aggressiveness = 0.5f, ruleCompliance = 0.9f, comboEfficiency = 1;
  AIBehavior startupBehavior = AIBehavior::Any;
};

struct AIDistanceBehaviour {
  CharacterDistance characterDistance = CharacterDistance::Any;
  int proximityRangeBegins = 0, proximityRangeEnds = 100;
  // The probabilities are independent numbers and not shares of one whole: the five defaults add
  // up to 2.5.
  float movingForwardProbability = 0.5f, movingBackProbability = 0.5f, jumpingProbability = 0.5f, crouchProbability = 0.5f,
        attackProbability = 0.5f;
};

struct AIOptions {
  AIEngine engine = AIEngine::RandomAI;
  bool attackWhenEnemyIsDown = false, moveWhenEnemyIsDown = false, multiCoreSupport = true, persistentBehavior = false;
  float inputFrequency = 0.3f;
  std::vector<AIDistanceBehaviour> distanceBehaviour;
  std::vector<AIDifficultySettings> difficultySettings;
  AIDifficultyLevel selectedDifficultyLevel = AIDifficultyLevel::Normal;
  // A copy by value, not a reference into difficultySettings. Changing selectedDifficultyLevel or
  // an entry of the list doesn't change it; it has to be assigned again. Until then its own level
  // is VeryEasy, while the selected level starts as Normal.
  AIDifficultySettings selectedDifficulty;
  // A period in spite of its name, so a smaller value means more hits: 0.4 gives 2.5 a second, 0.2
  // gives 5.
  float hBATFrequency = 0.4f;  // seconds between the hits of a body that hurts on contact
};
