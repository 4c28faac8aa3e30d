// Any object on a battle stage. Hits, projectiles, traps and the AI use it without knowing its kind.
#pragma once
#include <optional>

#include "battle/objects/locks.h"
#include "battle/objects/tags.h"
#include "battle/records/enums.h"
#include "engine/scene/scene.h"

class CharacterInfo;
class Hit;
class HitBoxesScript;
struct HitPayload;
struct PlayerConditions;
class PullIn;
class TargetController;

// The virtual functions have defaults that make up a passive object: it stands on the ground, has
// no moves, refuses hits and ignores forces, gauge and death. A derived class overrides just what
// its kind can do, and callers need no test of the kind. Tag and target functions are not virtual;
// they work through m_targetController.
class StageObject : public Component {
 public:
  // --- identity
  std::string guid;
  std::string skin = "default";
  // Set while the component is being constructed, so object() must already be valid at that point.
  Ref<SceneObject> m_transform = &object();
  bool isStart = false;
  bool isActivated = false;  // takes part in the battle
  bool isStatic = false;
  bool IsDied = false;
  bool overrideDestroyEffect = false;  // its dying move has effects of its own
  // Two separate switches, of which one is enough; clearing one leaves the other in force.
  bool ignoreCollisionMass1 = false, ignoreCollisionMass2 = false;
  std::set<int> oneLifeOneTimesKey;  // used actions that are allowed only once in a life
  // Unset means that nobody has decided yet. isPlayer() and isEnemy() report that as false, so
  // only the fields themselves tell "no" from "not known".
  std::optional<bool> m_isPlayer, m_isEnemy;

  int hashCode() const { return object().id(); }
  virtual std::string StageObjectName() const { return object().name; }
  bool isPlayer() const { return m_isPlayer.value_or(false); }
  bool isEnemy() const { return m_isEnemy.value_or(false); }
  bool realIgnoreCollisionMass() const { return ignoreCollisionMass1 || ignoreCollisionMass2; }
  void SetActivateTrue() { isActivated = true; }
  virtual void SetHide(bool value) { object().setActive(!value); }

  // --- tags and targets
  StageObjectTag mainObjTag = StageObjectTag::None;
  StageObjectTags secondaryObjTags;
  Ref<TargetController> m_targetController;

  // Runs at the end of onCreate(). Whoever changes the two fields later must call it again, or the
  // controller keeps the old tags.
  virtual void SetTags();  // applies mainObjTag and secondaryObjTags
  StageObjectTag stageObjectTag() const;
  void stageObjectTag(StageObjectTag tag) { SetTag(tag, false); }
  void SetTag(StageObjectTag tag, bool addNew);
  bool IsTag(StageObjectTag tag) const;
  void ClearSecondaryTag(const StageObjectTags& keep);
  const TagMarks& m_tags() const;
  const Areas& area() const;
  virtual bool isSiege() const { return false; }
  StageObjects GetLockTarget() const;
  StageObjects GetAttackTarget() const;
  StageObjects GetCurrentLockTarget() const;
  void AddlockTarget(const Ref<StageObject>& obj);
  void ClearLockTarget();
  TagMarks& SortByDistance(TagMarks& targets) const;
  TagMarks& RandomTargets(TagMarks& targets) const;

  // --- place and size
  float m_scale = 1, m_bodyRadius = 1;
  bool m_isFixed = false;

  Vec3 position() const { return object().position(); }
  Quat rotation() const { return object().world().rotation; }
  float scale() const { return m_scale; }
  // Stores the factor and applies it in one go. SetScale() alone changes the object but not
  // m_scale, so scale() would still return the earlier factor.
  void scale(float to) { SetScale(m_scale = to); }
  void SetScale(float scale);  // relative to its original size
  bool isFixed() const { return m_isFixed; }
  virtual void isFixed(bool pinned) { m_isFixed = pinned; }
  virtual float BodyRadius() const { return m_bodyRadius; }
  virtual Vec3 centerPosition() const { return position(); }
  virtual Quat centerRotation() const { return rotation(); }
  virtual Vec3 GetPosition(BodyPart) const { return position(); }
  virtual Ref<SceneObject> GetTransform(BodyPart) const { return m_transform; }
  virtual void SetPosition(Vec3 to) { object().setPosition(to); }
  // The qualified name bypasses overrides of SetPositionAndRotation(). A derived class that has to
  // react to turns must override this function as well.
  virtual void SetRotation(Quat to) { StageObject::SetPositionAndRotation(position(), to); }
  virtual void SetPositionAndRotation(Vec3 position, Quat rotation);
  // Quaternion products depend on their order, so swapping the factors would turn the object about
  // different axes.
  virtual void Rotate(Quat by) { object().local.rotation = object().local.rotation * by; }
  virtual void Move(Vec3) {}
  virtual bool CanControlMovement() const { return true; }
  virtual bool CanControlRotation() const { return true; }

