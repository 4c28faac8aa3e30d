// Walking and turning: to a target, on patrol, away from a target, behind it.
#include "battle/fighter/ControlsScript.h"
#include "battle/movement/CharacterController.h"
#include "battle/objects/dice.h"
#include "battle/tasks/AiTask.h"
#include "battle/units/Character.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/physics.h"

namespace tasks {
namespace {

// Gives a unit tasks that walk it to a place or turn it. A walking task settles its destination,
// either at its start or on each update, and its update drives the unit there and turns arrival,
// time limits and blocked ways into a status. Tasks that choose a place share a base whose Init
// must run first, because it sets the start time their waits are counted from. They use rays to
// keep clear of walls, and retreating and flanking also drop the place to the ground, with a ray
// from 100 above the point to 100 below it. The turning tasks need only a direction or an object
// to face.
RayHit groundUnder(Vec3 point, LayerMask ground) { return physics::raycast(point + space::up * 100, space::down, 200, {ground}); }

class Seek : public NavMeshDriverMovement {
 public:
  bool ArriveSurface = false;  // differences in height don't count
  bool overrideSeekSpeed = false, CheckHasPath = false, AddIgnore = false;
  Shared<float> seekSpeed;
  SharedGameObject target;
  // Vector3Null stands for "no position", so a real destination must differ from it.
  Shared<Vec3> targetPosition = Vector3Null;
  float waitTime = -1;

 private:
  void InitJson(const Json& entry) override {
    // The entry's position counts only while targetPosition is unbound, so it can't overwrite a
    // value that is shared through a binding.
    if (!targetPosition.bound()) take(entry["pos"], *targetPosition);
  }
  void Init() override {
    NavMeshDriverMovement::Init();
    startTime = now();
  }
  TaskStatus onUpdate() override {
    // The default of -1 never holds the unit back, since the time since the start is not below
    // zero.
    if (now() - startTime < waitTime) return Running;
    // With neither a target nor a position there is nowhere to go, which counts as done and not as
    // a failure.
    if (!*target && space::same(*targetPosition, Vector3Null)) return Success;
    // The destination is worked out again on each update, so a moving target is followed. The
    // target wins over the fixed position if both are set.
    const Vec3 destination = *target ? (*target)->position() : *targetPosition, way = destination - position();
    // Height is ignored only for a target object. A fixed position is measured in full even with
    // ArriveSurface.
    if ((*target && ArriveSurface ? space::flat(way) : way).length() < *ArriveDistance || arrivedAt(destination)) return Success;
    if (!SetDestination(destination, overrideSeekSpeed ? *seekSpeed : -1)) return Failure;
    // Without CheckHasPath a barred way doesn't end the task, and the unit keeps trying.
    if (!CheckHasPath || !isBarred()) return Running;
    if (AddIgnore) ignore(*target);
    return Failure;
  }
  float startTime = 0;
};
DESCRIBE("Battle.AI.Seek", Seek, NavMeshDriverMovement, ArriveSurface, overrideSeekSpeed, CheckHasPath, AddIgnore, seekSpeed, target,
         targetPosition, waitTime);

// The base of tasks that choose a place at their start, clear of walls.
class SeekPlace : public NavMeshDriverMovement {
 public:
  SharedGameObject target;
  Shared<float> bodyRadius;
  LayerMask wallLayer, groundLayer;

 protected:
  void Init() override {
    NavMeshDriverMovement::Init();
    startTime = now();
  }
  // The ray sees only wallLayer, so other obstacles don't shorten a way or rule out a place.
  RayHit wallAlong(Vec3 from, Vec3 direction, float length) const { return physics::raycast(from, direction, length, {wallLayer}); }
  float startTime = 0;
};
DESCRIBE("Battle.AI.SeekPlace", SeekPlace, NavMeshDriverMovement, target, bodyRadius, wallLayer, groundLayer);

class SeekPatrol : public SeekPlace {
 public:
  Shared<Vec3> targetPosition, patrolPosition;
  float waitMinTime = 0, waitMaxTime = 0, minPatrolRadius = 0, maxPatrolRadius = 0;
  bool autoPatrol = false, aiDataRandomPoint = false;
  int maxCheckCount = 10;
  float stopTime = 5;  // seconds of walking, then the unit gives up the place

 private:
  void InitJson(const Json& entry) override {
    take(entry["waitMin"], waitMinTime);
    take(entry["waitMax"], waitMaxTime);
    take(entry["radiusMin"], minPatrolRadius);
    take(entry["radiusMax"], maxPatrolRadius);
    take(entry["stop"], stopTime);
  }

