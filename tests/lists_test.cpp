// Lists, tabs, pages and buttons as screens use them.
#include "tests/stage.h"

#include "engine/interface/dragging.h"
#include "engine/sound/sound.h"
#include "spare/ui/controls.h"
#include "spare/ui/displays.h"
#include "ui/effects/tilt.h"
#include "ui/lists/DataListController.h"
#include "ui/lists/TabController.h"
#include "ui/lists/wrapRows.h"
#include "ui/views/UIController.h"

namespace {

// Exercises scrolling lists, tabs, buttons, a pager, star counters and a tilting layer by building
// them on a bare canvas and then touching them as a finger would or calling them directly. The
// fixture's list() makes a TableView whose callbacks read count and write filled, so a test
// changes the number of rows by setting count and reloading. Cells carry their row's index as
// their name, which is how shown() and the reports of clicks tell rows apart. Layout and motion
// advance through settle() and wait(), so checks on final positions come after one of them.
struct Lines : Stage {
  Lines() : Stage(320, 180), canvas(create("canvas")->add<Canvas>()) {}
  // A list with rows of one length in a viewport 300 high.
  Ref<TableView> list(int rows, float length = 100, Ref<Box> in = {}) {
    const Ref<TableView> made = hang(put<TableView>(in ? *in : *canvas, "list"), hangAt(0, 0), 400, 300);
    const Ref<Flow> row = put<Flow>(*made, "row");
    row->object().setActive(false);
    row->wish.h = length;
    made->cell = &row->object();
    made->gap = 0;
    made->most = 1;
    count = rows;
    // The count is read through the fixture whenever the list asks, so assigning count takes
    // effect at the next reload.
    made->delegateNumberOfCells = {made.get(), [this](int& to) { to = count; }};
    made->fill = {made.get(), [this](Ref<SceneObject> cell, int i) { cell->name = text(i), ++filled; }};
    return made;
  }
  static std::string shown(const Ref<TableView>& list) {
    std::string all;
    for (const Ref<SceneObject>& cell : list->GetCellsTrans()) all += cell->name + " ";
    return all;
  }
  Ref<Canvas> canvas;
  int count = 0, filled = 0;
};

}  // namespace

TEST_CASE_FIXTURE(Lines, "a list of any length needs only the few cells that are in sight") {
  const Ref<TableView> rows = list(10000);
  rows->ReloadData(0);
  settle();
  // The viewport of 300 holds rows 0 to 2 of 100 each. Row 3 is expected too, so the list prepares
  // at least one row beyond the edge.
  CHECK(shown(rows).starts_with("0 1 2 3 "));
  const size_t cells = rows->object().children().size();
  CHECK(cells <= 8);
  // The first row in sight is the position divided by the row length: 250 gives row 2, 4100 row
  // 41. The end of the list is 10000 * 100 - 300 = 999700, and the last step back to 0 prepares
  // the check below.
  for (float to : {50.f, 250.f, 4100.f, 999700.f, 0.f}) {
    rows->scrollTo(to);
    settle();
    CHECK(shown(rows).find(text(int(to / 100)) + " ") != std::string::npos);
    CHECK(rows->object().children().size() <= cells + 1);
  }
  // Between 0 and 20 a strip of row 3 appears, which already has its cell.
  const int before = filled;
  rows->scrollTo(20);
  settle();
  CHECK(filled == before);  // no new cell came into sight

  struct Case {
    int start;
    float at;
  };
  // A start from 0 up puts that row at the top as far as the end allows, so 9999 and 12000 both
  // stop at 999700. A start of -2 keeps the position and expects 300 because the case before it
  // left the list there, so the order matters.
  for (const auto& [start, at] : {Case{3, 300}, {-2, 300}, {9999, 999700}, {12000, 999700}, {0, 0}}) {
    rows->ReloadData(start);
    settle();
    CHECK(rows->scroll == doctest::Approx(at));
  }
  rows->ReloadData(-1);
  CHECK(rows->scroll == doctest::Approx(-75));  // the list begins a little below its place, and glides up
  wait(1);
  CHECK(rows->scroll == 0);
  count = 0;
  rows->ReloadData(-2);
  settle();
  CHECK(shown(rows) == "");
}

