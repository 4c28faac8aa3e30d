/*
 * Moves a character and settles whom it collides with, passes through or pushes. Callers leave
 * wishes (a move, a velocity, a rotation, forces), and DoUpdate hands control to the Motor, which
 * calls back beforeMove, the updates of rotation and velocity, the hit handlers and afterMove.
 * Most wishes are used up by one update. Ignored pairs of colliders are counted in a map shared by
 * all controllers, because both characters of a pair can ask for it. State from afterMove, such as
 * the time and depth of a fall, steers the next beforeMove.
 */
#include "battle/movement/CharacterController.h"

#include <algorithm>
#include <map>

#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/sides.h"
#include "battle/records/MoveInfo.h"
#include "battle/units/Character.h"
#include "battle/units/kinds.h"
#include "engine/core/space.h"
#include "engine/physics/body.h"
#include "framework/TimeManager.h"

DESCRIBE("CharacterController", CharacterController, void, m_isFixed, autoDoFixedUpdate, IsGravityEnabled, Gravity, gravityWeight, Mass,
         ignoreFriction, airResistance_S, airResistance_C, airResistance_P, friction_C, m_characterRadius, GroundingDistance,
         GroundingStartOffset, ignoreOtherController, AllowPushback, AllowOtherPushBack, PushBackWeights, ignoredColliders,
         originalIgnoredColliders);

Motor& CharacterController::motor() const {
  // The motor is fetched or added at first use, so calling this can change the object. Code that
  // only cleans up tests `motor_` instead.
  if (!motor_) motor_ = object().getOrAdd<Motor>();
  return *motor_;
}

static float girthOf(const SceneObject& object) {
  const Vec3 scale = object.world().scale;
  return std::max(scale.x, scale.z);
}

float CharacterController::CharacterRadius() const {
  // A negative setting means the capsule's radius as it is. Otherwise the setting grows with the
  // wider horizontal scale: 0.5 at a scale of (2, 1, 3) gives 1.5.
  return m_characterRadius < 0 ? motor().capsule()->radius : m_characterRadius * girthOf(object());
}

// An impulse needs no duration: ProcessForces removes it once it has acted.
void CharacterController::AddImpulse(Vec3 force) { AppliedForces.push_back({Force::Impulse, force, TimeManager::fixedTimeUnPause(), 0}); }

void CharacterController::AddForce(Vec3 force, float duration) {
  AppliedForces.push_back({Force::Continuous, force, TimeManager::fixedTimeUnPause(), duration});
}

void CharacterController::SetPositionAndRotation(Vec3 position, Quat rotation) {
  SetPosition(position);
  SetRotation(rotation);
}

void CharacterController::ResetData() {
  RemoveAllForce();
  motor().velocity = mTargetMove = {};
  mTargetVelocity = lastMoveVelocity = std::nullopt;
}

void CharacterController::onDisable() {
  ClearIgnoreCollisions();
  ignoreColliderLayer = 0;
}

void CharacterController::onFixed() {
  // With `autoDoFixedUpdate` off, the character moves only when someone else calls DoUpdate.
  if (autoDoFixedUpdate) DoUpdate(loop.fixedStep, true);
}

void CharacterController::DoUpdate(float seconds, bool isFixedUpdate) {
  if (m_isFixed) return;
  if (enabled() && seconds > 0) {
    motor().body()->interpolate = isFixedUpdate;
    motor().move(*this, seconds);
    OnCharacterControllerMoveEnd(this, seconds);
  }
  // The values for passing on a push hold for one frame. Without a hit in this frame they are
  // cleared, so an old crowd doesn't strengthen a new push.
  if (PVFRHitsFrame != loop.frame) temp_SimulatedMass = temp_massRatio = 0;
}

RayHit CharacterController::TestGrounding(Vec3 position, Vec3 up) const {
  // The sweep starts half a capsule higher, so that it doesn't begin inside the ground, and the
  // lift is taken off again: with a height of 2, a hit at 1.4 means 0.4 below the feet. A hit
  // nearer than the lift counts as 0.
  const float lift = motor().capsule()->height / 2;
  RayHit hit = motor().sweepGround(position + up * lift, -up, GroundingDistance * 3 + 0.001f);
  hit.distance = std::max(0.f, hit.distance - lift);
  return hit;
}

