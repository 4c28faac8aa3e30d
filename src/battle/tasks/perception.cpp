// What the unit sees, and where it is.
#include "battle/ai/AIUtility.h"
#include "battle/objects/BattleStageObject.h"
#include "battle/objects/TargetController.h"
#include "battle/objects/dice.h"
#include "battle/objects/nearest.h"
#include "battle/tasks/AiTask.h"

namespace tasks {
namespace {

// The base of tasks that search only at intervals, as a search takes long in a crowd.
class Looking : public AiCondition {
 public:
  Shared<Ref<TargetController>> targetController;
  SharedGameObject returnedObject;
  bool seeCanAttack = false;
  GetTargetType targetType = GetTargetType::Opponent | GetTargetType::NoSelf | GetTargetType::Target;
  Shared<Vec3> offset, targetOffset;
  float UpdateInterval = 0.1f;

 protected:
  // Called from Init(), so canSee stays the same for the whole run. With an interval of 0.3 and a
  // jitter of 0.1, a search at 5.0 blocks others until after 5.4. An interval of 0 or less never
  // blocks.
  void throttle(float jitter) {
    canSee = UpdateInterval <= 0 || now() - intervalTime > UpdateInterval + jitter;
    if (canSee) intervalTime = now();
  }
  // Searches by target type need this mark; null means that the unit has no controller or no tags,
  // and then they fail.
  Ref<TagMark> viewer() const {
    return *targetController && !(*targetController)->tags.empty() ? (*targetController)->tags.front() : nullptr;
  }
  bool canSee = true;

 private:
  // Far enough in the past for the first search to go through at once.
  float intervalTime = -1000;
};
DESCRIBE("Battle.AI.Looking", Looking, AiTask, targetController, returnedObject, seeCanAttack, targetType, offset, targetOffset,
         UpdateInterval);

// Looks for one object in the field of view. A given targetObject is checked alone; otherwise the
// search goes by target type or, if useTargetType is off, by objectLayerMask.
class CanSeeObject : public Looking {
 public:
  SharedGameObject targetObject, viewCenter;
  bool useTargetType = true, noSight = false;
  LayerMask objectLayerMask, lineOfSightLayerMask;
  Shared<float> fieldOfViewAngle = 90.f, bestFieldOfViewAngle = -1.f, viewDistance = 1000.f, bestViewDistance = 1.f;

 private:
  void Init() override {
    if (*viewCenter) checkTrans = *viewCenter;
    throttle(0);
  }
  TaskStatus onUpdate() override {
    // Between searches the task fails and leaves returnedObject as it is, so Failure doesn't
    // always mean that nothing is in sight.
    if (!canSee || (useTargetType && !*targetObject && !viewer())) return Failure;
    const AIUtility::Sight sight{.transform = checkTrans ? checkTrans : &object(),
                                 .positionOffset = *offset,
                                 .targetOffset = *targetOffset,
                                 .fieldOfViewAngle = *fieldOfViewAngle,
                                 .viewDistance = *viewDistance,
                                 .bestFieldOfViewAngle = *bestFieldOfViewAngle,
                                 .bestViewDistance = *bestViewDistance,
                                 .ignoreLayerMask = lineOfSightLayerMask,
                                 .noSight = noSight};
    if (*targetObject) *returnedObject = AIUtility::WithinSight(sight, *targetObject).object;
    else if (useTargetType) *returnedObject = AIUtility::WithinSight(sight, viewer(), targetType, seeCanAttack);
    else *returnedObject = AIUtility::WithinSight(sight, objectLayerMask);
    return verdict(bool(*returnedObject));
  }
  void Close() override { checkTrans = nullptr; }
  Ref<SceneObject> checkTrans;
};
DESCRIBE("Battle.AI.CanSeeObject", CanSeeObject, Looking, targetObject, viewCenter, useTargetType, noSight, objectLayerMask,
         lineOfSightLayerMask, fieldOfViewAngle, bestFieldOfViewAngle, viewDistance, bestViewDistance);

// Fills the unit's SeeObjectList, and returns its first object. If several ways of sorting are enabled, the last counts most.
class CanSeeObjectList : public Looking {
 public:
  CanSeeObjectList() { UpdateInterval = 0.3f; }
  bool useTypeSearch = true, useSameSpawnIndex = true, useNearest = false, useBestViewAngle = true, cleanIgnore = false;

