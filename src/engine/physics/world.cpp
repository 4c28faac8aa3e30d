#include "engine/physics/world.h"

#include <algorithm>
#include <optional>
#include <unordered_map>

#include "engine/physics/body.h"
#include "engine/scene/loop.h"

PhysicsWorld& PhysicsWorld::one() {
  static PhysicsWorld& world = *new PhysicsWorld;  // outlives the last scene
  return world;
}

PhysicsWorld::PhysicsWorld() {
  loop.onPhysics.add(forever(), [this] { step(); });
  loop.onMotion.add(forever(), [this] {
    for (Body* body : bodies) body->showBetween(float((loop.time - loop.fixedTime) / loop.fixedStep));
  });
  loop.onEnd.add(forever(), [this] {
    for (Body* body : bodies) body->showTrue();
    solidsKnown = false;
  });
}

void PhysicsWorld::add(Collider& collider) {
  colliders.insert(std::ranges::upper_bound(colliders, collider.id(), {}, &Collider::id), &collider);
  changes += !collider.isTrigger;
  solidsKnown &= collider.isTrigger;
}

void PhysicsWorld::remove(Collider& collider) {
  const auto has = [id = collider.id()](std::pair<int, int> ids) { return ids.first == id || ids.second == id; };
  if (const auto at = std::ranges::lower_bound(colliders, collider.id(), {}, &Collider::id); at != colliders.end() && *at == &collider)
    colliders.erase(at);
  std::erase_if(ignored, has);
  for (Touch& touch : touches) touch.broken |= has(touch.ids);
  std::erase_if(solids, [&](const Solid& solid) { return solid.collider == &collider; });
  changes += !collider.isTrigger;
}

std::vector<Collider*> PhysicsWorld::solidsNear(const Bounds& bounds) {
  if (!std::exchange(solidsKnown, true)) {
    solids.clear();
    for (Collider* collider : colliders) {
      if (collider->isTrigger || !Ref<Collider>(collider)) continue;
      const Vec3& position = collider->object().local.position;
      solids.push_back({collider, &position, position, collider->bounds()});
    }
  }
  std::vector<Collider*> near;
  for (Solid& solid : solids) {
    if (*solid.position != solid.measuredAt) solid.measuredAt = *solid.position, solid.bounds = solid.collider->bounds();
    if (solid.bounds.meets(bounds)) near.push_back(solid.collider);
  }
  return near;
}

bool PhysicsWorld::stops(const Collider& moving, const Collider& other) {
  return !other.isTrigger && layers::touchedBy(moving.layer()).has(other.layer()) && !other.object().below(moving.object()) &&
         !physics::ignored(moving, other);
}

std::vector<PhysicsWorld::Pair> PhysicsWorld::findPairs() const {
  struct Placed {
    Collider* collider;
    LayerMask touched;
    int layer;
    bool isTrigger;
    Bounds bounds;
    Volume volume;
  };
  int used = 0, triggered = 0;
  for (const Collider* collider : colliders) {
    used |= 1 << collider->layer();
    triggered |= int(collider->isTrigger) << collider->layer();
  }
  std::vector<Placed> all;
  for (Collider* collider : colliders) {
    const LayerMask touched = layers::touchedBy(collider->layer()) & (collider->isTrigger ? used : triggered);
    if (!touched) continue;
    const Volume volume = collider->volume();
    all.push_back({collider, touched, collider->layer(), collider->isTrigger, volume.bounds(), volume});
  }
  std::ranges::sort(all, {}, [](const Placed& one) { return one.bounds.min.x; });

  std::vector<Pair> found;
  for (const Placed *a = all.data(), *end = a + all.size(); a != end; ++a)
    for (const Placed* b = a + 1; b != end && b->bounds.min.x <= a->bounds.max.x; ++b) {
      if (!a->touched.has(b->layer) || !(a->isTrigger || b->isTrigger)) continue;
      if (!a->bounds.meets(b->bounds) || physics::ignored(*a->collider, *b->collider)) continue;
      const auto [older, newer] =
          std::minmax({a, b}, [](const Placed* x, const Placed* y) { return x->collider->id() < y->collider->id(); });
      if (physics::touching(older->volume, newer->volume))
        found.push_back({pairOf(*a->collider, *b->collider), older->collider, newer->collider});
    }
  std::ranges::sort(found, {}, [](const Pair& pair) { return int64_t(pair.ids.first) << 32 | pair.ids.second; });
  return found;
}

