/*
 * Shows one stage of a story as passes with star boxes, and swaps the passes for the fight panel
 * when one is chosen. Both setData methods lead to a chapter and a stage, and updateUI brings the
 * tab, boxes, red marks and passes into line with them. A pressed cell checks that its pass is
 * open and reports it through onClickFigthCB, which showPasses binds to openReadyFight. The fight
 * panel's onBack leads back to the passes, which are then drawn afresh.
 */
#include "features/sidestories/SwordsmanSelectPass.h"

#include "data/heroes/HeroTables.h"
#include "data/player/UserPort.h"
#include "engine/motion/tween.h"
#include "services/Language.h"

using namespace sidestories;

DESCRIBE("zelq.ui.swordman.SwordsmanPassCell", SwordsmanPassCell, UIDataController<PassVo>, icon, lockObj, txtNum, stars, txtLv, OnClick);
DESCRIBE("zelq.ui.common.SlideBox", SlideBox, StarBoxBar);
DESCRIBE("zelq.ui.swordman.SwordsmanSelectPass", SwordsmanSelectPass, DrawSelect, imgHead, txtName, txtNum, tab, redNodes, contPass,
         txtInfo, cells, box, readyFight, onClickStage);

// --- a pass

void SwordsmanPassCell::UpdateUI() {
  const Base_copyactivity_outcast& row = *Data()->dataBase;
  const Ref<User_copyactivity_outcast> mine = Data()->dataUser();
  // A pass without a record hasn't been reached yet. Either reason locks the cell, but only a low
  // level writes the needed level in txtLv.
  const bool isTooYoung = loadedPlayer()->lv < row.openLv, isLocked = !mine || isTooYoung;
  setPicture(icon, "icon/outcast/" + row.scene);
  setGrey(icon, isLocked);
  setText(txtNum, format("{0}  {1}", row.pass, row.name));
  setText(txtLv, isTooYoung ? say("等级{0}开放", row.openLv) : "");
  show(lockObj, isLocked);
  show(stars, !isTooYoung);
  stars->most = 3;
  stars->have = mine ? mine->starNum : 0;
  // With a high enough level but no record, the stars stay shown and are merely transparent.
  stars->alpha = mine ? 1 : 0;
}

void SwordsmanPassCell::OnClick() {
  // The order matters: a cell left over has no pass, and the checks below read from it.
  if (!Data()) return tip()->ViewSys(say("该关卡暂未开放"));
  if (!Data()->dataUser()) return tip()->ViewSys(say("请先完成上一关再试"));
  if (const int needed = Data()->dataBase->openLv; loadedPlayer()->lv < needed) return tip()->ViewSys(say("该关卡{0}级开放", needed));
  onClickFigthCB(Data());
  weakNext("SwordsmanReadyFight");
}

// --- the star boxes

void SlideBox::setData(int ofChapter, int ofStage) {
  chapter = ofChapter;
  stage = ofStage;
  const Ref<Port_copySwordsman> stories = port<Port_copySwordsman>();
  std::vector<Ref<StarBox>> all;
  for (const Ref<Base_copyactivity_outcast_box> row : Port_copySwordsman::boxesOf(chapter, stage)) {
    const auto box = make<StarBox>();
    box->star = row->star;
    box->prizes = row->prize;
    // The size before push_back is this box's place counted from 0, so the first row asks for box
    // 0.
    box->taken = stories->isBoxOpened(chapter, stage, int(all.size()));
    all.push_back(box);
  }
  // Each pass gives up to three stars, so a stage of 5 passes has 15 to collect.
  draw(stories->GetAllStar(chapter, stage), 3 * int(Port_copySwordsman::ListBase(chapter, stage).size()), std::move(all));
}

// Asks for the prize of a box. The server counts boxes from 1, hence index + 1. A reply without ok
// 1 changes nothing; otherwise the same stage is set again to draw the box's new state.
void SlideBox::toJava(int index) {
  const auto opened = [this](const Json& reply) {
    if (reply["ok"] != 1) return;
    tip()->ViewAwardList(reply["award"].text());
    setData(chapter, stage);
  };
  api(this, "CopyActivityCombat.getBoxAward", {{"index", index + 1}, {"chapter", chapter}, {"stage", stage}}, opened);
}

// --- the stage

void SwordsmanSelectPass::onStart() {
  setCB({this, [this] { turnBy(-1); }}, {this, [this] { turnBy(1); }});
  readyFight->onBack = {this, [this] { setReadyFightShowHide(false); }};
}

void SwordsmanSelectPass::setData(int story) {
  // Without a last pass the story opens at stage 1. If the table has no pass for that stage, the
  // page stays as it was.
  const Ref<User_copyactivity_outcast> last = port<Port_copySwordsman>()->getLastCopy(story, false);
  if (const auto first = Port_copySwordsman::BaseFirst(story, last ? last->baseData()->stage : 1)) setData(make<PassVo>(first));
}

void SwordsmanSelectPass::setData(const Ref<PassVo>& pass) {
  // The pass only settles which chapter and stage are shown; its fight panel isn't opened.
  const Base_copyactivity_outcast& row = *pass->dataBase;
  chapter = row.chapter;
  stage = row.stage;
  imgHead->who = CommonCellData(Any(HeroTables::GetBasePetByID(row.pid))).picture();
  imgHead->alpha = 0;
  tween(imgHead, "alpha", 1, .4);
  setText(txtName, row.chapterName);
  setText(txtNum, format("{0}/{1}", port<Port_copySwordsman>()->passedIn(chapter), Port_copySwordsman::ListBase(chapter).size()));
  updateUI();
}

void SwordsmanSelectPass::onClickStage(int to) {
  stage = to;
  weakNext("ClickStage" + text(stage));
  updateUI();
}

void SwordsmanSelectPass::turnBy(int step) {
  constexpr int stages = 5;
  // Turning is off while the fight panel covers the passes, and it doesn't wrap: from stage 5 a
  // step of 1 gives 6 and is ignored.
  if (contPass->activeSelf() && stage + step >= 1 && stage + step <= stages) onClickStage(stage + step);
}

void SwordsmanSelectPass::updateUI() {
  tab->OnSwitchTab(stage - 1);
  setReadyFightShowHide(false);
  box->setData(chapter, stage);
  // The names contain the chapter, so they are set again with it. The first node, i = 0, belongs
  // to stage 1.
  for (size_t i = 0; i < redNodes.size(); ++i)
    redNodes[i]->SetNodeName(format("root/strengthen/outcast/chapter_{0}/stage_{1}/getPrize", chapter, i + 1));
}

void SwordsmanSelectPass::showPasses() {
  const List<Base_copyactivity_outcast> rows = Port_copySwordsman::ListBase(chapter, stage);
  setText(txtInfo, rows.empty() ? "" : rows[0]->infostage);
  for (size_t i = 0; i < cells.size(); ++i) {
    cells[i]->onClickFigthCB = {this, &SwordsmanSelectPass::openReadyFight};
    // Cells beyond the last row get null, which OnClick answers with a message. With 4 rows and 5
    // cells, the fifth is such a cell.
    showData(cells[i], i < rows.size() ? make<PassVo>(rows[i]) : nullptr);
  }
}

// Shows the panel before a fight, or the passes. These are drawn again, as a sweep may have raised the player's level.
void SwordsmanSelectPass::setReadyFightShowHide(bool isShown) {
  show(readyFight, isShown);
  show(contPass, !isShown);
  if (!isShown) showPasses();
}

void SwordsmanSelectPass::openReadyFight(const Ref<PassVo>& pass) {
  setReadyFightShowHide(true);
  readyFight->setData(pass);
}
