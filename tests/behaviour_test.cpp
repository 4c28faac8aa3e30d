/*
 * Builds behaviour trees from short YAML texts, ticks them and compares what their tasks wrote
 * with an expected string. Deed reports its start and end through the shared string told, while
 * IsSet only reads a variable and so decides whether other tasks may run. planted() empties told
 * before it starts a tree, so the string holds one tree's run.
 */
#include <doctest/doctest.h>

#include "engine/behaviour/tree.h"
#include "engine/core/log.h"
#include "engine/io/authored.h"
#include "engine/scene/loop.h"

namespace {
std::string told;

// Writes its name at the start and "." at the end, and runs for `ticks` ticks.
struct Deed : behaviour::Task {
  int ticks = 0, left = 0;
  bool fails = false, restartsTree = false;
  void onStart() override {
    told += name;
    left = ticks;
  }
  void onEnd() override { told += "."; }
  TaskStatus onUpdate() override {
    // The flag is cleared before the restart, or the next round would restart the tree again. That
    // round begins with the next tick, hence "a.|a.b.|||".
    if (std::exchange(restartsTree, false)) {
      tree().stop();
      tree().start();
    }
    // With ticks: 1 the first update sees left at 1 and keeps running, and the second sees 0 and
    // gives the verdict.
    return left-- > 0 ? Running : verdict(!fails);
  }
};
DESCRIBE("test.Deed", Deed, behaviour::Task, ticks, fails, restartsTree);

struct IsSet : behaviour::Task {
  Shared<int> flag;
  bool isCondition() const override { return true; }
  TaskStatus onUpdate() override { return verdict(*flag != 0); }
};
DESCRIBE("test.IsSet", IsSet, behaviour::Task, flag);

Ref<BehaviourTree> planted(const std::string& root) {
  told.clear();
  const Ref<BehaviourTree> tree = create("tree")->add<BehaviourTree>();
  // The cases write IsSet without a flag, so it gets one from "given", bound to $on, which starts
  // as 1.
  tree->plan = makeFrom<BehaviourPlan>(parseYaml("{variables: {on: 1}, given: {flag: $on}, root: " + root + "}"));
  tree->build();
  tree->start();
  return tree;
}
}  // namespace

TEST_CASE("branches run their children in order, and a condition that changes stops what depends on it") {
  // In the row with "aborts: later", the inverted condition fails at first and b runs. At the
  // third tick it succeeds, so b is stopped and a runs in the same tick: "b||.a.||".
  const struct {
    const char *root, *expected;  // expected: what four ticks write. $on is 0 from the third tick on
  } cases[] = {
      {"{sequence: [{Deed: {name: a}}, {Deed: {name: b, ticks: 1, fails: true}}, {Deed: {name: c}}]}", "a.b|.|||"},
      {"{selector: [{Deed: {name: a, fails: true}}, {Deed: {name: b}}, {Deed: {name: c}}]}", "a.b.||||"},
      {"{repeat: {Deed: {name: a}}}", "a.|a.|a.|a.|"},
      {"{repeat: {Deed: {name: a, ticks: 1}}, times: 2}", "a|.a|.||"},
      {"{parallel: [{Deed: {name: a, ticks: 1}}, {Deed: {name: b, ticks: 2}}]}", "ab|.|.||"},
      {"{parallel: [{Deed: {name: a, ticks: 1}}, {Deed: {name: b, ticks: 9}}], race: true}", "ab|..|||"},
      {"{sequence: [{IsSet: {}}, {Deed: {name: a, ticks: 9}}]}", "a||||"},
      {"{sequence: [{IsSet: {}}, {Deed: {name: a, ticks: 9}}], aborts: self}", "a||.||"},
      {"{selector: [{sequence: [{invert: {IsSet: {}}}, {Deed: {name: a}}], aborts: later}, {Deed: {name: b, ticks: 9}}]}", "b||.a.||"},
      {"{sequence: [{Deed: {name: a, restartsTree: true}}, {Deed: {name: b}}]}", "a.|a.b.|||"},
  };
  for (const auto& each : cases) {
    INFO(std::string(each.root));
    const Ref<BehaviourTree> tree = planted(each.root);
    for (int tick = 0; tick < 4; ++tick) {
      if (tick == 2) tree->setFromText("on", "0");
      tree->tick(0.1f);
      told += "|";
    }
    CHECK(told == each.expected);
  }
  loop.clear();
}

TEST_CASE("a tree reports an unknown task and an unknown parameter") {
  // Drops errors left by earlier tests, so that the count below covers this tree alone.
  takeErrors();
  planted("{sequence: [{Dead: {}}, {Deed: {tick: 1}}]}");
  CHECK(takeErrors().size() == 2);
  loop.clear();
}
