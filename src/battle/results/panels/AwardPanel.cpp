/*
 * Switches between two lists: the awards won, and those an advertisement would bring. NextBtn
 * shows the second, while RefreshReward returns to the first and merges what the reply added into
 * the record. Collecting ends in InvokeOverBtn, which a concrete panel supplies.
 */
#include "battle/results/panels/AwardPanel.h"

#include "battle/results/reporting.h"
#include "battle/results/screen/FightEndCellItemList.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"

DESCRIBE("AwardPanel", AwardPanel, FRContent, itemCtrl, adItemCtrl);

static std::string offered(const std::string& awards) { return join(drops().Aawards(reporting::withoutExperience(split(awards)))); }

void AwardPanel::Init(const Ref<FightEndVo>& record) {
  vo = record;
  show(itemCtrl, false);
  show(adItemCtrl, false);
}

void AwardPanel::ShowAwards() {
  if (vo->awards.empty()) return;
  reveal(&itemCtrl->object());
  itemCtrl->SetData_First(vo->awards, vo->firstKillAwards, vo->extraAwards);
  if (GameInfo::outcome().adInfo) AddAwards(GameInfo::outcome().adInfo->award);
}

void AwardPanel::AddAwards(const std::string& more) {
  vo->awards = join(split(vo->awards + "," + offered(more)));
  itemCtrl->setData(vo->awards);
}

void AwardPanel::NextBtn() {
  if (!GameInfo::outcome().adInfo) return;
  show(itemCtrl, false);
  show(adItemCtrl, true);
  adItemCtrl->setData(offered(GameInfo::outcome().adInfo->award));
  frBase->SetNextBtn();
}

void AwardPanel::RefreshReward(const Json& reply) {
  show(adItemCtrl, false);
  show(itemCtrl, true);
  SetNextTwoBtn();
  const FightAwards more(reply);
  // A key missing from the reply leaves the record's earlier value in place instead of clearing
  // it.
  if (reply.has("awardFirst")) vo->firstKillAwards = more.first;
  if (reply.has("awardEx")) vo->extraAwards = more.extra;
  if (!more.all.empty()) AddAwards(join(more.all));
}

void AwardPanel::OverBtn() {
  DropOverBtn();
  Collect(true);
}

void AwardPanel::Collect(bool addedOnesToo) {
  // With false, the move gets indexFirst instead of the number of cells. The battle is left only
  // once the move has called back.
  itemCtrl->MoveY(addedOnesToo ? int(itemCtrl->listCell().size()) : itemCtrl->indexFirst(), {this, [this] { InvokeOverBtn(); }});
}
