/*
 * Plays made-up touches into the global screen and checks what the camera, the buttons and the
 * players' figures make of them. The cases share a fixture that sets up a 1280 by 720 stage and
 * turns a finger's number, kind and place into an input event. A touch has to go down before it
 * moves or lifts, and buttons are settled before they are touched. Counters raised by the buttons'
 * callbacks show which touches became clicks.
 */
#include "engine/draw/showing.h"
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
  // The first finger rests, and the second moves from the right of it to this point.
  static void gesture(Vec2 to) {
    // The fingers start 200 apart on a level line. A move to {800, 400} makes that 300, which is a
    // pure pinch, while {500, 200} keeps 200 and swings the line by a quarter turn.
    finger(0, InputEvent::down, {500, 400});
    finger(1, InputEvent::down, {700, 400});
    finger(1, InputEvent::move, to);
    finger(1, InputEvent::up, to);
    finger(0, InputEvent::up, {500, 400});
  }
  static Ref<CameraMoveByDrag> view(const std::string& fields) {
    // The camera stands 50 from its parent, and the pinches below start from that distance. The
    // fields are pasted between braces, so they have to be "key: value" pairs parted by commas.
    build(parseYaml("{name: MainCamera_pos, children: [{name: WorldCamera, position: [0, 0, -50], components: {Camera: {size: 29}}}]}"));
    return build(parseYaml("{components: {CameraMoveByDrag: {" + fields + "}}}"))->get<CameraMoveByDrag>();
  }
};
}  // namespace

TEST_CASE_FIXTURE(Glass, "two fingers zoom within the limits, or turn the view; one gesture doesn't block the next") {
  const Ref<CameraMoveByDrag> drag = view("zoom: pinch, turns: true, MinDistance: 35");
  gesture({500, 200});
  CHECK(loop.find("MainCamera_pos")->local.rotation.euler().y == Approx(90));
  CHECK(drag->GetCameraDistance() == Approx(50));
  gesture({800, 400});
  // The fingers end 100 further apart, so the distance shrinks by 100 * .02 * 10 * 720 / 1280 =
  // 11.25, from 50 to 38.75.
  CHECK(drag->GetCameraDistance() == Approx(50 - 100 * .02 * 10 * 720 / 1280));
  // The same pinch again would lead to 27.5, which is below MinDistance. The step is dropped as a
  // whole, so the distance stays at 38.75 and isn't cut to 35.
  gesture({800, 400});
  CHECK(drag->GetCameraDistance() == Approx(38.75));
}

TEST_CASE_FIXTURE(Glass, "zooming in steps widens the bounds up to the last step, and a pinch doesn't drag the view") {
  const Ref<CameraMoveByDrag> drag = view("zoom: steps, BoundaryX: [-500, 500]");
  finger(0, InputEvent::down, {500, 400});
  finger(1, InputEvent::down, {700, 400});
  // Finger 0 closes in on finger 1, which leaves them 170 and then 140 apart.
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
  // Finger 1 goes down on the button each time, and only the place where it lifts varies. Finger 0
  // lifts away from the button, so that its own touch can't add a click when it began there.
  const auto clicksOf = [&](Vec2 first, Vec2 lifted) {
    finger(0, InputEvent::down, first);
    finger(1, InputEvent::down, on);
    finger(1, InputEvent::up, lifted);
    finger(0, InputEvent::up, off);
    // Returns the count and sets it back to 0, so that each call starts afresh.
    return std::exchange(clicks, 0);
  };
  CHECK(clicksOf(off, on) == 1);
  CHECK(clicksOf(off, off) == 0);
  CHECK(clicksOf(on, on) == 0);

  finger(0, InputEvent::down, off);
  finger(1, InputEvent::down, on);
  finger(0, InputEvent::focus, {});  // another app comes to the front, which ends both touches
  CHECK(!screen.touching());
  CHECK(clicks == 0);
  // A full round works again, which shows that no finger is still held as down after the loss of
  // focus.
  CHECK(clicksOf(off, on) == 1);
}

