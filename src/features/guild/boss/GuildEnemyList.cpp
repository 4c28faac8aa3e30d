// The guild's bosses: all in a row, one of them large, and beside it the ranking or what a fight brings.
#include "data/fights/Base_enemy.h"
#include "data/heroes/Port_Formation.h"
#include "features/guild/boss/fights.h"
#include "stage/persons/HeroModel.h"
#include "ui/func/GameConstData.h"
#include "ui/popups/awards.h"

namespace guild {
namespace {

// Without a guild this gives 0, so isLocked finds no boss locked then.
int lifeOf(int sort) { return ownGuild() ? numberOf(ownGuild()->bossblood, sort) : 0; }  // per cent
// Bosses are fought in order: one opens when the boss before it has no life left. With lives 0, 40
// and 100, the second boss is open and the third is locked, because 40 isn't 0. The first has none
// before it and is never locked.
bool isLocked(int sort) { return sort > 0 && lifeOf(sort - 1) != 0; }
Ref<Base_enemy> enemyOf(const Base_guild_boss& boss) { return Base_enemy::table.find(as<int>(Json(boss.pid))); }

class GuildEnemyBtnCell : public Component {
 public:
  Ref<Cell> icon;
  Ref<Slider> slider;
  Callback<> pressed;

  // Expects the player to be in a guild, as the award lookup goes through ownGuild(). UpdataUI,
  // which calls this, returns early without one.
  void SetData(const Base_guild_boss& boss, bool isShown) {
    const int life = lifeOf(boss.sort);
    icon->picture = CommonCellData(enemyOf(boss)).picture();
    icon->quality = theme::Quality::none;
    // The order of the tests decides: the boss on display looks chosen even when it has fallen or
    // is locked, and a fallen one looks taken.
    icon->state = isShown ? Cell::chosen : life == 0 ? Cell::taken : isLocked(boss.sort) ? Cell::locked : Cell::normal;
    dotOn(*icon)->news = ownGuild()->GetAwardInfo(boss.id) == 1;
    slider->kind = "enemy";
    // The cast keeps the fraction: 40 becomes 0.4, where whole numbers would give 0.
    setPart(slider, float(life) / 100, text(life) + "%");
  }
  // Runs a copy, because the press leads through OnClickBtnHero to UpdataUI, which assigns a new
  // pressed to this very cell while the old one is still running.
  void OnClick() { Callback<>{pressed}(); }
};
DESCRIBE("zelq.ui.guildenemy.GuildEnemyBtnCell", GuildEnemyBtnCell, void, icon, slider, OnClick);

// One boss: what a fight brings, the best attackers, and the boxes that open as the boss loses life.
class GuildEnemyFight : public UIDataController<Base_guild_boss> {
 public:
  Ref<CellItemList> prizes;
  std::vector<Ref<Cell>> img_icon;
  std::vector<Ref<Text>> txt_name;
  Ref<ChestBar> guildEnemySliderBoxs;

