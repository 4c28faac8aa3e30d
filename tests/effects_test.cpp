/*
 * Checks an effect pool on the stage that Figures sets up. Originals from the "fx" bundle are
 * registered under a key, their ids are then used to request instances, and stepping the loop lets
 * these play, end and return to the pool. The tests compare instances by identity and count the
 * children of the pool's object to tell reuse from creation.
 */
#include "framework/AsyncUploadTimeSlice.h"
#include "stage/effects/EffectManager.h"
#include "tests/figures.h"

namespace {
struct Effects : Figures {
  Ref<EffectManager> pool = EffectManager::CreateInstance(false);
  // The returned id is what Create, SetLimit and PreLoad take; the key names the owner whose
  // removal can later release the template.
  int registered(const std::string& name, const std::string& key = "battle") {
    const Ref<SceneObject> original = asset<SceneObject>("fx/" + name);
    pool->RegisterAssetPool(original, key);
    return original->id();
  }
  size_t instances() const { return pool->object().children().size(); }
};
}  // namespace

TEST_CASE_FIXTURE(Effects, "an effect returns to the pool when it has played, and is the next one used") {
  for (const char* name : {"hit", "blast", "smoke"}) {
    const int id = registered(name);
    const auto first = pool->Create(id);
    steps(3);
    CHECK(first->object().active());
    steps(30);
    CHECK_FALSE(first->object().active());
    CHECK(pool->Create(id) == first);
    steps(3);
    CHECK(first->IsPlaying());
  }
}

TEST_CASE_FIXTURE(Effects, "a lasting effect ends after its duration, or with the object that it is on") {
  const int id = registered("shield");
  const Ref<SceneObject> bearer = create("bearer");
  bearer->local.scale = {.5f, .5f, .5f};
  const auto timed = pool->Create(id, Vec3(), Quat(), 1, .5f, 0, pool->CONST_BOOL_DEFAULT);
  const auto worn = pool->Create(id, bearer, 2, -1, 0, pool->CONST_BOOL_DEFAULT);
  // Asked for at scale 2 on a bearer of scale .5, the effect needs a local scale of 2 / .5 = 4.
  CHECK(worn->object().local.scale.y == doctest::Approx(4));
  // Switching off and on again between two steps doesn't end the worn effect; further down a step
  // passes while the bearer is off, and that does.
  bearer->setActive(false);
  bearer->setActive(true);
  steps(60);
  CHECK_FALSE(pool->IsActiveEffect(timed));
  CHECK(pool->IsActiveEffect(worn));
  bearer->setActive(false);
  steps(1);
  CHECK_FALSE(pool->IsActiveEffect(worn));
  CHECK(instances() == 2);
}

TEST_CASE_FIXTURE(Effects, "at its limit the oldest effect is reused, and stays active even if it was about to end") {
  const int id = registered("shield");
  pool->SetLimit(id, 2);
  // The lower limit doesn't replace the 2: the two requests below still give two instances.
  pool->SetLimit(id, 1);
  const auto create = [&] { return pool->Create(id, pool->CONST_BOOL_DEFAULT_LIMIT); };
  const auto first = create(), second = create();
  // The effect ends at the next step, not at once, so a request made before that step can take it
  // back.
  pool->DestroyEffect(first);
  CHECK(first->object().active());
  CHECK(create() == first);
  steps(1);
  CHECK(first->object().active());
  CHECK(instances() == 2);
}

TEST_CASE_FIXTURE(Effects, "an effect's template is removed with its last owner, and later requests get an empty effect") {
  const int shared = registered("hit", "stage_1"), own = registered("crit", "stage_1");
  registered("hit", "always");
  pool->PreLoad({shared, own}, 3);
  steps(8);
  CHECK(instances() == 6);
  // Both keys start with "stage_". The template of "hit" keeps its three instances through the key
  // "always", "crit" loses its three, so 6 - 3 = 3 remain.
  pool->DestroyAllAssetEffect("stage_", {});
  CHECK(instances() == 3);
  CHECK(pool->Create(shared)->Id == shared);
  const auto none = pool->Create(own);
  CHECK(none->object().name == "null_Eff");
  pool->DestroyEffect(none);
  CHECK_FALSE(none);
}

TEST_CASE_FIXTURE(Effects, "every effect of the game draws something") {
  int place = 0;
  for (const BundleAsset& each : PackedContent::bundle("fx")->assets()) {
    INFO(each.name);
    const Vec3 at(float(place % 12) - 5.5f, float(place / 12 % 4) * 1.6f - .8f, 0);
    const auto effect = pool->Create(registered(each.name), at, Quat::euler({0, 90, 0}), 1, BoolEnum::AutoInit);
    // Without the reset, the count left by an earlier picture would end the loop at once.
    stage.own.painter.last.quads = 0;
    for (int step = 0; step < 12 && !stage.own.painter.last.quads; step += 3) {  // some effects come down from above the picture
      steps(3);
      shot();
    }
    CHECK((stage.own.painter.last.quads > 0) == (each.name != "unseen"));  // "unseen" is for moves that show nothing
    effect->object().setActive(false);
    if (++place % 48) continue;
    // The effects of a page were switched off one by one above, so they are started again to
    // appear in one picture.
    for (const auto& shown : pool->object().allBelow<EffectController>()) shown->Init();
    steps(5);
    shot("effects-" + text(place));
    pool->DestroyAllEffects();
  }
}
