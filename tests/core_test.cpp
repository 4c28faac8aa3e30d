/*
 * Checks the object model: references, hooks, copies, events, timers and routines. Probes write
 * each hook and step to one shared trace, the loop is advanced by hand, and the trace is compared
 * with the exact order expected. Taking the trace or the errors also empties them, so a check
 * covers what happened since the last one. The loop is shared as well, and the Clean fixture
 * empties it around each test.
 */
#include <doctest/doctest.h>

#include <functional>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/scene/loop.h"

static std::string trace;
static std::string taken() { return std::exchange(trace, {}); }
static std::string errors() {
  std::string all;
  for (const std::string& error : takeErrors()) all += error + "\n";
  return all;
}

// The destructor refers to its own object, which raises the count again and drops it back to zero.
// The record must not be deleted a second time, so its name may appear in the trace just once.
struct Hero : Object {
  std::string name;
  Ref<Hero> friendOf;
  ~Hero() override {
    Ref<Hero> again = this;
    trace += "~" + name;
  }
};

// Its hooks go to the trace and then to on, through which a test can act or throw inside a hook.
struct Probe : Component {
  std::string tag;
  Ref<Probe> other;
  Ref<SceneObject> child;
  std::function<void(Probe&, const std::string&)> on;
  Event<int> changed;
  int seen = 0;
  void say(const std::string& hook) {
    trace += tag + hook + " ";
    if (on) on(*this, hook);
  }
  void onCreate() override { say("create"); }
  void onEnable() override { say("enable"); }
  void onStart() override { say("start"); }
  // Not written to the trace, since it would add an entry in each frame.
  void onUpdate() override {
    if (on) on(*this, "update");
  }
  void onDisable() override { say("disable"); }
  void onDestroy() override { say("destroy"); }
  void tick() { trace += tag + "tick "; }
  void take(int value) { seen += value; }

  using Component::after;
  using Component::cancel;
  using Component::every;
  using Component::run;

  Routine simple(int times) {
    for (int i = 0; i < times; ++i) {
      trace += tag + std::to_string(i) + " ";
      co_await frame();
    }
    trace += tag + "done ";
  }
  // The mark lives in the routine's own frame, so "unwound" shows when that frame is released,
  // whether the routine finished or was ended during a wait.
  Routine nested(std::string text, int times) {
    struct Mark {
      Probe* self;
      ~Mark() { trace += self->tag + "unwound "; }
    } mark{this};
    co_await simple(times);
    trace += text + " ";
  }
  Routine quick() { co_return; }
  // The awaited routine finishes without waiting. If each one resumed its caller by a nested call,
  // a large number would exhaust the stack.
  Routine many(int times) {
    for (int i = 0; i < times; ++i) co_await quick();
    trace += "many ";
  }
  Routine fails() {
    co_await frame();
    throw std::runtime_error("broken");
  }
  Routine catches() {
    try {
      co_await fails();
    } catch (const std::exception& error) {
      trace += std::string(error.what()) + " ";
    }
  }
  // Ending the object doesn't cut off the running code: it goes on to its next wait and is never
  // resumed from there.
  Routine endsItself(bool now) {
    co_await frame();
    now ? destroyNow(Ref<SceneObject>(&object())) : destroy(Ref<SceneObject>(&object()));
    trace += tag + "after ";
    co_await frame();
    trace += "never ";
  }
  Routine hidesItself() {
    co_await frame();
    object().setActive(false);
    trace += "hidden ";
    co_await frame();
    trace += "never ";
  }
  // Strings of 40 characters and more are normally too long to be stored inside the string object,
  // so a reference to a temporary that has gone would show. The loop's vector is a temporary too
  // and must live across the waits.
  Routine temporaries() {
    const std::string text(40, 'q');
    co_await nested(text + std::string(40, 'r'), 0);
    for (int n = 0; n < 2; ++n) co_await frame();
    co_await nested(text, 0);
    for (const std::string& piece : std::vector<std::string>{text, tag}) {
      co_await frame();
      trace += piece.substr(0, 1) + " ";
    }
  }
  Routine awaits(Ref<Probe> whom) {
    co_await whom->nested("other", 5);
    trace += tag + "goes on ";
  }
};
// Copies and bound handlers work through the members listed here; on and seen aren't among them.
DESCRIBE("Probe", Probe, void, tag, other, child, changed, tick, take);

// The object is created inactive, so that the tag is set before the create hook writes it.
static Ref<Probe> probe(std::string tag, Ref<SceneObject> parent = nullptr, bool active = true) {
  auto made = create(tag, parent, false)->add<Probe>();
  made->tag = tag;
  made->object().setActive(active);
  return made;
}

