// The panels of the side modes: robberies, hunts, towers, daily stages, bosses and the endless fight.
#include <cmath>

#include "battle/hud/widgets.h"
#include "battle/objects/FightDataVo.h"
#include "battle/results/FightResult.h"
#include "battle/results/panels/AwardPanel.h"
#include "battle/results/questions.h"
#include "battle/results/screen/FEExp.h"
#include "battle/results/screen/widgets.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "battle/session/fighters.h"
#include "engine/interface/over.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "framework/GameSetting.h"
#include "services/Language.h"
#include "ui/screens.h"

namespace {
// Stars and a line of awards.
class LootPanel : public ResultPanel<FightEndCommonVo> {
 public:
  Ref<FEStar> starCtrl;
  Ref<CellItemList> itemCtrl;

 protected:
  // A subclass overrides this to withhold the stars; the awards are shown in either case.
  virtual bool isWorthStars() const { return true; }

  // Heirs with a view of their own call this first and then add their parts.
  void View() override {
    if (isWorthStars()) ShowStars(starCtrl, 3);
    itemCtrl->setData(record->awards);
    reveal(&itemCtrl->object());
  }
};

class FEVictoryEscort : public LootPanel {
 public:
  Ref<FEShowPlayer> winner;
  Ref<FRContent_ExpCell> hero;  // copied for each hero of the crew except the leader

 private:
  void View() override {
    LootPanel::View();
    winner->ShowMainPlayer();
    // The heroes are gathered first, because showCopies makes its copies from a finished list.
    // Fighters without a userPet are left out, as the cell is filled from it.
    std::vector<Ref<User_pet>> heroes;
    for (const Ref<FightDataVo>& fighter : HeroesOf(GameInfo::mine().crew))
      if (fighter->userPet && !fighter->mainRole) heroes.push_back(fighter->userPet);
    showCopies(hero, heroes, [](FRContent_ExpCell& cell, const Ref<User_pet>& each, int) {
      cell.setData(each);
      for (const Ref<Box>& learnt : {Ref<Box>(cell.imgExp), Ref<Box>(cell.txtExp)}) show(learnt, false);  // escorts bring no experience
    });
  }
};
class FEVictoryEquipTower : public LootPanel {};

// Serves two kinds of fight. The cast of the current fight to FightStartHomeland tells them apart:
// it gives null unless the fight is a raid.
class FEVictoryGold : public LootPanel {
 public:
  Ref<Text> goTipTxt;    // the outcome of a raid on a manor
  Ref<Text> txtNothing;  // shown if there are no awards

 private:
  // A fight for chests always counts as won, so stars need awards. Raids on manors show stars without any.
  bool isWorthStars() const override { return !record->awards.empty() || GameInfo::kind().as<FightStartHomeland>(); }

  void View() override {
    LootPanel::View();
    // Set in both cases, so that the text is emptied when there are awards.
    setText(txtNothing, record->awards.empty() ? say("Result/nothing") : "");
    const Ref<FightStartHomeland> raid = GameInfo::kind().as<FightStartHomeland>();
    // raidNews is asked only for a raid, since it needs the raid's type and the other player's id;
    // other fights clear the line.
    setName(goTipTxt, raid ? raidNews(raid->battleType, raid->otherUid) : "");
  }
};

class FEVictoryHunt : public LootPanel {
 public:
  Ref<FEExp> expCtrl;

 private:
  void View() override {
    LootPanel::View();
    expCtrl->SetData(HeroesOf(GameInfo::mine().crew), record->expRole, record->expRole, true);
    expCtrl->HideAllExp(false);
    expCtrl->SetAllShadow(true, false);
  }
};
class FEVictoryMaze : public FEVictoryHunt {};

class FEVictoryTower : public ResultPanel<FightEndTowerVo> {
 public:
  Ref<SceneObject> animeInfo, partObj;
  Ref<CellItemList> itemCtrl;
  Ref<Text> coinText, foodText, infoTip;
  Ref<FEInfoItem> plate;
  // Seconds until the next floor starts by itself. Time during which the result is covered doesn't
  // count.
  int countDown = 5;

