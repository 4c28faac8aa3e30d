/*
 * Flies a projectile from its launch until it goes back to the pool. Initialize ends any earlier
 * flight, copies the projectile and its children, prepares volumes and body, and starts the
 * routine that looks for hits. After that, onFixed advances the clock, plays timed effects and
 * steers the body, while the routine reads the same clock and sets hitObstacles for the next step.
 * A non-null hit marks a flight in progress. The launcher has to fill guidance before it calls
 * Initialize, since the launch velocity may depend on it.
 */
#include "battle/hits/ProjectileMoveScript.h"

#include "battle/hits/HitStageObjectInfo.h"
#include "battle/hits/effects.h"
#include "battle/hits/placement.h"
#include "battle/hits/strike.h"
#include "battle/hits/triggers.h"
#include "battle/moves/FightHub.h"
#include "battle/objects/StageObject.h"
#include "battle/objects/space.h"
#include "battle/records/MoveInfo.h"
#include "engine/core/space.h"
#include "engine/physics/body.h"
#include "engine/physics/physics.h"
#include "engine/scene/loop.h"

// Only the two template fields are listed; guidance, lockTarget and scale belong to a single
// flight.
DESCRIBE("ProjectileMoveScript", ProjectileMoveScript, IOnTriggerTest, P2PData, projectileCenter);

void ProjectileMoveScript::onCreate() {
  if (!projectileCenter) projectileCenter = &object();
}

// An object that is disabled in mid-flight ends its flight here, so its routine stops and its hit
// records go.
void ProjectileMoveScript::onDisable() {
  ResetDataBeforePool();
  IOnTriggerTest::onDisable();
}

// --- launch and return to the pool

void ProjectileMoveScript::Initialize(const Ref<StageObject>& launcher, const Ref<MoveInfo>& of, const Projectile& entry) {
  // If no flight is running, this returns at once and keeps the lockTarget that the launcher has
  // just filled.
  ResetDataBeforePool();
  owner = launcher;
  move.hold(of);
  // The flight works on copies because it uses them up: effects are marked as casted, and children
  // lose launch times and counts. The entry and the template stay unchanged for the next launch.
  pData = make<Projectile>(entry);
  currentP2PData.clear();
  for (const Ref<Projectile>& child : P2PData)
    if (child) currentP2PData.push_back(make<Projectile>(*child));

  hit = pData->makeHit();
  hit->owner = owner;
  hit->currentMoveInfo = of;
  hit->hitGameObjectInfo = BattleUtility::bookOf(*of);

  // Clears only the HitConfirm part of this object. Confirmations from the last flight could
  // otherwise meet the conditions of children and effects in this one.
  static_cast<HitConfirm&>(*this) = {};
  currentTime = currentHitDuration = 0;
  delayHit = pData->delayHit;
  initFixedTime = loop.fixedTime;
  isMoveToTarget = isDestroy = hitObstacles = false;
  setUpTriggers();
  setUpBody();
  // Comes last because the routine needs the finished setup. It receives the present flight
  // number, which the next reset makes out of date.
  run(AsyncWaitForFixedUpdate(flights));
}

// Can be called repeatedly, for example by end() and then by onDisable: without a hit it does
// nothing.
void ProjectileMoveScript::ResetDataBeforePool() {
  if (!hit) return;
  // Stops the running routine, which ends when its own number differs from this one.
  ++flights;
  if (m_rigidbody) m_rigidbody->velocity = m_rigidbody->angularVelocity = {};
  // The records are looked up by the hit, so they have to go before the hit is dropped.
  hit->hitGameObjectInfo->RemoveHitInfo(*hit);
  hit->hitGameObjectInfo->RemoveHitTimesInfo(*hit);
  hit = nullptr;
  move.hold({});
  dropHurtBoxes();
  hurtTriggerDir.clear();
  hitColliderList.clear();
  lockTarget.clear();
}

// Connects the volumes that the template already contains, then adds those described by the
// projectile's own hurtBox.
void ProjectileMoveScript::setUpTriggers() {
  for (const Ref<HurtBoxTriggerController>& volume : object().allBelow<HurtBoxTriggerController>()) {
    if (!volume->autoSetLayer) volume->SetTriggerLayer(layers::index("Hit"));
    volume->owner = owner;
    volume->autoInitData = volume->autoDestory = false;
    // Sends the contacts of this volume to OnTriggerTestEnter and OnTriggerTestExit of this
    // object.
    volume->iOnTriggerTest = this;
    const Ref<HurtBox> box = volume->hurtBox();
    box->hurtBoxTriggerController = volume;
    if (!box->position) box->position = volume->m_centerTransform ? volume->m_centerTransform : Ref(&volume->object());
    volume->hurtBox(box);
  }
  show(BattleUtility::CreateHurtBoxTrigger(owner, this, &pData->hurtBox, &object()), true);
}

