/*
 * Keeps the enabled colliders and bodies, and in each fixed step moves the bodies, finds which
 * colliders touch a trigger and tells their listeners. Colliders stay sorted by id, and so do the
 * solids and the pairs derived from them, which allows binary searches and lets renewTouches()
 * merge old and new contacts in one pass. Measured solids are valid only while solidsKnown is set;
 * enabling or disabling a solid collider clears it, while moved() corrects a single entry.
 * Listeners hear of ended contacts first, then of new ones, then of lasting ones.
 */
#include "engine/physics/world.h"

#include <algorithm>

#include "engine/physics/body.h"
#include "engine/scene/loop.h"

PhysicsWorld& PhysicsWorld::one() {
  static PhysicsWorld& world = *new PhysicsWorld;  // outlives the last scene
  return world;
}

PhysicsWorld::PhysicsWorld() {
  loop.onPhysics.add(forever(), [this] { step(); });
  loop.onMotion.add(forever(), [this] {
    // The fraction of a step since the last fixed one: at time 1.03, with fixedTime 1.02 and steps
    // of 0.02, bodies are shown halfway.
    for (Body* body : bodies) body->showBetween(float((loop.time - loop.fixedTime) / loop.fixedStep));
  });
  loop.onEnd.add(forever(), [this] {
    for (Body* body : bodies) body->showTrue();
    solidsKnown = false;
  });
}

void PhysicsWorld::add(Collider& collider) {
  // Tells one period of being enabled from the next, so that a contact from before a disabling
  // isn't taken for the current one.
  ++collider.stints;
  colliders.insert(std::ranges::upper_bound(colliders, collider.id(), {}, &Collider::id), &collider);
  changes += !collider.isTrigger;
  solidsKnown &= collider.isTrigger;
}

void PhysicsWorld::remove(Collider& collider) {
  if (const auto at = std::ranges::lower_bound(colliders, collider.id(), {}, &Collider::id); at != colliders.end() && *at == &collider)
    colliders.erase(at);
  std::erase_if(ignored, [id = collider.id()](std::pair<int, int> ids) { return ids.first == id || ids.second == id; });
  // Asks the list rather than isTrigger, which may have changed since the measuring. It is
  // searched only while valid, because an outdated list can hold pointers to colliders that are
  // gone.
  solidsKnown = solidsKnown && !solidOf(collider);
  changes += !collider.isTrigger;
}

void PhysicsWorld::measureSolids() {
  if (std::exchange(solidsKnown, true)) return;
  solids.clear();
  solidBounds.clear();
  // Going through the colliders in order keeps `solids` sorted by id, as solidOf() needs. Both
  // lists grow together, so an index means the same collider in each.
  for (Collider* collider : colliders) {
    if (collider->isTrigger || !Ref<Collider>(collider)) continue;
    solids.push_back({collider, collider->volume()});
    solidBounds.push_back(solids.back().volume.bounds());
  }
}

PhysicsWorld::Solid* PhysicsWorld::solidOf(const Collider& collider) {
  const auto at = std::ranges::lower_bound(solids, collider.id(), {}, [](const Solid& solid) { return solid.collider->id(); });
  return at != solids.end() && at->collider == &collider ? &*at : nullptr;
}

void PhysicsWorld::moved(const Collider& collider) {
  // If the solids aren't known, there is nothing to correct: the next search measures them all.
  Solid* const solid = solidsKnown ? solidOf(collider) : nullptr;
  if (!solid) return;
  solid->volume = collider.volume();
  solidBounds[size_t(solid - solids.data())] = solid->volume.bounds();
}

// The order of arguments matters: an object below the moving one in the scene doesn't stop it, but
// the reverse isn't checked.
bool PhysicsWorld::stops(const Collider& moving, const Collider& other) {
  return !other.isTrigger && layers::touchedBy(moving.layer()).has(other.layer()) && !other.object().below(moving.object()) &&
         !physics::ignored(moving, other);
}

