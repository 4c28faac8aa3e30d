// The moves of a fighter's current stance: which one a button starts, whether it may start, and the clips that play.
#pragma once
#include <map>
#include <set>

#include "battle/records/MoveInfo.h"
#include "battle/records/MoveSetData.h"
#include "engine/core/question.h"

class AnimationData;
class Animator;
class Character;
class ControlsScript;
class HitBoxesScript;
class MecanimControl;
class StageObject;
struct AnimatorStateInfo;

enum class InputState { Any = -1, Press, Hold, Release };

// How a basic move is started: PlayBasicMove(idle, {.replay = false}).
struct BasicPlay {
  enum AutoSpeed { OwnSpeed, Speed, NormalizedSpeed };
  std::string clipName = {};  // empty: the basic move's own
  float blendingTime = -1;    // below 0: set by the basic move, the one before it or the fighter
  bool replay = true;         // starts again even if it is playing
  AutoSpeed autoSpeed = OwnSpeed;
  float speed = 1;
  std::optional<bool> hideHitBoxes = {};  // no value: only if the move is invincible
};

extern Question<std::string(int id)> roomNetString;  // peers name clips and moves by short ids

class MoveSetScript : public Component {
 public:
  using Move = Ref<MoveInfo>;
  Ref<MoveSetDataScriptableObj> moveSetData;  // the fighter's own copy for this stance
  Ref<BasicMoves> basicMoves;
  std::vector<Move> attackMoves;  // as authored
  std::vector<Move> moves;        // this stance's copies, in the order in which a button tries them
  std::map<int, Move> moveDict;   // by moveNameHasCode
  Move appear, intro, outro, diedMove, substitution, victory, failure, moving, moveEnd;
  std::map<std::string, int> slotDict;
  std::set<std::string> invalidMoveHashSet;
  int totalAirMoves = 0;
  bool animationPaused = false;
  float overrideNextBlendingValue = -1;
  Ref<ControlsScript> m_ctroScript;
  Ref<HitBoxesScript> hitBoxesScript;
  Ref<Animator> animator;
  Ref<MecanimControl> mecanimControl;

  virtual void SetComponent();
  virtual void Initialize();
  virtual void ChangeMoveStances(CombatStances newStance);
  void SetMoveAnimator(const Ref<Animator>& to, const Ref<MecanimControl>& mecanim) {
    animator = to;
    mecanimControl = mecanim;
  }
  void ClearMoveInfoData(bool destroyPool);
  void ClearMoveSetScriptData(bool destroyPool);
  void onDestroy() override { ClearMoveSetScriptData(true); }

  // --- lookups

  Move GetMove(std::string_view moveName) const { return GetMove(nameHash(moveName)); }
  Move GetMove(int moveNameHashCode) const;
  bool HasMove(std::string_view moveName) const { return bool(GetMove(moveName)); }
  bool HasMove(int moveNameHashCode) const { return bool(GetMove(moveNameHashCode)); }
  Move GetMoveByInputRef(int inputCode) const;
  Move GetMoveByInputRef(std::string_view keyName) const;
  bool IsValidMove(const Move& move) const { return move && IsValidMove(move->moveName); }
  bool IsValidMove(const std::string& moveName) const { return !invalidMoveHashSet.contains(moveName); }
  bool SearchMove(const std::string& moveName, const std::vector<Move>& among) const;
  // Both return whether an open link leads to the move.
  bool SearchMove(const std::string& moveName, const std::vector<FrameLink>& links, bool ignoreConditions = false) const;
  bool SearchMove(const std::string& moveName, const std::vector<FrameLink>& links, int currentFrame) const;

  // --- starting moves. Give a playing copy back with TryDestroy.

  Move GetMove(const std::vector<ButtonPress>& buttonPress, const Move& currentMove, InputState inputState, bool forceExecution = false);
  Move TestMoveExecution(const Move& move, const Move& currentMove, const std::vector<ButtonPress>& buttonPress, InputState inputState,
                         bool forceExecution = false);
  bool ValidateMoveExecution(const Move& move, const Ref<StageObject>& opStageObject) const;
  bool HasEnoughGauge(const Move& move) const;
  bool HasEnoughCD(const std::string& moveName) const;
  bool HasEnoughTimes(const std::string& moveName) const;
  static bool ValidadeConditionRequiredMoveInfo(const PlayerConditions& conditions, const Ref<CharacterInfo>& characterInfo);
  static bool ValidateMoveStances(const PlayerConditions& conditions, const Ref<StageObject>& who, bool bypassCrouchStance = false);
  static bool ValidadeBasicMove(const PlayerConditions& conditions, const Ref<StageObject>& who);
  static Move InstantiateMove(const Move& currentMove, const Move& move);
  Move GetNextMove(const Move& currentMove) const;  // the move that follows by itself
  Move GetAppear() const { return InstantiateMove(nullptr, appear); }
  Move GetIntro() const { return InstantiateMove(nullptr, intro); }
  Move GetVictory() const { return InstantiateMove(nullptr, victory); }
  Move GetFailure() const { return InstantiateMove(nullptr, failure); }
  Move GetMoving() const { return InstantiateMove(nullptr, moving); }
  Move GetMoveEnd() const { return InstantiateMove(nullptr, moveEnd); }

