// Conditions about a fighter, and about the tree's own variables.
#include "battle/moves/FightHub.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveInfo.h"
#include "battle/tasks/AiTask.h"
#include "battle/units/Character.h"

namespace tasks {
namespace {

// The order must match the table in CompareResult, which uses the value as an index.
enum class Comparison { LessThan, LessThanOrEqualTo, EqualTo, NotEqualTo, GreaterThanOrEqualTo, GreaterThan };
DESCRIBE_ENUM("Battle.AI.CheckProperty/Operation", Comparison, LessThan, LessThanOrEqualTo, EqualTo, NotEqualTo, GreaterThanOrEqualTo,
              GreaterThan);

bool CompareResult(float value, float ratio, Comparison operation) {
  const bool answers[] = {(value < ratio), value <= ratio, value == ratio, value != ratio, value >= ratio, (value > ratio)};
  // A value outside the enum gives false instead of reading past the table.
  return size_t(operation) < std::size(answers) && answers[size_t(operation)];
}

// Holds if all enabled checks hold or, with UseOr, any of them.
class CheckProperty : public AiCondition {
 public:
  bool UseOr = false, Invert = false, waitProperty = false;
  SharedGameObject target;
  SharedCharacter character;
  bool fightHubLockInput = false, fightHubLockMove = false;
  // A ratio of 0 turns its check off.
  float HpRatio = 0, MpRatio = 0;
  Comparison HpOperation = Comparison::LessThan, MpOperation = Comparison::LessThan;
  bool checkHasMove = false, checkInAttackDis = false, checkIsInvincable = false, checkCareer = false;
  bool checkPossibleStates = false, checkSubStates = false, checkMoveMode = false, checkIsClose = false;
  Job career = Job::None;
  PossibleStates possibleStates = PossibleStates::Stand;
  SubStates subStates = SubStates::Resting;
  std::string moveMode;
  float closeTime = 0;

 private:
  void Init() override {
    if (!*target) return;
    // The distance at the start serves two checks: whether the target was within the move's attack
    // distance, and whether the unit has come closer since.
    startDis = distanceTo((*target)->position());
    startCloseTime = now() + closeTime;
  }

  TaskStatus onUpdate() override {
    // The same answer as if no check were enabled: without UseOr that holds, with UseOr it
    // doesn't, and Invert turns it round. waitProperty has no effect here.
    if (!*character) return verdict(UseOr == Invert);
    // Gives the unit closeTime seconds to move before the distances are compared.
    if (checkIsClose && *target && now() < startCloseTime) return Running;
    const bool result = holdsFor(**character);
    // waitProperty waits for the result before Invert is applied. With both set, the task runs
    // while the checks don't hold and fails once they do.
    return waitProperty && !result ? Running : verdict(result != Invert);
  }

  bool holdsFor(const Character& unit) const {
    // Begins with the value that doesn't affect the combination: true when all checks must hold,
    // false when one is enough.
    bool result = !UseOr;
    const auto fold = [&](bool check) { result = UseOr ? result || check : result && check; };
    const Ref<MoveInfo> move = unit.currentMove();
    // Without a config, the hub checks are left out and don't count as failed.
    if (fightHubLockInput && FightHub::config) fold(FightHub::config->lockInputs);
    if (fightHubLockMove && FightHub::config) fold(FightHub::config->lockMovements);
    // Compares the share of life that is left: 30 of 100 points against a ratio of 0.5 holds for
    // LessThan.
    if (HpRatio > 0) fold(CompareResult(unit.currentLifePoints() / unit.LifePoints(), HpRatio, HpOperation));
    if (MpRatio > 0) fold(CompareResult(unit.currentGaugePoints() / unit.gaugePointsMax(), MpRatio, MpOperation));
    if (checkHasMove) fold(bool(move));
    // Left out without a move or a target, whereas the check of the move's mode below counts a
    // missing move as false.
    if (checkInAttackDis && move && *target) fold(startDis < move->attackDistance);
    if (checkIsInvincable) fold(unit.IsInvincable());
    if (checkCareer) fold(unit.characterInfo && unit.characterInfo->job == career);
    if (checkPossibleStates) fold(unit.currentState() == possibleStates);
    if (checkSubStates) fold(unit.currentSubState() == subStates);
    if (checkMoveMode) fold(move && !moveMode.empty() && move->moveMode == moveMode);
    if (checkIsClose) fold(*target && distanceTo((*target)->position()) < startDis);
    return result;
  }

