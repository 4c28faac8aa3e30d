/*
 * Moves scenery segments that are linked by index. Segments add themselves to
 * SceneControllerManager, which finds them by index and, while isRun is set, updates them in each
 * frame. A segment that has passed follows its link to a neighbour and goes on from there, and
 * late in a battle it can first bring an extra segment into the ring. SceneControllerSimple sets
 * and clears isRun according to FightHub::gameRunning, a waiting time or a watched segment.
 */
#include "battle/scenery/SceneController.h"

#include "battle/manager/InGameManager_Base.h"
#include "battle/moves/FightHub.h"
#include "battle/session/neighbours.h"
#include "engine/core/answer.h"
#include "engine/world/ground.h"
#include "stage/scenery/CombineMesh.h"

DESCRIBE("SceneController.partInfo", SceneController::partInfo, void, InfoName, InfoObjs);
DESCRIBE("M.Battle.Scene.SceneController", SceneController, void, isActive, index, frontIndex, backIndex, insertIndex, insertTime,
         insertLoop, speed, direction, frontToBack, stopPoint, stopCheckCenter, stopCheckSize, frontPoint, backPoint, PartList,
         hideInActive, combineMesh, SetControllerActive, SetAllPart, SetPart);
DESCRIBE("M.Battle.Scene.SceneControllerManager", SceneControllerManager, void, isRun, SetSceneLink, SetInsertScene, SetSceneObjActive,
         SetAllControllerActive, SetControllerActive, SetSceneUpdateStart, SetSceneUpdateStop);
DESCRIBE("M.Battle.Scene.SceneControllerSimple", SceneControllerSimple, void, autoStart, waitGameRunning, autoStartWaitTime, autoStop,
         stopByIndex, stopByIndexIsActive);

static Ref<SceneController> segmentNumbered(int index) {
  return SceneControllerManager::IsValid() ? SceneControllerManager::I()->GetSceneController(index) : nullptr;
}

// A battle without segments may have no manager, and then there is nothing to show or hide.
static void showSegments(bool on) {
  if (SceneControllerManager::IsValid()) SceneControllerManager::I()->SetSceneObjActive(on);
}
static const Answer segmentsCanBeHidden{showSceneDecoration, showSegments};

// --- a segment

void SceneController::onCreate() {
  if (!combineMesh) combineMesh = object().getBelow<CombineMesh>();
  // The first segment creates the manager, so the segments can be created in any order.
  SceneControllerManager::CreateInstance(false)->AddSceneController(this);
}

void SceneController::SetCombineMesh(bool active) {
  if (combineMesh) combineMesh->SetRoot(active);
}

static void showPart(const SceneController::partInfo& part, bool active) {
  for (const Ref<SceneObject>& each : part.InfoObjs) show(each, active);
}

void SceneController::SetAllPart(bool active) {
  for (const partInfo& part : PartList) showPart(part, active);
  SetCombineMesh(active);
}

// Spaces around InfoName are ignored, but name has to come without them. Parts that share a name
// switch together. Unlike SetAllPart, this leaves the combined mesh alone.
void SceneController::SetPart(const std::string& name, bool active) {
  for (const partInfo& part : PartList)
    if (trimmed(part.InfoName) == name) showPart(part, active);
}

void SceneController::SetScenePosition(const Ref<SceneObject>& point) {
  if (point) object().setPosition(point->position());
}

// With toFront the neighbour is the one at backIndex, and the segment goes to that neighbour's
// frontPoint; otherwise it is frontIndex and backPoint. In a ring A, B, C from front to back, the
// backIndex of C leads round to A, so C lands in front of A.
bool SceneController::SetSelfScene(bool toFront) {
  const Ref<SceneController> neighbour = segmentNumbered(link(toFront));
  if (neighbour) SetScenePosition(neighbour->end(!toFront));
  return bool(neighbour);
}

void SceneController::SetOtherScene(bool isBack) {
  if (const Ref<SceneController> neighbour = segmentNumbered(link(isBack))) neighbour->SetScenePosition(end(isBack));
}

// Brings stopPoint into the segment's own space, so the box moves and turns with the segment. The
// borders lie outside: with a size of 10 on an axis, 4.9 from the centre is in and 5 is out. A
// size of 0 on one axis therefore never matches.
bool SceneController::isStop() const {
  if (!stopPoint) return false;
  const Vec3 off = object().world().inverse(stopPoint->position()) - stopCheckCenter, half = stopCheckSize / 2;
  return std::abs(off.x) < half.x && std::abs(off.y) < half.y && std::abs(off.z) < half.z;
}

void SceneController::DoUpdate(float deltaTime) {
  if (!isActive) return;
  if (isStop()) {
    const float left = InGameManager_Base::IsValid() ? InGameManager_Base::I()->clock.GameTimeRemaining() : -1;
    // The insertion has to come before the jump, because it changes the link that SetSelfScene
    // follows. Without a battle left is -1 and nothing is inserted, nor with an insertTime of -1.
    if (left >= 0 && left < insertTime) SceneControllerManager::I()->SetInsertScene(index, insertIndex, insertLoop, frontToBack);
    // A segment without a neighbour to go to ends its run here.
    isActive = SetSelfScene(frontToBack);
    if (!isActive && hideInActive) SetAllPart(false);
  }
  object().setPosition(object().position() + direction * (speed * deltaTime));
}

// --- all segments

std::vector<Ref<SceneController>> SceneControllerManager::living() const {
  // Returns a copy without empty references, so the list itself may change while a caller loops.
  std::vector<Ref<SceneController>> all = sceneControllerList;
  std::erase(all, nullptr);
  return all;
}

