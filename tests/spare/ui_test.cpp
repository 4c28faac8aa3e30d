// Parts of templates that the game doesn't use yet: each is made once, and must do its task.
#include "data/heroes/HeroTables.h"
#include "spare/heroes/InitPropertyMax.h"
#include "spare/ui/PerspectiveV2.h"
#include "spare/ui/buttons.h"
#include "spare/ui/controls.h"
#include "spare/ui/displays.h"
#include "spare/ui/loading.h"
#include "spare/ui/motions.h"
#include "spare/ui/pointers.h"
#include "spare/ui/skillTips.h"
#include "tests/stage.h"
#include "ui/effects/followers.h"
#include "ui/effects/tilt.h"
#include "ui/views/templates.h"

using doctest::Approx;

namespace {
struct Shelf : Stage {
  // Places a box by its middle: with the middle at (100, 100) and a size of 80, its corner is at
  // (60, 60). The tests can then touch or sample it at the coordinates they gave.
  template <class T = Ground> static Ref<T> boxAt(Vec2 middle, Vec2 size = {80, 80}) {
    return hang(put<T>(*container(Layer::Front)->box, "box"), hangAt(0, 0, middle.x - size.x / 2, middle.y - size.y / 2), size.x, size.y);
  }
  // Only the size is wished for; the place is left to the row the child is put in.
  static Ref<Ground> child(const Component& in, float wide) {
    const Ref<Ground> made = put<Ground>(in, "child");
    made->wish.w = wide;
    made->wish.h = 20;
    return made;
  }
};
}  // namespace

TEST_CASE_FIXTURE(Shelf, "small motions fade, flow and grow at their own speed") {
  const Ref<Ground> veil = boxAt({100, 100});
  veil->object().add<UIImageAlpha>()->alpha = .25f;
  settle();
  CHECK(veil->alpha == .25f);
  veil->object().add<BGAlphaTween>()->TweenAlpha();
  // The fade starts at 0.3 at once, whatever the alpha was before, and is complete within 0.4 s.
  CHECK(veil->alpha == .3f);
  wait(.4);
  CHECK(veil->alpha == 1);

  const Ref<UVAnimation> river = boxAt<UVAnimation>({300, 100});
  river->uvOffsetSpeed = {.5f, 0};
  // At 0.5 a second the offset is about 0.95 after 1.9 s. At 2.2 s it would be 1.1, but it wraps
  // round at 1 and is about 0.1.
  wait(1.9);
  const float nearlyRound = river->m_offset.x;
  wait(.3);
  CHECK(nearlyRound > .8f);
  CHECK(river->m_offset.x < .3f);

  const Ref<Ground> growing = boxAt({500, 100});
  const Ref<UIAutoResize> size = growing->object().add<UIAutoResize>();
  size->initSize = {80, 80};
  size->endSize = {180, 80};
  loop.step(1 / 60.);
  // One sixtieth of a second covers an eighth of the way from 80 to 180: 80 + 12.5. Switching the
  // component off puts the first size back.
  CHECK(growing->wish.w == Approx(92.5));
  size->enable(false);
  CHECK(growing->wish.w == 80);
}

TEST_CASE_FIXTURE(Shelf, "two rows are centred, one by equal steps and one by equal gaps") {
  // Steps are measured between middles, so the widths don't matter: 350, 400 and 450. Gaps lie
  // between edges: 20 + 60 + 20 and two gaps of 10 make 120, which reaches from 340 to 460 around
  // 400.
  const Ref<LayoutMiddle> steps = boxAt<LayoutMiddle>({400, 200}, {400, 40});
  const Ref<LayoutMiddleGUI> gaps = boxAt<LayoutMiddleGUI>({400, 400}, {400, 40});
  steps->interval = 50;
  gaps->interval = 10;
  std::vector<Ref<Ground>> above, below;
  for (const float wide : {20.f, 60.f, 20.f}) {
    above.push_back(child(*steps, wide));
    below.push_back(child(*gaps, wide));
  }
  settle();
  CHECK(above[0]->at.middle().x == Approx(350));
  CHECK(above[2]->at.middle().x == Approx(450));
  CHECK(below[0]->at.x == Approx(340));
  CHECK(below[1]->at.x == Approx(below[0]->at.right() + 10));
  CHECK(below[2]->at.right() == Approx(460));
  show(below[0], false);
  settle();
  // A hidden child takes neither width nor gap: 60 + 10 + 20 = 90, so the row starts at 400 - 45.
  CHECK(below[1]->at.x == Approx(355));
}