struct Clean {
  Clean() {
    loop.clear();
    taken();
    takeErrors();
  }
  // A test has to take the errors it expects, because any left over fail here, as does a routine
  // that outlives the cleared loop.
  ~Clean() {
    loop.clear();
    taken();
    CHECK(errors() == "");
    CHECK(loop.routines.count() == 0);
  }
};

TEST_CASE_FIXTURE(Clean, "a record lives as long as a reference to it") {
  Ref<Hero> a = make<Hero>();
  a->name = "a";
  {
    const Ref<Hero> b = a;
    a = nullptr;
    CHECK(b->name == "a");
    CHECK(taken() == "");
  }
  CHECK(taken() == "~a");
  CHECK_THROWS_AS(a->name, NullReference);
  Hero copy;
  copy.name = "c";
  // Declared after the local record, so the reference is gone before the record is.
  Ref<Hero> held = &copy;
  Ref<Hero> other = make<Hero>(copy);  // a copy is another record
  CHECK(other != held);
}

TEST_CASE_FIXTURE(Clean, "a destroyed object is null for everything else, but not for its own last hooks") {
  auto root = probe("r");
  auto kid = probe("k", &root->object());
  root->other = kid;
  taken();
  root->on = [&](Probe& self, const std::string& hook) {
    if (hook == "destroy") trace += self.other && self.other->tag == "k" ? "(sees k) " : "(null) ";
  };
  kid->on = [=](Probe&, const std::string& hook) {
    if (hook == "destroy") trace += root ? "(sees r) " : "(null) ";
  };
  auto outside = probe("o");
  destroy(Ref<SceneObject>(&root->object()));
  // Null right after destroy, though the hooks run only in the next step. Until then the arrow
  // still reaches the object; afterwards it throws.
  CHECK(!root);
  CHECK(!kid);
  CHECK(loop.roots().size() == 1);
  CHECK(kid->tag == "k");  // code that is still running can finish its work
  taken();
  loop.step(0.1);
  // Everything is disabled before anything is destroyed, parents first, and during these hooks
  // root and kid still see each other.
  CHECK(taken() == "ostart rdisable kdisable rdestroy (sees k) kdestroy (sees r) ");
  CHECK_THROWS_AS(kid->tag, NullReference);
}

TEST_CASE_FIXTURE(Clean, "hooks run in order, and creation waits for the first activation") {
  auto a = probe("a", nullptr, false);
  auto b = probe("b", &a->object());
  CHECK(taken() == "");
  a->object().setActive(true);
  // All objects are created before the first is enabled. Start follows in the next step, and a
  // second activation repeats neither create nor start.
  CHECK(taken() == "acreate bcreate aenable benable ");
  loop.step(0.1);
  CHECK(taken() == "astart bstart ");
  a->object().setActive(false);
  a->object().setActive(true);
  loop.step(0.1);
  CHECK(taken() == "adisable bdisable aenable benable ");
  a->on = [](Probe& self, const std::string& hook) {  // a hook that creates another object
    if (hook == "update" && !self.other) self.other = probe("n", &self.object());
  };
  loop.step(0.1);
  // The object made during an update is created and enabled at once, but starts in the next step.
  CHECK(taken() == "ncreate nenable ");
  loop.step(0.1);
  CHECK(taken() == "nstart ");
}

static Event<int> worldNews;
struct Early : Component {  // set up and called before it was ever active
  std::string seen;
  Early() {
    seen = object().name;
    after(0.2f, &Early::late);
    worldNews.add(this, [this] { seen += "!"; });
  }
  void late() { seen += " late"; }
};

TEST_CASE_FIXTURE(Clean, "a constructor can use its object, timers and events, and one that throws leaves nothing behind") {
  // The object is never activated, yet both the event and the timer set in the constructor reach
  // it.
  auto early = create("cell", nullptr, false)->add<Early>();
  worldNews(1);
  loop.step(0.3);
  CHECK(early->seen == "cell! late");
  struct Broken : Early {
    // By now the base constructor has added a timer and a handler. Both must go with the failed
    // component, which is why one handler, that of early, remains.
    Broken() { throw std::runtime_error("no"); }
  };
  CHECK_THROWS(create("b")->add<Broken>());
  worldNews(1);
  loop.step(0.3);
  CHECK(worldNews.count() == 1);
}

