/*
 * Tests ray and overlap queries, contacts, falling bodies, walking characters and path finding in
 * a small world. The fixture makes a floor and sets a fixed step that the tests count in. A test
 * builds objects from JSON or YAML, moves them or lets time pass step by step, and compares
 * positions with `near`. Contacts are written to a text by Ear, so their order can be checked as
 * well. The tests of touching volumes and of angles need no scene.
 */
#include "engine/physics/physics.h"

#include <doctest/doctest.h>

#include "battle/movement/CharacterController.h"
#include "engine/core/space.h"
#include "engine/io/authored.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/body.h"
#include "engine/scene/loop.h"
#include "engine/scene/template.h"
#include "tests/kept.h"

namespace {
// `kept` is given the loop's step and scale before the constructor changes them, so it has to stay
// the first member.
struct Ground {
  Kept kept{loop.fixedStep, loop.scale};
  // Centred at -0.5 and 1 high, the floor has its top at y = 0. It reaches from -20 to 20 in x and
  // from -5 to 5 in z, and many expected numbers rest on this.
  Ref<SceneObject> floor = box("Ground", {0, -0.5f, 0}, {40, 1, 10});
  Ground() {
    // 1/32 is exact in binary, so adding steps up leaves no rounding error that could gain or lose
    // one.
    loop.fixedStep = 1.f / 32;
    loop.scale = 1;
    // Removes any fraction of a step left by earlier tests, so that one call of loop.step with the
    // fixed step runs exactly one.
    loop.time = loop.fixedTime;
  }

  static Ref<SceneObject> box(const char* layer, Vec3 at, Vec3 size) {
    return build({{"layer", layer}, {"position", write(at)}, {"components", Json{{"BoxCollider", Json{{"size", write(size)}}}}}});
  }
  static Ref<CharacterController> walker(Vec3 at) {
    const Ref<SceneObject> made = build(
        parseYaml("{layer: StageObject, components: {Motor: {}, CharacterController: {autoDoFixedUpdate: true, GroundingDistance: 3}}}"));
    made->local.position = at;
    return made->get<CharacterController>();
  }
  static void steps(int count) {
    while (count--) loop.step(loop.fixedStep);
  }
  // Splits the way into equal moves with one step after each. {4, 0, 1} in 40 moves is 0.1 along x
  // at a time, while a small count makes long strides.
  static void walk(const Ref<CharacterController>& who, Vec3 way, int count = 40) {
    for (int i = 0; i < count; ++i) {
      who->Move(way / float(count));
      steps(1);
    }
  }
};

void near(Vec3 a, Vec3 b, float within = 0.01f) {
  INFO(write(a).dump(), " against ", write(b).dump());
  CHECK(space::distance(a, b) < within);
}

// Writes each notice as a sign: + for a begin, . for a stay, - for an end and ! for a collision.
// Begins and ends add the other object's name.
struct Ear : Component, StayListener {
  std::string heard;
  // Lets a test act in the middle of a notice, for example destroy the other object.
  std::function<void(const Contact&)> entered;
  void onTriggerEnter(const Contact& contact) override {
    heard += "+" + contact.other->object().name;
    if (entered) entered(contact);
  }
  void onTriggerStay(const Contact&) override { heard += "."; }
  // The other collider may be destroyed by now, so it is asked for first, and "?" stands in for
  // its name.
  void onTriggerExit(const Contact& contact) override { heard += "-" + (contact.other ? contact.other->object().name : "?"); }
  void onCollision(const RayHit&) override { heard += "!"; }
  std::string take() { return std::exchange(heard, ""); }
};

// The radius is 0.5 throughout, so two balls touch when their centres are less than 1 apart.
Ref<SceneObject> ball(const char* name, const char* layer, Vec3 at, bool trigger = true) {
  const Json sphere{{"radius", 0.5}, {"isTrigger", trigger}};
  return build({{"name", name}, {"layer", layer}, {"position", write(at)}, {"components", Json{{"SphereCollider", sphere}}}});
}
}  // namespace