TEST_CASE_FIXTURE(Lines, "rows may differ in length, and cells are reused only within their group") {
  const Ref<TableView> rows = list(20);
  // Row 0 is 250 long and the others 50, so row 8 begins at 250 + 7 * 50 = 600, the position used
  // below to get the head out of sight.
  rows->lengthOf = {rows.get(), [](int i, float& length) { length = i == 0 ? 250.f : 50.f; }};
  rows->groupOf = {rows.get(), [](int i, std::string& group) { group = i ? "line" : "head"; }};
  rows->ReloadData(0);
  settle();
  const Ref<SceneObject> head = rows->shownCell(0);
  REQUIRE(head);
  CHECK(head->box->at.h == 250);
  CHECK(rows->shownCell(1)->box->at.y == 250);
  rows->scrollTo(600);
  settle();
  // The head's cell stands for no row now. If groups were ignored, a line could have taken it
  // over, and itemOf would return that line's index.
  CHECK(rows->itemOf(*head) == -1);
  CHECK_FALSE(head->active());
  rows->scrollTo(0);
  settle();
  CHECK(rows->shownCell(0) == head);
}

TEST_CASE_FIXTURE(Lines, "rows are as high as their content, and stay so after scrolling") {
  const Ref<TableView> rows = list(20, 50);
  put<Box>(*rows->cell->box, "words");
  rows->fill = {rows.get(), [](Ref<SceneObject> cell, int i) { cell->children()[0]->box->wish.h = i == 1 ? 120.f : 20.f; }};
  settle();
  wrapRows(rows);
  rows->ReloadData(0);
  settle();
  // The second round meets the rows after the list has been away at 500, so heights that were
  // right just once would fail here.
  for (int again = 0; again < 2; ++again) {
    CHECK(rows->shownCell(0)->box->at.h == 50);
    CHECK(rows->shownCell(1)->box->at.h == 120);
    CHECK(rows->shownCell(2)->box->at.y == 170);
    rows->scrollTo(500);
    settle();
    // Row 1 is 70 higher than the other rows, so row 12 begins at 50 * 12 + 70 = 670, which is 170
    // below the top after scrolling by 500.
    CHECK(rows->shownCell(12)->box->at.y == 50 * 12 + 70 - 500);
    rows->scrollTo(0);
    settle();
  }
}

TEST_CASE_FIXTURE(Lines, "a list leaves drags in its locked direction to its parent") {
  const Ref<Scroll> page = hang(put<Scroll>(*canvas, "page"), hangAt(0, 0), 400, 300);
  const Ref<Box> long_ = put<Box>(*page, "long");
  long_->wish.h = 900;
  long_->wish.w = 400;
  const Ref<TableView> rows = list(50, 100, long_);
  rows->ReloadData(0);
  settle();
  struct Case {
    bool movable, hands;
    TableView::ScrollType lock;
    Vec2 by;
    bool moves;
  };
  // In turn: a movable list scrolls itself; one that isn't movable leaves the drag to the page;
  // one that hands over its locked direction does so for a vertical drag; one locked horizontally
  // keeps a drag of 5 across and 60 up, because that is mainly vertical.
  for (const auto& [movable, hands, lock, by, moves] : {Case{true, false, TableView::Lock_Vertical, {0, -60}, true},
                                                        {false, false, TableView::Lock_Vertical, {0, -60}, false},
                                                        {true, true, TableView::Lock_Vertical, {0, -60}, false},
                                                        {true, true, TableView::Lock_Horizontal, {5, -60}, true}}) {
    rows->scrollTo(0);
    page->scrollTo(0);
    settle();
    rows->movable = movable;
    rows->eventToParent = hands;
    rows->m_ScrollLockType = lock;
    screen.down({200, 200});
    screen.move(Vec2{200, 200} + by);
    screen.up(Vec2{200, 200} + by);
    CHECK((rows->scroll > 0) == moves);
    CHECK((page->scroll > 0) == !moves);
    wait(.4);
  }
}

