// The guild's statue: its parts while it is built, the boxes at its foot once it is finished, and the forge that takes stones.
#include "data/items/ItemPort.h"
#include "engine/core/sorting.h"
#include "features/guild/guildScreens.h"
#include "features/guild/stone.h"
#include "ui/blocks/holdTouches.h"
#include "ui/effects/small.h"

namespace guild {
namespace {

// Can be null, so the statue page and the awards test it before they read from it.
Ref<GuildStatueData> statue() { return guilds()->guildStatueData; }
// Grades outside 1 to 5 take the nearest name: 0 reads as grade 1 and 7 as grade 5.
std::string gradeName(int quality) { return term("Guild/statue" + text(std::clamp(quality, 1, 5))); }
std::string stonesText(int64_t count) { return Func::MoneyItemToIcon(format("i_{0}:{1}", GuildStatueData::stone, count), 30); }
int64_t stonesHeld() { return Func::GetUserHasNum("i_" + text(GuildStatueData::stone)); }
std::string pictureOf(const GuildStatuePartData& part) { return "icon/guildstatue1/" + part.pic; }

// A part with a max of 0 shows an empty bar instead of dividing by zero. With 30 of 120 the bar
// stands at .25 beside "30/120".
void showFill(const Ref<Slider>& bar, const GuildStatuePartData& part) {
  setPart(bar, part.max > 0 ? float(part.cur) / float(part.max) : 0, format("{0}/{1}", part.cur, part.max));
}

class GuildStatueStartCell : public UIDataController<GuildStatuePartData> {
 public:
  Ref<Cell> imgIcon;
  Ref<Text> txtName;
  Ref<Slider> imgSlider;
  Ref<Button> btnForge, btnBox;
  Ref<SceneObject> imgAdd;  // shown while the player has stones
  Ref<Image> imgOpenBox;

  void UpdateUI() override {
    const GuildStatuePartData& part = *Data();
    imgIcon->picture = pictureOf(part);
    // part_quality counts from 1, so a quality of 1 becomes value 0 of the enumeration.
    imgIcon->quality = theme::Quality(part.part_quality - 1);
    setText(txtName, part.name);
    showFill(imgSlider, part);
    // While iscast is set, the part offers the forge until it is full, and neither box shows. Once
    // it is cleared, box_get decides between the button for the box and the picture of the opened
    // one.
    show(btnForge, part.iscast && part.cur < part.max);
    show(imgAdd, stonesHeld() > 0);
    show(btnBox, !part.iscast && part.box_get == 0);
    show(imgOpenBox, !part.iscast && part.box_get > 0);
  }
  void OnClickBtnForge() { GuildMain::OpenUI("GuildStatueForge", Data()); }
  void OnClickBtnBox() {
    api(guilds().get(), "GuildStatue.getAwards", {{"gid", loadedPlayer()->gid}, {"type", Data()->type}},
        [](const Json& reply) { showGained(reply); });
  }
};
DESCRIBE("zelq.ui.guild.GuildStatueStartCell", GuildStatueStartCell, void, imgIcon, txtName, imgSlider, btnForge, btnBox, imgAdd,
         imgOpenBox, OnClickBtnForge, OnClickBtnBox);

class GuildStatueEndCell : public Component {
 public:
  Ref<Image> imgBox;
  Ref<CellItemList> objIcon;
  Ref<Text> txtName;

  void SetData(const GuildStatueBoxData& box, int place) {
    // The server gets this place counted from 0, while the name of a closed box counts from 1:
    // place 0 is shown as box 1.
    index = place;
    isOpen = box.isopen == 1;
    show(imgBox, !isOpen);
    // The empty text for a closed box clears awards that a reused cell may still show from an
    // opened one.
    objIcon->setData(isOpen ? box.awards : "");
    setName(txtName, isOpen ? box.name : say("Guild/box", place + 1));
  }
  void OnClickOpenBox() {
    // An opened box is answered first, whoever clicks it. Only for a closed one does it matter
    // whether the player may still take a box.
    if (isOpen) return tip()->ViewSys(say("Guild/boxHad", txtName->text));
    if (!guilds()->IsCanGetBox()) return tip()->ViewSys(say("Guild/boxTaken"));
    // The handler captures nothing from this cell, so it doesn't matter if the table gives the
    // cell to another box before the answer arrives.
    api(guilds().get(), "GuildStatue.openBox", {{"gid", loadedPlayer()->gid}, {"index", index}}, [](const Json& reply) {
      showGained(reply);
      if (reply.has("box_open")) tip()->ViewSys(reply["box_open"].text());
    });
  }

