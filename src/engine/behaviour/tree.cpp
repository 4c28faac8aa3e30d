/*
 * Builds a tree of tasks from a plan in JSON and runs it tick by tick. Building fills a flat list
 * whose first entry is the root. A tick enters at the root, each branch passes it on to its
 * children, and the resulting status comes back up. A stop or restart that is asked for during a
 * tick is only noted, and carried out once the root has returned, so that no task is ended while
 * it still runs.
 */
#include "engine/behaviour/tree.h"

#include "engine/core/asset_reference.h"
#include "engine/core/log.h"

DESCRIBE("behaviour.Task", behaviour::Task, void, name);
DESCRIBE("BehaviourPlan", BehaviourPlan, void, root, variables, given);
DESCRIBE("BehaviourTree", BehaviourTree, void, plan, group);

namespace behaviour {
SceneObject& Task::object() const { return owner->object(); }
float Task::now() const { return float(owner->time); }

TaskStatus Task::tick() {
  // After a stop, tasks do nothing more in this tick. Running keeps the branches from going on to
  // their next child.
  if (owner->stopping) return Running;
  if (status != Running) {
    // A task starts at most once per tick. If a repeated child succeeds at once in tick 7, its
    // second start returns Running and waits for tick 8, so the repeat can't loop forever.
    if (std::exchange(startedIn, owner->ticks) == owner->ticks) return Running;
    status = Running;
    onStart();
  }
  status = onUpdate();
  if (status != Running) onEnd();
  return status;
}

// Ends the children before the task's own onEnd. The status is changed first, so a second abort,
// as from Parallel::onEnd, does nothing.
void Task::abort() {
  if (status != Running) return;
  status = Inactive;
  for (const Ref<Task>& child : children) child->abort();
  onEnd();
}

// Asks a finished condition again without onStart or onEnd, and keeps the old status. Running
// isn't an answer, so it's no change.
bool Task::hasChanged() {
  if (!isCondition() || (status != Success && status != Failure)) return false;
  const TaskStatus answer = onUpdate();
  return answer != Running && answer != status;
}
}  // namespace behaviour

// --- building

static const Type* taskNamed(std::string_view name) {
  // Collected once, at the first call, under the part after the last dot: "behaviour.sequence" is
  // found as "sequence".
  static const std::map<std::string_view, const Type*> kinds = [] {
    std::map<std::string_view, const Type*> found;
    for (const Type* type : Type::every())
      if (type->make && type->is(Described<behaviour::Task>::type)) found[type->name.substr(type->name.rfind('.') + 1)] = type;
    return found;
  }();
  const auto found = kinds.find(name);
  return found == kinds.end() ? nullptr : found->second;
}

void BehaviourTree::build() {
  // Has to come before the list is cleared, as finish needs its first task.
  stop();
  all.clear();
  variables.clear();
  events.clear();
  time = 0;
  if (!plan) return;
  building = this;
  makeTask(plan->root);
  building = nullptr;
  // Only now do all tasks have their children and parameters.
  for (const Ref<Task>& task : all) task->onAwake();
}

// Creates a task. A node's first key is the kind of task. Its value is the task's parameters or, for a branch, the list of its children.
// All further keys are parameters of the branch.
Ref<behaviour::Task> BehaviourTree::makeTask(const Json& node) {
  if (isAssetReference(node)) {
    // The other plan's root takes the place of this node, but its tasks still get the given values
    // of this tree's plan.
    const Ref<BehaviourPlan> branch = cast<BehaviourPlan>(assetNamed(node["asset"].str(), *Described<BehaviourPlan>::type));
    return branch ? makeTask(branch->root) : nullptr;
  }
  const Type* type = node.members().empty() ? nullptr : taskNamed(node.members().front().first);
  if (!type) {
    logError(format("{0}: {1} is no task", object().name, node.dump().substr(0, 60)));
    return nullptr;
  }

  const auto& [kind, content] = node.members().front();
  const Ref<Task> task = cast<Task>(makeRecord(*type));
  task->owner = this;
  task->name = kind;
  // Added before its children are made, so the root is at the front.
  all.push_back(task);
  // The plan's given values come first, so the node's own can replace them. Not every task has a
  // member for each, so unknown ones are passed over.
  configure(*task, plan->given, false);
  if (!type->is(taskNamed("Branch"))) {
    configure(*task, content, true);
    return task;
  }

  configure(*task, Json::members({node.members().begin() + 1, node.members().end()}), true);
  // A single child may stand without a list.
  for (const Json& child : content.isArray() ? content.items() : std::vector<Json>(1, content))
    if (const Ref<Task> made = makeTask(child)) task->children.push_back(made);
  return task;
}

void BehaviourTree::configure(Task& task, const Json& parameters, bool mustKnowAll) {
  const Type& type = *Type::of(task);
  for (const auto& [key, value] : parameters.members()) {
    const Member* member = type.member(key);
    // A value that can't be read is logged in both cases, an unknown key only if mustKnowAll is
    // set.
    if (member ? !readMember(*member, type.from(&task), value) : mustKnowAll)
      logError(format("{0}: {1} can't take {2}: {3}", object().name, type.name, key, value.dump()));
  }
}

// --- running

void BehaviourTree::start() {
  if (stopping) restarting = true;
  else if (!all.empty()) result = TaskStatus::Running;
}

void BehaviourTree::stop() {
  // A stop also takes back an earlier restart from the same tick.
  restarting = false;
  if (ticking) stopping = true;
  else if (result == TaskStatus::Running) finish(TaskStatus::Inactive);
}

void BehaviourTree::tick(float seconds) {
  if (result != TaskStatus::Running || ticking) return;
  time += seconds;
  ++ticks;
  ticking = true;
  const TaskStatus outcome = all.front()->tick();
  ticking = false;
  // A stop wins over the outcome of the same tick. The restart comes last, or finish would
  // overwrite its Running.
  if (std::exchange(stopping, false)) finish(TaskStatus::Inactive);
  else if (outcome != TaskStatus::Running) finish(outcome);
  if (std::exchange(restarting, false)) start();
}

void BehaviourTree::finish(TaskStatus with) {
  result = with;
  // Does nothing if the root has ended by itself. After a stop, it ends the tasks that still run.
  all.front()->abort();
  for (const Ref<Task>& task : all) task->onComplete();
}

// Tries the variable as text, whole number and float in turn. An unknown name is passed over
// without a message.
void BehaviourTree::setFromText(const std::string& name, const std::string& value) {
  bool understood = true;
  if (std::string* words = variable<std::string>(name)) *words = value;
  else if (int* whole = variable<int>(name)) understood = read(Json(value), *whole);
  else if (float* number = variable<float>(name)) understood = read(Json(value), *number);
  if (!understood) logError(format("{0}: \"{1}\" is no number for {2}", object().name, value, name));
}