  // Ends a running countdown; otherwise it could start the next fight after the panel has been
  // closed.
  void Close() override { stopRoutines(); }

 private:
  void View() override {
    reveal(animeInfo);
    show(partObj, record->isBoss);
    itemCtrl->setData(record->awards);
    // Gold and food are written only if there are some; at 0 their texts stay as they were.
    if (record->gold > 0) setText(coinText, "x" + shortNumber(record->gold));
    if (record->food > 0) setText(foodText, "x" + shortNumber(record->food));
    // Icons and values are parallel lists: the icon at index 2 goes with the value at index 2, so
    // values needs an entry for each icon.
    showCopies(plate, record->icons,
               [this](FEInfoItem& item, const std::string& icon, int index) { item.SetData(icon, "", record->values.at(size_t(index))); });
    if (climbsOn()) run(CountDown());
  }

  // Returns whether the next floor starts without a tap. As heroes can fall there, it does so only on auto battle, and only if
  // the player has already gone on from one result to the next floor.
  bool climbsOn() const {
    // Null for a fight of another kind, which is why it is tested before followsLast is read.
    const Ref<FightStartTower> floor = GameInfo::kind().as<FightStartTower>();
    return floor && floor->followsLast && GameSetting::IsAutoAI() && !record->allDead && towerHasNextLayer();
  }

  // Looks up the topmost box at the middle of infoTip. If that box doesn't belong to the result
  // screen, something lies over it. No box at all counts as uncovered.
  bool isCovered() const {
    const Ref<Box> top = seenUnder(seenAt(*infoTip).middle());
    return top && !top->object().below(frBase->object());
  }
  // Counts down to the next floor. It stops while something covers the result, and ends at a touch: then the player can press the button.
  Routine CountDown() {
    // Actions before this moment, such as the last taps of the fight, don't end the countdown. A
    // finger that is on the screen now does.
    const double begun = loop.realTime;
    const auto isHere = [begun] { return screen.touching() || screen.lastAct > begun; };
    // The time is reduced after each awaited frame, by that frame's length or by 0 while covered.
    // Rounding up shows 4.2 seconds left as 5 and 0.3 as 1, so 0 is never displayed.
    for (float left = float(countDown); left > 0 && !isHere(); left -= isCovered() ? 0 : loop.delta) {
      setText(infoTip, say("Tower/nextFloorIn", int(std::ceil(left))));
      co_await frame();
    }
    infoTip->alpha = 0;  // it keeps its place, so that nothing moves below the thumb
    // The loop ends either at zero or at a touch. Asking again tells the two apart, and lets a
    // touch in the last frame still prevent the start.
    if (!isHere()) towerNextFight();
  }
};

class FEVictoryDailyCopy : public ResultPanel<FightEndDailyCopyVo> {
 public:
  Ref<FEStar> starCtrl;
  Ref<SceneObject> animePass, animeAward;
  Ref<FEMission> missionCtrl;
  Ref<CellItemList> itemCtrl;
  Ref<Text> txtCurFightmode, txtFightmode;
  float waitPass = 2, waitAward = 1;
  bool delayBtn = false, fullStar = false;

  // With delayBtn the button is kept back from here until the end of Reveal, which calls ResetBtn.
  void Init(const Ref<FightEndVo>& early) override {
    vo = early;
    if (delayBtn) frBase->hideBtn = true;
  }

 private:
  void View() override { run(Reveal()); }

  // Shows the missions first and the awards after them. With the default waits this takes 1 + 2 +
  // 1 = 4 seconds, or 2 if there are no missions.
  Routine Reveal() {
    co_await seconds(1);
    // fullStar overrides the rating in the record.
    ShowStars(starCtrl, fullStar ? 3 : record->star);
    missionCtrl->SetData(GameInfo::descriptor().listStarMission, record->starStr);
    itemCtrl->setData(record->award);
    ShowMode();
    if (!record->starStr.empty()) {  // without missions there is nothing to show
      reveal(animePass);
      co_await seconds(waitPass);
      show(animePass, false);
    }
    reveal(animeAward);
    co_await seconds(waitAward);
    // Without delayBtn the button wasn't held back in Init, so there is nothing to release; the
    // tutorial's step isn't shown here either.
    if (!delayBtn) co_return;
    showTeachInFight();
    frBase->ResetBtn();
  }