void ProjectileMoveScript::setUpBody() {
  m_rigidbody = object().getOrAdd<Body>();
  m_rigidbody->isKinematic = pData->isKinematic;
  m_rigidbody->useGravity = !pData->ignoreGravity;
  movement = launchVelocity();
  // An arc reaches its point by launch speed and gravity alone. The flag is therefore cleared, or
  // guide() would bend the path towards the point.
  if (pData->useParabola && std::exchange(guidance.p_moveToPosition, false)) movement = arcVelocity(movement);
  if (pData->rotateBySpeed && movement.dot(movement) > 0.0001f) turn(space::looking(movement));

  delayPhysic = pData->delayPhysics > 0;
  // During a physics delay the body starts at rest, and onFixed adds the launch velocity when the
  // delay is over.
  m_rigidbody->velocity = delayPhysic || pData->isKinematic ? Vec3() : movement;
  // Gives CheckHitObstacles a direction and a position from this flight, in case an obstacle is
  // touched before the first free step.
  beforeHitObstaclesVelocity = m_rigidbody->velocity;
  beforeHitObstaclesPosition = object().position();
}

// A World velocity is taken as it stands; one in another space turns with the object. A World
// entry of (0, 5, 0) thus adds 5 upwards, whichever way the projectile faces.
Vec3 ProjectileMoveScript::launchVelocity() const {
  const Quat facing = object().world().rotation;
  const auto inWorld = [&](Space space, Vec3 velocity) { return space == Space::World ? velocity : facing * velocity; };
  Vec3 sum = inWorld(pData->speedSpace, pData->speed);
  for (const auto& [space, velocity] : pData->speedAdd) sum += inWorld(space, velocity);
  return sum;
}

// gravityMultiples counts only with overrideGravity. A zero gravity field then means the normal
// gravity, so multiples of 2 turn -9.81 into -19.62.
Vec3 ProjectileMoveScript::ownGravity() const {
  if (!pData->overrideGravity) return physics::gravity;
  return (space::zero(pData->gravity) ? physics::gravity : pData->gravity) * pData->gravityMultiples;
}

// Returns the launch velocity of an arc that ends at the target point. The speed along the ground stays the same.
Vec3 ProjectileMoveScript::arcVelocity(Vec3 straight) const {
  const Vec3 pull = ownGravity(), way = guidance.moveToPosition - object().position();
  // Only the part of the way along gravity is accelerated, so it is separated from the level part,
  // which sets the flight time.
  const Vec3 drop = space::along(way, pull), level = way - drop;
  const float speed = space::across(straight, pull).length(), distance = level.length();
  // Without level speed or level distance there is no usable flight time to divide by.
  if (speed < 1e-4f || distance < 1e-4f) return straight;
  const float seconds = distance / speed;
  // With a target 20 away at the same height, a level speed of 10 and gravity of -10, the flight
  // takes 2 seconds. Gravity pulls it down by 20 in that time, so it starts with 10 upwards.
  return level.unit() * speed + (drop - pull * (0.5f * seconds * seconds)) / seconds;
}

// --- flight

void ProjectileMoveScript::onFixed() {
  if (!hit) return;
  const float seconds = loop.delta;
  // The step in which the projectile was launched does not count, so the clock stays at 0 and the
  // hit pass waits as well.
  if (loop.fixedTime != initFixedTime) currentTime += seconds;
  playTimedEffects();
  pData->blockableArea.position = object().position();
  if (delayPhysic && currentTime >= pData->delayPhysics) {
    delayPhysic = false;
    m_rigidbody->velocity += movement;
  }
  if (!delayPhysic) fly(seconds);

  // Both values keep the last step without an obstacle. If they were updated at the obstacle, the
  // velocity set to zero below would make CheckHitObstacles find nothing ahead, and the projectile
  // would come loose.
  if (!hitObstacles) {
    beforeHitObstaclesVelocity = m_rigidbody->velocity;
    beforeHitObstaclesPosition = object().position();
  } else if (!pData->overgoObstacles) {
    // The upward velocity cancels what the body's gravity adds in one step: 0.1962 for -9.81 and
    // 0.02 seconds.
    m_rigidbody->velocity = m_rigidbody->useGravity ? physics::gravity * -seconds : Vec3();  // it stays at the obstacle
  }
}

