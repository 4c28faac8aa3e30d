// Touch sticks, and bars with several layers.
#include "battle/hud/bars/SliderValues.h"
#include "engine/draw/window.h"
#include "engine/interface/blocks.h"
#include "tests/stage.h"
#include "ui/touch/M_TouchButton.h"
#include "ui/touch/M_TouchJoystick.h"
#include "ui/touch/VirtualJoyStick.h"

namespace {
Ref<Canvas> newCanvas() { return create("canvas")->add<Canvas>(); }
}  // namespace

// Each row is one touch: press, move right by the distance, run the frames, lift. The listeners
// write down what the launcher reports, so a row also fixes the order, with the gesture before
// "up". Frames count and not seconds: at a distance of 5, 40 frames of .01 (0.4 s) charge, while
// 20 frames of .04 (0.8 s) are still a tap.
TEST_CASE("the floating stick tells a tap, a flick, a walk and a hold apart") {
  const struct {
    float distance;
    int frames;
    const char* told;
    double frame = .02;  // its length: only the number of frames counts
  } cases[] = {{5, 3, "tap up"}, {5, 0, "tap up"},      {80, 5, "flick up"},        {28, 5, "up"},
               {400, 30, "up"},  {5, 40, "charged up"}, {5, 40, "charged up", .01}, {5, 20, "tap up", .04}};
  Stage stage;
  loop.fixedStep = .02f;
  const Ref<VirtualJoyStick> stick = hang(put<Box>(*newCanvas(), "stick"), hangFull())->object().add<VirtualJoyStick>();
  std::vector<std::string> told;
  stick->launcher->OnControlTap.add(stick.get(), [&] { told.push_back("tap"); });
  stick->launcher->OnControlSwiftMove.add(stick.get(), [&] { told.push_back("flick"); });
  stick->launcher->OnChargeUp.add(stick.get(), [&] { told.push_back("charged"); });
  stick->launcher->OnControlTouchUp.add(stick.get(), [&] { told.push_back("up"); });
  stage.settle();
  for (const auto& each : cases) {
    // The listeners stay attached for all rows, so words left from the row before would spoil the
    // comparison.
    told.clear();
    screen.down({400, 400});
    screen.move({400 + each.distance, 400});
    for (int i = 0; i < each.frames; ++i) loop.step(each.frame);
    // The distance stops at 250, so the row with 400 reads 250. A row without frames is left out,
    // because no frame has run since the move.
    if (each.frames) CHECK(stick->GetStickDistance() == doctest::Approx(std::min(each.distance, 250.f)));
    if (each.distance == 400) stage.shot("floating_stick");
    screen.up({400 + each.distance, 400});
    CHECK(join(told, " ") == each.told);
  }
  told.clear();
  screen.down({400, 400});
  screen.move({480, 400});
  loop.step(.02);
  // Letting go is not lifting: the stick returns to 0 without reporting anything, not even "up",
  // though 80 would otherwise make a flick.
  screen.letGo();
  CHECK(told.empty());
  CHECK(stick->GetStickDistance() == 0);
}

TEST_CASE("a control whose finger is lost to a call comes to rest, and that finger moves nothing more") {
  Stage stage;
  const Ref<Canvas> canvas = newCanvas();
  const Ref<M_TouchJoystick> stick = hang(put<M_TouchJoystick>(*canvas, "stick"), hangAt(0, 1), 200, 200);
  const Ref<M_TouchButton> button = hang(put<M_TouchButton>(*canvas, "button"), hangAt(1, 1), 200, 200);
  stage.settle();
  // The two finger numbers are swapped in the second round, so neither control may depend on being
  // touched by a certain finger.
  for (const int steering : {0, 1}) {
    INFO(steering);
    // A frame runs after each event, so the controls have handled it before the next one arrives.
    const auto finger = [](int number, InputEvent::Kind kind, Vec2 at) {
      screen.input({kind, number, at, {}, true, ""});
      loop.step(.02);
    };
    finger(steering, InputEvent::down, {100, 620});
    finger(1 - steering, InputEvent::down, {1180, 620});
    finger(steering, InputEvent::move, {160, 620});
    CHECK(std::pair(stick->axisX.value > 0, button->isOnPress) == std::pair(true, true));
    screen.letGo();
    // This finger number was down before letGo() and hasn't been pressed again, so its move must
    // not push the stick.
    finger(steering, InputEvent::move, {180, 620});
    CHECK(std::pair(stick->axisX.value > 0, button->isOnPress) == std::pair(false, false));
  }
}