// --- ignored collisions

// Counts, for each pair of collider ids, how many of the two characters want to pass through the other.
static std::map<std::pair<int, int>, int> IgnoredCollidersRef;

bool CharacterController::IsIgnoringCollision(const Ref<Collider>& collider) const {
  return collider && std::ranges::find(IgnoredColliders, collider->id(), &Ignored::id) != IgnoredColliders.end();
}

void CharacterController::IgnoreCollision(const Ref<Collider>& collider, bool ignore) {
  // Asking twice for the same state does nothing, so each character adds at most 1 to the count of
  // a pair.
  if (!collider || IsIgnoringCollision(collider) == ignore) return;
  if (ignore) {
    // The id is kept because release() needs it to find the pair, without having to ask the motor
    // again.
    capsuleId = motor().capsule()->id();
    // The smaller id comes first, so 7 ignoring 3 and 3 ignoring 7 count for the same pair.
    ++IgnoredCollidersRef[std::minmax({capsuleId, collider->id()})];
    physics::ignore(*motor().capsule(), *collider);
    IgnoredColliders.push_back({collider->id(), collider});
  } else {
    release({collider->id(), collider});
    std::erase_if(IgnoredColliders, [&](const Ignored& one) { return one.id == collider->id(); });
  }
}

void CharacterController::release(const Ignored& ignored) {
  const std::pair<int, int> pair = std::minmax({capsuleId, ignored.id});
  // If both characters ignore each other, the count is 2. The first release leaves 1 and the pair
  // stays ignored; only the second turns collisions on again.
  if (--IgnoredCollidersRef[pair] > 0) return;
  IgnoredCollidersRef.erase(pair);
  if (ignored.collider && motor_) physics::ignore(*motor_->capsule(), *ignored.collider, false);
}

void CharacterController::IgnoreColliderLayer(int, bool value) {
  // Requests are counted, so two that overlap need two releases. The floor of 0 keeps a surplus
  // release from cancelling the next request.
  ignoreColliderLayer = std::max(0, ignoreColliderLayer + (value ? 1 : -1));
}

void CharacterController::ClearIgnoreCollisions() {
  // The list is emptied first and then released. Colliders from the original list are ignored
  // again right away while the object runs, and clearing the flag lets the next
  // DoIgnoredColliders() restore the full list.
  for (const Ignored& ignored : std::exchange(IgnoredColliders, {})) release(ignored);
  if (running()) AddOriginalIgnoredColliders();
  isDoIgnoredColliders = false;
}

void CharacterController::DoIgnoredColliders() {
  if (std::exchange(isDoIgnoredColliders, true)) return;
  for (const Ref<Collider>& collider : ignoredColliders) IgnoreCollision(collider, true);
  AddOriginalIgnoredColliders();
}

void CharacterController::AddOriginalIgnoredColliders() {
  for (const Ref<Collider>& collider : originalIgnoredColliders) IgnoreCollision(collider, true);
}

void CharacterController::ignoreNeighbours() {
  const Volume around = Volume::sphere(object().position(), CharacterRadius() * 5 * girthOf(object()));
  // Only colliders on the character's own layer are taken, so walls and ground on other layers
  // still block.
  for (const Ref<Collider>& other : physics::overlap(around, {1 << object().layer, false}))
    if (&other->object() != &object()) IgnoreCollision(other, true);
}

bool CharacterController::isBlockedBy(const Collider& collider) const {
  // While the counter is above 0, only ground layers can block. This comes first and overrides all
  // rules below.
  if (ignoreColliderLayer > 0 && !motor().groundLayers.has(collider.layer())) return false;
  // The shared count is asked, not the own list, so it is enough that the other side wants to
  // pass.
  if (IgnoredCollidersRef.contains(std::minmax({motor().capsule()->id(), collider.id()}))) return false;
  static const int pictureEdge = layers::index("PictureEdge");
  // The edge of the picture holds back only characters of the player's side; others can walk in
  // from beyond it.
  if (collider.layer() == pictureEdge) {
    const Ref<Character> walker = object().get<Character>();
    return walker && isOwnSide(*walker);
  }
  return collider.layer() != object().layer || !isLetPastBy(collider.object());
}