TEST_CASE_FIXTURE(Lines, "presses, drags and stops are told apart, however long or crooked they are") {
  enum On { row, few, gliding, creeping, card, hero, map, covered, waiting };  // few: nothing to scroll; creeping: nearly stopped
  const Ref<TableView> rows = list(400);
  hang(put<Button>(*rows->cell->box, "button"), hangFull());
  rows->ReloadData(0);
  const Ref<Box> carried = hang(put<Box>(*canvas, "card"), hangAt(1, 0), 100, 100);
  const Ref<Box> both = hang(put<Button>(*canvas, "hero"), hangAt(1, 0, 0, 100), 100, 100);  // unlike the card, it can be pressed, too
  const Ref<TouchEvents> land = hang(put<Box>(*canvas, "land"), hangAt(1, 1), 400, 300)->object().add<TouchEvents>();
  std::string did;
  land->onClick.add(canvas.get(), [&did] { did = "pressed the land"; });
  land->onDrag.add(canvas.get(), [&did] { did = "turned"; });
  for (const Ref<Box>& each : {carried, both})
    draggable(each, {forever(), [&did](Ref<SceneObject>, Ref<SceneObject>) { did = "carried"; }});
  // A row's button reports the name of its cell, which is the row's index. On an unscrolled list y
  // = 250 lies in row 2, hence "pressed 2".
  onAnyClick.add(canvas.get(), [&did](const Ref<Box>& button) { did = "pressed " + button->object().parent()->name; });
  // Leaves the finger down, so that the caller can hold it, cover the list or let go. The steps
  // are even and .02 seconds apart, and the last one ends at from + by.
  const auto drag = [](Vec2 from, Vec2 by, int frames) {
    screen.down(from);
    for (int i = 1; i <= frames; ++i) {
      loop.step(.02);
      screen.move(from + by * (float(i) / float(frames)));
    }
  };
  struct Case {
    On on;
    double seconds;
    Vec2 rolls;
    std::string does;
  };
  // The pairs enclose the limits: on a resting list a roll of 14 is still a press and 18 a drag, a
  // list with nothing to scroll forgives 18 but not 34, and a gliding one already moves with 12.
  // The texts are compared by their beginnings, so "pressed" suits the creeping list, whose row
  // under the finger isn't fixed.
  for (const auto& [on, seconds, rolls, does] :
       {Case{row, .1, {}, "pressed 2"},   {row, .7, {}, "pressed 2"},
        {row, 4, {}, "pressed 2"},        {row, .1, {0, -14}, "pressed 2"},
        {row, .1, {0, -18}, "moved"},     {row, .1, {40, 0}, "pressed 2"},  // the list can't move sideways
        {row, .1, {40, -30}, "moved"},                                      // a thumb moves in a curve
        {few, .1, {0, -18}, "pressed 2"}, {few, .1, {0, -34}, "moved"},
        {gliding, .1, {}, "stopped"},     {gliding, .7, {}, "stopped"},
        {gliding, .1, {0, -12}, "moved"}, {creeping, .1, {}, "pressed"},
        {card, .1, {0, -12}, "carried"},  {hero, .1, {11, 4}, "pressed"},
        {hero, .1, {0, -18}, "carried"},  {map, .1, {12, 0}, "pressed the land"},
        {map, .1, {18, 0}, "turned"},     {covered, .7, {}, "stopped"},
        {waiting, .1, {}, "pressed 2"}}) {  // an invisible barrier appears during the press, as when the game waits for a reply
    CAPTURE(int(on));
    CAPTURE(seconds);
    CAPTURE(rolls.length());
    count = on == few ? 3 : 400;
    rows->ReloadData(0);
    settle();
    if (on == gliding || on == creeping) {
      drag({200, 250}, {0, -200}, 8);
      screen.up({200, 50});
      wait(on == gliding ? .2 : 1);
    }
    // Cleared after the throw, so that nothing the preparation caused is taken for the result.
    did = "";
    const Rect all = canvas->at;
    const Vec2 from = on == card || on == hero ? Vec2{all.right() - 50, on == card ? 50.f : 150.f}
                      : on == map              ? all.middle() + Vec2{300, 200}
                                               : Vec2{200, 250};
    const float before = rows->scroll;
    drag(from, rolls, 2);
    // The popup arrives while the finger is already down. The visible ground takes the press away,
    // the invisible one must not.
    const Ref<Canvas> over = on == covered || on == waiting ? create("popup")->add<Canvas>() : nullptr;
    if (over) {
      const Ref<Ground> ground = hang(put<Ground>(*over, "ground"), hangFull());
      ground->stops = true;
      ground->tint = ground->tint2 = Colour(0, on == covered);
    }
    wait(seconds);
    screen.up(from + rolls);
    if (over) destroy(Ref<SceneObject>(&over->object()));
    if (did.empty()) did = rows->scroll != before ? "moved" : "stopped";
    CHECK(did.starts_with(does));
    const float after = rows->scroll;
    wait(.2);
    CHECK((on == few || std::abs(rows->scroll - after) < 20));  // the finger held the list still before letting go
  }
}

