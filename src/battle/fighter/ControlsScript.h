// What a fighter does in each step: turns input into moves, reads the one that plays, takes hits (HitTaker), dies.
#pragma once
#include <optional>

#include "battle/fighter/HitTaker.h"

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
  using MoveEvent = Event<const Ref<CharacterInfo>&, const Ref<MoveInfo>&>;

  Ref<Character> character;
  Ref<PhysicsScript> m_physicsScript;
  Ref<MoveSetScript> m_moveSetScript;
  Ref<HitBoxesScript> m_hitBoxesScript;  // he need not have any
  Ref<FightHubController> fightHubController;
  const Ref<PhysicsScript>& physicsScript() const { return m_physicsScript; }
  const Ref<MoveSetScript>& moveSetScript() const { return m_moveSetScript; }
  const Ref<HitBoxesScript>& hitBoxesScript() const { return m_hitBoxesScript; }
  Ref<CharacterInfo> characterInfo() const;

  virtual void SetComponent();
  virtual void Initialize();
  virtual void DoFixedUpdate(float deltaTime);
  void ResetData();                // for a new life
  void ResetData(bool resetLife);  // for a new round
  virtual void ClearControlsScriptData();
  void onDisable() override;
  void onDestroy() override;

  // --- how he stands

  float deltaTime = 0;
  PossibleStates currentState = PossibleStates::Stand;
  SubStates currentSubState = SubStates::Resting;
  BasicMoveReference currentBasicMove = BasicMoveReference::Idle;  // None while a move plays
  bool isBlocking = false, blockStunned = false, potentialBlock = false, isMoving = false;
  float normalizedDistance = 0, normalizedJumpArc = 0, potentialParry = 0, afkTimer = 0;
  bool applyRootMotion = false, applyBasicMoveRootMotion = false;
  std::optional<bool> ignoreGravity;  // else the move or the fighter decides
  Ref<PullIn> activePullIn;

  bool realApplyRootMotion() const { return GetRealApplyRootMotion(currentMove); }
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
  void showBodyParts(const Ref<MoveInfo>& move);  // as they are by default, and as this move begins
  void HideHitBoxes(bool hide);
  void HideHitBoxes(const std::vector<Ref<HitBox>>& boxes, bool hide);
  void AddGauge(const Ref<MoveInfo>& moveInfo, float gaugeGain);
  void RefillGauge();
  void AddRage(float rage);

  // --- input

  Vec3 horizontalAxis;
  virtual void translateInputs(const Ref<AbstractInputController>& controller);
  bool IsAxisRested(const Ref<AbstractInputController>& controller) const;
  Ref<MoveInfo> testMoveExecution(ButtonPress button, InputState inputState);
  virtual Ref<MoveInfo> testMoveExecution(const std::vector<ButtonPress>& buttons, InputState inputState);  // stores what it finds
  virtual bool CanControlMovement() const;
  virtual bool CanControlRotation() const;
  virtual void Move(Vec3 velocity);
  virtual void Rotate(Quat rotation);
  virtual bool RotateToTarget(const Ref<SceneObject>& target);  // at once, to the left or the right

  // --- moves: one is stored, becomes current, starts at its first reading, and is ended

  Ref<MoveInfo> currentMove, storedMove, currentDiedMoveInfo;
  float storedMoveTime = 0, lastMoveCD = 0;
  std::string currentMoveName, previousvMoveName;
  MoveEvent OnMoveBeforeEnter, OnMoveEnter, OnMoveUpdate, OnMoveExit;
  MoveEvent OnNextStateEnter, OnNextMoveEnter, OnCurrentMoveUpdate, OnCurrentMoveExit;  // their listeners go with that move

  virtual void ResolveMove();
  void ResolveMoveSetMove();
  virtual void SetStoredMove(Ref<MoveInfo> move);
  virtual void SetMove(Ref<MoveInfo> move);
  void SetMoveToMove(Ref<MoveInfo> move);
  void SetMoveToAppear(), SetMoveToIntro(), SetMoveToOutro(), SetMoveToSubstitution();
  void SetMoveToVictory(), SetMoveToFailure(), SetMoveToMoing(), SetMoveToMoveEnd();
  virtual void CastMove(Ref<MoveInfo> move, bool overrideCurrentMove = false, bool forceGrounded = false,
                        bool castWarning = false);  // a copy of it
  virtual void ReadMove(Ref<MoveInfo> move);
  virtual void ReadMoveInitState();
  void ReadMoveAfterAnimatorDataUpdate(Ref<MoveInfo> move, const Ref<AnimationData>& data);
  virtual void KillCurrentMove(const Ref<StageObject>& from = {});  // a loop that starts again only loses its effects
  void KillCurrentRunMove(const Ref<StageObject>& from = {});
  void KillStoredRunMove();
  void ReleaseAllowPushBack();
  void ReleaseCam();

  // --- hits and death

  HitTaker hits{*this};
  virtual void GetHit(const Ref<StageObject>& fromAttack, const HitPayload& data) { hits.GetHit(fromAttack, data); }
  void HighlightOn(const Ref<SceneObject>& target, bool on);  // the parry
  void HighlightOff() { HighlightOn(&object(), false); }

  float diedTime = 0;
  bool isDead() const;
  void isDead(bool dead);
  void DoKill(const Ref<BasicMoveInfo>& move, const Unit& owner);
  void DoKill(const Unit& owner, bool immediately);
  virtual Routine DiedDestory(Unit die, Unit killer, bool alreadyDead);
  virtual Routine DiedDestory(Unit die, Unit killer, bool alreadyDead, bool immediately);

  // --- what a peer calls by name

  void NetRPC_PlayIdle() { PlayIdle(); }
  void NetRPC_PlayIdle2(int clipNum) { PlayIdle2(clipNum); }
  void NetRPC_ResolveMoveSetMove(int moveId, int startFrame);
  void NetRPC_KillCurrentMovePlayBasicMove(BasicMoveReference reference);

 protected:
  Ref<CharacterController> controller() const;  // null without physics
  bool grounded() const, frozen() const;

  // The parts of a step.
  virtual void listenToClips();  // so that each tick of a move is read
  void followRootMotion();
  bool mayReturnToIdle() const;
  void playRestingClips();
  void countDownParry();

  // The parts of a reading. An idol moves its frames on by the step, and reads them with followsClip off.
  bool startMove(const Ref<MoveInfo>& move);  // false: he can't afford it, and it is ended
  virtual void playClipOf(const Ref<MoveInfo>& move, float blendingTime);
  void noticeNextState();
  void readFrame(const Ref<MoveInfo>& move, bool followsClip);

  void beginDying(const Unit& killer, bool alreadyDead);
  bool buffsSave(const Unit& die);  // then he lives

 private:
  friend class HitTaker;
  void playResting(const Ref<BasicMoveInfo>& basicMove);
  void regenerate();
  void dropMoves();
  void dropMoveListeners();
  void startAtLink();
  bool mayAct(bool inWindow) const;
  void enterMove(const Ref<MoveInfo>& move);
  void readSpeedKeys(const Ref<MoveInfo>& move);
  void readCurrentMove(const Ref<AnimationData>& data) { ReadMoveAfterAnimatorDataUpdate(currentMove, data); }
  void announceTargets();
  void restoreBody(MoveInfo& move);
  void markDead();
  void playDeath(const Ref<BasicMoveInfo>& move);
  void announceDeath(const Unit& die, const Unit& killer);
  Routine playDeathMove(Unit die, bool immediately);
  Routine lieDown(Unit die, bool immediately);

  int lastStateHash = 0;
  bool lastFreeze = false;
  Ref<MoveInfo> leavingMove;                                               // while its end is being told
  std::vector<std::pair<Ref<Visible>, std::vector<Ref<Material>>>> unlit;  // while the parry highlight is on
};
