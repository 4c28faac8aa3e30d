// Finding things in the scene: markers, spawners, the unit's own effects.
#include "battle/ai/AiController.h"
#include "battle/manager/SpawnManager.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/tasks/AiTask.h"
#include "battle/units/Character.h"
#include "engine/navigation/navigation.h"
#include "engine/scene/loop.h"

namespace tasks {
namespace {

// Looks up objects in the scene for an AI tree and hands them on through shared variables. One
// task searches by name and tag, two go through the spawners for a guide point, a spawn point or a
// count of units, and the last fetches an effect from the unit's AiController. The spawner tasks
// share allSpawners(), which yields an empty list while there is no SpawnManager, so they simply
// find no point then.
Spawners allSpawners() { return SpawnManager::IsValid() ? SpawnManager::I()->spawners() : Spawners(); }

// Searches depth first, with the root itself included, so a parent is found before its children
// and a whole branch before the next sibling.
Ref<SceneObject> firstNamed(SceneObject& root, const std::string& name) {
  if (root.name == name) return &root;
  for (SceneObject* child : root.children())
    if (const Ref<SceneObject> found = firstNamed(*child, name)) return found;
  return nullptr;
}

// Finds an object by tag and name. Without a tag, it searches by name among the objects below the spawners' root.
class FindGameObject : public AiTask {
 public:
  SharedGameObject returnObj;
  std::string FindName, FindTag;

 private:
  void InitJson(const Json& entry) override {
    take(entry["name"], FindName);
    take(entry["tag"], FindTag);
  }
  void Init() override {
    // A found object is kept until Close(). If nothing is found, returnObj keeps its value, and
    // onUpdate() judges by that value.
    if (!tempObj) tempObj = search();
    if (tempObj) *returnObj = tempObj;
  }
  Ref<SceneObject> search() const {
    if (FindTag.empty()) {
      const Ref<SceneObject> root = SpawnManager::IsValid() ? SpawnManager::I()->GetSpawnRootTrans() : nullptr;
      return root && !FindName.empty() ? firstNamed(*root, FindName) : nullptr;
    }
    for (const Ref<SceneObject>& tagged : loop.findAllTagged(FindTag))
      if (FindName.empty() || tagged->name == FindName) return tagged;
    return nullptr;
  }
  TaskStatus onUpdate() override { return verdict(bool(*returnObj)); }
  void Close() override { tempObj = *returnObj = nullptr; }
  Ref<SceneObject> tempObj;
};
DESCRIBE("Battle.AI.FindGameObject", FindGameObject, AiTask, returnObj, FindName, FindTag);

// Finds the guide point of the next spawner, if the unit can walk there.
class FindSpawn : public AiTask {
 public:
  SharedGameObject SpawnPoint, SpawnPointTr;
  Shared<Vec3> spawnPointPos;  // at the unit's own depth
  bool checkStart = false, checkAll = false;

 private:
  TaskStatus onUpdate() override {
    // The strict search takes only spawners whose isStartSpawn equals checkStart and that aren't
    // end spawners. With checkAll, a second search drops both conditions, but ignoreArrow still
    // counts.
    Ref<SceneObject> point = search(true);
    if (!point && checkAll) point = search(false);
    if (!point) return Failure;
    *SpawnPoint = *SpawnPointTr = point;
    *spawnPointPos = {point->position().x, point->position().y, position().z};
    return Success;
  }