  void onCreate() override { renewAsFellowsAct(*this, {this, &GuildEnemyFight::askForBest}); }
  void UpdateUI() override {
    prizes->setData(Data()->award);
    showBoxes();
    askForBest();
  }
  // Can be called before a boss has been set, and then asks nothing.
  void askForBest() {
    if (Data()) api(this, "GuildBoss.getBossRank", {{"id", Data()->id}}, &GuildEnemyFight::showBest);
  }
  void showBest(const Json& reply) {
    for (size_t k = 0; k < txt_name.size(); ++k) {
      // A new record for each place, so places beyond the end of the list show default values and
      // not those of the place before.
      const Ref<User_guild_boss> line = make<User_guild_boss>();
      const bool there = k < reply["ranklist"].size();
      if (there) fill(*line, reply["ranklist"][int(k)]);
      showHead(img_icon[k], line->avatar);
      // Comes after showHead, as it replaces the picture set there for a player with a dressid.
      if (line->dressid) img_icon[k]->picture = "icon/head/" + text(line->dressid);
      img_icon[k]->state = there ? Cell::normal : Cell::empty;
      setName(txt_name[k], there ? line->name + "\n" + shortNumber(line->GetBossHit(Data()->sort)) : say("Guild/nobodyYet"));
    }
    showBoxes();  // the boxes are reset when all bosses rise again
  }
  void showBoxes() {
    if (!Data() || !ownGuildBoss()) return;
    std::vector<ChestBar::Step> boxes;
    // The states come in the order of the boxes, so the number of boxes gathered so far is the
    // index of the current one: the third state reads the number at index 2 of the boss's blood.
    for (const GuildBossAward state : ownGuildBoss()->awardStates(*Data(), ownGuild()->bossblood))
      boxes.push_back({double(numberOf(Data()->blood, int(boxes.size()))), state == GuildBossAward::taken});
    // The bar runs on life lost, not life left: a boss with 35 per cent left fills it to 65.
    guildEnemySliderBoxs->set(100 - lifeOf(Data()->sort), boxes);
  }
  // A box that isn't ready shows its contents. A ready one is claimed, and the boxes are then
  // drawn again from the guild's boss record.
  void OnClickCallback(int index) {
    if (!guildEnemySliderBoxs->ready(index)) return showBoxContents(pieceOf(Data()->bloodaward, index, '|'), "");
    api(this, "GuildBoss.getBloodAward", {{"index", index}, {"id", Data()->id}}, [this](const Json& reply) {
      showGained(reply);
      showBoxes();
    });
  }
};
DESCRIBE("zelq.ui.guildenemy.GuildEnemyFight", GuildEnemyFight, void, prizes, img_icon, txt_name, guildEnemySliderBoxs, OnClickCallback);

class GuildEnemyController : public UIViewController<> {
 public:
  std::vector<Ref<GuildEnemyBtnCell>> btn_hero;
  Ref<MapBox> land;
  Ref<HeroModelEnemy> heroModelEnemy;
  Ref<Image> imgHeroCareer;
  Ref<Text> txtName, txt_fight_number;
  Ref<Slider> serCurBlood;
  Ref<GuildEnemyRanking> obj_ranking;
  Ref<GuildEnemyFight> obj_fight;
  Ref<Button> btnRanking, btnSweep, btnFight;

