// The shapes that things have for one another, and what a component hears when they meet.
#pragma once
#include <memory>

#include "engine/scene/scene.h"

class Body;
class Collider;
class ContactListener;

// A box along the world's axes.
struct Bounds {
  Vec3 min, max;
  Vec3 center() const { return (min + max) / 2; }
  Vec3 size() const { return max - min; }
  bool meets(const Bounds& o) const {
    return min.x <= o.max.x && o.min.x <= max.x && min.y <= o.max.y && o.min.y <= max.y && min.z <= o.max.z && o.min.z <= max.z;
  }
};

// A shape as it stands in the world: a box around its centre, padded all round by its radius.
// A sphere's box is a point, a capsule's a line, and a real box has no radius.
struct Volume {
  Vec3 center;
  Quat rotation = {};
  Vec3 half = {};
  float radius = 0;
  static Volume sphere(Vec3 center, float radius) { return {center, {}, {}, radius}; }
  static Volume box(Vec3 center, Vec3 half, Quat rotation = {}) { return {center, rotation, half, 0}; }
  static Volume capsule(Vec3 from, Vec3 to, float radius);
  Bounds bounds() const;
};

struct PhysicsMaterial : Object {
  enum class Combine { average, multiply, minimum, maximum };
  float dynamicFriction = 0.6f;
  Combine frictionCombine = Combine::average;
  float frictionWith(float other) const;
};

// It lies on its object's layer, and is in the world as long as it runs.
class Collider : public Component {
 public:
  Collider();
  bool isTrigger = false;  // stops nothing, and tells who is in it
  Vec3 center;
  Ref<PhysicsMaterial> material;

  int id() const { return id_; }  // by birth; never used again in this run
  int layer() const { return object().layer; }
  Ref<Body> body() const;  // on its object or above it
  Volume volume() const { return volumeAt(object().world()); }
  virtual Volume volumeAt(const Pose& pose) const = 0;
  Bounds bounds() const { return volume().bounds(); }
  Vec3 closestPoint(Vec3 to) const;  // a point inside is its own

  void onEnable() override;
  void onDisable() override;

 private:
  friend class PhysicsWorld;
  struct Ear {
    Ref<Component> component;
    ContactListener* listener;
    bool hearsStays;
  };
  int id_;
  int stints = 0;  // how often it was switched on
  std::shared_ptr<const std::vector<Ear>> ears;
  std::pair<int, int> earsAsOf;
};

class SphereCollider : public Collider {
 public:
  float radius = 0.5f;
  Volume volumeAt(const Pose& pose) const override;
};

class BoxCollider : public Collider {
 public:
  Vec3 size{1, 1, 1};
  Volume volumeAt(const Pose& pose) const override;
};

class CapsuleCollider : public Collider {
 public:
  float radius = 0.5f, height = 2;  // from tip to tip
  int direction = 1;                // its axis: 0 x, 1 y, 2 z
  Volume volumeAt(const Pose& pose) const override;
};

// Where a ray or a moving shape met a collider. False when it met none.
struct RayHit {
  Ref<Collider> collider;
  Vec3 point, normal;
  float distance = 0;
  explicit operator bool() const { return bool(collider); }
};

// The second base of a component that wants to hear of contacts: class Trap : public Component, public ContactListener.
// It hears of the colliders on its own object, and with a Body there of all below. One of the two must be a trigger, and
// their layers must touch. Each fixed step tells the ends, then the begins; switching one off ends its contacts.
// The other one of an end may be gone: compare by its id.
class ContactListener {
 public:
  struct Contact {
    Ref<Collider> own, other;
    int otherId;
  };
  virtual void onTriggerEnter(const Contact&) {}
  virtual void onTriggerExit(const Contact&) {}
  virtual void onCollision(const RayHit&) {}  // a solid Body ran into something; told to both

 protected:
  ContactListener() { ++born; }
  ~ContactListener() = default;

 private:
  friend class PhysicsWorld;
  static inline int born = 0;
};

// Hears after the begins, and in every step, of each contact that lasts.
class StayListener : public ContactListener {
 public:
  virtual void onTriggerStay(const Contact&) = 0;
};
