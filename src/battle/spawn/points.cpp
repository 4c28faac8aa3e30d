/*
 * Finds ground and guide positions for spawn points, and ties each tracked unit to the point and
 * spawner it came from. SetCharacter makes that link, and Close undoes it: the point is open
 * again, and the spawner hears of the loss once. ReleasePoint and Close call each other, so either
 * one does the whole job.
 */
#include "battle/spawn/points.h"

#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/Character.h"
#include "engine/core/space.h"
#include "engine/physics/physics.h"
#include "framework/TimeManager.h"
#include "services/ConstUtility.h"

DESCRIBE("SmartSpawn.SmartSpawnGuide", SmartSpawnGuide, Component, index, size, StickGround);
DESCRIBE("SmartSpawn.SmartSpawnPointCheck", SmartSpawnPointCheck, Component, canSpawn, pointIndex, childSpawnPoint, guidePoints,
         StickGround);
DESCRIBE("SmartSpawn.SmartSpawnEnemyTracker", SmartSpawnEnemyTracker, Component, ReleasePoint);

static void stickToGround(SceneObject& marker, float lift) {
  const Vec3 up = marker.world().rotation * space::up;
  // Starts 1000 units up along the marker's own axis, so a marker below the ground finds it too.
  // Without a hit the marker stays where it is.
  const RayHit ground =
      physics::raycast(marker.position() + up * 1000, -up, physics::farthest, {layers::mask(ConstUtility::LayerGround), false});
  if (ground) marker.setPosition(ground.point + up * lift);
}

void SmartSpawnGuide::StickGround() { stickToGround(object(), 0.01f); }
void SmartSpawnPointCheck::StickGround() { stickToGround(object(), 0.05f); }

bool SmartSpawnGuide::Inside(Vec3 pos) const {
  // Measured in the marker's own space, so the area turns with it. Height is ignored, and the edge
  // itself is outside.
  const Vec3 local = object().world().inverse(pos);
  return std::abs(local.x) < size.x / 2 && std::abs(local.z) < size.y / 2;
}

bool SmartSpawnPointCheck::rested(float restTime) const {
  // A point that was never used has a negative time and is ready at once. One used at 20 with a
  // rest of 3 is ready from 23.
  return spawnTime <= 0 || TimeManager::fixedTimeUnPause() - spawnTime >= restTime;
}

std::vector<Vec3> SmartSpawnPointCheck::GetGuidePos() {
  // Collected at the first call and then kept. An empty result is looked up again.
  if (guideList.empty() && guidePoints) {
    guideList = guidePoints->allBelow<SmartSpawnGuide>();
    std::ranges::stable_sort(guideList, {}, [](const Ref<SmartSpawnGuide>& guide) { return guide->index; });
  }
  std::vector<Vec3> positions;
  for (const Ref<SmartSpawnGuide>& guide : guideList)
    if (guide) positions.push_back(guide->object().position());
  return positions;
}

std::vector<Ref<SceneObject>> SmartSpawnPointCheck::GetGuideTrans() const {
  std::vector<Ref<SceneObject>> markers;
  // Being const, this doesn't store what it finds, so the markers are sorted only once GetGuidePos
  // has run. Lost markers stay in the list as null.
  for (const Ref<SmartSpawnGuide>& guide : guideList.empty() && guidePoints ? guidePoints->allBelow<SmartSpawnGuide>() : guideList)
    markers.push_back(guide ? &guide->object() : nullptr);
  return markers;
}

void SmartSpawnEnemyTracker::SetCharacter(const Ref<SmartSpawnScript>& from, const Ref<SmartSpawnPointCheck>& pointCheck, int index,
                                          const Ref<Character>& unit) {
  spawnHashCode = from->object().id();
  spawner = from;
  spawnPoint = pointCheck;
  dataIndex = index;
  owner = unit;
  // A reused unit still has this set from its last life, and Close would then do nothing.
  IsClose = false;
  const std::string& pointName = pointCheck->object().name;  // "P12" is the second place of its row
  unit->formationPos = pointName.size() > 2 ? as<int>(pointName.substr(1)) % 10 : 0;
}

void SmartSpawnEnemyTracker::ReleasePoint() {
  if (const Ref<SmartSpawnPointCheck> held = std::exchange(spawnPoint, nullptr)) held->SetCanWeSpawn(true);
  Close();
}

void SmartSpawnEnemyTracker::Close() {
  // Set before anything else, because ReleasePoint below calls back into Close, and this ends the
  // circle.
  if (std::exchange(IsClose, true)) return;
  if (const Ref<SmartSpawnScript> from = std::exchange(spawner, nullptr)) {
    from->IncreaseSpawnerSpawns();
    from->RemoveSpawnedInfo(dataIndex, owner);
  }
  ReleasePoint();
}
