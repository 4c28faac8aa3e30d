// Measures a fixed step of a crowded lane, and finding a way through a town.
#include <benchmark/benchmark.h>

#include "battle/movement/CharacterController.h"
#include "engine/io/authored.h"
#include "engine/io/files.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/body.h"
#include "engine/scene/loop.h"
#include "engine/scene/template.h"

// The position is set after the building, so it replaces one given at the top of the document.
static Ref<SceneObject> placed(const char* document, Vec3 at) {
  const Ref<SceneObject> made = build(parseYaml(document));
  made->local.position = at;
  return made;
}

// The layers are loaded first, because the documents refer to them by name. The centre of the
// ground is half a unit down, so a box one unit high has its top at height 0.
static void layGround(Vec3 size) {
  layers::use(parseYaml(readFile("content/layers.yaml")));
  placed("{layer: Ground, components: {BoxCollider: {}}}", {0, -0.5f, 0})->local.scale = size;
}

// Fighters push each other, and 2.5 times as many missiles fly through them.
static void physics_step(benchmark::State& state) {
  layGround({60, 1, 2});
  const int count = int(state.range(0));
  // Spreads things evenly around the middle. For 40 fighters the length is 12, so number 0 stands
  // at -6, number 20 at 0 and number 39 at 5.7. As the length grows with the count, 80 fighters
  // stand just as close together as 40.
  const auto along = [](int i, int of, float length) { return (float(i) / float(of) - 0.5f) * length; };
  std::vector<Ref<CharacterController>> fighters;
  std::vector<Ref<Body>> missiles;
  for (int i = 0; i < count; ++i)
    fighters.push_back(placed(R"({layer: StageObject, components: {CharacterController: {autoDoFixedUpdate: true}},
        children: [{layer: Hurt, position: [0, 0.5, 0], components: {SphereCollider: {isTrigger: true, radius: 0.4}}}]})",
                              {along(i, count, float(count) * 0.3f), 0, float(i % 3 - 1) * 0.6f})
                           ->get<CharacterController>());
  // The 100 missiles for 40 fighters are spread over the same length, at height 0.6, within reach
  // of the Hurt spheres around 0.5.
  for (int i = 0; i < count * 5 / 2; ++i)
    missiles.push_back(placed("{layer: Hit, components: {Body: {useGravity: false}, SphereCollider: {isTrigger: true, radius: 0.2}}}",
                              {along(i, count * 5 / 2, float(count) * 0.3f), 0.6f, 0})
                           ->get<Body>());
  int step = 0;
  for (auto _ : state) {
    // The direction turns every 20 steps: -1 up to step 19, 1 from 20 to 39, then -1 again. So the
    // crowd and the missiles stay in the lane however many iterations run.
    const float way = ++step / 20 % 2 ? 1 : -1;
    // Odd and even fighters walk in opposite directions, so neighbours keep running into each
    // other.
    for (size_t i = 0; i < fighters.size(); ++i) fighters[i]->Move({i % 2 ? way * 0.04f : way * -0.04f, 0, 0});
    for (const Ref<Body>& missile : missiles) missile->velocity = {way * 6, 0, 0};
    loop.step(loop.fixedStep);
  }
  loop.clear();
}
BENCHMARK(physics_step)->Arg(40)->Arg(80)->Unit(benchmark::kMillisecond);

// The walls form six columns 9 apart and five rows 7 apart. Wall 7 stands at x = -13, z = -7.
// Between them are gaps of 5 and 4, so the path from corner to corner has to wind through.
static void navigation_town(benchmark::State& state) {
  layGround({60, 1, 40});
  for (int i = 0; i < 30; ++i)
    placed("{layer: Wall, components: {BoxCollider: {size: [4, 3, 3]}}}", {float(i % 6) * 9 - 22, 1.5f, float(i / 6) * 7 - 14});
  for (auto _ : state) {
    // With "anew" at 1, nothing kept from the last search can be used. With 0, later searches may
    // profit from it.
    if (state.range(0)) navigation::forget();
    benchmark::DoNotOptimize(navigation::path({-28, 0, -18}, {28, 0, 18}));
  }
  loop.clear();
}
BENCHMARK(navigation_town)->ArgName("anew")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
