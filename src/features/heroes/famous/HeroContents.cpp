// The trial of the famous heroes: each day another hero waits on a wagon.
#include "battle/results/FightEndBase.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "data/GameConfig.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/stages/Port_copy.h"
#include "features/heroes/pieces.h"
#include "features/heroes/ports/HeroContentsPort.h"
#include "features/stages/trials/attempts.h"
#include "features/stages/trials/hub.h"
#include "net/api.h"
#include "ui/blocks/needs.h"

namespace heroes {
namespace {

using Day = User_copyactivity_famous_show;
constexpr const char* mode = "HeroContents";

Ref<HeroContentsPort> famous() { return port<HeroContentsPort>(); }
Ref<Base_pet> heroOf(const Day& day) { return PetPort::GetBasePetByID(HeroContentsPort::GetBaseCopyCctivityFamous(day.cid)->pid); }
// A hero without a record counts as not fought yet.
int fightsMade(int cid) { return famous()->GetUserCopyActivityFamous(cid) ? famous()->GetUserCopyActivityFamous(cid)->num : 0; }

// Returns factors for the hero's stats. They make up for a lower level and a wagon without equipment.
std::string might(const Base_copyactivity_famous& hero, int level) {
  const auto constant = [](size_t place) { return Port_GameConfig::GetFloatValue("famousMight", place); };
  // Grows with the square of the level. If the constants were 1 and 100, level 20 would give 1 +
  // 400 / 100 = 5, and a hero with attack 2 would get 10 for the attack and 5 for the rest. The
  // second constant divides, so it must not be zero.
  const float factor = constant(0) + float(level * level) / constant(1);
  return text(factor * hero.attack) + "_" + text(factor);
}

void fight(const Base_copyactivity_famous& row, int ft) {
  const auto trial = make<FightStartFamous>();
  trial->ft = ft;
  trial->cid = row.id;
  trial->pid = row.pid;
  trial->name = PetPort::GetBasePetByID(row.pid)->name;
  // Multiplies before it divides, as 3 / 4 alone would be 0 in integers: level 10 gives 30 / 4 =
  // 7. A player at level 1 would get 0, which max raises to 1.
  trial->battleLv = trial->pLv = std::max(1, loadedPlayer()->lv * 3 / 4);
  // Carries the same cid and type as the start call in clickFight2.
  trial->fightEndBase = make<FightEndStage>("CopyActivityCombat.endFight", Json{{"cid", row.id}, {"type", 1}});
  trial->battleData = row.battleData;
  trial->ui_Battle = "InGameUI_CopyArena";
  trial->time = 180;
  // The factors come from the player's full level, although the wagon fights at the reduced one.
  const std::string factors = might(row, loadedPlayer()->lv);
  const Json car = {{"lv", trial->pLv}, {"fightcoefficient", factors}}, lineup = {{"pet_pos", text(row.pid)}},
             hero = {{"pid", row.pid}, {"fightcoefficient", factors}};
  // Describes the opponent as a player's data would be: a wagon with a level and factors, and a
  // line-up of this single hero. It is loaded before Init, and the scene gets the finished trial.
  trial->LoadEnemyJsonData(
      Json{{"tower_building", car}, {"user_formation", lineup}, {"pets", Json::list({hero})}, {"enmeydata", Json::members({})}}.dump());
  trial->Init();
  GameInfo::LoadBattleScene(trial);
}

class HeroCustomsPass : public Component {
 public:
  Ref<Cell> img_hero;
  Ref<Text> txt_status;
  void SetData(const Ref<Day>& day, bool chosen, Callback<const Ref<Day>&> pressed) {
    shown = day;
    HeroHandle = std::move(pressed);
    img_hero->picture = CommonCellData(Any(heroOf(*day))).picture();
    // Table qualities are shifted down by one for the theme: 3 becomes 2, while 0 and 9 are
    // clamped to 0 and 5.
    img_hero->quality = theme::Quality(std::clamp(heroOf(*day)->quality - 1, 0, 5));
    // The selected tile is tested first, so it looks chosen even if its day is past or still to
    // come.
    img_hero->state = chosen                    ? Cell::chosen
                      : day->days > day->nowday ? Cell::locked
                      : day->days < day->nowday ? Cell::missing
                                                : Cell::normal;
    const int ago = day->nowday - day->days;
    // With a CreateDay of 3, the heroes of one and two days ago show whether they were fought.
    // Older ones, today's and coming ones show their names.
    const bool mayTell = ago > 0 && ago < loadedPlayer()->CreateDay();  // the player had joined by then
    setText(txt_status, !mayTell ? heroOf(*day)->name : say(fightsMade(day->cid) > 0 ? "已挑战" : "已过期"));
  }
  void OnClickBtn() {
    // The message doesn't end the click: heroes of other days can still be selected and looked at,
    // but their fight button is hidden.
    if (shown->days != shown->nowday)
      tip()->ViewSys(shown->days > shown->nowday ? say("无法挑战非今日名将录英雄！") : say("本轮该英雄已无法挑战！"));
    HeroHandle(shown);
  }

