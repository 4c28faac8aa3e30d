// All colliders and bodies that run, and the contacts between them. It steps with the loop.
#pragma once
#include <array>
#include <set>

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
  static void tellCollision(Collider& collider, const RayHit& hit);

  // Everybody of a crowd asks this in each step, so what is solid is measured once a step, and again when a motor has moved it.
  struct Solid {
    Collider* collider;
    Volume volume;
  };
  template <class Visit> void eachSolidNear(const Bounds& near, Visit visit) {  // the oldest first
    measureSolids();
    for (size_t i = 0; i < solids.size(); ++i) {
      const Bounds& own = solidBounds[i];
      // Most of a crowd stand off to some side. One test for all four costs less than a wrong guess at each.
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
    Ears ears = nullptr;  // as the contact began
  };
  struct Touch {
    std::pair<int, int> ids;
    std::array<Side, 2> sides;
    bool begun = false, lasts = false;  // lasts: somebody wants to hear that it stays
    bool holds() const;                 // neither was switched off since
  };
  template <class Listener> using Notice = void (Listener::*)(const ContactListener::Contact&);

  PhysicsWorld();
  void step();
  void measureSolids();
  Solid* solidOf(const Collider& collider);  // null: it isn't among them
  std::vector<std::pair<Collider*, Collider*>> findPairs() const;  // the older first, by ids
  std::vector<Touch> renewTouches();                               // gives those that ended
  static const Ears& earsOf(Collider& collider);
  static void begin(Touch& touch);
  template <class Listener> static void tell(const Touch& touch, Notice<Listener> notice);

  std::vector<Solid> solids;  // by id
  std::vector<Bounds> solidBounds;
  bool solidsKnown = false;
  std::vector<Body*> bodies;
  std::vector<Touch> touches;  // by ids
};
