/*
 * Tests what the world shows on screen: cameras, drawing order, placed pictures, particles and
 * animation frames. Each case keeps a WorldStage on its stack, which points the global display at
 * an offscreen one and clears the global loop at its end. A case makes objects with create(), lets
 * time pass with loop.step() or paints with stage.draw(), and then checks pixels, quads, names or
 * times.
 */
#include <doctest/doctest.h>

#include "engine/draw/display.h"
#include "engine/scene/loop.h"
#include "engine/world/particles.h"
#include "engine/world/sprite_view.h"

static std::string drawnOrder;
// Paints nothing, but appends its object's name, so that the order of the draw calls can be read
// as a word.
struct Marked : Visible {
  void draw(const Camera&) override { drawnOrder += object().name; }
};

struct WorldStage {  // with a display of its own
  Display shown{1280, 720, Painter::Target::offscreen};
  Ref<Camera> camera = create("camera")->add<Camera>();
  WorldStage() {
    usePictureFolder();
    display = &shown;
    camera->object().setPosition({0, 0, -10});
  }
  ~WorldStage() {
    // The objects have to go while the display still exists, so the pointer is cleared after them.
    loop.clear();
    display = nullptr;
  }
  void draw() {
    do {
      shown.painter.begin();
      drawWorld();
    } while (!shown.painter.end());
  }
};

TEST_CASE("a camera converts points of the world to the screen and back") {
  WorldStage stage;
  const Ref<Camera> camera = stage.camera;
  CHECK(camera->toScreen({0, 0, 0}) == Vec2{640, 360});
  CHECK(camera->toScreen({1, 1, 5}) == Vec2{740, 260});
  for (const bool flat : {true, false}) {
    camera->orthographic = flat;
    camera->object().local.rotation = Quat::euler({5, -7, 11});
    const Vec3 point{1.5f, -.5f, 4};
    // A place on the screen has lost its depth, so toWorld needs the depth that toCamera gives for
    // the point.
    const Vec3 back = camera->toWorld(camera->toScreen(point), camera->toCamera(point).z);
    CHECK((back - point).length() < .001f);
  }
  // The loop ends with orthographic off. The point lies behind the camera, which stands at z -10,
  // so nothing there has a size.
  CHECK(camera->scaleAt({0, 0, -30}) == 0);
}

TEST_CASE("nearer objects cover farther ones, and each camera sees its layers") {
  WorldStage stage;
  struct {
    const char* name;
    float z;
    int order, layer;
  } cases[] = {{"a", 1, 0, 0}, {"b", 3, 0, 0}, {"c", 5, 1, 0}, {"d", 2, 0, 4}, {"e", 1, 0, 0}};
  for (const auto& each : cases) {
    const Ref<Marked> marked = create(each.name)->add<Marked>();
    marked->object().setPosition({0, 0, each.z});
    marked->object().layer = each.layer;
    marked->order = each.order;
  }
  const Ref<Camera> second = create("second")->add<Camera>();
  second->depth = -1;
  second->cullingMask = 1 << 4;
  stage.camera->cullingMask = ~(1 << 4);
  stage.draw();
  // The second camera has the lower depth, so it paints first and sees only d. Then b covers
  // nothing, as a and e are nearer. These two are equally far and keep the order of their
  // creation. c is the farthest, but its higher order puts it last.
  CHECK(std::exchange(drawnOrder, "") == "dbaec");
  destroy(loop.find("b"));
  loop.find("a")->setActive(false);
  stage.draw();
  CHECK(std::exchange(drawnOrder, "") == "dec");
}

TEST_CASE("a picture is placed by its anchor, even if it is mirrored or turned") {
  WorldStage stage;
  const Ref<SpriteView> view = create("wagon")->add<SpriteView>();
  view->picture = "kit/wagon-own-wheel";  // 88 wide, round
  view->pixel = .01f;                     // 88 units on the screen
  const auto covered = [&](int x, int y) {
    const Bitmap shot = stage.shown.painter.shot();
    return shot.pixels[size_t(y * shot.w + x) * 4] > 20;
  };
  for (const bool flip : {false, true})
    for (const float turn : {0.f, 90.f}) {
      view->flip = flip;
      view->object().local.rotation = Quat::euler({0, 0, turn});
      stage.draw();
      CHECK(covered(640, 360));
      CHECK(covered(600, 360));
      // 88 pixels around 640 reach from 596 to 684, so 600 is inside, while 592 and 688 are 4
      // pixels outside.
      CHECK_FALSE(covered(592, 360));
      CHECK_FALSE(covered(688, 360));
    }
}

TEST_CASE("particles appear, fade and never exceed their limit") {
  WorldStage stage;
  const Ref<Particles> sparks = create("sparks")->add<Particles>();
  sparks->rate = 100;
  sparks->life = .2f;
  sparks->most = 15;
  // 0.4 seconds are twice a particle's life. 100 a second for 0.2 seconds would keep 20 alive, so
  // the limit of 15 is what counts.
  for (int i = 0; i < 20; ++i) loop.step(.02);
  stage.draw();
  CHECK(stage.shown.painter.last.quads == 15);
  sparks->emitting = false;
  // 0.24 seconds outlast the youngest particle's life of 0.2.
  for (int i = 0; i < 12; ++i) loop.step(.02);
  CHECK_FALSE(sparks->alive());
}

TEST_CASE("a figure shows the frame that is due") {
  WorldStage stage;
  static const Json knight = Json::parse(R"({"size": [9, 9], "frames": [[0,0,3,9,1,9],[3,0,3,9,1,9],[6,0,3,9,1,9]],
    "play": {"stand": [[0,100]], "move": [[0,100],[1,200]], "attack": [[1,100],[2,100]]}})");
  pictureAbout = [](std::string_view) { return &knight; };
  // Parts of "play" are pairs of a frame and its milliseconds. "move" takes 0.3 seconds, so 0.35
  // is 0.05 into the second round: frame 0. "attack" stays at its last frame, and the unknown
  // "die" gives frame 0.
  struct {
    const char* state;
    float time;
    int frame;
    bool over;
  } cases[] = {{"stand", 5, 0, true},      {"move", .15f, 1, false}, {"move", .35f, 0, true},
               {"attack", .05f, 1, false}, {"attack", 9, 2, true},   {"die", 0, 0, true}};
  for (const auto& each : cases) {
    INFO(each.state << " " << each.time);
    bool over = false;
    CHECK(stage.shown.pictures.frameAt("units/knight", each.state, each.time, &over) == each.frame);
    CHECK(over == each.over);
  }
  const Ref<SpriteView> view = create("left open for a week")->add<SpriteView>();
  // Near 600000, floats are 0.0625 apart, so adding 1/60 to a float would change nothing. The
  // tolerance of about 0.06 would notice the missing second.
  view->time = 600000;
  for (int i = 0; i < 60; ++i) loop.step(1 / 60.);
  CHECK(view->time == doctest::Approx(600001).epsilon(1e-7));
}