  // --- forces
  virtual void AddForce(Vec3) {}
  virtual void ResetForces(bool /*horizontal*/, bool /*vertical*/) {}
  virtual bool IsGrounded() const { return true; }
  virtual void ForceGrounded() {}
  virtual bool ignoreForce() const { return m_ignoreForce; }
  virtual void ignoreForce(bool ignore) { m_ignoreForce = ignore; }
  virtual float airTime() const { return 0; }
  virtual float friction_C() const { return 0.5f; }
  virtual float weight() const { return 70; }
  virtual float simulatedMass() const { return 0.3f; }
  virtual float airResistance_S() const { return 1; }
  virtual float airResistance_C() const { return 0.8f; }
  virtual bool freeze() const { return false; }

  // --- moves
  virtual Ref<MoveInfo> currentMove() const;
  // Just a stored text, independent of currentMove(): here a name can be set while the move is
  // still null, so a name doesn't prove that there is a move to read.
  virtual std::string currentMoveName() const { return m_currentMoveName; }
  virtual void currentMoveName(const std::string& name) { m_currentMoveName = name; }
  virtual Ref<MoveInfo> currentDiedMove() const;
  virtual void currentDiedMove(const Ref<MoveInfo>&) {}
  virtual float lastMoveCD() const { return -1; }
  virtual PossibleStates currentState() const { return PossibleStates::Stand; }
  virtual SubStates currentSubState() const { return SubStates::Resting; }
  virtual void currentSubState(SubStates) {}
  virtual BasicMoveReference CurrentBasicMove() const { return BasicMoveReference::None; }
  virtual float NormalizedDistance() const { return 1; }
  virtual float NormalizedJumpArc() const { return 1; }
  virtual Ref<MoveInfo> GetMove(const std::string& name) const;
  virtual Ref<MoveInfo> GetMove(int nameHashCode) const;
  // The defaults differ: no cooldown is ever ready, but uses never run out. A check that needs
  // both therefore fails for an object without moves.
  virtual bool HasEnoughCD(const std::string&) const { return false; }
  virtual bool HasEnoughTimes(const std::string&) const { return true; }
  virtual bool ValidateMoveExecution(const std::string&) { return false; }
  virtual bool ValidateMoveExecution(const Ref<MoveInfo>&, const Ref<StageObject>& /*opponent*/) { return false; }
  virtual bool ValidadeConditionRequiredMoveInfo(const PlayerConditions&, const Ref<CharacterInfo>&) { return false; }
  virtual void CastMove(const Ref<MoveInfo>&, bool /*overrideCurrentMove*/, bool /*forceGrounded*/, bool /*castWarning*/) {}
  virtual void KillCurrentMove() {}
  virtual bool InvokeAttack(int /*inputCode*/) { return false; }
  virtual void UpdateImmediate(float /*deltaTime*/) {}

  // --- gauge and rage
  virtual void AddGauge(const Ref<MoveInfo>&, float) {}
  virtual void AddRage(float) {}
  // The four gauge functions return the amount unchanged, which gives an override the place to
  // scale it by the unit's own values.
  virtual float GetMoveGaugeUsage(float gauge) const { return gauge; }
  virtual float GetMoveGaugeHit(float gauge) const { return gauge; }
  virtual float GetMoveGaugeKill(float gauge) const { return gauge; }
  virtual float GetMoveGaugeHurt(float gauge) const { return gauge; }

  // --- being hit
  Ref<HitBoxesScript> m_hitBoxesScript;
  // A lock counts against others only when both slots are filled, so one step's lock is not enough
  // to keep another hit away.
  LockSlots LockHitOwner, LockPullInOwner;