// Returns whether a timed effect plays now. Without an end time it has only one chance.
bool ProjectileMoveScript::fires(CastingTimes& timed) const {
  if (timed.casted || currentTime < timed.castingTime) return false;
  // With times 0.5 to 1 the condition is tested in each step of that span until it holds; after 1
  // the effect is given up.
  const bool once = timed.endTime < 0, over = !once && currentTime > timed.endTime;
  const bool now = !over && meets(timed.activeCondition);
  timed.casted = once || over || now;
  return now;
}

void ProjectileMoveScript::playTimedEffects() {
  for (ProjectileSoundEffect& sound : pData->soundEffects)
    if (fires(sound)) BattleUtility::playSounds(sound.soundEffect, &object());
  for (ProjectileShakeEffect& shake : pData->shakeEffects)
    if (fires(shake))
      FightHub::ShakeCam(projectileCenter->world() * shake.offset, shake.shakeDistance, shake.shakeType, shake.shakeDensity,
                         shake.shakeTime);
}

void ProjectileMoveScript::fly(float seconds) {
  const bool guided = guidance.p_moveToTarget || guidance.p_moveToPosition || guidance.p_followTarget || guidance.p_followRotation;
  Vec3& velocity = m_rigidbody->velocity;
  // At its point a projectile is no longer guided and flies on. The other branch adds only the
  // difference to normal gravity: for -20 instead of -9.81 it adds -10.19 a second.
  if (guided && !isMoveToTarget) guide(seconds);
  else if (!pData->ignoreGravity && !hitObstacles) velocity += (ownGravity() - physics::gravity) * seconds;  // the body adds gravity

  // At an obstacle it keeps its facing, instead of turning to whatever velocity the impact left.
  const bool stuck = hitObstacles && !pData->overgoObstacles;
  if (pData->rotateBySpeed && !stuck && velocity.dot(velocity) > 0.0001f) turn(space::looking(velocity));
}

void ProjectileMoveScript::guide(float seconds) {
  // A fixed point takes precedence over a target. If the target is gone or inactive, nothing
  // steers and the projectile keeps its course.
  const bool tracking = !guidance.p_moveToPosition && guidance.moveToTarget && guidance.moveToTarget->object().active();
  if (tracking) {
    const Pose part = BattleUtility::GetBodyPartPositionAndRotation(guidance.moveToTarget, pData->moveToBodyPart);
    guidance.moveToPosition = part.position;
    guidance.moveToRotation = part.rotation;
  }
  if (guidance.p_followTarget) {
    if (tracking) m_rigidbody->moveTo(guidance.moveToPosition);
  } else {
    const Vec3 way = guidance.moveToPosition - object().position();
    // Way is compared squared, so 0.01 means within 0.1 of the point. A moving target never counts
    // as reached.
    isMoveToTarget = guidance.p_moveToPosition && way.dot(way) < 0.01f;
    if (tracking || (guidance.p_moveToPosition && !isMoveToTarget)) steer(way, seconds);
  }
  if (pData->followRotation && tracking) turn(guidance.moveToRotation);
}

void ProjectileMoveScript::steer(Vec3 towards, float seconds) {
  Vec3& velocity = m_rigidbody->velocity;
  // A body at rest has no direction to turn, so it first starts forward at launch speed; steering
  // follows in a later step.
  if (space::zero(velocity)) {
    velocity = object().world().rotation * space::forward * movement.length();
    return;
  }
  // At 360 degrees a second and steps of 0.02 seconds, one step turns by at most 7.2 degrees. For
  // a target at 90 degrees, slerp then goes 0.08 of the way.
  const float angle = space::zero(towards) ? 0 : space::angle(velocity, towards), most = pData->angleSpeed * seconds;
  const Quat whole = space::fromTo(velocity, towards);
  Vec3 angles = space::looking((angle <= most ? whole : slerp({}, whole, most / angle)) * velocity).euler();
  if (pData->isFreezeRotationX) angles.x = 0;
  if (pData->isFreezeRotationY) angles.y = 0;
  // keepSpeed restores the launch speed in each steered step, undoing losses from impacts or drag;
  // otherwise the present speed is kept.
  velocity = Quat::euler(angles) * space::forward * (pData->keepSpeed ? movement : velocity).length();
}

// Takes a world rotation. The parent's rotation is removed first, because the object stores its
// own relative to the parent.
void ProjectileMoveScript::turn(Quat to) {
  const Ref<SceneObject> parent = object().parent();
  object().local.rotation = parent ? parent->world().rotation.inverse() * to : to;
}
