// Tasks that choose an action and carry it out: walk within reach, press its buttons, and watch the result.
#include <set>

#include "battle/fighter/ControlsScript.h"
#include "battle/objects/dice.h"
#include "battle/records/Hit.h"
#include "battle/records/MoveInfo.h"
#include "battle/tasks/AiTask.h"
#include "battle/units/Character.h"
#include "engine/navigation/navigation.h"

namespace tasks {
namespace {

// Returns the first link of the move that leads to one of the action's moves, or null. The pointer
// refers into the move's own list, so it must not outlive the move.
const FrameLink* GetFrameLink(const MoveInfo& move, const AIActionData& action) {
  for (const FrameLink& link : move.frameLinks)
    for (const Ref<MoveInfo>& linked : link.linkableMoves)
      if (linked && std::ranges::count(action.moveNameList, linked->moveName)) return &link;
  return nullptr;
}

// Returns whether the move is one of those that lead up to the target move.
bool InRequired(const MoveInfo& move, Ref<MoveInfo> target) {
  // Walks backwards from the target. All direct predecessors are compared, but only the first one
  // that isn't the target itself is followed. If C follows B and B follows A, then A is found in
  // the second round. The set ends the walk when the chain runs in a circle.
  for (std::set<const MoveInfo*> met; target && met.insert(target.get()).second;) {
    Ref<MoveInfo> next;
    for (const Ref<MoveInfo>& before : target->previousMoves) {
      if (before && before->moveName == move.moveName) return true;
      if (!next && before != target) next = before;
    }
    target = next;
  }
  return false;
}

bool hasHurt(const MoveInfo& move) {
  return std::ranges::any_of(move.hits, [](const Ref<Hit>& hit) { return hit->reduceHp > 0; });
}

// Holds what both ways of attacking share: the action taken up, the state of its buttons, and
// whether the walk to the target is over. takeUp must run before press, which uses the action
// without testing it.
class AttackTask : public NavMeshDriverMovement {
 public:
  SharedCharacter targetCharacter, myCharacter;
  SharedGameObject target;
  Shared<Vec3> targetPosition;
  Shared<std::string> actionStr;
  std::vector<std::string> limitedActionStrs;
  bool autoSeek = false;

 protected:
  Character& me() const { return **myCharacter; }
  Vec3 Target() const { return *target ? (*target)->position() : *targetPosition; }
  bool isAllowed() const { return limitedActionStrs.empty() || std::ranges::count(limitedActionStrs, *actionStr); }

  // Resets everything that belongs to one action. pressStartTime is the moment when the hold ends,
  // counted from here: taken up at 10 with a pressTime of 0.5, the buttons are held until 10.5. A
  // null action is allowed, and the updates then fail.
  void takeUp(const Ref<AIActionData>& action) {
    aad = action;
    pressStartTime = action ? now() + action->pressTime : 0;
    hasPress = result = seekEnd = false;
  }
  void CheckPress(bool isDelay) {
    // The buttons go down only once per action. Later calls keep the first answer in result, so
    // press can be called at each update.
    if (!std::exchange(hasPress, true)) result = me().InvokeAttackMultiple(aad->buttons, true, isDelay);
  }
  void release() {
    if (*myCharacter && aad) me().InvokeAttackMultiple(aad->buttons, false, false);
  }
  // Returns Success once the buttons needn't be held any longer.
  TaskStatus press() {
    CheckPress(aad->pressTime <= 0 && !aad->autoLoop);
    // A press time takes precedence over autoLoop. With autoLoop alone this stays Running after a
    // successful press, so the task goes on until something else ends it.
    const bool holds = aad->pressTime > 0 ? now() < pressStartTime : aad->autoLoop;
    return !result ? Failure : holds ? Running : Success;
  }