static bool standsAndShoots(const Character& unit) {
  // Only horizontal speed counts as walking, so a shooter that bobs or falls on the spot still
  // stands.
  if (space::flat(unit.characterController()->Velocity()).length() >= 0.05f) return false;
  const Ref<MoveInfo> attack = unit.GetMove("Attack1");
  return attack && !attack->projectiles.empty();
}

static bool isSteered(const Character& unit) {
  return InGameManager_Base::IsValid() && InGameManager_Base::I()->player.get() == &unit && !unit.isFixed();
}

// Returns whether two units can pass each other without pushing. Flying and walking units always can. Units of the same side
// can also pass their wagon, units that stand and shoot, and the hero that the player steers.
bool CharacterController::isLetPastBy(const SceneObject& unit) const {
  const Ref<Character> self = object().get<Character>(), other = unit.get<Character>();
  // If either object isn't a full character, there is no reason to let it pass, and it blocks.
  if (!self || !other || !self->characterController() || !other->characterController()) return false;
  if (self->IsTag(StageObjectTag::Fly) != other->IsTag(StageObjectTag::Fly)) return true;
  const auto gives = [](const Character& unit) { return unit.isSiege() || isSteered(unit) || standsAndShoots(unit); };
  return self->mainObjTag == other->mainObjTag && (gives(*self) || gives(*other));
}

// --- one update, called by the motor

bool CharacterController::rises(Vec3 velocity) const { return velocity.dot(Gravity.unit()) < -1e-3f; }

void CharacterController::beforeMove(float seconds) {
  deltaTime = seconds;
  PrevIsGrounded = IsGrounded;
  const bool hanging = space::along(Velocity(), Gravity).length() <= 0.1f;  // in the air and not falling: it must be on top of another unit
  if (IsGrounded) ignoreOtherControllerFall = false;
  else if (FallDuration > 0.05f && lastMaxtGroundDistance > MaxStepHeight() && hanging) ignoreOtherControllerFall = true;

  ignoreOtherController |= ignoreOtherControllerFall;
  // Neighbours are gathered anew in each update, since others may have come near. In the first
  // update after this ends, all are released; DoIgnoredColliders() must follow, as it puts the
  // fixed list back in the same update.
  if (ignoreOtherController) ignoreNeighbours();
  else if (lastIgnoreOtherController) ClearIgnoreCollisions();
  lastIgnoreOtherController = ignoreOtherController;
  DoIgnoredColliders();

  // A jump has to be announced before the velocity is worked out. On stable ground, updateVelocity
  // would bend the upward velocity along the surface.
  if (rises(Velocity()) || rises(mTargetMove) || rises(mTargetVelocity.value_or(Vec3()))) motor().leaveGround();
}

void CharacterController::updateRotation(Quat& rotation, float seconds) {
  // The turning speed stays until it is changed, while `mTargetRotate` is a single turn that is
  // used up here.
  if (mTargetRotationVelocity != Vec3()) rotation = rotation * Quat::euler(mTargetRotationVelocity * seconds);
  rotation = rotation * std::exchange(mTargetRotate, {});
}

void CharacterController::updateVelocity(Vec3& velocity, float seconds) {
  // The steps build on each other: a requested velocity replaces the old one, the last move is
  // taken out, ground or gravity acts, forces are added, and friction slows the result. Gravity is
  // skipped on stable ground.
  velocity = std::exchange(mTargetVelocity, std::nullopt).value_or(velocity);
  if (const std::optional<Vec3> last = std::exchange(lastMoveVelocity, std::nullopt)) velocity = withoutLastMove(velocity, *last);

  if (motor().ground().stable) velocity = tangent(velocity, motor().ground().normal);
  else if (IsGravityEnabled) velocity += Gravity * gravityWeight * seconds;
  velocity += forceVelocity = ProcessForces();
  if (!ignoreFriction) velocity = slowed(velocity, seconds);

  // The movement from Move() sets the velocity for this update alone, but a fall or a jump continues.
  if (const Vec3 move = std::exchange(mTargetMove, {}); move.length() > 0) {
    // A distance becomes a speed: 0.1 in a step of 0.02 is 5. It is remembered so that the next
    // update can take it out again; otherwise the character would glide on after a single Move().
    lastMoveVelocity = move / seconds;
    velocity = space::along(velocity, Gravity) + *lastMoveVelocity;
  }
}

