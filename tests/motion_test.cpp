/*
 * Checks how things move and talk in a scene: easing curves, tweens, animator states, reactive
 * values, messages and pools of copies. Apart from the curves, the tests run on the global loop,
 * which they advance by hand with loop.step(). A Lamp is the target: its fields are moved and its
 * operations append words to a string, which the test compares with what should have happened by
 * then. The Lamps fixture clears the loop before and after each test and demands that no error was
 * logged.
 */
#include <doctest/doctest.h>

#include "engine/core/log.h"
#include "engine/motion/animator.h"
#include "engine/scene/loop.h"
#include "engine/scene/messages.h"
#include "engine/scene/pool.h"
#include "engine/scene/reactive.h"

// Every operation adds a word and a space, so one comparison of heard shows what was called, how
// often and in which order.
struct Lamp : Component {
  float alpha = 0;
  Colour colour{0x000000};
  std::string heard;
  void shine(const std::string& how) { heard += how + " "; }
  void blink() { heard += "blink "; }
  void read(const int& value) { heard += text(value) + " "; }
  void hear(const Message& message) { heard += message.id + message.data.json.text() + " "; }
  void onTaken() override { heard += "taken "; }
  void onReturned() override { heard += "returned "; }
};
// The names that tweens and animations use as text: "alpha" and "colour" in tween(), "shine" and
// "blink" in the events of an animation. The tests pass read() and hear() as pointers, so they
// aren't listed.
DESCRIBE("Lamp", Lamp, void, alpha, colour, shine, blink);

struct Lamps {
  Lamps() {
    loop.clear();
    // Drops errors left by earlier tests, since the destructor fails the test for any it finds.
    takeErrors();
    lamp = create("lamp")->add<Lamp>();
  }
  ~Lamps() {
    loop.clear();
    CHECK(takeErrors().empty());
  }
  Ref<Lamp> lamp;
  // Reading empties the text, so a check sees just what came after the previous one.
  std::string heard() { return std::exchange(lamp->heard, {}); }
};

TEST_CASE("each ease follows its curve") {
  struct Case {
    EaseType type;
    float start, end, at, value;
  };
  // Some curves stop at the end and some run past it: at 1.5, linear stays at 10, but easeInQuad
  // gives 10 * 1.5 * 1.5 = 22.5. The exponential ones miss their ends by 1/1024, while the elastic
  // ones must hit start and end exactly.
  const Case cases[] = {
      {EaseType::linear, 0, 10, 1.5, 10},
      {EaseType::easeInQuad, 0, 10, 1.5, 22.5},
      {EaseType::easeInOutCubic, 0, 1, .5, .5},
      {EaseType::easeOutBounce, 0, 1, 1, 1},
      {EaseType::easeInBounce, 0, 1, 0, 0},
      {EaseType::easeInExpo, 0, 1, 0, 1 / 1024.f},
      {EaseType::easeOutExpo, 0, 1, 1, 1 - 1 / 1024.f},
      {EaseType::easeInElastic, 3, 7, 0, 3},
      {EaseType::easeInElastic, 3, 7, 1, 7},
      {EaseType::easeOutElastic, 0, 1, .075f, 1},
      {EaseType::spring, 0, 1, 2, 1},
      {EaseType::easeOutSine, 0, 2, .5, 1.4142135f},
      {EaseType::easeInBack, 0, 1, .5, -.0876975f},
      {EaseType::easeOutBack, 0, 1, .5, 1.0876975f},
      {EaseType::easeInOutBack, 0, 1, .25, -.0996818f},
      {EaseType::easeInCirc, 0, 1, .6f, .2f},
  };
  for (const Case& each : cases) {
    INFO(int(each.type) << " at " << each.at);
    CHECK(easing(each.type)(each.start, each.end, each.at) == doctest::Approx(each.value).epsilon(1e-4));
  }
  // A punch has no curve, so the result is empty and mustn't be called.
  CHECK(!easing(EaseType::punch));
  // Angles take the shorter way round: from 350 to 10 is 20 forwards, so halfway is 360, which
  // isn't wrapped to 0. Back from 10 to 350, halfway is 0.
  CHECK(clerp(350, 10, .5f) == 360);
  CHECK(clerp(10, 350, .5f) == 0);
}

