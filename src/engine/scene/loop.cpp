/*
 * Advances the game by one frame in each step(): fixed steps first, then updates, timers, late
 * updates and drawing, with destruction last. A component reaches the hook lists through
 * `starting`: hook() queues it there until startNew() has called its onStart(), and from then on
 * each() calls it in its phases. Objects leave in two stages: destroyEnded() empties `leaving` and
 * `leavingComponents`, and the end() overloads run the last hooks and fill `graves`. Memory is
 * freed only after those hooks. Searches walk the trees below `roots_` level by level.
 */
#include "engine/scene/loop.h"

#include <algorithm>

#include "engine/core/text.h"
#include "engine/scene/moments.h"
#include "engine/scene/starting.h"

Loop loop;

void Loop::step(double seconds) {
  ++frame;
  realDelta = float(seconds);
  realTime += seconds;
  // With a captureRate of 50, a frame lasts 0.02 s of game time before scaling, whatever `seconds`
  // says. Without one, a frame of 2 s counts as 1/3 s.
  const double length = (captureRate > 0 ? 1.0 / captureRate : std::min(seconds, double(longest))) * scale;
  time += length;
  delta = float(length);
  onBegin();
  startNew();
  // Catches up with game time in whole steps. If fixedTime is level with time and a frame adds
  // 0.05, two steps of 0.02 run and the remaining 0.01 waits for the next frame.
  while (fixedTime + fixedStep <= time) {
    fixedTime += fixedStep;
    delta = fixedStep;
    onFixed();
    each(0, [](Component* component) { component->onFixed(); });
    onFixedMotion();
    onPhysics();
    routines.run(Phase::fixed);
  }
  delta = float(length);
  // Again, so that components queued during the fixed steps get onStart() before the update.
  startNew();
  each(1, [](Component* component) { component->onUpdate(); });
  routines.run(Phase::update);
  runTimers();
  onMotion();
  each(2, [](Component* component) { component->onLate(); });
  routines.run(Phase::late);
  onDraw();
  routines.run(Phase::end);
  onEnd();
  destroyEnded();
}

// --- per-frame hooks

void Loop::hook(Component* component, bool on) {
  // Not started yet: startNew() calls hook() again after onStart().
  if (on && !component->started) return starting.push_back(component);
  for (int phase = 0; phase < 3; ++phase) {
    if (!(component->hooks >> phase & 1)) continue;
    uint32_t& slot = component->slots[phase];  // index + 1; 0: not in the list
    if (on && !slot) {
      hooked[phase].push_back(component);
      slot = uint32_t(hooked[phase].size());
    } else if (!on && slot) {
      // Leaves a gap instead of erasing: the other slots stay right, and an each() that is running
      // can go on. each() closes the gaps.
      hooked[phase][std::exchange(slot, 0) - 1] = nullptr;
    }
  }
}

// The try block surrounds the inner loop, so it is entered again only after an exception. The
// component that threw is skipped and the rest still get their call. The list is read by index
// because a call may add to it and move its memory.
template <class Call> void Loop::each(int phase, Call call) {
  std::vector<Component*>& all = hooked[phase];
  const size_t count = all.size();  // components added meanwhile begin the next time
  constexpr size_t ahead = 8;
  size_t gone = 0;
  for (size_t i = 0; i < count;) {
    try {
      for (; i < count; ++i) {
        if (i + ahead < count) __builtin_prefetch(all[i + ahead]);  // the components are scattered in memory
        if (Component* component = all[i]) call(component);
        else ++gone;
      }
    } catch (...) {
      report("update");
      ++i;
    }
  }
  // Closing the gaps moves the entries behind them, so the slots have to be numbered again.
  if (gone) {
    std::erase(all, nullptr);
    for (size_t i = 0; i < all.size(); ++i) all[i]->slots[phase] = uint32_t(i + 1);
  }
}

static bool starts = false;
bool isOnStartRunning() { return starts; }

void Loop::startNew() {
  for (size_t i = 0; i < starting.size(); ++i) {  // onStart() may add more
    // A copy, because onStart() may make `starting` grow and move its elements. Entries that are
    // gone, asleep or already started are dropped.
    const Ref<Component> component = starting[i];
    if (!component || !component->awake || component->started) continue;
    // Set before onStart(), so that a hook() call from inside it doesn't queue the component a
    // second time.
    component->started = true;
    starts = true;
    guarded("start", [&] { component->onStart(); });
    starts = false;
    if (component && component->awake) hook(component.get(), true);
  }
  starting.clear();
}

// --- timed calls

void Loop::after(double seconds, Callback<> call, Clock clock, double period) {
  timers.push_back(new Timer{dueIn(clock == Clock::game ? time : realTime, seconds), period, std::move(call), clock});
}

void Loop::runTimers() {
  // Timers added by a call wait for the next frame. `timer` stays valid while the list grows, as
  // each Timer has its own allocation.
  for (size_t i = 0, count = timers.size(); i < count; ++i) {
    Timer& timer = *timers[i];
    const double now = timer.clock == Clock::game ? time : realTime;
    if (!timer.on || now < timer.due) continue;
    // Moved on before the call, so a call that fails isn't repeated. With a period of 1 and due at
    // 5, a call at 5.2 makes it 6, but one at 20 makes it 19.
    if (timer.period > 0)
      timer.due = std::max(timer.due + timer.period, now - timer.period);  // a timer that is far behind skips the missed calls
    else timer.on = false;
    guarded("timer", [&] { timer.call(); });
  }
  // Deleting inside the condition works because it is evaluated exactly once for each timer.
  std::erase_if(timers, [](Timer* timer) {
    const bool over = !timer->on || !timer->call;
    if (over) delete timer;
    return over;
  });
}