 private:
  int index = 0;
  bool isOpen = false;
};
DESCRIBE("zelq.ui.guild.GuildStatueEndCell", GuildStatueEndCell, void, imgBox, objIcon, txtName, OnClickOpenBox);

class GuildStatue : public UIViewController<> {
 public:
  Ref<GuildStatueRole> guildStatueRole;
  Ref<Text> txtQualityL, txtQualityR, txtInfo, txtForgeNum;
  std::vector<Ref<GuildStatueStartCell>> guildStatueStart;  // the parts, around the statue while it is built
  Ref<TableView> guildStatueEnd;                            // the boxes, at its foot once it is finished

  void onCreate() override {
    UIViewController::onCreate();
    renewAsFellowsAct(*this);
  }
  void renew() override {
    guilds()->onChangedPart.addOnce(this, &GuildStatue::SetData);
    port<ItemPort>()->onValueChanged.addOnce(this, &GuildStatue::SetData);
    RequestApi();
  }
  void RequestApi() {
    // The handler is empty because the drawing is left to SetData, which renew ties to changes of
    // the parts and of the items.
    api(this, "GuildStatue.open", ownGid(), [] {});
  }
  void SetData() {
    if (!statue()) return;
    const GuildStatueData& data = *statue();
    const List<GuildStatuePartData>& parts = guilds()->listStatuePart;
    // The second of cast_time_end itself still counts as building. The button of the forge draws
    // the line at the same point.
    const bool building = data.cast_time_end >= Singleton::curServerTime();
    int done = 0, whole = 0;
    // Cells without a part get null, and so do all of them once the statue is finished, when the
    // boxes take their place.
    for (size_t i = 0; i < guildStatueStart.size(); ++i) showData(guildStatueStart[i], building && i < parts.size() ? parts[i] : nullptr);
    for (const Ref<GuildStatuePartData> part : parts) {
      done += part->cur;
      whole += part->max;
    }
    // Progress is the sum over the parts: 30 of 100 and 50 of 100 make 80 of 200, or .4. The lower
    // bound of 1 avoids dividing by zero when there are no parts. A finished statue is drawn
    // whole, however much was built.
    guildStatueRole->SetRole(data.quality, building ? float(done) / float(std::max(whole, 1)) : 1, ownGuild() ? ownGuild()->name : "");
    setText(txtQualityL, gradeName(data.quality));
    setText(txtQualityR, building && data.quality < data.next_quality ? say("Popups/next", gradeName(data.next_quality)) : "");
    // The argument "{0}" puts a placeholder back into the finished sentence, which countdown then
    // fills with the remaining time.
    const std::string period = building ? say("Guild/statueBuilding", data.cast_time_text, "{0}", data.show_time_text)
                                        : say("Guild/statueStandsFor", data.show_time_text, "{0}");
    // One second is added because the end itself still belongs to the period. With an end at 1000
    // the request goes out at 1001, when building is already false, and so fetches the next state.
    countdown(txtInfo, (building ? data.cast_time_end : data.show_time_end) + 1, {this, &GuildStatue::RequestApi}, {"h:m:s", period});
    show(guildStatueEnd, !building);
    if (!building)
      showList<GuildStatueEndCell>(
          guildStatueEnd, guilds()->listStatueBox,
          [](GuildStatueEndCell& cell, const Ref<GuildStatueBoxData>& box, int place) { cell.SetData(*box, place); });
    setText(txtForgeNum, say("Guild/stones", stonesText(stonesHeld())));
  }
  void OnClickBtnAdd() { Port_Guild::GuildStatueStoneTip(); }
  void OnClickBtnRank() { GuildMain::OpenUI("GuildStatueRank"); }
  void OnClickBtnAward() { GuildMain::OpenUI("GuildStatueAward"); }
};
DESCRIBE("zelq.ui.guild.GuildStatue", GuildStatue, ViewController, guildStatueRole, txtQualityL, txtQualityR, txtInfo, txtForgeNum,
         guildStatueStart, guildStatueEnd, OnClickBtnAdd, OnClickBtnRank, OnClickBtnAward);

// A light moves to and fro over five gains, the best in the middle. The player gets the one that is lit at the strike.
class GuildStatueForge : public UIViewController<GuildStatuePartData> {
 public:
  Ref<Image> imgIcon;
  Ref<Slider> imgSlider;
  Ref<Text> txtTitle, txtForgeNum, TxtAward1;
  Ref<Text> txtAddEffRes;  // copied for each line about the strike
  std::vector<Ref<Text>> addNums;
  Ref<TabController> counts;
  Ref<Button> btnForge;