std::vector<std::pair<Collider*, Collider*>> PhysicsWorld::findPairs() const {
  struct Placed {
    Bounds bounds;
    LayerMask touched;
    int layer, age;
    bool isTrigger;
  };
  int used = 0, triggered = 0;
  for (const Collider* collider : colliders) {
    used |= 1 << collider->layer();
    triggered |= int(collider->isTrigger) << collider->layer();
  }
  std::vector<std::pair<Collider*, Volume>> measured;  // oldest first
  std::vector<Placed> row;                             // the same colliders, sorted by the left ends of their bounds
  for (Collider* collider : colliders) {
    // A contact needs a trigger, so a solid collider only matters to layers that hold one. If
    // triggers are only on layer 5, a solid collider that touches just layer 3 is dropped here,
    // before the costly measuring.
    const LayerMask touched = layers::touchedBy(collider->layer()) & (collider->isTrigger ? used : triggered);
    if (!touched) continue;
    measured.emplace_back(collider, collider->volume());
    // The row's size before the insertion is the index into `measured`, which still finds the
    // collider after the row is sorted.
    row.push_back({measured.back().second.bounds(), touched, collider->layer(), int(row.size()), collider->isTrigger});
  }
  std::ranges::sort(row, {}, [](const Placed& one) { return one.bounds.min.x; });

  const int count = int(row.size());
  std::vector<int> found;  // pairs of indexes into `measured`, each as one number: first * count + second
  // Since the row is sorted by left ends, the first neighbour that begins beyond the right end of
  // `a` rules out all later ones. Asking only a's layers is enough because layers::use() enters
  // each touch on both sides.
  for (const Placed *a = row.data(), *end = a + row.size(); a != end; ++a)
    for (const Placed* b = a + 1; b != end && b->bounds.min.x <= a->bounds.max.x; ++b) {
      if (!a->touched.has(b->layer) || !(a->isTrigger || b->isTrigger) || !a->bounds.meets(b->bounds)) continue;
      const auto [first, second] = std::minmax({a->age, b->age});
      const auto& [older, olderShape] = measured[size_t(first)];
      const auto& [newer, newerShape] = measured[size_t(second)];
      if (!physics::ignored(*older, *newer) && physics::touching(olderShape, newerShape)) found.push_back(first * count + second);
    }
  // With 100 colliders the pair 3 and 17 is the number 317, so sorting the numbers sorts by the
  // older collider, then by the newer.
  std::ranges::sort(found);
  std::vector<std::pair<Collider*, Collider*>> pairs;
  pairs.reserve(found.size());
  for (const int pair : found) pairs.emplace_back(measured[size_t(pair / count)].first, measured[size_t(pair % count)].first);
  return pairs;
}

bool PhysicsWorld::Touch::holds() const {
  return std::ranges::all_of(
      sides, [](const Side& side) { return side.collider && side.collider->running() && side.collider->stints == side.stint; });
}

// Walks two lists sorted by ids. With old contacts 1-2 and 1-5 and new pairs 1-5 and 2-3, 1-2
// ends, 1-5 is carried over with its state, and 2-3 is added. A contact with the same ids ends as
// well if a collider was disabled in between, and a fresh one takes its place. Contacts that never
// began end silently, so no exit comes without an enter.
std::vector<PhysicsWorld::Touch> PhysicsWorld::renewTouches() {
  const auto pairs = findPairs();
  std::vector<Touch> before = std::exchange(touches, {}), ended;
  touches.reserve(pairs.size());
  auto old = before.begin();
  for (const auto& [older, newer] : pairs) {
    const std::pair ids{older->id(), newer->id()};
    for (; old != before.end() && (old->ids < ids || (old->ids == ids && !old->holds())); ++old)
      if (old->begun) ended.push_back(std::move(*old));
    if (old != before.end() && old->ids == ids) touches.push_back(std::move(*old++));
    else touches.push_back({ids, {{{older, older->stints}, {newer, newer->stints}}}});
  }
  for (; old != before.end(); ++old)
    if (old->begun) ended.push_back(std::move(*old));
  return ended;
}

