// Pages that are laid out by their view file.
#include "drive/looking.h"
#include "engine/interface/arrangements.h"
#include "engine/io/device.h"
#include "tests/laid.h"
#include "ui/blocks/drafts.h"
#include "ui/screens.h"

namespace {
// Lays out sample pages from view files and checks positions, clicks and reported mistakes. A
// component declares fields and operations, DESCRIBE makes their names known, and a YAML text
// places them; lay joins the three and returns the component, which a test fills with data.
// Operations append to the shared string calls, so a test clears it, clicks and compares the text.
// Positions are compared in the box's at once a picture, a settle or a layout has brought them up
// to date. The last tests build boxes in code instead, to check the shrinking of lists and the
// tools that look for misplaced or pressable things.
struct Champion {
  const char *name, *portrait, *role;
  int level, quality, stars;
};
// Tests refer to these by index: the click on cards/6 expects Elowin.
constexpr Champion champions[] = {
    {"Sir Aldwin", "humans/marshal", "crossed-swords", 62, 4, 5}, {"Ysolde", "elves/sorceress", "fairy-wand", 58, 3, 4},
    {"Corvane", "humans/mage-arch", "fairy-wand", 55, 4, 5},      {"Torven Oak", "dwarves/lord", "shield", 54, 3, 4},
    {"Baron Kest", "humans/paladin", "shield", 51, 5, 5},         {"Joss Reed", "humans/longbowman", "bowman", 47, 3, 3},
    {"Elowin", "elves/captain", "crossed-swords", 44, 2, 3},      {"Sister Ide", "humans/mage-white+female", "fairy-wand", 40, 2, 3},
    {"Bertran", "humans/heavy-infantry", "shield", 38, 2, 2},     {"Orm Flint", "dwarves/fighter", "bowman", 31, 1, 2},
    {"Wat", "humans/thug", "crossed-swords", 24, 1, 1},           {"Perrin", "humans/knight", "crossed-swords", 1, 4, 1}};

// Operations append without a separator, so both the order and the number of clicks show in the
// text. It keeps its content between tests and has to be cleared before the clicks.
std::string calls;
struct MusterCard : UIDataController<Champion> {
  Ref<HeroCard> card;
  Ref<SceneObject> red;
  void UpdateUI() override {
    card->name = Data().name;
    card->portrait = std::string("portraits/") + Data().portrait;
    card->role = Data().role;
    card->level = text(Data().level);
    card->quality = theme::Quality(Data().quality);
    card->stars = Data().stars;
    // Marks a few cards with a dot: 58, 51 and 44 leave 2 when divided by 7, so Ysolde, Baron Kest
    // and Elowin get one.
    show(red, Data().level % 7 == 2);
  }
  void OnClick() { calls += Data().name; }
};
struct Muster : Component {
  Ref<TabController> careers;
  Ref<TableView> cards;
  Ref<Text> txtCount, txtPower;
  Ref<RedNodeController> redSummon;
  std::vector<Ref<SceneObject>> redTabs;
  // The number comes from the list called with in the view file, not from the tab's position: the
  // first tab, All, passes -1.
  void OnClickCareer(int career) { calls += "career " + text(career); }
  void OnClickSort() { calls += "sort"; }
  void OnClickSummon() { calls += "summon"; }
};
// The names in the layout are those of Muster's fields and operations. The lists tabs and with
// belong together by position, and redTabs receives a dot for each tab.
constexpr const char* musterFile = R"(
title: Heroes
spends: [gold, spar]
bar: [{txtCount: {style: label}}]
layout:
  row:
    - careers: {tabs: [All, Knights, Archers, Mages, Guards], click: OnClickCareer, with: [-1, 1, 2, 3, 4], dots: redTabs}
    - cards: {cell: MusterCard}
wall: [{txtPower: {text: All heroes, colour: brass}}, {OnClickSort: Sort}, {OnClickSummon: {text: Summon, dot: redSummon}}]
parts: {MusterCard: {layout: card}}
)";