TEST_CASE_FIXTURE(Ground, "rays and overlaps find colliders where they are now, nearest first") {
  const Ref<SceneObject> far = ball("far", "Hurt", {6, 1, 0}), close = ball("close", "Wall", {3, 1, 0}, false);
  // The direction isn't of unit length, yet the distances are in units of the world: the near
  // ball's surface is at 3 - 0.5 = 2.5.
  const std::vector<RayHit> hits = physics::raycastAll({0, 1, 0}, {2, 0, 0});
  REQUIRE(hits.size() == 2);
  CHECK(hits[0].collider->object().name == "close");
  CHECK(hits[0].distance == doctest::Approx(2.5).epsilon(1e-3));
  near(hits[1].point, {5.5f, 1, 0});
  near(hits[1].normal, {-1, 0, 0});
  // The false leaves out triggers, and of the two balls "far" is one.
  CHECK(physics::raycastAll({0, 1, 0}, {1, 0, 0}, 100, {layers::all, false}).size() == 1);
  CHECK(!physics::raycast({0, 1, 0}, {1, 0, 0}, 2.4f));
  CHECK(!physics::raycast({3, 1, 0}, {-1, 0, 0}));  // a ray that begins inside a collider doesn't hit it
  near(physics::raycast({7, 100, 2}, space::down, INFINITY, {layers::mask("Ground")}).point, {7, 0, 2}, 1e-3f);
  // The balls are 0.8 apart in height and touch at a distance of 1, so they meet when 0.6 apart
  // along x: 3 - 0.6 = 2.4.
  CHECK(physics::sweep(Volume::sphere({0, 1.8f, 0}, 0.5f), space::right, 10).distance == doctest::Approx(2.4).epsilon(1e-3));

  // No step follows, so the query has to use the new position. The moved ball is now the nearest
  // and comes first.
  far->local.position = {1, 1, 0};
  const std::vector<Ref<Collider>> around = physics::overlap(Volume::sphere({0, 1, 0}, 2.6f), {layers::mask("Hurt,Wall")});
  REQUIRE(around.size() == 2);
  CHECK(around[0]->object().name == "far");
  CHECK(physics::overlap(Volume::sphere({3.8f, 1.8f, 0}, 0.5f), {layers::mask("Wall")}).empty());  // only their bounds meet
  near(floor->get<Collider>()->closestPoint({25, 3, 0}), {20, 0, 0});
}

TEST_CASE("turned boxes, balls and capsules touch unless a gap separates them") {
  const Quat slanted = Quat::euler({0, 45, 0}), tilted = Quat::euler({45, 0, 0});
  const Volume unit = Volume::box({}, {1, 1, 1});
  const auto boxAt = [](Vec3 at, Quat turn) { return Volume::box(at, {1, 1, 1}, turn); };
  // The sizes are half lengths, so two unit boxes meet up to 2 apart. Turned by 45 degrees, one
  // reaches 1.41 along x, and 1 + 1.41 is more than 2.3. For the balls the distance to the corner
  // (1, 1) counts: from (1.6, 1.6) it is 0.85, which is less than 0.9, and from (1.7, 1.7) it is
  // 0.99.
  for (const auto& [other, touches] : {
           std::pair{boxAt({1.9f, 1.9f, 0}, {}), true},  // a corner
           {boxAt({2.1f, 0, 0}, {}), false},
           {boxAt({2.3f, 0, 0}, slanted), true},  // the turned box reaches 1.41 towards the other
           {boxAt({2.3f, 0, 2.3f}, slanted), false},
           {Volume::box({0, 2.35f, 0}, {1, 1, 1}, tilted), true},
           {Volume::box({1.1f, 1.1f, 0}, {0.02f, 0.02f, 3}, space::looking({1, -1, 1.4f})), false},  // a bar that leans past an edge
           {Volume::box({0.95f, 0.95f, 0}, {0.02f, 0.02f, 3}, space::looking({1, -1, 1.4f})), true},
           {Volume::sphere({1.6f, 1.6f, 0}, 0.9f), true},
           {Volume::sphere({1.7f, 1.7f, 0}, 0.9f), false},
           {Volume::capsule({1.4f, -3, 0}, {1.4f, 3, 0}, 0.5f), true},
           {Volume::capsule({1.6f, -3, 0}, {1.6f, 3, 0}, 0.5f), false},
       }) {
    CAPTURE(write(other.center).dump());
    // Asked both ways, because the answer mustn't depend on which volume comes first.
    CHECK(physics::touching(unit, other) == touches);
    CHECK(physics::touching(other, unit) == touches);
  }
}