TEST_CASE_FIXTURE(Lines, "tabs show their page, and a locked one stays closed") {
  const Ref<Tabs> kit = hang(put<Tabs>(*canvas, "tabs"), hangAt(0, 0));
  const Ref<TabController> tabs = kit->object().add<TabController>();
  tabs->setNames({"Today", "This week", "Deeds"});
  for (int i = 0; i < 2; ++i) tabs->pannels.push_back(create("page" + text(i), &canvas->object(), false));
  std::string told;
  tabs->clickCB = {tabs.get(), [&](int index) { told += text(index) + " "; }};
  tabs->OnSwitchTab(0);
  settle();
  CHECK(tabs->pannels[0]->active());
  kit->tab(1)->click();
  CHECK(!tabs->pannels[0]->active());
  CHECK(tabs->pannels[1]->active());
  kit->tab(1)->click();  // this tab is open already
  CHECK(told == "0 1 ");
  // isLocked is shared beyond this test, so the former answer is put back, and before the calls
  // below, which have to open tab 0 again.
  const auto answer = isLocked;
  isLocked = [](const Ref<SceneObject>& button) { return button->name == "0"; };
  kit->tab(0)->click();
  // The refused click shows in curIndex alone; chosen still names the open tab.
  CHECK(tabs->curIndex == 0);
  CHECK(kit->chosen == 1);
  isLocked = answer;
  tabs->OnSwitchTab(2);
  tabs->OnSwitchTab(7);
  CHECK(!tabs->pannels[1]->active());
  CHECK(kit->chosen == 2);
  // Hiding the open tab moves on to the first one still shown: to 0 after tab 2 is gone, then to
  // 1.
  tabs->hide(2);
  CHECK(!tabs->IsShow(2));
  CHECK(kit->chosen == 0);
  tabs->hide(0);
  CHECK(kit->chosen == 1);
}