// One line of the stats panel. The page holds a single one, which showCopies repeats for each
// stat.
struct ChampionStat : Component {
  Ref<Image> sign;
  Ref<Text> txtName, txtValue, txtGain;
};
struct ChampionTale : Component {
  Ref<Text> txtStory;
};
struct ChampionPage : Component {
  // All of these need a place in the view file. txtOld gets none on the page and is therefore
  // listed under unseen.
  Ref<Text> txtName, txtPower, txtLevel, txtExp, txtNote, txtGold, txtBooks, txtOld;
  Ref<Figure> figure;
  Ref<Stars> stars;
  std::vector<Ref<Cell>> gear, skills;
  Ref<SceneObject> statsPanel;
  Ref<ChampionTale> tale;
  Ref<ChampionStat> stat;
  Ref<Slider> exp;
  Ref<Button> btnPromote, btnLevel;
  void OnClickGear(int slot) { calls += "gear " + text(slot); }
  // Empty, but needed: btnPromote and btnLevel name no operation in the view file and find theirs
  // by name. A button without one is reported, as the test of errors shows for btnGo.
  void OnClickPromote() {}
  void OnClickLevel() {}
};
// Tabs and panels belong together by position: Stats opens statsPanel, Skills opens lessons and
// Story opens tale. lessons is no field of the class, so the file gives that name to a panel
// itself.
constexpr const char* championFile = R"(
title: txtName
spends: [gold, card]
layout:
  row:
    - over:
        - figure
        - gear: {count: 6, around: true, symbol: boots, click: OnClickGear}
        - {column: [{stars: {size: 40}}, {txtPower: {style: big, symbol: crossed-swords}}], pin: bottom, align: middle, gap: 12}
    - column:
        - {tabs: [Stats, Skills, Story], panels: [statsPanel, lessons, tale]}
        - statsPanel:
            - panel:
                - row: [txtLevel, space, {txtExp: {style: label}}]
                - exp
                - stat: {row: [{sign: {size: 30}}, {txtName: {style: label}}, space, txtValue, {txtGain: {style: good, w: 72, align: end}}], h: 40}
            - row: [{skills: {count: 5, size: 92}}]
              gap: 15
            - txtNote: {align: end}
        - {panel: [{heading: Lessons}], name: lessons}
        - tale: {paper: [txtStory]}
      w: 520
wall: [{txtGold: {picture: items/gold-coins-small}}, {txtBooks: {picture: items/book5}}, {btnPromote: Promote}, {btnLevel: Level up}]
unseen: [txtOld]
)";

// One field for each kind of mistake that the error test provokes. There is no OnClickGo, so btnGo
// depends on the view file for its operation.
struct Bare : Component {
  Ref<Text> txtNote;
  Ref<Button> btnGo;
  Ref<RedNodeController> red;
  std::vector<Ref<Image>> marks;
  Ref<Carousel> pages;
  void Leave() {}
};
}  // namespace
// A view file can use only the names listed here. A field that is left out is reported with the
// question whether it is in its DESCRIBE.
DESCRIBE("test.MusterCard", MusterCard, void, card, red, OnClick);
DESCRIBE("test.Muster", Muster, void, careers, cards, txtCount, txtPower, redSummon, redTabs, OnClickCareer, OnClickSort, OnClickSummon);
DESCRIBE("test.ChampionStat", ChampionStat, void, sign, txtName, txtValue, txtGain);
DESCRIBE("test.ChampionTale", ChampionTale, void, txtStory);
DESCRIBE("test.ChampionPage", ChampionPage, void, txtName, txtPower, txtLevel, txtExp, txtNote, txtGold, txtBooks, txtOld, figure, stars,
         gear, skills, statsPanel, tale, stat, exp, btnPromote, btnLevel, OnClickGear, OnClickPromote, OnClickLevel);
DESCRIBE("test.Bare", Bare, void, txtNote, btnGo, red, marks, pages, Leave);

