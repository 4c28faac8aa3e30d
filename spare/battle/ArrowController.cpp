/*
 * Finds where the hero should go next and points arrows, a ring and the HUD's compass there. The
 * checks share one path: enemiesByDistance sorts the living opponents, GetGuideTarget picks one of
 * them or, if there are none, a spawner, and CheckLock turns the choice into the next corner of a
 * walkable way. CheckLockTarget keeps LockTarget, which the guide prefers to the nearest enemy, so
 * CheckTarget calls it first. World arrows live in UseList, where an entry without a target is a
 * hidden spare.
 */
#include "spare/battle/ArrowController.h"

#include "battle/hud/InGameUIManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/Character.h"
#include "engine/core/space.h"
#include "engine/navigation/navigation.h"
#include "engine/world/camera.h"

DESCRIBE("M.Battle.ArrowController", ArrowController, void, GuideObj, LockObj, ArrowBaseObj, ArrowHeadPerfab, GuideRadius, MaxArrow,
         CheckTarget, CheckTarget2, CheckTarget3, CheckLockTarget, UpdateArrow, RemoveAll);

// Turns the arrow on the level, ignoring height. If the goal is straight above or below there is
// no direction, and the arrow keeps its old one.
static void pointAt(const Ref<SceneObject>& arrow, Vec3 goal) {
  const Pose pose = arrow->world();
  if (const Vec3 way = space::flat(goal - pose.position); !space::zero(way))
    arrow->setWorld({pose.position, space::looking(way), pose.scale});
}

// --- where to lead

StageObjects ArrowController::enemiesByDistance() const {
  StageObjects enemies;
  for (const Ref<Character>& unit : battleManager() ? battleManager()->units.all : Characters())
    if (unit && !unit->IsDied && unit->IsTag(StageObjectTag::Opponent)) enemies.push_back(unit);
  std::ranges::stable_sort(enemies, {},
                           [this](const Ref<StageObject>& each) { return space::distance(each->position(), object().position()); });
  return enemies;
}

bool ArrowController::isNear(const Ref<StageObject>& target) const {
  return space::distance(target->position(), object().position()) <= GuideRadius;
}

bool ArrowController::GetGuideTarget(const StageObjects& enemies) {
  GuideTarget = nullptr;
  // An enemy within GuideRadius needs no guide. As the list is not empty then, the spawners are
  // not asked either, and the result is false.
  if (!enemies.empty() && !isNear(enemies[0])) CheckLock(objectOf(LockTarget ? LockTarget : enemies[0]));
  // Spawners that have started and not ended come first; the second round takes any that is not a
  // friend's.
  for (const bool started : {true, false})
    if (enemies.empty() && !GuideTarget) CheckSpawn(started);
  return bool(GuideTarget);
}

void ArrowController::CheckSpawn(bool checkStart) {
  Ref<SmartSpawnScript> next;
  for (const Ref<SmartSpawnScript>& each : SpawnManager::IsValid() ? SpawnManager::I()->spawners() : Spawners()) {
    const bool counts = !each->isFriend && (!checkStart || (each->isStartSpawn && !each->isEndSpawn()));
    // The lowest spawnIndex wins, and of equals the one met first.
    if (counts && (!next || each->spawnIndex < next->spawnIndex)) next = each;
  }
  if (!next) return;
  if (const Ref<SceneObject> point = next->GetSpawnPoint(0); point || next->GuidePoint) CheckLock(point ? point : next->GuidePoint);
}

void ArrowController::CheckLock(const Ref<SceneObject>& target) {
  const NavPath way = navigation::path(object().position(), target->position());
  GuideTarget = target;
  // Corner 0 is passed over as the start of the way. With fewer than two corners the arrow points
  // straight at the target.
  GuideTargetPos = way.corners.size() > 1 ? way.corners[1] : target->position();
}

// --- the checks

void ArrowController::showGuide(bool on) {
  show(GuideObj, on);
  if (on && GuideObj) pointAt(GuideObj, GuideTargetPos);
}

void ArrowController::CheckLockTarget() {
  const StageObjects locked = mainCharacter ? mainCharacter->GetCurrentLockTarget() : StageObjects();
  LockTarget = locked.empty() || !locked[0] || locked[0]->IsDied ? nullptr : locked[0];
  show(LockObj, bool(LockTarget));
  // The ring's own size fits a radius of .6, so a target of radius 1.2 gets it at scale 2.
  if (LockObj && LockTarget && LockTarget->BodyRadius() > 0) LockObj->local.scale = Vec3(1, 1, 1) * (LockTarget->BodyRadius() / .6f);
}