  void Init() override {
    SeekPlace::Init();
    // A negative value means that the walking clock hasn't started. It has to be reset here, or a
    // second run would use the deadline of the first.
    stopDeltaTime = -1;
    curWaitTime = Dice::between(waitMinTime, waitMaxTime);
    *patrolPosition = defaultPosition;
    if (!autoPatrol) {
      // Without data the patrol position keeps the "not found" value set above, and the first
      // update fails.
      if (!data()) return;
      const Vec3 guide = aiDataRandomPoint ? data()->GetRandomGuidePos() : data()->GetNextGuidePos(position());
      // A zero guide point means there is none, and the search for a random place below takes
      // over.
      if (!space::zero(guide)) return void(*patrolPosition = guide);
    }
    // The search is centred on the target, or else on the bound position, or else on the unit
    // itself.
    const Vec3 centre = *target ? (*target)->position() : targetPosition.bound() ? *targetPosition : position();
    // Makes at least one try, even if maxCheckCount is zero or negative, and stops at the first
    // place found.
    for (int tries = std::max(1, maxCheckCount); tries-- && *patrolPosition == defaultPosition;) *patrolPosition = tryAround(centre);
  }

  // Tries one random direction and distance around the centre. It returns defaultPosition if the
  // navigation finds no point or a wall stands too close, and Init then tries again.
  Vec3 tryAround(Vec3 centre) const {
    const Vec3 direction = turned(facing(), Dice::between(0, 360));
    const std::optional<Vec3> found = navigation::nearest(centre + direction * Dice::between(minPatrolRadius, maxPatrolRadius), 1);
    if (!found) return defaultPosition;
    const Vec3 way = *found - centre;
    const float length = way.length() - *bodyRadius;
    const RayHit wall = wallAlong(centre, way, 1000);
    // The place is kept if the wall is more than a body radius beyond it. With a radius of 0.5 and
    // a point found 6 away, length is 5.5: a wall at 6.2 leaves 0.7, so the unit goes to 5.5.
    if (!wall || wall.distance - std::abs(length) > *bodyRadius) return centre + way.unit() * length;
    // Otherwise the place is pulled back to two radii before the wall. In the same example a wall
    // at 5.8 leaves only 0.3, so the place moves to 4.8, while a wall at 0.9 rejects the try.
    return wall.distance > 2 * *bodyRadius ? centre + way.unit() * (wall.distance - 2 * *bodyRadius) : defaultPosition;
  }

  TaskStatus onUpdate() override {
    if (*patrolPosition == defaultPosition) return Failure;
    // Waits of 0.1 seconds or less are skipped.
    if (curWaitTime > 0.1f && now() < startTime + curWaitTime) return Running;
    const TaskStatus outcome = walkTo(*patrolPosition);
    if (outcome != Running || stopTime <= 0) return outcome;
    // The clock starts on the first update that walks, so the wait before it doesn't use up
    // stopTime. If that is at 20 with a stopTime of 5, the first update after 25 ends the task
    // with Success, though the place wasn't reached.
    if (stopDeltaTime < 0) stopDeltaTime = now() + stopTime;
    return stopDeltaTime < now() ? Success : Running;
  }

  static inline const Vec3 defaultPosition{-1000, -1000, -1000};  // means that no place was found
  float curWaitTime = 0, stopDeltaTime = -1;
};
DESCRIBE("Battle.AI.SeekPatrol", SeekPatrol, SeekPlace, targetPosition, patrolPosition, waitMinTime, waitMaxTime, minPatrolRadius,
         maxPatrolRadius, autoPatrol, aiDataRandomPoint, maxCheckCount, stopTime);

// Walks away from the target or, without one, backwards.
class SeekRetreat : public SeekPlace {
 public:
  Shared<Vec3> targetPosition, origPosition;  // origPosition: where the unit goes if all ways are blocked
  SharedCharacter myCharacter;
  Shared<int> retreatCount;
  Shared<float> retreatDistance;
  float maxAngle = 90, relativeDistance = 0.5f, ensureAngle = 15, waitTime = 1;
  int maxRaycasts = 3;
  bool relativeTarget = false;  // the distance is counted from the target
  bool updateOrigPos = false, ensureRetreat = false, useWaitTime = false, checkIsGround = false;

