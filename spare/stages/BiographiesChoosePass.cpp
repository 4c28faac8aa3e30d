/*
 * Lists the passes of one biography part and leads from a click to the ready panel. SetData fills
 * the header and gives each cell its pass and OnClickPass; a cell forwards clicks on passes that
 * are not locked, and OnClickPass then checks the player's level before it opens
 * LieZhuanReadyFight with the bioid.
 */
#include "spare/stages/BiographiesChoosePass.h"

#include "data/player/UserPort.h"

using namespace story;

DESCRIBE("zelq.ui.biographies.BiographiesPassCell", BiographiesPassCell, void, cell, txtName, goCurFight, goLockTip, listCell, goLine,
         OnClick);
DESCRIBE("zelq.ui.biographies.BiographiesChoosePass", BiographiesChoosePass, void, imgRole, txtPartName, imgSchedule, tbView, OnClickBack);

void BiographiesPassCell::SetData(Callback<const Ref<BiographyPassVo>&> onClick, bool top, bool isLast, const Ref<BiographyPassVo>& pass) {
  constexpr float belowTheLine = 120;
  acOnClick = onClick;
  m_vo = pass;
  // Entries with an even index get no space before them and odd ones 120, which makes the zigzag.
  cell->wish.before = top ? 0 : belowTheLine;
  show(goCurFight, pass->curFight);
  show(goLockTip, pass->isLockCopy);
  setText(txtName, pass->isLockCopy ? "" : text(pass->baseData->pass));
  listCell->setData(pass->baseData->awardShow);
  // Nothing follows the last pass, so it has no line.
  show(goLine, !isLast);
  setPart(goLine, pass->isPass ? 1 : 0);
}

void BiographiesPassCell::OnClick() {
  if (!m_vo->isLockCopy) acOnClick(m_vo);
}

void BiographiesChoosePass::SetData(const BiographyVo& part, Callback<> back) {
  acIntoPass = back;
  setText(txtPartName, part.first().chapterName);
  if (!part.first().partPicUrl.empty()) setPicture(imgRole, "icon/liezhuan/" + part.first().partPicUrl);
  // A schedule of 0.456 fills the bar to 0.456 and is written as 46.
  setPart(imgSchedule, part.schedule, say("Stage/shareDone", std::lrint(part.schedule * 100)));
  redDot(imgRole, "root/exercise/exercise_1/trial_biogC_" + text(part.partIndex));
  const int last = int(part.listPassVo.size()) - 1;
  showList<BiographiesPassCell>(tbView, part.listPassVo, [this, last](BiographiesPassCell& entry, const auto& pass, int index) {
    entry.SetData({this, &BiographiesChoosePass::OnClickPass}, index % 2 == 0, index == last, pass);
  });
}

void BiographiesChoosePass::OnClickPass(const Ref<BiographyPassVo>& pass) {
  if (loadedPlayer()->lv < pass->baseData->openLv) return tip()->ViewSys(say("Stage/opensAtLevel", pass->baseData->openLv));
  OpenUI("LieZhuanReadyFight", {.data = pass->bioid, .isAdd = true});
}
