// The war room: today's inspirers, the ranking by damage, the week's prizes, and the champions.
#include "data/equipment/Base_equip.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "features/guild/boss/fights.h"
#include "features/heroes/requests.h"
#include "net/ports.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"

namespace guild {
namespace {

// The ranks of the player and of the guild, for the page of prizes.
struct RankData : Object {
  // Ready-made texts. showRanks writes them, and the page of prizes receives this same record from
  // OnClickPrize.
  std::string memberRank, guildRank, guildHurt;
};

// One line of the damage ranking. The same cell serves both tabs: a line without uid stands for a
// guild and shows gname.
class GuildBossHurtCell : public UIDataController<User_guild_boss> {
 public:
  Ref<Medal> rankImg;
  Ref<Text> txtName, txtRankNum, txtHurtScore;
  Ref<Button> btnRemind;

  void UpdateUI() override {
    const User_guild_boss& line = *Data();
    rankImg->rank = line.rank;
    setName(txtName, line.uid ? line.name : line.gname);
    // Rank 0 means that no blow was struck yet, which is put in words. Otherwise the medal carries
    // the rank and the text stays empty.
    setText(txtRankNum, line.rank ? "" : say("Guild/noBlow"));
    setText(txtHurtScore, shortNumber(double(line.count)));
    // Elders and the leader may remind a fellow who has done no damage, but not themselves. A
    // hitBoss of -1 hides the button, while a value above 0 leaves it in view and refuses with
    // "Guild/reminded".
    show(btnRemind, line.uid != ownId() && line.count < 1 && guilds()->myDuty() >= Duty::elder && line.hitBoss != -1);
    needs(btnRemind, this, [this](bool tell) { return bossLives(tell) && (Data()->hitBoss <= 0 || unmet(tell, "Guild/reminded")); });
  }
  void OnClickRemind() {
    // The reply changes the line that was clicked, held here, because the cell may show another
    // record by then. Setting hitBoss to 1 locally makes the button refuse a second letter without
    // loading the ranking again.
    api(this, "GuildBoss.remind", {{"fid", Data()->uid}}, [this, line = Data()] {
      line->hitBoss = 1;
      UpdateUI();
      tip()->ViewSys(say("Guild/letterSent"));
    });
  }
};
DESCRIBE("zelq.ui.guild.GuildBossHurtCell", GuildBossHurtCell, void, rankImg, txtName, txtRankNum, txtHurtScore, btnRemind, OnClickRemind);

// The main page of the war room. renew asks for the configuration, and its reply supplies the
// offer, the inspirers and, on the members' tab, the ranks. The other tab needs a request of its
// own. Clicks on inspiration feed their reply to the same UpdateInspire, so the figures have one
// source.
class GuildBossController : public UIViewController<> {
 public:
  std::vector<Ref<HeroModel>> heroModel;
  std::vector<Ref<Text>> txtName;
  Ref<Text> txtFightNum, txtTitleName, txtMyRank, txtMyRankNum, txtNameRank, txtMyScore, txtTipInspire, txtTipInspireNext, txtTipInspireNum;
  Ref<CostLine> txtTipInspireSpar;
  Ref<Button> btnInspire;
  Ref<TabController> tabs;
  Ref<TableView> guildBossHurtRank;

  void onCreate() override {
    UIViewController::onCreate();
    renewAsFellowsAct(*this);
  }
  void renew() override {
    needs(btnInspire, this, [this](bool tell) {
      if (!bossLives(tell)) return false;
      if (ownGuild()->hasInspired(ownId())) return unmet(tell, "Guild/haveInspired");
      // Room for another inspirer is tested before the price, because without a next row the price
      // line is empty.
      return (isOpen || unmet(tell, "Guild/inspiredMost")) && txtTipInspireSpar->canPay(tell);
    });
    needs("OnClickFight", this, [](bool tell) { return mayFight(tell) && hasCrew(tell); });
    api(this, "GuildBoss.config", {}, [this](const Json& reply) {
      guilds()->LoadGuildBossPrize(reply["config"]);
      setText(txtFightNum, say("Guild/attempts") + text(attemptsLeft()));
      UpdateInspire(reply);
      // The reply about the configuration brings the members' ranks along, so only the guilds' tab
      // has to ask again.
      selectTab == 0 ? showRanks(reply) : askForRanks();
    });
  }
  void OnClickSelectTab(int tab) {
    // The new tab is stored before asking, as the request reads selectTab. A click on the tab
    // already open sends nothing.
    if (std::exchange(selectTab, tab) != tab) askForRanks();
  }
  void showRanks(const Json& reply) {
    // A rank of 0 or below reads as unranked.
    const auto rankText = [](const Json& rank) { return as<int>(rank) > 0 ? rank.text() : say("Ranking/unranked"); };
    rankData->memberRank = rankText(reply["rank1"]);
    rankData->guildRank = rankText(reply["rank2"]);
    rankData->guildHurt = shortNumber(as<double>(reply["guildHurt"]));
    const bool ofMembers = selectTab == 0;
    setText(txtTitleName, ofMembers ? say("Guild/membersDamage") : say("Guild/guildsDamage"));
    setText(txtMyRank, ofMembers ? say("Guild/myRank") : say("Guild/ourRank"));
    setText(txtMyRankNum, ofMembers ? rankData->memberRank : rankData->guildRank);
    setName(txtNameRank, ofMembers ? loadedPlayer()->name : ownGuild()->name);
    setText(txtMyScore, ofMembers ? shortNumber(double(ownGuildBoss()->count)) : rankData->guildHurt);
    // The lines aren't taken from this reply but from the port, which fills them under the key
    // "guildbosslist".
    showList<GuildBossHurtCell>(guildBossHurtRank, guilds()->userGuildBossList);
  }
  void OnClickInspire() {
    api(this, "Embrave.embrave", {}, [this](const Json& reply) {
      tip()->ViewSys(say("Guild/takeHeart"));
      // This reply also lists the inspirers, so the bonus, the price and the figures can be drawn
      // without another request.
      UpdateInspire(reply);
    });
  }
  void OnClickPrize() { GuildMain::OpenUI("GuildBossPrizeRank", rankData); }
  void OnClickChampions() { GuildMain::OpenUI("GuildBossReadyFight"); }
  void OnClickFight() { startBossFight(); }