TEST_CASE("an angle is the same on every system, as equal dice have to give equal fights") {
  // The range stays between -1 and 1, outside which asin and acos have no result.
  for (float side = -.99f; side < 1; side += .02f) {
    CAPTURE(side);
    const double exactly = side;
    // The float function has to give what the double function gives after rounding to float.
    // Libraries may differ in a float's last bit, and a fight computed on two systems would then
    // drift apart.
    CHECK(std::tan(side) == float(std::tan(exactly)));
    CHECK(std::asin(side) == float(std::asin(exactly)));
    CHECK(std::acos(side) == float(std::acos(exactly)));
    CHECK(std::atan(side) == float(std::atan(exactly)));
    CHECK(std::atan2(side, 2.f) == float(std::atan2(exactly, 2.)));
  }
}

TEST_CASE_FIXTURE(Ground, "a trigger reports colliders of the layers that it touches: ends, begins, stays") {
  const Ref<SceneObject> blade = ball("blade", "Hit", {0, 2, 0}), a = ball("a", "Hurt", {0.9f, 2, 0}), b = ball("b", "Hurt", {5, 2, 0});
  // Lies on the same spot as the blade but in the blade's own layer, so it mustn't appear in the
  // log.
  ball("other blade", "Hit", {0, 2, 0});
  const Ref<Ear> ear = blade->add<Ear>();
  steps(2);
  // The first step reports the begin and a stay, the second another stay.
  CHECK(ear->take() == "+a..");
  // Swapping the places ends one contact and begins another within a single step, which shows the
  // order of the notices.
  std::swap(a->local, b->local);
  steps(1);
  CHECK(ear->take() == "-a+b.");

  SUBCASE("a trigger that is switched off and on again reports its contacts again") {
    blade->setActive(false);
    // No step lies between off and on, so the contact has to be ended by the switch itself and not
    // by a step that finds the trigger missing.
    blade->setActive(true);
    steps(1);
    CHECK(ear->take() == "-b+b.");
  }
  SUBCASE("an object destroyed in a notice gets no further notices, and its contact ends") {
    ear->entered = [](const Ear::Contact& contact) { destroy(Ref<SceneObject>(&contact.other->object())); };
    a->local = b->local;
    steps(2);
    // In the first step a begins and is destroyed in that notice, so the one stay is b's. In the
    // second a's contact ends without a name, and b stays.
    CHECK(ear->take() == "+a.-?.");
  }
  SUBCASE("a pair can be ignored") {
    // Ignoring a pair that already touches ends the contact, and no stay follows.
    physics::ignore(*b->get<Collider>(), *blade->get<Collider>());
    steps(1);
    CHECK(ear->take() == "-b");
  }
}

TEST_CASE_FIXTURE(Ground, "a solid body falls until it meets the ground, and is drawn between its steps") {
  const Ref<SceneObject> stone = ball("stone", "Hit", {0, 3, 0}, false);
  // At 3.2 a second, one step of 1/32 moves the stone by 0.1.
  stone->add<Body>()->velocity = {3.2f, 0, 0};
  const Ref<Ear> ear = stone->add<Ear>();
  float drawn = 0;
  loop.onDraw.add(ear.get(), [&drawn, stone] { drawn = stone->position().x; });
  // One and a half steps run one fixed step, to x = 0.1, and draw halfway between 0 and 0.1.
  // Outside drawing the position is the real one again.
  loop.step(loop.fixedStep * 1.5);
  CHECK(drawn == doctest::Approx(0.05));
  CHECK(stone->position().x == doctest::Approx(0.1));
  steps(40);
  CHECK(stone->position().y == doctest::Approx(0.5).epsilon(1e-3));
  CHECK(ear->take().starts_with("!"));
}

