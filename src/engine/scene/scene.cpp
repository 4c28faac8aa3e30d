/*
 * Keeps the tree of scene objects and takes them from creation to destruction. A new or moved
 * object goes through hangBelow(), which ends in refresh(): this works out what is active, then
 * runs the create and enable hooks that are due. Hooks may change the tree during a walk, so the
 * loops that call them use copies or an index, and a flag is set before its hook runs. Destroying
 * unlinks and marks objects, while `loop` runs the last hooks and also holds the current scene,
 * the roots, the timers and the routines.
 */
#include "engine/scene/scene.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/copies.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/scene/loop.h"

DESCRIBE("SceneObject", SceneObject, void, name, tag, layer, setActive);

// --- creation

static SceneObject* birthplace = nullptr;  // the object of the component under construction, so that the constructor can use it

// Outside put() `birthplace` is null, and object() then has nothing to refer to.
Component::Component() : place(birthplace) {}

SceneObject::SceneObject() {
  static int last = 0;
  id_ = ++last;
}

Ref<SceneObject> create(std::string name, const Ref<SceneObject>& parent, bool active) {
  auto* object = ::new SceneObject;
  object->name = std::move(name);
  // Must be set before hangBelow(), whose refresh() reads it. With false, components can be added
  // and filled before any of their hooks run.
  object->wanted = active;
  object->hangBelow(parent);
  return object;
}

// An object below a destroyed parent is destroyed, too. Otherwise it would stay in the scene for ever.
void SceneObject::hangBelow(const Ref<SceneObject>& parent) {
  // Only a parent that wasn't given falls back to the current scene; a destroyed one doesn't. If
  // there is no current scene either, the object becomes a root.
  parent_ = parent || parent.gone() ? parent.get() : loop.scene.get();
  (parent_ ? parent_->children_ : loop.roots_).push_back(this);
  if (parent.gone()) destroy(Ref<SceneObject>(this));
  else refresh();
}

// parent_ stays as it is. After destroy() an object still has its former parent but is missing
// from that list, so a search for it there can fail.
void SceneObject::leaveParent() { std::erase(parent_ ? parent_->children_ : loop.roots_, this); }

Component* SceneObject::put(Component* (*make)(), uint8_t hooks) {
  // The constructor may add components itself, here or on another object, so the former value is
  // put back afterwards, also when the constructor throws.
  SceneObject* const before = std::exchange(birthplace, this);
  Component* component = nullptr;
  try {
    component = make();
  } catch (...) {
    birthplace = before;
    throw;
  }
  birthplace = before;
  component->hooks = hooks;
  if (!lifeOf(this)->here) {  // the object is destroyed, so its new component is, too
    loop.end(static_cast<Owned*>(component));
    return component;
  }
  components.push_back(component);
  if (active_) {
    // Set before the hook, so that a refresh() caused by onCreate() doesn't call it again. On an
    // inactive object both hooks wait for a later refresh().
    component->created = true;
    guarded("create", [&] { component->onCreate(); });
    wake(component);
  }
  return component;
}

Ref<Component> SceneObject::add(const Type& type) {
  if (!type.make || !type.component) throw std::invalid_argument(std::string(type.name) + " is no component");
  static const Type* made;
  // put() takes a plain function pointer, which can't carry the type, so the type travels in a
  // static. A nested add() in the constructor may overwrite it, because it has been read by then.
  made = &type;
  return put([]() -> Component* { return static_cast<Component*>(made->make()); }, type.hooks);
}

// --- active or not

// All creation hooks run before the first enable hook, parents before children. Any hook may change what comes after it.
void SceneObject::refresh() {
  // The first pass only sets flags, so every hook below sees the final state of the whole tree. It
  // relies on parents coming first: if an active root has a child with `wanted` false, that
  // child's own children become inactive whatever they want.
  walk(
      [](SceneObject& object) { object.active_ = object.wanted && (!object.parent_ || object.parent_->active_) && lifeOf(&object)->here; });
  walk([](SceneObject& object) {
    // By index and with the size read anew, because onCreate() may add components to this list.
    // active_ is tested each time, since a hook may also deactivate the object.
    for (size_t i = 0; i < object.components.size() && object.active_; ++i)
      if (Component* component = object.components[i]; !std::exchange(component->created, true))
        guarded("create", [&] { component->onCreate(); });
  });
  walk([](SceneObject& object) {
    // A copy, because enable and disable hooks may add or remove components. wake() skips those
    // that were destroyed in the meantime.
    const std::vector<Component*> all = object.components;
    for (Component* component : all) object.wake(component);
  });
}