  Ref<AIActionData> aad;
  float pressStartTime = 0;
  bool hasPress = false, result = false, seekEnd = false;
};
DESCRIBE("Battle.AI.AttackTask", AttackTask, NavMeshDriverMovement, targetCharacter, myCharacter, target, targetPosition, actionStr,
         limitedActionStrs, autoSeek);

// Presses the buttons, without watching the move.
class AttackBase : public AttackTask {
  void Init() override {
    AttackTask::Init();
    takeUp(actionNamed(*actionStr));
    if (autoSeek) SetDestination(Target());
  }
  TaskStatus onUpdate() override {
    if (!*myCharacter || !aad || !isAllowed()) return Failure;
    // Both the task and the action must ask for walking. Once seekEnd is set, a target that moves
    // away no longer interrupts the press.
    if (autoSeek && !seekEnd && aad->autoSeek && distanceTo(Target()) > *ArriveDistance) {
      SetDestination(Target());
      return Running;
    }
    seekEnd = true;
    return press();
  }
  void onEnd() override {
    AttackTask::onEnd();
    // Only a held press is let go here. This must come before the action is dropped, because
    // release needs its buttons.
    if (aad && (aad->pressTime > 0 || aad->autoLoop)) release();
    aad = nullptr;
  }
};
DESCRIBE("Battle.AI.AttackBase", AttackBase, AttackTask);

// Carries out one action from start to end. Each phase returns Success once it is over.
class AttackNormal : public AttackTask {
 public:
  // The default lies above the highest roll, so the action isn't left to chance.
  float startChance = 101;
  bool autoRotate = false, checkAction = true, checkReduceHp = false, checkHasPath = false, addIgnore = false, waitComplete = false;
  Shared<bool> mHasPath;
  float rhWait = 0.2f;  // seconds to wait for the new move
  Shared<float> waitAfter;

 protected:
  void InitJson(const Json& entry) override {
    take(entry["chance"], startChance);
    take(entry["action"], *actionStr);
  }

  void Init() override {
    AttackTask::Init();
    const bool lucky = Dice::between(0, 100) <= startChance;
    // A lost roll or a forbidden action is passed on as null, which onUpdate answers with Failure.
    StartProcess(lucky && isAllowed() ? actionNamed(*actionStr) : nullptr);
  }

  TaskStatus onUpdate() override {
    if (!*myCharacter || !aad || !canStart) return Failure;
    // Read once, so that all phases of this update judge the same move.
    curMove = me().currentMove();
    using Phase = TaskStatus (AttackNormal::*)();
    // Each update goes through the phases from the first one again, so finished phases must let it
    // pass at once; flags such as hasReady, seekEnd and hasPress see to that. Several phases can
    // pass in one update, and the first outcome other than Success ends it. The order matters:
    // getReady settles the move and the reach that approach needs, and the buttons are released
    // only after judge.
    for (const Phase phase :
         std::initializer_list<Phase>{&AttackNormal::getReady, &AttackNormal::approach, &AttackNormal::turn, &AttackNormal::press,
                                      &AttackNormal::judge, &AttackNormal::awaitMove, &AttackNormal::awaitDamage, &AttackNormal::linger})
      if (const TaskStatus outcome = (this->*phase)(); outcome != Success) return outcome;
    return verdict(result);
  }

  void onEnd() override {
    AttackTask::onEnd();
    // A task that ends in the middle of a hold must still let go of its buttons. hasUp tells that
    // awaitMove has already done so for a timed hold.
    if (aad && hasPress && (aad->autoLoop || (aad->pressTime > 0 && !hasUp))) release();
    aad = nullptr;
    curMove = startMove = nullptr;
  }

  // Prepares one action. AttackNormalList calls it again for each entry, so all progress from the
  // action before must be cleared here.
  void StartProcess(const Ref<AIActionData>& action) {
    takeUp(action);
    hasReady = rotateEnd = hasUp = hasMove = hasReduceHp = false;
    canStart = true;
    waitAfterStart = waitFrame = -1;
    startMoveHash = 0;
    if (!aad || !*myCharacter) return;
    targetRadius = radiusOfTarget();
    // A distance between centres, used unless the chosen move brings its own. Radii of 0.5 and 0.4
    // with an ArriveDistance of 0.5 give 1.4.
    reach = targetRadius + data()->bodyRadius + *ArriveDistance;
    // These fields belong to the record in the unit's data, so they may still hold the choice of
    // an earlier attack.
    aad->selectMove = nullptr;
    aad->autoSeek = aad->autoRotate = aad->waitCurrentMove = false;
    startMove = me().currentMove();
    // If the running move can be chained from, the check is put off until getReady; otherwise it
    // is made now. chainsLater also sets the frame and the hash that later phases compare with,
    // and it is skipped without checkAction.
    if (checkAction && !(startMove && chainsLater())) canStart = ActionCanUse();
  }