  Ref<SceneObject> search(bool filtered) const {
    constexpr int noWave = 9999;
    Ref<SmartSpawnScript> next;
    for (const Ref<SmartSpawnScript>& spawner : allSpawners()) {
      if (spawner->ignoreArrow) continue;
      if (filtered && (spawner->isStartSpawn != checkStart || spawner->isEndSpawn())) continue;
      // The lowest spawnIndex wins, and the first one on a tie. An index of 9999 or more is never
      // chosen.
      if (spawner->spawnIndex < (next ? next->spawnIndex : noWave)) next = spawner;
    }
    // Only this one spawner is tried: if it has no usable guide point, the search ends without
    // looking at the next index.
    if (!next || next->spawnChecks.empty() || !next->GuidePoint) return nullptr;
    const NavPath path = navigation::path(position(), next->GuidePoint->position());
    // A path clearly shorter than the straight line stops before the goal. If the point is 10
    // away, a path of length 6 is rejected and one of 12 accepted; 0.3 is the allowance.
    return path.corners.size() >= 2 && path.length() > distanceTo(next->GuidePoint->position()) - 0.3f ? next->GuidePoint : nullptr;
  }
};
DESCRIBE("Battle.AI.FindSpawn", FindSpawn, AiTask, SpawnPoint, SpawnPointTr, spawnPointPos, checkStart, checkAll);

// Finds how many units a spawner has left, or one of its points. Without an index, the point is from any open spawner that isn't active.
class CheckSpawn : public AiTask {
 public:
  SharedGameObject spawnObject;
  Shared<Vec3> spawnPosition;
  Shared<int> spawnItemAmount;
  int spawnIndex = -1;
  bool getSpawnAmount = false, getSpawnPoint = false, randomSpawn = false, randomPoint = false;

 private:
  void InitJson(const Json& entry) override { take(entry["index"], spawnIndex); }

  TaskStatus onUpdate() override {
    const Ref<SmartSpawnScript> wanted =
        spawnIndex >= 0 && SpawnManager::IsValid() ? SpawnManager::I()->GetSmartSpawnScript(spawnIndex) : nullptr;
    const bool counted = getSpawnAmount && wanted;
    if (counted) *spawnItemAmount = wanted->GetLastTotalAmount();
    const Ref<SceneObject> point = getSpawnPoint ? pickPoint(wanted) : nullptr;
    if (point) {
      *spawnObject = point;
      *spawnPosition = point->position();
    }
    // If both an amount and a point are asked for, one of them is enough.
    return verdict(counted || point);
  }

  Ref<SceneObject> pickPoint(const Ref<SmartSpawnScript>& wanted) const {
    SceneObjects points;
    for (const Ref<SmartSpawnScript>& spawner : allSpawners()) {
      // A spawner chosen by index is used whatever its state; the other conditions apply only
      // without one.
      if (wanted ? spawner != wanted : !spawner->isOpen || spawner->isActive || spawner->isEndSpawn()) continue;
      const size_t count = spawner->spawnChecks.size();
      const Ref<SceneObject> point =
          count ? Ref<SceneObject>(&spawner->spawnChecks[randomPoint ? anyIndex(count) : 0]->object()) : spawner->GuidePoint;
      if (point) points.push_back(point);
    }
    // Neither a random index nor std::ranges::min can work with an empty list.
    if (points.empty()) return nullptr;
    if (randomSpawn) return points[anyIndex(points.size())];
    return std::ranges::min(points, {}, [&](const Ref<SceneObject>& point) { return distanceTo(point->position()); });
  }
};
DESCRIBE("Battle.AI.CheckSpawn", CheckSpawn, AiTask, spawnObject, spawnPosition, spawnItemAmount, spawnIndex, getSpawnAmount, getSpawnPoint,
         randomSpawn, randomPoint);

// Shows or hides the unit's effect effectStr. A unit has one only if its row of base_ai names it.
class SetGameObject : public AiTask {
 public:
  SharedGameObject effect, storedGameObject;
  SharedCharacter character;
  std::string effectStr;
  bool activeOnStart = false;

 private:
  void InitJson(const Json& entry) override { take(entry, effectStr); }
  void Init() override {
    if (effectStr.empty() || !data() || !*character) return;
    const Ref<AiController> controller = (*character)->AiContrl();
    // An unknown name leaves effect as it was.
    if (controller && controller->effectDic.contains(effectStr)) *effect = controller->effectDic[effectStr];
    show(*effect, activeOnStart);
  }
  TaskStatus onUpdate() override {
    // This copy outlasts effect, which Close() clears.
    if (*effect) *storedGameObject = *effect;
    // If storedGameObject isn't bound, nothing waits for the effect, so its absence is no failure.
    return verdict(*effect || !storedGameObject.bound());
  }
  void Close() override { *effect = nullptr; }
};
DESCRIBE("Battle.AI.SetGameObject", SetGameObject, AiTask, effect, storedGameObject, character, effectStr, activeOnStart);

}  // namespace
}  // namespace tasks
