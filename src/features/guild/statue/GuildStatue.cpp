// The statue: its parts while it is built, the boxes at its foot while it stands, and the forge where stones go into it.
#include "data/items/ItemPort.h"
#include "engine/core/sorting.h"
#include "features/guild/screens.h"

namespace guild {
namespace {

Ref<GuildStatueData> statue() { return guilds()->guildStatueData; }
std::string gradeName(int quality) { return term("Guild/statue" + text(std::clamp(quality, 1, 5))); }
std::string stonesText(int64_t count) { return Func::MoneyItemToIcon(format("i_{0}:{1}", GuildStatueData::stone, count), 30); }
int64_t stonesHeld() { return Func::GetUserHasNum("i_" + text(GuildStatueData::stone)); }
std::string pictureOf(const GuildStatuePartData& part) { return "icon/guildstatue1/" + part.pic; }

void showFill(const Ref<Slider>& bar, const GuildStatuePartData& part) {
  setPart(bar, part.max > 0 ? float(part.cur) / float(part.max) : 0, format("{0}/{1}", part.cur, part.max));
}

class GuildStatueStartCell : public UIDataController<GuildStatuePartData> {
 public:
  Ref<Cell> imgIcon;
  Ref<Text> txtName;
  Ref<Slider> imgSlider;
  Ref<Button> btnForge, btnBox;
  Ref<Image> imgOpenBox;

  void UpdateUI() override {
    const GuildStatuePartData& part = *Data();
    imgIcon->picture = pictureOf(part), imgIcon->quality = theme::Quality(part.part_quality - 1);
    setText(txtName, part.name);
    showFill(imgSlider, part);
    show(btnForge, part.iscast && part.cur < part.max);
    show(btnBox, !part.iscast && part.box_get == 0);
    show(imgOpenBox, !part.iscast && part.box_get > 0);
  }
  void OnClickBtnForge() { GuildMain::OpenUI("GuildStatueForge", Data()); }
  void OnClickBtnBox() {
    api(guilds().get(), "GuildStatue.getAwards", {{"gid", loadedPlayer()->gid}, {"type", Data()->type}},
        [](const Json& reply) { showPrizes(reply); });
  }
};
DESCRIBE("zelq.ui.guild.GuildStatueStartCell", GuildStatueStartCell, void, imgIcon, txtName, imgSlider, btnForge, btnBox, imgOpenBox,
         OnClickBtnForge, OnClickBtnBox);

class GuildStatueEndCell : public Component {
 public:
  Ref<Image> imgBox;
  Ref<CellItemList> objIcon;
  Ref<Text> txtName;