TEST_CASE("a roster has tabs at the side, cards in a grid, dots and a wall") {
  Laid stage(Laid::all);
  const Ref<Muster> view = stage.lay<Muster>(musterFile);
  showList<MusterCard>(view->cards, champions);
  setText(view->txtCount, "12 / 36");
  setText(view->txtPower, "482,600");
  view->redSummon->SetRed(true);
  // Index 1 is the second tab, Knights.
  show(view->redTabs.at(1), true);
  stage.shot("layout-heroes");

  // Looks the cell up anew at each call, so it also gives the right places after the reload below.
  const auto card = [&](int index) { return view->cards->shownCell(index)->box->at; };
  // Cards 0 to 4 share the first row and card 5 starts the second, so the grid has five columns.
  CHECK(card(4).y == card(0).y);
  CHECK(card(5).x == card(0).x);
  // The page is 1280 wide, which leaves a margin of 24 at the right.
  CHECK(card(4).right() == doctest::Approx(1256));
  CHECK(view->careers->object().box->at.x == 0);
  calls.clear();
  for (const char* path : {"cards/6", "careers/2", "OnClickSummon"}) stage.click(std::string("Muster/") + path);
  // Card 6 is Elowin, and tab 2 passes the 2 at that place in the list called with.
  CHECK(calls == "Elowincareer 2summon");

  // A section is the index of its first row and a title. Cards 0 to 2 are in the first, so card 3
  // has to start a new row at the left.
  view->cards->sections = {{0, "Yours"}, {3, "Still to be found"}};
  view->cards->reload();
  stage.shot("layout-sections");
  CHECK(card(3).x == card(0).x);
  // The gap of more than 40 is the room for the second title.
  CHECK(card(3).y > card(0).bottom() + 40);
}

TEST_CASE("a hero's page has a figure between the gear, tabs with their panels, and copies of a line") {
  Laid stage(Laid::all);
  const Ref<ChampionPage> view = stage.lay<ChampionPage>(championFile);
  // The later lines index the array without a check, so the test must stop here if the count is
  // wrong.
  REQUIRE(view->gear.size() == 6);
  view->figure->who = "portraits/humans/marshal";
  view->stars->have = 5;
  view->stars->most = 6;
  // Naming std::pair once fixes the type of the list, so the other entries can be plain braces.
  for (const auto& [label, words] : {std::pair{view->txtName, "Sir Aldwin"},
                                     {view->txtPower, "96,420"},
                                     {view->txtLevel, "Level 62"},
                                     {view->txtExp, "14,200 / 20,000"},
                                     {view->txtNote, "Fifth skill opens at 6 stars"},
                                     {view->txtGold, "12,400"},
                                     {view->txtBooks, "800"},
                                     {view->txtOld, "never seen"}})
    setText(label, words);
  // 14,200 of 20,000 is .71, as in the label.
  setPart(view->exp, .71f);
  size_t at = 0;
  for (const char* thing : {"flame-sword", "armor-golden", "buckler", "ankh-necklace", "ring-gold"}) {
    Cell& cell = *view->gear[at++];
    cell.picture = std::string("items/") + thing;
    cell.state = Cell::normal;
    // at has already been raised, so it runs from 1 to 5: the levels go from +12 down to +4 and
    // the stars from 4 to 0. The sixth slot isn't touched and stays empty.
    cell.level = "+" + text(14 - at * 2);
    cell.quality = theme::Quality(5 - at % 4);
    cell.stars = int(5 - at);
  }
  at = 0;
  for (const char* skill : {"sword-holy", "heater-shield", "lance", "morning-star"})
    view->skills[at++]->picture = std::string("skills/") + skill;
  // Only four skills have pictures; the fifth shows the locked state.
  view->skills[4]->state = Cell::locked;
  view->btnPromote->interactable = false;
  using Stat = std::array<const char*, 4>;
  const std::vector<Stat> stats{{"crossed-swords", "Attack", "8,412", "+136"},
                                {"shield", "Defence", "5,960", "+92"},
                                {"hearts", "Health", "61,300", "+940"},
                                {"sprint", "Speed", "118", " "}};
  const auto lines = showCopies(view->stat, stats, [](ChampionStat& line, const Stat& stat, int) {
    line.sign->symbol = stat[0];
    setText(line.txtName, stat[1]);
    setText(line.txtValue, stat[2]);
    setText(line.txtGain, stat[3]);
  });
  // Shown on purpose: a field listed under unseen must stay invisible even when the game's code
  // shows it. The check below relies on this.
  show(view->txtOld, true);
  stage.shot("layout-hero");

  CHECK(lines[3]->txtName->at.y > lines[2]->txtName->at.y);
  // The six slots stand around the figure: slot 0 starts the left side, at the margin of 24, and
  // slot 3 starts the right side.
  CHECK(view->gear[0]->at.x == 24);
  CHECK(view->gear[3]->at.right() == view->figure->at.right());
  CHECK_FALSE(view->txtOld->reallyShown());
  CHECK_FALSE(view->tale->object().active());
  calls.clear();
  stage.click("ChampionPage/gear.4");
  CHECK(calls == "gear 4");
  // The text is set while the panel is still hidden, and has to be there when the tab opens it.
  setText(view->tale->txtStory, "He held the ford for three days.");
  stage.click("ChampionPage/tabs/2");
  CHECK(view->tale->txtStory->reallyShown());
  CHECK_FALSE(view->statsPanel->active());
}

