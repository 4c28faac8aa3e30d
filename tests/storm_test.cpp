// Hooks, handlers, timers and routines do random things to random objects, thousands of times.

#include <doctest/doctest.h>

#include <random>
#include <source_location>

#include "engine/core/log.h"
#include "engine/scene/loop.h"

// Puts the scene loop under random load and checks that lifecycle hooks still arrive in a legal
// order. Each Actor tracks its own state; its hooks, event handler, timers and routine check that
// state, then call anything(), which may create, move, copy, disable or destroy actors while the
// caller is still running. The list of actors and the counters are shared by these nested calls,
// and the test case steps the loop between them.
static std::mt19937 dice(1);
static int pick(int below) { return int(dice() % unsigned(below)); }
static std::vector<Ref<struct Actor>> actors;
static Event<int> news;
static int depth, wrong, updates, budget;
static void anything();

struct Actor : Component {
  enum { none, created, enabled, disabled, destroyed } state = none;
  bool started = false;
  std::string text = std::string(40, 'x');
  Ref<Actor> friendOf;
  void expect(bool right, std::source_location at = std::source_location::current()) {
    // The text length is a second test: memory that no longer holds a live actor is unlikely to
    // show 40. Only the first failure is reported, because wrong++ then no longer yields zero.
    if ((!right || text.size() != 40) && !wrong++) FAIL_CHECK(std::string(at.function_name()) << " in state " << state);
  }
  void onCreate() override {
    expect(state == none);
    state = created;
    anything();
  }
  void onEnable() override {
    expect(state == created || state == disabled);
    state = enabled;
    anything();
  }
  void onStart() override {
    expect(state == enabled && !started);
    started = true;
    anything();
  }
  void onUpdate() override {
    expect(state == enabled && started && object().active());
    ++updates;
    if (!pick(40)) anything();
  }
  void onDisable() override {
    expect(state == enabled);
    state = disabled;
    anything();
  }
  void onDestroy() override {
    // A state of created is legal too: an actor on an inactive object can be destroyed before it
    // was ever enabled.
    expect(state == disabled || state == created);
    state = destroyed;
    anything();
  }
  void hear(int) {
    expect(state != destroyed);
    anything();
  }
  // The words are taken by value, so each nested routine owns its copy across the waits.
  Routine live(std::string words) {
    while (pick(6)) {
      if (!pick(4)) co_await live(words);
      else co_await frame(Phase(pick(4)));
      expect(state != destroyed && words.size() == 60);
      if (!pick(3)) anything();
    }
    if (!pick(5)) throw 1;
  }
  using Component::after;
  using Component::run;
};
DESCRIBE("Actor", Actor, void, friendOf, text);

static void anything() {
  // Hooks call back into this function, so depth ends the nesting after seven levels and budget
  // limits the calls per frame.
  if (depth > 6 || --budget < 0 || pick(3) == 0) return;
  ++depth;
  const Ref<Actor> one = actors.empty() ? nullptr : actors[size_t(pick(int(actors.size())))];
  const Ref<Actor> other = actors.empty() ? nullptr : actors[size_t(pick(int(actors.size())))];
  if (!one || !other || actors.size() < 20)
    actors.push_back(create("a", one ? Ref<SceneObject>(&one->object()) : nullptr, pick(4))->add<Actor>());
  else switch (pick(14)) {
      case 0: destroy(Ref<SceneObject>(&one->object())); break;
      case 1: destroyNow(Ref<SceneObject>(&one->object())); break;
      case 2: destroy(Ref<Component>(one)); break;
      case 3:
      case 4: one->object().setActive(pick(2)); break;
      case 5: one->enable(pick(2)); break;
      case 6: actors.push_back(one->object().add<Actor>()); break;
      case 7:
        // Without this test an object could become its own ancestor.
        if (!other->object().below(one->object())) one->object().setParent(&other->object(), pick(2));
        break;
      case 8:
        // A copy can bring children along, so the limit stops runaway growth.
        if (actors.size() < 300) actors.push_back(instantiate(&one->object(), &other->object())->get<Actor>());
        break;
      case 9: news.add(one.get(), &Actor::hear); break;
      case 10: news.remove(one.get(), &Actor::hear); break;
      case 11: news(1); break;
      case 12: one->after(float(pick(3)) / 10, [one = one.get()] { one->hear(1); }); break;
      case 13:
        if (one->object().active()) one->run(one->live(std::string(60, 'y')));
        break;
    }
  --depth;
}

TEST_CASE("no destroyed object is called, and no hook runs twice or out of order") {
  for (int frame = 0; frame < 60000; ++frame) {
    if (wrong) break;
    if (frame % 2000 == 0) dice.seed(unsigned(frame));
    budget = 100;
    anything();
    loop.step(0.05);
    std::erase_if(actors, [](auto& actor) { return !actor; });
    if (frame % 500 == 0) loop.clear();
  }
  loop.clear();
  CHECK(wrong == 0);
  // Guards against a storm that passes because hardly anything ran.
  CHECK(updates > 100000);
  CHECK(loop.routines.count() == 0);
  // The throw in live() is expected to show up as this error; others fail the test.
  for (const std::string& error : takeErrors())
    if (error != "routine: unknown error") FAIL(error);
}
