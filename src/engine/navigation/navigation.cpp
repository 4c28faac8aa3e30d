#include "engine/navigation/navigation.h"

#include "engine/core/space.h"
#include "engine/navigation/mesh.h"
#include "engine/physics/world.h"
#include "engine/scene/loop.h"

DESCRIBE("NavObstacle", NavObstacle, void, center, size);
DESCRIBE("NavAgent", NavAgent, void, speed, angularSpeed, stoppingDistance, radius, height, updatePosition, updateRotation, isStopped);

static bool operator==(const Volume& a, const Volume& b) {
  return space::distance(a.center, b.center) < 0.05f && space::same(a.half, b.half) && a.rotation == b.rotation;
}

namespace {
// The mesh of the current scene, and what it was built from.
struct Land {
  std::vector<NavObstacle*> obstacles;
  std::vector<NavAgent*> agents;
  std::vector<Volume> grounds, walls;
  std::unique_ptr<NavMesh> made;
  int number = 0;  // counts the meshes built so far
  int checkedFrame = -1, checkedChanges = 0;

  const NavMesh& mesh() {
    const int changes = PhysicsWorld::one().changes;
    if (!made || checkedFrame != loop.frame || checkedChanges != changes) survey();
    checkedFrame = loop.frame;
    checkedChanges = changes;
    return *made;
  }

  void survey() {
    std::vector<Volume> groundsNow, wallsNow;
    const int ground = layers::index("Ground"), wall = layers::index("Wall");
    for (const Collider* collider : physics::colliders())
      if ((collider->layer() == ground || collider->layer() == wall) && !collider->isTrigger && dynamic_cast<const BoxCollider*>(collider))
        (collider->layer() == ground ? groundsNow : wallsNow).push_back(collider->volume());
    for (const NavObstacle* obstacle : obstacles) {
      const Pose pose = obstacle->object().world();
      wallsNow.push_back(Volume::box(pose * obstacle->center, obstacle->size.times(pose.scale) / 2, pose.rotation));
    }
    if (made && groundsNow == grounds && wallsNow == walls) return;
    grounds = groundsNow;
    walls = wallsNow;
    made = std::make_unique<NavMesh>(grounds, walls);
    ++number;
  }

  // Moves a point of the mesh down to the ground, as the mesh is slightly above it.
  Vec3 onGround(Vec3 point) const {
    float height = -FLT_MAX;
    for (const Volume& ground : grounds) {
      const Vec3 up = ground.rotation * space::up, top = ground.center + up * ground.half.y;
      const float there = point.y - (point - top).dot(up) / up.y;
      if (std::abs(there - point.y) < std::min(0.2f, std::abs(height - point.y))) height = there;
    }
    return {point.x, height == -FLT_MAX ? point.y : height, point.z};
  }
};

Land& land() {
  static Land& one = *new Land;  // outlives the last scene
  return one;
}

const Vec3 underfoot{1, 1, 1};  // an agent this close to the mesh counts as on it
}  // namespace

float NavPath::length() const {
  float all = 0;
  for (size_t i = 1; i < corners.size(); ++i) all += space::distance(corners[i - 1], corners[i]);
  return all;
}

std::optional<Vec3> navigation::nearest(Vec3 to, float within) {
  within = std::min(within, physics::farthest);
  const std::optional<Vec3> found = land().mesh().nearest(to, {within, within + 0.2f, within});
  if (!found || space::distance(land().onGround(*found), to) > within) return std::nullopt;
  return land().onGround(*found);
}

NavPath navigation::path(Vec3 from, Vec3 to) {
  NavPath found = land().mesh().path(from, to, underfoot);
  for (Vec3& corner : found.corners) corner = land().onGround(corner);
  return found;
}

void navigation::forget() { land().made = nullptr; }

void NavObstacle::onEnable() {
  land().obstacles.push_back(this);
  land().checkedFrame = -1;
}

void NavObstacle::onDisable() {
  std::erase(land().obstacles, this);
  land().checkedFrame = -1;
}

// --- agents

void NavAgent::onEnable() {
  land().agents.push_back(this);
  before = object().position();
  resetPath();
}

void NavAgent::onDisable() {
  std::erase(land().agents, this);
  resetPath();
}

bool NavAgent::isOnNavMesh() const { return running() && land().mesh().nearest(nextPosition(), underfoot); }

Vec3 NavAgent::nextPosition() const { return goal && !isStopped ? at : object().position(); }

void NavAgent::nextPosition(Vec3 to) {
  if (to != at) plannedOn = -1;
  at = to;
  led = true;
}

