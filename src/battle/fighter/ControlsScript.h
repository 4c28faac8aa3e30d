// Runs a fighter in each step: turns input into moves, runs them (MoveRunner), takes hits (HitTaker), and handles death (Dying).
#pragma once
#include <optional>

#include "battle/fighter/Dying.h"
#include "battle/fighter/HitTaker.h"
#include "battle/fighter/MoveRunner.h"

class AbstractInputController;
class AnimationData;
class CharacterController;
class FightHubController;
class HitBox;
class HitBoxesScript;
class Material;
class MoveSetScript;
class PhysicsScript;
class PullIn;
class Visible;
enum class InputState;

class ControlsScript : public Component {
 public:
  using Unit = Ref<BattleStageObject>;

  Ref<Character> character;
  Ref<PhysicsScript> m_physicsScript;
  Ref<MoveSetScript> m_moveSetScript;
  Ref<HitBoxesScript> m_hitBoxesScript;  // may be null
  Ref<FightHubController> fightHubController;
  const Ref<PhysicsScript>& physicsScript() const { return m_physicsScript; }
  const Ref<MoveSetScript>& moveSetScript() const { return m_moveSetScript; }
  const Ref<HitBoxesScript>& hitBoxesScript() const { return m_hitBoxesScript; }
  Ref<CharacterInfo> characterInfo() const;

  virtual void SetComponent();
  void Initialize();
  virtual void DoFixedUpdate(float deltaTime);
  void ResetData();                // resets everything, before the fighter enters a battle
  void ResetData(bool resetLife);  // resets only the fighter's state, stun and combos
  void ClearControlsScriptData();
  void onDisable() override;
  void onDestroy() override;

  // --- the fighter's state

  float deltaTime = 0;
  PossibleStates currentState = PossibleStates::Stand;
  SubStates currentSubState = SubStates::Resting;
  BasicMoveReference currentBasicMove = BasicMoveReference::Idle;  // None while a move plays
  bool isBlocking = false, blockStunned = false, potentialBlock = false, isMoving = false;
  float normalizedDistance = 0, normalizedJumpArc = 0, potentialParry = 0, afkTimer = 0;
  bool applyRootMotion = false, applyBasicMoveRootMotion = false;
  std::optional<bool> ignoreGravity;  // no value: the move or the fighter decides
  Ref<PullIn> activePullIn;

  bool realApplyRootMotion() const { return GetRealApplyRootMotion(moves.currentMove); }
  bool GetRealApplyRootMotion(const Ref<MoveInfo>& move) const;
  bool GetIgnoreGravity(const Ref<MoveInfo>& move) const;
  bool ignoreCollisionMass2() const, realIgnoreCollisionMass() const;
  void ignoreCollisionMass2(bool ignore);
  float movementScale() const, rotateScale() const, currentRotateSpeed() const;
  void movementScale(float to), rotateScale(float to);
  void PlayIdle(), PlayMoving(), PlayMoveEnd();
  void PlayIdle2(int clipNum);
  void PausePlayAnimation(bool pause, float animSpeed = 0);
  void ProcessFreeze();
  void HideHitBoxes(bool hide);
  void HideHitBoxes(const std::vector<Ref<HitBox>>& boxes, bool hide);
  void AddGauge(const Ref<MoveInfo>& moveInfo, float gaugeGain);
  void RefillGauge();
  void AddRage(float rage);

  // --- input

  Vec3 horizontalAxis;
  void translateInputs(const Ref<AbstractInputController>& controller);
  bool IsAxisRested(const Ref<AbstractInputController>& controller) const;
  Ref<MoveInfo> testMoveExecution(ButtonPress button, InputState inputState);
  Ref<MoveInfo> testMoveExecution(const std::vector<ButtonPress>& buttons, InputState inputState);  // stores the move that it finds
  bool CanControlMovement() const;
  bool CanControlRotation() const;
  void Move(Vec3 velocity);
  void Rotate(Quat rotation);
  bool RotateToTarget(const Ref<SceneObject>& target);  // turns immediately, to the left or the right

  // --- moves, hits and death

  MoveRunner moves{*this};
  HitTaker hits{*this};
  Dying dying{*this};
  virtual void ReadMove(Ref<MoveInfo> move) { moves.ReadMove(std::move(move)); }
  virtual void GetHit(const Ref<StageObject>& fromAttack, const HitPayload& data) { hits.GetHit(fromAttack, data); }
  virtual Routine DiedDestory(Unit die, Unit killer, bool alreadyDead) { return Dying::DiedDestory(this, die, killer, alreadyDead, false); }
  bool isDead() const { return dying.isDead(); }
  void HighlightOn(const Ref<SceneObject>& target, bool on);  // shows a parry
  void HighlightOff() { HighlightOn(&object(), false); }

  // --- for calls from another player's client, not used yet

  void NetRPC_PlayIdle() { PlayIdle(); }
  void NetRPC_PlayIdle2(int clipNum) { PlayIdle2(clipNum); }
  void NetRPC_ResolveMoveSetMove(int moveId, int startFrame);
  void NetRPC_KillCurrentMovePlayBasicMove(BasicMoveReference reference);

 protected:
  friend class MoveRunner;
  friend class HitTaker;
  friend class Dying;
  Ref<CharacterController> controller() const;  // null without physics
  bool grounded() const, frozen() const;

  // Buildings and idols reuse or override these.
  virtual void listenToClips();  // reads the current move at each update of its clip
  virtual void playClipOf(const Ref<MoveInfo>& move, float blendingTime);
  void followRootMotion();
  bool mayReturnToIdle() const;
  void playRestingClips();
  void countDownParry();

 private:
  void playResting(const Ref<BasicMoveInfo>& basicMove);
  void regenerate();
  bool mayAct(bool inWindow) const;
  void readCurrentMove(const Ref<AnimationData>& data) { moves.ReadMoveAfterAnimatorDataUpdate(moves.currentMove, data); }

  bool lastFreeze = false;
  std::vector<std::pair<Ref<Visible>, std::vector<Ref<Material>>>> unlit;  // materials that the parry highlight has replaced
};
