/*
 * Gives the tasks of a unit's behaviour tree a common start and end, and links walking tasks to
 * the unit's NavMeshDriver. A start first applies the overrides from the unit's data, at most once
 * per run, and then calls Init; when the tree completes, Close runs and the overrides count as
 * unread again. Walking tasks find the driver in Init, steer through it and drop it in Close.
 * Small helpers for directions and random picks stand at the end.
 */
#include "battle/tasks/AiTask.h"

#include "battle/movement/NavMeshDriver.h"
#include "battle/objects/dice.h"
#include "battle/units/Character.h"
#include "engine/core/log.h"
#include "engine/physics/physics.h"
#include "engine/scene/loop.h"

namespace tasks {
DESCRIBE("Battle.AI.AiTask", AiTask, Task, aiData, canDebug);
DESCRIBE("Battle.AI.NavMeshDriverMovement", NavMeshDriverMovement, AiTask, StopOnTaskEnd, ArriveDistance);

void AiTask::onStart() {
  if (canDebug) trace("Debug : " + name);
  // The flag is set even if the row has no entry for this name, so the lookup isn't repeated.
  // Without data it stays unset, and the next start tries again.
  if (!initJson && data() && !data()->jsonData.isNull()) {
    initJson = true;
    if (const Json* entry = data()->jsonData.find(name)) InitJson(*entry);
  }
  Init();
}

void AiTask::onComplete() {
  initJson = false;
  Close();
}

void AiTask::take(const Json& value, bool& flag) const {
  // Starting from the flag's own value keeps it when the override is null. A number such as 0 or 2
  // gives false.
  int number = flag;
  take(value, number);
  flag = number == 1;
}

void AiTask::take(const Json& value, Vec3& point) const {
  if (value.isNull()) return;
  if (pieces(value).size() != 3) point = {};
  else if (!read(Json::list(pieces(value)), point)) refuse(value);
}

void AiTask::refuse(const Json& value) const { logError(format("{0}: {1} can't be overridden by {2}", object().name, name, value.dump())); }
void AiTask::trace(const std::string& line) const { logInfo(object().path() + " " + line); }

Ref<AIActionData> AiTask::actionNamed(const std::string& action) const {
  if (!data()) return nullptr;
  const auto found = data()->ActionDic.find(action);
  return found == data()->ActionDic.end() ? nullptr : found->second;
}

SceneObjects AiTask::candidates(const Ref<SceneObject>& one, const std::string& tag, float radius, LayerMask layers) const {
  // The object wins over the tag, and the tag over the radius. An object with two colliders in the
  // sphere is listed twice.
  if (one) return SceneObjects(1, one);
  if (!tag.empty()) return loop.findAllTagged(tag);
  SceneObjects near;
  for (const Ref<Collider>& collider : physics::overlap(Volume::sphere(position(), radius), {layers})) near.push_back(&collider->object());
  return near;
}

// --- walking

void NavMeshDriverMovement::Init() {
  if (!navMeshDriver) navMeshDriver = object().getAbove<NavMeshDriver>();
  if (const Ref<NavAgent> agent = navMeshDriver ? navMeshDriver->NavMeshAgent() : nullptr) agent->isStopped = false;
}

void NavMeshDriverMovement::onEnd() {
  if (StopOnTaskEnd) Stop();
}

void NavMeshDriverMovement::Close() {
  Stop();
  navMeshDriver = nullptr;
}

bool NavMeshDriverMovement::SetDestination(Vec3 destination, float speed) {
  return navMeshDriver && navMeshDriver->walkTo(destination, speed);
}
bool NavMeshDriverMovement::HasArrived() const { return navMeshDriver && navMeshDriver->HasArrived(); }
bool NavMeshDriverMovement::HasPath() const { return navMeshDriver->NavMeshAgent()->remainingDistance() > *ArriveDistance; }
Vec3 NavMeshDriverMovement::Velocity() const { return navMeshDriver->NavMeshAgent()->velocity(); }
bool NavMeshDriverMovement::SamplePosition(Vec3 position) { return navigation::nearest(position, physics::farthest).has_value(); }

void NavMeshDriverMovement::Stop() {
  if (navMeshDriver) navMeshDriver->IsEnabled(false);
}

void NavMeshDriverMovement::SetRotate2D(Vec3 targetPos) {
  if (navMeshDriver) navMeshDriver->RotateFollowCamera2D(targetPos);
}

bool NavMeshDriverMovement::arrivedAt(Vec3 destination) const {
  // HasArrived also tests the driver, so it must come first. Comparing the targets keeps an
  // arrival at an earlier destination from counting.
  return HasArrived() && space::same(navMeshDriver->TargetPosition(), destination);
}

TaskStatus NavMeshDriverMovement::walkTo(Vec3 destination) {
  if (distanceTo(destination) < *ArriveDistance || arrivedAt(destination)) return Success;
  return SetDestination(destination) ? Running : Failure;
}

bool NavMeshDriverMovement::isBarred() {
  if (!navMeshDriver || !navMeshDriver->IsTargetSet()) return false;
  navMeshDriver->SetDestination(navMeshDriver->TargetPosition());  // otherwise it would plan the way only in its next step
  return navMeshDriver->NavMeshAgent()->pathStatus() == PathStatus::partial;
}

void NavMeshDriverMovement::ignore(const Ref<SceneObject>& target) {
  if (target && data() && !std::ranges::count(data()->IgnoreObjectList, target)) data()->IgnoreObjectList.push_back(target);
}

// --- directions and random choices

Vec3 turned(Vec3 direction, float degrees) { return Quat::around(space::up, degrees) * direction; }

std::vector<Vec3> fanAround(Vec3 middle, float width, int count) {
  std::vector<Vec3> fan;
  // With width 90 and count 3 the angles are -45, 0 and 45. A single direction stays in the
  // middle, which also avoids a division by zero.
  for (int i = 0; i < count; ++i) fan.push_back(turned(middle.unit(), count < 2 ? 0 : width * float(i) / float(count - 1) - width / 2));
  return fan;
}

size_t anyIndex(size_t count) { return size_t(Dice::below(int(count))); }
}  // namespace tasks