 private:
  // Builds a hero of another player from the reply, together with the dresses worn, since it isn't
  // among the player's own heroes. Without a hero in the reply the result is null and the stand
  // gets no hero.
  static Ref<User_pet> heroOf(const Json& inspirer) {
    if (!inspirer["user_pet"].isObject()) return nullptr;
    const Ref<User_pet> hero = make<User_pet>(inspirer["user_pet"]);
    List<User_dress> worn;
    for (const Json& dress : inspirer["user_dress"].items()) worn.add(make<User_dress>(dress));
    hero->UserDresses(worn);
    return hero;
  }
  void UpdateInspire(const Json& reply) {
    static const Table<Base_embrave> inspirations{"base_embrave"};
    // The number of inspirers selects the row: with 2 of them, row 2 gives the bonus now and row 3
    // the bonus and the price with one more.
    const int count = int(reply["inspire"].size());
    for (int i = 0; i < int(heroModel.size()); ++i) {
      // Stands from count on have no inspirer and say "Guild/nobodyYet".
      const Json inspirer = reply["inspire"][i];
      heroModel[size_t(i)]->Data(heroOf(inspirer));
      setName(txtName[size_t(i)], i < count ? inspirer["name"].text() : say("Guild/nobodyYet"));
    }
    const Ref<Base_embrave> now = inspirations.find(count), next = inspirations.find(count + 1);
    // The buff is a fraction: 0.15 becomes 15 percent. Without a row, as before the first
    // inspirer, it is 0.
    const auto bonus = [](const Ref<Base_embrave>& row) { return decimals(row ? as<double>(Json(row->buff)) * 100 : 0, 1) + "%"; };
    setText(txtTipInspire, say("Guild/damageNow") + bonus(now));
    setText(txtTipInspireNext, next ? say("Guild/withYou") + bonus(next) : say("Guild/inspiredMost"));
    setText(txtTipInspireNum, say("Guild/inspired") + format("{0}/{1}", count, heroModel.size()));
    txtTipInspireSpar->set(next ? "spar:" + text(next->cost) : "");
    // Together with the emptied price this closes btnInspire once the table has no further row.
    isOpen = bool(next);
  }
  // The number of the tab is the type asked for: 0 for members, 1 for guilds.
  void askForRanks() { guilds()->ToApiGetRankEnemy({{"type", selectTab}}, {this, &GuildBossController::showRanks}); }
  Ref<RankData> rankData = make<RankData>();
  int selectTab = 0;
  bool isOpen = false;  // one more member can inspire
};
DESCRIBE("zelq.ui.guild.GuildBossController", GuildBossController, ViewController, heroModel, txtName, txtFightNum, txtTitleName, txtMyRank,
         txtMyRankNum, txtNameRank, txtMyScore, txtTipInspire, txtTipInspireNext, txtTipInspireNum, txtTipInspireSpar, btnInspire, tabs,
         guildBossHurtRank, OnClickSelectTab, OnClickInspire, OnClickPrize, OnClickChampions, OnClickFight);

class GuildBossPrizeRankCell : public UIDataController<Base_guild_boss_prize> {
 public:
  Ref<Text> txtName;
  Ref<CellItemList> prizes;
  void UpdateUI() override {
    setText(txtName, Data()->name);
    prizes->setData(Data()->award);
  }
};
DESCRIBE("zelq.ui.guild.GuildBossPrizeRankCell", GuildBossPrizeRankCell, void, txtName, prizes);

// The week's prizes by rank, with the ranks that the war room collected.
class GuildBossPrizeRank : public UIViewController<RankData> {
 public:
  Ref<TabController> tabs;
  Ref<Text> txtInfo;
  Ref<TableView> tbView;

