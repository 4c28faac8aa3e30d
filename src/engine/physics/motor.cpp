/*
 * Moves a character by one time step: a MotorLogic decides rotation and velocity, and the capsule
 * is swept through the colliders nearby. Motor::move copies the object's pose to `at` and `turn`,
 * Move works on these, and the result goes back to the object, the body and the physics world.
 * Overlaps are resolved before the ground is searched, and the slide comes last because it depends
 * on both. The ground and landing state of one move decides how far down the next one searches.
 */
#include "engine/physics/motor.h"

#include <algorithm>

#include "engine/core/space.h"
#include "engine/physics/body.h"
#include "engine/physics/gap.h"
#include "engine/physics/world.h"

DESCRIBE("Motor", Motor, void, radius, height, maxStepHeight, maxSlopeAngle, simulatedMass, groundLayers);

// One move, with the surrounding colliders measured in advance.
class Motor::Move {
 public:
  Move(Motor& motor, MotorLogic& logic) : motor(motor), logic(logic), own(*motor.capsule()), scale(motor.object().world().scale) {}

  void run(float seconds) {
    logic.beforeMove(seconds);
    lookAround(usualReach);
    pushOut();
    findGround();
    logic.updateRotation(motor.turn, seconds);
    logic.updateVelocity(motor.velocity, seconds);
    const Vec3 way = motor.velocity * seconds;
    // The first list was made before the velocity was known. At a speed of 20 and 0.02 seconds the
    // way is 0.4, beyond the usual 0.25, so the neighbours are gathered again.
    if (way.length() > usualReach) lookAround(way.length());
    slide(way);
    // Cleared only after the slide, so leaveGround() called in updateVelocity counts for this
    // slide, and called in afterMove for the next move.
    motor.leaving = false;
    logic.afterMove(seconds);
  }

 private:
  static constexpr float usualReach = 0.25f, sunk = 1e-3f, onTheGround = 0.01f;

  struct Neighbour {
    Collider* collider;
    Volume volume;
    Bounds bounds;
    bool ground;
  };

  Volume volume() const { return own.volumeAt({motor.at, motor.turn, scale}); }
  bool gentle(Vec3 normal) const { return space::angle(normal, space::up) <= motor.maxSlopeAngle; }
  bool isGround(const Collider& collider) const { return motor.groundLayers.has(collider.layer()); }

  void lookAround(float reach) {
    around.clear();
    Bounds near = sweptBounds(volume(), {}, reach);
    // findGround() searches a step's height downwards and stepUp() the same upwards, so the list
    // must reach that far.
    near.min.y -= motor.maxStepHeight;
    near.max.y += motor.maxStepHeight;
    const LayerMask touched = layers::touchedBy(own.layer()) | motor.groundLayers;
    PhysicsWorld::one().eachSolidNear(near, [&](const PhysicsWorld::Solid& solid, const Bounds& bounds) {
      Collider& other = *solid.collider;
      if (&other == &own || other.isTrigger || !touched.has(other.layer()) || !Ref<Collider>(&other)) return;
      const bool ground = isGround(other);
      // Ground blocks even where the layer table says otherwise or the own capsule is disabled;
      // only an ignored pair lets it through.
      const bool blocks = ground ? !physics::ignored(own, other) : own.running() && PhysicsWorld::stops(own, other);
      if (blocks && logic.isBlockedBy(other)) around.push_back({&other, solid.volume, bounds, ground});
    });
  }

  // Pushes the character out of overlaps: first out of other characters, and only sideways. Walls and the ground come last, so they win.
  void pushOut() {
    Bounds filled = volume().bounds();
    for (const bool characters : {true, false})
      for (const Neighbour& other : around) {
        if ((other.collider->layer() == own.layer()) != characters || !other.bounds.meets(filled)) continue;
        const Gap gap = gapBetween(volume(), other.volume);
        if (gap.distance > -sunk) continue;
        // The distance is negative here, so subtracting moves along the direction: -0.1 shifts the
        // capsule by 0.1 away from the other.
        motor.at -= (characters ? sidewaysFrom(other, gap) : gap.normal) * gap.distance;
        filled = volume().bounds();
      }
  }

  // Characters are parted along the flat line between their centers. If one is exactly above the
  // other, the ids decide, so that the two choose opposite sides: 7 goes right of 3, and 3 goes
  // left of 7.
  Vec3 sidewaysFrom(const Neighbour& other, const Gap& gap) const {
    const bool atSideOfBox = other.volume.radius == 0 && std::abs(gap.normal.y) < 0.5f;
    const Vec3 away = space::flat(atSideOfBox ? gap.normal : volume().center - other.volume.center).unit();
    if (!space::zero(away)) return away;
    return own.id() > other.collider->id() ? space::right : -space::right;
  }

  RayHit firstHit(const Volume& moving, Vec3 direction, float distance, bool groundOnly) const {
    const Bounds swept = sweptBounds(moving, direction * distance, sunk);
    RayHit hit;
    for (const Neighbour& other : around) {
      if ((groundOnly && !other.ground) || !other.bounds.meets(swept)) continue;
      const std::optional<Gap> met = meeting(moving, direction, distance, other.volume);
      if (met && (!hit || met->distance < hit.distance)) hit = {other.collider, met->point, met->normal, met->distance};
    }
    return hit;
  }

  // Returns the surface just behind the edge that was hit, if it is no higher than a step.
  RayHit topBehind(const RayHit& edge) const {
    // Starts 0.02 behind the edge and just above the highest step. With the feet at 2 and steps of
    // 0.3, the point falls from 2.31 down to 2. If it starts inside the collider, the obstacle is
    // too high.
    Vec3 above = edge.point - space::flat(edge.normal).unit() * 0.02f;
    above.y = motor.at.y + motor.maxStepHeight + onTheGround;
    const Volume point = Volume::sphere(above, 0);
    if (physics::touching(point, edge.collider->volume())) return {};
    const RayHit top = firstHit(point, space::down, motor.maxStepHeight + onTheGround, true);
    return top && gentle(top.normal) ? top : RayHit();
  }

