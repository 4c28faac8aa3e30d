#include "engine/scene/routine.h"

#include <stdexcept>
#include <unordered_set>

#include "engine/core/callback.h"
#include "engine/scene/loop.h"
#include "engine/scene/moments.h"

// The owners of all tasks, each once for every task. Most components own no task, so ending their routines needs no search.
static std::unordered_multiset<const Object*>& taskOwners() {
  static auto& all = *new std::unordered_multiset<const Object*>;  // outlives the last task
  return all;
}

// One routine, with all routines that it awaits. Only the innermost one really waits.
struct Task {
  Task(Routine routine, Watch owner) : routine(std::move(routine)), owner(std::move(owner)) { taskOwners().insert(startedBy); }
  Task(const Task&) = delete;
  ~Task() { taskOwners().erase(taskOwners().find(startedBy)); }

  Routine routine;
  Watch owner;
  const Object* const startedBy = owner.get();  // still known when the owner is gone
  Routine::promise_type* innermost = nullptr;
  Phase phase = Phase::update;
  double due = 0;
  bool real = false, ready = true, over = false, running = false;
};

void Routine::promise_type::finish() noexcept {
  task->innermost = waiting;  // null: the whole routine is over
  task->ready = true;
}

void Routine::suspend(promise_type& waiting) {
  promise_type& inner = handle.promise();
  inner.task = waiting.task;
  inner.waiting = &waiting;
  inner.task->innermost = &inner;
  inner.task->ready = true;
}

void Wait::suspend(Routine::promise_type& waiting) {
  Task& task = *waiting.task;
  task.phase = phase;
  task.real = real;
  task.due = dueIn(real ? loop.realTime : loop.time, seconds);
  task.ready = false;
}

void Routines::start(Watch owner, Routine routine) {
  if (!owner) return;
  if (routine.handle.promise().lambda) throw std::logic_error("a routine's lambda is called before it is run: its captures would be gone");
  tasks.push_back(new Task(std::move(routine), std::move(owner)));
  Task& task = *tasks.back();
  task.innermost = &task.routine.handle.promise();
  task.innermost->task = &task;
  resume(task);
}

// Runs until the innermost routine waits for something. A loop, not a chain of resumes: a chain grows the stack in debug builds.
void Routines::resume(Task& task) {
  ++depth;
  task.running = true;
  while (task.ready && !task.over && task.owner) {
    // An awaited routine whose object is gone counts as finished.
    for (auto* routine = task.innermost; routine; routine = routine->waiting)
      if (routine->owned && !routine->owner) task.innermost = routine->waiting;
    if (!task.innermost) break;
    task.ready = false;
    Routine::Handle::from_promise(*task.innermost).resume();
  }
  task.running = false;
  if (task.ready || !task.owner) task.over = true;
  if (const std::exception_ptr error = task.over ? std::exchange(task.routine.handle.promise().error, nullptr) : nullptr) {
    try {
      std::rethrow_exception(error);
    } catch (...) {
      report("routine");
    }
  }
  --depth;
  clean();
}

void Routines::run(Phase phase) {
  ++depth;
  for (size_t i = 0, count = tasks.size(); i < count; ++i) {
    Task& task = *tasks[i];
    if (task.over || task.running || task.phase != phase) continue;
    if (!task.owner) task.over = true;
    else if ((task.real ? loop.realTime : loop.time) >= task.due) {
      task.ready = true;
      resume(task);
    }
  }
  --depth;
  clean();
}

void Routines::end(const Object* owner) {
  if (owner && !taskOwners().contains(owner)) return;
  bool any = false;
  for (Task* task : tasks)
    if (owner ? task->startedBy == owner : !task->owner) any = task->over = true;
  if (any) clean();
}

// Deletes finished tasks. One that is still running can't be destroyed yet: it goes at its next wait.
void Routines::clean() {
  if (depth) return;
  std::vector<Task*> over;  // their destructors may start or end other tasks
  for (Task*& task : tasks)
    if (task->over && !task->running) over.push_back(std::exchange(task, nullptr));
  std::erase(tasks, nullptr);
  for (Task* task : over) delete task;
}