  // Steps that derived classes change.
  virtual float radiusOfTarget() const { return *targetCharacter ? (*targetCharacter)->BodyRadius() : 0; }
  // With an attack distance of 2, a target radius of 0.5 and an own radius of 0.3, the reach is
  // 2.2. A large own radius can make it negative, which is why wayToGo takes the absolute value.
  virtual void measure(const MoveInfo& move) { reach = move.attackDistance + targetRadius - data()->bodyRadius; }
  virtual std::optional<Vec3> wayToGo() { return distanceTo(Target()) > std::abs(reach) ? std::optional(Target()) : std::nullopt; }
  virtual bool isBeforeChain(int frame) const { return frame < waitFrame; }
  virtual bool validatesWhenReady() const { return checkAction; }
  virtual bool expectsMove() const { return checkReduceHp || waitComplete; }
  virtual bool mayTurn() const { return me().CanControlMovement(); }
  virtual void AutoRotate() { me().controlsScript()->RotateToTarget(*target); }

  // Waits until a charged move can start. Until then its buttons stay pressed.
  virtual TaskStatus judge() {
    // Only a move with a judgmentMove needs this wait. The running move must be the wanted one or
    // lead up to it, or else the charge was broken off and the task fails. No flag marks the phase
    // as done, so it is judged again at each later update.
    const Ref<MoveInfo> wanted = aad->selectMove;
    if (!curMove || !wanted || !wanted->judgmentMove || curMove->moveName == wanted->moveName) return Success;
    if (!InRequired(*curMove, wanted)) return Failure;
    return me().ValidateMoveExecution(wanted, nullptr) ? Success : Running;
  }

  float targetRadius = 0, reach = 0;
  int waitFrame = -1;  // the frame of the previous move from which the next one can start

 private:
  // Finds the frame to wait for. With a link on frames 10 to 20, a move at frame 5 waits for frame
  // 10, while at frame 25 the answer is false and the action is checked at once. Without a link,
  // the wait is for the cancelable frame, and waitCurrentMove records that the start move must
  // last until then.
  bool chainsLater() {
    startMoveHash = startMove->hashCode;
    const FrameLink* link = GetFrameLink(*startMove, *aad);
    waitFrame = link ? link->activeFramesBegin : startMove->cancelableFrame;
    aad->waitCurrentMove = !link;
    return !link || startMove->currentFrame < link->activeFramesEnd;
  }

  // Takes the first move in the list that can start. A charged move is tested through its
  // judgmentMove, since it can't start itself until it is charged. StartProcess has cleared
  // autoSeek and autoRotate, so the unit walks or turns for the action only after this check has
  // passed.
  bool ActionCanUse() {
    for (const Ref<MoveInfo>& move : aad->moveList) {
      if (!me().ValidateMoveExecution(move->judgmentMove ? move->judgmentMove : move, nullptr)) continue;
      aad->selectMove = move;
      aad->autoSeek = move->autoSeek;
      aad->autoRotate = move->autoRotate;
      return true;
    }
    return false;
  }

  TaskStatus getReady() {
    if (hasReady) return Success;
    if (startMove && startMove == curMove) {
      if (isBeforeChain(curMove->currentFrame)) return Running;
      // The unit's state may have changed during the wait, so the choice is made afresh just
      // before the action goes on.
      if (validatesWhenReady() && !ActionCanUse()) return Failure;
      aad->waitCurrentMove = false;
    }
    // Still set only if the start move ended or gave way before it was seen to reach its
    // cancelable frame.
    if (aad->waitCurrentMove) return Failure;
    if (aad->selectMove && aad->selectMove->attackDistance > 0.01f) measure(*aad->selectMove);
    hasReady = true;
    return Success;
  }

  TaskStatus approach() {
    const std::optional<Vec3> way = autoSeek && !seekEnd && aad->autoSeek ? wayToGo() : std::nullopt;
    // Later updates come through here too, because seekEnd leaves no way to go. The driver is thus
    // switched off again each time, and the unit stands still while it attacks.
    if (!way) {
      seekEnd = true;
      Stop();
      return Success;
    }
    SetDestination(*way);
    if (!checkHasPath || !isBarred()) return Running;
    if (addIgnore) ignore(*target);
    *mHasPath = false;
    return Failure;
  }