  // Mode 0 gets a line only if there are no awards. Modes 1 and 2 get two lines, and other modes
  // leave both texts untouched.
  void ShowMode() {
    if (record->fightMode == 0 && record->award.empty()) setText(txtFightmode, say("Result/nothing"));
    if (record->fightMode != 1 && record->fightMode != 2) return;
    // awardPercen is a fraction: 0.25 is shown as 25 percent.
    const std::string earned = decimals(record->awardPercen * 100, 2) + "%";
    setText(txtCurFightmode, record->fightMode == 1 ? say("Result/lifeTaken", earned) : say("Result/yourPrize", earned));
    setText(txtFightmode, record->fightMode == 1 ? say("Result/fightToEnd") : say("Result/beatAll"));
  }
};

void leaveToGuild() { FightResult::LeaveTo("GuildNotice", 1); }

class FEVictoryBossWorld : public AwardPanel {
 public:
  Ref<Text> rankText, damageText;

  void Reset(const Ref<FightEndVo>& record) override {
    // Stored before the cast, so the panel holds the record even if it is of another kind and
    // nothing more is shown.
    vo = record;
    const Ref<FightEndBossWorldVo> boss = cast<FightEndBossWorldVo>(record);
    if (!boss) return;
    // A rank of 0 or less means that there is none to show; the text is then cleared.
    setText(rankText, boss->rank > 0 ? say("Ranking/rank", boss->rank) : "");
    setText(damageText, say("Result/damage", shortNumber(boss->damage)));
    ShowAwards();
  }
  void InvokeOverBtn() override { leaveToGuild(); }
};

class FEVictoryEndless : public ResultPanel<FightEndEndlessVo> {
 public:
  Ref<Text> textMaxWave, textWave, textTime;

  void RefreshReward(const Json&) override { SetNextTwoBtn(); }
  void NextBtn() override { frBase->SetNextBtn(); }
  void OverBtn() override { DropOverBtn(); }
  // Both ways of taking the awards end alike, on the guild's screen.
  void GetDownAD() override { leaveToGuild(); }
  void GetDownNoAD() override { leaveToGuild(); }

 private:
  void View() override {
    setText(textMaxWave, say("Result/bestWave", record->maxWave));
    setText(textWave, say("Result/wave", record->wave));
    setText(textTime, say("Result/heldFor", clockText(float(record->time))));
  }
};
}  // namespace

DESCRIBE("LootPanel", LootPanel, FRContent, starCtrl, itemCtrl);
// starCtrl and itemCtrl aren't repeated in the entries of the heirs: they are listed for
// LootPanel, which is named as the base.
DESCRIBE("M.Battle.UI.FEVictoryEscort", FEVictoryEscort, LootPanel, winner, hero);
DESCRIBE("M.Battle.UI.FEVictoryEquipTower", FEVictoryEquipTower, LootPanel);
DESCRIBE("M.Battle.UI.FEVictoryGold", FEVictoryGold, LootPanel, goTipTxt, txtNothing);
DESCRIBE("M.Battle.UI.FEVictoryHunt", FEVictoryHunt, LootPanel, expCtrl);
DESCRIBE("M.Battle.UI.FEVictoryMaze", FEVictoryMaze, FEVictoryHunt);
DESCRIBE("M.Battle.UI.FEVictoryTower", FEVictoryTower, FRContent, animeInfo, partObj, itemCtrl, coinText, foodText, infoTip, plate,
         countDown);
DESCRIBE("M.Battle.UI.FEVictoryDailyCopy", FEVictoryDailyCopy, FRContent, starCtrl, animePass, animeAward, missionCtrl, itemCtrl,
         txtCurFightmode, txtFightmode, waitPass, waitAward, delayBtn, fullStar);
DESCRIBE("M.Battle.UI.FEVictoryBossWorld", FEVictoryBossWorld, AwardPanel, rankText, damageText);
DESCRIBE("M.Battle.UI.FEVictoryEndless", FEVictoryEndless, FRContent, textMaxWave, textWave, textTime);
