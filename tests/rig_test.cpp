/*
 * Tests the battle's camera from its single parts up to the whole. Some cases drive the orbit rig
 * alone, through a fixture that builds it with a hero as target. Others build the complete manager
 * and look at the screen positions that result after a number of steps. The composer's arithmetic
 * is checked without any scene, and the radial blur by counting pixels of a drawn picture.
 */
#include "battle/camera/InGameCameraManager.h"
#include "engine/core/space.h"
#include "stage/camera/OrbitRig.h"
#include "stage/camera/composer.h"
#include "stage/camera/options.h"
#include "tests/figures.h"
#include "ui/effects/RadialBlur.h"

namespace {
struct Rigged : Figures {
  Ref<OrbitRig> rig = build(PackedContent::document("battle/camera", "camera")["children"][0].copy(), nullptr, &faults)->get<OrbitRig>();
  Ref<SceneObject> hero = create("hero");
  // It is static so that it exists before the initializer of rig passes its address. An ordinary
  // member declared after rig wouldn't be constructed yet.
  static inline std::vector<Fault> faults;  // ignored: the camera's paths begin at the manager, which this test leaves out
  Rigged() {
    rig->SetTarget(hero, 10000);
    rig->FrameForceToCameraAnchor(true);
    steps(1);
  }
  // Returns the setting because it also serves as the handle for removing exactly this override.
  // Without a transition the override brings no durations of its own.
  OrbitRig::Override push(float radius, int order, const TransitionInfo* transition = nullptr) {
    const auto setting = makeFrom<OverrideCameraSettingProperty>({{"overrideRadius", true}, {"radius", double(radius)}});
    rig->AddOverrideSetting(setting, transition, order);
    return setting;
  }
  Vec2 seen() const { return rig->camera->toScreen(hero->position()); }
};

class Painted : public Visible {
 public:
  void draw(const Camera&) override {}
  // Half the size: the painting reaches from x = -8 to x = 8, the edges that are compared with the
  // view below.
  Vec3 extent() const override { return {8, 6, 0}; }
};
DESCRIBE("RigPainted", Painted, Visible);
}  // namespace

TEST_CASE_FIXTURE(Rigged, "the target of the battle's camera is on the ground line, and may stray a little before the camera follows") {
  CHECK(seen().x == doctest::Approx(640));
  CHECK(seen().y == doctest::Approx(598));
  hero->setPosition({1, 0, 0});
  steps(60);
  // One unit is 100 pixels here, so 640 + 100 = 740 means that the camera hasn't moved at all.
  CHECK(seen().x == doctest::Approx(740));
  hero->setPosition({6, 0, 0});
  steps(200);
  // A camera at rest would show the hero at 640 + 600 = 1240. A value below 770 means that it has
  // followed, and keeps him within about 1.3 units of the middle.
  CHECK(seen().x < 770);
  rig->fixedUserType = true;
  hero->setPosition({20, 0, 0});
  steps(60);
  // With fixedUserType set the camera stays where it was, so the hero leaves the screen, which is
  // 1280 wide, instead of being brought back below 770.
  CHECK(seen().x > 2000);
}

TEST_CASE_FIXTURE(Rigged, "the camera override with the lowest order wins, and only its transition counts") {
  TransitionInfo slow;
  slow.moveDuration = 5;
  push(7, 1);
  const auto second = push(8, 2, &slow);
  CHECK(rig->userSetting.radius == 7);
  // The slow transition came with order 2, which doesn't win against order 1, so its 5 must not
  // show yet.
  CHECK(rig->transitionInfo.moveDuration == 0);
  push(9, 1);
  CHECK(rig->overrideSetting.size() == 3);
  // Removing by order takes out both overrides with order 1, the radii 7 and 9. Only then can 8
  // win, and the transition passed with the removal applies.
  rig->RemoveOverrideSetting(1, &slow);
  CHECK(rig->userSetting.radius == 8);
  CHECK(rig->transitionInfo.moveDuration == 5);
  rig->RemoveOverrideSetting(second);
  // With no override left the radius returns to the rig's own 20.
  CHECK(rig->userSetting.radius == 20);
  push(3, -2);
  CHECK(rig->userSetting.radius == 3);
  // The earlier three are gone from the list, not just outvoted; only the one with order -2
  // remains.
  CHECK(rig->overrideSetting.size() == 1);
}