 private:
  void Init() override {
    SeekPlace::Init();
    // Each start uses up one retreat, even if the unit then finds no free way or isn't allowed to
    // start.
    if (retreatCount.bound()) --*retreatCount;
    // The distance is the sum of both settings: a retreatDistance of 4 with the default 0.5 gives
    // 4.5.
    realDistance = *retreatDistance + relativeDistance;
    if (!targetPosition.bound()) *targetPosition = space::nowhere;
    originalPosition = position();
    // If all directions are blocked, the unit heads for origPosition. A free point is first
    // brought down to the ground, because it was found at the height of the rays.
    if (const std::optional<Vec3> point = freePoint(); !point) *targetPosition = *origPosition;
    else if (const RayHit ground = groundUnder(*point, groundLayer)) {
      *targetPosition = ground.point;
      if (updateOrigPos) *origPosition = ground.point;
    }
    // This is decided once. A unit in the air at the start fails on its first update, even if it
    // has landed by then.
    canStart = !checkIsGround || (*myCharacter && (*myCharacter)->IsGrounded());
    if (canStart) SetDestination(*targetPosition);
  }

  // Returns a free point. It tries a fan of directions first and then, with ensureRetreat, the rest of the circle.
  std::optional<Vec3> freePoint() const {
    // The rays start 3 above the unit. The direction away from the target is flattened, so that a
    // difference in height doesn't tilt the rays.
    const Vec3 origin = position() + space::up * 3, away = *target ? space::flat(origin - (*target)->position()) : -facing();
    std::vector<Vec3> fan = fanAround(away, maxAngle, maxRaycasts), rest;
    // With the defaults this adds (360 - 90) / 15 = 18 directions, which go on from the fan's last
    // one in steps of 15 degrees up to 270. The test for zero prevents a division by zero.
    const int more = ensureRetreat && ensureAngle != 0 ? toInt((360 - maxAngle) / ensureAngle) : 0;
    for (int i = 1; i <= more; ++i) rest.push_back(turned(fan.empty() ? away.unit() : fan.back(), ensureAngle * float(i)));
    for (std::vector<Vec3>* directions : {&fan, &rest})
      while (!directions->empty()) {
        // The loop relies on drawFrom taking the direction out of the list, or it would never run
        // empty.
        const Vec3 direction = drawFrom(*directions, directions->size());
        const float length = relativeTarget ? lengthToCircle(away, direction) : realDistance;
        // The ray is longer than the walk by the body radius, so the body still fits in front of a
        // wall at the end.
        if (!wallAlong(origin, direction, length + *bodyRadius)) return origin + direction * length;
      }
    return std::nullopt;
  }

  // Returns how far to walk along a unit direction until the distance to the target is
  // realDistance, by solving a quadratic equation. With realDistance 5 and the unit 3 away,
  // outside is 9 - 25 = -16: straight away gives 5 - 3 = 2, and sideways gives 4. A unit already
  // on or outside the circle gets 0.
  float lengthToCircle(Vec3 fromTarget, Vec3 direction) const {
    const float outside = fromTarget.dot(fromTarget) - realDistance * realDistance, along = fromTarget.dot(direction);
    return outside >= 0 ? 0 : std::sqrt(along * along - outside) - along;
  }

  TaskStatus onUpdate() override {
    if (!canStart) return Failure;
    if (useWaitTime && startTime + waitTime < now()) return Success;
    // Getting far enough ends the task before the chosen point is reached. In relative mode
    // without a target this test can't succeed, and only the walk or the wait time ends the task.
    if (relativeTarget ? *target && distanceTo((*target)->position()) > realDistance : distanceTo(originalPosition) > realDistance)
      return Success;
    return walkTo(*targetPosition);
  }

  Vec3 originalPosition;
  float realDistance = 0;
  bool canStart = false;
};
DESCRIBE("Battle.AI.SeekRetreat", SeekRetreat, SeekPlace, targetPosition, origPosition, myCharacter, retreatCount, retreatDistance,
         maxAngle, relativeDistance, ensureAngle, waitTime, maxRaycasts, relativeTarget, updateOrigPos, ensureRetreat, useWaitTime,
         checkIsGround);

// Walks to a point behind the target, to one side.
class SeekPoint : public SeekPlace {
 public:
  float startChance = 0, maxDistance = 0, minDistance = 0, maxAngle = 180;
  bool useLimited = false;  // fails unless the unit gets limitedDistance nearer in each limitedTime
  float limitedDistance = 0.5f, limitedTime = 0.5f;
  bool useWaitTime = false;
  float waitTime = 1;

 private:
  void InitJson(const Json& entry) override { take(entry, startChance); }
  void Init() override {
    SeekPlace::Init();
    // startChance is a percentage, and 0 never starts. A failed roll or a missing target makes the
    // first update fail.
    result = Dice::between(0, 100) < startChance && *target;
    if (!result) return;
    const Pose his = (*target)->world();
    // Turns the target's forward direction to its back, then half of maxAngle to a random side.
    // With 90 that is 135 or 225 degrees from its front, and the default 180 gives a point
    // straight to its left or right.
    const Vec3 direction = turned(his.rotation * space::forward, 180 + (Dice::value() > 0.5f ? maxAngle : -maxAngle) / 2);
    // The point is fixed here and doesn't follow the target if it moves later.
    targetPoint = flankPoint(his.position + space::up * 2, direction, Dice::between(minDistance, maxDistance));
    preTargetDistance = distanceTo(targetPoint);
    preLimitedTime = now() + limitedTime;
  }