  TaskStatus turn() {
    // The exchange comes before the remaining tests, so there is one attempt per action, even if
    // the unit may not turn at that moment. Running after the turn leaves the press to the next
    // update.
    if (!autoRotate || std::exchange(rotateEnd, true) || !aad->autoRotate || !*target || !me().controlsScript() || !mayTurn())
      return Success;
    AutoRotate();
    return Running;
  }

  TaskStatus awaitMove() {
    if (aad->pressTime > 0 && !std::exchange(hasUp, true)) release();
    if (!hasMove) {
      // While a move with the start move's hash runs, the new one hasn't begun. Only after that
      // does the rhWait period start, in which a missing move is tolerated.
      if (curMove && curMove->hashCode == startMoveHash) return Running;
      hasMove = true;
      rhWaitStart = now() + rhWait;
    }
    return expectsMove() && !curMove && rhWaitStart > now() ? Running : Success;
  }

  TaskStatus awaitDamage() {
    // Watches the action's own move until it has a hit that cost health. With a cancelable frame
    // of 30, such a hit seen at frame 20 ends the wait, but reaching frame 30 first makes the
    // attack a failure. Another move is tolerated until rhWait is over, and with no move at all
    // the phase passes.
    if (checkReduceHp && !hasReduceHp && curMove) {
      if (!std::ranges::count(aad->moveNameList, curMove->moveName)) {
        if (rhWaitStart > now()) return Running;
      } else if (curMove->hashCode != startMoveHash) {
        // The verdict comes after linger. If that still waits, the next update already fails in
        // press, which reads the same result.
        if (curMove->currentFrame >= curMove->cancelableFrame) result = false;
        else if (!hasHurt(*curMove)) return Running;
      }
    }
    hasReduceHp = true;
    return Success;
  }

  TaskStatus linger() {
    if (waitComplete && curMove) return Running;
    // The waiting time starts when the move is over, or at once without waitComplete. A negative
    // value means that it hasn't started, so it is set only once.
    if (waitAfterStart < 0) waitAfterStart = now() + *waitAfter;
    return waitAfterStart > now() ? Running : Success;
  }

  Ref<MoveInfo> startMove, curMove;
  int startMoveHash = 0;
  float rhWaitStart = 0, waitAfterStart = -1;
  bool canStart = false, hasReady = false, rotateEnd = false, hasUp = false, hasMove = false, hasReduceHp = false;
};
DESCRIBE("Battle.AI.AttackNormal", AttackNormal, AttackTask, startChance, autoRotate, checkAction, checkReduceHp, checkHasPath, addIgnore,
         waitComplete, mHasPath, rhWait, waitAfter);

// Several actions, one after the other.
class AttackNormalList : public AttackNormal {
 public:
  std::vector<std::string> ActionStrArray;
  bool waitNewMove = true;

 private:
  void InitJson(const Json& entry) override { ActionStrArray = listOf<std::string>(entry); }
  // The differing counts make the first update start entry 0. The base's Init isn't called, so
  // neither startChance nor limitedActionStrs applies to the list.
  void Init() override {
    preActionCount = -1;
    curActionCount = 0;
  }

  TaskStatus onUpdate() override {
    if (ActionStrArray.empty()) return Failure;
    const std::string& action = ActionStrArray[size_t(curActionCount)];
    if (std::exchange(preActionCount, curActionCount) != curActionCount) {
      AttackTask::Init();
      StartProcess(actionNamed(action));
    }
    const TaskStatus outcome = AttackNormal::onUpdate();
    if (canDebug && outcome != Running)
      trace(format("{0} : {1} {2} - {3}", name, outcome == Success ? "success" : "failure", curActionCount, action));
    // The count advances only on Success. With three entries, the first two successes give 1 and 2
    // and so Running, and the third gives Success. A failure ends the whole list.
    return outcome == Success && size_t(++curActionCount) < ActionStrArray.size() ? Running : outcome;
  }

  // Waits one frame longer than the base: with a waitFrame of 12, the action goes on at frame 13.
  bool isBeforeChain(int frame) const override { return frame <= waitFrame; }
  bool validatesWhenReady() const override { return true; }
  bool expectsMove() const override { return waitNewMove; }
  bool mayTurn() const override { return true; }
  int preActionCount = -1, curActionCount = -1;
};
DESCRIBE("Battle.AI.AttackNormalList", AttackNormalList, AttackNormal, ActionStrArray, waitNewMove);

// For fights on the lane. The unit's reach is a rectangle around it, and it walks to a place from which the target is inside.
class AttackNormal2D : public AttackNormal {
 public:
  bool playOnce = false;

