// All colliders and bodies that run, and the contacts between them. It steps with the loop.
#pragma once
#include <array>
#include <memory>
#include <set>
#include <unordered_map>

#include "engine/physics/physics.h"

class PhysicsWorld {
 public:
  static PhysicsWorld& one();

  std::vector<Collider*> colliders;  // by id
  std::set<std::pair<int, int>> ignored;
  int changes = 0;  // counts what is solid and has come or gone

  void add(Collider& collider);
  void remove(Collider& collider);
  void add(Body& body) { bodies.push_back(&body); }
  void remove(Body& body) { std::erase(bodies, &body); }
  static std::pair<int, int> pairOf(const Collider& a, const Collider& b) { return std::minmax({a.id(), b.id()}); }
  static bool stops(const Collider& moving, const Collider& other);
  static void tellCollision(const Collider& collider, const RayHit& hit);
  // Everybody of a crowd asks this in each step, so a solid is measured once a step, and again when its own object has moved.
  std::vector<Collider*> solidsNear(const Bounds& bounds);

 private:
  struct Solid {
    Collider* collider;
    const Vec3* position;  // its object's
    Vec3 measuredAt;
    Bounds bounds;
  };
  struct Listener {
    Ref<Component> component;
    ContactListener* ears;
  };
  using Listeners = std::vector<Listener>;
  struct Touch {
    std::pair<int, int> ids;
    Ref<Collider> first, second;
    bool begun = false, broken = false;                              // broken: one of the two was switched off since
    std::array<std::shared_ptr<const Listeners>, 2> listeners = {};  // of either side, as it began
  };
  struct Pair {
    std::pair<int, int> ids;
    Collider *first, *second;
  };
  using KnownListeners = std::unordered_map<int, std::shared_ptr<const Listeners>>;  // by the collider's id
  using Notice = void (ContactListener::*)(const ContactListener::Contact&);

  PhysicsWorld();
  void step();
  std::vector<Pair> findPairs() const;  // by ids
  std::vector<Touch> renewTouches();    // gives those that ended
  static Listeners listenersOf(const Collider* collider);
  static void begin(Touch& touch, KnownListeners& known);
  static void tell(const Touch& touch, Notice notice);

  std::vector<Solid> solids;
  bool solidsKnown = false;
  std::vector<Body*> bodies;
  std::vector<Touch> touches;  // by ids
};
