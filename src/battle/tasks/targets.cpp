// Chooses targets: by id, by what they have done to the unit, or by their place.
#include "battle/ai/AIUtility.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/TargetController.h"
#include "battle/objects/dice.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveInfo.h"
#include "battle/tasks/AiTask.h"
#include "battle/units/Character.h"
#include "engine/scene/loop.h"

namespace tasks {
namespace {
using Hates = std::vector<Ref<HateData>>;

// Picks targets for a unit and writes them to shared values that other tasks can read. Several
// tasks narrow the hate list with a rule and take a random or the best entry from what is left.
// The filter works on its own copy, so the unit's list stays whole. Others listen for hits on the
// unit and pass the attacker on, and one of them also updates the hate list with each hit.
// Listeners are added at the start of a task and removed in Close, so they outlast a single run.
template <class Rule> Hates those(Hates all, Rule rule) {
  std::erase_if(all, [&](const Ref<HateData>& hate) { return !rule(*hate); });
  return all;
}
// An empty list leaves the earlier value of the target in place, so a caller that needs "none"
// must clear it first.
void pickAny(const Hates& among, SharedGameObject& into) {
  if (!among.empty()) *into = among[anyIndex(among.size())]->obj;
}
// The highest score wins; a caller that wants the lowest passes a negated one. As in pickAny, an
// empty list changes nothing.
template <class Score> void pickBest(const Hates& among, SharedGameObject& into, Score score) {  // the first one among equals
  if (!among.empty()) *into = std::ranges::max(among, {}, [&](const Ref<HateData>& hate) { return score(*hate); })->obj;
}

class ChooseTarget : public AiTask {
 public:
  SharedGameObject target;
  std::string targetId;

 private:
  // The eid of the fight role comes before the dataId of the character info. A unit with neither
  // gets an empty id, which can't match because Init refuses an empty targetId.
  static std::string idOf(const Character& unit) {
    return unit.FightRoleVo() ? text(unit.FightRoleVo()->eid) : unit.characterInfo ? unit.characterInfo->dataId : "";
  }
  void InitJson(const Json& entry) override { take(entry, targetId); }
  void Init() override {
    if (targetId.empty() || !data() || !target.bound()) return;
    // The first match in the order of the list wins. Without a match the target keeps its earlier
    // value, and the task then still succeeds if that was set.
    for (const Ref<BattleStageObject>& seen : data()->SeeObjectList)
      if (const Ref<Character> unit = cast<Character>(seen); unit && idOf(*unit) == targetId) {
        *target = &unit->object();
        return;
      }
  }
  TaskStatus onUpdate() override { return verdict(bool(*target)); }
};
DESCRIBE("Battle.AI.ChooseTarget", ChooseTarget, AiTask, target, targetId);

// Chooses a target from the hate list. If several rules are enabled, the last one decides.
class HateProcess : public AiTask {
 public:
  Shared<float> reviewStartTime, reviewTime;
  Job reviewCarrer = Job::None;
  int reviewAmount = 0;
  SharedGameObject targetObj, returnObj;
  bool useRandom = false, useReview = false, useTimes = false, useDamage = false, useReviewCarrer = false, cleanHate = false;

 private:
  void Init() override {
    result = false;
    *returnObj = nullptr;
    if (!data()) return;
    data()->CleanHateData();
    data()->InitHateData();
    // This is a reference to the live list, so the rules below see changes made to it through
    // data(), such as a new order.
    const Hates& all = data()->hateDataList;
    if (all.empty()) return;

    // With Job::None every entry can be drawn. Otherwise only units with that job count, and
    // returnObj stays empty if there are none.
    if (useRandom) pickAny(those(all, [&](const HateData& hate) { return reviewCarrer == Job::None || hasJob(hate); }), returnObj);
    // Even if nobody did damage in the window this picks an entry, the first one, as all scores
    // are 0.
    if (useReview) pickBest(all, returnObj, [&](const HateData& hate) { return damageSince(hate, windowStart()); });
    if (useTimes) {
      // The sorting must come before the first entry is read, because its order is the whole
      // choice.
      data()->SortDamageTimes();
      *returnObj = all.front()->obj;
    }
    if (useDamage) pickBest(all, returnObj, [](const HateData& hate) { return hate.totalDamageValue; });
    // This rule changes only result and leaves the object chosen by an earlier rule in place.
    if (useReviewCarrer && reviewCarrer != Job::None) ReviewCarrer();
    // Cleaning comes last, so that the rules above still see the entries. It also makes the task
    // succeed, whatever they found.
    if (cleanHate) {
      data()->CleanHateData(*targetObj);
      result = true;
    }
  }
  TaskStatus onUpdate() override { return verdict(*returnObj || result); }

