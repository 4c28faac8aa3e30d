// Marching in ranks. The leader and the followers run the same task, and their trees send each other events.
#include "battle/movement/NavMeshDriver.h"
#include "battle/tasks/AiTask.h"
#include "battle/units/Character.h"

namespace tasks {
namespace {

// Lets a group of units march in ranks behind a leader. A follower asks the leader's tree for a
// slot by event; the leader inserts it in its list and sends back the target, the slot numbers and
// its own marching status. Each follower then steers to its place relative to the leader and
// reports when its status changes, and from these reports the leader decides whether to stand,
// keep formation pace or go at full speed. On arrival the leader can end the task for all of them.
// MoveStatus values index the speeds in follow(), so their order matters.
enum class MoveStatus { Wait, Full, Formation, Slowdown, Catchup, Last };

// Moves one member of the group.
class NavMeshFormationAgent {
 public:
  NavMeshFormationAgent() = default;
  explicit NavMeshFormationAgent(const SceneObject& member) : navMeshDriver(member.getAbove<NavMeshDriver>()) {}

  bool IsEnable() const { return navMeshDriver && navMeshDriver->IsEnabled() && agent().isOnNavMesh(); }
  bool HasPath() const { return navMeshDriver && agent().hasPath(); }
  float Radius() const { return agent().radius; }
  float RemainingDistance() const { return agent().remainingDistance(); }
  float StoppingDistance() const { return navMeshDriver ? navMeshDriver->StopDistance : 0; }
  void Speed(float speed) {
    if (navMeshDriver) navMeshDriver->overrideMovementSpeed = speed;
  }
  void SetDestination(Vec3 destination) {
    if (!navMeshDriver || destination == space::nowhere) return;
    destination.y = navMeshDriver->object().position().y;
    // If the walk is refused the driver is switched off, which makes IsEnable() false: a follower
    // then reports Catchup, and allHaveArrived() passes over it.
    if (navMeshDriver->walkTo(destination, -1)) navMeshDriver->SetDestination(destination);
    else navMeshDriver->IsEnabled(false);
  }
  bool RotateTowards(Quat rotation) {  // true: the unit faces that way already
    Character& unit = *navMeshDriver->character;
    if (space::angle(unit.rotation() * space::forward, rotation * space::forward) < 0.5f) return true;
    unit.SetRotation(rotation);
    return false;
  }
  void Stop() {
    if (!HasPath()) return;
    agent().resetPath();
    navMeshDriver->ClearTarget(true);
  }
  void End() {
    Stop();
    if (navMeshDriver) navMeshDriver->IsEnabled(false);
  }

 private:
  NavAgent& agent() const { return *navMeshDriver->NavMeshAgent(); }
  Ref<NavMeshDriver> navMeshDriver;
};

// The members of a group, and its destination.
class NavMeshFormationGroup : public AiTask {
 public:
  SharedGameObject leader;  // null: this unit leads
  Shared<int> leaderGroupIndex;
  SharedGameObject targetTransform;
  Shared<Vec3> targetPosition = space::nowhere;
  Shared<float> lookAhead = 1.f, fullSpeed = 2.f, formationSpeed = 1.f, slowdownSpeed = 0.5f, catchupSpeed = 3.f, waitTime;
  Shared<bool> waitToMove;  // the group waits until each new member is in place

 protected:
  struct Member {
    Ref<BehaviourTree> tree;
    NavMeshFormationAgent agent;
    MoveStatus status = MoveStatus::Full;
    bool pathStarted = false;
  };

  virtual Vec3 TargetPosition(int /*index*/, float /*zLookAhead*/) const { return position(); }
  Vec3 destination() const { return *targetTransform ? (*targetTransform)->position() : *targetPosition; }

  void onAwake() override {
    using Group = NavMeshFormationGroup;
    constexpr std::pair<const char*, void (Group::*)(const Any&, const Any&)> handlers[] = {
        {"StartListeningForOrders", &Group::StartListeningForOrders},
        {"StopListeningToOrders", &Group::RemoveAgentFromGroup},
        {"FormationUpdated", &Group::FormationUpdated},
        {"UpdateTarget", &Group::UpdateTarget},
        {"UpdateTargetPosition", &Group::UpdateTargetPosition},
        {"UpdateMoveStatus", &Group::UpdateMoveStatus},
        {"UpdateFormationTargetPosition", &Group::UpdateFormationTargetPosition},
        {"OrdersFinished", &Group::OrdersFinished}};
    for (const auto& [event, handler] : handlers)
      tree().event(event).add(this, [this, handler](const Any& first, const Any& second) {
        // Events count only while the task runs. A follower that asks a leader whose task has
        // ended therefore gets no slot.
        if (runStatus == Running) (this->*handler)(first, second);
      });
  }