  bool IsLockHitOwner(const Ref<Object>& owner) const;  // true: another hit has locked it
  virtual Ref<HitBoxesScript> hitBoxesScript() const { return m_hitBoxesScript; }
  virtual bool IsInvincable() const { return false; }
  virtual void IsInvincable(bool) {}
  virtual bool armored() const { return m_armored; }
  virtual void armored(bool on) { m_armored = on; }
  // Refuses by default, so a class that can be struck must override this together with GetHit(),
  // which does nothing here.
  virtual bool ValidateHit(const Ref<Hit>&) { return false; }
  virtual void GetHit(const Ref<StageObject>& /*fromAttack*/, const HitPayload&) {}
  virtual void CheckBlocking(bool) {}
  virtual bool TestBlockStances(HitType) { return false; }
  virtual bool TestParryStances(HitType) { return false; }
  virtual bool isBlocking() const { return false; }
  virtual bool blockStunned() const { return false; }
  virtual float potentialParry() const { return 0; }
  virtual int hitRecoverAttack() const { return 0; }
  virtual Ref<PullIn> activePullIn() const;
  virtual void activePullIn(const Ref<PullIn>&) {}
  virtual float GetHitAnimationSpeed(HitStrengh) const { return 1; }
  virtual float GetHitFreezingTime(HitStrengh) const { return 0; }
  virtual float StunTime1() const { return m_stunTime1; }
  virtual void StunTime1(float seconds) { m_stunTime1 = seconds; }
  virtual void WhiteShine() {}
  virtual void RedShine() {}

  // --- dying
  std::optional<DoKillInfo> doKillInfo;  // a death that takes place at the end of its next step
  // Only notes the death; DoKill() is not called here. A second call before it is carried out
  // replaces both the killer and the flag.
  void SetDoKillInfo(const Ref<Object>& killer, bool immediately = false) { doKillInfo = DoKillInfo{killer, immediately}; }
  // Overrides should repeat the same default for the second parameter, because C++ takes default
  // arguments from the static type of the caller's pointer, not from the override that runs.
  virtual void DoKill(const Ref<Object>& /*killer*/, bool /*immediately*/ = false) {}
  virtual Ref<SceneObject> DestroyEffect() const { return nullptr; }

  // --- network calls, by name
  int netOwnerID = -1;
  bool isNetStageObject = false;
  // Fixed at compile time for all stage objects. NetRPC_SetNetControl() changes isNetStageObject
  // and has no effect on these two.
  static constexpr bool netControl = false, isLocalControl = true;
  // The NetRPC_ functions are also listed by name in DESCRIBE in the source file, so a renamed one
  // must be changed there too.
  void NetRPC_SetNetOwnerID(int player) { netOwnerID = player; }
  void NetRPC_SetNetControl(bool value) { isNetStageObject = value; }
  void NetRPC_AddForce(Vec3 push) { AddForce(push); }
  void NetRPC_ResetForces(bool horizontal, bool vertical) { ResetForces(horizontal, vertical); }

  // An override must call this one: without it the controller stays null, and functions such as
  // SetTag() and area() dereference it unchecked.
  void onCreate() override;
  void onStart() override { isStart = true; }

  // --- not used by the game yet
  void SetLocalIsActivated(bool value) { isActivated = value; }
  void PhysicsForceGrounded() { ForceGrounded(); }
  bool IsLockPullInOwner(const Ref<Object>& owner) const;
  virtual void GetHitParry(const Ref<StageObject>& /*fromAttack*/, const HitPayload&) {}
  virtual void GetHitBlocking(const Ref<StageObject>& /*fromAttack*/, const HitPayload&) {}
  virtual void HitPause(float /*speed*/) {}
  virtual float StunTime2() const { return m_stunTime2; }
  virtual void StunTime2(float seconds) { m_stunTime2 = seconds; }
  // The two stuns run side by side, so the longer one counts: 2 and 0.5 give 2, not 2.5. It reads
  // the fields directly, so an override of StunTime1() has no influence on it.
  virtual float RealStunTime() const { return std::max(m_stunTime1, m_stunTime2); }

 protected:
  bool m_ignoreForce = false;

 private:
  // Empty until the first SetScale(), and never replaced afterwards.
  std::optional<Vec3> originalScale;
  std::string m_currentMoveName;
  bool m_armored = false;
  float m_stunTime1 = 0, m_stunTime2 = 0;
};