// Brings `awake` in line with the three conditions and calls a hook only on a change, so it may be
// called at any time. `awake` changes before the hook: if onEnable() calls enable(false), the
// nested call finds true against false and runs onDisable() at once.
void SceneObject::wake(Component* component) {
  const bool on = active_ && component->wanted && component->created;
  if (!lifeOf(component)->here || lifeOf(component)->ending) return;
  if (!active_) loop.routines.end(component);  // a disabled component may have some, too
  if (component->awake == on) return;
  component->awake = on;
  loop.hook(component, on);
  guarded(on ? "enable" : "disable", [&] { on ? component->onEnable() : component->onDisable(); });
}

template <class Visit> void SceneObject::walk(Visit visit) {
  visit(*this);
  if (children_.empty()) return;
  // Copied after the visit, so children that the visit adds are included. The copy holds Refs, so
  // a child that an earlier sibling's hooks destroyed reads as null and is left out.
  const std::vector<Ref<SceneObject>> all(children_.begin(), children_.end());
  for (const auto& child : all)
    if (child) child->walk(visit);
}

void SceneObject::setActive(bool on) {
  if (wanted == on) return;
  wanted = on;
  // Below an inactive parent this changes no active_ flag and runs no hook; the wish takes effect
  // when the parent becomes active.
  refresh();
}

void Component::enable(bool on) {
  if (wanted == on) return;
  wanted = on;
  if (lifeOf(place)->here) place->wake(this);
}

// --- the tree

void SceneObject::setParent(const Ref<SceneObject>& parent, bool keepWorld) {
  if (lifeOf(this)->ending || !lifeOf(this)->here) return;  // nothing can save an object that is being destroyed, not even a pool
  if (parent && parent->below(*this)) throw std::invalid_argument(name + " can't hang below itself");
  // Must be read before the object leaves its parent, as world() goes through parent_.
  const Pose pose = keepWorld ? world() : local;
  SceneObject* const before = parent_;
  leaveParent();
  hangBelow(parent);
  if (keepWorld) setWorld(pose);
  // Setting the same parent again moves the object to the end of its siblings, but tells no one.
  if (parent_ != before) tellParentChanged(before);
}

void keep(const Ref<SceneObject>& object) {
  // Without a current scene, setParent(nullptr) makes the object a root instead of hanging it
  // below that scene.
  const Ref<SceneObject> scene = std::exchange(loop.scene, nullptr);
  if (object) object->setParent(nullptr);
  loop.scene = scene;
}

void SceneObject::tellParentChanged(SceneObject* before) {
  const auto tell = [](const Ref<SceneObject>& whom, void (Component::*hook)()) {
    if (whom)
      for (const auto& component : whom->all())
        if (component) guarded("parent", [&] { (component.get()->*hook)(); });
  };
  // All three are held before the first hook runs. A hook may move the object again or destroy one
  // of them; the right parents are still told, and a destroyed one is skipped.
  const Ref<SceneObject> self = this, old = before, now = parent_;
  tell(self, &Component::onParentChanged);
  tell(old, &Component::onChildrenChanged);
  tell(now, &Component::onChildrenChanged);
}

bool SceneObject::below(const SceneObject& other) const {
  for (const SceneObject* at = this; at; at = at->parent_)
    if (at == &other) return true;
  return false;
}

int SceneObject::index() const {
  const auto& all = parent_ ? parent_->children_ : loop.roots_;
  // Gives the length of the list if the object is no longer in it.
  return int(std::ranges::find(all, this) - all.begin());
}

