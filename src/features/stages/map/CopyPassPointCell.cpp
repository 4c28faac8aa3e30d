/*
 * Draws one stage of the map and handles taps on it and on its prize. A tap on the stage goes to
 * onChosen, and the map's owner decides what opens. A claimed prize is reported through the
 * stage's acUpdateUI, so that the map is drawn anew from the records.
 */
#include "features/stages/map/CopyPassPointCell.h"

#include "data/fights/Base_enemy.h"
#include "data/stages/PortBiography.h"
#include "data/stages/Port_copy.h"
#include "features/stages/enemies.h"
#include "services/Language.h"

using namespace story;

DESCRIBE("zelq.ui.copy.CopyPassPointCell", CopyPassPointCell, UIDataController<CopySelectChapterVO>, goSelectTip, imgbg, imgIcon, goLock,
         goSelect, txtPass, stars, goFS, cellAward, OnClick_Pass);

void CopyPassPointCell::UpdateUI() {
  const CopySelectChapterVO& stage = *Data();
  // If the boss has no enemy row, the stage is drawn like an ordinary one, with a number such as
  // 3-5.
  const Ref<Base_enemy> boss = stage.iconData->type == "b" ? enemyOfIcon(*stage.iconData) : nullptr;
  setPicture(imgIcon, boss ? "foes/" + boss->urlSwf : "");
  setText(txtPass, boss ? say("Stage/boss") : format("{0}-{1}", stage.chapter, stage.pass));
  show(imgbg, !boss);
  stars->most = 3;
  stars->have = stage.starNum;

  const bool locking = stage.isLocked();
  show(goLock, locking);
  show(stars, !locking);
  for (const Ref<Box>& face : {Ref<Box>(imgbg), Ref<Box>(imgIcon), Ref<Box>(txtPass)}) setGrey(face, locking);
  // Marks the furthest stage only until it is passed.
  show(goSelect, stage.isLastReached() && !stage.isPass);
  show(goSelectTip, stage.isSelectTip);
  SetFullStarAward();
}

void CopyPassPointCell::OnClick_Pass() {
  const Ref<CopySelectChapterVO> stage = Data();
  // Comes before the test for the chosen stage, so that the tutorial also moves on if the stage
  // was already chosen.
  if (stage->hasUser) teachNext("3");
  if (stage->isSelectTip) return;
  if (!stage->hasUser)
    return stage->type == stage->story ? Port_copy::TipNoOpenCopy(stage->baseID) : tip()->ViewSys(say("请先完成上一关再试"));
  weakNext(format("ClickCopyPass{0}_{1}", stage->chapter, stage->pass));
  onChosen(stage);
}

// --- the prize for three stars

void CopyPassPointCell::SetFullStarAward() {
  const Json prize = columnDocument(Data()->awardFullStar);
  show(goFS, !prize.isNull());
  if (prize.isNull()) return;
  hang(goFS, hangAt(1, prize["pos"] == "top" ? 0 : .6f, 22, -8));
  const auto award = make<CommonCellData>(prize["award"].text());
  award->hideNum = true;
  cellAward->Data(award);
  cellAward->onPointerClick = {this, &CopyPassPointCell::OnClickAward};
  cellAward->setGrey(Data()->isLocked() || Data()->isGetOverStart);
  cellAward->object().get<Cell>()->state = Data()->isGetOverStart ? Cell::taken : Cell::normal;
  dotOn(*goFS)->news = awardWaits();
}

void CopyPassPointCell::OnClickAward() {
  // Three stars and no claim yet: claims it. Too few stars in a reached stage: says what is
  // needed. A locked stage or a taken prize: only shows what the prize is.
  if (awardWaits()) OnClick_FullStarAward();
  else if (Data()->hasUser && Data()->starNum < 3) tip()->ViewSys(say("Stage/prizeNeedsStars"));
  else cellAward->OpenTip();
}

void CopyPassPointCell::OnClick_FullStarAward() {
  if (Data()->starNum < 3) return;
  // Holds the stage itself, because the cell may show another one by the time the reply arrives.
  const auto claimed = [stage = Data()](const Json& reply) {
    if (reply.has("addWards")) tip()->ViewAwardList_BOX(reply["addWards"].text());
    stage->acUpdateUI();
    teachNext("-1");
  };
  // Biographies claim through their own request, but both replies end in the same callback.
  if (Data()->type == CopySelectChapterVO::biography) PortBiography::ToApiGetAward(Data()->baseID, {this, claimed});
  else api(this, "Copy.getStarAward", {{"cid", Data()->baseID}}, claimed);
}