  void onCreate() override {
    UIViewController::onCreate();
    renewAsFellowsAct(*this);
  }
  void renew() override {
    api(this, "GuildStatue.open", ownGid(), [] {});
  }
  void UpdateUI() override {
    port<ItemPort>()->onValueChanged.addOnce(this, &GuildStatueForge::SetData);
    guilds()->onChangedPart.addOnce(this, &GuildStatueForge::SetData);
    // The part is looked up by type in the guild's list, not read from Data(), so the check uses
    // the current numbers. The first condition that fails ends the check, so at most one reason is
    // told.
    needs(btnForge, this, [this](bool tell) {
      const Ref<GuildStatuePartData> part = guilds()->listStatuePart.find(Data()->type);
      if (statue()->cast_time_end < Singleton::curServerTime()) return unmet(tell, "Guild/statueStands");
      // Place 0 has the weakest blow and so asks for the most stones. Whoever has enough for it
      // can strike wherever the light stands.
      return (part->cur < part->max || unmet(tell, "Guild/partDone")) && (stonesHeld() >= stonesAt(0) || unmet(tell, "Guild/lacksStones"));
    });
    // A full round of the light has eight steps of .22 and takes 1.76 seconds.
    every(.22, &GuildStatueForge::swing, 0);
    rests = false;
    SetData();
  }
  // Expects the part's type to be in the guild's list, as the result of find is used without a
  // test.
  void SetData() {
    const Ref<GuildStatuePartData> part = guilds()->listStatuePart.find(Data()->type);
    setText(txtTitle, part->name);
    setPicture(imgIcon, pictureOf(*part));
    showFill(imgSlider, *part);
    setText(txtForgeNum, say("Guild/stones", stonesText(stonesHeld())));
    setText(TxtAward1, Port_Guild::GetShowAward(statue()->awards + "," + part->forge_awards));
  }
  void swing() {
    // Resting stops the step but not the drawing below, so the numbers still follow a new choice
    // of num.
    if (!rests) step = (step + 1) % 8;
    // The gains are shown for the full number of stones chosen: a blow of 3 with num 10 reads
    // "+30", even if the part needs fewer.
    for (int place = 0; place < int(addNums.size()); ++place)
      setText(addNums[size_t(place)],
              format(place == lit() ? "<color=#F6DA94>+{0}</color>" : "<color=#5E717D>+{0}</color>", blowAt(place) * num));
  }
  // stones must be at least 1, because stonesAt uses it as the upper bound of a clamp whose lower
  // bound is 1.
  void OnClickSelectNum(int stones) { num = stones; }
  void OnClickBtnAdd() { Port_Guild::GuildStatueStoneTip(); }
  void OnClickForge() {
    if (!Data()) return;
    // Fixed at the click, since the light moves on until the answer comes. The three values must
    // belong to the same step.
    const int struck = step, stones = stonesAt(lit()), strength = blowAt(lit());
    const Json blow{{"gid", loadedPlayer()->gid}, {"type", Data()->type}, {"num", stones}, {"add_num", strength * stones}};
    const HeldMoney untilShown(this);
    // held is counted before the request, so the handler can tell how many stones were really
    // spent. With a strength of 3, and 50 stones before and 46 after, the statue grows by 12.
    api(this, "GuildStatue.build", blow, [this, struck, strength, held = stonesHeld()](const Json& reply) {
      holdTouches(*this, true);
      // Puts the light back on the place that was struck and keeps it there until the last line
      // has risen.
      step = struck;
      rests = true;
      playKeySound("GuildStrike");
      burst(imgIcon);
      SetData();
      const int64_t gain = strength * (held - stonesHeld());  // the part may have needed fewer stones, as other members build, too
      const std::string devotion = Port_Guild::GetGuildExp(as<std::string>(reply["addWards"]));
      // Touches, the light and the display of the gains wait for the callback of the last line.
      // Leaving it out would keep touches held.
      tell({say("Guild/wellStruck"), say("Guild/statueGrows", gain), say("Guild/devotionGained", devotion)}, {this, [this, reply] {
                                                                                                                holdTouches(*this, false);
                                                                                                                rests = false;
                                                                                                                showGained(reply);
                                                                                                              }});
    });
    holdUntilAnswered(btnForge);
  }