// --- pause, focus and quit

template <class Call> void Loop::tellAll(Call call) {
  // The list is made before the first call, so a Ref in it can be null by its turn.
  for (const Ref<Component>& component : findAll<Component>())
    if (component) guarded("application", [&] { call(*component); });
}
void Loop::pause(bool on) {
  tellAll([on](Component& component) { component.onPause(on); });
}
void Loop::focus(bool on) {
  tellAll([on](Component& component) { component.onFocus(on); });
}
void Loop::quit() {
  tellAll([](Component& component) { component.onQuit(); });
}

// --- search

Ref<SceneObject> Loop::find(std::string_view path) const {
  // For "a/b/c", looks for an "a" at any depth that has a child "b/c". An "a" without one doesn't
  // end the search.
  const size_t slash = path.find('/');
  const std::string_view first = path.substr(0, slash),
                         rest = slash == std::string_view::npos ? std::string_view() : path.substr(slash + 1);
  std::vector<SceneObject*> all = roots_;
  for (size_t i = 0; i < all.size(); ++i) {
    if (all[i]->name == first)
      if (const Ref<SceneObject> found = rest.empty() ? Ref<SceneObject>(all[i]) : all[i]->child(rest)) return found;
    all.insert(all.end(), all[i]->children().begin(), all[i]->children().end());
  }
  return nullptr;
}

Ref<SceneObject> Loop::findTagged(std::string_view tag) const {
  const std::vector<Ref<SceneObject>> all = findAllTagged(tag);
  return all.empty() ? nullptr : all[0];
}

std::vector<Ref<SceneObject>> Loop::findAllTagged(std::string_view tag) const {
  std::vector<Ref<SceneObject>> found;
  std::vector<SceneObject*> all = roots_;
  for (size_t i = 0; i < all.size(); ++i) {
    // The children aren't added either, so everything below an inactive object is left out.
    if (!all[i]->active()) continue;
    if (all[i]->tag == tag) found.push_back(all[i]);
    all.insert(all.end(), all[i]->children().begin(), all[i]->children().end());
  }
  return found;
}

// --- destruction

// Destroys an object and everything below it. In their last hooks, Refs to these objects still work. If a hook attaches new objects below,
// they are destroyed, too.
void Loop::end(SceneObject* top) {
  std::vector<SceneObject*> objects;
  // Repeats until a pass finds no component that isn't ending yet. That last pass also leaves the
  // complete list in `objects`, with what the hooks have attached.
  for (bool more = true; more;) {
    objects.assign(1, top);
    std::vector<Component*> components;
    for (size_t i = 0; i < objects.size(); ++i) {
      SceneObject* object = objects[i];
      lifeOf(object)->ending = lifeOf(object)->here = true;
      objects.insert(objects.end(), object->children_.begin(), object->children_.end());
      for (Component* component : object->components)
        if (!lifeOf(component)->ending) components.push_back(component);
    }
    end(components);
    more = !components.empty();
  }
  for (SceneObject* object : objects) {
    for (Component* component : object->components) end(static_cast<Owned*>(component));
    end(static_cast<Owned*>(object));
  }
}

void Loop::end(const std::vector<Component*>& components) {
  // All are marked before the first hook runs, and every onDisable() comes before the first
  // onDestroy().
  for (Component* component : components) lifeOf(component)->ending = lifeOf(component)->here = true;
  for (Component* component : components)
    if (std::exchange(component->awake, false)) guarded("disable", [&] { component->onDisable(); });
  for (Component* component : components)
    if (component->created) guarded("destroy", [&] { component->onDestroy(); });
  for (Component* component : components) {
    // After the hooks, so that no list or routine keeps a component that is about to be freed.
    hook(component, false);
    routines.end(component);
  }
}

void Loop::end(Owned* object) {
  lifeOf(object)->here = false;
  graves.push_back(object);
}

void Loop::destroyEnded() {
  // Each batch is moved out first, as hooks may append to these lists while it is being worked
  // through.
  while (!leaving.empty() || !leavingComponents.empty()) {  // hooks may destroy more
    for (const Ref<SceneObject>& object : std::exchange(leaving, {})) end(object.operator->());
    for (const Ref<Component>& component : std::exchange(leavingComponents, {})) {
      end(std::vector<Component*>{component.operator->()});
      end(static_cast<Owned*>(component.operator->()));
    }
  }
  for (Object* object : std::exchange(graves, {})) delete object;
}

void Loop::clear() {
  while (!roots_.empty()) {  // last hooks may create more
    while (!roots_.empty()) destroy(Ref<SceneObject>(roots_.back()));
    destroyEnded();
  }
  // Components can be waiting in `leavingComponents` even if there were no roots.
  destroyEnded();
  routines.end(nullptr);  // routines whose owners are gone, but weren't components
  destroyEnded();
  for (Timer* timer : std::exchange(timers, {})) delete timer;
  scene = nullptr;
}
