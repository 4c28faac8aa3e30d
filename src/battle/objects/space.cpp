/*
 * Computes the rotations, poses and distances that units need in battle. What depends on the
 * camera manager or the game manager checks IsValid() first and otherwise falls back to a default,
 * such as looking along space::forward. IgnoreCollideUntilThrough() differs from the rest: it
 * starts a routine on the target that goes on over several fixed steps.
 */
#include "battle/objects/space.h"

#include "battle/camera/InGameCameraManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/sides.h"
#include "battle/movement/CharacterController.h"
#include "battle/objects/StageObject.h"
#include "battle/units/SiegeCar.h"
#include "engine/core/space.h"

Quat BattleUtility::GetMoveCameraRotation() {
  return GetMoveCameraRotation(InGameCameraManager::IsValid() ? InGameCameraManager::I()->mainCameraForward() : space::forward);
}

Quat BattleUtility::GetMoveCameraRotation(Vec3 forward) { return space::looking(space::flat(forward).unit()); }

Quat BattleUtility::CalculateMoveRotate(const Ref<SceneObject>& tr, Vec3 moveDir, Quat cameraRotation, float speed, bool isLastMove) {
  const Quat facing = tr->world().rotation;
  const Vec3 up = facing * space::up, ahead = space::flat(facing * space::forward);
  const Vec3 wanted = space::across(cameraRotation * moveDir, up);
  const float angle = space::same(ahead, wanted) ? 0 : space::angle(ahead, wanted);
  // In a fixed step of 0.02 s, 18000 allows 360 degrees, more than the angle can be, so the unit
  // turns fully at once. With isLastMove, a speed of 500 allows 10 degrees.
  const float turn = std::min(angle, (isLastMove ? speed : 18000) * loop.fixedStep);
  // The angle has no sign, so the cross product tells the side. The small margin makes nearly
  // opposite directions turn the positive way instead of flipping with rounding errors.
  return Quat::around(up, ahead.cross(wanted).y < -0.0001f ? -turn : turn);
}

Quat BattleUtility::GetRotation2D(Quat cameraRotation, Quat targetRotation, Vec3 targetDir) {
  // Drops parts smaller than 0.01, so that a tiny sideways remainder does not turn the unit: 0.005
  // squared is 0.000025 and counts as 0.
  const auto noticed = [](float part) { return part * part < 0.0001f ? 0 : part; };
  const float sideways = Vec3(noticed(targetDir.x), noticed(targetDir.y), noticed(targetDir.z)).dot(cameraRotation * space::right);
  return sideways == 0 ? targetRotation : cameraRotation * Quat::around(space::up, sideways < 0 ? -90 : 90);
}

Vec3 BattleUtility::GetBodyPartPosition(const Ref<StageObject>& obj, BodyPart bodyPart) {
  return GetBodyPartPositionAndRotation(obj, bodyPart).position;
}

Pose BattleUtility::GetBodyPartPositionAndRotation(const Ref<StageObject>& obj, BodyPart bodyPart) {
  const Ref<SceneObject> part = obj->GetTransform(bodyPart);
  return part ? part->world() : Pose{obj->centerPosition(), obj->centerRotation()};
}

float BattleUtility::ReachFromCar(const BattleStageObject& rider) {
  constexpr float fromTheFront = 6.5f, fromTheMiddle = 6.6f;
  const Ref<SiegeCar> car = InGameManager_Base::IsValid() ? InGameManager_Base::I()->units.of(isOwnSide(rider)).car() : nullptr;
  // How far the rider is behind its car, with x mirrored for the other side. On the own side, a
  // car at 0 and a rider at -3 give 3 and a reach of 9.6; a rider at 3 gets the minimum of 6.5.
  const float back = car ? (car->position().x - rider.position().x) * (isOwnSide(rider) ? 1.f : -1.f) : 0;
  return std::max(fromTheFront, fromTheMiddle + back);
}

Ref<SceneObject> BattleUtility::GetCurrentBattleCenterTransform() {
  return InGameManager_Base::IsValid() ? InGameManager_Base::I()->initializeInfo.battleSceneCenterTr : nullptr;
}

bool BattleUtility::IsInCurrentBattleSceneArea(const Areas& area) {
  return InGameManager_Base::IsValid() && InGameManager_Base::I()->initializeInfo.IsInBattleArea(area);
}

static Routine passWalls(Ref<CharacterController> target, Vec3 centre, LayerMask layer) {
  std::vector<Ref<Collider>> passed;
  const auto standsIn = [&](const Ref<Collider>& wall) {
    // The ray can be clear while the capsule still overlaps a wall, and blocking again at that
    // moment would catch the unit inside it.
    return wall && physics::touching(target->motor().capsule()->volume(), wall->volume());
  };
  for (bool first = true;; first = false) {
    const Vec3 way = space::flat(target->Position() - centre);
    const std::vector<RayHit> walls = physics::raycastAll(centre, way, way.length(), {layer});
    for (const RayHit& wall : walls) {
      // A wall that was already ignored stays out of `passed`, so the end of the routine does not
      // make it block again.
      if (target->IsIgnoringCollision(wall.collider)) continue;
      target->IgnoreCollision(wall.collider, true);
      passed.push_back(wall.collider);
    }
    // The first pass never ends the loop, so even a clear path is checked again one fixed step
    // later.
    if (!first && walls.empty() && std::ranges::none_of(passed, standsIn)) break;
    co_await frame(Phase::fixed);
  }
  for (const Ref<Collider>& wall : passed)
    if (wall) target->IgnoreCollision(wall, false);
}

void BattleUtility::IgnoreCollideUntilThrough(const Ref<CharacterController>& target, Vec3 battleSceneCenterPos, uint32_t layer) {
  if (target) target->run(passWalls(target, battleSceneCenterPos, int(layer)));
}