// Returns a collider's listeners. In a crowd one collider begins many contacts. So the listeners are searched again only when the
// collider was enabled or when new listeners were created.
const PhysicsWorld::Ears& PhysicsWorld::earsOf(Collider& collider) {
  const std::pair now{collider.stints, ContactListener::born};
  if (std::exchange(collider.earsAsOf, now) == now) return collider.ears;
  std::vector<Collider::Ear> all;
  const auto addThoseOn = [&](const SceneObject& object) {
    for (const Ref<Component>& component : object.all())
      if (ContactListener* const listener = castTo<ContactListener>(component.get()))
        all.push_back({component, listener, dynamic_cast<StayListener*>(listener) != nullptr});
  };
  addThoseOn(collider.object());
  // A body on the collider's own object is skipped, or its listeners would be told twice.
  if (const Ref<Body> body = collider.body(); body && &body->object() != &collider.object()) addThoseOn(body->object());
  return collider.ears = std::make_shared<const std::vector<Collider::Ear>>(std::move(all));
}

void PhysicsWorld::tellCollision(Collider& collider, const RayHit& hit) {
  // This copy keeps the list alive if a listener causes a new search, which replaces the
  // collider's own.
  const Ears ears = earsOf(collider);
  for (const Collider::Ear& ear : *ears)
    if (ear.component) guarded("contact", [&] { ear.listener->onCollision(hit); });
}

void PhysicsWorld::begin(Touch& touch) {
  // Set before the listeners run, so that the exit is still told if one of them disables a
  // collider.
  touch.begun = true;
  for (Side& side : touch.sides) {
    side.ears = earsOf(*side.collider);
    touch.lasts |= std::ranges::any_of(*side.ears, &Collider::Ear::hearsStays);
  }
  tell(touch, &ContactListener::onTriggerEnter);
}

template <class Listener> void PhysicsWorld::tell(const Touch& touch, Notice<Listener> notice) {
  // An exit is told even when the other collider is gone. The contact therefore carries the
  // other's id as well.
  const bool stays = std::is_same_v<Listener, StayListener>, ends = notice == Notice<Listener>(&ContactListener::onTriggerExit);
  for (const bool second : {false, true}) {
    const auto& [own, stint, ears] = touch.sides[second];
    const Ref<Collider>& other = touch.sides[!second].collider;
    if (ears->empty() || !own || (!other && !ends)) continue;
    const ContactListener::Contact contact{own, other, second ? touch.ids.first : touch.ids.second};
    // For stays, only listeners marked with hearsStays pass, which makes the cast to StayListener
    // valid.
    for (const Collider::Ear& ear : *ears)
      if (ear.component && ear.hearsStays >= stays) guarded("contact", [&] { (static_cast<Listener*>(ear.listener)->*notice)(contact); });
  }
}

void PhysicsWorld::step() {
  solidsKnown = false;
  // Goes through a copy, because a step may add or remove bodies. The references show which of
  // them still exist.
  for (const Ref<Body>& body : std::vector<Ref<Body>>(bodies.begin(), bodies.end()))
    if (body && body->running()) body->step(loop.fixedStep);

  // Listeners may disable, move and destroy anything, but `touches` changes only in the next step.
  for (const Touch& touch : renewTouches()) tell(touch, &ContactListener::onTriggerExit);
  // holds() is asked again before each contact, since a listener called just before may have
  // disabled one of the colliders.
  for (Touch& touch : touches)
    if (!touch.begun && touch.holds()) begin(touch);
  for (const Touch& touch : touches)
    if (touch.lasts && touch.holds()) tell(touch, &StayListener::onTriggerStay);
}
