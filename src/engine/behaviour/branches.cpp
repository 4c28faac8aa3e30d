// The tasks that run other tasks.
#include "engine/behaviour/tree.h"

namespace behaviour {
namespace {

class Branch : public Task {};
DESCRIBE("behaviour.Branch", Branch, Task);

// Which tasks are aborted when a condition's answer changes: the branch's own later children, the branches after it, or both.
enum class Abort { none, self, later, both };
DESCRIBE_ENUM("behaviour.Abort", Abort, none, self, later, both);

// Runs its children one after the other, as long as each ends with the status that goesOn returns.
class InOrder : public Branch {
 public:
  Abort aborts = Abort::none;

 protected:
  virtual TaskStatus goesOn() const { return Success; }
  void onStart() override { current = 0; }

  TaskStatus onUpdate() override {
    lookBack();
    for (; current < children.size(); ++current)
      if (const TaskStatus outcome = children[current]->tick(); outcome != goesOn()) return outcome;
    return goesOn();
  }

  bool abortsLater() override {
    if (aborts != Abort::later && aborts != Abort::both) return false;
    for (size_t i = 0; i <= current && i < children.size(); ++i)
      if (children[i]->hasChanged()) return true;
    return false;
  }

 private:
  void lookBack() {
    const bool watchesOwn = aborts == Abort::self || aborts == Abort::both;
    for (size_t i = 0; i < current; ++i)
      if ((watchesOwn && children[i]->hasChanged()) || children[i]->abortsLater()) children[std::exchange(current, i)]->abort();
  }
  size_t current = 0;
};
DESCRIBE("behaviour.sequence", InOrder, Branch, aborts);

class Selector : public InOrder {
  TaskStatus goesOn() const override { return Failure; }
};
DESCRIBE("behaviour.selector", Selector, InOrder);

// Runs all its children at the same time, until one fails or all have succeeded. A race ends with the first child that ends.
class Parallel : public Branch {
 public:
  bool race = false;

 private:
  void onStart() override { left = children; }
  TaskStatus onUpdate() override {
    for (size_t i = 0; i < left.size();) {
      const TaskStatus outcome = left[i]->tick();
      if (outcome == Running) ++i;
      else if (outcome == Failure || race) return outcome;
      else left.erase(left.begin() + int(i));
    }
    return left.empty() ? Success : Running;
  }
  void onEnd() override {
    for (const Ref<Task>& child : std::exchange(left, {})) child->abort();
  }
  std::vector<Ref<Task>> left;
};
DESCRIBE("behaviour.parallel", Parallel, Branch, race);

// Runs its children in a sequence, and repeats that: forever, `times` times, or until they succeed.
class Repeat : public InOrder {
 public:
  Shared<int> times;
  bool untilSuccess = false;

 private:
  void onStart() override {
    rounds = 0;
    InOrder::onStart();
  }
  TaskStatus onUpdate() override {
    if (children.empty()) return Success;
    for (TaskStatus outcome; (outcome = InOrder::onUpdate()) != Running; InOrder::onStart())
      if (++rounds == *times || (untilSuccess && outcome == Success)) return outcome;
    return Running;
  }
  int rounds = 0;
};
DESCRIBE("behaviour.repeat", Repeat, InOrder, times, untilSuccess);

class Invert : public InOrder {
  TaskStatus onUpdate() override {
    const TaskStatus outcome = InOrder::onUpdate();
    return outcome == Running ? Running : verdict(outcome == Failure);
  }
  bool hasChanged() override { return !children.empty() && children.front()->hasChanged(); }
};
DESCRIBE("behaviour.invert", Invert, InOrder);

// Succeeds even if its children fail.
class Attempt : public InOrder {
  TaskStatus onUpdate() override { return InOrder::onUpdate() == Running ? Running : Success; }
};
DESCRIBE("behaviour.attempt", Attempt, InOrder);

}  // namespace
}  // namespace behaviour
