/*
 * Drives fighters' clips on the Figures stage and checks them by frame counts, by events and by
 * comparing painted pixels. A driver plays clips by name and advances them in fixed steps of 1/30
 * second, two frames each at speed 1. The model's turn toward the camera and the flash of a hit
 * are checked through poses and materials, and pictures taken at two moments show whether a figure
 * has moved.
 */
#include "tests/figures.h"
#include "engine/core/asset_reference.h"
#include "engine/world/material.h"
#include "engine/world/skeleton.h"
#include "stage/models/HitShine.h"
#include "stage/models/MecanimControl.h"
#include "stage/models/ModelController.h"

namespace {
struct Driven : Figures {
  Ref<MecanimControl> driver;
  std::string heard;
  Driven() {
    driver = figure("general", 0)->getBelow<MecanimControl>();
    // Adds to heard in the order in which the events come, for example "end blow ".
    const auto hear = [this](AnimEvent& event, const char* what) {
      event.add(forever(), [this, what](const Ref<AnimationData>& data) { heard += what + data->clipName + " "; });
    };
    hear(driver->OnAnimationEnd, "end ");
    hear(driver->OnAnimationLoop, "loop ");
    driver->SetDefaultClip(clip("idle"), "Default", 1, WrapMode::Loop);
    driver->AddClip(clip("attack"), "blow", 1, WrapMode::Once);
    // The same clip as "blow" at twice the speed, so it takes half the steps.
    driver->AddClip(clip("attack"), "quick", 2, WrapMode::Once);
  }
  const AnimationData& now() const { return *driver->currentAnimationData; }
};
}  // namespace

TEST_CASE_FIXTURE(Driven, "a fighter's clip moves only in fixed steps, two frames in each, and ends once") {
  driver->Play("blow");
  // Less than the fixed step of 1/30 second, so no frame passes.
  loop.step(.01);
  CHECK(now().currentFrame == 0);
  steps(12);
  CHECK(now().currentTick == doctest::Approx(24));
  steps(30);
  CHECK(heard == "end blow ");
  CHECK(driver->IsPlaying("blow"));
  CHECK_FALSE(driver->IsPlaying("blow", 0));

  // With this set, the default clip follows when "quick" ends: 13 steps at four frames each make
  // 52, past the clip's 48.
  driver->alwaysPlay = true;
  driver->Play("quick");
  steps(13);
  CHECK(now().clipName == "Default");
  steps(49);
  CHECK(heard == "end blow end quick loop Default ");
  CHECK(now().timesPlayed == 1);
  CHECK(now().normalizedTime < .1f);
}

TEST_CASE_FIXTURE(Driven, "a freeze or a speed of 0 stops a clip, which later continues from the same frame") {
  // Starts halfway through the clip's 48 frames, at the 24 that both the freeze and the speed of 0
  // have to keep.
  driver->Play("blow", .1f, .5f, false);
  driver->SetFreezeSpeed(0);
  steps(5);
  CHECK(now().currentTick == doctest::Approx(24));
  driver->SetFreezeSpeed(1);
  driver->SetSpeed("blow", 0);
  steps(5);
  CHECK(now().currentTick == doctest::Approx(24));
  driver->SetSpeed("blow", 1);
  steps(1);
  CHECK(now().currentTick == doctest::Approx(26));
}

TEST_CASE_FIXTURE(Driven, "an animator uses five states in turn, and plays nothing for a name without a clip") {
  std::string states;
  // The last character of a state's name is its number; the sixth play comes back to state 0.
  for (int i = 0; i < 6; ++i) {
    driver->Play("blow");
    states += driver->currentStateName.back();
  }
  CHECK(states == "012340");
  driver->AddClip(nullptr, "empty");
  driver->Play("empty");
  driver->Play("unknown");
  CHECK(now().clipName == "blow");
  driver->ClearData();
  CHECK(now().clipName == "Default");
}