TEST_CASE("errors in a view file are reported") {
  Laid stage;
  // Settles the fields that a case isn't about, so that the one mistake in it gives the only
  // complaint. The cases without it test the fields that it would settle.
  const std::string rest = "unseen: [red, marks, pages], btnGo: {click: Leave}";
  const std::pair<std::string, const char*> cases[] = {
      {"layout: [txtNote], " + rest, ""},
      {"layout: [txtNote], kind: popup, buttons: [close, btnGo], " + rest, ""},
      {"layout: [txtNote, txtNot], " + rest, "Bare has no txtNot (is it in its DESCRIBE?)"},
      {"layout: [txtNote, txtNote], " + rest, "txtNote has two places"},
      {"layout: [{txtNote: {stile: big}}], " + rest, "nothing in a view file is called stile"},
      {"layout: [{txtNote: {style: bog}}], " + rest, "there is no text style bog"},
      {"layout: [{txtNote: {click: Stay}}], " + rest, "Bare has no operation Stay"},
      {"layout: [{txtNote: {align: midle}}], " + rest, "align can't be midle"},
      {"layout: [rule], " + rest, "Bare.txtNote has no place"},
      {"layout: [txtNote], titel: Bare, " + rest, "Bare has no titel"},
      {"layout: [txtNote], unseen: [red, marks, pages]", "Bare.btnGo has no operation"},
      {"layout: [txtNote, marks], unseen: [red, btnGo, pages]", "marks is an array: it needs a count or each"},
      {"layout: [txtNote], unseen: [red, marks, btnGo]", "Bare.pages has no place"},
      {"layout: [txtNote], unseen: [marks, btnGo, pages]", "Bare.red has no place: say whose dot it is"}};
  for (const auto& [file, complaint] : cases) {
    CAPTURE(file);
    makeView("Bare", *Described<Bare>::type, parseYaml("{" + file + "}"), &stage.top->object())->setActive(true);
    // Complaints are joined by line breaks, so equality also proves that there was no second one.
    // Taking them empties the list for the next case.
    CHECK(complaints() == complaint);
  }
}

// --- an event's page and its shop: nested parts and arrays