  Vec3 flankPoint(Vec3 from, Vec3 direction, float distance) const {
    // A wall 3 away with a body radius of 0.5 shortens the distance to 2.5. It can't go below
    // zero, which would put the point on the other side of the target.
    if (const RayHit wall = wallAlong(from, direction, distance)) distance = std::max(0.f, wall.distance - *bodyRadius);
    const Vec3 point = from + direction * distance;
    const RayHit ground = groundUnder(point, groundLayer);
    return ground ? ground.point : point;
  }

  TaskStatus onUpdate() override {
    if (!result || !*target) return Failure;
    if (useWaitTime && startTime + waitTime < now()) return Success;
    if (useLimited && now() > preLimitedTime) {
      preLimitedTime = now() + limitedTime;
      const float left = distanceTo(targetPoint);
      // The exchange stores the new distance for the next check and gives the old one for this
      // check. With the default limits, going from 6 to 5.4 passes, but from 6 to 5.5 fails, as
      // exactly limitedDistance isn't enough.
      if (std::exchange(preTargetDistance, left) - left <= limitedDistance) return Failure;
    }
    return walkTo(targetPoint);
  }

  Vec3 targetPoint;
  float preLimitedTime = 0, preTargetDistance = 0;
  bool result = false;
};
DESCRIBE("Battle.AI.SeekPoint", SeekPoint, SeekPlace, startChance, maxDistance, minDistance, maxAngle, useLimited, limitedDistance,
         limitedTime, useWaitTime, waitTime);

// --- turning

// Turns the unit to a direction without a wall nearby, if there is one.
class FreeRotate : public AiTask {
 public:
  SharedGameObject target;
  SharedCharacter myCharacter;
  LayerMask wallLayer;
  Shared<float> bodyRadius;
  float maxAngle = 210, rayDistance = 2;
  int maxRaycasts = 8;

 private:
  TaskStatus onUpdate() override {
    const Ref<CharacterController> body = *myCharacter ? (*myCharacter)->characterController() : nullptr;
    // The fan is centred on the way to the target, or on the current facing without one.
    std::vector<Vec3> untried = fanAround(space::flat(*target ? (*target)->position() - position() : facing()), maxAngle, maxRaycasts);
    if (!body || untried.empty()) return Failure;
    Vec3 direction;
    // Draws directions until one is clear. The last one is taken without a ray, so a unit
    // surrounded by walls still turns.
    do direction = drawFrom(untried, untried.size());
    while (!untried.empty() && physics::raycast(position() + space::up, direction, rayDistance + *bodyRadius, {wallLayer}));
    if (canDebug) trace("Dir:" + write(direction).dump());
    body->SetRotation(space::looking(direction));
    return Success;
  }
};
DESCRIBE("Battle.AI.FreeRotate", FreeRotate, AiTask, target, myCharacter, wallLayer, bodyRadius, maxAngle, rayDistance, maxRaycasts);

class FaceToTarget : public AiTask {
 public:
  SharedCharacter character;
  SharedGameObject targetObj;
  Shared<float> waitTime;
  bool continueRotate = false;
  float randomWaitMin = -1, randomWaitMax = -1;

 private:
  void Init() override {
    success = false;
    // The random range counts only if its minimum is positive and below its maximum. The defaults
    // of -1 therefore select waitTime.
    until = now() + (randomWaitMin > 0 && randomWaitMin < randomWaitMax ? Dice::between(randomWaitMin, randomWaitMax) : *waitTime);
  }
  TaskStatus onUpdate() override {
    const Ref<ControlsScript> controls = *character ? (*character)->controlsScript() : nullptr;
    if (controls && *targetObj) success = controls->RotateToTarget(*targetObj);
    // With continueRotate the unit keeps turning until the time is up, and the result of the
    // latest turn then decides. Otherwise the first update ends the task.
    return continueRotate && now() <= until ? Running : verdict(success);
  }
  float until = 0;
  bool success = false;
};
DESCRIBE("Battle.AI.FaceToTarget", FaceToTarget, AiTask, character, targetObj, waitTime, continueRotate, randomWaitMin, randomWaitMax);

}  // namespace
}  // namespace tasks