  void UpdateUI() override { OnClickSelectTab(0); }
  void OnClickSelectTab(int tab) {
    if (Data()) setText(txtInfo, tab == 1 ? say("Guild/guildRank") + Data()->guildRank : say("Guild/memberRank") + Data()->memberRank);
    // Tab and type differ: tab 1, the guilds, is type 1, but tab 0, the members, is type 2.
    showList<GuildBossPrizeRankCell>(tbView, Base_guild_boss_prize::rankTable.where("type=?", {tab == 1 ? 1 : 2}), {}, true);
  }
};
DESCRIBE("zelq.ui.guild.GuildBossPrizeRank", GuildBossPrizeRank, ViewController, tabs, txtInfo, tbView, OnClickSelectTab);

// The champions, heroes who deal more damage to the boss this week, and what a fight brings.
class GuildBossReadyFight : public UIViewController<> {
 public:
  Ref<CellItemList> cellItemList;
  std::vector<Ref<CommonCell>> cellHeroList;
  Ref<Text> txt_power, txtFightNum, txtRefreshCost;

  void OnBeforeShow() override {
    // draw reads the offer and the boss record without checks, so both must be there.
    if (!offer() || !ownGuildBoss()) return;
    tellPort("NotePort.View", {false});
    needs("OnClickFight", this, [](bool tell) { return mayFight(tell) && hasCrew(tell); });
    // On the last day of the week new champions would serve for today alone, so drawing them
    // requires that the player may still fight. On other days it is enough that the boss lives.
    needs("OnClickRefresh", this, [](bool tell) { return weekEnds() ? mayFight(tell) : bossLives(tell); });
    draw();
  }
  // A new day brings new attempts, a new week also new champions.
  void renew() override {
    api(this, "GuildBoss.config", {}, [this](const Json& reply) {
      guilds()->LoadGuildBossPrize(reply["config"]);
      if (ownGuildBoss()) draw();
    });
  }
  void OnClickRefresh() {
    // The price is checked before the question, so nobody confirms what can't be paid.
    if (!offer() || !hasRubies(offer()->cost)) return;
    // With two or more champions in the line-up, drawing others would give up their extra damage,
    // so the player is asked. With none or one it goes ahead.
    if (superRoleNum < 2) return Refresh();
    tip()->ViewAnswerGo(say("Guild/askNewChampions"), say("Popups/confirm"), {this, &GuildBossReadyFight::Refresh}, {},
                        say("Popups/cancel"));
  }
  void Refresh() {
    api(this, "GuildBoss.refresh", {}, [this] {
      tip()->ViewSys(say("Guild/newChampions"));
      // The cells alone are drawn again. They read the champions from the own boss record, which
      // the port keeps under "uboss".
      SuperHero();
    });
  }
  void OnClickFight() {
    const Callback<> lineUp{this, [this] { view->Close(), OpenUI("FormationNew"); }};
    // If the check of the line-up takes over, the fight waits for one of the two callbacks;
    // otherwise it starts here.
    if (!heroes::StartFightCheckFormation(FormationType::NORMAL, {this, [] { startBossFight(); }}, lineUp)) startBossFight();
  }

 private:
  static Ref<GuildBossPrizeData> offer() { return guilds()->guildBossPrizeData; }
  static bool weekEnds() { return Func::GetTime(Singleton::curServerTime()).weekday() == 0; }  // tomorrow brings new champions
  void draw() {
    cellItemList->setData(offer()->award);
    sayPrice(txtRefreshCost, "spar:" + text(offer()->cost));
    setText(txt_power, say("Number/power") + shortNumber(User_pet::UserFightPower()));
    setText(txtFightNum, say("Popups/attempts", attemptsLeft()));
    SuperHero();
  }
  // Fills the cells from the boss record's challenge, one number per cell, and counts anew how
  // many champions stand in the line-up. OnClickRefresh relies on that count.
  void SuperHero() {
    superRoleNum = 0;
    for (size_t i = 0; i < cellHeroList.size(); ++i) {
      const Ref<Base_pet> row = PetPort::GetBasePetByID(numberOf(ownGuildBoss()->challenge, int(i)));
      show(cellHeroList[i], bool(row));
      // A place without a known hero is hidden and doesn't count.
      if (!row) continue;
      const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(row->id);
      // Owning the hero isn't enough: it needs a level and a position of at least 1. Otherwise the
      // cell is shown as missing.
      const bool stands = hero && hero->lv >= 1 && hero->position >= 1;
      const auto champion = make<CommonCellData>(format("p_{0}:1", row->id));
      champion->hideNum = champion->hideQulaity = true;
      cellHeroList[i]->Data(champion);
      Cell& shown = *cellHeroList[i]->object().get<Cell>();
      shown.state = stands ? Cell::normal : Cell::missing;
      // Quality 4 gives 2 * 4 - 3 = 5, shown as "+5%"; one step of quality adds 2.
      shown.level = format("+{0}%", 2 * row->quality - 3);  // extra damage, by the server's formula
      superRoleNum += stands;
    }
  }
  int superRoleNum = 0;  // champions in the line-up
};
DESCRIBE("zelq.ui.readyfight.GuildBossReadyFight", GuildBossReadyFight, ViewController, cellItemList, cellHeroList, txt_power, txtFightNum,
         txtRefreshCost, OnClickRefresh, OnClickFight);

}  // namespace
}  // namespace guild