  void Init() override {
    agent = NavMeshFormationAgent(object());
    // This must come before UpdateLeader(): a leader adds itself as slot 0 and sends its own tree
    // the slot number, and the handlers ignore events unless runStatus is Running.
    runStatus = Running;
    UpdateLeader();
  }
  void onEnd() override {
    // EndFormation() reads runStatus to tell the followers whether the group arrived, so it is
    // reset only afterwards.
    EndFormation();
    runStatus = Inactive;
  }
  void Close() override {
    if (!targetTransform.bound()) *targetTransform = nullptr;
  }

  void UpdateLeader() {
    EndFormation();
    prevLeader = *leader;
    startsAt = now() + *waitTime;
    // The leader is a member of its own group, so it receives its own events, and an empty list
    // means that this unit doesn't lead.
    if (!*leader) return AddAgentToGroup(&tree(), 0);
    const std::vector<Ref<BehaviourTree>> trees = (*leader)->allBelow<BehaviourTree>();
    // A lone tree is taken whatever its state. Among several, the first that has the right group
    // and is running is taken; if there is none, leaderTree stays null and onUpdate() looks again
    // at the next tick.
    for (const Ref<BehaviourTree>& his : trees)
      if (!leaderTree && (trees.size() == 1 || (his->group == *leaderGroupIndex && his->running() && his->status() == Running)))
        leaderTree = his;
  }

  void tellAll(const std::string& event, const Any& first, const Any& second = {}) {
    for (const Member& member : members)
      if (member.tree) member.tree->send(event, first, second);
  }
  void tellTarget() {
    prevTargetTransform = *targetTransform;
    prevTargetPosition = *targetPosition;
    if (*targetTransform) tellAll("UpdateTarget", *targetTransform);
    else tellAll("UpdateTargetPosition", write(*targetPosition));
  }

  std::vector<Member> members;  // by slot; only the leader has this list
  NavMeshFormationAgent agent;
  Ref<BehaviourTree> leaderTree;
  Ref<SceneObject> prevLeader, prevTargetTransform;
  Vec3 prevTargetPosition;
  int formationIndex = -1;
  float startsAt = 0;
  bool inFormation = false;
  TaskStatus runStatus = Inactive;
  // Last means that nothing has been sent yet: it differs from the real statuses, so the next one
  // is sent.
  MoveStatus prevMoveStatus = MoveStatus::Last, leaderMoveStatus = MoveStatus::Wait;

 private:
  void EndFormation() {
    if (const Ref<BehaviourTree> led = std::exchange(leaderTree, nullptr)) led->send("StopListeningToOrders", Ref<BehaviourTree>(&tree()));
    // The unit's own tree is left out, as OrdersFinished would overwrite this task's runStatus.
    for (const Member& member : std::exchange(members, {}))
      if (member.tree && member.tree.get() != &tree()) member.tree->send("OrdersFinished", runStatus == Success);
    agent.End();
    formationIndex = -1;
    inFormation = false;
    prevMoveStatus = MoveStatus::Last;
  }

  // Gives a new member the first slot to which it is nearer than the slot's holder.
  void StartListeningForOrders(const Any& who, const Any&) {
    if (prevLeader != *leader) UpdateLeader();
    if (members.empty()) return;
    const Ref<BehaviourTree> newcomer = who.as<BehaviourTree>();
    const auto way = [&](const BehaviourTree& from, size_t slot) {
      return space::distance(from.object().position(), TargetPosition(int(slot), 0));
    };
    // Slot 0 belongs to the leader. On a tie the holder keeps its slot. If the newcomer is 3 from
    // slot 1 and its holder 2, the search goes on; if it is 4 from slot 2 and that holder 5, it
    // takes slot 2, and the members from there on move back by one.
    size_t slot = 1;
    while (slot < members.size() && members[slot].tree && way(*newcomer, slot) >= way(*members[slot].tree, slot)) ++slot;
    AddAgentToGroup(newcomer, slot);
  }

  void AddAgentToGroup(const Ref<BehaviourTree>& newcomer, size_t index) {
    members.insert(members.begin() + int(index), {newcomer, NavMeshFormationAgent(newcomer->object())});
    // While the first status is Wait, somebodyLags() counts members whose status is Full, so the
    // group stands until they are in place.
    if (index == 0 || *waitToMove) members.front().status = MoveStatus::Wait;
    prevMoveStatus = MoveStatus::Last;  // so that the new member also receives the leader's status
    tellTarget();
    tellSlots();
  }

