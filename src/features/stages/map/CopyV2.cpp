/*
 * Runs the story's page: tabs for the tracks, a map for each chapter, a list of chapters and the
 * panel of the chosen stage. Changes of tab, arrow, swipe and list all lead to showChapter, which
 * fills the map and chooses the next stage to fight. copyType is the current track, and `chapters`
 * remembers a chapter for each. Whoever opens the page can pass a Vo_CopySelect that names a
 * track, a chapter and even a stage.
 */
#include "features/stages/map/CopyV2.h"

#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "services/Language.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks/needs.h"
#include "ui/tips/chain.h"
#include "ui/top/MainTopBtn.h"

using namespace story;

DESCRIBE("zelq.ui.copy.CopyV2", CopyV2, ViewController, tabCtrl, childPanel2, currMapObj, readyFv2, childPanel0, chapterView, btnLeft,
         selectChaptercell, txt_chapter, btnRight, OnClickTab, OnClickNextCopy, OnClickPrevCopy, OnClickLiLian, OnClickTeamBoss,
         OnClickLieZhuan, OnClickBtnJump);

static int furthestChapter(int copyType) {
  // Without any record the player is at chapter 1.
  const Ref<User_copy> last = port<Port_copy>()->getLastCopy(copyType, false);
  return last ? last->baseData()->part : 1;
}

void CopyV2::onCreate() {
  ViewController::onCreate();
  single = this;
  needs(btnRight, this, &CopyV2::mayGoOn);
  currMapObj->onClickPass = {this, &CopyV2::onClickPass};
  chapterView->onChosen = selectChaptercell->onChosen = {this, &CopyV2::onClickSelectChapter};
  childPanel0->add<MainBackView>()->clickBackFunc.evt.add(this, [this] { showChapterList(false); });
  const Ref<TouchEvents> fingers = currMapObj->object().add<TouchEvents>();
  fingers->onDrag.add(this, [] {});  // onDragEnd is only raised if onDrag has a listener
  fingers->onDragEnd.add(this, &CopyV2::swiped);
  port<Port_copy>()->onValueChanged.add(this, [this] { currMapObj->UpdateUI_Cell(); });
}

// --- opening and closing

void CopyV2::OnBeforeShow() {
  weakNext("CopyOpen");
  Ref<Vo_CopySelect> input = UIViewPipeline::Get("").as<Vo_CopySelect>();
  // StartData takes the input by reference and clears it if it can't be followed, so that gotoJump
  // is then skipped.
  StartData(input);
  // While the level-up window is shown, the tutorial's step is left to its callback.
  if (isLevelUpShown() && isTeach()) LevelUpChain::lvUpCallBack = {this, [] { teachNext("2"); }};
  else if (!isLevelUpShown()) teachNext("2");
  if (input) gotoJump(input);
  updateRed("root/copy");
}

void CopyV2::StartData(Ref<Vo_CopySelect>& input) {
  constexpr int eliteStages = 461;
  for (int kind = Base_copy::TYPE_MAIN; kind <= Base_copy::TYPE_HARD; ++kind) chapters[kind - 1] = furthestChapter(kind);
  copyType = Base_copy::TYPE_MAIN;
  // A chapter of -1 asks for the first chapter of the main track, and nothing else in the input is
  // used.
  if (input && input->chapterID == -1) {
    input = nullptr;
    chapter() = 1;
  }
  if (input && input->typePass != Base_copy::TYPE_MAIN && !OpenFunc::IsOpen(eliteStages)) {
    input = nullptr;
    tip()->ViewSys(say("Stage/eliteClosed"));
  }
  if (input) {
    // The track is set before the chapter, because highestChapter counts only the chapters of
    // copyType. With 12 chapters, 20 becomes 12 and 0 becomes 1.
    copyType = std::clamp(input->typePass, Base_copy::TYPE_MAIN, Base_copy::TYPE_HARD);
    chapter() = std::clamp(input->chapterID, 1, highestChapter());
  }
  // Tabs count from 0 and tracks from 1.
  tabCtrl->OnSwitchTab(copyType - 1);
  showChapter(chapter());
}