void SceneObject::setIndex(int index) {
  auto& all = parent_ ? parent_->children_ : loop.roots_;
  const auto at = std::ranges::find(all, this);
  if (at == all.end()) return;
  all.erase(at);
  // The index counts among the other siblings, as the object has been taken out already. With a,
  // b, c, moving a to 9 is limited to 2 and gives b, c, a; a negative index gives 0.
  all.insert(all.begin() + std::clamp(index, 0, int(all.size())), this);
}

// Starts with the name of the root, which child() doesn't expect: it begins with the names below
// the object it is called on.
std::string SceneObject::path() const { return parent_ ? parent_->path() + "/" + name : name; }

Ref<SceneObject> SceneObject::child(std::string_view path) const {
  const SceneObject* at = this;
  for (const std::string& step : split(path, '/')) {
    // Takes the first child of that name and doesn't go back. If two children are called a and
    // only the second has a b, "a/b" finds nothing.
    const auto found = std::ranges::find(at->children_, step, &SceneObject::name);
    if (found == at->children_.end()) return nullptr;
    at = *found;
  }
  return const_cast<SceneObject*>(at);
}

Pose SceneObject::world() const {
  if (!parent_) return local;
  const Pose above = parent_->world();
  // Scaled, then rotated, then moved. Under an unrotated parent at x 10 with scale 2, a local x of
  // 3 ends up at 10 + 2 * 3 = 16. Nothing is stored, so each call climbs to the root.
  const Vec3 way = above.scale.times(local.position), scale = above.scale.times(local.scale);
  if (above.rotation == Quat()) return {above.position + way, local.rotation, scale};  // most aren't rotated, and rotating takes time
  return {above.position + above.rotation * way, local.rotation == Quat() ? above.rotation : above.rotation * local.rotation, scale};
}

void SceneObject::setWorld(const Pose& pose) {
  if (!parent_) {
    local = pose;
    return;
  }
  const Pose above = parent_->world();
  // The reverse of the multiplication in world(): a scale of 6 below a parent of 2 becomes 3.
  // Below a scale of 0 no value would fit, so the wanted one is kept instead of dividing by zero.
  const auto part = [](float value, float by) { return by == 0 ? value : value / by; };
  local = {above.inverse(pose.position),
           above.rotation.inverse() * pose.rotation,
           {part(pose.scale.x, above.scale.x), part(pose.scale.y, above.scale.y), part(pose.scale.z, above.scale.z)}};
}

void SceneObject::setPosition(Vec3 world) { local.position = parent_ ? parent_->world().inverse(world) : world; }

// --- components

std::vector<Ref<Component>> SceneObject::all() const { return {components.begin(), components.end()}; }

Ref<Component> SceneObject::get(const Type& type) const {
  for (Component* component : components)
    if (type.from(component)) return component;
  return nullptr;
}

void SceneObject::send(std::string_view operation, std::span<const Any> arguments, bool below) {
  const auto tell = [&](SceneObject& object) {
    for (const auto& component : object.all()) {
      const Type* type = component ? Type::of(*component) : nullptr;
      // The number of arguments must fit as well as the name. Components without such an operation
      // are passed over silently.
      const Member* member = type ? type->operation(operation, int(arguments.size())) : nullptr;
      if (member) guarded("message", [&] { member->call(*component, arguments); });
    }
  };
  if (below) walk(tell);
  else tell(*this);
}

void SceneObject::tell(void (Component::*hook)()) {
  // Reaches inactive objects and disabled components, too.
  walk([hook](SceneObject& object) {
    for (const auto& component : object.all())
      if (component) guarded("hook", [&] { (component.get()->*hook)(); });
  });
}

// --- copies

SceneObject* SceneObject::twin(Copies& copies) const {
  // Builds the bare tree and notes each original with its copy. Children are linked directly
  // instead of through hangBelow(), so the copies stay inactive and their components run no hooks
  // until instantiate() hangs the topmost one.
  auto* copy = ::new SceneObject;
  copies[this] = copy;
  copy->name = name;
  copy->tag = tag;
  copy->layer = layer;
  copy->local = local;
  copy->wanted = wanted;
  copy->components.reserve(components.size());
  for (const Component* component : components) {
    const Type* type = Type::of(*component);
    if (!type) {
      logError(name + " has a component without names, it isn't copied");
      continue;
    }
    copies[component] = copy->add(*type).get();
  }
  copy->children_.reserve(children_.size());
  for (const SceneObject* child : children_) {
    SceneObject* below = child->twin(copies);
    below->parent_ = copy;
    copy->children_.push_back(below);
  }
  return copy;
}