  void findGround() {
    const bool stood = std::exchange(motor.ground_, {}).stable, landed = std::exchange(motor.landed_, false);
    if (motor.leaving) return;
    // Someone who stood or landed is pulled down over steps and slopes, by up to 0.31 with the
    // default step height. Someone falling must come within 0.01, or the fall would be cut short.
    const RayHit hit = firstHit(volume(), space::down, stood || landed ? motor.maxStepHeight + onTheGround : onTheGround, true);
    if (!hit) return;
    // The round end of a capsule on an edge yields a tilted normal. The surface behind the edge
    // then decides whether the ground is stable.
    const bool edge = stood && hit.normal.y < 0.999f;
    const RayHit top = edge ? topBehind(hit) : RayHit();
    const Vec3 normal = top ? top.normal : hit.normal;
    motor.ground_ = {gentle(normal), normal, hit.collider};
    if (!motor.ground_.stable) return;
    // Tiny distances are left alone, so that a standing character keeps exactly the same position
    // and move() can return early.
    if (hit.distance > 1e-5f) motor.at.y -= hit.distance;
    if (!stood) motor.velocity = space::flat(motor.velocity);  // the fall ends here
    logic.onGroundHit(hit);
  }

  bool stepUp(const RayHit& hit) {
    const RayHit top = topBehind(hit);
    const float rise = top ? top.point.y - motor.at.y : 0;
    // The whole rise must be free overhead, or the capsule would be lifted into a ceiling.
    if (rise < sunk || firstHit(volume(), space::up, rise, false)) return false;
    motor.at.y += rise;
    return true;
  }

  void slide(Vec3 way) {
    const bool walking = motor.ground_.stable && !motor.leaving;
    // A step up uses one of the three sweeps too. Whatever is left of the way after the third is
    // dropped.
    for (int sweep = 0; sweep < 3 && !space::zero(way); ++sweep) {
      const Vec3 direction = way / way.length();
      const RayHit hit = firstHit(volume(), direction, way.length(), false);
      if (!hit) return void(motor.at += way);
      motor.at += direction * hit.distance;
      way -= direction * hit.distance;

      const bool ground = isGround(*hit.collider), stable = ground && gentle(hit.normal);
      if (walking && ground && !stable && stepUp(hit)) continue;
      // While walking, ground that is too steep counts as a wall, so that the character doesn't climb it.
      const Vec3 obstruction = walking && !stable ? space::flat(hit.normal).unit() : hit.normal;
      motor.landed_ |= stable;
      logic.onMovementHit(hit, obstruction, stable);
      tellBody(hit);
      // The rest of this way and the velocity for later moves both need the projection. A way that
      // still led into the obstacle would meet it again at distance 0.
      logic.project(way, obstruction, stable);
      logic.project(motor.velocity, obstruction, stable);
    }
  }

  void tellBody(const RayHit& hit) {
    const Ref<Body> body = hit.collider->body();
    if (!body || std::ranges::find(pushed, body) != pushed.end()) return;
    pushed.push_back(body);
    logic.onBodyHit(body, hit, motor.velocity);
  }

  Motor& motor;
  MotorLogic& logic;
  const CapsuleCollider& own;
  const Vec3 scale;
  std::vector<Neighbour> around;
  std::vector<Ref<Body>> pushed;
};

void Motor::onCreate() {
  capsule();
  body();
}

Ref<CapsuleCollider> Motor::capsule() {
  if (!capsule_) capsule_ = object().get<CapsuleCollider>();
  if (!capsule_) {
    capsule_ = object().add<CapsuleCollider>();
    capsule_->radius = radius;
    // A capsule can't be lower than its two round ends. Half the height as center puts its lower
    // end at the object's origin.
    capsule_->height = std::max(height, 2 * radius);
    capsule_->center = {0, capsule_->height / 2, 0};
  }
  return capsule_;
}

Ref<Body> Motor::body() {
  if (!body_) {
    body_ = object().getOrAdd<Body>();
    body_->isKinematic = true;
  }
  return body_;
}

// The old ground no longer applies, so the next move looks only 0.01 down instead of a whole step.
void Motor::setPosition(Vec3 to) {
  object().setPosition(at = to);
  PhysicsWorld::one().moved(*capsule());
  ground_ = {};
  landed_ = false;
}

void Motor::setRotation(Quat to) {
  const Ref<SceneObject> parent = object().parent();
  object().local.rotation = parent ? parent->world().rotation.inverse() * to : to;
  turn = to;
}

RayHit Motor::sweepGround(Vec3 from, Vec3 direction, float distance) {
  return physics::sweep(capsule()->volumeAt({from, rotation(), object().world().scale}), direction, distance, {groundLayers, false});
}

void Motor::move(MotorLogic& logic, float seconds) {
  const Pose start = object().world();
  at = start.position;
  turn = start.rotation;
  // From here position() and rotation() return the unfinished result, so the logic's callbacks see
  // where the character is within the move.
  moving = true;
  guarded("motor", [&] { Move(*this, logic).run(seconds); });
  moving = false;
  if (turn != start.rotation) setRotation(turn);
  if (at == start.position) return;
  body()->moveTo(at);
  // Solid colliders are measured once a step, so without this, characters that move later in the
  // step would meet the capsule at its old place.
  PhysicsWorld::one().moved(*capsule());
}