TEST_CASE_FIXTURE(Lamps, "tweens run on their own clock, end with their owner and can be killed") {
  const Ref<SceneObject> object = &lamp->object();
  const TweenOptions line{.ease = EaseType::linear};
  move(object, {10, 0}, 1, {.ease = EaseType::linear, .delay = .5});
  tween(lamp, "alpha", 1, 1, line);
  tween(lamp, "colour", "#ffffff", 1, {.ease = EaseType::linear, .unscaled = true});
  int done = 0;
  // Two loops of half a second, there and back, make one second in all; onComplete runs once,
  // after both.
  tween(0.f, 1.f, .5, {lamp.get(), [](const float&) {}}, {.loops = 2, .back = true})->onComplete.add(forever(), [&] { ++done; });
  // The colour gets the whole half second, and half of 255 rounds to 128. The scaled clock
  // advances by a third of a second, which is still within the delay of the move.
  loop.step(.5);
  CHECK(object->local.position.x == 0);
  CHECK(lamp->alpha == doctest::Approx(1 / 3.f));  // a long frame counts as a third of a second
  CHECK(int(lamp->colour.r) == 128);               // real time isn't capped
  for (int i = 0; i < 9; ++i) loop.step(.1);
  CHECK(lamp->alpha == 1);
  CHECK(done == 1);
  // The scaled clock is at 1/3 + 0.9 seconds. Less the delay of 0.5 that leaves 0.7333 of the
  // move, or 22/3 of its 10 units.
  CHECK(object->local.position.x == doctest::Approx(22 / 3.f));
  // The last argument takes the tween to its end before it is dropped, so x becomes 10. The result
  // counts the tweens killed; the others had finished by now.
  CHECK(killTweens(object.get(), {}, true) == 1);
  CHECK(object->local.position.x == 10);
  float last = 0;
  tween(0.f, 8.f, 1, {lamp.get(), [&](const float& value) { last = value; }}, {.ease = EaseType::linear, .id = "a"});
  loop.step(.25);
  CHECK(last == 2);
  // Killed by its id and without the jump to the end, the tween leaves its value at 2, a quarter
  // of 8.
  CHECK(killTweens(nullptr, "a") == 1);
  loop.step(.25);
  CHECK(last == 2);
  move(object, {20, 0}, 1);
  // The move of a destroyed object must go with it: after one step, not a single tween is left to
  // kill.
  destroy(object);
  loop.step(.25);
  CHECK(killTweens(nullptr) == 0);
}

TEST_CASE_FIXTURE(Lamps, "an animation moves fields, calls operations and continues by itself, and a missing one keeps nobody waiting") {
  const Ref<Animator> animator = lamp->object().add<Animator>();
  // Open leads to Idle, which loops. The step on "hit" counts from Idle alone; the one on "heat"
  // names no state to come from, so it also works from Open.
  animator->animation = makeFrom<Animation>(Json::parse(R"({"states": [
    {"name": "Open", "seconds": 1, "next": "Idle", "moves": [{"field": "alpha", "from": 0, "to": 1, "ease": "linear"}],
     "events": [{"at": 0.5, "call": "shine", "with": "half"}]},
    {"name": "Idle", "seconds": 0.4, "loop": true, "events": [{"at": 0.1, "call": "blink"}, {"at": 0.3, "call": "shine", "with": "on"}]}],
    "steps": [{"from": "Idle", "on": "hit", "to": "Open"}, {"on": "heat", "above": 5, "to": "Idle"}]})"));
  animator->Play("Open", {lamp.get(), [&] { lamp->heard += "opened "; }});
  loop.step(.3);
  CHECK(lamp->alpha == doctest::Approx(.3f));
  loop.step(.3);
  CHECK(heard() == "half ");
  // Open ends at 1 second and the clock reaches 1.2. The extra 0.2 isn't carried into Idle, or its
  // blink at 0.1 would be heard here.
  for (int i = 0; i < 2; ++i) loop.step(.3);
  CHECK(heard() == "opened ");
  CHECK(animator->is("Idle"));
  // 1.2 seconds are three rounds of 0.4, each with its blink and its "on". Steps of 0.3 stay below
  // the cap on long frames.
  for (int i = 0; i < 4; ++i) loop.step(.3);
  CHECK(heard() == "blink on blink on blink on ");
  animator->SetTrigger("hit");
  CHECK(animator->is("Open"));
  animator->SetFloat("heat", 4);
  CHECK(animator->is("Open"));
  animator->SetFloat("heat", 6);
  CHECK(animator->is("Idle"));
  // The callback runs inside Play(), and the time reads as finished, so code that waits in either
  // way goes on.
  animator->Play("Nowhere", {lamp.get(), [&] { lamp->heard += "at once "; }});
  CHECK(heard() == "at once ");
  CHECK(animator->normalizedTime() == 1);
}

