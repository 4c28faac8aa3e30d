// All enabled colliders and bodies, and the contacts between colliders. Each fixed step updates the contacts.
#pragma once
#include <array>
#include <set>

#include "engine/physics/physics.h"

class PhysicsWorld {
 public:
  static PhysicsWorld& one();

  std::vector<Collider*> colliders;  // sorted by id
  std::set<std::pair<int, int>> ignored;
  int changes = 0;  // grows whenever a solid collider is enabled or disabled

  void add(Collider& collider);
  void remove(Collider& collider);
  void add(Body& body) { bodies.push_back(&body); }
  void remove(Body& body) { std::erase(bodies, &body); }
  static std::pair<int, int> pairOf(const Collider& a, const Collider& b) { return std::minmax({a.id(), b.id()}); }
  static bool stops(const Collider& moving, const Collider& other);
  static void tellCollision(Collider& collider, const RayHit& hit);

  // Each character in a crowd looks for solid colliders in every step. So all are measured once a step, and moved() measures a single one
  // again.
  struct Solid {
    Collider* collider;
    Volume volume;
  };
  template <class Visit> void eachSolidNear(const Bounds& near, Visit visit) {  // oldest first
    measureSolids();
    for (size_t i = 0; i < solids.size(); ++i) {
      const Bounds& own = solidBounds[i];
      // Most of a crowd is off to one side. One test for all four sides is faster than one wrongly predicted branch for each.
      const float beside =
          std::max(std::max(own.min.x - near.max.x, near.min.x - own.max.x), std::max(own.min.z - near.max.z, near.min.z - own.max.z));
      if (beside <= 0 && own.meets(near)) visit(solids[i], own);
    }
  }
  void moved(const Collider& collider);

 private:
  using Ears = std::shared_ptr<const std::vector<Collider::Ear>>;
  struct Side {
    Ref<Collider> collider;
    int stint;
    Ears ears = nullptr;  // listeners at the beginning of the contact
  };
  struct Touch {
    std::pair<int, int> ids;
    std::array<Side, 2> sides;
    bool begun = false, lasts = false;  // lasts: a listener wants it in every step
    bool holds() const;                 // neither collider was disabled since
  };
  template <class Listener> using Notice = void (Listener::*)(const ContactListener::Contact&);

  PhysicsWorld();
  void step();
  void measureSolids();
  Solid* solidOf(const Collider& collider);                        // null: it isn't in `solids`
  std::vector<std::pair<Collider*, Collider*>> findPairs() const;  // the older collider first; sorted by ids
  std::vector<Touch> renewTouches();                               // returns the touches that ended
  static const Ears& earsOf(Collider& collider);
  static void begin(Touch& touch);
  template <class Listener> static void tell(const Touch& touch, Notice<Listener> notice);

  std::vector<Solid> solids;  // sorted by id
  std::vector<Bounds> solidBounds;
  bool solidsKnown = false;
  std::vector<Body*> bodies;
  std::vector<Touch> touches;  // sorted by ids
};