namespace {
// One entry of the array days. The view file sets day in each copy, so the second entry reports
// day 2 when it is clicked.
struct FairDay : Component {
  Ref<Text> txtDay;
  Ref<SceneObject> cover, objSelect;
  int day = 0;
  void OnClick() { calls += "day " + text(day); }
};
struct FairWare : UIDataController<int> {
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtPrice;
  Ref<Button> btnBuy;
  Ref<SceneObject> objSoldOut;
  // The number is the whole data: ware 3 shows 300 gold at a price of 60. Ware 2 is the one that
  // is sold out.
  void UpdateUI() override {
    cell->Data(make<CommonCellData>(Any("gold:" + text(Data() * 100))));
    setText(txtName, "A purse of the quartermaster");
    setText(txtPrice, text(Data() * 20));
    show(objSoldOut, Data() == 2);
  }
  void OnClickBuy() { calls += "buy " + text(Data()); }
};
// Adds nothing to the list class. It exists so that a view file can place a list by its class,
// with FairWare described under parts.
struct FairStall : TableViewList<FairWare> {};
struct FairLine : UIDataController<int> {
  Ref<Text> txtName;
  void UpdateUI() override { setText(txtName, "Line " + text(Data())); }
};
struct FairLog : TableViewList<FairLine> {
  // The data is used as the height itself, so an entry of 120 asks for a row 120 high. at() throws
  // if the index is outside the list.
  float GetHeight(int index) override { return float(dataList.at(size_t(index))); }
};
struct Fair : Component {
  std::vector<Ref<FairDay>> days;
  Ref<TabController> tabs;
  Ref<FairStall> stall;
  Ref<FairLog> log;
  Ref<Text> txtTime, txtInfo;
  Ref<Image> imgBg;
  Ref<InputField> first, second;
  // Shows the content of both fields, so the test sees where the typing and the pasting went.
  void OnClickOk() { calls += first->text + "|" + second->text; }
};
// The list each makes three copies and gives each its own day. The tabs name the fields stall and
// log as their panels, so the two lists share the same place and one of them is shown at a time.
constexpr const char* fairFile = R"(
title: Fair
layout:
  row:
    - column:
        - days: {each: [{set: {day: 1}}, {set: {day: 2}}, {set: {day: 3}}], look: row, h: 72, row: [txtDay, space, {cover: {symbol: padlock}}]}
        - panel: [first, second, {OnClickOk: {text: Confirm, kind: gold}}]
      w: 260
    - column:
        - over:
            - imgBg: {picture: backdrops/war-bridge, h: 110}
            - txtInfo: {pin: left, shift: [24, 0], style: title}
            - txtTime: {text: Ends in, pin: bottom-right, shift: [-16, -8]}
        - tabs: {tabs: [Stall, Log], panels: [stall, log]}
        - stall
        - log
parts:
  FairWare:
    look: tile
    h: 264
    layout: [cell, {txtName: {style: small, lines: 2}}, {txtPrice: {picture: items/ball-magenta}}, {btnBuy: Buy}]
    objSoldOut: {as: done}
  FairLine: {layout: txtName}
)";
}  // namespace
DESCRIBE("test.FairDay", FairDay, void, txtDay, cover, objSelect, day, OnClick);
DESCRIBE("test.FairWare", FairWare, void, cell, txtName, txtPrice, btnBuy, objSoldOut, OnClickBuy);
DESCRIBE("test.FairStall", FairStall, TableViewList<FairWare>);
DESCRIBE("test.FairLine", FairLine, void, txtName);
DESCRIBE("test.FairLog", FairLog, TableViewList<FairLine>);
DESCRIBE("test.Fair", Fair, void, days, tabs, stall, log, txtTime, txtInfo, imgBg, first, second, OnClickOk);

TEST_CASE("an event's page has parts in an array, lists that are classes, rows of different heights, and a form") {
  Laid stage;
  const Ref<Fair> view = stage.lay<Fair>(fairFile);
  for (const Ref<FairDay>& day : view->days) {
    setText(day->txtDay, "Day " + text(day->day));
    show(day->cover, day->day > 2);
  }
  show(view->days.at(0)->objSelect, true);
  setText(view->txtInfo, "Seven days of plenty");
  setText(view->txtTime, "6d 04:12");
  view->stall->dataList = {1, 2, 3, 4, 5, 6};
  // A change of dataList reaches the rows through Reload.
  view->stall->Reload();
  stage.shot("layout-fair");
  calls.clear();
  for (const char* path : {"days.1", "stall/tbView/2/btnBuy", "tabs/1"}) stage.click(std::string("Fair/") + path);
  // days.1 is the second day and row 2 is the third ware, hence 2 and 3. The click on the tab adds
  // nothing to calls, but it opens the log for the checks that follow.
  CHECK(calls == "day 2buy 3");

  view->log->dataList = {60, 120, 80};
  view->log->Reload();
  stage.settle();
  // Three different heights, so rows that all took the height of the first would fail.
  for (const int index : {0, 1, 2}) CHECK(view->log->tbView->shownCell(index)->box->at.h == view->log->dataList[size_t(index)]);

  calls.clear();
  // The field has a single line: a run of line breaks must become one space, and the break at the
  // end must vanish.
  device().setClipboard("pasted\r\n\ntwice\n");
  stage.click("Fair/first");
  screen.typed("name");
  // Tab moves on to the second field, so the paste goes there. Enter then confirms the form
  // without a click.
  screen.key("tab");
  screen.key("ctrl+v");
  screen.key("enter");
  CHECK(calls == "name|pasted twice");
  for (const bool isSecret : {false, true}) {  // a password never leaves its field
    CAPTURE(isSecret);
    view->first->secret = isSecret;
    view->first->set("nightwatch");
    // A known content shows afterwards whether the key changed the clipboard or left it alone.
    device().setClipboard("before");
    stage.click("Fair/first");
    screen.key("ctrl+c");
    CHECK(device().clipboard() == (isSecret ? "before" : "nightwatch"));
    CHECK(view->first->text == "nightwatch");
    device().setClipboard("before");
    screen.key("ctrl+x");
    screen.key("ctrl+x");  // an ordinary field is empty now, so the clipboard stays as it is
    CHECK(device().clipboard() == (isSecret ? "before" : "nightwatch"));
    // Cutting empties an ordinary field but must leave a secret one as it was.
    CHECK(view->first->text == (isSecret ? "nightwatch" : ""));
  }
}