TEST_CASE_FIXTURE(Rigged, "a transition blends into the target's own speed and is used up, and a turn takes the shorter way") {
  rig->transitionInfo.turnDuration = .25f;
  // The quarter of a second is passed in steps of an eighth: half the time gives half of 120, the
  // second step reaches 120, and the third shows that it stays there.
  for (const float speed : {60.f, 120.f, 120.f}) {
    rig->RigLateUpdate(.125f);
    CHECK(rig->targetSetting.turnSmoothSpeed == doctest::Approx(speed));
  }
  CHECK(rig->transitionInfo.turnDuration == 0);
  // From 350 to 10 the shorter way is 20 degrees through 360, and a quarter of it leads to 355.
  // The long way round would give 265.
  CHECK(OrbiRigITween::ApplyEulerAngles(EaseType::linear, {0, 350, 0}, {0, 10, 0}, .25f).y == doctest::Approx(355));
}

TEST_CASE_FIXTURE(Rigged, "a cinematic starts without blending, and the player's view returns after it") {
  CameraSettingProperty close = rig->userSetting;
  close.fieldOfView = 2;
  rig->CinematicFadeInUpdate(close);
  // The size is read without any step in between, so it must have been set at once.
  CHECK(rig->camera->size == 2);
  rig->cameraType = OrbitRig::User;
  steps(2);
  // The way back is blended, unlike the start: two steps aren't enough to reach 3.6, which the
  // camera has after 60 more.
  CHECK(rig->camera->size < 3.5f);
  steps(60);
  CHECK(rig->camera->size == doctest::Approx(3.6f));
}

TEST_CASE_FIXTURE(Figures, "the battle's camera is dragged within its limits, carried to a wave's place, and at rest after a shake") {
  const Ref<InGameCameraManager> camera = build(PackedContent::document("battle/camera", "camera"))->get<InGameCameraManager>();
  const Ref<SceneObject> marker = create("marker");
  camera->SetCameraTarget(marker);
  camera->FrameForceToCameraAnchor();
  camera->SetCameraAreaTarget(marker);
  camera->SetCameraMoveTarget(marker);
  camera->MoveCameraTargetTo(5000);
  // The drag asks for far more than is allowed, and its goal is cut to 6.4.
  CHECK(camera->moveToTargetPos.x == doctest::Approx(6.4f));
  steps(10);
  CHECK(marker->position().x == 0);

  int arrivals = 0;
  camera->MoveCameraTargetToArea({}, {9, 0, 0}, 1, {camera.get(), [&] { ++arrivals, camera->SetCameraMoveTarget(marker); }});
  // This drag is asked for while the camera is still being carried to the area, and must be
  // refused. The callback on arrival sets the marker as the move target again.
  camera->MoveCameraTargetTo(100);
  CHECK_FALSE(camera->doCameraTargetMoveTo());
  steps(40);
  CHECK(arrivals == 1);
  CHECK(marker->position().x == doctest::Approx(9));

  // A reference, since both checks below must read the pose as it is at that moment; a copy would
  // stay at the value from before the shake.
  const Pose& shaken = camera->mainCamera()->object().parent()->local;
  camera->ShakeCamera(ShakeType::BlowAttack, 1, 0);
  steps(2);
  CHECK(shaken.position.length() > 0);
  steps(6);
  CHECK(shaken.position == Vec3());
}

TEST_CASE_FIXTURE(Figures, "a new camera has the player's settings, and shows nothing beside the painting, whatever it follows") {
  const Kept stored{GameSetting::UID};
  GameSetting::UID = 4711;
  // Set before the camera is built, because the test is also about the settings that a new camera
  // starts with.
  GameSetting::CameraView(1000);
  const Ref<InGameCameraManager> camera = build(PackedContent::document("battle/camera", "camera"))->get<InGameCameraManager>();
  const Ref<SceneObject> hero = create("hero");
  camera->SetCameraTarget(hero);
  camera->orbitRig->SetSize(3.6f);
  camera->paintings = {create("painting")->add<Painted>()};
  camera->paintings[0]->object().setPosition({0, 3, 0});
  const Camera& eye = *camera->mainCamera();
  for (const float view : {1000.f, 0.f, 8.f})
    for (const float place : {0.f, 30.f, -30.f}) {
      GameSetting::CameraView(view);
      hero->setPosition({place, 0, 0});
      camera->FrameForceToCameraAnchor();
      steps(3);
      const Rect seen = eye.area();
      // The painting's left edge must lie at or beyond the left border of the view, and its right
      // edge likewise on the other side. The hundredth is for rounding.
      CHECK(eye.toScreen({-8, 0, 0}).x <= seen.x + .01f);
      CHECK(eye.toScreen({8, 0, 0}).x >= seen.right() - .01f);
      // The ground line is checked only in the middle, for each of the three views.
      if (place == 0) CHECK(eye.toScreen({}).y == doctest::Approx(598).epsilon(.002));
    }
  CHECK(eye.size == doctest::Approx(3.6f));

  GameSetting::CameraAngle(75);
  GameSetting::CameraOffY(.2f);
  hero->setPosition({});
  for (const float view : {1000.f, 0.f}) {
    GameSetting::CameraView(view);
    // The settings were changed while the camera was in use, so it gets time to arrive at them
    // before the picture is judged.
    steps(60);
    CHECK(eye.toScreen({0, 0, -1.1f}).y < 634);  // where the HUD's bar begins
  }
}

