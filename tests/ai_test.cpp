/*
 * Checks the helpers of the battle's AI without a battle: the way of a patrol, the overrides of a
 * behaviour tree, and what a pair of eyes can see. Each case makes its own data or things and asks
 * the helper directly.
 */
#include <doctest/doctest.h>

#include "battle/ai/AIUtility.h"
#include "engine/physics/collider.h"

TEST_CASE("a patrol goes there and back again") {
  const Ref<AIData> data = make<AIData>();
  data->guidePosList = {{1, 0, 0}};
  CHECK(data->GetNextGuidePos({}) == Vec3());
  data->guidePosList = {{1, 0, 0}, {2, 0, 0}, {3, 0, 0}};
  std::string way;
  Vec3 at{0.8f, 0, 0};
  // 0.8 is nearest to the point at 1, so the first answer is 2. Each answer is the next question,
  // which turns the walk round at 3 and at 1.
  for (int i = 0; i < 6; ++i) way += text(toInt((at = data->GetNextGuidePos(at)).x));
  CHECK(way == "232123");
}

TEST_CASE("a tree's overrides are read once, and what can't be read leaves none") {
  const Ref<AIData> data = make<AIData>();
  // The failure doesn't count as the one reading: the next text is still accepted, and the one
  // after it is ignored, so Wait stays 2.
  CHECK_THROWS(data->InitJson("{oops"));
  data->InitJson(R"({"Wait": 2, "Flee": true, "Attack": {"range": 3}})");
  data->InitJson(R"({"Wait": 5})");
  CHECK(data->jsonDataDic["Wait"] == "2");
  CHECK(data->jsonDataDic["Flee"] == "True");
  CHECK(data->jsonData["Attack"]["range"] == 3);
}

TEST_CASE("eyes prefer what is straight ahead, unless another is much nearer") {
  const auto thing = [](Vec3 at) {
    const Ref<SceneObject> made = create("thing");
    made->local.position = at;
    made->add<SphereCollider>();
    return made;
  };
  const Ref<SceneObject> ahead = thing({0, 0, 8}), aside = thing({2, 0, 3}), behind = thing({0, 0, -1});
  AIUtility::Sight sight{.transform = create("eyes"), .viewDistance = 8};
  CHECK(!AIUtility::WithinSight(sight, ahead).object);  // exactly as far as they see
  CHECK(!AIUtility::WithinSight(sight, behind).object);
  sight.viewDistance = 10;
  CHECK(AIUtility::WithinSight(sight, layers::all) == aside);
  // The thing aside is about 3.6 away, but 34 degrees off the axis, so it now loses to the one 8
  // ahead.
  sight.bestFieldOfViewAngle = 30;
  CHECK(AIUtility::WithinSight(sight, layers::all) == ahead);

  sight.ignoreLayerMask = layers::all;
  CHECK(AIUtility::LineOfSight(sight, ahead) == ahead);
  thing({0, 0, 4});
  CHECK(!AIUtility::LineOfSight(sight, ahead));
}
