// Measures the loop over components, and the parsing of replies.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <memory>
#include <nlohmann/json.hpp>

#include "engine/core/json.h"
#include "engine/scene/loop.h"

namespace {
// Runs before main, as the initialiser of a global, so the setting holds for the whole process.
// With it, glibc gives free memory at the top of the heap back to the system only from 64 MiB on.
// Otherwise the repeated freeing of large replies could add the cost of system calls to the
// parsing times.
[[maybe_unused]] const int asInTheGame = mallopt(M_TRIM_THRESHOLD, 64 << 20);

struct Turning : Component {
  float angle = 0;
  void onUpdate() override { angle += loop.delta; }
};
struct PlainObject {
  virtual ~PlainObject() = default;
  virtual void update(float delta) = 0;
};
struct PlainTurning : PlainObject {
  float angle = 0;
  void update(float delta) override { angle += delta; }
};
struct PlainStanding : PlainObject {  // with only one class, the compiler would skip the virtual call
  void update(float) override {}
};
// Both update benchmarks use this number, so their times per step can be compared directly.
constexpr int many = 10000;

// Built once, on the first call, and then shared, so both parsers read the same bytes.
const std::string& longReply() {  // some 2.4 MB, like the bag of a rich account
  static const std::string reply = [] {
    std::string all = R"({"code":1,"user_equip":[)";
    // The size is checked before a record is added, so the text ends with a whole record, a little
    // over 2,400,000 bytes. Record 61 has the id 70061, the base_id 1001 and the lv 61.
    for (int i = 0; all.size() < 2'400'000; ++i)
      all +=
          (i ? "," : "") + format(R"({"id":{0},"base_id":{1},"lv":{2},"exp":12.5,"name":"Blade of the \u5317 river","gems":[101,102,0,0],)"
                                  R"("property":{"att":120,"def":0.25},"locked":false,"pid":null})",
                                  70000 + i, 1000 + i % 60, i % 90);
    return all + "]}";
  }();
  return reply;
}
}  // namespace
DESCRIBE("bench.Turning", Turning, void, angle);

// One step runs before the timing, so the first update of the new components isn't measured. The
// loop is global, and the library may call this function several times to choose the number of
// iterations. Without the clearing at the end, each call would add 10,000 more objects.
static void updateComponents(benchmark::State& state) {
  const Ref<SceneObject> root = create("root");
  for (int i = 0; i < many; ++i) create("one", root)->add<Turning>();
  loop.step(.016);
  for (auto _ : state) loop.step(.016);
  loop.clear();
}
BENCHMARK(updateComponents)->Unit(benchmark::kMicrosecond);

static void updatePlainObjects(benchmark::State& state) {  // scene objects are between them in memory, as between components
  const Ref<SceneObject> root = create("root");
  std::vector<std::unique_ptr<PlainObject>> all;
  for (int i = 0; i < many; ++i) {
    create("one", root);
    // Only the first object is a PlainStanding; the other 9,999 turn.
    if (i) all.push_back(std::make_unique<PlainTurning>());
    else all.push_back(std::make_unique<PlainStanding>());
  }
  for (auto _ : state) {
    for (const auto& one : all) one->update(.016f);
    // Makes the compiler treat the angles as read here, so it can't drop or merge their updates
    // across iterations.
    benchmark::ClobberMemory();
  }
  loop.clear();
}
BENCHMARK(updatePlainObjects)->Unit(benchmark::kMicrosecond);

static void readReply(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Json::parse(longReply()));
}
BENCHMARK(readReply)->Unit(benchmark::kMillisecond);

// ordered_json keeps the keys in the order of the text, unlike the library's default type, which
// sorts them.
static void readReplyElsewhere(benchmark::State& state) {  // for comparison, with a well-known library
  for (auto _ : state) benchmark::DoNotOptimize(nlohmann::ordered_json::parse(longReply()));
}
BENCHMARK(readReplyElsewhere)->Unit(benchmark::kMillisecond);