TEST_CASE_FIXTURE(Lines, "a button distinguishes press, release and holding") {
  const Ref<BtnDownUpEsc> button = hang(put<BtnDownUpEsc>(*canvas, "hold"), hangAt(0, 0), 200, 64);
  std::string told;
  button->Down.add(button.get(), [&] { told += "down "; });
  button->Up.add(button.get(), [&] { told += "up "; });
  button->onClick.add(button.get(), [&] { told += "click "; });
  button->Esc.add(button.get(), [&] { told += "left "; });
  button->LongDown.add(button.get(), [&] { told += "held "; });
  const auto press = [&](double seconds) {
    settle();
    screen.down({50, 30});
    wait(seconds);
    screen.up({50, 30});
    return std::exchange(told, "");
  };
  CHECK(press(.1) == "down up click left ");
  // The limit for holding lies between .45 and .6 seconds. The check for .6 leaves open whether a
  // click follows.
  CHECK(press(.45).find("held") == std::string::npos);
  CHECK(press(.6).starts_with("down held up"));
  button->nextClickTime = 5;
  CHECK(press(.1).find("down") == std::string::npos);
  // Reset first, or the next check would pass because of the waiting time and not because of
  // interactable.
  button->nextClickTime = 0;
  button->interactable = false;
  CHECK(press(.1) == "");
}

TEST_CASE_FIXTURE(Lines, "a pager cuts a list into pages") {
  const Ref<Button> left = put<Button>(*canvas, "left"), right = put<Button>(*canvas, "right");
  const Ref<Text> page = put<Text>(*canvas, "page");
  std::string told;
  const Ref<PageManage<int>> pager = make<PageManage<int>>(
      PageMaangeVO<int>{left, right, page, 5, {page.get(), [&](const std::vector<int>& items) { told += text(items.size()) + " "; }}});
  std::vector<int> all(12);
  pager->setData(all, true);
  left->click();
  right->click();
  right->click();
  right->click();
  CHECK(told == "5 5 2 2 ");
  CHECK(page->text == "3/3");
  all.resize(7);
  // With false the pager stays as near to its page as it can: seven items make two pages, so page
  // 3 becomes 2. With true it would return to the first.
  pager->setData(all, false);
  CHECK(page->text == "2/2");
  pager->setData({}, true);
  CHECK(page->text == "1/1");
}

TEST_CASE_FIXTURE(Lines, "stars show a hero's growth by their number and colour") {
  const Ref<StarImageV2> stars = put<Box>(*canvas, "stars")->object().add<StarImageV2>();
  struct Case {
    int grow, have;
    theme::Quality colour;
  };
  // Five steps go to a colour: 5 is five white stars, 6 begins green with one, and 30 completes
  // red. Beyond that the colour stays red and no star is left, as 99 shows.
  for (const auto& [grow, have, colour] : {Case{1, 1, theme::Quality::white},
                                           {5, 5, theme::Quality::white},
                                           {6, 1, theme::Quality::green},
                                           {30, 5, theme::Quality::red},
                                           {99, 0, theme::Quality::red}}) {
    stars->Grow(grow);
    CHECK(stars->object().get<Stars>()->have == have);
    CHECK(stars->object().get<Stars>()->colour == colour);
  }
}

TEST_CASE_FIXTURE(Lines, "a layer follows the phone's tilt") {
  const Ref<Perspective> layer = create("layer")->add<Perspective>();
  layer->tf = create("picture");
  wait(.1);
  CHECK(layer->tf->local.position == Vec3());  // this machine has no motion sensor
  layer->isInput = false;
  layer->acceleration = {.15f, -.8f, 0};
  wait(8);
  CHECK(layer->tf->local.position.x == doctest::Approx(100).epsilon(.02));
  CHECK(layer->tf->local.position.y == doctest::Approx(100).epsilon(.02));
  // A much stronger tilt the other way still ends at -100, so the shift is limited.
  layer->acceleration = {-1, -2, 0};
  wait(8);
  CHECK(layer->tf->local.position.x == doctest::Approx(-100).epsilon(.02));
}

TEST_CASE("the last part of a control's name sets the sound of its click") {
  // The part after the last underscore counts, so a_b_Click3 gives Click3. Without an underscore,
  // as in btnGet, the sound is C.
  for (const auto& [name, sound] : {std::pair("btn_close", "close"), {"btnGet", "C"}, {"a_b_Click3", "Click3"}})
    CHECK(UISoundController::soundOf(name) == sound);
}