TEST_CASE_FIXTURE(Clean, "a hook that throws doesn't stop other hooks") {
  auto a = probe("a"), b = probe("b");
  b->on = [](Probe&, const std::string& hook) { trace += "b" + hook + " "; };
  a->on = [](Probe&, const std::string& hook) {
    if (hook == "update") throw std::runtime_error("oops");
  };
  taken();
  loop.step(0.1);
  // The start of b appears twice, once from say and once from on. Its update comes through on
  // alone, and it comes although a has thrown before it.
  CHECK(taken() == "astart bstart bstart bupdate ");
  CHECK(errors() == "update: oops\n");
  a->on = nullptr;
}

TEST_CASE_FIXTURE(Clean, "a copy refers to its own parts, keeps the template's handlers and drops the code's") {
  auto a = probe("a");
  auto b = probe("b", &a->object());
  auto outside = probe("o");
  a->other = b;
  b->other = outside;
  a->child = &b->object();
  const Type& type = *Described<Probe>::type;
  // Binds a handler as a template would. Unlike the two added in code below, it is carried into
  // copies.
  type.member("changed")->kind->bind(&a->changed, b.get(), *type.operation("take", 1), {});
  a->changed.add(b.get(), &Probe::take);
  a->changed.add(outside.get(), [] {});
  auto copy = instantiate(&a->object())->get<Probe>();
  CHECK(copy->object().name == "a(Clone)");
  // The reference to the child now leads to the child's copy, while the one to an object outside
  // the copied tree stays as it was.
  CHECK(copy->other != b);
  CHECK(copy->other->other == outside);
  CHECK(copy->child == Ref<SceneObject>(&copy->other->object()));
  CHECK(copy->changed.count() == 1);
  copy->changed(5);
  // The bound handler was redirected too: the copied child took the 5, and the original still has
  // 0.
  CHECK(copy->other->seen == 5);
  CHECK(b->seen == 0);
}

TEST_CASE_FIXTURE(Clean, "handlers may do anything while their event is raised") {
  auto a = probe("a"), b = probe("b"), c = probe("c");
  taken();
  Event<int> event;
  event.add(a.get(), &Probe::tick);
  // The same handler is there already, so this adds nothing and a ticks once.
  event.addOnce(a.get(), &Probe::tick);
  event.add(b.get(), [&] { throw std::runtime_error("oops"); });
  event.add(b.get(), [&] { event.remove(c.get(), &Probe::tick); });
  event.add(c.get(), &Probe::tick);
  // The hundred new handlers force the list to grow while it is being walked, and they don't run
  // until the event is raised again.
  event.add(b.get(), [&, once = true]() mutable {
    if (std::exchange(once, false))
      for (int i = 0; i < 100; ++i) event.add(b.get(), &Probe::tick);
  });
  event.add(b.get(), [&] { destroy(Ref<SceneObject>(&c->object())); });
  event.add(c.get(), [&] { trace += "never "; });
  // Removes itself while it runs, so it must stay alive until it returns.
  event.add(a.get(), [&] {
    event.removeAll(a.get());
    trace += "last ";
  });
  event(1);
  CHECK(taken() == "atick last ");
  CHECK(errors() == "event: oops\n");
  event.removeAll(b.get());
  CHECK(event.count() == 0);
}

TEST_CASE_FIXTURE(Clean, "an event that is never raised doesn't collect the handlers of destroyed objects") {
  Event<> event;
  for (int i = 0; i < 1000; ++i) {
    auto a = probe("a");
    event.add(a.get(), &Probe::tick);
    destroy(Ref<SceneObject>(&a->object()));
    loop.destroyEnded();
  }
  int held = 0;
  // The temporary reference ends with this statement, but the scene keeps the object, so its
  // handler is still called.
  event.add(probe("z").get(), [&] { ++held; });
  event();
  CHECK(held == 1);
  CHECK(event.count() == 1);
}

TEST_CASE_FIXTURE(Clean, "timed calls run on hidden objects and end with them") {
  auto a = probe("a");
  a->every(1, &Probe::tick, 0);
  a->after(2.5, [&] { trace += "once "; });
  a->after(0.5, [&] {
    a->cancel(&Probe::tick);
    a->every(1, &Probe::tick, 0.2f);
  });
  a->object().setActive(false);
  taken();
  for (int i = 0; i < 14; ++i) loop.step(0.25);
  // Tick runs in the first step. At 0.5 it is replaced by one that starts 0.2 later, so it is due
  // at 0.7, 1.7 and 2.7 and runs in the steps at 0.75, 1.75 and 2.75, with "once" at 2.5 between
  // them.
  CHECK(taken() == "atick atick atick once atick ");
  destroy(Ref<SceneObject>(&a->object()));
  CHECK(taken() == "");
  // The next tick would be due at 3.7, and this step reaches 3.8, but the object has been
  // destroyed.
  loop.step(0.3);
  CHECK(taken() == "adestroy ");
  CHECK(loop.timerCount() == 0);
}