TEST_CASE_FIXTURE(Glass, "a tap on another player's figure selects that player, and ends the selection") {
  // The camera looks from z = -9 at the figure, which stands at the origin and so fills the middle
  // of the screen. The corner tapped first is empty.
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

TEST_CASE_FIXTURE(Glass, "a second tap on the same place presses only what the player has had time to see") {
  const struct {
    const char *first, *next;  // next: the button after a tap. "same: …" is the same button, "row: …" the next row's
    double after;
    bool presses;
    double painted = 0;  // seconds until the new button is drawn
  } cases[] = {{"Recast", "Take the new", .35, false},
               {"Recast", "Take the new", .6, true},
               {"Recast", "Take the new", .1, false, .6},
               {"Recast", "Take the new", .6, true, .6},
               {"Collect", "row: Collect", .1, true},
               {"Strengthen", "Strengthen", .35, false},  // the first tap has opened a page on which the second one would pay
               {"", "", .35, false},                      // an item's picture, and the dark area beside the popup that it has opened
               {"Level up 100", "same: Level up 200", .1, true},
               {"<sprite name=spar> 20", "same: <sprite name=spar> 30", .35, false},
               {"<sprite name=spar> 20", "same: <sprite name=spar> 20", .1, true}};
  // Each row runs twice: i / 2 picks the row, and i % 2 the finger that taps.
  for (int i = 0; i < int(std::size(cases)) * 2; ++i) {
    const auto& each = cases[i / 2];
    const int taps = i % 2;  // the finger that taps. If it is finger 1, finger 0 rests near the screen's edge
    INFO(std::string(each.first) << " " << each.next << " " << each.after << " " << each.painted << " " << taps);
    std::string next = each.next;
    const bool isSame = next.starts_with("same: "), isRow = next.starts_with("row: ");
    // Cuts the mark off up to its space, so "same: Level up 200" leaves "Level up 200".
    if (isSame || isRow) next.erase(0, next.find(' ') + 1);
    const Ref<Canvas> canvas = create("canvas")->add<Canvas>();
    const Ref<Button> before = hang(putButton(*canvas, "before", each.first, "gold"), hangAt(.5f, .5f), 200, 64);
    // A row's next button shares the object name "before" as well as the text, and may be pressed
    // after .1 seconds. "Strengthen" shares only the text, and is held back.
    const Ref<Button> after = hang(putButton(*canvas, isRow ? "before" : "after", next, "gold"), hangAt(.5f, .5f), 200, 64);
    after->object().setActive(false);
    int clicks = 0;
    const auto count = [&clicks] { ++clicks; };
    after->onClick.add(after.get(), count);
    before->onClick.add(before.get(), [&] {
      ++clicks;
      if (isSame) return setText(before->label, next);
      before->object().setActive(false);
      after->object().setActive(true);
    });
    settle();
    const auto tap = [&](Vec2 at) {
      finger(taps, InputEvent::down, at);
      finger(taps, InputEvent::up, at);
    };
    // The last press outlives a round, and would otherwise bear on this round's first tap at the
    // same place.
    thumb.forgetLastPress();
    if (taps) finger(0, InputEvent::down, {20, 300});
    tap({640, 360});
    loop.step(.02);
    // One long step delays the drawing of the new button. In the third row .6 seconds pass before
    // it is drawn but only .1 after, so the tap doesn't count.
    if (each.painted) loop.step(each.painted);
    wait(each.after);
    tap({650, 365});
    if (taps) finger(0, InputEvent::up, {20, 300});
    CHECK(clicks == 1 + each.presses);
    destroy(&canvas->object());
    settle();
  }
}

TEST_CASE_FIXTURE(Glass, "taps do nothing while the last picture stays, and it never stays for long") {
  const Ref<Button> button = hang(putButton(*create("canvas")->add<Canvas>(), "button", "March", "gold"), hangFull());
  int clicks = 0;
  button->onClick.add(button.get(), [&clicks] { ++clicks; });
  settle();
  const auto tapsAfter = [&](double seconds) {
    loop.step(seconds);
    // Both fingers tap the same place in quick succession, and needn't both count. The checks
    // therefore ask for more than 0 and not for 2.
    for (const int number : {0, 1})
      for (const InputEvent::Kind kind : {InputEvent::down, InputEvent::up}) finger(number, kind, {640, 360});
    return std::exchange(clicks, 0);
  };
  stillUntil = loop.realTime + .5;
  CHECK(tapsAfter(.3) == 0);
  CHECK(tapsAfter(.3) > 0);
  // A minute is asked for, yet taps work again after the second step of 1 second.
  stillUntil = loop.realTime + 60;
  CHECK(tapsAfter(1) == 0);
  CHECK(tapsAfter(1) > 0);
  // This is global, so a value left here would hold back the taps of later cases.
  stillUntil = 0;
}

TEST_CASE_FIXTURE(Glass, "on a page, a tap beside a small button presses it, unless another button is there") {
  const struct {
    bool page;
    float side, beside;
    bool isGrey, presses;  // isGrey: a disabled button is there
  } cases[] = {{true, 40, 20, false, true},
               {true, 40, 30, false, false},
               {true, 120, 20, false, false},
               {false, 40, 20, false, false},
               {true, 40, 20, true, false}};
  for (const auto& each : cases) {
    INFO(each.page << " " << each.side << " " << each.beside << " " << each.isGrey);
    const Ref<Canvas> canvas = create("canvas")->add<Canvas>();
    canvas->takesAll = each.page;
    const Ref<Button> small = hang(put<Button>(*canvas, "small"), hangAt(.5f, .5f), each.side, each.side);
    // With a side of 40 the grey button's middle is at x = 700 and it covers 670 to 730. The tap
    // at 680 therefore lands on it, and the small button, which ends at 660, gets nothing.
    const Ref<Button> grey = hang(put<Button>(*canvas, "grey"), hangAt(.5f, .5f, each.side / 2 + 40), 60, 60);
    grey->interactable = false;
    grey->object().setActive(each.isGrey);
    int clicks = 0;
    small->onClick.add(small.get(), [&clicks] { ++clicks; });
    settle();
    const Vec2 at{640 + each.side / 2 + each.beside, 360};
    screen.down(at);
    screen.up(at);
    CHECK(clicks == each.presses);
    destroy(&canvas->object());
    settle();
  }
}