  // --- clips

  virtual Ref<AnimationData> GetCurrentAnimationData() const;
  virtual AnimatorStateInfo GetCurrentAnimatorStateInfo(int layer) const;
  virtual void PlayAnimation(const std::string& name, float blendingTime, float normalizedTime = 0);
  virtual void SetAnimationSpeed(const std::string& name, float speed);
  bool IsAnimationPlaying(const std::string& name, float weight = 0) const;
  bool AnimationExists(const std::string& name) const;
  float GetAnimationLengh(const std::string& name) const;  // 0 without such a clip
  void SetAnimationSpeed(float speed);
  void SetAnimationNormalizedSpeed(const std::string& name, float normalizedSpeed);
  float GetCurrentClipPosition() const;
  Vec3 GetDeltaPosition() const;
  Quat GetDeltaRotation() const;
  static float GetAnimationNormalizedTime(int animFrame, const Move& move);

  // --- basic moves; each has one clip, under its name

  using Basic = Ref<BasicMoveInfo>;
  void PlayBasicMove(const Basic& basicMove, const BasicPlay& how = {});
  void UpdateCurrentBasicMove();
  bool IsBasicMovePlaying(const Basic& basicMove) const { return IsAnimationPlaying(basicMove->name); }
  Basic GetBasicAnimationInfo(BasicMoveReference reference) const;

  // --- for calls from another player's client, not used yet

  void NetRPC_PlayAnimation(int clipId, float blendingTime) { NetRPC_PlayAnimation(clipId, blendingTime, 0, 1); }
  void NetRPC_PlayAnimation(int clipId, float blendingTime, float normalizedTime, float speed);
  void NetRPC_SetAnimationSpeed(float speed) { SetAnimationSpeed(speed); }
  void NetRPC_SetAnimationSpeed(int clipId, float speed) { SetAnimationSpeed(roomNetString(clipId), speed); }
  void NetRPC_SetAnimationNormalizedSpeed(int clipId, float speed) { SetAnimationNormalizedSpeed(roomNetString(clipId), speed); }
  void NetRPC_PlayBasicMove(BasicMoveReference reference, const Json& how);  // how: fields of BasicPlay, with "clipId" instead of clipName

  // --- not used by the game yet
  int GetSlot(const Move& move) const;
  bool SearchMoveSimple(const std::string& moveName, const std::vector<FrameLink>& links) const;
  static bool CompareBlockButtons(ButtonPress button);
  static bool CompareParryButtons(ButtonPress button);
  Move GetOutro() const { return InstantiateMove(nullptr, outro); }
  Move GetSubstitution() const { return InstantiateMove(nullptr, substitution); }
  void StopAnimation();
  void SetAnimatorSpeed(float speed);
  float GetAnimationSpeed() const;
  float GetAnimationSpeed(const std::string& name) const;
  void RestoreAnimationSpeed();
  void UpdateCurrentMoveFrames(float speed);
  void SetAnimationPosition(float normalizedTime);
  void SetMecanimMirror(bool toggle);
  static float GetAnimationTime(int animFrame, const Move& move);
  static int GetAnimationClipNum(std::string_view currentAnimation);  // "idle_3" is 3
  static bool IsInBasicMoveInfo(const Basic& basicMove, const std::string& animation) { return animation == basicMove->name; }
  static std::string GetAnimationString(const Basic& basicMove) { return basicMove->name; }

 protected:
  virtual void fillMoves();  // passes the stance's clips to the animation driver, and its buttons to the input controller
  Ref<CharacterInfo> characterInfo() const;
  Ref<Character> character() const;

 private:
  void copyAttackMoves();
  void copySpecialMoves();
  void linkWithinStance(MoveInfo& move) const;
  void attachAnimation(const Ref<AnimationClip>& clip, const std::string& name, float speed, WrapMode wrapMode);
  void attachButtons(const MoveInfo& move);
  Move moveOn(ButtonPress button) const;
  bool isReady(const Move& move) const;
  bool follows(const MoveInfo& move, const Move& currentMove) const;
  bool meetsConditions(const MoveInfo& move, const Ref<StageObject>& target, bool bypassCrouchStance) const;
  void startBasicMove(const Basic& basicMove, const BasicPlay& how);
  void followCopyOf(Basic basicMove);  // null: follows no basic move any more
  void readBasicMove(BasicMoveInfo& move);

  std::vector<Basic> basicMoveList;
  Basic currentPlayOriginalBasicMove, currentPlayBasicMove;
  std::string currentPlayBasicMoveClipName;
  std::optional<int> currentPlayBasicMoveTimesPlayed;  // no value until its clip has started
};
