/*
 * Shows a chapter's stages in two tracks and leads from a stage to its fight. A stage is described
 * by its table row, while the player's progress is a separate record in Port_copyCampaign; a row
 * without a record hasn't been reached. CampaignPassCell joins the two to draw its lock and stars,
 * and hands its row to CampaignPassView, which swaps the tracks for CampaignReadyFight. That panel
 * checks the conditions, asks the server and loads the battle on its reply.
 */
#include "features/stages/campaign/CampaignPassView.h"

#include "battle/session/launch.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "features/stages/campaign/Port_copyCampaign.h"
#include "features/stages/enemies.h"
#include "features/stages/trials/attempts.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/blocks/waiting.h"

using namespace story;
using CampaignRow = Base_copyactivity_campaign;

DESCRIBE("zelq.ui.campaign.CampaignReadyFight", CampaignReadyFight, UIDataController<CampaignRow>, txtCopyName, text_Fight_number, cellEmy,
         txtNameEmy, missionTip, itemView, txtTicket, txtAction, btnFight, GoFight, onClickBack);
DESCRIBE("zelq.ui.campaign.CampaignPassCell", CampaignPassCell, UIDataController<CampaignRow>, txtNum, stars, lockObj, txtLv, onClick);
DESCRIBE("zelq.ui.campaign.CampaignPassView", CampaignPassView, void, tracks, normalCont, hardCont, readyFight);

static Ref<User_copyactivity_campaign> recordOf(const CampaignRow& row) { return port<Port_copyCampaign>()->GetCopyBuyID(row.id); }
// Rows link only forwards through nextPass, so the stage before is found by searching for the one
// that points here. It is null for a stage that nothing leads to.
static Ref<CampaignRow> beforeIt(const CampaignRow& row) { return CampaignRow::table.first("nextPass=?", {row.id}); }
static bool isTooYoungFor(const CampaignRow& row) { return loadedPlayer()->lv < row.openLv; }

// --- the tracks

void CampaignPassView::setData(int chapter) {
  // A newly chosen chapter always starts at its tracks, even if the panel for a stage of the
  // former chapter was open.
  setReadyFightShowHide(false);
  const auto draw = [this](CampaignPassCell& cell, const Ref<CampaignRow>& row, int) {
    cell.onOpen = {this, &CampaignPassView::onClickOpenReadyFight};
    cell.Data(row);
  };
  showCopies(normalCont, Port_copyCampaign::rowsOf(chapter, Port_copyCampaign::normal), draw);
  showCopies(hardCont, Port_copyCampaign::rowsOf(chapter, Port_copyCampaign::hard), draw);
}

void CampaignPassView::setReadyFightShowHide(bool isShown) {
  show(readyFight, isShown);
  show(tracks, !isShown);
}

void CampaignPassView::onClickOpenReadyFight(const Ref<CampaignRow>& stage) {
  setReadyFightShowHide(true);
  // onBack must be set before the player can press "Back", as onClickBack() calls it directly.
  readyFight->onBack = {this, [this] { setReadyFightShowHide(false); }};
  readyFight->Data(stage);
}

void CampaignPassCell::UpdateUI() {
  const Ref<User_copyactivity_campaign> mine = recordOf(*Data());
  // A record alone isn't enough: a stage that has been reached stays locked while the player's
  // level is below openLv.
  const bool isLocked = !mine || isTooYoungFor(*Data());
  setText(txtNum, text(Data()->pass));
  txtNum->alpha = isLocked ? .35f : 1;
  setText(txtLv, isLocked ? whyLocked() : "");
  show(lockObj, isLocked);
  show(stars, !isLocked);
  stars->most = 3;
  stars->have = mine ? mine->starNum : 0;
}

std::string CampaignPassCell::whyLocked() const {
  // The level is named first, so the player learns of the stage before only once the level
  // suffices. onClick() keeps the same order, and its message agrees with the text on the cell.
  if (isTooYoungFor(*Data())) return say("Stage/level", Data()->openLv);
  const Ref<CampaignRow> before = beforeIt(*Data());
  if (!before) return "";
  // Within a track the number of the stage before is enough. If that stage belongs to another
  // track, its number would mislead, so the text speaks of the normal track instead.
  return before->type == Data()->type ? say("Campaign/after", before->pass) : say("Campaign/afterNormal");
}

void CampaignPassCell::onClick() {
  const CampaignRow& row = *Data();
  if (isTooYoungFor(row)) return tip()->ViewSys(say("Stage/opensAtLevel", row.openLv));
  if (recordOf(row)) {
    weakNext("CampaignReadyFight");
    return onOpen(Data());
  }
  const Ref<CampaignRow> before = beforeIt(row);
  if (!before) return;
  // The message needs the chapter's name as well: for a stage 4 it reads as the name followed by
  // 4.
  const std::string name = format("{0} {1}", before->name, before->pass);
  tip()->ViewSys(before->type == Port_copyCampaign::normal ? say("Stage/winFirst", name) : say("Stage/firstHard", name));
}

// --- before the fight

void CampaignReadyFight::UpdateUI() {
  const CampaignRow& row = *Data();
  const Ref<User_copyactivity_campaign> mine = recordOf(row);
  const Ref<Base_enemy> leader = firstEnemy(row.eid);
  setText(txtCopyName, format("{0} {1}-{2}", row.name, row.chapter, row.pass));
  setText(txtTicket, text(row.need));
  setText(txtAction, row.action > 0 ? text(row.action) : "");
  setText(text_Fight_number, say("Stage/advisedPower", shortNumber(row.fightAdvice)));
  // Without a record the goals are shown with no status, as none has been reached.
  missionTip->setData({row.listStarMission(), mine ? mine->starMissionStatus : std::vector<std::string>()});
  itemView->setData(row.awardShow);
  setText(txtNameEmy, leader ? say("Stage/leader", leader->name) : "");
  showEnemy(cellEmy, leader);
  // Too low a level hides the button, while missing tickets or crew leave it visible and give a
  // reason.
  show(btnFight, !isTooYoungFor(row));
  // The condition reads Data() at each check and doesn't capture row, because it outlives this
  // call and the panel may show another stage by then.
  needs(btnFight, this, [this](bool tell) {
    // Tickets that can still be bought count as enough here. Otherwise the button would refuse the
    // click, and isCanFight() could never offer the purchase.
    const bool hasTickets = loadedPlayer()->ticket >= Data()->need || port<CopyActivNumProt>()->mayBuy("Campaign");
    return (hasTickets || unmet(tell, "Stage/noTickets")) && hasCrew(tell);
  });
}

void CampaignReadyFight::GoFight() {
  if (!Port_copyCampaign::isCanFight(Data()->id, true, true)) return;
  Port_copyCampaign::GoFightApi(Data()->id, {this, &CampaignReadyFight::goFightCB});
  // Held until the reply, so that a second click can't start the fight twice.
  holdUntilAnswered(btnFight);
}

void CampaignReadyFight::goFightCB(const Json& reply) {
  // A reply without "ok" counts as success; only another value than 1 stops here.
  if (as<int>(reply["ok"], 1) != 1) return;
  const Ref<User_copyactivity_campaign> mine = recordOf(*Data());
  registerRoleForFight();
  // The record is kept between fights, so the buffs of the last one are removed before the battle
  // receives it.
  mine->BuffDic.clear();
  BattleLaunch::LoadBattleScene(mine, as<int>(reply["FT"]));
}