 private:
  void onAwake() override {
    if (!targetPosition.bound()) *targetPosition = Vector3Null;
  }
  void Init() override {
    AttackNormal::Init();
    attackArea.reset();
    lastSeekPos.reset();
    // Must follow the base's Init, which sets a reach with both radii. It counts only while no
    // attackArea has been measured.
    reach = *ArriveDistance;
  }
  TaskStatus onUpdate() override {
    if (hasPlayOnce) return Success;
    return AttackNormal::onUpdate();
  }
  void onEnd() override {
    AttackNormal::onEnd();
    // Set after the first end whatever its outcome, so with playOnce later starts succeed without
    // attacking.
    hasPlayOnce = playOnce;
    lastAttackTarget = nullptr;
  }

  float radiusOfTarget() const override {
    const Ref<BattleStageObject> unit = *target && !*targetCharacter ? (*target)->get<BattleStageObject>() : nullptr;
    return unit ? unit->BodyRadius() : AttackNormal::radiusOfTarget();
  }
  void measure(const MoveInfo& move) override {
    const auto side = [&](float length) {
      // The radii can shorten a side by a tenth at most. With length 2, scale 1, target radius 0.3
      // and own radius 0.8, the difference gives 1.5, so 1.8 is used.
      return std::max(length * me().scale() * 0.9f, length * me().scale() + targetRadius - data()->bodyRadius);
    };
    attackArea = {side(move.attackDistance), side(move.attackDisWidth)};
  }
  std::optional<Vec3> wayToGo() override {
    if (!attackArea) return AttackNormal::wayToGo();
    if (space::same(Target(), Vector3Null) || InAttackArea(Target())) return std::nullopt;
    return SeekPos();
  }
  void AutoRotate() override { SetRotate2D(Target()); }
  TaskStatus judge() override { return Success; }

  // Returns whether an offset along and across the lane is within reach, once the unit has turned.
  bool isWithin(Vec3 off) const { return std::abs(off.x) <= attackArea->x && std::abs(off.z) <= attackArea->y; }
  bool InAttackArea(Vec3 pos) const { return isWithin(pos - position()); }

  Vec3 SeekPos() {
    // A place is kept for half a second, even if the target moves meanwhile. The random factors
    // last as long as the target stays the same, so the unit doesn't waver between places.
    if (lastSeekPos && now() - lastSeekTime < 0.5f) return *lastSeekPos;
    if (std::exchange(lastAttackTarget, *target) != *target) {
      attackPosRandomY = Dice::between(0.3f, 1);
      attackPosRandomX = Dice::between(0.8f, 1);
    }
    lastSeekTime = now();
    return *(lastSeekPos = *target ? placeBeside(Target()) : Target());
  }

  Vec3 placeBeside(Vec3 goal) const {
    // An offset beyond the side is pulled in to 0.8 of it. With a side of 2, an offset of 5
    // becomes 1.6 and -5 becomes -1.6, while 1 stays as it is.
    const auto within = [](float off, float side) { return std::abs(off) > side ? (off > 0 ? 0.8f : -0.8f) * side : off; };
    const Vec3 here = position() - goal, off{within(here.x, attackArea->x), 0, within(here.z, attackArea->y)};
    constexpr int tries = 10;  // first a random place on the unit's side of the target, then ever nearer ones
    for (int i = 0; i < tries; ++i) {
      // After the random try, the factors run from 1 down to 0.2 in steps of 0.1. Moving a place
      // onto the walkable area can push it out of reach, so each one is tested again. The last
      // resort is a tenth of the offset, without that test.
      const Vec3 wanted = goal + (i ? off * (1 - float(i - 1) / tries) : off.times({attackPosRandomX, 0, attackPosRandomY}));
      const Vec3 stand = navigation::nearest(wanted, 1).value_or(wanted);
      if (isWithin(stand - goal)) return stand;
    }
    return goal + off * (1.f / tries);
  }