  float startCloseTime = 0, startDis = 0;
};
DESCRIBE("Battle.AI.CheckProperty", CheckProperty, AiTask, UseOr, Invert, waitProperty, target, character, fightHubLockInput,
         fightHubLockMove, HpRatio, MpRatio, HpOperation, MpOperation, checkHasMove, checkInAttackDis, checkIsInvincable, checkCareer,
         checkPossibleStates, checkSubStates, checkMoveMode, checkIsClose, career, possibleStates, subStates, moveMode, closeTime);

// Checks whether the target is alive and present. With isSequence, it must also be in all listed states.
class IsInState : public AiCondition {
 public:
  SharedGameObject target;
  Shared<Ref<StageObject>> targetStageObject;
  SharedCharacter targetCharacter;
  bool waitTarget = true, isSequence = false;
  Shared<std::vector<PossibleStates>> possibles;
  Shared<std::vector<SubStates>> subStates;
  Shared<bool> checkMove, isInMove;

 private:
  void Init() override {
    // Fills only the variables that are bound in the tree. An unbound one isn't waited for in
    // onUpdate either.
    if (*target && targetStageObject.bound()) *targetStageObject = (*target)->get<StageObject>();
    if (*target && targetCharacter.bound()) *targetCharacter = (*target)->get<Character>();
  }

  TaskStatus onUpdate() override {
    const Ref<StageObject> thing = *targetStageObject;
    const Ref<Character> fighter = *targetCharacter;
    // Must come before the failure tests, or a target that hasn't appeared yet would count as
    // lost.
    if (waitTarget && ((targetStageObject.bound() && !thing) || (targetCharacter.bound() && !fighter))) return Running;
    if ((!*target && !thing && !fighter) || (*target && !(*target)->active()) || isGone(thing) || isGone(fighter)) return Failure;
    if (!fighter || !isSequence) return Success;
    if (!allAre(*possibles, fighter->currentState()) || !allAre(*subStates, fighter->currentSubState())) return Failure;
    // With checkMove, a true isInMove asks for a move outside its cancelable frames, and a false
    // one for the opposite.
    return verdict(!*checkMove || *isInMove != MoveInfo::IsInCancelableFrame(fighter->currentMove()));
  }

  // A null object isn't gone; onUpdate deals with missing ones separately.
  static bool isGone(const Ref<StageObject>& thing) { return thing && (!thing->object().active() || thing->IsDied); }
  template <class State> static bool allAre(const std::vector<State>& listed, State state) {
    // Each entry must equal the state. An empty list therefore passes, and a list with two
    // different states can't.
    return std::ranges::count(listed, state) == std::ssize(listed);
  }
  // Clears the shared targets, so that the next run doesn't begin with those of this one.
  void Close() override {
    *target = nullptr;
    *targetStageObject = nullptr;
    *targetCharacter = nullptr;
  }
};
DESCRIBE("Battle.AI.IsInState", IsInState, AiTask, target, targetStageObject, targetCharacter, waitTarget, isSequence, possibles, subStates,
         checkMove, isInMove);

// Checks whether both targets are the same. With changeTarget, tempTarget replaces origTarget if they still differ at the next check.
class CompareGameObject : public AiCondition {
 public:
  SharedGameObject origTarget, tempTarget;
  float IntervalChangeTarget = 0;  // seconds for which a new target is kept
  bool includeAllNull = false, changeTarget = false, storedOrigTarget = false, cleanOrigTarget = false;

