// The blocks that pages share, shown on sheets.
#include "ui/blocks.h"

#include "data/heroes/HeroTables.h"
#include "data/player/UserPort.h"
#include "engine/interface/amounts.h"
#include "framework/DataPort.h"
#include "net/SocketServer.h"
#include "services/Singleton.h"
#include "tests/laid.h"
#include "ui/screens.h"

namespace {
// The handlers of the sheets below append to this string, and a test clears it just before the
// clicks it wants to check.
std::string told;

// The fields are filled from meterSheet by name: a key such as "cost" or "chests" in the text goes
// to the field of that name. A vector takes several parts, here three stats from "each" and three
// slots from "count". Renaming a field means changing the sheet and the DESCRIBE line as well.
struct MeterSheet : Component {
  std::vector<Ref<StatLine>> stats;
  Ref<CostLine> cost, owned;
  Ref<Stepper> stepper;
  Ref<ChestBar> chests;
  Ref<Carousel> carousel;
  std::vector<Ref<Cell>> slots;
  Ref<HeroCard> card;
  Ref<Text> txtTime;
  Ref<Tabs> tabs;
  Ref<SceneObject> model;
  void OnNumber(int number) { told += "number " + text(number) + " "; }
  void OnChest(int index) { told += "chest " + text(index) + " "; }
};
constexpr const char* meterSheet = R"(
title: Blocks
help: 1
layout:
  - row:
      - panel:
          - stats: {each: [{text: Attack, symbol: crossed-swords}, {text: Defence, symbol: shield}, {text: Speed, symbol: sprint}]}
          - rule
          - row: [{cost: Cost}, space, {owned: {set: {owned: true}}}]
        w: 500
      - card
      - carousel: [{model: {block: figure}}, {picture: backdrops/war-plain, h: 190}, {paper: [{note: The third page}]}]
  - chests: {click: OnChest}
  - row: [{stepper: {click: OnNumber, set: {leap: 10}}}, {slots: {count: 3, symbol: visored-helm}}, space, {txtTime: {text: Ends in}}]
  - tabs: {tabs: [Today, This week, Ever]}
)";

struct ListSheet : Component {
  Ref<TableView> goals;
  Ref<Standings> ranks;
};

// One stop of the map, drawn from its number. Stops 1 to 4 are open with 3, 2, 1 and 0 stars.
// Stops 5 and 6 are locked, and most is 0 for them.
struct MapStop : UIDataController<int> {
  Ref<Seal> seal;
  Ref<Stars> stars;
  void UpdateUI() override {
    seal->name = "1-" + text(Data());
    seal->locked = Data() > 4;
    stars->have = 4 - Data();
    stars->most = Data() > 4 ? 0 : 3;
  }
  void Enter() { told += "stop " + text(Data()); }
};
struct MapNote : Component {
  Ref<Text> txtName;
  Ref<CellItemList> awards;
  Ref<InputField> motto;
  Ref<Toggle> frenzy;
  Ref<Button> btnFight;
  void OnClickFight() {}
};
// The sheet has two maps. The first has a field and takes its places from copies of stop, and the
// second is reached only through its houses, which stand at the points given by "xy".
struct MapSheet : Component {
  Ref<MapBox> map;
  Ref<MapStop> stop;
  Ref<MapNote> note;
  std::vector<Ref<Button>> houses;
  // The id is the entry's "with" value if it has one, and otherwise its index: the forge gives 7
  // and the well, third in the list, gives 2.
  void OnHouse(int id) { told += "house " + text(id); }
};
constexpr const char* mapSheet = R"(
title: Maps
layout:
  row:
    - map: {at: [stop], picture: backdrops/war-plain, path: true, grow: 2}
    - at:
        - houses:
            click: OnHouse
            block: shield
            each: [{text: Forge, symbol: anvil, xy: [30, 25], with: 7}, {text: Barn, symbol: barn, xy: [70, 50]}, {text: Well, symbol: well, xy: [35, 78]}]
      links: [0, 1, 1, 2]
      picture: backdrops/town