void ArrowController::CheckTarget() {
  CheckLockTarget();
  showGuide(GetGuideTarget(enemiesByDistance()));
}

void ArrowController::CheckTarget2() {
  StageObjects enemies = enemiesByDistance();
  // The guide shows when no enemy is left, and then leads to a spawner. This has to be asked
  // before near enemies are struck from the list, or a fight close by would look like an empty
  // field.
  showGuide(enemies.empty() && GetGuideTarget(enemies));
  std::erase_if(enemies, [this](const Ref<StageObject>& each) { return isNear(each); });
  // The list is still sorted by distance, so cutting it off keeps the nearest.
  enemies.resize(std::min(enemies.size(), size_t(MaxArrow)));
  // Arrows are given up before new ones are asked for, so that AddArrow can reuse them.
  for (ArrowItem& item : UseList)
    if (!std::ranges::count(enemies, item.target)) item.target = nullptr;
  for (const Ref<StageObject>& enemy : enemies) AddArrow(enemy);
  UpdateArrow();
  show(ArrowBaseObj, !enemies.empty());
}

void ArrowController::CheckTarget3() {
  const Ref<InGameUIManager> hud = InGameUIManager::present();
  const Ref<Camera> camera = battleCamera();
  if (!hud || !camera) return;
  hud->SetArrowActive(GetGuideTarget(enemiesByDistance()));
  if (!GuideTarget) return;
  const auto inView = [&](Vec3 point) {
    const Vec3 local = camera->toCamera(point);
    // Half the height of the view at the point's depth: a field of 60 degrees at depth 10 gives
    // tan(30°) * 10, about 5.8.
    const float half = camera->orthographic ? camera->size : std::tan(camera->fieldOfView * .5f * .017453292f) * std::abs(local.z);
    return GetLocalIntersectPoint(local, half, camera->area().w / camera->area().h);
  };
  const Vec3 way = inView(GuideTargetPos) - inView(object().position());
  // 0 is up on the screen, and the angle grows anticlockwise: a way to the right, (1, 0), gives
  // -90.
  hud->SetArrowAngle(-std::atan2(way.x, way.y) * 57.29578f);
}

Vec3 ArrowController::GetLocalIntersectPoint(Vec3 point, float halfHeight, float aspect) {
  // Both axes are divided by the same number, which keeps the direction from the centre. With
  // halfHeight 5 and aspect 2, the point (20, 5) becomes (2, 1), then (1, .5) on the right edge; a
  // point inside is divided by 1.
  const float x = point.x / (halfHeight * aspect), y = point.y / halfHeight, beyond = std::max({std::abs(x), std::abs(y), 1.f});
  return {x / beyond, y / beyond, point.z};
}

// --- arrows in the world

void ArrowController::AddArrow(const Ref<StageObject>& target) {
  // An enemy who has an arrow already gets no second one, so the call can be repeated at each
  // check.
  if (!ArrowHeadPerfab || !target || std::ranges::count(UseList, target, &ArrowItem::target)) return;
  const auto spare = std::ranges::find_if(UseList, [](const ArrowItem& item) { return !item.target; });
  if (spare != UseList.end()) spare->target = target;
  else UseList.push_back({instantiate(ArrowHeadPerfab, &object()), target});
}

void ArrowController::UpdateArrow() {
  if (isOn(LockObj) && LockTarget) {
    const Vec3 feet = LockTarget->position();
    // The ring follows a target in the air from side to side but stays at its last height.
    LockObj->setPosition({feet.x, LockTarget->IsGrounded() ? feet.y : LockObj->position().y, feet.z});
  }
  for (ArrowItem& item : UseList) {
    // The dead lose their arrow here, even between two checks.
    if (item.target && item.target->IsDied) item.target = nullptr;
    show(item.arrow, bool(item.target));
    if (item.target) pointAt(item.arrow, item.target->position());
  }
}

void ArrowController::RemoveAll() {
  // The arrows are hidden by UpdateArrow and stay in UseList for the next targets.
  for (ArrowItem& item : UseList) item.target = nullptr;
  UpdateArrow();
}

void ArrowController::onDestroy() {
  for (const Ref<SceneObject>& each : {GuideObj, LockObj, ArrowBaseObj}) destroy(each);
  BaseISingleton::onDestroy();
}