TEST_CASE_FIXTURE(Lamps, "a reactive value reports itself at once, then each change, until its bag is emptied") {
  Reactive<int> value = 1;
  Event<int> event;
  Bag bag;
  // Adding reports the present 1. Setting 1 again is no change and stays silent, 2 is reported,
  // and force() repeats it.
  value.add(lamp.get(), &Lamp::read);
  value(1);
  value(2);
  value.force();
  CHECK(heard() == "1 2 2 ");
  value.remove(lamp.get(), &Lamp::read);
  // The bag remembers both subscriptions. The value reports 2 on being added, whereas an event has
  // nothing to report until it is called.
  bag.add(value, {lamp.get(), &Lamp::read});
  bag.add(event, {lamp.get(), &Lamp::blink});
  event(0);
  bag.clear();
  event(0);
  value(3);
  CHECK(heard() == "2 blink ");
}

TEST_CASE_FIXTURE(Lamps, "messages reach their listeners, even if listeners come and go meanwhile") {
  Messages bus;
  bus.add("a", lamp.get(), &Lamp::hear);
  // This listener hears only messages meant for "somebody". The first listener names nobody and
  // hears those as well, hence a2 twice.
  bus.add("a", lamp.get(), &Lamp::hear, "somebody");
  bus.send("a", 1);
  bus.send(Message{"a", 2, nullptr, "somebody"});
  bus.send("a", 3, .5);
  CHECK(heard() == "a1 a2 a2 ");
  for (int i = 0; i < 2; ++i) loop.step(.3);
  CHECK(heard() == "a3 ");
  // Removes a listener while the message is on its way. hear() was added earlier and still gets 4,
  // but no longer 5.
  bus.add("a", lamp.get(), [&] { bus.remove("a", lamp.get(), &Lamp::hear); });
  bus.send("a", 4);
  bus.send("a", 5);
  CHECK(heard() == "a4 ");
}

TEST_CASE_FIXTURE(Lamps, "copies return to their pool and are used again") {
  const Ref<SceneObject> original = &lamp->object();
  const Ref<SpawnPool> pool = SpawnPool::named("effects");
  CHECK(SpawnPool::named("effects") == pool);
  // Both copies are made in advance, and the limit of 2 makes a third Spawn() return nothing
  // instead of a new copy.
  const Ref<SpawnPool::Served> served = pool->serve(original, {.preload = 2, .limit = true, .most = 2});
  CHECK(served->parked.size() == 2);
  const Ref<SceneObject> a = pool->Spawn(original), b = pool->Spawn(original, {.position = {1, 2, 3}, .rotation = {}});
  CHECK(b->position() == Vec3(1, 2, 3));
  CHECK(!pool->Spawn(original));
  pool->Despawn(a);
  CHECK(!a->active());
  CHECK(pool->Spawn(original) == a);
  // Read from the copy itself, because heard() of the fixture reads the original lamp.
  CHECK(a->get<Lamp>()->heard == "taken returned taken ");
  destroy(a);
  // Goes back after 0.2 seconds. The destroyed copy doesn't return, so one is parked.
  pool->Despawn(b, .2);
  loop.step(.3);
  CHECK(served->parked.size() == 1);
  // The limit of 2 goes first, as the new target is 7 copies. They are then made over three frames
  // instead of at once.
  served->options.limit = false;
  served->options.overTime = true;
  served->target = 7;
  served->options.frames = 3;
  pool->preload(served);
  CHECK(served->count() == 4);  // the first of three frames has added a third of the missing copies
  for (int i = 0; i < 3; ++i) loop.step(.1);
  CHECK(served->count() == 7);
  CHECK(pool->remove(original));
}