parts:
  MapStop: {layout: {column: [{seal: {symbol: crossed-swords, click: Enter}}, {stars: {size: 24}}], gap: 0}}
  MapNote:
    kind: popup
    title: txtName
    layout: [{note: The ford is held by raiders.}, {heading: Prizes}, awards, {motto: {text: War cry, empty: For the wall!}}, {frenzy: Frenzy}]
    buttons: [close, {btnFight: {text: Fight, row: [{picture: items/potion-green, size: 32}, {text: "6", style: number}]}}]
)";

// Drags without letting go, so that a test can look at the stage in the middle of the drag. The
// caller has to end it with screen.up, or the press stays down for the next step.
void carry(Vec2 from, Vec2 to, Stage& stage) {
  screen.down(from);
  screen.move((from + to) * .5f);
  screen.move(to);
  stage.settle();
}
}  // namespace
// The sheet's text finds fields and click handlers by the names listed here, so a new one has to
// be added to this list too.
DESCRIBE("test.MeterSheet", MeterSheet, void, stats, cost, owned, stepper, chests, carousel, slots, card, txtTime, tabs, model, OnNumber,
         OnChest);
DESCRIBE("test.ListSheet", ListSheet, void, goals, ranks);
DESCRIBE("test.MapStop", MapStop, void, seal, stars, Enter);
DESCRIBE("test.MapNote", MapNote, void, txtName, awards, motto, frenzy, btnFight, OnClickFight);
DESCRIBE("test.MapSheet", MapSheet, void, map, stop, note, houses, OnHouse);

TEST_CASE("stat lines, costs, a stepper, chests, a carousel, dragging and a countdown work") {
  Laid stage;
  DataPort::CreatPort_DataPort();
  // The player holds 12,400 gold and no spar. The costs below are chosen around that amount.
  port<UserPort>()->Load(Json{{"uid", 1}, {"lv", 5}, {"gold", 12400}});
  const Ref<MeterSheet> view = stage.lay<MeterSheet>(meterSheet);
  view->stats[0]->set(8412, 8548);
  view->stats[1]->set("Defence", "5,960", "+92");
  view->stats[2]->set(118, 118);
  // The gold is covered exactly and the 20 spar are missing.
  view->cost->set("gold:12400,spar:20");
  view->owned->set("wood:2,wood:3");
  // The bar stands at 50. The first chest is reached and already taken, the second is reached, and
  // the other two are still ahead.
  view->chests->set(50, {{20, true}, {40}, {60}, {100}});
  view->stepper->setRange(1, 15);
  view->tabs->tab(2)->locked = true;
  dotOn(*view->tabs->tab(1))->news = true;
  showHero(view->card, HeroTables::ListBaseAll.find(1001));
  view->card->state = Cell::normal;
  int asked = 0;
  // The end already lies a second in the past, so the countdown is over as soon as it begins.
  const int64_t end = Singleton::curServerTime() - 1;
  const auto count = [&] { countdown(view->txtTime, end, {forever(), [&asked] { ++asked; }}); };
  count();
  sparkle(view->slots[0]);
  burst(view->slots[2]);
  stage.shot("blocks-meters");

  CHECK(view->cost->canPay(false));  // only rubies are missing, and a press leads to the store
  CHECK_FALSE(holdsAll("gold:12400,spar:20"));
  // Holding exactly the amount is enough.
  CHECK((holdsAll("gold:12400") && canPay("gold:12400", false)));
  // An item that is named twice is added up: 12,000 and 401 make 12,401, one more than the player
  // has.
  CHECK_FALSE(canPay("gold:12000,gold:401", false));
  // The chests stand at equal distances whatever their goals are, so the second is at .5 and the
  // third at .75. 50 is halfway from 40 to 60, which gives .5 + .125 = .625.
  CHECK(view->chests->part() == doctest::Approx(.625));
  CHECK((!view->chests->ready(0) && view->chests->ready(1) && !view->chests->ready(2)));
  told.clear();
  // The stepper begins at 1: one more gives 2, a leap of 10 gives 12, the next leap would give 22
  // but stops at the upper end, 15, and one less gives 14. The last click takes the second chest,
  // whose index is 1.
  for (const char* path : {"stepper/more", "stepper/muchMore", "stepper/muchMore", "stepper/less", "chests/1"})
    stage.click(std::string("MeterSheet/") + path);
  CHECK(told == "number 2 number 12 number 15 number 14 chest 1 ");

  stage.wait(1.2);
  // Starting the countdown again with the same end must not call back a second time.
  count();
  stage.wait(1.2);
  CHECK(asked == 1);

  const Vec2 page = view->carousel->at.middle();
  // Dragging the page to the left brings the next one, so the carousel goes from page 0 to page 1.
  carry(page, page - Vec2{120, 0}, stage);
  screen.up(page - Vec2{120, 0});
  CHECK(view->carousel->chosen == 1);

  Ref<SceneObject> landed;
  dropTarget(view->slots[1]);
  // The card is draggable without a kind, so a target of the kind "other" must not accept it.
  dropTarget(view->slots[2], "other");
  draggable(view->card, {forever(), [&landed](Ref<SceneObject>, Ref<SceneObject> target) { landed = target; }});
  stage.wait(.6);
  // The order matters. The drop on slot 1 sets landed, so the null expected for slot 2 can only
  // come from a second callback, and not from one that never ran.
  for (const size_t slot : {1, 2}) {
    carry(view->card->at.middle(), view->slots[slot]->at.middle(), stage);
    if (slot == 1) stage.shot("blocks-dragging");
    screen.up(view->slots[slot]->at.middle());
    CHECK(landed == (slot == 1 ? Ref<SceneObject>(&view->slots[1]->object()) : nullptr));
    // Letting go restores the card's full opacity, whether or not a target took it.
    CHECK(view->card->alpha == 1);
  }
}