TEST_CASE_FIXTURE(Ground, "a character walks, stops, slides along walls and climbs steps") {
  const Ref<CharacterController> man = walker({0, 0, 0});
  SUBCASE("a character goes exactly as far as told") {
    walk(man, {4, 0, 1});
    // More steps without a move: the character mustn't slide on.
    steps(10);
    near(man->Position(), {4, 0, 1}, 1e-3f);
    CHECK(man->IsGrounded);
  }
  SUBCASE("a wall stops a character, even at a stride far longer than the wall is thick") {
    box("Wall", {2, 1, 0}, {0.1f, 2, 10});
    // Two moves of 6 each would jump over a wall only 0.1 thick if just the end of the stride were
    // tested.
    walk(man, {12, 0, 2}, 2);
    // The wall's face is at 1.95 and the character's radius is 0.25, which gives 1.7. The way
    // along the wall is kept in full, so z reaches 2.
    near(man->Position(), {1.7f, 0, 2});
  }
  SUBCASE("a character climbs a low step up and down, and a high one stops it") {
    box("Ground", {2, 0.1f, 0}, {2, 0.2f, 10});
    box("Ground", {6, 0.3f, 0}, {2, 0.6f, 10});
    walk(man, {2, 0, 0});
    CHECK(man->Position().y == doctest::Approx(0.2).epsilon(0.01));
    walk(man, {5, 0, 0}, 80);
    // The second box begins at x = 5, so the character stops 0.25 before it. It is at y = 0 again,
    // having come down from the low step.
    near(man->Position(), {4.75f, 0, 0});
  }
  SUBCASE("a character climbs a ramp") {
    box("Ground", {4, 0, 0}, {8, 0.01f, 10})->local.rotation = Quat::euler({0, 0, 20});
    walk(man, {6, 0, 0}, 80);
    steps(10);
    CHECK(man->Position().y > 0.5f);
    // The ramp turns about its centre at x = 4, so its height there is 0, and it rises by tan 20
    // degrees = 0.364 for each unit of x.
    CHECK(man->Position().y == doctest::Approx((man->Position().x - 4) * 0.364).epsilon(0.05));
  }
  SUBCASE("walls let a character pass while their layer is ignored, and the ground holds") {
    box("Wall", {2, 1, 0}, {0.1f, 2, 10});
    // Requests are counted: two to ignore and one to stop leave one in force, so the wall is still
    // open. The last one is taken back after the first walk.
    man->IgnoreColliderLayer(8, true);
    man->IgnoreColliderLayer(8, true);
    man->IgnoreColliderLayer(8, false);
    walk(man, {4, 0, 0});
    near(man->Position(), {4, 0, 0});
    man->IgnoreColliderLayer(8, false);
    walk(man, {-4, 0, 0});
    // Coming from the other side, the character stops at the wall's far face, 2.05, plus its
    // radius of 0.25.
    near(man->Position(), {2.3f, 0, 0});
  }
}

TEST_CASE_FIXTURE(Ground, "a push throws a character according to its weight; it lands, and friction stops it") {
  const Ref<CharacterController> man = walker({0, 0, 0});
  steps(1);
  man->AddImpulse({140, 350, 0});
  steps(1);
  // The impulse is divided by a weight of 70: 140 / 70 = 2 and 350 / 70 = 5.
  near(man->forceVelocity, {2, 5, 0});
  steps(15);
  CHECK(!man->IsGrounded);
  CHECK(man->maxtGroundDistance == doctest::Approx(1.3).epsilon(0.05));
  steps(30);
  CHECK(man->IsGrounded);
  near(man->Velocity(), {});
  near(man->Position(), {1.9f, 0, 0}, 0.1f);  // a second in the air at speed 2, less the friction of one step
  CHECK(std::abs(man->Position().y) < 1e-3f);
}