TEST_CASE("a dynamic stick appears at a finger in its area, and reports where it is pushed") {
  Stage stage;
  const Ref<M_TouchJoystick> stick = hang(put<M_TouchJoystick>(*newCanvas(), "stick"), hangAt(0, 1), 200, 200);
  stick->joystickType = M_TouchJoystick::Dynamic;
  stick->joystickArea = M_TouchJoystick::Left;
  int crossings = 0, held = 0, ends = 0;
  stick->OnDownRight.add(stick.get(), [&] { ++crossings; });
  stick->OnPressRight.add(stick.get(), [&] { ++held; });
  stick->onMoveEnd.add(stick.get(), [&] { ++ends; });
  stage.settle();
  // This point is outside the left area, so the stick stays hidden and the touch must not count as
  // an end below.
  screen.down({900, 300});
  CHECK(!stick->visible());
  screen.up({900, 300});

  screen.down({300, 300});
  CHECK(seenAt(*stick).middle() == Vec2{300, 300});
  screen.move({550, 300});
  for (int i = 0; i < 3; ++i) loop.step(.02);
  // The finger is 250 to the right of where it landed, but the thumb stops at 100.
  CHECK(stick->thumbPosition == Vec2{100, 0});
  screen.up({550, 300});
  stage.settle();
  // Of the three frames, the first reports the crossing and the other two report the stick as
  // held, hence 1 and 2.
  CHECK(std::tuple(crossings, held, ends) == std::tuple(1, 2, 1));
  CHECK(!stick->visible());
}

TEST_CASE("keys push a stick until the window loses the focus, and its camera follows what it moves") {
  Stage stage;
  const Ref<M_TouchJoystick> stick = hang(put<M_TouchJoystick>(*newCanvas(), "stick"), hangAt(0, 1), 200, 200);
  const Ref<SceneObject> walker = stick->axisX.directTransform = create("walker"), camera = stick->followCamera.camera = create("camera");
  stick->enableKeySimulation = true;
  stick->SetDynamic(true);
  stage.settle();
  screen.input({InputEvent::key, 0, {}, {}, true, "Left"});
  for (int i = 0; i < 5; ++i) loop.step(.02);
  // Five frames of .02 are 0.1 s, so the walker moves left at 15 units a second.
  CHECK(walker->position().x == doctest::Approx(-1.5));
  CHECK(camera->position() == walker->position() + Vec3(0, 6, -6));

  screen.input({InputEvent::focus, 0, {}, {}, true, ""});
  stick->followCamera.behind = true;
  loop.step(.02);
  // No release of the key was sent. The loss of the focus alone must end the push, or the walker
  // would be at -1.8 by now.
  CHECK(walker->position().x == doctest::Approx(-1.5));
  CHECK(camera->position() == walker->position() + Vec3(0, 5, -10));
}

TEST_CASE("a layered bar counts its bars, and no two neighbours share a colour") {
  Stage stage;
  const Ref<SliderValues> bar = put<SliderValues>(*newCanvas(), "bar");
  bar->colors.resize(3);
  bar->Init(1000, 5);
  // Five bars share 1000, so each holds 200. 999 leaves 199 of 200 in the fifth, a fill of .995.
  // Exactly 800 is a full fourth bar and not an empty fifth, and 0 still counts as one bar, with
  // nothing in it.
  for (const auto& [value, bars, fill] : {std::tuple{999.f, 5, .995f}, {800.f, 4, 1.f}, {0.f, 1, 0.f}}) {
    bar->SetValue(value, true);
    CHECK(bar->numBarCur == bars);
    CHECK(bar->fill() == doctest::Approx(fill));
  }
  // With up to eight bars and three colours the colours have to repeat, also where the number of
  // bars isn't a multiple of three.
  for (int bars = 2; bars < 9; ++bars) {
    bar->Init(1000, bars);
    for (int each = 2; each <= bars; ++each) CHECK(bar->colourOf(each) != bar->colourOf(each - 1));
  }
}