 private:
  using Unit = Ref<BattleStageObject>;
  // The random part spreads the searches of a crowd over several ticks.
  void Init() override { throttle(UpdateInterval > 0 ? Dice::between(0, 0.15f) : 0); }

  TaskStatus onUpdate() override {
    if (!data() || !viewer()) return Failure;
    // Within the interval the last answer is repeated, but only while that unit can still be
    // attacked; otherwise a new search starts at once.
    if (!canSee && isStillFair(lastReturnObj)) return answer(lastReturnObj);
    lastReturnObj = nullptr;
    // This has to stay a reference: order() sorts SeeObjectList, and seen.front() is the best unit
    // only if seen is that same list.
    const AIData::Seen& seen = data()->see(*viewer(), targetType, seeCanAttack);
    if (seen.empty()) {
      if (cleanIgnore) data()->IgnoreObjectList.clear();
      return answer(nullptr);
    }
    // A random choice isn't kept in lastReturnObj, so the next run chooses again even within the
    // interval.
    if (has(targetType, GetTargetType::RandomTarget)) return answer(seen[anyIndex(seen.size())]);
    order(data()->SeeObjectList);
    return answer(lastReturnObj = seen.front());
  }

  static bool isStillFair(const Unit& unit) {
    const Ref<TagMark> mark = unit && !unit->IsDied && unit->running() ? unit->m_targetController->CurrentTag() : nullptr;
    return mark && AIUtility::TargetCanAttack(*mark);
  }
  TaskStatus answer(const Unit& unit) {
    *returnedObject = unit ? &unit->object() : nullptr;
    return verdict(bool(unit));
  }

  void order(AIData::Seen& seen) const {
    const Vec3 eye = object().world() * *offset;
    const Unit me = cast<BattleStageObject>((*targetController)->owner);
    const auto line = [&](const Unit& unit) { return unit->object().world() * *targetOffset - eye; };
    const auto distance = [&](const Unit& unit) { return line(unit).length(); };
    keepNearest(seen, 10, distance);
    // Units that are like this one in having a leader or none come first. The sorts are stable, so
    // each keeps the previous order among equals, and a later sort outranks an earlier one.
    if (useTypeSearch) std::ranges::stable_sort(seen, {}, [&](const Unit& unit) { return bool(unit->leader) != bool(me->leader); });
    // The closest formation positions come first: for a unit at 2, those at 5, 2 and 1 become 2,
    // 1, 5.
    if (useSameSpawnIndex)
      std::ranges::stable_sort(seen, {}, [&](const Unit& unit) { return std::abs(me->formationPos - unit->formationPos); });
    if (useNearest) std::ranges::stable_sort(seen, {}, distance);
    if (!useBestViewAngle) return;
    // Being almost equal isn't transitive: depths 1.00, 0.96 and 0.92 differ by less than 0.05
    // from one to the next, but by 0.08 from end to end. A standard sort needs a consistent order,
    // so neighbours are swapped in passes instead.
    for (size_t pass = 0; pass < seen.size(); ++pass)  // almost equal depths keep their order, which a sort can't do
      for (size_t i = 1; i < seen.size(); ++i)
        if (std::abs(line(seen[i - 1]).z) - std::abs(line(seen[i]).z) > 0.05f) std::swap(seen[i - 1], seen[i]);
  }

  void Close() override { lastReturnObj = nullptr; }
  Unit lastReturnObj;
};
DESCRIBE("Battle.AI.CanSeeObjectList", CanSeeObjectList, Looking, useTypeSearch, useSameSpawnIndex, useNearest, useBestViewAngle,
         cleanIgnore);

class BetweenInDistance : public AiCondition {
 public:
  SharedGameObject targetObject, returnedObject;
  Shared<std::string> targetTag;
  LayerMask objectLayerMask, ignoreLayerMask;
  Shared<float> magnitude = 5.f;
  Shared<bool> lineOfSight = true;
  bool usePhysics2D = false;
  Shared<Vec3> offset, targetOffset, targetPosition;