  // Checks whether enough units of the job have hit this one. One hit in the window is enough for
  // a unit to count, and a reviewAmount below 1 is treated as 1.
  void ReviewCarrer() {
    // With neither a positive reviewTime nor a start of its own, the window opens at time 0.
    const float since = *reviewTime > 0 || hasOwnStart() ? windowStart() : 0;
    const auto counts = [&](const HateData& hate) { return hasJob(hate) && hate.damageDic.upper_bound(since) != hate.damageDic.end(); };
    result = int(those(data()->hateDataList, counts).size()) >= std::max(reviewAmount, 1);
  }
  bool hasJob(const HateData& hate) const {
    return hate.character && hate.character->characterInfo && hate.character->characterInfo->job == reviewCarrer;
  }
  bool hasOwnStart() const { return reviewStartTime.bound() && *reviewStartTime > 0.001f; }
  // Uses the given start if there is one, or else looks back from the current fixed time: at 30
  // with a reviewTime of 5 the window opens at 25.
  float windowStart() const { return hasOwnStart() ? *reviewStartTime : float(loop.fixedTime) - *reviewTime; }
  static float damageSince(const HateData& hate, float start) {
    float sum = 0;
    // The keys of damageDic are times. A hit exactly at the start is left out, since upper_bound
    // finds the first later key.
    for (auto hit = hate.damageDic.upper_bound(start); hit != hate.damageDic.end(); ++hit) sum += hit->second;
    return sum;
  }
  bool result = false;
};
DESCRIBE("Battle.AI.HateProcess", HateProcess, AiTask, reviewStartTime, reviewTime, reviewCarrer, reviewAmount, targetObj, returnObj,
         useRandom, useReview, useTimes, useDamage, useReviewCarrer, cleanHate);

// Reports the last attacker at intervals. It runs as long as the unit lives.
class GetWhoAttackMe : public AiTask {
 public:
  SharedCharacter me, returnWho;
  SharedGameObject returnWhoGObj;
  float resetWhoTime = 2, rememberTime = 6;

 private:
  void Init() override {
    if (*me) controls = (*me)->controlsScript();
    if (controls) controls->hits.OnHurt.addOnce(this, &GetWhoAttackMe::OnHurt);
    // Without a hit, the first report comes after a full interval.
    nextReport = now() + resetWhoTime;
    latest = nullptr;
  }
  void OnHurt(const Ref<CharacterInfo>& from, const Ref<CharacterInfo>&) {
    // A hit without a known origin also clears the attacker remembered so far.
    latest = from ? from->character : nullptr;
    // Moving the next report to now makes the next update report the attacker at once, without
    // waiting for the interval.
    nextReport = struckAt = now();
  }
  TaskStatus onUpdate() override {
    if (!*me || (*me)->IsDied || !(*me)->isActivated) return Failure;
    if (now() < nextReport) return Running;
    nextReport = now() + resetWhoTime;
    // A fellow unit is never reported, and an attacker is dropped after rememberTime. With the
    // defaults and a hit at 10, reports at 12 and 14 still name the attacker, while one at 16
    // reports nobody, because 6 is not less than 6.
    const bool counts = latest && now() - struckAt < rememberTime && !AIUtility::IsFellow(**me, *latest);
    report(counts ? latest : nullptr);
    return Running;
  }
  void report(const Ref<Character>& who) {
    *returnWho = who;
    *returnWhoGObj = who ? &who->object() : nullptr;
  }
  // Removes the listener, so that no later hit calls this task, and empties the shared values, so
  // that no old attacker remains in them.
  void Close() override {
    if (controls) controls->hits.OnHurt.removeAll(this);
    report(latest = nullptr);
  }
  Ref<ControlsScript> controls;
  Ref<Character> latest;
  float nextReport = 0, struckAt = 0;
};
DESCRIBE("Battle.AI.GetWhoAttackMe", GetWhoAttackMe, AiTask, me, returnWho, returnWhoGObj, resetWhoTime, rememberTime);

class SetAttackLockTarget : public AiTask {
 public:
  Shared<Ref<TargetController>> targetController;
  SharedGameObject target;
  Shared<SceneObjects> targets;

