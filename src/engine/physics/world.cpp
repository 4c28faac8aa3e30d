#include "engine/physics/world.h"

#include <algorithm>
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
  });
}

void PhysicsWorld::add(Collider& collider) {
  colliders.insert(std::ranges::upper_bound(colliders, collider.id(), {}, &Collider::id), &collider);
  changes += !collider.isTrigger;
}

void PhysicsWorld::remove(Collider& collider) {
  const auto has = [id = collider.id()](std::pair<int, int> ids) { return ids.first == id || ids.second == id; };
  std::erase(colliders, &collider);
  std::erase_if(ignored, has);
  for (Touch& touch : touches) touch.broken |= has(touch.ids);
  changes += !collider.isTrigger;
}

bool PhysicsWorld::stops(const Collider& moving, const Collider& other) {
  return !other.isTrigger && layers::touchedBy(moving.layer()).has(other.layer()) && !other.object().below(moving.object()) &&
         !physics::ignored(moving, other);
}

std::vector<PhysicsWorld::Touch> PhysicsWorld::findTouches() const {
  struct Placed {
    Collider* collider;
    LayerMask touched;
    Volume volume;
    Bounds bounds;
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
    all.push_back({collider, touched, volume, volume.bounds()});
  }
  std::ranges::sort(all, {}, [](const Placed& one) { return one.bounds.min.x; });

  std::vector<Touch> found;
  for (const Placed *a = all.data(), *end = a + all.size(); a != end; ++a)
    for (const Placed* b = a + 1; b != end && b->bounds.min.x <= a->bounds.max.x; ++b) {
      if (!a->touched.has(b->collider->layer()) || !(a->collider->isTrigger || b->collider->isTrigger)) continue;
      if (!a->bounds.meets(b->bounds) || physics::ignored(*a->collider, *b->collider)) continue;
      const auto [older, newer] =
          std::minmax({a, b}, [](const Placed* x, const Placed* y) { return x->collider->id() < y->collider->id(); });
      if (physics::touching(older->volume, newer->volume))
        found.push_back({pairOf(*a->collider, *b->collider), older->collider, newer->collider});
    }
  std::ranges::sort(found, {}, &Touch::ids);
  return found;
}

// Asked of every component at every contact, and finding that a class is none is slow.
static bool listens(const Component& component) {
  static std::unordered_map<const std::type_info*, bool> classes;
  const auto [known, fresh] = classes.try_emplace(&typeid(component));
  if (fresh) known->second = dynamic_cast<const ContactListener*>(&component);
  return known->second;
}

static std::vector<Ref<Component>> listenersOf(const Collider* collider) {
  if (!collider) return {};
  std::vector<Ref<Component>> all = collider->object().all();
  if (const Ref<Body> body = collider->body(); body && &body->object() != &collider->object())
    for (const Ref<Component>& component : body->object().all()) all.push_back(component);
  std::erase_if(all, [](const Ref<Component>& component) { return !component || !listens(*component); });
  return all;
}

template <class Call> static void eachOf(const std::vector<Ref<Component>>& listeners, Call call) {
  for (const Ref<Component>& component : listeners)
    if (component) guarded("contact", [&] { call(dynamic_cast<ContactListener&>(*component)); });
}

void PhysicsWorld::tellCollision(const Collider& collider, const RayHit& hit) {
  eachOf(listenersOf(&collider), [&](ContactListener& listener) { listener.onCollision(hit); });
}

void PhysicsWorld::begin(Touch& touch, std::map<int, Listeners>& known) {
  const auto of = [&](int id, const Ref<Collider>& collider) {
    const auto [entry, fresh] = known.try_emplace(id);
    return fresh ? entry->second = listenersOf(collider.get()) : entry->second;
  };
  touch.begun = true;
  touch.listeners = {of(touch.ids.first, touch.first), of(touch.ids.second, touch.second)};
  tell(touch, &ContactListener::onTriggerEnter);
}

void PhysicsWorld::tell(const Touch& touch, Notice notice) {
  const ContactListener::Contact sides[] = {{touch.first, touch.second, touch.ids.second}, {touch.second, touch.first, touch.ids.first}};
  for (const size_t side : {0u, 1u})
    if (const ContactListener::Contact& contact = sides[side]; contact.own && (contact.other || notice == &ContactListener::onTriggerExit))
      eachOf(touch.listeners[side], [&](ContactListener& listener) { (listener.*notice)(contact); });
}

void PhysicsWorld::step() {
  for (const Ref<Body>& body : std::vector<Ref<Body>>(bodies.begin(), bodies.end()))
    if (body && body->running()) body->step(loop.fixedStep);

  std::vector<Touch> ended;
  for (Touch& touch : std::exchange(touches, findTouches())) {
    const auto now = std::ranges::lower_bound(touches, touch.ids, {}, &Touch::ids);
    if (!touch.broken && now != touches.end() && now->ids == touch.ids) *now = std::move(touch);
    else if (touch.begun) ended.push_back(std::move(touch));
  }
  // Listeners may switch off, move and destroy anything; the list itself changes only in the next step.
  for (const Touch& touch : ended) tell(touch, &ContactListener::onTriggerExit);
  std::map<int, Listeners> known;  // in a crowd one collider begins many contacts at once
  for (Touch& touch : touches)
    if (!touch.broken && !touch.begun) begin(touch, known);
  for (const Touch& touch : touches)
    if (!touch.broken) tell(touch, &ContactListener::onTriggerStay);
}