TEST_CASE("whole numbers in a text get separators; dates, names and markup don't") {
  // Only runs of more than three digits change. A number stays as it is if it already has
  // separators, follows a decimal point, belongs to a date or to a name such as i_1001, or stands
  // inside a tag. The last case ends in a tag that is never closed.
  const std::pair<const char*, const char*> cases[] = {{"1180/12000", "1,180/12,000"},
                                                       {"Buy 2000 rubies", "Buy 2,000 rubies"},
                                                       {"-1234567", "-1,234,567"},
                                                       {"<sprite name=i_1045>1000", "<sprite name=i_1045>1,000"},
                                                       {"999 3,000 1.2345", "999 3,000 1.2345"},
                                                       {"2026-06-17 12:30", "2026-06-17 12:30"},
                                                       {"2026年6月 i_1001 <b", "2026年6月 i_1001 <b"}};
  for (const auto& [given, written] : cases) CHECK(withSeparators(given) == written);
}

TEST_CASE("a shortened number is never higher than the number") {
  // Digits are cut off, not rounded: 999,960 becomes 999.9K, where rounding would give 1000.0K.
  // 128,400 makes sure that an exact value doesn't lose its last digit to the division. Below ten
  // million there are two decimals, above it one.
  const std::pair<double, const char*> cases[] = {{12400, "12,400"},  {128460, "128.4K"}, {128400, "128.4K"},
                                                  {999960, "999.9K"}, {2369000, "2.36M"}, {12390000, "12.3M"}};
  for (const auto& [number, written] : cases) CHECK(shortNumber(number) == written);
}

