// Behaviour trees: tasks that run tick by tick, in the order that their branches define. docs/behaviour.md explains how to write one.
#pragma once
#include <any>
#include <map>
#include <memory>

#include "engine/scene/scene.h"

class BehaviourTree;
enum class TaskStatus { Inactive, Failure, Success, Running };

namespace behaviour {
class Task : public Object {
 public:
  using enum TaskStatus;
  std::string name;
  std::vector<Ref<Task>> children;

  TaskStatus tick();  // starts it if it isn't running, but only once in each tick of the tree
  void abort();
  virtual bool hasChanged();  // true: a condition would now give another answer
  virtual bool abortsLater() { return false; }

 protected:
  virtual void onAwake() {}
  virtual void onStart() {}
  virtual TaskStatus onUpdate() { return Success; }
  virtual void onEnd() {}
  virtual void onComplete() {}  // the whole tree has finished or was stopped
  virtual bool isCondition() const { return false; }

  static TaskStatus verdict(bool success) { return success ? Success : Failure; }
  BehaviourTree& tree() const { return *owner; }
  SceneObject& object() const;
  float now() const;  // the tree's clock, which runs only while the tree is ticked

 private:
  friend class ::BehaviourTree;
  BehaviourTree* owner = nullptr;
  TaskStatus status = Inactive;
  int startedIn = -1;
};
}  // namespace behaviour

// The definition of a tree, as content writes it.
struct BehaviourPlan : Object {
  Json root;
  Json variables;  // their initial values
  Json given;      // default parameters for all tasks that have them
};

class BehaviourTree : public Component {
 public:
  using Task = behaviour::Task;
  Ref<BehaviourPlan> plan;
  int group = 0;  // distinguishes several trees on one object

  void build();  // creates new tasks and variables
  void start();
  void stop();  // called during a tick, it takes effect at the end
  void tick(float seconds);
  TaskStatus status() const { return result; }
  const std::vector<Ref<Task>>& tasks() const { return all; }

  // Returns a variable, whose type is that of the first parameter that uses it. Null: there is none of type T.
  template <class T> T* variable(const std::string& name) {
    const auto found = variables.find(name);
    const auto* cell = found == variables.end() ? nullptr : std::any_cast<std::shared_ptr<T>>(&found->second);
    return cell ? cell->get() : nullptr;
  }
  void setFromText(const std::string& name, const std::string& value);  // for texts and numbers; other variables don't change

  // Events are delivered immediately.
  Event<const Any&, const Any&>& event(const std::string& name) { return events[name]; }
  void send(const std::string& name, const Any& first = {}, const Any& second = {}) { event(name)(first, second); }

  void onDisable() override { stop(); }

 private:
  friend Task;
  template <class T> friend class Shared;
  Ref<Task> makeTask(const Json& node);
  void configure(Task& task, const Json& parameters, bool mustKnowAll);
  void finish(TaskStatus with);

  static inline BehaviourTree* building = nullptr;
  std::map<std::string, std::any> variables;
  std::map<std::string, Event<const Any&, const Any&>> events;
  std::vector<Ref<Task>> all;  // the root first
  TaskStatus result = TaskStatus::Inactive;
  double time = 0;
  int ticks = 0;
  bool ticking = false, stopping = false, restarting = false;
};

// A task's parameter: a fixed value or, written "$name", a variable of its tree.
template <class T> class Shared {
 public:
  Shared(T value = {}) : own(std::move(value)) {}
  T& operator*() { return cell ? *cell : own; }
  const T& operator*() const { return cell ? *cell : own; }
  bool bound() const { return bool(cell); }

  bool readFrom(const Json& from) {
    if (from.str().starts_with('$')) return bind(from.str().substr(1));
    cell = nullptr;
    return kindOf<T>.read(kindOf<T>, &own, from);
  }

 private:
  bool bind(const std::string& name) {
    BehaviourTree& tree = *BehaviourTree::building;
    const auto [entry, fresh] = tree.variables.try_emplace(name, std::make_shared<T>());
    const auto* held = std::any_cast<std::shared_ptr<T>>(&entry->second);
    if (!held) return false;
    cell = *held;
    const Json* first = tree.plan->variables.find(name);
    return !fresh || !first || kindOf<T>.read(kindOf<T>, cell.get(), *first);
  }

  T own;
  std::shared_ptr<T> cell;
};
template <class T> bool read(const Json& from, Shared<T>& to) { return to.readFrom(from); }
template <class T> Json write(const Shared<T>& value) { return kindOf<T>.write(kindOf<T>, &*value); }
