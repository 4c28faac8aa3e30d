// Finds a unit's leader, and the speed for following it.
#include "battle/manager/InGameManager_Base.h"
#include "battle/tasks/AiTask.h"
#include "battle/units/kinds.h"

namespace tasks {
namespace {

// Finds the unit that another should follow, and works out how fast to follow it. GetLeader
// chooses the leader once, in Init(), and gives its verdict in onUpdate(). GetFollowSpeed turns
// the distance between two units into a speed, and GetSetLeaderData reads or writes the formation
// target kept on the leader's Character. The tasks don't call each other: results pass through
// shared variables.
class GetLeader : public AiTask {
 public:
  SharedCharacter mySelf, LeaderCharacter;
  SharedGameObject LeaderObj;
  float waitTime = 0;
  bool followMaster = false, followPlayer = false;  // neither: follows the unit's own leader

 private:
  void InitJson(const Json& entry) override {
    take(entry["master"], followMaster);
    take(entry["player"], followPlayer);
  }
  void Init() override {
    const Ref<Character> unit = *mySelf, before = *LeaderCharacter;
    // A dead leader is also removed from the unit itself, but only if the unit still has the one
    // found before; a new leader given meanwhile stays.
    if (unit && before && before->IsDied && unit->leader.get() == before.get()) unit->leader = nullptr;
    Ref<BattleStageObject> leader = candidate();
    if (leader && leader->IsDied) leader = nullptr;
    *LeaderObj = leader ? &leader->object() : nullptr;
    *LeaderCharacter = cast<Character>(leader);
    startWaitTime = now() + waitTime;
  }
  Ref<BattleStageObject> candidate() const {
    const Ref<Character> unit = *mySelf;
    // followMaster goes before followPlayer, and a missing master or player isn't replaced by the
    // unit's own leader.
    if (followMaster) return unit && unit->hasMaster() ? unit->master() : nullptr;
    if (followPlayer) return InGameManager_Base::IsValid() ? InGameManager_Base::I()->player : nullptr;
    return unit ? unit->leader : nullptr;
  }
  // With a waitTime the task runs for that long even if a leader has been found.
  TaskStatus onUpdate() override { return waitTime > 0 && now() <= startWaitTime ? Running : verdict(bool(*LeaderObj)); }
  void Close() override {
    *LeaderObj = nullptr;
    *LeaderCharacter = nullptr;
  }
  float startWaitTime = 0;
};
DESCRIBE("Battle.AI.GetLeader", GetLeader, AiTask, mySelf, LeaderCharacter, LeaderObj, waitTime, followMaster, followPlayer);

// Calculates a follower's speed. The farther behind it is, the faster it runs; near the leader it takes the leader's speed.
class GetFollowSpeed : public AiTask {
 public:
  SharedCharacter owner, target;
  SharedGameObject targetObject;
  // minSpeed is returned only when neither unit is known; it isn't a lower limit for pace().
  Shared<float> minSpeed = 1.f, arrivedDis = 1.f, followDis, speedAddOne, maxSpeedAdd, returnSpeed;

 private:
  void Init() override {
    if (!*target && *targetObject) *target = (*targetObject)->get<Character>();
  }
  TaskStatus onUpdate() override {
    const Ref<Character> known = *owner ? *owner : *target;
    *returnSpeed = *owner && *target ? pace(**owner, **target) : known ? known->currentRunForwardSpeed() : *minSpeed;
    return Success;
  }
  float pace(const Character& follower, const Character& leader) const {
    const float excess = std::max(0.f, space::flat(leader.centerPosition() - follower.centerPosition()).length() - *followDis);
    // With a run speed of 4, followDis 2, a distance of 5, speedAddOne 0.1 and maxSpeedAdd 0.5,
    // the excess is 3 and the speed 4 * 1.3 = 5.2.
    const float speed = follower.currentRunForwardSpeed() * (1 + std::max(0.f, std::min(excess * *speedAddOne, *maxSpeedAdd)));
    const float lead = leader.currentRunForwardSpeed();
    // Blending would speed up a follower that is slower than the leader; arrivedDis is also the
    // divisor below.
    if (speed < lead || *arrivedDis <= 0) return speed;
    // With arrivedDis 1 and an excess of 0.4 the weight is 0.5, halfway to the leader's speed.
    return mix(speed, lead, std::clamp(*arrivedDis - excess - 0.1f, 0.f, *arrivedDis) / *arrivedDis);
  }
};
DESCRIBE("Battle.AI.GetFollowSpeed", GetFollowSpeed, AiTask, owner, target, targetObject, minSpeed, arrivedDis, followDis, speedAddOne,
         maxSpeedAdd, returnSpeed);

class GetSetLeaderData : public AiTask {
 public:
  SharedCharacter leader;
  bool updateSpeed = false;
  Shared<float> getRunForwardSpeed = 3.f, runForwardSpeedScale = 1.f;
  bool toGetFormationTarget = false, toSetFormationTarget = false, toGetFormationTargetPos = false, toSetFormationTargetPos = false;
  SharedGameObject getFormationTarget, setFormationTarget;
  Shared<Vec3> getFormationTargetPos, setFormationTargetPos;

 private:
  TaskStatus onUpdate() override {
    // Without a leader the outputs keep their old values, and the task still succeeds.
    if (!*leader) return Success;
    Character& he = **leader;
    // If both flags are set, reading wins.
    if (toGetFormationTarget) *getFormationTarget = he.formationTarget;
    else if (toSetFormationTarget) he.formationTarget = *setFormationTarget;
    if (toGetFormationTargetPos) *getFormationTargetPos = he.formationTargetPos;
    else if (toSetFormationTargetPos) he.formationTargetPos = *setFormationTargetPos;
    if (updateSpeed) *getRunForwardSpeed = he.currentRunForwardSpeed() * *runForwardSpeedScale;
    return Success;
  }
};
DESCRIBE("Battle.AI.GetSetLeaderData", GetSetLeaderData, AiTask, leader, updateSpeed, getRunForwardSpeed, runForwardSpeedScale,
         toGetFormationTarget, toSetFormationTarget, toGetFormationTargetPos, toSetFormationTargetPos, getFormationTarget,
         setFormationTarget, getFormationTargetPos, setFormationTargetPos);

}  // namespace
}  // namespace tasks
