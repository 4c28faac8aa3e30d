#include "engine/interface/blocks.h"
#include "engine/interface/multitouch.h"
#include "engine/io/authored.h"
#include "engine/scene/template.h"
#include "spare/stage/CameraMoveByDrag.h"
#include "stage/camera/CameraPlayerInfo.h"
#include "stage/persons/PersonModel.h"
#include "tests/stage.h"

using doctest::Approx;

namespace {
struct Glass : Stage {
  Glass() : Stage(1280, 720, Painter::Target::none) { settle(); }
  static void finger(int number, InputEvent::Kind kind, Vec2 at) {
    InputEvent event;
    event.kind = kind;
    event.finger = number;
    event.at = at;
    screen.input(event);
  }
  // The first finger rests, and the second goes from its right to there.
  static void gesture(Vec2 to) {
    finger(0, InputEvent::down, {500, 400});
    finger(1, InputEvent::down, {700, 400});
    finger(1, InputEvent::move, to);
    finger(1, InputEvent::up, to);
    finger(0, InputEvent::up, {500, 400});
  }
  static Ref<CameraMoveByDrag> view(const std::string& fields) {
    build(parseYaml("{name: MainCamera_pos, children: [{name: WorldCamera, position: [0, 0, -50], components: {Camera: {size: 29}}}]}"));
    return build(parseYaml("{components: {CameraMoveByDrag: {" + fields + "}}}"))->get<CameraMoveByDrag>();
  }
};
}  // namespace

TEST_CASE_FIXTURE(Glass, "two fingers zoom within the limits, or twist; one gesture doesn't bar the next") {
  const Ref<CameraMoveByDrag> drag = view("zoom: pinch, turns: true, MinDistance: 35");
  gesture({500, 200});
  CHECK(loop.find("MainCamera_pos")->local.rotation.euler().y == Approx(90));
  CHECK(drag->GetCameraDistance() == Approx(50));
  gesture({800, 400});
  CHECK(drag->GetCameraDistance() == Approx(50 - 100 * .02 * 10 * 720 / 1280));
  gesture({800, 400});
  CHECK(drag->GetCameraDistance() == Approx(38.75));
}

TEST_CASE_FIXTURE(Glass, "zoomed by steps the bounds widen up to the last step, and a pinch drags nothing") {
  const Ref<CameraMoveByDrag> drag = view("zoom: steps, BoundaryX: [-500, 500]");
  finger(0, InputEvent::down, {500, 400});
  finger(1, InputEvent::down, {700, 400});
  for (const float x : {530.f, 560.f}) finger(0, InputEvent::move, {x, 400});
  finger(1, InputEvent::up, {700, 400});
  finger(0, InputEvent::up, {560, 400});
  CHECK(Camera::main()->size == 30);
  CHECK(drag->BoundX == Vec2{-30, 30});
  CHECK(drag->TargetPos.x == 3);
}

TEST_CASE_FIXTURE(Glass, "a second finger presses a button while the first is on the ground, but not while it is on a button") {
  const Ref<Canvas> canvas = create("canvas")->add<Canvas>();
  const Ref<Button> button = hang(putButton(*canvas, "go", "Go", "gold"), hangAt(.5f, .5f));
  int clicks = 0;
  button->onClick.add(button.get(), [&clicks] { ++clicks; });
  settle();
  const Vec2 on{640, 360}, off{50, 50};
  const auto clicksOf = [&](Vec2 first, Vec2 lifted) {
    finger(0, InputEvent::down, first);
    finger(1, InputEvent::down, on);
    finger(1, InputEvent::up, lifted);
    finger(0, InputEvent::up, off);
    return std::exchange(clicks, 0);
  };
  CHECK(clicksOf(off, on) == 1);
  CHECK(clicksOf(off, off) == 0);
  CHECK(clicksOf(on, on) == 0);

  finger(0, InputEvent::down, off);
  finger(1, InputEvent::down, on);
  finger(0, InputEvent::focus, {});  // another app comes to the front, and takes both away
  CHECK(!screen.touching());
  CHECK(clicks == 0);
  CHECK(clicksOf(off, on) == 1);
}

TEST_CASE_FIXTURE(Glass, "a tap on another player's figure notes him, and ends the picking") {
  const auto info = build(parseYaml("{position: [0, 0, -9], components: {Camera: {}, CameraPlayerInfo: {}}}"))->get<CameraPlayerInfo>();
  const Ref<SceneObject> figure = build(parseYaml("{components: {BoxCollider: {}, PersonModel: {}}}"));
  figure->layer = 19;
  figure->get<PersonModel>()->UID = 77;
  settle();
  screen.down({100, 100});
  screen.up({100, 100});
  CHECK(info->isClick);
  screen.down({640, 360});
  screen.up({640, 360});
  CHECK(info->personUID == std::vector{77});
  CHECK_FALSE(info->isClick);
}