Vec3 CharacterController::tangent(Vec3 movement, Vec3 surface) const {
  // The direction follows the surface but keeps its heading as seen from above, and the length
  // stays the same. A plain projection would make characters slower on slopes.
  return surface.cross(movement.cross(CharacterUp())).unit() * movement.length();
}

Vec3 CharacterController::withoutLastMove(Vec3 velocity, Vec3 move) const {
  Vec3 level = space::across(velocity, Gravity), upright = velocity - level;
  const Vec3 moveLevel = space::across(move, Gravity), moveUpright = move - moveLevel;
  level = moveLevel.length() > level.length() ? Vec3() : level - moveLevel.unit() * level.length();
  // A fall ends on stable ground. In the air, only the move's own share is removed, and never more
  // than there is: falling at 6 with a move of 2 downwards leaves 4.
  if (motor().ground().stable && upright.dot(Gravity) > 0) upright = {};
  else if (upright.dot(moveUpright) > 0) upright = upright.unit() * std::max(0.f, upright.length() - moveUpright.length());
  return level + upright;
}

Vec3 CharacterController::ProcessForces() {
  const float now = TimeManager::fixedTimeUnPause();
  Vec3 sum;
  // The loop runs backwards, because erasing an entry shifts those behind it.
  for (size_t i = AppliedForces.size(); i--;) {
    Force& force = AppliedForces[i];
    if (force.StartTime == 0) force.StartTime = now;
    // A duration of 0 sets no end, so a continuous force of that kind acts until it is removed. A
    // force with a later start is kept but doesn't act yet.
    const bool spent = force.Value == Vec3() || (force.Duration > 0 && force.StartTime + force.Duration < now);
    const bool acts = !spent && force.StartTime <= now;
    // The force goes straight into the velocity and isn't scaled by the length of the step: 10 on
    // a weight of 2 adds 5 in each update in which it acts.
    if (acts) sum += force.Value / (Mass * weightOfMass);
    if (spent || (acts && force.Type == Force::Impulse)) AppliedForces.erase(AppliedForces.begin() + long(i));
  }
  return sum;
}

Vec3 CharacterController::slowed(Vec3 velocity, float seconds) const {
  const Motor::Ground& ground = motor().ground();
  const bool rubs = ground.stable && IsGravityEnabled;
  // On the ground only the horizontal part is slowed, in the air all of it. The test for a speed
  // of 0 below guards the division at the end.
  const Vec3 braked = rubs ? space::flat(velocity) : velocity;
  const float weight = Mass * weightOfMass, speed = braked.length();
  if (speed == 0) return velocity;
  float resistance = 0.5f * airResistance_C * airResistance_P * airResistance_S * speed * speed;
  if (rubs) {
    const Ref<PhysicsMaterial> material = ground.collider ? ground.collider->material : nullptr;
    resistance += Gravity.length() * (material ? material->frictionWith(friction_C) : friction_C) * weight;
  }
  // The limit of 1 lets resistance stop the character but never push it back. With a speed of 4, a
  // weight of 2, a resistance of 10 and a step of 0.02, the factor is 0.025, so the speed drops by
  // 0.1.
  return velocity - braked * std::min(1.f, resistance / weight * seconds / speed);
}

void CharacterController::project(Vec3& movement, Vec3 obstruction, bool stable) const {
  const bool walking = motor().ground().stable && !motor().mustLeaveGround();
  if (stable) {
    // In the air the vertical part is dropped before the movement is laid along the ground, so a
    // hard fall doesn't turn into a fast slide.
    movement = tangent(walking ? movement : space::across(movement, CharacterUp()), obstruction);
    return;
  }
  movement = space::across(movement, obstruction);
  const Vec3 ground = motor().ground().normal, tilted = space::across(ground, obstruction).unit();
  // Against a leaning wall, the movement is kept to the line where wall and ground meet, so that
  // walking into it doesn't lift the character. An upright wall on level ground needs no second
  // step, as `tilted` then equals the ground's normal.
  if (walking && !space::same(tilted, ground)) movement = space::across(movement, tilted);
}

