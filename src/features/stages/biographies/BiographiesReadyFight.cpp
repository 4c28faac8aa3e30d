/*
 * Shows one biography pass before its fight and starts that fight. setData() stores the pass's
 * number, and UpdateUI() looks the record up by it at each refresh, so the panel follows changes
 * in PortBiography and in the player's data. UpdateUI() also rebuilds sweepVo, which the condition
 * of the fight button reads. The fight itself begins in GoFighting(), once the server has replied.
 */
#include "features/stages/biographies/BiographiesReadyFight.h"

#include "battle/level/BoxDropManager.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "engine/core/answer.h"
#include "features/stages/enemies.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

using namespace story;

DESCRIBE("zelq.ui.biographies.BiographiesReadyFight", BiographiesReadyFight, void, txtCopyName, missionTip, emenyView, imgFirst, itemView,
         objTipFormation, txtFightNum, sweepPanel, btnFight, txtAction, OnClickFight, OnClickFormation);

// Lets other code fight a pass again without this panel. It returns false if no fight is possible,
// and then never calls the callback; otherwise the callback runs after the reply.
static const Answer refightsBiographies{
    refightBiography,
    [](int pass, Callback<> then) {
      const Ref<PortBiography> biographies = port<PortBiography>();
      if (!biographies->CanFightCount(pass)) return false;
      biographies->GoFightApi(pass, {biographies.get(), [then] { then(); }});
      return true;
    },
};

void BiographiesReadyFight::onCreate() {
  port<PortBiography>()->onValueChanged.add(this, &BiographiesReadyFight::updateChageValue);
  port<UserPort>()->onValueChanged.add(this, &BiographiesReadyFight::updateChageValue);
  needs(btnFight, this, [this](bool tell) {
    // The condition may be checked before setData() has found a pass. Without one, level and
    // attempts count as met, and sweepVo isn't touched.
    const int openLv = m_vo ? m_vo->baseData->openLv : 0;
    const bool isLeft = !m_vo || m_vo->fightsLeft() > 0;  // checked here, before OnClickFight() offers provisions
    return (isLeft || unmet(tell, sweepVo->resetNumToday > 0 ? "Stage/noAttempts" : "Stage/usedUp")) &&
           (loadedPlayer()->lv >= openLv || unmet(tell, say("Stage/opensAtLevel", openLv))) && hasCrew(tell);
  });
}

void BiographiesReadyFight::updateChageValue() {
  // Both ports can report changes in quick succession. Each report drops the waiting refresh and
  // starts the delay anew, so a burst leads to one redraw.
  cancel(&BiographiesReadyFight::UpdateUI);
  after(.1, &BiographiesReadyFight::UpdateUI);
}

void BiographiesReadyFight::setData(int pass) {
  cid = pass;
  object().setActive(true);
  UpdateUI();
  // The enemies depend on the pass alone, so they are set here and not at each refresh.
  if (m_vo) emenyView->SetData(enemiesNamed(m_vo->baseData->eid));
}

void BiographiesReadyFight::UpdateUI() {
  m_vo = port<PortBiography>()->GetPassVoBuyCID(cid);
  // If the number is unknown, the panel keeps what it showed before, but the click on the fight
  // button is ignored as m_vo is null.
  if (!m_vo) return;
  const Base_biography& row = *m_vo->baseData;
  sweepVo = make<CopySweepBtnStatusVO>(m_vo);
  sweepPanel->SetData(sweepVo);
  setText(txtCopyName, row.name);
  setText(txtAction, Func::MoneyItem2Icon("action", 30) + text(row.needAction));
  setText(txtFightNum, say("Popups/attempts", sweepVo->fightNum));
  missionTip->setData(StarMissionVO(*m_vo));
  show(objTipFormation, !port<Port_Formation>()->CheckFormation(false));

  // The first victory's prizes are shown until the pass is won. A row without such prizes shows
  // the ordinary ones from the start.
  const bool isFirst = !m_vo->isPass && !row.first_award.empty();
  show(imgFirst, isFirst);
  showPrizes(itemView, isFirst ? row.first_award : row.awardShow);

  // Three stars, or a status of canReset with fewer, bring up the sweep panel. It takes the place
  // of the fight button, so the two are never shown together.
  const bool sweeps = m_vo->starNum() > 2 || sweepVo->status == CopySweepBtnStatusVO::canReset;
  show(sweepPanel, sweeps);
  show(btnFight, !sweeps);
}

void BiographiesReadyFight::OnClickFight() {
  if (!m_vo) return;
  if (loadedPlayer()->action < m_vo->baseData->needAction) offerProvisions();
  port<PortBiography>()->GoFightApi(cid, {this, &BiographiesReadyFight::GoFighting});
}

void BiographiesReadyFight::GoFighting(const Json& reply) {
  weakNext("FightBiography");
  BoxDropManager::FightBiographiesBoxCB(reply);
  GameInfo::LoadBattleScene(make<FightStartSanta>(m_vo, m_vo->baseData));
}

void BiographiesReadyFight::OnClickFormation() { OpenUI("FormationNew", {.parent = container(Layer::Normal), .isAdd = true}); }
