// Shapes for collisions, and the events that components receive when shapes meet.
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

// A shape in the world: a box around its centre, enlarged on all sides by a radius.
// For a sphere the box is a point, for a capsule a line. A real box has no radius.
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

// A shape on its object's layer. It takes part in physics while it is enabled.
class Collider : public Component {
 public:
  Collider();
  bool isTrigger = false;  // stops nothing, but reports what is inside
  Vec3 center;
  Ref<PhysicsMaterial> material;

  int id() const { return id_; }  // in order of creation; never used again in this run
  int layer() const { return object().layer; }
  Ref<Body> body() const;  // of its object or of the nearest parent that has one
  Volume volume() const { return volumeAt(object().world()); }
  virtual Volume volumeAt(const Pose& pose) const = 0;
  Bounds bounds() const { return volume().bounds(); }
  Vec3 closestPoint(Vec3 to) const;  // a point inside is returned unchanged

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
  int stints = 0;  // how often it was enabled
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
  float radius = 0.5f, height = 2;  // height: from tip to tip
  int direction = 1;                // its axis: 0 x, 1 y, 2 z
  Volume volumeAt(const Pose& pose) const override;
};

// Where a ray or a moving shape met a collider. False: it met none.
struct RayHit {
  Ref<Collider> collider;
  Vec3 point, normal;
  float distance = 0;
  explicit operator bool() const { return bool(collider); }
};

// The second base of a component that receives contacts: class Trap : public Component, public ContactListener.
// It receives the contacts of the colliders on its own object. If that object has a Body, it also receives those of the objects
// below, unless they belong to another Body. One of the two colliders must be a trigger, and their layers must touch.
// Each fixed step reports the contacts that ended, then the new ones. Disabling a collider ends its contacts. When a contact ends, the
// other collider may be gone: compare by its id.
class ContactListener {
 public:
  struct Contact {
    Ref<Collider> own, other;
    int otherId;
  };
  virtual void onTriggerEnter(const Contact&) {}
  virtual void onTriggerExit(const Contact&) {}
  virtual void onCollision(const RayHit&) {}  // a solid Body has hit something; sent to both sides

 protected:
  ContactListener() { ++born; }
  ~ContactListener() = default;

 private:
  friend class PhysicsWorld;
  static inline int born = 0;
};

// Also receives each lasting contact in every step, after the new ones.
class StayListener : public ContactListener {
 public:
  virtual void onTriggerStay(const Contact&) = 0;
};