 private:
  // Shows lines that rise from the part one after the other.
  void tell(const std::vector<std::string>& lines, const Callback<>& then) {
    // lines must not be empty: then is attached to the last line alone, so without lines it would
    // never run.
    for (size_t i = 0; i < lines.size(); ++i) {
      const Ref<SceneObject> line = instantiate(&txtAddEffRes->object(), txtAddEffRes->object().parent());
      line->setActive(true);
      setText(line->get<Text>(), lines[i]);
      // The lines start .3 apart: three of them get 0, .3 and .6.
      line->get<TweenTxt>()->TweenTo(float(i) * .3f, .5f, 80, i + 1 == lines.size() ? then : Callback<>());
    }
  }
  // Folds the eight steps into a path to and fro: steps 0 to 7 light places 0, 1, 2, 3, 4, 3, 2,
  // 1. The outer places are lit once a round, the others twice.
  int lit() const { return step <= 4 ? step : 8 - step; }
  int blowAt(int place) const {  // what one stone adds
    // Places 0 to 4 take options 0, 1, 2, 1, 0, so a cast_num of 10, 20, 30 shows 10, 20, 30, 20,
    // 10. A missing option counts as 0.
    const size_t option = size_t(2 - std::abs(place - 2));
    return option < statue()->cast_num.size() ? statue()->cast_num[option] : 0;
  }
  int stonesAt(int place) const {  // no more than the part needs
    const Ref<GuildStatuePartData> part = guilds()->listStatuePart.find(Data()->type);
    const int blow = std::max(blowAt(place), 1);
    // Rounds up, so that the last stone may overshoot: with 9 points left and a blow of 4, (9 + 3)
    // / 4 gives 3 stones. The result is at least 1, even for a full part, and at most num.
    return std::clamp((part->max - part->cur + blow - 1) / blow, 1, num);
  }
  int num = 1, step = 0;
  bool rests = false;  // the light stops where the player struck
};
DESCRIBE("zelq.ui.guild.GuildStatueForge", GuildStatueForge, ViewController, imgIcon, imgSlider, txtTitle, txtForgeNum, TxtAward1,
         txtAddEffRes, addNums, counts, btnForge, OnClickSelectNum, OnClickBtnAdd, OnClickForge);

// The ranking of builders: the guild's members, or all guilds.
class GuildStatueRank : public UIViewController<> {
 public:
  Ref<TabController> tabController;
  Ref<Standings> ranks;

  void renew() override { OnClickSelectTab(tabController->curIndex); }
  void OnClickSelectTab(int type) {
    // type is captured with the request, so the rows are read in the form that was asked for, even
    // if another tab is chosen meanwhile.
    api(this, "GuildStatue.ranking", {{"type", type}, {"gid", loadedPlayer()->gid}}, [this, type](const Json& reply) {
      std::vector<Standing> rows;
      for (const Json& row : reply["list"].items()) rows.push_back(type == 0 ? ofMember(row) : ofGuild(row));
      // Rank 0 means unranked. Ranks 0, 2, 1 are sorted to 1, 2, 0, and two unranked rows count as
      // equal, which keeps the order consistent.
      sortBy(rows, [](const Standing& a, const Standing& b) { return a.rank && (!b.rank || a.rank < b.rank); });  // unranked: last
      ranks->show(rows, type == 0 ? own(reply["myrank"]) : ours(reply["myrank"]));
    });
  }

