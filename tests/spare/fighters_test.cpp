// Components of fighters that the game doesn't use yet.
#include "spare/battle/AidFollowPlayer.h"
#include "tests/battle/duel.h"

TEST_CASE_FIXTURE(Duel, "an aid that has left the screen returns to its hero, on the side where there is room") {
  open("battle/camera");
  instantiate(asset<SceneObject>("battle/camera"));
  const auto hero = ally("orcish-grunt", 0), aid = ally("goblin-spearman", 1);
  aid->object().add<AidFollowPlayer>()->InitSummon(hero, true);
  // Each case has the hero's x, the aid's x and where the aid ends. At 3 it is in view and stays.
  // From -9 it returns to 2 left of the hero, but with the hero at -5.5 that side has no room, so
  // it goes to 2 right: -3.5. The last two are the mirror image.
  const std::tuple<float, float, float> cases[] = {{0, 3, 3}, {0, -9, -2}, {-5.5f, -9, -3.5f}, {0, 9, 2}, {5.5f, 9, 3.5f}};
  for (const auto& [heroAt, aidAt, putBackAt] : cases) {
    hero->SetPosition({heroAt, 0, 0});
    aid->SetPosition({aidAt, 0, 0});
    steps(62);
    CHECK(aid->position().x == doctest::Approx(putBackAt).epsilon(0.01));
  }
}

TEST_CASE_FIXTURE(Duel, "a fighter with several models shows the one of its skin") {
  const auto goblin = ally("goblin-spearman", 0);
  // Summer starts visible and winter hidden, so both have to change for the test to pass.
  const Ref<SceneObject> summer = create("summer", goblin->m_transform), winter = create("winter", goblin->m_transform, false);
  const Type& type = *Type::find("ChangeModelController");
  // The member is reached by its name through Type, so the cast must give exactly its declared
  // type. The fighter's own object is in the list as well and has to stay active, since the models
  // hang below it.
  const Ref<Component> changer = goblin->object().add(type);
  *static_cast<std::vector<Ref<SceneObject>>*>(type.member("trans")->in(type.from(changer.get()))) = {goblin->m_transform, summer, winter};
  goblin->FightRoleVo()->spineSkin = "winter";
  steps(1);
  CHECK((winter->active() && !summer->active() && goblin->object().active()));
}