TEST_CASE_FIXTURE(Shelf, "a locked scroll leaves drags across it to its parent, and a drop-down reports when its list opens and closes") {
  const Ref<ScrollLock> list = boxAt<ScrollLock>({100, 300});
  // Exactly one of the two directions belongs to the list, and turning horizontal round swaps
  // them.
  CHECK_FALSE(list->dragsAlong({0, 9}) == list->dragsAlong({9, 0}));
  const bool alongBefore = list->dragsAlong({9, 0});
  list->horizontal = !list->horizontal;
  CHECK(list->dragsAlong({9, 0}) != alongBefore);

  const Ref<RichTextDropDownOverride> order = boxAt<RichTextDropDownOverride>({400, 300}, {240, 52});
  order->options = {"By age", "By worth"};
  int told = 0;
  order->evtClick.add(forever(), [&] { ++told; });
  settle();
  screen.down({400, 300});
  screen.up({400, 300});
  settle();
  CHECK(told == 1);
  // The box reaches from 280 to 520 across, so this press is outside it and closes the list, which
  // is the second report.
  screen.down({20, 20});
  screen.up({20, 20});
  settle();
  CHECK(told == 2);
}

TEST_CASE_FIXTURE(Shelf, "a button's pictures fade to the colour of its state") {
  const Ref<ColorButton> button = boxAt<ColorButton>({100, 400});
  button->imgs = {put<Image>(*button, "face")};
  wait(.3);
  const Colour free = button->imgs[0]->tint;
  button->interactable = false;
  // A short step is needed to see the colour on its way; 0.2 s later it has arrived. Before that,
  // the wait of 0.3 s lets the free colour settle.
  loop.step(.04);
  const Colour halfway = button->imgs[0]->tint;
  wait(.2);
  CHECK(button->imgs[0]->tint == button->disabledColor);
  CHECK_FALSE(halfway == free);
  CHECK_FALSE(halfway == button->disabledColor);
}

TEST_CASE_FIXTURE(Shelf, "stars show a hero's growth as one star with a number, and a mark is half or fully golden") {
  const Ref<StarImageV3> stars = boxAt({100, 500})->object().add<StarImageV3>();
  stars->txt_num = put<Text>(*boxAt({200, 500}), "number");
  // More than two stars, so that the number differs from the one star that is drawn.
  const Ref<Base_grow> row = HeroTables::ListBaseGrow.first([](const Base_grow& each) { return each.star > 2; });
  stars->Grow(row->grow);
  CHECK(stars->txt_num->text == text(row->star));
  CHECK(stars->object().get<Stars>()->have == 1);
  stars->Grow(-5);  // there is no such growth: nothing changes
  CHECK(stars->txt_num->text == text(row->star));

  const Ref<OneStar> mark = boxAt<OneStar>({640, 360}, {40, 40});
  // Draws the mark and gives the colours left and right of its middle at x 640. Painting is
  // switched on for this alone. The first settle() asks for the pictures, finish() waits for them,
  // and the second draws with them.
  const auto golden = [&](int kind, int value) {
    mark->setStarType(kind, value);
    own.painter.unseen = false;
    settle();
    own.pictures.finish();
    settle();
    const Bitmap seen = own.painter.shot();
    own.painter.unseen = true;
    const auto colourAt = [&](int x) {
      // A pixel has 4 bytes and the rows follow each other, so pixel x of row 362 starts at (362 *
      // w + x) * 4.
      return std::string(seen.pixels.begin() + (362 * seen.w + x) * 4, seen.pixels.begin() + (362 * seen.w + x + 1) * 4);
    };
    return std::pair(colourAt(632), colourAt(650));
  };
  const auto none = golden(OneStar::TYPE_NORMAL, 1), half = golden(OneStar::TYPE_Gold, 1), whole = golden(OneStar::TYPE_Gold, 2);
  CHECK(half.first == whole.first);
  CHECK(half.second == none.second);
  CHECK_FALSE(whole.second == none.second);
  // For gold, 1 is the left half and 2 the whole; a value beyond that shows the same as no gold.
  CHECK(golden(OneStar::TYPE_Gold, 3) == none);
}

