/*
 * Fills and drives the panel from which a side story's fight is started. setData takes the pass
 * and resets the panel, updateUI draws it from the pass's table row and the player's record, and
 * changes in the three ports lead back to updateUI after a short delay. A press of the fight
 * button runs through onClickFight, GoFight and goFightCB, which hands the player's record to the
 * battle. An accepted reply sets isGoFight, which stops further drawing; setData clears it.
 */
#include "features/sidestories/SwordsmanReadyFight.h"

#include "battle/session/launch.h"
#include "data/general.h"
#include "data/heroes/Port_Formation.h"
#include "data/heroes/User_pet.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copyActivity.h"
#include "data/stages/selection.h"
#include "engine/interface/sparks.h"
#include "features/sidestories/Flash.h"
#include "features/stages/enemies.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/blocks/waiting.h"
#include "ui/func/Func.h"

using namespace sidestories;

DESCRIBE("zelq.ui.readyfight.SwordsmanReadyFight", SwordsmanReadyFight, void, txtCopyName, text_Fight_number, text_info, missionTip,
         cellEmy, txtNameEmy, itemView, text_reward_exp, text_reward_gold, tog_FrenzyMode, g_explain, text_explain_info, txtFightNum,
         sweepPanel, txtNoOpen, btnFight, txtAction, onClickFight, onClickBack, ExplainHandle, EffectHandle);

void SwordsmanReadyFight::onCreate() {
  needs(btnFight, this, [this](bool tell) {
    // Before a pass is set, no attempts are counted and the crew alone decides. With a limit of 5
    // in the table, a record at num 5 has none left.
    const bool isLeft = !data || data->dataUser()->num < data->dataBase->num;
    return (isLeft || unmet(tell, "Stage/noAttempts")) && hasCrew(tell);
  });
  port<UserPort>()->onValueChanged.add(this, &SwordsmanReadyFight::redrawSoon);
  port<ItemPort>()->onValueChanged.add(this, &SwordsmanReadyFight::redrawSoon);
  port<Port_copySwordsman>()->onValueChanged.add(this, &SwordsmanReadyFight::redrawSoon);
}

void SwordsmanReadyFight::redrawSoon() {
  // Each change restarts the wait, so a burst of changes ends in one redraw. A hidden panel drops
  // the waiting redraw too.
  cancel(&SwordsmanReadyFight::updateUI);
  if (object().active()) after(.1, &SwordsmanReadyFight::updateUI);
}

void SwordsmanReadyFight::setData(const Ref<PassVo>& pass) {
  constexpr int frenzyRules = 16;
  static const Table<Base_explain> explanations{"base_explain"};
  data = pass;
  // Has to come before updateUI below, which draws nothing while this is true.
  isGoFight = false;
  tog_FrenzyMode->set(false);  // here, not in updateUI: it stays on while the player buys provisions
  show(g_explain, false);
  if (const Ref<Base_explain> rules = explanations.first("eid=?", {frenzyRules})) setText(text_explain_info, rules->content);
  updateUI();
}

void SwordsmanReadyFight::updateUI() {
  if (!data || isGoFight) return;
  const Base_copyactivity_outcast& row = *data->dataBase;
  const Ref<User_copyactivity_outcast> mine = data->dataUser();
  setText(txtCopyName, format("{0}-{1} {2}", row.chapter, row.pass, row.conditionInfo));
  setText(txtAction, Func::MoneyItem2Icon("action", 30) + text(row.needAction));
  setText(text_Fight_number, shortNumber(row.fightAdvice));
  setText(text_info, row.info);
  setText(text_reward_exp, shortNumber(toInt(row.expTeam)));
  setText(text_reward_gold, shortNumber(row.gold));
  // The record's num counts the attempts used: a limit of 5 with 2 used shows 3/5.
  setText(txtFightNum, say("挑战次数：{0}/{1}", row.num - mine->num, row.num));
  missionTip->setData({row.listStarMission(), mine->starMissionStatus});
  story::showPrizes(itemView, row.awardShow);
  sweepPanel->SetData(make<CopySweepBtnStatusVO>(mine));
  // The toggle is only faded, not locked; EffectHandle turns down a press that comes too early.
  tog_FrenzyMode->alpha = mayRage() ? 1 : .5f;

  const Ref<Base_enemy> defender = story::firstEnemy(row.eid);
  show(cellEmy, bool(defender));
  story::showEnemy(cellEmy, defender);
  setText(txtNameEmy, defender ? say("守将： {0}", defender->name) : "");

  const bool isTooYoung = loadedPlayer()->lv < row.openLv;
  setText(txtNoOpen, isTooYoung ? say("{0}级开放", row.openLv) : "");
  show(btnFight, !isTooYoung);
}

// --- frenzy

bool SwordsmanReadyFight::mayRage() const {
  // The larger of the two strengths counts: with 5000 advised, 4800 and 5200 are enough.
  return data->dataUser()->starNum >= 3 && std::max(loadedPlayer()->fight, User_pet::UserFightPower()) >= data->dataBase->fightAdvice;
}

void SwordsmanReadyFight::EffectHandle() {
  if (tog_FrenzyMode->isOn() && !mayRage()) {
    tog_FrenzyMode->set(false);
    tip()->ViewSys(say("须获得3星且战力大于或等于推荐战力"));
  }
  // Reads the toggle again, because the lines above may just have switched it off.
  sparkle(tog_FrenzyMode, tog_FrenzyMode->isOn());
}

// --- the fight

void SwordsmanReadyFight::onClickFight() {
  // The pause is asked about last, so a press that isCanFight refuses doesn't use it up.
  if (!Port_copySwordsman::isCanFight(data->dataBase->id, true, true) || tooFast(currTime, 2)) return;
  flashThen(btnFight, {this, &SwordsmanReadyFight::GoFight});
}

void SwordsmanReadyFight::GoFight() {
  Port_copySwordsman::GoFightApi(data->dataBase->id, {this, &SwordsmanReadyFight::goFightCB});
  holdUntilAnswered(btnFight);
}

void SwordsmanReadyFight::goFightCB(const Json& reply) {
  isGoFight = Port_copySwordsman::takeFightReply(reply);
  if (!isGoFight) return;
  const Ref<User_copyactivity_outcast> mine = data->dataUser();
  // The record outlives the fight, so a frenzy chosen earlier would carry over into this one if it
  // weren't cleared.
  mine->BuffDic.clear();
  if (tog_FrenzyMode->isOn()) mine->BuffDic["kbBuff"] = 3;
  BattleLaunch::LoadBattleScene(mine, as<int>(reply["FT"]));
}