bool NavAgent::warp(Vec3 to) {
  resetPath();
  if (space::distance(to, before) > speed) before = to;  // a jump doesn't count as velocity
  at = to;
  if (updatePosition && to != object().position()) object().setPosition(to);
  return isOnNavMesh();
}

bool NavAgent::setDestination(Vec3 to) {
  if (!isOnNavMesh() || !land().mesh().nearest(to, underfoot)) return false;
  at = nextPosition();
  goal = to;
  plannedOn = -1;
  return true;
}

void NavAgent::resetPath() {
  goal.reset();
  way = {};
}

const NavPath& NavAgent::path() const {
  if (!goal) return way;
  land().mesh();
  if (std::exchange(plannedOn, land().number) != land().number) way = navigation::path(at, *goal);
  return way;
}

// Returns the first corner that the agent hasn't reached yet.
Vec3 NavAgent::nextCorner() const {
  const std::vector<Vec3>& corners = path().corners;
  for (size_t i = 1; i + 1 < corners.size(); ++i)
    if (space::flat(corners[i] - at).length() > 0.05f) return corners[i];
  return corners.empty() ? nextPosition() : corners.back();
}

// Returns whether a body of this radius has ground on its outer side. The mesh only leaves room for bodies of the usual width.
static bool keepsOffTheEdge(Vec3 place, Vec3 outwards, float radius) {
  constexpr float hair = 0.03f;
  const Vec3 outermost = place + outwards * (radius - NavMesh::bodyRadius);
  const std::optional<Vec3> found = navigation::nearest(outermost, radius);
  return found && space::flat(*found - outermost).length() <= hair;
}

// Returns the next corner or, if another agent is in the way, a place beside that agent: on the nearer side if there is room, otherwise on
// the farther one. If neither side has room, it returns the corner.
Vec3 NavAgent::steeringTarget() const {
  const Vec3 corner = nextCorner();
  const NavAgent* other = goal ? firstInTheWay(corner) : nullptr;
  if (!other) return corner;
  const Vec3 there = other->before, across = space::up.cross(corner - at).unit();
  const Vec3 ownSide = (at - there).dot(across) < 0 ? -across : across;
  for (const Vec3 side : {ownSide, -ownSide}) {
    const Vec3 place = there + side * (radius + other->radius + 0.03f);
    if (hasRoomAt(place) && keepsOffTheEdge(place, side, radius)) return place;
  }
  return corner;
}

// Returns the first agent in the way, except agents that walk on in the same direction. It uses the places of the last step, as asking
// the scene is slow.
const NavAgent* NavAgent::firstInTheWay(Vec3 corner) const {
  constexpr float foresight = 1.2f;
  const Vec3 heading = space::flat(corner - at).unit();
  float nearest = std::min(foresight, space::distance(corner, at) + radius);
  const NavAgent* first = nullptr;
  for (const NavAgent* other : land().agents) {
    const Vec3 off = other->before - at;
    const float ahead = off.dot(heading);
    if (ahead <= 0.05f || ahead >= nearest || other == this || space::across(off, heading).length() >= radius + other->radius) continue;
    if (other->isStopped || other->pace.dot(heading) <= 0.8f * speed) {
      nearest = ahead;
      first = other;
    }
  }
  return first;
}

bool NavAgent::hasRoomAt(Vec3 place) const {
  const auto takes = [&](const NavAgent* other) {
    return other != this && space::distance(other->before, place) < 0.8f * (radius + other->radius);
  };
  return std::ranges::none_of(land().agents, takes);
}

void NavAgent::onFixed() {
  if (!std::exchange(led, false) && goal && !isStopped) walk(std::min(speed * loop.fixedStep, remainingDistance() - stoppingDistance));
  const Vec3 now = nextPosition();
  pace = (now - std::exchange(before, now)) / loop.fixedStep;
}

void NavAgent::walk(float distance) {
  const Vec3 ahead = steeringTarget() - at;
  if (distance <= 0 || space::zero(ahead)) return;
  at += ahead.length() <= distance ? ahead : ahead.unit() * distance;
  plannedOn = -1;
  Pose pose = object().world();
  if (updatePosition) pose.position = at;
  if (const float off = space::angle(pose.rotation * space::forward, space::flat(ahead)); updateRotation && off > 0)
    pose.rotation = slerp(pose.rotation, space::looking(space::flat(ahead)), std::min(1.f, angularSpeed * loop.fixedStep / off));
  if (updatePosition || updateRotation) object().setWorld(pose);
}