  void RemoveAgentFromGroup(const Any& who, const Any&) {
    // Members whose tree is gone are dropped along with the one that leaves. The rest close up, so
    // their slot numbers must be sent again.
    if (std::erase_if(members, [&](const Member& member) { return !member.tree || member.tree == who.as<BehaviourTree>(); })) tellSlots();
  }

  void tellSlots() {
    for (size_t slot = 0; slot < members.size(); ++slot)
      if (members[slot].tree) members[slot].tree->send("FormationUpdated", slot);
  }

  void FormationUpdated(const Any& slot, const Any&) {
    formationIndex = as<int>(slot.json);
    // Without waitToMove the others keep marching when the slots change. With it, all of them, the
    // leader too, count as out of place and form up again.
    if (!*waitToMove) return;
    inFormation = false;
    prevMoveStatus = MoveStatus::Last;
    leaderMoveStatus = MoveStatus::Wait;
  }
  void UpdateTarget(const Any& target, const Any&) { *targetTransform = target.as<SceneObject>(); }
  void UpdateTargetPosition(const Any& point, const Any&) {
    *targetTransform = nullptr;
    read(point.json, *targetPosition);
  }
  // Slot 0 means that the leader speaks, which sets the followers' pace. A follower's list is
  // empty, so only the leader records the status by slot.
  void UpdateMoveStatus(const Any& slot, const Any& status) {
    const size_t index = size_t(as<int>(slot.json));
    if (index == 0) leaderMoveStatus = MoveStatus(as<int>(status.json));
    if (index < members.size()) members[index].status = MoveStatus(as<int>(status.json));
  }
  void UpdateFormationTargetPosition(const Any& point, const Any&) { tellAll("UpdateTargetPosition", point); }
  void OrdersFinished(const Any& arrived, const Any&) { runStatus = verdict(as<bool>(arrived.json)); }
};
DESCRIBE("Battle.AI.Formations.NavMeshFormationGroup", NavMeshFormationGroup, AiTask, leader, leaderGroupIndex, targetTransform,
         targetPosition, lookAhead, fullSpeed, formationSpeed, slowdownSpeed, catchupSpeed, waitTime, waitToMove);

// The place of each member in the ranks, and how members keep it.
class Grid : public NavMeshFormationGroup {
 public:
  bool alwaysRun = false;
  Shared<bool> useCRS;  // true: places by columns, rows and separation; false: by GridPos
  Shared<Vec2> separation = Vec2{2, 2};
  Shared<int> columns = 3, rows = 5, leaderIndex = 1, centerIndex = 1;
  Shared<std::vector<Vec3>> GridPos;
  SharedIntArray nullIndexs = std::vector{0, 2};

 private:
  void onAwake() override {
    NavMeshFormationGroup::onAwake();
    // Slot 0 gets the leader's cell, and the other cells follow in order. With the default values
    // the cells are 1, 3, 4 and so on up to 14, as 0 and 2 stay empty.
    posIndexArray.push_back(*leaderIndex);
    for (int cell = 0; cell < *columns * *rows; ++cell)
      if (cell != *leaderIndex && !std::ranges::count(*nullIndexs, cell)) posIndexArray.push_back(cell);
  }

  Vec3 placeOf(int cell) const {
    const int across = std::max(1, *columns);
    if (*useCRS) return {(*separation).x * float(cell % across), 0, -(*separation).y * float(cell / across)};
    return (*GridPos).empty() ? Vec3() : space::flat((*GridPos)[std::min(size_t(cell), (*GridPos).size() - 1)]);
  }

  Vec3 TargetPosition(int index, float zLookAhead) const override {
    // Slots beyond the array continue behind the last cell: with the default 13 entries, slot 14
    // gets cell 14 + 2 = 16. The index must not be negative.
    const int last = int(posIndexArray.size()) - 1, cell = posIndexArray[size_t(std::min(index, last))] + std::max(0, index - last);
    const Pose front = (*leader ? **leader : object()).world();
    Vec3 off = placeOf(cell) - placeOf(*useCRS ? *centerIndex : *leaderIndex) + space::forward * zLookAhead;
    if ((front.rotation * space::forward).x < 0) off.x = -off.x;  // mirrored, as the figures are
    return front.position + front.rotation * off;
  }

  TaskStatus onUpdate() override {
    if (runStatus != Running) return runStatus;
    // As long as the leader has no running tree this repeats at each tick and moves startsAt
    // along, so the follower keeps waiting instead of failing.
    if (prevLeader != *leader || (*leader && (!leaderTree || leaderTree->status() != Running))) UpdateLeader();
    if (!*leader) {
      if (now() >= startsAt) lead();
    } else if (formationIndex >= 0) follow();
    else if (leaderTree) askToJoin();
    return runStatus;
  }