 private:
  void Init() override {
    if (!*targetController || !hasTargets()) return;
    StageObject& unit = *(*targetController)->owner;
    StageObjects wanted;
    // A single target takes the place of the whole list. Objects without a TargetController or
    // without a valid first tag are passed over.
    for (const Ref<SceneObject>& each : *target ? SceneObjects(1, *target) : *targets)
      if (const Ref<TargetController> his = each ? each->get<TargetController>() : nullptr; his && !his->tags.empty() && his->tags.front())
        wanted.push_back(his->owner);
    const StageObjects locked = unit.GetLockTarget();
    // For a single target the locks stay as they are if it can't be locked or is already the first
    // one. A list has no such exception: its locks are cleared and set anew on each start, even if
    // none of its objects qualifies.
    if (*target && (wanted.empty() || (!locked.empty() && locked.front() == wanted.front()))) return;
    unit.ClearLockTarget();
    for (const Ref<StageObject>& each : wanted) unit.AddlockTarget(each);
  }
  // The outcome tells only whether there was a controller and something to lock, not whether a
  // lock changed.
  TaskStatus onUpdate() override { return verdict(*targetController && hasTargets()); }
  bool hasTargets() const { return *target || !(*targets).empty(); }
};
DESCRIBE("Battle.AI.SetAttackLockTarget", SetAttackLockTarget, AiTask, targetController, target, targets);

// Adds each hit to the hate list and reports the attacker, from the task's start until the tree ends.
class HurtAction : public AiTask {
 public:
  SharedGameObject hurtTarget;
  Shared<bool> IsHurt;
  bool resetHurtOnStart = false;

 private:
  void Init() override {
    if (resetHurtOnStart) {
      *IsHurt = false;
      *hurtTarget = nullptr;
    }
    // The controls are looked up once and kept across runs until Close gives them up.
    if (!mControls) mControls = object().getAbove<ControlsScript>();
    if (mControls) mControls->hits.OnHurt.addOnce(this, &HurtAction::GetHurt);
  }
  void GetHurt(const Ref<CharacterInfo>& from, const Ref<CharacterInfo>& to) {
    // A hit needs a known attacker and a known victim, or neither the hate list nor the shared
    // values change.
    if (!from || !from->character || !to) return;
    if (data()) data()->UpdateHateData(from, to);
    *hurtTarget = &from->character->object();
    *IsHurt = true;
  }
  // Succeeds at once, so the tree can go on while the listener keeps working in the background.
  TaskStatus onUpdate() override { return verdict(bool(mControls)); }
  void Close() override {
    // Emptying mControls makes a later Init look the controls up again and add the listener anew.
    if (const Ref<ControlsScript> controls = std::exchange(mControls, nullptr)) controls->hits.OnHurt.removeAll(this);
  }
  Ref<ControlsScript> mControls;
};
DESCRIBE("Battle.AI.HurtAction", HurtAction, AiTask, hurtTarget, IsHurt, resetHurtOnStart);

// Decides by chance whether the unit turns on its last attacker. Each reported attacker gets one chance.
class HurtCheck : public AiCondition {
 public:
  SharedGameObject target, hurtTarget, tempHurtTarget;
  Shared<int> returnState;  // 0: always no; above 0: always yes; below 0: by chance
  float hurtChance = 50, waitTime = 0;