TEST_CASE_FIXTURE(Clean, "a wait takes the same number of frames, however long the game has run") {
  const auto a = probe("a");
  loop.step(0);
  taken();
  // A wait of 0.1 is three frames of a thirtieth. Rounding in a large time value could push it
  // into a fourth, so it is tried at several starting times.
  for (const double before : {0.01, 7.317, 61.04, 4000.7}) {
    loop.time += before;
    loop.fixedTime += before;
    a->after(0.1, [] { trace += "called "; });
    a->run([]() -> Routine {
      co_await seconds(0.1);
      trace += "awake ";
    });
    for (int frame = 0; frame < 4; ++frame) {
      loop.step(1. / 30);
      trace += "| ";
    }
    CHECK(taken() == "| | awake called | | ");
  }
}

TEST_CASE_FIXTURE(Clean, "routines wait, nest, end with their component and pass errors on") {
  struct Case {
    const char* name;
    std::function<void(Ref<Probe> a, Ref<Probe> b)> start, later;
    const char* expected;
  };
  // Some orders differ on purpose. A deferred destroy lets "after" come before the hooks, while
  // destroyNow runs them first. Disabling the component alone doesn't end a routine; deactivating
  // its object does. If the awaited routine ends with its own component, the waiting one goes on.
  const Case cases[] = {
      {"waits frame by frame", [](auto a, auto) { a->run(a->simple(2)); }, {}, "a0 a1 adone "},
      {"awaits another", [](auto a, auto) { a->run(a->nested("text", 1)); }, {}, "a0 adone text aunwound "},
      {"ends with its component inside a nested wait", [](auto a, auto) { a->run(a->nested("text", 9)); },
       [](auto a, auto) { destroy(Ref<SceneObject>(&a->object())); }, "a0 a1 aunwound adisable adestroy "},
      {"ends with deactivation", [](auto a, auto) { a->run(a->nested("text", 9)); }, [](auto a, auto) { a->object().setActive(false); },
       "a0 a1 aunwound adisable "},
      {"ends with deactivation, even if its component is disabled", [](auto a, auto) { a->run(a->nested("text", 9)); },
       [](auto a, auto) {
         a->enable(false);
         a->object().setActive(false);
       },
       "a0 a1 adisable aunwound "},
      {"destroys its object", [](auto a, auto) { a->run(a->endsItself(false)); }, {}, "aafter adisable adestroy "},
      {"destroys its object at once", [](auto a, auto) { a->run(a->endsItself(true)); }, {}, "adisable adestroy aafter "},
      {"hides its object", [](auto a, auto) { a->run(a->hidesItself()); }, {}, "adisable hidden "},
      {"goes on when what it awaits is gone", [](auto a, auto b) { a->run(a->awaits(b)); },
       [](auto, auto b) { destroy(Ref<SceneObject>(&b->object())); }, "b0 b1 bunwound agoes on bdisable bdestroy "},
      {"a lambda keeps its captures",
       [](auto a, auto) {
         a->run([=, text = std::string(50, 'x')]() -> Routine {
           co_await frame();
           trace += text.substr(48) + a->tag + " ";
         });
       },
       {},
       "xxa "},
      {"temporaries survive",
       [](auto a, auto) { a->run(a->temporaries()); },
       {},
       "adone qqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqrrrrrrrrrrrrrrrrrrrrrrrrrrrrrrrrrrrrrrrr aunwound "
       "adone qqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqq aunwound q a "},
      {"passes errors up", [](auto a, auto) { a->run(a->catches()); }, {}, "broken "},
      {"many in one go don't grow the stack", [](auto a, auto) { a->run(a->many(300000)); }, {}, "many "},
  };
  for (const Case& each : cases) {
    INFO(each.name);
    auto a = probe("a"), b = probe("b");
    loop.step(0.1);
    taken();
    each.start(a, b);
    loop.step(0.1);
    // Acts after the first step, when a routine that waits each frame has made two entries.
    if (each.later) each.later(a, b);
    for (int i = 0; i < 4; ++i) loop.step(0.1);
    CHECK(taken() == each.expected);
    loop.clear();
    taken();
  }
  auto a = probe("a");
  a->run(a->fails());
  loop.step(0.1);
  CHECK(errors() == "routine: broken\n");
  // The captures belong to the lambda, a temporary here that would be gone before the routine
  // resumes, so run refuses it. Passed without being called, as in the case above, the lambda is
  // kept.
  CHECK_THROWS_AS(a->run([a]() -> Routine { co_await frame(); }()), std::logic_error);
}