void CopyV2::gotoJump(const Ref<Vo_CopySelect>& input) {
  const Ref<OrderCopyVo> order = input->orderVo;
  if (!order) return;
  // The main track decides for elite orders as well; only the tip differs. An order with chapter
  // -1 skips this test.
  if (order->id_chapter != -1 && !port<Port_copy>()->isOpenChapterID(order->id_chapter, Base_copy::TYPE_MAIN))
    return tip()->ViewSys(order->partType == Base_copy::TYPE_ELITE ? say("Stage/eliteChapterClosed") : say("Stage/chapterAhead"));
  if (!order->cid()) return;
  const Ref<User_copy> stage = port<Port_copy>()->GetCopyBuyID(order->cid());
  // A stage without a record can't be opened, so the player is told why. Otherwise its panel opens
  // only if the input asks for it.
  if (!stage) Port_copy::TipNoOpenCopy(order->cid());
  else if (input->isOpenReady) onClickPass(make<CopySelectChapterVO>(stage));
}

void CopyV2::OnAfterShow() {
  if (!UIViewPipeline::Get("").given()) weakNext("copyChapter");
  TipPort::ViewUnblock();
}

void CopyV2::OnBeforeHide() {
  cancelAll();
  showChapterList(false);
}
void CopyV2::OnClickClose() { CloseUI(""); }

void CopyV2::OnClickBtnJump(const std::string& viewName) {
  weakNext("CopyJump" + viewName);
  OpenUI(viewName);
}

// --- chapters

int CopyV2::highestChapter() const {
  int highest = 1;
  for (const Ref<Base_copy> row : Port_copy::ListCopyChapterData())
    if (row->type == copyType) highest = std::max(highest, row->part);
  return highest;
}

void CopyV2::showChapter(int number) {
  // Stored first, since showChapterList and the arrows read it.
  chapter() = number;
  showChapterList(false);
  setText(txt_chapter, format("{0}/{1}", number, highestChapter()));
  setGrey(btnLeft, number <= 1);
  // The old stage's panel is closed before the map changes. It opens again below only if
  // nextToFight finds a stage in this chapter.
  readyFv2->Close();
  currMapObj->setCopyData(copyType, number);
  if (!currMapObj->listVO.empty()) selectChaptercell->setData(currMapObj->listVO[0], ChapterCellType::chapter, true);
  if (const Ref<CopySelectChapterVO> next = currMapObj->nextToFight()) onClickPass(next);
}

void CopyV2::showChapterList(bool list) {
  show(childPanel0, list);
  show(childPanel2, !list);
  if (list) chapterView->setData(copyType, chapter());
}

void CopyV2::OnClickTab(int index) {
  copyType = index + 1;
  showChapter(chapter());
}

bool CopyV2::mayGoOn(bool tell) const {
  // Having reached chapter 5, the player may go on from 4 but not from 5.
  if (furthestChapter(copyType) > chapter()) return true;
  // The rows are only needed for the reason, so they are looked up only if it is to be told. After
  // the last chapter there are none, and the answer is a plain no without a tip.
  const List<Base_copy> next = tell ? Port_copy::rowsOf(chapter() + 1, copyType) : List<Base_copy>();
  // The level is named first if it is too low; otherwise the reason is the chapter before.
  return !next.empty() && unmet(tell, loadedPlayer()->lv < next[0]->openLv ? say("Stage/chapterOpensAt", next[0]->openLv)
                                                                           : whyNotReached(*next[0], say("Stage/chapterBefore")));
}

void CopyV2::OnClickNextCopy() {
  // Asks again because a swipe comes here without passing through btnRight.
  if (mayGoOn(true)) showChapter(chapter() + 1);
}

void CopyV2::OnClickPrevCopy() {
  if (chapter() > 1) showChapter(chapter() - 1);
}

void CopyV2::swiped(const Touch& touch) {
  constexpr float pointChageNum = 30;
  // A swipe must cover more than 30 units. From 200 to 160 goes to the next chapter, from 160 to
  // 200 to the previous one, and 20 units do nothing.
  if (touch.start.x - touch.at.x > pointChageNum) OnClickNextCopy();
  else if (touch.at.x - touch.start.x > pointChageNum) OnClickPrevCopy();
}

void CopyV2::onClickSelectChapter(const Ref<CopySelectChapterVO>& first, bool showList) {
  // The same call opens the list and closes it again.
  if (showList) showChapterList(!childPanel0->activeSelf());
  else showChapter(first->chapter);
}

void CopyV2::onClickPass(const Ref<CopySelectChapterVO>& stage) {
  // The map marks the stage by its id, so this also works for the new object that gotoJump makes.
  currMapObj->updateSelect(*stage);
  readyFv2->setData(stage);
}