  void SetData(const GuildStatueBoxData& box, int place) {
    index = place, isOpen = box.isopen == 1;
    show(imgBox, !isOpen);
    objIcon->setData(isOpen ? box.awards : "");
    setName(txtName, isOpen ? box.name : say(61037, place + 1));
  }
  void OnClickOpenBox() {
    if (isOpen) return;
    if (!guilds()->IsCanGetBox()) return tip()->ViewSys(say(61038));
    api(guilds().get(), "GuildStatue.openBox", {{"gid", loadedPlayer()->gid}, {"index", index}}, [](const Json& reply) {
      showPrizes(reply);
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
  Ref<Image> guildStatueRole;
  Ref<Text> txtQualityL, txtQualityR, txtInfo, txtForgeNum;
  Ref<TableView> guildStatueStart, guildStatueEnd;

  void OnBeforeShow() override {
    guilds()->onChangedPart.addOnce(this, &GuildStatue::SetData);
    port<ItemPort>()->onValueChanged.addOnce(this, &GuildStatue::SetItem);
    RequestApi();
  }
  void RequestApi() {
    api(this, "GuildStatue.open", ownGid(), [] {});
  }
  void SetItem() { setText(txtForgeNum, say(61006, stonesText(stonesHeld()))); }
  void SetData() {
    static constexpr uint32_t materials[] = {0xC8946A, 0xF0D9A0, 0xFFFFFF, 0xE0A070, 0xFFD860};
    const GuildStatueData& data = *statue();
    const bool building = data.cast_time_end >= Singleton::curServerTime();
    guildStatueRole->tint = Colour(materials[std::clamp(data.quality, 1, 5) - 1]);
    setText(txtQualityL, gradeName(data.quality));
    setText(txtQualityR, building && data.quality < data.next_quality ? say(18207, gradeName(data.next_quality)) : "");
    const std::string period =
        building ? say(61007, data.cast_time_text, "{0}", data.show_time_text) : say(61008, data.show_time_text, "{0}");
    countdownThenAsk(txtInfo, (building ? data.cast_time_end : data.show_time_end) + 1, {this, &GuildStatue::RequestApi}, "h:m:s", period);
    show(guildStatueStart, building), show(guildStatueEnd, !building);
    if (building) showList<GuildStatueStartCell>(guildStatueStart, guilds()->listStatuePart);
    else
      showList<GuildStatueEndCell>(
          guildStatueEnd, guilds()->listStatueBox,
          [](GuildStatueEndCell& cell, const Ref<GuildStatueBoxData>& box, int place) { cell.SetData(*box, place); });
    SetItem();
  }
  void OnClickBtnAdd() { Port_Guild::GuildStatueStoneTip(); }
  void OnClickBtnRank() { GuildMain::OpenUI("GuildStatueRank"); }
  void OnClickBtnAward() { GuildMain::OpenUI("GuildStatueAward"); }
};
DESCRIBE("zelq.ui.guild.GuildStatue", GuildStatue, ViewController, guildStatueRole, txtQualityL, txtQualityR, txtInfo, txtForgeNum,
         guildStatueStart, guildStatueEnd, OnClickBtnAdd, OnClickBtnRank, OnClickBtnAward);

// A light swings over five gains, the best in the middle: the one that is lit when he strikes counts.
class GuildStatueForge : public UIViewController<GuildStatuePartData> {
 public:
  Ref<Image> imgIcon;
  Ref<Slider> imgSlider;
  Ref<Text> txtTitle, txtForgeNum, TxtAward1, txtAddEff;
  std::vector<Ref<Text>> addNums;
  Ref<TabController> counts;

  void UpdateUI() override {
    port<ItemPort>()->onValueChanged.addOnce(this, &GuildStatueForge::SetData);
    every(.22, &GuildStatueForge::swing, 0);
    SetData();
  }
  void SetData() {
    const Ref<GuildStatuePartData> part = guilds()->listStatuePart.find(Data()->type);
    setText(txtTitle, part->name);
    setPicture(imgIcon, pictureOf(*part));
    showFill(imgSlider, *part);
    setText(txtForgeNum, say(61006, stonesText(stonesHeld())));
    setText(TxtAward1, Port_Guild::GetShowAward(statue()->awards + "," + part->forge_awards));
  }
  void swing() {
    if (!striking) step = (step + 1) % 8;
    for (int place = 0; place < int(addNums.size()); ++place)
      setText(addNums[size_t(place)],
              format(place == lit() ? "<color=#F6DA94>+{0}</color>" : "<color=#5E717D>+{0}</color>", gainAt(place)));
  }
  void OnClickSelectNum(int stones) { num = stones; }
  void OnClickBtnAdd() { Port_Guild::GuildStatueStoneTip(); }
  void OnClickForge() {
    if (striking || !Data()) return;
    if (stonesHeld() < num) return tip()->ViewSys(say(61032));
    striking = true;
    after(1.2, [this] { striking = false, setText(txtAddEff, ""); });
    const int gain = gainAt(lit()), devotion = as<int>(Json(Port_Guild::GetGuildExp(statue()->awards))) * num;
    const Json blow{{"gid", loadedPlayer()->gid}, {"type", Data()->type}, {"num", num}, {"add_num", gain}};
    api(this, "GuildStatue.build", blow, [this, gain, devotion](const Json& reply) {
      playSound("GuildStrike");
      burst(imgIcon);
      setText(txtAddEff, join({say(61033), say(61034, gain), say(61035, devotion)}, "\n"));
      SetData();
      after(1.1, [reply] { showPrizes(reply); });
    });
  }

 private:
  int lit() const { return step <= 4 ? step : 8 - step; }
  int gainAt(int place) const {
    const size_t option = size_t(2 - std::abs(place - 2));
    return option < statue()->cast_num.size() ? statue()->cast_num[option] * num : 0;
  }
  int num = 1, step = 0;
  bool striking = false;
};
DESCRIBE("zelq.ui.guild.GuildStatueForge", GuildStatueForge, ViewController, imgIcon, imgSlider, txtTitle, txtForgeNum, TxtAward1,
         txtAddEff, addNums, counts, OnClickSelectNum, OnClickBtnAdd, OnClickForge);

// Who has built most: the guild's members, or all guilds.
class GuildStatueRank : public UIViewController<> {
 public:
  Ref<TabController> tabController;
  Ref<Standings> ranks;

  void OnBeforeShow() override { OnClickSelectTab(0); }
  void OnClickSelectTab(int type) {
    api(this, "GuildStatue.ranking", {{"type", type}, {"gid", loadedPlayer()->gid}}, [this, type](const Json& reply) {
      const auto standingOf = type == 0 ? ofMember : ofGuild;
      std::vector<Standing> rows;
      for (const Json& row : reply["list"].items()) rows.push_back(standingOf(row));
      sortBy(rows, [](const Standing& a, const Standing& b) { return a.rank < b.rank; });
      ranks->show(rows, standingOf(reply["myrank"]));
    });
  }

 private:
  static Standing ofMember(const Json& row) {
    return {.rank = as<int>(row["rank"]),
            .name = row["name"].text(),
            .detail = say(61016, row["statue_devote"].text()),
            .picture = headOf(as<int>(row["avatar"])),
            .score = say(61015, stonesText(as<int>(row["statue_stone"])))};
  }
  static Standing ofGuild(const Json& row) {
    return {.rank = as<int>(row["rank"]),
            .name = row["name"].text(),
            .detail = say(68, row["lv"].text()),
            .picture = emblemOf(as<int>(row["iconid"])),
            .score = say(61021, row["statue_total_num"].text()),
            .caption = say(61019, gradeName(as<int>(row["statue_quality"])))};
  }
};
DESCRIBE("zelq.ui.guild.GuildStatueRank", GuildStatueRank, ViewController, tabController, ranks, OnClickSelectTab);

// What a grade of the statue pays, and what its boxes can hold.
class GuildStatueAwardCell : public Component {
 public:
  Ref<Text> txtQuality, txtInfo;
  Ref<CellItemList> boxes;
  Ref<SceneObject> imgCur;

  void Data(const Json& grade) {
    const std::string reaching = grade["quality_awards"].text();
    setText(txtQuality, gradeName(as<int>(grade["quality"])));
    setText(txtInfo, reaching.empty() ? "" : say(61030, Port_Guild::GetShowAward(reaching)));
    boxes->setData(grade["box_awards"].text(), '|');
    show(imgCur, statue() && grade["quality"] == statue()->quality);
  }
};
DESCRIBE("zelq.ui.guild.GuildStatueAwardCell", GuildStatueAwardCell, void, txtQuality, txtInfo, boxes, imgCur);

class GuildStatueAward : public UIViewController<> {
 public:
  Ref<Text> txtInfo;
  Ref<TableView> tbView;

  void OnBeforeShow() override {
    setText(txtInfo, statue() ? say(61031, statue()->show_time_text) : "");
    api(this, "GuildStatue.viewBoxAwards", {},
        [this](const Json& reply) { showList<GuildStatueAwardCell>(tbView, reply["list"].items()); });
  }
};
DESCRIBE("zelq.ui.guild.GuildStatueAward", GuildStatueAward, ViewController, txtInfo, tbView);

}  // namespace
}  // namespace guild