 private:
  static Standing ofMember(const Json& row) {
    return {.rank = as<int>(row["rank"]),
            .name = row["name"].text(),
            .detail = say("Guild/devotion", shortNumber(as<double>(row["statue_devote"]))),
            .picture = headOf(as<int>(row["avatar"])),
            .score = say("Guild/stones", stonesText(as<int>(row["statue_stone"])))};
  }
  static Standing ofGuild(const Json& row) {
    return {.rank = as<int>(row["rank"]),
            .name = row["name"].text(),
            .detail = say("Number/level", row["lv"].text()),
            .picture = emblemOf(as<int>(row["iconid"])),
            .score = say("Guild/built", row["statue_total_num"].text()),
            .caption = say("Guild/statueGrade", gradeName(as<int>(row["statue_quality"])))};
  }
  // Starts from the common row and then replaces the texts that address the player. ours does the
  // same for the guild.
  static Standing own(const Json& row) {
    Standing mine = ofMember(row);
    mine.caption = mine.rank ? say("Guild/statueMyRank", mine.rank) : say("Ranking/unranked");
    mine.detail = say("Guild/myDevotion", shortNumber(as<double>(row["statue_devote"])));
    mine.score = say("Guild/myStones", stonesText(as<int>(row["statue_stone"])));
    return mine;
  }
  static Standing ours(const Json& row) {
    Standing guild = ofGuild(row);
    guild.caption = guild.rank ? say("Guild/statueOurRank", guild.rank) : say("Ranking/unranked");
    guild.score = say("Guild/ourStatue", row["statue_total_num"].text());
    guild.detail = say("Guild/nowOf", gradeName(as<int>(row["statue_quality"])));
    return guild;
  }
};
DESCRIBE("zelq.ui.guild.GuildStatueRank", GuildStatueRank, ViewController, tabController, ranks, OnClickSelectTab);

// The awards for one grade of the statue, and what its boxes can hold.
class GuildStatueAwardCell : public Component {
 public:
  Ref<GuildStatueRole> imgStatue;
  Ref<Text> txtQuality, txtInfo;
  Ref<TitledPrize> boxes;
  Ref<Image> imgArrow;  // points to the next grade
  Ref<SceneObject> imgCur;

  void SetData(const Json& grade, bool isLast) {
    const std::string reaching = grade["quality_awards"].text();
    // Drawn as fully built and without words, so the statue appears here without a plinth.
    imgStatue->SetRole(as<int>(grade["quality"]), 1);
    setText(txtQuality, gradeName(as<int>(grade["quality"])));
    setText(txtInfo, reaching.empty() ? "" : say("Guild/everybodyGets", Port_Guild::GetShowAward(reaching)));
    // The awards of the boxes are separated by '|', so "a|b|c" makes three prizes, numbered 1 to
    // 3.
    showCopies(boxes, split(grade["box_awards"].text(), '|'),
               [](TitledPrize& box, const std::string& award, int place) { box.SetData(award, say("Guild/boxNumber", place + 1)); });
    show(imgArrow, !isLast);
    // The test for null must come first, as the awards can be shown before the statue's data is
    // there.
    show(imgCur, statue() && grade["quality"] == statue()->quality);
  }
};
DESCRIBE("zelq.ui.guild.GuildStatueAwardCell", GuildStatueAwardCell, void, imgStatue, txtQuality, txtInfo, boxes, imgArrow, imgCur);

class GuildStatueAward : public UIViewController<> {
 public:
  Ref<Text> txtInfo;
  Ref<TableView> tbView;

  void renew() override {
    setText(txtInfo, statue() ? say("Guild/oneBoxEach", statue()->show_time_text) : "");
    api(this, "GuildStatue.viewBoxAwards", {}, [this](const Json& reply) {
      const std::vector<Json>& grades = reply["list"].items();
      // last is the index of the final grade, which gets no arrow. For an empty list it is -1 and
      // matches no place.
      showList<GuildStatueAwardCell>(tbView, grades,
                                     [last = int(grades.size()) - 1](GuildStatueAwardCell& cell, const Json& grade, int place) {
                                       cell.SetData(grade, place == last);
                                     });
    });
  }
};
DESCRIBE("zelq.ui.guild.GuildStatueAward", GuildStatueAward, ViewController, txtInfo, tbView);

}  // namespace
}  // namespace guild