 private:
  void Init() override {
    *tempHurtTarget = nullptr;
    curWaitTime = now() + waitTime;
  }
  TaskStatus onUpdate() override {
    if (now() < curWaitTime) return Running;
    // A fixed answer comes before all other tests and doesn't fill tempHurtTarget, even when it is
    // yes.
    if (returnState.bound() && *returnState >= 0) return verdict(*returnState > 0);
    // Without a current target the attacker is accepted with no roll. With one, the attacker must
    // be somebody else and the roll must be below hurtChance: at 50, a roll of 49 passes and 50
    // fails.
    if (!*hurtTarget || (*target && (*target == *hurtTarget || Dice::between(0, 100) >= hurtChance))) return Failure;
    *tempHurtTarget = *hurtTarget;
    return Success;
  }
  // Clearing the attacker is what limits it to one chance. tempHurtTarget keeps the accepted one
  // for the tasks that follow.
  void onEnd() override { *hurtTarget = nullptr; }
  void Close() override { *target = *hurtTarget = *tempHurtTarget = nullptr; }
  float curWaitTime = 0;
};
DESCRIBE("Battle.AI.HurtCheck", HurtCheck, AiTask, target, hurtTarget, tempHurtTarget, returnState, hurtChance, waitTime);

// Looks at hated units within reach of an action: whether one is behind the unit, which one, and where most of them are together.
class ConnectMoveProcess : public AiTask {
 public:
  SharedCharacter myCharacter;
  Shared<std::string> actionStr;
  SharedGameObject returnObj;
  bool useResult = false, checkBehind = false, useRandomBehind = false, useDirMostEnemy = false;

 private:
  void Init() override {
    result = false;
    const Ref<AIActionData> action = actionNamed(*actionStr);
    if (!*myCharacter || !action) return;
    data()->CleanHateData();
    for (const Ref<MoveInfo>& move : action->moveList) attackDistance = std::max(attackDistance, move->attackDistance);

    // Entries without an object are dropped here, so the rules below may use the object without a
    // test.
    const auto isReached = [&](const HateData& hate) { return hate.obj && distanceTo(hate.obj->position()) < attackDistance; };
    const Hates reached = those(data()->hateDataList, isReached);
    // A negative dot product means more than 90 degrees from the facing direction. A unit exactly
    // to the side gives 0 and isn't behind.
    const Hates behind = those(reached, [&](const HateData& hate) { return (hate.obj->position() - position()).dot(facing()) < 0; });
    result = checkBehind && !behind.empty();
    if (useRandomBehind) pickAny(behind, returnObj);
    // The negated spread makes the unit with the closest neighbours win. For units at 0, 1 and 5
    // on a line the sums are 26, 17 and 41, so the one at 1 is chosen. It replaces a random choice
    // made above.
    if (useDirMostEnemy) pickBest(reached, returnObj, [&](const HateData& hate) { return -spreadAround(hate, reached); });
  }
  static float spreadAround(const HateData& middle, const Hates& all) {
    float sum = 0;
    for (const Ref<HateData>& other : all) {
      const Vec3 off = other->obj->position() - middle.obj->position();
      sum += off.dot(off);
    }
    return sum;
  }
  // With useResult the answer is whether somebody is behind the unit, which needs checkBehind.
  // Otherwise it is whether returnObj is set.
  TaskStatus onUpdate() override { return verdict(useResult ? result : bool(*returnObj)); }
  float attackDistance = 0;
  bool result = false;
};
DESCRIBE("Battle.AI.ConnectMoveProcess", ConnectMoveProcess, AiTask, myCharacter, actionStr, returnObj, useResult, checkBehind,
         useRandomBehind, useDirMostEnemy);

}  // namespace
}  // namespace tasks
