// A unit that passes calls from the battle on to its components: controls, move set, physics and characterInfo.
#pragma once
#include "battle/objects/BattleStageObject.h"

// Declared only by name, since this header just passes references to them around. A source file
// that calls into one must include its own header, as ControlledUnit.cpp does.
class Animator;
class CharacterController;
class ControlsScript;
class MecanimControl;
class MoveSetScript;
class PhysicsScript;

// Derived units such as Character share these calls and reach the components through the same
// controls. The unit owns little state itself: the controls, a center object and an invincibility
// flag.
class ControlledUnit : public BattleStageObject {
 public:
  Ref<ControlsScript> controlsScript() const { return m_ctroScript; }
  // The getters here may return null, when the unit has no controls or a component further along
  // is absent. Test the result wherever a unit may be half built or already removed.
  Ref<MoveSetScript> moveSetScript() const;
  Ref<PhysicsScript> physicsScript() const;
  Ref<CharacterController> characterController() const;
  Ref<MecanimControl> mecanimControl() const;
  Ref<Animator> animator() const;  // its object is the model
  Ref<HitBoxesScript> hitBoxesScript() const override;
  // Optional. When it is set, centerPosition and centerRotation follow it; otherwise the unit's
  // own position and rotation serve as the center.
  Ref<SceneObject> centerTransform;

  // --- passed to the controls
  bool isInvincable = false;
  bool IsInvincable() const override;
  // Sets only the unit's own flag. The getter also asks the hits part, so it can still return true
  // after IsInvincable(false).
  void IsInvincable(bool on) override { isInvincable = on; }
  Ref<MoveInfo> currentMove() const override;
  std::string currentMoveName() const override;
  // Getter and setter share a name throughout and differ by their argument. Overriding only one of
  // a pair would hide the other in calls made through the derived type.
  void currentMoveName(const std::string& name) override;
  Ref<MoveInfo> currentDiedMove() const override;
  void currentDiedMove(const Ref<MoveInfo>& move) override;
  float lastMoveCD() const override;
  PossibleStates currentState() const override;
  SubStates currentSubState() const override;
  void currentSubState(SubStates state) override;
  // This one and the two distances below need controls, unlike the state getters above.
  BasicMoveReference CurrentBasicMove() const override;
  float NormalizedDistance() const override;
  float NormalizedJumpArc() const override;
  Ref<PullIn> activePullIn() const override;
  void activePullIn(const Ref<PullIn>& pullIn) override;
  bool isBlocking() const override;
  bool blockStunned() const override;
  float potentialParry() const override;
  int comboAttack() const override;
  void comboAttack(int hits) override;
  float StunTime1() const override;
  void StunTime1(float seconds) override;
  float StunTime2() const override;
  void StunTime2(float seconds) override;
  float RealStunTime() const override;
  bool ValidateHit(const Ref<Hit>& hit) override;
  void GetHit(const Ref<StageObject>& fromAttack, const HitPayload& data) override;
  bool TestBlockStances(HitType hitType) override;
  bool TestParryStances(HitType hitType) override;
  float GetHitAnimationSpeed(HitStrengh strength) const override;
  float GetHitFreezingTime(HitStrengh strength) const override;
  Vec3 GetPosition(BodyPart bodyPart) const override;
  Ref<SceneObject> GetTransform(BodyPart bodyPart) const override;
  void CastMove(const Ref<MoveInfo>& move, bool overrideCurrentMove, bool forceGrounded, bool castWarning) override;
  void KillCurrentMove() override;
  void AddGauge(const Ref<MoveInfo>& move, float gauge) override;
  void AddRage(float value) override;
  void Rotate(Quat by) override;
  void Move(Vec3 move) override;
  bool CanControlMovement() const override;
  bool CanControlRotation() const override;
  // The default of false belongs to this declaration: a call through a base class uses the default
  // stated there.
  void DoKill(const Ref<Object>& killer, bool immediately = false) override;

  // --- passed to the move set
  Ref<MoveInfo> GetMove(const std::string& name) const override;
  // Takes the hash code of a name. Both forms leave the lookup to the move set.
  Ref<MoveInfo> GetMove(int nameHashCode) const override;
  bool ValidateMoveExecution(const std::string& name) override;
  // The form by name ends up here, after choosing the first attack target as the opponent.
  bool ValidateMoveExecution(const Ref<MoveInfo>& move, const Ref<StageObject>& opponent) override;
  bool ValidadeConditionRequiredMoveInfo(const PlayerConditions& conditions, const Ref<CharacterInfo>& info) override;
  bool HasEnoughCD(const std::string& name) const override;
  bool HasEnoughTimes(const std::string& name) const override;

  // --- passed to the physics
  using StageObject::isFixed;
  // The using line above keeps the inherited isFixed() getter visible, which this override would
  // otherwise hide. DiedDestory reads that getter to skip the wait for the ground.
  void isFixed(bool pinned) override;
  float airTime() const override;
  bool freeze() const override;
  void AddForce(Vec3 force) override;
  void ResetForces(bool horizontal, bool vertical) override;
  bool IsGrounded() const override;
  void ForceGrounded() override;
  void SetPosition(Vec3 to) override;
  void SetRotation(Quat to) override;
  void SetPositionAndRotation(Vec3 position, Quat rotation) override;
  float BodyRadius() const override;
  Vec3 centerPosition() const override { return centerTransform ? centerTransform->position() : position(); }
  // Takes the world rotation, not the one relative to the parent, to match the unit's own rotation
  // used as fallback.
  Quat centerRotation() const override { return centerTransform ? centerTransform->world().rotation : rotation(); }

  // --- passed to characterInfo
  float friction_C() const override;
  float weight() const override;
  float simulatedMass() const override;
  float airResistance_S() const override;
  float airResistance_C() const override;
  float GetMoveGaugeUsage(float gauge) const override;
  float GetMoveGaugeHit(float gauge) const override;
  float GetMoveGaugeKill(float gauge) const override;
  float GetMoveGaugeHurt(float gauge) const override;
  // Gives the battle the unit's HitRecoverAttack. A blow uses it as poise wear when the damage
  // result brings a negative value, that is, none of its own.
  int hitRecoverAttack() const override { return HitRecoverAttack(); }

 protected:
  // The root of the component chain. It can be null, and can become null in the middle of a step
  // when a move's effect removes the unit, so test it again after running a move.
  Ref<ControlsScript> m_ctroScript;
};