TEST_CASE_FIXTURE(Figures, "a radial blur smears outwards what is far from its middle") {
  figure("general", 4);
  const auto covered = [this] {
    shot("rig-blur");
    const Bitmap picture = stage.own.painter.shot();
    int count = 0;
    // The step of 4 goes from pixel to pixel and reads one channel of each. Values up to 6 count
    // as background.
    for (size_t i = 0; i < picture.pixels.size(); i += 4) count += picture.pixels[i] > 6;
    return count;
  };
  const int sharp = covered();
  create("blur")->add<RadialBlur>()->blurFactor = 1;
  // Smearing spreads the figure over more pixels, so at least half as many again must be covered.
  CHECK(covered() > sharp * 3 / 2);
}

TEST_CASE("the composer turns a view only until its target is in the band") {
  const composer::Lens lens{60, 16.f / 9};
  const auto turned = [&](Vec3 view, Vec3 dir) { return composer::GetQuaternion(Quat::euler(view), lens, .3f, dir, .02f); };
  const auto seenAt = [&](Quat view, Vec3 dir) {
    const Vec3 local = view.inverse() * dir;
    // Projects a direction onto a screen from 0 to 1 with .5 in the middle. Half of the 60 degree
    // field is pi / 6, and x is also divided by the aspect because the field is measured
    // vertically.
    return Vec2{.5f, .5f} + Vec2{local.x / lens.aspect, local.y} * (.5f / local.z / std::tan(3.14159265f / 6));
  };
  const Vec3 ahead{.1f, 0, 1}, right{1, 0, .2f}, behind{-.2f, 0, -1};
  // This target is seen at about .549, inside the band from .3 to .7, so the view must not turn at
  // all.
  CHECK(seenAt(turned({}, ahead), ahead).x == doctest::Approx(seenAt({}, ahead).x));
  // The turn ends as soon as the target touches the nearer edge of the band, .7 on the right and
  // .3 on the left. It isn't brought to the middle.
  CHECK(seenAt(turned({}, right), right).x == doctest::Approx(.7).epsilon(.001));
  CHECK(seenAt(turned({}, behind), behind).x == doctest::Approx(.3).epsilon(.001));
  // The view looks 50 degrees down with a half field of 30, so the target is above the picture. It
  // is turned back just far enough for the target to reach the upper border, y = 1.
  CHECK(seenAt(turned({50, 0, 0}, space::forward), space::forward).y == doctest::Approx(1).epsilon(.001));
  CHECK((turned({}, {0, 1, .01f}) * space::up).y > 0);  // the view isn't upside down

  composer::Guide all{0, 1};
  CHECK(composer::ClampVerticalBounds(all, space::up, 60));
  // For a direction straight up, 31 of the 60 degrees are taken off the upper end, which leaves
  // about .483.
  CHECK(all.yMax == doctest::Approx(1 - 31. / 60));
}

TEST_CASE_FIXTURE(Figures, "a locked target outside the middle band turns the rig towards it") {
  const Ref<InGameCameraManager> camera = build(PackedContent::document("battle/camera", "camera"))->get<InGameCameraManager>();
  const Kept locked{rigs::lockTarget};
  // The function looks for the foe when it is called, so the foe may be created further down.
  rigs::lockTarget = [] { return loop.find("foe"); };
  camera->SetCameraTarget(create("hero"));
  camera->FrameForceToCameraAnchor();
  create("foe")->setPosition({6, 0, 0});
  camera->orbitRig->UseAttackLock = camera->orbitRig->attackLock = true;
  steps(90);
  CHECK(camera->orbitRig->currentSetting.cameraEulerAngles.y > 30);
  // The lock is released once the rig has turned, though UseAttackLock was set along with it.
  CHECK_FALSE(camera->orbitRig->attackLock);
}