  // Asks the leader for a slot. If there is no answer, the leader has stopped marching.
  void askToJoin() {
    leaderTree->send("StartListeningForOrders", Ref<BehaviourTree>(&tree()));
    if (formationIndex < 0 && now() > startsAt + 0.3f) runStatus = Failure;
  }

  void follow() {
    const float gap = space::flat(TargetPosition(formationIndex, 0) - position()).length();
    // The small allowance absorbs rounding when the stopping distance is 0. A follower must also
    // face the leader's way, unless the leader is already moving; then the turn is ordered but not
    // waited for.
    if (!inFormation && gap <= agent.StoppingDistance() + 0.001f)
      inFormation = agent.RotateTowards((*leader)->world().rotation) || leaderMoveStatus != MoveStatus::Wait;
    // In formation the unit aims in front of its place. The look-ahead shrinks near the goal so
    // that the goal isn't overrun: with the leader 0.4 away from it, a lookAhead of 1 counts as
    // 0.4.
    const float ahead = inFormation ? std::min(space::distance((*leader)->position(), destination()), *lookAhead) : 0;
    agent.SetDestination(TargetPosition(formationIndex, ahead));

    const MoveStatus status = followerStatus(gap, ahead);
    const float speeds[] = {0, *fullSpeed, *formationSpeed, *slowdownSpeed, *catchupSpeed};
    agent.Speed(speeds[int(status)]);
    if (std::exchange(prevMoveStatus, status) != status) leaderTree->send("UpdateMoveStatus", formationIndex, int(status));
  }

  MoveStatus followerStatus(float gap, float ahead) const {
    using enum MoveStatus;
    const bool leaderWaits = leaderMoveStatus == Wait;
    if (!agent.IsEnable()) return Catchup;
    if (!inFormation) return leaderWaits ? Full : Catchup;
    // The unit has run ahead of its place if the distance left is less than the look-ahead by more
    // than half its radius. With ahead 1, radius 0.5 and 0.7 left, -0.3 is below -0.25, so it
    // slows down.
    if (agent.RemainingDistance() - ahead < -0.5f * agent.Radius()) return leaderWaits ? Wait : Slowdown;
    // Close to its place the unit copies the leader's status. Once it reports Wait, the leader no
    // longer counts it as lagging.
    return gap < 2 * agent.Radius() + agent.StoppingDistance() ? leaderMoveStatus : Catchup;
  }

  void lead() {
    if (*targetTransform ? *targetTransform != prevTargetTransform : !space::same(*targetPosition, prevTargetPosition)) tellTarget();
    const bool lagging = somebodyLags();
    const MoveStatus status = !lagging ? MoveStatus::Full : inFormation ? MoveStatus::Formation : MoveStatus::Wait;
    // This also reaches the leader's own tree, which updates members.front().status for
    // somebodyLags().
    if (std::exchange(prevMoveStatus, status) != status) tellAll("UpdateMoveStatus", 0, int(status));
    agent.SetDestination(destination());
    // Once set, this lets the leader go on at formation speed while somebody lags, instead of
    // standing.
    inFormation |= alwaysRun || !lagging;

    if (!allHaveArrived()) return agent.Speed(!lagging ? *fullSpeed : inFormation ? *formationSpeed : 0);
    *targetTransform = nullptr;
    *targetPosition = space::nowhere;
    if (!alwaysRun) runStatus = Success;
  }

  bool somebodyLags() {
    bool lags = false;
    for (size_t slot = 1; slot < members.size(); ++slot) {
      Member& member = members[slot];
      // This is kept once true, because a member that has been stopped at its goal has no path
      // either.
      member.pathStarted = member.pathStarted || member.agent.HasPath();
      lags |= !member.pathStarted || member.status == MoveStatus::Catchup ||
              (member.status == MoveStatus::Full && members.front().status == MoveStatus::Wait);
    }
    return lags;
  }

  // Returns whether all members have arrived. A leader that can't walk at the moment hasn't arrived.
  bool allHaveArrived() {
    if (!agent.IsEnable() && destination() != space::nowhere) return false;
    for (Member& member : members) {
      if (!member.agent.IsEnable()) continue;
      if (member.agent.RemainingDistance() > agent.StoppingDistance()) return false;
      member.agent.Stop();
    }
    return true;
  }

  std::vector<int> posIndexArray;  // each slot's cell
};
DESCRIBE("Battle.AI.Formations.Grid", Grid, NavMeshFormationGroup, alwaysRun, useCRS, separation, columns, rows, leaderIndex, centerIndex,
         GridPos, nullIndexs);

}  // namespace
}  // namespace tasks