  void OnBeforeShow() override {
    guilds()->onChangedUserGuild.addOnce(this, &GuildEnemyController::UpdataUI);
    // The crew is checked after mayFight has passed, so a player with no attempts left isn't told
    // about the crew. A sweep needs no crew.
    needs(btnFight, this, [this](bool tell) { return mayFight(tell) && hasCrew(tell); });
    needs(btnSweep, this, &GuildEnemyController::mayFight);
    api(this, "GuildBoss.config", {}, [this] {
      // A boss handed over by the opener is shown first, otherwise the current one. Both go
      // through the same lock check as a tap. Until this answer arrives curIndex stays -1, and
      // UpdataUI draws nothing.
      const Ref<Base_guild_boss> asked = GetPinelineData().as<Base_guild_boss>();
      OnClickBtnHero(asked ? asked->sort : current());
    });
  }
  // Unlike OnBeforeShow, this keeps the boss that the player is looking at.
  void renew() override { api(this, "GuildBoss.config", {}, &GuildEnemyController::UpdataUI); }
  void UpdataUI() {
    if (!ownGuild() || curIndex < 0) return;
    if (isLocked(curIndex)) {  // the last boss has fallen, and all have risen again
      // With the third boss on display and lives 0, 0 and 30, a reset to 100, 100 and 100 locks it
      // again, as the second one lives. current() then gives the first.
      curIndex = current();
      // While the ranking is open, obj_fight stays hidden and isn't given the new boss. Closing
      // the ranking goes through OnClickBtnHero, which hands it over.
      if (!obj_ranking->object().activeSelf()) showData(obj_fight, bosses()[size_t(curIndex)]);
    }
    for (size_t i = 0; i < btn_hero.size(); ++i) {
      // Buttons beyond the number of bosses are hidden and skipped, as there is no row to read for
      // them.
      show(btn_hero[i], i < bosses().size());
      if (i >= bosses().size()) continue;
      btn_hero[i]->SetData(*bosses()[i], int(i) == curIndex);
      btn_hero[i]->pressed = {this, [this, i] { OnClickBtnHero(int(i)); }};
    }
    const Ref<Base_guild_boss> boss = bosses()[size_t(curIndex)];
    const Ref<Base_enemy> enemy = enemyOf(*boss);
    land->picture = "backdrops/" + boss->backgroundPic;
    // Careers count from 1 and their pictures from 0, so career 3 takes picture 2. The part type
    // is used as it is.
    setPicture(imgHeroCareer, enemy->card_type == 2 ? GameConstData::picture("cardPart_type", enemy->part_type)
                                                    : GameConstData::picture("cardCareer", enemy->career - 1));
    setText(txtName, enemy->name);
    // The model is set just when the enemy changes, since this method also runs when merely life
    // or attempts have changed.
    if (heroModelEnemy->Data() != enemy) heroModelEnemy->Data(enemy);
    serCurBlood->kind = "enemy";
    setPart(serCurBlood, float(lifeOf(curIndex)) / 100, text(lifeOf(curIndex)) + "%");
    setText(txt_fight_number, say("Popups/attempts", attemptsLeft()));
    show(btnSweep, ownGuildBoss() && ownGuildBoss()->countFirst > 0);
    obj_fight->showBoxes();  // another member's attack may have unlocked a box
  }
  // A locked boss leaves the selection as it was. Otherwise curIndex has to be set before
  // UpdataUI, which draws the page from it.
  void OnClickBtnHero(int index) {
    if (isLocked(index)) return tip()->ViewSys(say("Guild/bossBeforeFirst"));
    curIndex = index;
    show(obj_ranking, false);
    showData(obj_fight, bosses()[size_t(index)]);
    UpdataUI();
  }
  // Works as a switch: a second press closes the ranking by selecting the same boss again.
  void OnClickRanking() {
    if (curIndex < 0) return;
    if (obj_ranking->object().activeSelf()) return OnClickBtnHero(curIndex);
    show(obj_fight, false);
    show(obj_ranking, true);
  }
  void OnClickWarRoom() { GuildMain::OpenUI("GuildBoss"); }
  void OnClickGoFight() {
    startBossFight();
    holdUntilAnswered(btnFight);
  }
  void OnClickSweep() {
    api(this, "GuildBoss.raid", {}, [this](const Json& reply) {
      const std::string info =
          say("Result/rank", reply["rank"].text()) + "\n" + say("Guild/damage") + " " + shortNumber(as<double>(reply["countHurt"]));
      if (reply.has("addWards")) tip()->AwardInfo(reply["addWards"].text(), info);
      // The sweep may have felled the boss on display, so the page moves to the boss that is
      // current now.
      OnClickBtnHero(current());
    });
  }

 private:
  // The position in this list is also used as the boss's sort: curIndex may come from asked->sort,
  // and it indexes both this list and the lives. The table has to keep that order.
  static List<Base_guild_boss> bosses() { return Base_guild_boss::table.all(); }
  // The first living boss; else the last one.
  static int current() {
    // Lives 0, 0, 55 and 100 give index 2. If all four were 0, the loop would stop at 3, because
    // it never steps past the last boss.
    int index = 0;
    while (index + 1 < int(bosses().size()) && lifeOf(index) == 0) ++index;
    return index;
  }
  bool mayFight(bool tell) {
    if (curIndex < 0) return false;
    if (lifeOf(curIndex) == 0) return unmet(tell, "Guild/bossFallen");
    // The namespace is needed here: without it the method would call itself.
    return guild::mayFight(tell);
  }
  int curIndex = -1;  // the boss on display; -1: the server hasn't answered yet
};
DESCRIBE("zelq.ui.guildenemy.GuildEnemyController", GuildEnemyController, ViewController, btn_hero, land, heroModelEnemy, imgHeroCareer,
         txtName, txt_fight_number, serCurBlood, obj_ranking, obj_fight, btnRanking, btnSweep, btnFight, OnClickRanking, OnClickWarRoom,
         OnClickGoFight, OnClickSweep);

}  // namespace
}  // namespace guild