TEST_CASE("a view that opens without data doesn't keep the last data") {
  Laid stage;
  struct Counter : UIViewController<int> {};
  const Ref<Counter> view = create("Counter")->add<Counter>();
  view->Data(7);
  // Opening resets the data: the 7 from before must give way to 0, the value of an empty int.
  view->OnBeforeShow();
  CHECK(view->Data() == 0);
}

namespace {
// Has two lists and a line to be copied, which stand next to each other in the layout. It reuses
// FairWare and FairLine with other looks, which its view file gives under parts.
struct Caravan : Component {
  Ref<TableView> wares, lines;
  Ref<FairLine> stop;
  Ref<Text> txtInfo;
  void OnClickLeft() {}
  void OnClickGo() { calls += "go"; }
};
}  // namespace
DESCRIBE("test.Caravan", Caravan, void, wares, lines, stop, txtInfo, OnClickLeft, OnClickGo);

TEST_CASE("in a wide page, a popup and a bare view, lists keep their room and long rows scroll sideways") {
  // The text begins with a line break, so it can be put straight after the kind, which becomes the
  // first line of the file.
  const std::string rest = R"(
layout:
  - row: [OnClickLeft, {wares: {cell: FairWare, sideways: true}}]
  - row:
      - lines: {cell: FairLine, w: 300}
      - {scroll: [{at: [stop], picture: backdrops/war-plain, path: true}], sideways: true}
  - row: [txtInfo, OnClickGo]
parts:
  FairWare: {layout: {cell: {size: 72}}, unseen: [txtName, txtPrice, btnBuy]}
  FairLine: {layout: txtName, h: 56}
)";
  for (const std::string kind : {"page", "popup", "bare"}) {
    CAPTURE(kind);
    Laid stage(Laid::packed, 1560);
    const Ref<Caravan> view = stage.lay<Caravan>("kind: " + kind + rest);
    // Thirty entries are more than fit in any of the three lists, so all of them have to scroll.
    // The value 3 avoids the sold-out mark of ware 2.
    const std::vector<int> many(30, 3);
    showList<FairWare>(view->wares, many);
    showList<FairLine>(view->lines, many);
    const auto stops = showCopies(view->stop, many);
    setText(view->txtInfo, "The caravan leaves at dawn, with or without its escort.");
    stage.shot("layout-" + kind);
    // The cell is 72 high in the view file, and the row has to keep that height when the room is
    // shared out.
    CHECK(view->wares->at.h == 72);
    CHECK(view->wares->furthest() > 1000);
    CHECK(view->lines->at.h > 200);
    // The last row of the page must lie below the lists and not over them.
    CHECK(view->txtInfo->at.y >= view->lines->at.bottom());
    // The copies lie in a scrolling box that the view file makes without a name, so it is found
    // from one of the copies upwards.
    CHECK(stops[0]->object().getAbove<Scroll>()->furthest() > 3000);
    calls.clear();
    stage.click("Caravan/OnClickGo");
    CHECK(calls == "go");
  }
}