TEST_CASE("a list of goals begins with the finished ones, and a ranking shows the player's own row") {
  Laid stage;
  const Ref<ListSheet> view = stage.lay<ListSheet>("{title: Lists, layout: {row: [{goals: {cell: GoalRow}}, {ranks: {w: 500}}]}}");
  // The callback keeps the pointer and not a copy of the text, so it needs words that outlive it.
  // String literals do.
  const auto tells = [](const char* word) { return Callback<>{forever(), [word] { told += word; }}; };
  // The goals are given out of order on purpose of the check: the hero's goal is finished and
  // moves to place 0, the battles follow at 1, and the collected one goes to the end, at 3.
  showGoals(view->goals, {{.title = "Pay the muster", .need = 1, .prizes = "gold:500", .state = Goal::taken},
                          {.title = "Win ten battles", .have = 4, .need = 10, .prizes = "spar:20,gold:9000", .go = tells("go ")},
                          {.title = "Raise a hero", .have = 7, .need = 3, .prizes = "gold:2000", .claim = tells("claim ")},
                          {.title = "Log in", .detail = "on seven days", .have = 2, .need = 7, .prizes = "spar:50"}});
  std::vector<Standing> rows;
  for (const char* name : {"Aldwin", "<b>Ysolde", "Corvane", "Torven", "Kest", "Joss"}) {
    // Taken before the row is added, so ranks begin at 1. Joss gets 6 and is the player's own row.
    const int rank = int(rows.size()) + 1;
    rows.push_back({.rank = rank,
                    .name = name,
                    .detail = "Wardens",
                    .picture = "icon/head/100" + text(rank),
                    .score = shortNumber(90000. / rank),
                    .caption = "Power",
                    .own = rank == 6,
                    .pressed = tells(name)});
  }
  view->ranks->show(rows);
  stage.shot("blocks-lists");
  CHECK(stage.own.painter.last.calls == 3);  // all pictures are on one sheet, but the grey ones of collected goals interrupt the call
  CHECK(stage.own.painter.last.quads > 200);

  told.clear();
  for (const char* path : {"goals/0/btnClaim", "goals/1/btnGo", "ranks/list/2", "ranks/own"}) stage.click(std::string("ListSheet/") + path);
  // Index 2 of the ranking is the third row, Corvane.
  CHECK(told == "claim go CorvaneJoss");
  // The goal has 7 of 3, and the text stops at what is needed.
  CHECK(stage.play("text ListSheet/goals/0/progress") == "3/3");
  CHECK(stage.play("text ListSheet/goals/3/objTaken") == "Collected");
  // An empty ranking shows a sentence in place of rows.
  view->ranks->show({});
  stage.settle();
  CHECK(stage.play("text ListSheet/ranks") == "Nobody is ranked yet");
}

TEST_CASE("a map shows places on a path and at given points, and a page can have its own popup") {
  Laid stage;
  const Ref<MapSheet> view = stage.lay<MapSheet>(mapSheet);
  const auto stops = showCopies(view->stop, std::vector{1, 2, 3, 4, 5, 6});
  view->map->reached = 3;
  stage.shot("blocks-maps");
  // The path runs from left to right, so a stop with a higher number lies further right.
  for (size_t i = 1; i < stops.size(); ++i) CHECK(stops[i]->seal->at.x > stops[i - 1]->seal->at.x);
  told.clear();
  // Copies are addressed by index below the map, so map/1 is the stop with number 2.
  for (const char* path : {"map/1/seal", "houses.0", "houses.2"}) stage.click(std::string("MapSheet/") + path);
  CHECK(told == "stop 2house 7house 2");

  show(view->note, true);
  setText(view->note->txtName, "Hollow Ford");
  view->note->awards->setData("gold:500,spar:20");
  stage.shot("blocks-popup");
  // MapNote has no handler for "close", and the button hides the popup nevertheless.
  stage.click("MapSheet/note/close");
  CHECK_FALSE(view->note->object().active());
}

TEST_CASE("a goal's button stays blocked until the server has answered") {
  Laid stage;
  const Ref<GoalRow> row = putPart<GoalRow>(&stage.top->object());
  int asked = 0;
  row->Data({.title = "Hold the ford", .claim = {forever(), [&asked] {
                                                   ++asked;
                                                   SocketServer::Call("Ford.claim", Json::members({}), {forever(), [] {}}, {}, true);
                                                 }}});
  // Only the first press may reach the callback. The request it sends is still waiting, which
  // holds the button during the other two.
  for (int press = 0; press < 3; ++press) {
    row->btnClaim->click();
    stage.settle();
  }
  CHECK(asked == 1);
  // Resetting the connection ends the wait, and the button has to come free although the claim was
  // never answered.
  SocketServer::Reset();
  stage.settle();
  CHECK_FALSE(row->btnClaim->held);
}
