/*
 * Checks that references written in content files become links between loaded objects, and that a
 * bad one is reported by the packer. Two small types stand in for game data: a component on a
 * model holds a knot, and knots refer to each other and back to the model. The first test follows
 * these links through loading and unloading, the second packs without starting the game.
 */
#include "stage/persons/loading.h"
#include "tests/launch.h"

namespace {
struct Knot : Object {
  Ref<Knot> next;
  Ref<SceneObject> bearer;
};
struct Tied : Component {
  Ref<Knot> knot;
};
}  // namespace
// The names given here are the ones that the YAML below uses, for the classes as well as for the
// fields.
DESCRIBE("test.Knot", Knot, void, next, bearer);
DESCRIBE("test.Tied", Tied, void, knot);

TEST_CASE("a model brings the bundles that it refers to, copies share them, and rings of references open when the bundles go") {
  Started game;
  game.write("scenes/rope/Post.yaml", "name: Post\ncomponents: {test.Tied: {knot: {asset: knots/first}}}\n");
  game.write("data/knots.yaml", "first: {class: test.Knot, next: {asset: knots/second}}\n"
                                "second: {class: test.Knot, next: {asset: knots/first}, bearer: {asset: rope/post}}\n");
  game.publish();
  game.start();
  REQUIRE(game.ready());
  Ref<SceneObject> post;
  const std::string group =
      models::instance({"rope/Post", "Post"}, nullptr, {forever(), [&](const Ref<SceneObject>& made) { post = made; }});
  REQUIRE(game.soon([&] { return bool(post); }));
  const Ref<Knot> knot = post->get<Tied>()->knot;
  REQUIRE(knot);
  CHECK(knot->next->next == knot);
  // The post is an instance, whereas the bearer is reached through the data. Both must hold the
  // very same knot, not one each.
  CHECK(knot->next->bearer->get<Tied>()->knot == knot);

  LoadManager::UnloadAssetBundleGroup(group);
  game.pass(5);
  // The local reference still holds the first knot, so its empty next shows that the ring itself
  // was opened.
  CHECK_FALSE(knot->next);
}

TEST_CASE("the packer refuses a reference that leads nowhere") {
  Started game;
  game.write("data/knots.yaml", "first: {class: test.Knot, next: {asset: knots/lost}}\n");
  const PackResult result = pack({game.folder / "content", game.folder / "art", game.folder / "out", game.folder / "key"});
  REQUIRE(result.problems.size() == 1);
  CHECK(result.problems[0].text == "knots/first refers to knots/lost, which no bundle has");
}