Ref<SceneObject> instantiate(const Ref<SceneObject>& original, const Ref<SceneObject>& parent) {
  Copies copies;
  SceneObject* copy = original->twin(copies);
  // Only now are fields copied, because `copies` must be complete for references between objects
  // of the tree. Components without a type were never entered by twin(), so Type::of() finds one
  // here.
  for (const auto& [from, to] : copies)
    if (const auto* component = dynamic_cast<const Component*>(from)) {
      const Type& type = *Type::of(*component);
      copyAll(type, type.from(to), type.from(const_cast<Component*>(component)), copies);
      // Set directly, since enable() could call hooks before all fields are filled.
      static_cast<Component*>(to)->wanted = component->wanted;
    }
  // Only the topmost name changes, so paths below it work as in the original.
  copy->name += "(Clone)";
  copy->hangBelow(parent);
  return copy;
}

// --- destruction

void destroy(const Ref<SceneObject>& object) {
  if (!object || lifeOf(object.get())->ending) return;  // it is being destroyed already, and its last hooks still need it
  SceneObject* const self = object.get();
  self->leaveParent();
  loop.leaving.push_back(object);
  std::vector<SceneObject*> below{self};
  // The list grows while it is read, hence the index. A root with a and b, where a has c, is
  // handled as root, a, b, c. The children_ and component lists stay filled for the last hooks.
  for (size_t i = 0; i < below.size(); ++i) {
    for (Component* component : below[i]->components) {
      loop.hook(component, false);
      lifeOf(component)->here = false;
    }
    lifeOf(below[i])->here = false;
    below.insert(below.end(), below[i]->children_.begin(), below[i]->children_.end());
  }
}

void destroy(const Ref<Component>& component) {
  if (!component || lifeOf(component.get())->ending) return;
  loop.leavingComponents.push_back(component);
  loop.hook(component.get(), false);
  std::erase(component->place->components, component.get());
  // Comes last, because from here on the Ref reads as null and the lines above need its component.
  lifeOf(component.get())->here = false;
}

void destroyNow(const Ref<SceneObject>& object) {
  if (!object || lifeOf(object.get())->ending) return;
  destroy(object);
  // destroy() has just put the object at the end of this list. Left there, it would be ended a
  // second time.
  loop.leaving.pop_back();
  loop.end(object.operator->());
}

// --- timed calls and routines of a component

void Component::timer(double first, double period, Callback<> call, Clock clock) {
  if (period > 0) cancelCall(call.same);  // a repeated call that is started again must not run twice as often
  loop.after(first, std::move(call), clock, period);
}

void Component::cancelCall(Operation call) {
  // Timers are only switched off and stay in the list, so waitingFor() has to test `on`.
  for (Loop::Timer* timer : loop.timers)
    if (timer->call.is(this, call)) timer->on = false;
}

void Component::cancelAll() {
  for (Loop::Timer* timer : loop.timers)
    if (timer->call.owner.get() == this) timer->on = false;
}

bool Component::waitingFor(Operation call) const {
  return std::ranges::any_of(loop.timers, [&](Loop::Timer* timer) { return timer->on && timer->call.is(this, call); });
}

void Component::run(Routine routine) {
  // Asks for an active object, not for an enabled component. A refused routine is dropped, not
  // kept for later.
  if (place->active()) loop.routines.start(this, std::move(routine));
  else logError("a routine can't run on " + place->name + ", which isn't active");
}

void Component::stopRoutines() { loop.routines.end(this); }

void show(const Ref<SceneObject>& object, bool on) {
  if (object) object->setActive(on);
}
void show(const Ref<Component>& component, bool on) {
  // Switches the whole object with all its components; enable() is for the component alone.
  if (component) component->object().setActive(on);
}