TEST_CASE_FIXTURE(Figures, "a model faces the camera whichever way its fighter looks, and keeps its front in front") {
  for (const float yaw : {90.f, 270.f}) {
    const Ref<SceneObject> fighter = figure("general", 0, yaw);
    steps(1);
    const Pose model = fighter->child("model")->world();
    CHECK((model * Vec3(1, 0, 0)).x == doctest::Approx(yaw == 90 ? 1 : -1));
    // .965926 is the cosine of 15 degrees, the camera's tilt; the minus sign means toward the
    // camera, which is at z = -18.7.
    CHECK((model * Vec3(0, 0, -1)).z == doctest::Approx(-.965926f));
  }
}

TEST_CASE_FIXTURE(Figures, "a second hit turns a flash red and restarts it, and afterwards the figure looks as before") {
  const Ref<SceneObject> fighter = figure("general", 0);
  const auto shine = fighter->get<CharacterHitShineSkeletonEffect>();
  // Read anew at each check, because the figure's material changes during the effect.
  const auto material = [&] { return fighter->getBelow<Skeleton>()->materials[0]; };
  steps(2);
  shine->ShowWhiteShineEffect();
  steps(6);
  CHECK(material()->GetColor("_Black").g > 0);
  shine->ShowRedShineEffect();
  CHECK(material()->GetColor("_Black") == Colour(0xFF0000, 0));
  // Eight steps after the red hit, 14 after the white one, the flash still runs; four steps later
  // it is over.
  steps(8);
  CHECK(shine->isInEffect);
  steps(4);
  CHECK(material() == Material::plain());
}

TEST_CASE_FIXTURE(Figures, "every clip shows a figure in another pose at its blow") {
  const std::vector<std::string> names{"attack", "shoot", "combo", "sweep", "charge", "volley",
                                       "skill",  "heal",  "die",   "win",   "hit",    "run"};
  const Ref<SceneObject> car = figure("", -3.9f);
  car->getBelow<Skeleton>()->data = asset<SkeletonData>("clips/SiegeCar_1");
  car->getBelow<Skeleton>()->SetSlotsToSetupPose();
  steps(1);
  // The stations are given in the space of the car's model; the product turns them into places in
  // the world.
  for (const Vec3 station : {Vec3(-1.44f, 2.26f), Vec3(-.4f, 1.54f), Vec3(1.04f, 1.54f)})
    figure("master-bowman", 0)->setPosition(car->child("model")->world() * station);
  const auto drawn = [this] { return shot(), stage.own.painter.shot().pixels; };
  const Ref<SceneObject> own = figure("general", 0), foe = figure("orcish-grunt", 2, 270);
  foe->getBelow<Skeleton>()->foe = true;
  const std::vector<uint8_t> standing = drawn();
  for (const std::string& name : names) {
    INFO(name);
    for (const Ref<SceneObject>& fighter : {own, foe}) {
      const auto driver = fighter->getBelow<MecanimControl>();
      driver->AddClip(clip(name), name);
      // Starts at .47 of the clip and is paused right away, so the pose stays there while it is
      // drawn.
      driver->Play(name, 0, .47f, false);
      driver->Pause();
    }
    const bool differs = drawn() != standing;
    CHECK(differs);
    shot("figures-" + name);
  }
}

TEST_CASE_FIXTURE(Figures, "figures that were painted standing still move as they walk, fly or crawl") {
  const auto drawn = [this] { return shot(), stage.own.painter.shot().pixels; };
  for (const char* art : {"general", "great-horse", "fire-dragon", "naga-warrior"}) {
    INFO(art);
    const Ref<SceneObject> walker = figure(art, 0);
    const auto driver = walker->getBelow<MecanimControl>();
    driver->AddClip(clip("run"), "run", 1, WrapMode::Loop);
    driver->Play("run", 0, 0, false);
    // The first picture is taken with the clip already running, so a difference comes from the
    // movement and not from its start.
    steps(2);
    const std::vector<uint8_t> before = drawn();
    steps(6);
    const bool stepped = drawn() != before;
    CHECK(stepped);
    shot("walking-" + std::string(art));
    // Removed before the next round, so that each picture has one walker.
    destroy(walker);
    steps(1);
  }
}