TEST_CASE_FIXTURE(Ground, "characters part, block and pass one another") {
  const Ref<CharacterController> one = walker({0, 0, 0}), other = walker({1, 0, 0});
  SUBCASE("two characters on one spot part along the lane") {
    other->SetPosition({});
    steps(1);
    // Half a unit is twice the radius, so they end up just touching. With equal positions there is
    // no direction between them to part along, so the lane's x is used.
    near(other->Position() - one->Position(), {0.5f, 0, 0});
  }
  SUBCASE("two characters pass through each other as long as either ignores the other") {
    // Each character keeps its own list. After the first takes its entry back, the other's entry
    // alone still lets them pass.
    one->IgnoreCollision(other->motor().capsule(), true);
    other->IgnoreCollision(one->motor().capsule(), true);
    one->IgnoreCollision(other->motor().capsule(), false);
    walk(one, {2, 0, 0});
    near(one->Position(), {2, 0, 0});
    // Switching the other's controller off ends its wish to pass, but its capsule stays solid. It
    // stands at x = 1, so the one coming back stops at 1.5.
    other->enable(false);
    walk(one, {-2, 0, 0});
    near(one->Position(), {1.5f, 0, 0});
  }
}

TEST_CASE_FIXTURE(Ground, "a character pushes others whose weight isn't above its own") {
  // Equal weights push and a heavier one holds. The last two rows are exceptions: a weight of -1
  // isn't moved, nor does a character of 9999 move one of 0.
  for (const auto& [own, his, moves] : {std::tuple{5, 5, true}, {5, 6, false}, {5, -1, false}, {9999, 0, false}}) {
    const Ref<CharacterController> one = walker({0, 0, 0}), other = walker({1, 0, 0});
    one->AllowPushback = other->AllowOtherPushBack = true;
    one->PushBackWeights = own;
    other->PushBackWeights = his;
    walk(one, {2, 0, 0});
    CAPTURE(his);
    CHECK((other->Position().x > 1.2f) == moves);
    // Pushed or not, the two mustn't overlap: 0.5 is where they touch, less a little tolerance.
    CHECK(other->Position().x - one->Position().x > 0.49f);
    // Removed at once, so that the next pair starts on an empty lane.
    destroyNow(&one->object());
    destroyNow(&other->object());
  }
}

TEST_CASE_FIXTURE(Ground, "paths lead around walls and obstacles, and as far as they can") {
  const Vec3 from{-5, 0, 0}, to{5, 0, 0};
  NavPath path = navigation::path(from, to);
  REQUIRE(path.corners.size() == 2);
  near(path.corners.back(), to, 1e-3f);
  // Such colliders mustn't stretch the area searched or spoil the path, so the straight way has to
  // come out as before.
  for (const char* layer : {"Ground", "Wall"})  // colliders far outside the world
    build({{"layer", layer}, {"components", parseYaml("BoxCollider: {center: [1.0e+20, 0, 0]}")}});
  CHECK(navigation::path(from, to).corners.size() == 2);
  // The floor ends at z = 5, which is 2 away and beyond the range of 1. From 5.5 it is in range,
  // and the point found lies a little inside the edge.
  CHECK(!navigation::nearest({0, 0, 7}, 1));
  near(navigation::nearest({0, 0, 5.5f}, 1).value(), {0, 0, 4.7f}, 0.16f);

  // The wall covers z from -5 to 1, so the way leads through the gap above 1, with some distance
  // kept from its end.
  box("Wall", {0, 1, -2}, {0.1f, 2, 6});
  path = navigation::path(from, to);
  CHECK(path.status == PathStatus::complete);
  CHECK(path.corners.at(1).z > 1.2f);

  // Covers z from 1 to 5 and so closes the gap. The path then ends on the near side, where x is
  // below 0.
  const Ref<SceneObject> gate = build(parseYaml("{position: [0, 0.5, 3], components: {NavObstacle: {size: [3, 1, 4]}}}"));
  path = navigation::path(from, to);
  CHECK(path.status == PathStatus::partial);
  CHECK(path.corners.back().x < 0);

  const Ref<NavAgent> agent = build({{"position", write(from)}})->add<NavAgent>();
  CHECK(!agent->setDestination({0, 0, 30}));
  // Accepted although the gate is closed, as a partial path is enough; the point at z = 30 was
  // refused because it is off the floor.
  REQUIRE(agent->setDestination(to));
  steps(10);
  // The destination isn't set again, so the agent has to notice the opened gate and find the rest
  // of the way by itself.
  gate->setActive(false);
  steps(120);
  near(agent->object().position(), to);
  CHECK(agent->remainingDistance() < 1e-3f);
}