namespace {
struct Board : Component {
  Ref<TableView> lines;
  Ref<SceneObject> first, second, third;
};
}  // namespace
DESCRIBE("test.Board", Board, void, lines, first, second, third);

TEST_CASE("panels in a row are as high as their highest content, but a paper or a panel with a growing part takes all the height") {
  // Builds a new page for each variant of the third panel and gives the heights of all three. The
  // list beside them grows, so its height is the full height of the row.
  const auto heights = [](const std::string& third) {
    Laid stage;
    const Ref<Board> view = stage.lay<Board>(R"(
layout: {row: [{lines: {cell: FairLine}}, {first: {panel: [{text: One}]}}, {second: {panel: [{text: One}, {text: Two}]}}, {third: )" +
                                             third + R"(}]}
parts: {FairLine: {layout: txtName, h: 56}})");
    // The heights are only known after a layout.
    screen.layout();
    const auto of = [&](const Ref<SceneObject>& box) { return box->box->at.h == view->lines->at.h ? "all" : text(int(box->box->at.h)); };
    return of(view->first) + " " + of(view->second) + " " + of(view->third);
  };
  // The first and the third panel hold one text and the second holds two, yet all are 104 high.
  CHECK(heights("{panel: [{text: One}]}") == "104 104 104");
  // A space grows, so this panel takes the full height. The other two keep 104.
  CHECK(heights("{panel: [{text: One}, space]}") == "104 104 all");
  CHECK(heights("{paper: [{text: One}]}") == "104 104 all");
}

TEST_CASE("when room is short a list shrinks before a panel's lines, and whatever leaves its background is reported") {
  Laid stage;
  const Ref<Flow> page = hang(put<Flow>(*stage.top, "page"), hangAt(0, 0));
  page->down = true;
  page->ground = "paper";
  page->wish.w = 400;
  const Ref<Flow> panel = put<Flow>(*page, "panel");
  panel->down = true;
  // Panel and list both want to grow equally, so the difference in the results comes from their
  // content: the panel's lines must stay readable, while the list can scroll.
  panel->wish.grow = 1;
  for (int line = 0; line < 3; ++line) put<Button>(*panel, "line")->wish.h = 60;
  const Ref<Scroll> list = put<Scroll>(*page, "list");
  list->wish.grow = 1;
  put<Button>(*list, "row")->wish.h = 500;

  const auto in = [&](float height) {
    page->wish.h = height;
    screen.layout();
    return format("{0} {1} {2}", panel->at.h, list->at.h, join(misplaced(&stage.top->object())));
  };
  // Three lines of 60 need 180, which leaves 120 of 300 for the list.
  CHECK(in(300) == "180 120 ");
  // The panel keeps its 180 although the page has 150, so the list shrinks to nothing. Both then
  // end at 180, which is 30 below the page.
  CHECK(in(150) == "180 0 top/page/panel leaves its ground by 30,top/page/list leaves its ground by 30");
}

namespace {
// A page with beasts in a column, of which one is chosen, and a button beside them.
struct Beasts : Laid {
  std::vector<theme::Quality> qualities;
  int chosen = 0;
  // The order of these members matters: list and skill are put into page, and beside uses it as
  // well.
  Ref<Box> page = hang(put<Box>(*top, "page"), hangFull());
  Ref<ListView> list = hang(put<ListView>(*page, "list"), hangAt(0, 0));
  Ref<Button> skill = beside("skill", hangAt(0, 0, 400), 100);

  explicit Beasts(std::vector<theme::Quality> all) : qualities(std::move(all)) {
    const Ref<Cell> beast = create("beast", nullptr, false)->add<Cell>();
    beast->wish.h = 100;
    beast->picture = "symbols/paw";
    list->wish.w = 100;
    list->wish.h = 700;
    list->gap = 0;
    list->cell = &beast->object();
    // The click is added when a cell is made. In fill it would be added again whenever the list
    // reloads.
    list->made = {list.get(), [](const Ref<SceneObject>& cell, int) { cell->get<Cell>()->onClick.add(cell->box, [] {}); }};
    // Reads qualities and chosen through this at the time of filling, so a change shows after the
    // next reload, and the fixture must stay where it is in memory.
    list->fill = {list.get(), [this](const Ref<SceneObject>& cell, int item) {
                    cell->get<Cell>()->quality = qualities[size_t(item)];
                    cell->get<Cell>()->state = item == chosen ? Cell::chosen : Cell::normal;
                  }};
    list->rows = int(qualities.size());
  }
  // Puts a square thing on the page after those already there. The tests use it to lay things next
  // to the list or over it.
  template <class T = Button> Ref<T> beside(std::string name, Hang at, float side) {
    const Ref<T> thing = hang(put<T>(*page, std::move(name)), at);
    thing->wish.w = thing->wish.h = side;
    return thing;
  }
  std::string deeds() {
    // Without the reload the cells would still show the former choice after a test has changed
    // chosen.
    list->reload();
    std::vector<std::string> all;
    for (const Pressable& one : pressablesInSight()) all.push_back(one.deed);
    return replaced(join(all, ", "), "top/page/", "");
  }
};
}  // namespace

TEST_CASE("a test of every button tries one row of each look and the last row, and the buttons beside them for each look") {
  using enum theme::Quality;
  Beasts stage({green, green, purple, green, purple});
  // Rows 0 and 2 are the first green and the first purple one, and row 4 is the last. Rows 1 and 3
  // look like earlier ones and are left out. Row 0 is chosen, so the skill counts as that of a
  // green beast.
  CHECK(stage.deeds() == "list/(green), list/(purple), list/(last), skill of green");
  stage.chosen = 4;
  // Row 4 is purple, so the same button now stands for the other look.
  CHECK(stage.deeds() == "list/(green), list/(purple), list/(last), skill of purple");
}

TEST_CASE("a field for long texts that forgets them when its page closes is reported") {
  Laid stage;
  const Ref<InputField> field = hang(put<InputField>(*stage.top, "field"), hangAt(0, 0));
  const auto told = [&] { return join(misplaced(&stage.top->object())); };
  // 49 is the highest limit that still counts as a short text; from 50 on the field has to keep
  // its words.
  field->limit = 49;
  CHECK(told() == "");
  field->limit = 50;
  CHECK(told() == "top/field forgets what is typed as its page closes");
  // This both ends the complaint and fills in Dear, to which the typing below is added.
  keepsWords(field, "letter", "Dear");
  CHECK(told() == "");
  field->lines = true;
  field->type("\n\nOda\n");
  // The breaks between the words stay, and the one at the end is dropped.
  CHECK(field->text == "Dear\n\nOda");
}

TEST_CASE("whatever takes the taps of a list's rows is reported") {
  Beasts stage({theme::Quality::green, theme::Quality::green});
  const auto told = [&] { return join(misplaced(&stage.top->object())); };
  CHECK(told() == "");
  // The rows are 100 high without a gap, so their middles lie at 50 and 150. The button reaches
  // from 120 to 180 and covers the second.
  const Ref<Button> filter = stage.beside("filter", hangAt(0, 0, 20, 120), 60);
  CHECK(told() == "top/page/filter lies over list and takes the taps of its rows");
  // Now it reaches from 70 to 130 and covers neither middle.
  filter->wish.hang.top = 70;  // between the middles of two rows
  CHECK(told() == "");
  // Back over the second row, where the button alone would be reported again.
  filter->wish.hang.top = 120;
  const Ref<Flow> panel = stage.beside<Flow>("panel", hangAt(0, 0), 720);
  panel->ground = "panel";
  put<Button>(*panel, "collect")->wish.h = 200;
  CHECK(told() == "");  // no complaint: the panel covers all rows, which is intended
  // Both are hidden so that the next check is about the tip alone.
  panel->object().setActive(false);
  filter->object().setActive(false);
  // The tip reaches from 0 to 90 and covers the middle of the first row at 50, so a button in this
  // place would be reported.
  stage.beside<Flow>("tip", hangAt(0, 0), 90)->ground = "tip";
  CHECK(told() == "");  // a tip takes no taps
}