  std::optional<Vec2> attackArea;
  std::optional<Vec3> lastSeekPos;
  Ref<SceneObject> lastAttackTarget;
  float lastSeekTime = 0, attackPosRandomX = 1, attackPosRandomY = 1;
  bool hasPlayOnce = false;
};
DESCRIBE("Battle.AI.AttackNormal2D", AttackNormal2D, AttackNormal, playOnce);

// --- choosing an action

struct ActionItem {
  std::string aStr;
  int aFraction = 0;  // its weight
  float aWaitTime = 0;
};
DESCRIBE("Battle.AI.ChooseAction/ActionItem", ActionItem, void, aStr, aFraction, aWaitTime);

class ChooseAction : public AiCondition {
 public:
  std::vector<ActionItem> actions, randomActions;
  Shared<std::string> actionStr;
  Shared<float> actionWait, waitAfter;
  SharedCharacter myCharacter;
  bool ignoreStartCheck = false, resetActionStr = false, checkHasMove = false, checkUpdate = false;
  bool randomAction = false;  // chooses among all actions of the unit except limitedActionStrs
  Shared<std::vector<std::string>> limitedActionStrs;

 private:
  // Reads {"Skill1": "30|1.5"}: weight and waiting time.
  void InitJson(const Json& entry) override {
    // An entry with members replaces the whole list, while an empty one keeps it. A value of "30"
    // without a second part leaves the waiting time at 0.
    if (!entry.members().empty()) actions.clear();
    for (const auto& [action, value] : entry.members()) {
      const std::vector<std::string> parts = splitAll(value.text(), "|");
      ActionItem& item = actions.emplace_back(action);
      if (parts.size() > 0) take(Json(parts[0]), item.aFraction);
      if (parts.size() > 1) take(Json(parts[1]), item.aWaitTime);
    }
  }

  void InitRandom() {
    actions.clear();
    for (const auto& [action, record] : data()->ActionDic) {
      if (std::ranges::count(*limitedActionStrs, action)) continue;
      const auto special = std::ranges::find(randomActions, action, &ActionItem::aStr);
      // An action listed in randomActions keeps its own weight and waiting time; others weigh 100.
      // A listed weight of 0 thus keeps an action out of the draw.
      actions.push_back(special == randomActions.end() ? ActionItem{action, 100} : *special);
    }
  }

  void Init() override {
    // Set before the early returns, so that a failed choice is also reported only after the wait.
    waitAfterStart = now() + *waitAfter;
    result = false;
    if (!*myCharacter || !data()) return;
    if (randomAction) InitRandom();
    if (actions.empty()) return;
    const ActionItem* chosen = draw();
    if (resetActionStr) {
      *actionStr = "";
      *actionWait = 0;
    }
    if (!chosen || chosen->aStr.empty()) return;
    *actionStr = chosen->aStr;
    *actionWait = chosen->aWaitTime;
    result = true;
    if (canDebug) trace(name + " action:" + chosen->aStr);
  }

  const ActionItem* draw() const {
    std::vector<const ActionItem*> offered;
    int total = 0;
    for (const ActionItem& item : actions)
      if (item.aFraction > 0 && (ignoreStartCheck || CheckAction(item.aStr))) {
        offered.push_back(&item);
        total += item.aFraction;
      }
    // With weights 30, 50 and 20, a roll of 45 leaves 15 after the first and falls below zero at
    // the second, which is chosen. Without any offered action the result is null.
    int roll = Dice::below(total);
    for (const ActionItem* item : offered)
      if ((roll -= item->aFraction) < 0) return item;
    return nullptr;
  }

  bool CheckAction(const std::string& wanted) const {
    const Ref<AIActionData> action = actionNamed(wanted);
    const auto mayStart = [&](const Ref<MoveInfo>& move) { return (*myCharacter)->ValidateMoveExecution(move, nullptr); };
    return action && std::ranges::any_of(action->moveList, mayStart);
  }

  TaskStatus onUpdate() override {
    // These checks replace the result of the draw at each update, so the answer can change while
    // later tasks run. If both are on, checkUpdate decides.
    if (checkHasMove && data()) result = bool(actionNamed(*actionStr));
    if (checkUpdate && data() && *myCharacter) result = CheckAction(*actionStr);
    return waitAfterStart > now() ? Running : verdict(result);
  }

  float waitAfterStart = 0;
  bool result = false;
};
DESCRIBE("Battle.AI.ChooseAction", ChooseAction, AiTask, actions, randomActions, actionStr, actionWait, waitAfter, myCharacter,
         ignoreStartCheck, resetActionStr, checkHasMove, checkUpdate, randomAction, limitedActionStrs);

}  // namespace
}  // namespace tasks