 private:
  void Init() override {
    if (storedOrigTarget && !*origTarget) *origTarget = *tempTarget;
    tempChangeCount = changeCount;
  }
  TaskStatus onUpdate() override {
    // A missing target can't be compared. It gives Success only if both are missing and
    // includeAllNull is set.
    if (!*origTarget || !*tempTarget) return verdict(includeAllNull && !*origTarget && !*tempTarget);
    if (*origTarget == *tempTarget) return Success;
    if (!changeTarget) return Failure;
    // Soon after a change, a different target is reported as the same, which keeps the unit from
    // switching back and forth.
    if (IntervalChangeTarget > 0 && now() - changedAt <= IntervalChangeTarget) return Success;
    // With a count of 2, the first differing check leaves 1 and returns Running, and the second
    // reaches 0 and takes over the new target.
    if (--tempChangeCount > 0) return Running;
    tempChangeCount = changeCount;
    changedAt = now();
    *origTarget = *tempTarget;
    return Success;
  }
  void Close() override {
    if (cleanOrigTarget) *origTarget = nullptr;
  }
  static constexpr int changeCount = 2;
  int tempChangeCount = changeCount;
  // Far enough in the past that an ordinary interval doesn't hold back the first change.
  float changedAt = -1000;
};
DESCRIBE("Battle.AI.CompareGameObject", CompareGameObject, AiTask, origTarget, tempTarget, IntervalChangeTarget, includeAllNull,
         changeTarget, storedOrigTarget, cleanOrigTarget);

// Checks whether a number is in a range or, with checkLevel, whether its place among `levels` differs from preLevel.
template <class Number> class BetweenShared : public AiCondition {
 public:
  Shared<Number> variable, minNum, maxNum;
  std::vector<Number> levels;
  Shared<int> preLevel, curLevel;
  bool checkLevel = false, descendingLevel = false, invert = false;

 private:
  // No level has the index -1, so the first level that is found counts as a change. onUpdate
  // writes only curLevel; preLevel stays until something else sets the shared variable.
  void onAwake() override { *preLevel = -1; }
  void InitJson(const Json& entry) override {
    take(entry["min"], *minNum);
    take(entry["max"], *maxNum);
    if (entry.has("level")) levels = listOf<Number>(entry["level"]);
  }
  void Init() override {
    // Done at each start, because levels may come from the tree or from an override in any order,
    // and levelIndex compares neighbours.
    std::ranges::sort(levels);
    if (descendingLevel) std::ranges::reverse(levels);
  }
  TaskStatus onUpdate() override {
    if (checkLevel) *curLevel = levelIndex(*variable);
    // Both ends belong to the range. With checkLevel, the range plays no part.
    return verdict((checkLevel ? *preLevel != *curLevel : *minNum <= *variable && *variable <= *maxNum) != invert);
  }
  // With the descending levels 100, 60 and 30, a value of 50 lies below 60 and above 30 and gives
  // 1, while 20 lies below the last one and gives 2. A value of 120 is above them all and gives
  // -1, as does an empty list.
  int levelIndex(Number value) const {
    for (size_t i = 0; i < levels.size(); ++i)
      if (value < levels[i] && (i + 1 == levels.size() || levels[i + 1] < value)) return int(i);
    return -1;
  }
};
using BetweenSharedFloat = BetweenShared<float>;
using BetweenSharedInt = BetweenShared<int>;
DESCRIBE("Battle.AI.BetweenSharedFloat", BetweenSharedFloat, AiTask, variable, minNum, maxNum, levels, preLevel, curLevel, checkLevel,
         descendingLevel, invert);
DESCRIBE("Battle.AI.BetweenSharedInt", BetweenSharedInt, AiTask, variable, minNum, maxNum, levels, preLevel, curLevel, checkLevel,
         descendingLevel, invert);

}  // namespace
}  // namespace tasks