 private:
  // The candidates are gathered once per run. Some may be gone before onUpdate(), so each is
  // checked for null there.
  void Init() override { objects = candidates(*targetObject, *targetTag, *magnitude, objectLayerMask); }
  TaskStatus onUpdate() override {
    const AIUtility::Sight sight{.transform = &object(),
                                 .positionOffset = *offset,
                                 .targetOffset = *targetOffset,
                                 .usePhysics2D = usePhysics2D,
                                 .ignoreLayerMask = ignoreLayerMask};
    // Taking offset off the object's position equals adding it to the unit's own. Distance is
    // checked first, so the sight test runs only for objects that are near enough.
    for (const Ref<SceneObject>& each : objects)
      if (each && distanceTo(each->position() - *offset) < *magnitude && (!*lineOfSight || AIUtility::LineOfSight(sight, each))) {
        *returnedObject = each;
        return Success;
      }
    // The position is only a fallback: it needs no line of sight, ignores offset, and leaves
    // returnedObject alone.
    return verdict(targetPosition.bound() && distanceTo(*targetPosition) < *magnitude);
  }
  SceneObjects objects;
};
DESCRIBE("Battle.AI.BetweenInDistance", BetweenInDistance, AiTask, targetObject, returnedObject, targetTag, objectLayerMask,
         ignoreLayerMask, magnitude, lineOfSight, usePhysics2D, offset, targetOffset, targetPosition);

// Checks whether an object or, without any, a position is inside a box.
class WithinArea : public AiCondition {
 public:
  bool useWorldPos = false;  // false: the box moves with the unit
  // boxEulerAngle counts only for a box in world space; otherwise the unit's own rotation turns
  // the box.
  Shared<Vec3> boxCenter, boxEulerAngle, boxSize, targetPosition;
  SharedGameObject targetObject, returnedObject;
  Shared<std::string> targetTag;
  Shared<float> targetRadius = 10.f;
  LayerMask targetLayerMask;

 private:
  void InitJson(const Json& entry) override {
    take(entry["useWorld"], useWorldPos);
    take(entry["size"], *boxSize);
    take(entry["center"], *boxCenter);
    take(entry["angle"], *boxEulerAngle);
  }
  void Init() override { objects = candidates(*targetObject, *targetTag, *targetRadius, targetLayerMask); }
  TaskStatus onUpdate() override {
    for (const Ref<SceneObject>& each : objects)
      if (each && isInside(each->position())) {
        *returnedObject = each;
        return Success;
      }
    // A targetPosition of zero counts as not set. If there were candidates, all of them outside,
    // the position isn't tried.
    return verdict(objects.empty() && targetPosition.bound() && !space::zero(*targetPosition) && isInside(*targetPosition));
  }
  bool isInside(Vec3 point) const {
    // The point is brought into the box's own axes, so that a turned box can be tested axis by
    // axis.
    const Vec3 off =
        useWorldPos ? Quat::euler(*boxEulerAngle).inverse() * (point - *boxCenter) : object().world().inverse(point) - *boxCenter;
    // A size of 4 reaches from -2 to 2, with points on the faces left out, so a side of 0 contains
    // nothing.
    const Vec3 half = *boxSize / 2;
    return std::abs(off.x) < half.x && std::abs(off.y) < half.y && std::abs(off.z) < half.z;
  }
  SceneObjects objects;
};
DESCRIBE("Battle.AI.WithinArea", WithinArea, AiTask, useWorldPos, boxCenter, boxEulerAngle, boxSize, targetPosition, targetObject,
         returnedObject, targetTag, targetRadius, targetLayerMask);

// Checks whether the target is on a given side of the unit.
class CheckDirection : public AiCondition {
 public:
  SharedGameObject Target;
  Shared<Vec3> TargetDirection;
  Vec3 compareToDirection;
  bool returnReverse = false;

 private:
  void InitJson(const Json& entry) override { take(entry["direction"], compareToDirection); }
  void Init() override {
    const Vec3 direction = *Target ? (*Target)->position() - position() : TargetDirection.bound() ? *TargetDirection : Vec3();
    // A positive dot product means less than 90 degrees apart. With compareToDirection (1, 0, 0),
    // a target at x -3 from the unit gives -3, so false, or true with returnReverse. A zero
    // direction fails either way.
    result = !space::zero(direction) && (direction.dot(compareToDirection) > 0) != returnReverse;
  }
  TaskStatus onUpdate() override { return verdict(result); }
  bool result = false;
};
DESCRIBE("Battle.AI.CheckDirection", CheckDirection, AiTask, Target, TargetDirection, compareToDirection, returnReverse);

}  // namespace
}  // namespace tasks