TEST_CASE_FIXTURE(Shelf, "a loading screen shows the line-up one by one, and a figure runs along the bar") {
  const Ref<LoadProgressTeamUI> team = boxAt({100, 600})->object().add<LoadProgressTeamUI>();
  for (int i = 0; i < 3; ++i) team->teamUIs.emplace_back().name = put<Text>(*boxAt({100.f + 90 * float(i), 600}), "name");
  // Two members for three places: the end must come after the second name, without waiting for a
  // third.
  std::vector<LoadTeamMember> members(2);
  members[0].nameInfo = "Wren";
  members[1].nameInfo = "Oda";
  team->InitData(members);
  team->StartShow();
  // The first name is still missing at 0.4 s and there at 0.7 s; by 2.2 s the second has followed.
  wait(.4);
  CHECK(team->teamUIs[0].name->text.empty());
  wait(.3);
  CHECK(team->teamUIs[0].name->text == "Wren");
  CHECK_FALSE(team->TimeEnd);
  wait(1.5);
  CHECK(team->teamUIs[1].name->text == "Oda");
  CHECK(team->TimeEnd);

  const Ref<LoadingMoveFairy> runner = boxAt({300, 600})->object().add<LoadingMoveFairy>();
  runner->fairyObj = create("runner");
  runner->updateMove(.5f);
  CHECK(runner->fairyObj->local.position.x == Approx(-10));
}

TEST_CASE_FIXTURE(Shelf, "a layer turns as the phone is tilted") {
  const Kept kept{deviceAcceleration};
  deviceAcceleration = [] { return Vec3(.9f, 0, 0); };
  const Ref<PerspectiveV2> layer = create("layer", nullptr, false)->add<PerspectiveV2>();
  layer->obj = create("turned");
  layer->rangeRotY = {-10, 10};
  layer->rangeRotX = {-10, 10};
  layer->object().setActive(true);
  wait(1);
  const float right = layer->obj->local.rotation.euler().y;
  deviceAcceleration = [] { return Vec3(-.9f, 0, 0); };
  wait(1);
  // The layer must turn by more than 5 degrees between the two tilts. The remainder keeps angles
  // on both sides of 0 comparable, such as 350 and 10, which are 20 apart.
  CHECK(std::abs(std::remainder(layer->obj->local.rotation.euler().y - right, 360.f)) > 5);
}

TEST_CASE_FIXTURE(Shelf, "a plain tip names a skill and says what it does") {
  const Ref<Tip_Skill> tip = putPart<Tip_Skill>(container(Layer::Front));
  // A skill without a description won't do, since an empty text is found in every other and the
  // last check would prove nothing.
  const Ref<Base_skill> skill = HeroTables::ListBaseSkill.first([](const Base_skill& row) { return !row.info.empty(); });
  tip->display(*skill);
  std::string seen;
  // The line break keeps a match from running over from one label into the next.
  for (const Ref<Text>& label : tip->object().allBelow<Text>()) seen += label->text + "\n";
  CHECK(seen.find(skill->name) != std::string::npos);
  CHECK(seen.find(skill->info) != std::string::npos);
}

TEST_CASE_FIXTURE(Shelf, "the highest value of each stat is taken from all visible heroes") {
  const InitPropertyMax& most = InitPropertyMax::get();
  CHECK(most.initCritRateMax == 0);
  bool isReached = false;
  for (const Ref<Base_pet> hero : HeroTables::ListBase()) {
    CHECK(hero->hp <= most.initHpMax);
    // That no hero has more would also be true of a value far too high, so one hero must have
    // exactly the maximum.
    isReached |= float(hero->hp) == most.initHpMax;
  }
  CHECK(isReached);
}