std::vector<PhysicsWorld::Touch> PhysicsWorld::renewTouches() {
  const std::vector<Pair> pairs = findPairs();
  std::vector<Touch> before = std::exchange(touches, {}), ended;
  touches.reserve(pairs.size());
  auto old = before.begin();
  for (const Pair& pair : pairs) {
    for (; old != before.end() && (old->ids < pair.ids || (old->ids == pair.ids && old->broken)); ++old)
      if (old->begun) ended.push_back(std::move(*old));
    if (old != before.end() && old->ids == pair.ids) touches.push_back(std::move(*old++));
    else touches.push_back({pair.ids, pair.first, pair.second});
  }
  for (; old != before.end(); ++old)
    if (old->begun) ended.push_back(std::move(*old));
  return ended;
}

// Asked of every component at every contact, and casting across is slow: where a class has its ears is found once.
static ContactListener* earsOf(Component& component) {
  static std::unordered_map<const std::type_info*, std::optional<ptrdiff_t>> offsets;
  char* const start = reinterpret_cast<char*>(&component);
  const auto [known, fresh] = offsets.try_emplace(&typeid(component));
  if (auto* const ears = fresh ? dynamic_cast<ContactListener*>(&component) : nullptr)
    known->second = reinterpret_cast<char*>(ears) - start;
  return known->second ? reinterpret_cast<ContactListener*>(start + *known->second) : nullptr;
}

PhysicsWorld::Listeners PhysicsWorld::listenersOf(const Collider* collider) {
  if (!collider) return {};
  Listeners all;
  const auto addThoseOn = [&](const SceneObject& object) {
    for (const Ref<Component>& component : object.all())
      if (ContactListener* const ears = component ? earsOf(*component) : nullptr) all.push_back({component, ears});
  };
  addThoseOn(collider->object());
  if (const Ref<Body> body = collider->body(); body && &body->object() != &collider->object()) addThoseOn(body->object());
  return all;
}

template <class Listeners, class Call> static void eachOf(const Listeners& listeners, Call call) {
  for (const auto& listener : listeners)
    if (listener.component) guarded("contact", [&] { call(*listener.ears); });
}

void PhysicsWorld::tellCollision(const Collider& collider, const RayHit& hit) {
  eachOf(listenersOf(&collider), [&](ContactListener& listener) { listener.onCollision(hit); });
}

void PhysicsWorld::begin(Touch& touch, KnownListeners& known) {
  const auto of = [&](int id, const Ref<Collider>& collider) {
    const auto [entry, fresh] = known.try_emplace(id);
    return fresh ? entry->second = std::make_shared<const Listeners>(listenersOf(collider.get())) : entry->second;
  };
  touch.begun = true;
  touch.listeners = {of(touch.ids.first, touch.first), of(touch.ids.second, touch.second)};
  tell(touch, &ContactListener::onTriggerEnter);
}

void PhysicsWorld::tell(const Touch& touch, Notice notice) {
  const auto tellSide = [notice](const Listeners& listeners, const Ref<Collider>& own, const Ref<Collider>& other, int otherId) {
    if (listeners.empty() || !own || (!other && notice != &ContactListener::onTriggerExit)) return;
    const ContactListener::Contact contact{own, other, otherId};
    eachOf(listeners, [&](ContactListener& listener) { (listener.*notice)(contact); });
  };
  tellSide(*touch.listeners[0], touch.first, touch.second, touch.ids.second);
  tellSide(*touch.listeners[1], touch.second, touch.first, touch.ids.first);
}

void PhysicsWorld::step() {
  solidsKnown = false;
  for (const Ref<Body>& body : std::vector<Ref<Body>>(bodies.begin(), bodies.end()))
    if (body && body->running()) body->step(loop.fixedStep);

  // Listeners may switch off, move and destroy anything; the list itself changes only in the next step.
  for (const Touch& touch : renewTouches()) tell(touch, &ContactListener::onTriggerExit);
  KnownListeners known;  // in a crowd one collider begins many contacts at once
  for (Touch& touch : touches)
    if (!touch.broken && !touch.begun) begin(touch, known);
  for (const Touch& touch : touches)
    if (!touch.broken) tell(touch, &ContactListener::onTriggerStay);
}