void SceneControllerManager::AddSceneController(const Ref<SceneController>& segment) {
  if (segment && !std::ranges::count(sceneControllerList, segment)) sceneControllerList.push_back(segment);
}

// Gives the place in the list, which is not the segment's own index. Segments need different
// indexes other than -1: the first match wins, and -1 in a link stands for no neighbour.
int SceneControllerManager::GetSceneControllerListIndex(int index) const {
  const auto found =
      std::ranges::find_if(sceneControllerList, [index](const Ref<SceneController>& one) { return one && one->index == index; });
  return found == sceneControllerList.end() ? -1 : int(found - sceneControllerList.begin());
}

Ref<SceneController> SceneControllerManager::GetSceneController(int index) const {
  const int place = GetSceneControllerListIndex(index);
  return place < 0 ? nullptr : sceneControllerList[size_t(place)];
}

// Follows the links from index until one leads to firstIndex. With back links 0 to 1, 1 to 2 and 2
// to 0, a search for 2 that starts at 2 goes over 0 to 1 and returns 1. The step limit ends a
// chain that circles without meeting firstIndex.
int SceneControllerManager::GetSceneLinkLastIndex(int firstIndex, int index, bool isBack) const {
  for (size_t links = 0; links < sceneControllerList.size(); ++links) {
    const Ref<SceneController> segment = GetSceneController(index);
    if (!segment) break;
    if (segment->link(isBack) == firstIndex) return index;
    index = segment->link(isBack);
  }
  return -1;
}

void SceneControllerManager::SetSceneLink(int index, bool isBack) {
  if (const Ref<SceneController> segment = GetSceneController(index)) segment->SetOtherScene(isBack);
}

void SceneControllerManager::SetInsertScene(int triggerIndex, int insertIndex, bool isLoop, bool isFrontToBack) {
  // last has to be found before the links change, since the search follows them.
  const Ref<SceneController> insert = GetSceneController(insertIndex), trigger = GetSceneController(triggerIndex),
                             last = GetSceneController(GetSceneLinkLastIndex(triggerIndex, triggerIndex, isFrontToBack));
  if (!insert || insert->isActive || !trigger || !last) return;
  // In a ring of A in front of B, with B as the trigger from front to back, last is A. The
  // backIndex of B and the frontIndex of A now lead to the new segment, which is placed at the
  // frontPoint of A.
  trigger->link(isFrontToBack) = last->link(!isFrontToBack) = insertIndex;
  insert->isActive = true;
  insert->SetScenePosition(last->end(!isFrontToBack));
  if (!isLoop) return;
  // These links close the ring around the new segment. Without isLoop it keeps its own, and they
  // decide where it goes once it has passed.
  insert->link(!isFrontToBack) = triggerIndex;
  insert->link(isFrontToBack) = last->index;
}

void SceneControllerManager::SetSceneObjActive(bool active) {
  for (const Ref<SceneController>& segment : living()) segment->SetAllPart(active);
}

void SceneControllerManager::SetAllControllerActive(bool active) {
  for (const Ref<SceneController>& segment : living()) segment->isActive = active;
}

void SceneControllerManager::SetControllerActive(int index, bool active) {
  if (const Ref<SceneController> segment = GetSceneController(index)) segment->isActive = active;
}

void SceneControllerManager::sceneUpdate(float deltaTime) {
  for (const Ref<SceneController>& segment : living()) segment->DoUpdate(deltaTime);
}

void SceneControllerManager::onUpdate() {
  if (!isRun) return;
  sceneUpdate(loop.delta);
  // Looked up after the update, in which segments may have become inactive.
  const std::vector<Ref<SceneController>> all = living();
  const auto rolling = std::ranges::find_if(all, &SceneController::isActive);
  // One active segment stands for all, or the same distance would count several times. A
  // direction.x of -1 at speed 5 adds 0.5 in 0.1 s.
  if (rolling != all.end()) groundPassed -= (*rolling)->direction.x * (*rolling)->speed * loop.delta;
}

// --- starting and stopping with the fight

void SceneControllerSimple::onUpdate() {
  if (!SceneControllerManager::IsValid()) return;
  SceneControllerManager& manager = *SceneControllerManager::I();
  // With waitGameRunning, the waiting time grows only in frames in which the fight runs.
  if (autoStart && !hasStart && (FightHub::gameRunning || !waitGameRunning)) {
    hasStart = (autoStartDeltaTime += loop.delta) >= autoStartWaitTime;
    if (hasStart) manager.SetSceneUpdateStart();
  }
  const bool mayStop = autoStop && (hasStart || !autoStart);  // hasStart, because gameRunning is also false while the battle loads
  // std::exchange is reached only if the other conditions hold, and it lets this stop happen once,
  // so a later SetSceneUpdateStart is not undone here.
  if (mayStop && !FightHub::gameRunning && !std::exchange(hasStop, true)) manager.SetSceneUpdateStop();
  if (stopByIndex >= 0 && !hasCheck) watchSegment(manager);
}

// The segment must have been active before its rest counts. One that is inactive from the
// beginning stops nothing, while inactive, active, inactive stops the manager at the third step.
// hasCheck then ends the watch.
void SceneControllerSimple::watchSegment(SceneControllerManager& manager) {
  const Ref<SceneController> segment = manager.GetSceneController(stopByIndex);
  if (!segment) return;
  stopByIndexIsActive |= segment->isActive;
  hasCheck = stopByIndexIsActive && !segment->isActive;
  if (hasCheck) manager.SetSceneUpdateStop();
}
