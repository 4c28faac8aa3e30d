// Scene objects and the components that make them do something.
#pragma once
#include <string>
#include <vector>

#include "engine/core/callback.h"
#include "engine/core/describe.h"
#include "engine/core/math.h"
#include "engine/scene/routine.h"

class SceneObject;
enum class Clock : uint8_t { game, real };  // game time stops while a battle is paused

// Hooks run in the order create, enable, start, then fixed, update and late each frame, disable, destroy.
// onCreate() waits until the object is first active, so the constructor alone must leave a usable component.
class Component : public Owned {
 public:
  Component();
  virtual void onCreate() {}
  virtual void onEnable() {}
  virtual void onStart() {}  // before the component's first onFixed() or onUpdate()
  virtual void onFixed() {}
  virtual void onUpdate() {}
  virtual void onLate() {}
  virtual void onDisable() {}
  virtual void onDestroy() {}
  virtual void onChildrenChanged() {}
  virtual void onParentChanged() {}
  virtual void onPause(bool) {}  // the player left the game, or came back
  virtual void onFocus(bool) {}
  virtual void onQuit() {}
  virtual void onTaken() {}  // it was taken from a pool
  virtual void onReturned() {}

  SceneObject& object() const { return *place; }
  bool enabled() const { return wanted; }
  void enable(bool on);
  bool running() const { return awake; }  // enabled, on an active object

  // Timed calls run on hidden objects too, and end with the component.
  template <class F> void after(double seconds, F call, Clock clock = Clock::game) { timer(seconds, 0, {this, call}, clock); }
  template <class F> void every(double seconds, F call, double first, Clock clock = Clock::game) {
    timer(first, seconds, {this, call}, clock);
  }
  template <class F> void cancel(F call) { cancelCall(operation(call)); }
  template <class F> bool waiting(F call) const { return waitingFor(operation(call)); }
  void cancelAll();
  // Routines end with the component and with its object's deactivation.
  void run(Routine routine);
  template <class F> requires requires(F routine) {
    { routine() } -> std::same_as<Routine>;
  } void run(F routine) {
    run(Routine::keep(std::move(routine)));
  }
  void stopRoutines();

 private:
  friend class SceneObject;
  friend class Loop;
  friend Ref<SceneObject> instantiate(const Ref<SceneObject>& original, const Ref<SceneObject>& parent);
  friend void destroy(const Ref<Component>&);
  void timer(double first, double period, Callback<> call, Clock clock);
  void cancelCall(Operation call);
  bool waitingFor(Operation call) const;

  SceneObject* place;
  uint8_t hooks = 0;
  bool wanted = true, created = false, awake = false, started = false;
  uint32_t slots[3] = {};
};

class SceneObject : public Owned {
 public:
  std::string name, tag;
  int layer = 0;             // 0 to 31
  Pose local;                // relative to its parent
  class Box* box = nullptr;  // its rectangle, if it is part of the interface

  int id() const { return id_; }  // unique in this run of the game
  Ref<SceneObject> parent() const { return parent_; }
  const std::vector<SceneObject*>& children() const { return children_; }
  Ref<SceneObject> child(std::string_view path) const;
  int index() const;  // its place among the parent's children
  void setIndex(int index);
  bool activeSelf() const { return wanted; }
  bool active() const { return active_; }
  void setActive(bool on);
  void setParent(const Ref<SceneObject>& parent, bool keepWorld = false);
  bool below(const SceneObject& other) const;  // also true for itself
  std::string path() const;

  Pose world() const;
  Vec3 position() const { return world().position; }
  void setWorld(const Pose& pose);
  void setPosition(Vec3 world);

  template <class T> Ref<T> add() {
    return static_cast<T*>(put([]() -> Component* { return ::new T(); }, hooksOf<T>()));
  }
  Ref<Component> add(const Type& type);
  std::vector<Ref<Component>> all() const;
  template <class T> Ref<T> get() const {
    for (Component* component : components)
      if (T* found = castTo<T>(component)) return found;
    return nullptr;
  }
  Ref<Component> get(const Type& type) const;
  template <class T> Ref<T> getOrAdd() {
    if (Ref<T> found = get<T>()) return found;
    return add<T>();
  }
  template <class T> Ref<T> getBelow(bool hidden = true) const {  // itself first, depth first
    if (!hidden && !active_) return nullptr;
    if (Ref<T> found = get<T>()) return found;
    for (SceneObject* child : children_)
      if (Ref<T> found = child->getBelow<T>(hidden)) return found;
    return nullptr;
  }
  template <class T> Ref<T> getAbove() const {
    for (const SceneObject* at = this; at; at = at->parent_)
      if (Ref<T> found = at->get<T>()) return found;
    return nullptr;
  }
  template <class T> void allBelow(std::vector<Ref<T>>& to, bool hidden = true) const {
    if (!hidden && !active_) return;
    for (Component* component : components)
      if (T* found = castTo<T>(component)) to.push_back(found);
    for (SceneObject* child : children_) child->allBelow(to, hidden);
  }
  template <class T> std::vector<Ref<T>> allBelow(bool hidden = true) const {
    std::vector<Ref<T>> all;
    allBelow(all, hidden);
    return all;
  }
  // Calls the operation of this name on every component that has it: on this object and, with `below`, on all objects below it.
  void send(std::string_view operation, std::span<const Any> arguments = {}, bool below = true);
  void tell(void (Component::*hook)());  // calls this hook of every component here and below

 private:
  friend class Component;
  friend class Loop;
  friend Ref<SceneObject> create(std::string name, const Ref<SceneObject>& parent, bool active);
  friend Ref<SceneObject> instantiate(const Ref<SceneObject>& original, const Ref<SceneObject>& parent);
  friend void destroy(const Ref<SceneObject>&);
  friend void destroy(const Ref<Component>&);
  friend void destroyNow(const Ref<SceneObject>&);
  SceneObject();
  Component* put(Component* (*make)(), uint8_t hooks);
  SceneObject* twin(Copies& copies) const;
  void wake(Component* component);
  void refresh();
  void hangBelow(const Ref<SceneObject>& parent);
  void leaveParent();
  void tellParentChanged(SceneObject* before);
  template <class Visit> void walk(Visit visit);  // parents first; leaves out new siblings of the current object

  int id_;
  SceneObject* parent_ = nullptr;
  std::vector<SceneObject*> children_;
  std::vector<Component*> components;
  bool wanted = true, active_ = false;
};

// Creates an object. Without a parent it belongs to the current scene, and is destroyed with it.
Ref<SceneObject> create(std::string name, const Ref<SceneObject>& parent = nullptr, bool active = true);
Ref<SceneObject> instantiate(const Ref<SceneObject>& original, const Ref<SceneObject>& parent = nullptr);
void keep(const Ref<SceneObject>& object);  // moves it out of all scenes, so that it outlives them
// Removes an object immediately from lists, layout, drawing and touch, and every Ref to it reads as null. Its last hooks run at the end of
// the frame.
void destroy(const Ref<SceneObject>& object);
void destroy(const Ref<Component>& component);
void destroyNow(const Ref<SceneObject>& object);  // runs its last hooks immediately; its memory is freed at the end of the frame

// Shows or hides an object. Null is allowed, and does nothing.
void show(const Ref<SceneObject>& object, bool on);
void show(const Ref<Component>& component, bool on);