void CharacterController::onMovementHit(const RayHit&, Vec3 obstruction, bool stable) {
  // The remembered move is bent like the real one, so that the next update takes out the direction
  // in which the character really went.
  if (lastMoveVelocity && stable) lastMoveVelocity = tangent(*lastMoveVelocity, obstruction);
}

void CharacterController::afterMove(float seconds) {
  IsGrounded = motor().ground().stable || motor().landed();
  // The old value is saved before it changes; beforeMove compares this one with the step height.
  lastMaxtGroundDistance = maxtGroundDistance;
  if (IsGrounded) {
    FallDuration = maxtGroundDistance = 0;
    return;
  }
  FallDuration += seconds;
  const RayHit below = TestGrounding(Position(), CharacterUp());
  // The greatest depth of the fall is kept. If the sweep finds nothing, 3.5 times the distance
  // stands for ground out of reach, beyond the factor of 3 in TestGrounding.
  maxtGroundDistance = below ? std::max(maxtGroundDistance, below.distance) : GroundingDistance * 3.5f;
}

// --- pushing others aside

Vec3 CharacterController::GetTotalVelocityFromCharacterController(const CharacterController& other, Vec3 point, float seconds) {
  if (seconds <= 0) return {};
  const Body& body = *other.motor().body();
  if (body.angularVelocity == Vec3()) return other.Velocity();
  // A turning body also carries the point that was hit. The factor turns radians into degrees: at
  // 1 radian per second and a distance of 2 from the axis, this adds a speed of about 2.
  const Vec3 turned = body.position() + Quat::euler(body.angularVelocity * 57.29578f * seconds) * (point - body.position());
  return other.Velocity() + (turned - point) / seconds;
}

bool CharacterController::mayPush(const CharacterController& other) const {
  constexpr int heaviest = 9998;
  // Characters push only those of equal or lower weight: with 5, weights from 0 to 5 give way and
  // 6 doesn't. A negative weight can't be pushed, and one above `heaviest` doesn't push.
  return AllowPushback && other.AllowOtherPushBack && other.object().layer == object().layer && other.PushBackWeights >= 0 &&
         other.PushBackWeights <= PushBackWeights && PushBackWeights <= heaviest;
}

// Returns how strongly this character pushes the other. Within a frame, a crowd passes on the mass of those that push from behind.
float CharacterController::pushRatio(CharacterController& other) {
  PVFRHitsFrame = other.PVFRHitsFrame = loop.frame;
  // Both take over the greatest simulated mass of the contact, so it travels on when the pushed
  // one hits the next in the same frame.
  other.temp_SimulatedMass = temp_SimulatedMass = std::max({motor().simulatedMass, temp_SimulatedMass, other.temp_SimulatedMass});
  float ratio = temp_SimulatedMass / other.Mass;
  if (temp_massRatio >= ratio) {
    // With simulated masses of 2 and a Mass of 4, the first push has a ratio of 0.5, which the
    // pushed one remembers. When that one pushes a third of the same kind, 0.5 * 1.5 + 0.5 is
    // capped at 1, so the row doesn't stall.
    if (ratio < 1) ratio = std::min(1.f, ratio * 1.5f + temp_massRatio);
    other.temp_massRatio = temp_massRatio = ratio;
  } else {
    other.temp_massRatio = std::max(other.temp_massRatio, ratio);
  }
  return ratio;
}

void CharacterController::onBodyHit(const Ref<Body>& body, const RayHit& hit, Vec3 velocity) {
  // Only kinematic bodies with a controller are pushed this way.
  const Ref<CharacterController> other = body->isKinematic ? body->object().get<CharacterController>() : nullptr;
  if (!other || !mayPush(*other)) return;
  // What the other already does is subtracted, so one that moves away just as fast isn't pushed. A
  // difference of 3 with a step of 0.02 and a ratio of 0.5 moves it by 0.03, through its own
  // Move().
  const Vec3 closing = space::along(velocity, hit.normal) - GetTotalVelocityFromCharacterController(*other, hit.point, deltaTime);
  other->Move(closing * (deltaTime * pushRatio(*other)));
}