 private:
  Ref<Day> shown;
  Callback<const Ref<Day>&> HeroHandle;
};
DESCRIBE("zelq.ui.hero.HeroCustomsPass", HeroCustomsPass, void, img_hero, txt_status, OnClickBtn);

class HeroContents : public ViewController {
 public:
  Ref<HeroModel> heroModel;
  Ref<Text> txtName, txtInfo, txt_hero_tip, txt_number;
  Ref<HeroCustomsPass> HeroCustomsPassArray;
  Ref<CellItemList> awards;
  Ref<CostLine> cost;
  Ref<Button> obj_btn_fight, btnBuy;

  void renew() override {
    story::backLeadsToHub(*this);
    // mayBuy is asked only when no attempts are left, so its message doesn't appear while the
    // player can still fight.
    needs(obj_btn_fight, this, [](bool tell) { return (left() > 0 || mayBuy(tell)) && hasCrew(tell); });
    needs(btnBuy, this, &HeroContents::mayBuy);
    api(this, "CopyActivityCombat.init", Json::members({}), [this] { SetData(); });
  }
  void clickFight2() {
    const Ref<Base_copyactivity_famous> row = famous()->BaseCopyCctivityFamous();
    if (!row || tooFast(pressedAt, 1)) return;
    // Attempts are checked before stamina, so a player without attempts is led to the purchase and
    // not to provisions.
    if (left() < 1) return OnClickBtnBuy();
    if (loadedPlayer()->action < countOfEntry(row->cost)) {
      offerProvisions();
      return tip()->ViewSys(say("体力不足"));
    }
    // The row is captured by value, so the battle is built for the hero that was started even if
    // the day changes before the reply.
    api(this, "CopyActivityCombat.start", {{"cid", row->id}, {"type", 1}}, [row](const Json& reply) { fight(*row, as<int>(reply["FT"])); });
  }
  void OnClickBtnBuy() { port<story::CopyActivNumProt>()->tipBuy(mode, {this, &HeroContents::SetData}); }

 private:
  static int attempts() { return port<story::CopyActivNumProt>()->GetBaseByType(mode)->num; }
  static int left() {
    const Ref<Base_copyactivity_famous> row = famous()->BaseCopyCctivityFamous();
    return row ? attempts() - fightsMade(row->id) : 0;
  }
  static bool mayBuy(bool tell) { return port<story::CopyActivNumProt>()->mayBuy(mode) || unmet(tell, say("今天挑战次数已用完")); }

  void SetData() {
    const Ref<Day> today = famous()->GetNowUserCopyActivityFamousShow();
    if (!today) return;
    setText(txt_hero_tip, say("今日名将录英雄  --  {0}", heroOf(*today)->name));
    setText(txt_number, say("剩余次数:   {0}/{1}", left(), attempts()));
    cost->set(famous()->BaseCopyCctivityFamous()->cost);
    show(btnBuy, left() < 1);
    std::vector<Ref<Day>>& all = famous()->UserCopyActivityFamousShow;
    // Sorts the port's own list, not a copy, and the tiles below follow that order.
    std::ranges::sort(all, {}, &Day::days);
    // If the day isn't in the list, today's hero is shown. This also handles 0, as long as no
    // entry has day 0.
    const auto other = std::ranges::find(all, otherDay, &Day::days);
    HeroOnClickHandle(other == all.end() ? today : *other);
  }

  void HeroOnClickHandle(const Ref<Day>& chosen) {
    // Today is stored as 0 and not by its number, so after a change of day the view moves on to
    // the new hero.
    otherDay = chosen->days == chosen->nowday ? 0 : chosen->days;
    heroModel->UpdateUI(heroOf(*chosen), 1);
    setText(txtName, heroOf(*chosen)->name);
    setText(txtInfo, heroOf(*chosen)->info);
    awards->setData(HeroContentsPort::GetBaseCopyCctivityFamous(chosen->cid)->awardshow);
    show(obj_btn_fight, chosen->days == chosen->nowday);
    // Fills all tiles again, because the previously selected one has to lose its frame.
    showCopies(HeroCustomsPassArray, famous()->UserCopyActivityFamousShow, [&](HeroCustomsPass& tile, const Ref<Day>& day, int) {
      tile.SetData(day, day == chosen, {this, &HeroContents::HeroOnClickHandle});
    });
  }

  int otherDay = 0;  // the day whose hero is shown; 0: today
  double pressedAt = -1;
};
DESCRIBE("zelq.ui.hero.HeroContents", HeroContents, ViewController, heroModel, txtName, txtInfo, txt_hero_tip, txt_number,
         HeroCustomsPassArray, awards, cost, obj_btn_fight, btnBuy, clickFight2, OnClickBtnBuy);

}  // namespace
}  // namespace heroes
