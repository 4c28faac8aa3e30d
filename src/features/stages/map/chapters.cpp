/*
 * Shows chapters, each given by its first stage, as strips or as cards in a list, and reports
 * which one the player picks. A cell's setData() stores its input and then calls the UpdateUI() of
 * its class; a tap runs onClick(), which explains a closed chapter or calls onChosen.
 * CopyChapterView copies its own onChosen into the cards, so that must be set before its
 * setData().
 */
#include "features/stages/map/chapters.h"

#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "features/stages/enemies.h"
#include "features/stages/map/CopyBox.h"
#include "features/stages/map/badges.h"
#include "services/Language.h"

using namespace story;

DESCRIBE("zelq.ui.copy.ISelectChapterCell", ISelectChapterCell, void, rnode, onClick);
DESCRIBE("zelq.ui.copy.SelectChapterCell", SelectChapterCell, ISelectChapterCell, objRect, loadBG, txt_number, textName, normalX, selectX,
         TweenEndUpdate);
DESCRIBE("zelq.ui.copy.Cell_ChapterSelect", Cell_ChapterSelect, ISelectChapterCell, img_load, cellEmy, txtName, txt_star, txtPassName,
         obj_lock, obj_new, obj_pass, obj_select, boxTip);
DESCRIBE("zelq.ui.copy.CopyChapterView", CopyChapterView, void, tabView);

void ISelectChapterCell::setData(const Ref<CopySelectChapterVO>& first, ChapterCellType type, bool typeButton) {
  data = first;
  typeCurr = type;
  _typeButton = typeButton;
  UpdateUI();
}

std::string ISelectChapterCell::picture() const {
  // Chapter 3 gives 03 at the end, chapter 12 gives 12.
  return "icon/copyselect/" + std::string(data->chapter > 9 ? "" : "0") + text(data->chapter);
}
std::string ISelectChapterCell::redPath() const { return redOfKind(data->dataBase_Copy->type); }
bool ISelectChapterCell::isOpen() const { return data->hasUser && loadedPlayer()->lv >= data->dataBase_Copy->openLv; }

// An elite or hard chapter can also need a stage of an easier kind.
std::string story::whyNotReached(const Base_copy& first, const std::string& chapterBefore) {
  // The first needed stage not yet passed decides the text: one of the same kind means the chapter
  // before, one of another kind gets its own tip.
  for (const int needed : listOf<int>(first.needs)) {
    const Ref<User_copy> record = port<Port_copy>()->GetCopyBuyID(needed);
    if (record && record->isPass) continue;
    return Base_copy::table.find(needed)->type == first.type ? chapterBefore : Port_copy::GetOpenTipV3(needed);
  }
  return chapterBefore;
}

void ISelectChapterCell::onClick() {
  if (typeCurr == ChapterCellType::pass) return;
  // Comes before the checks for a closed chapter, since the button only asks for the list.
  if (_typeButton) return onChosen(data, true);
  if (!data->hasUser) return tip()->ViewSys(whyNotReached(*data->dataBase_Copy, say("Stage/chapterBefore")));
  if (!isOpen()) return tip()->ViewSys(say("Stage/chapterOpensAt", data->dataBase_Copy->openLv));
  if (!data->isSelectChapter) weakNext("CopyChapter" + text(data->chapter));
  onChosen(data, false);
}

void SelectChapterCell::UpdateUI() {
  // Puts the strip back at its normal place first, so one that is no longer chosen doesn't stay
  // aside.
  TweenEndUpdate(float(normalX));
  // With 0 and 16 the gap is over 5 and the strip slides. The tween finds TweenEndUpdate by its
  // name in text, so renaming the method means changing it here too.
  if (data->isSelectChapter && std::abs(selectX - normalX) > 5)
    Func::TweenValueTo(&object(), float(normalX), float(selectX), .3f, 0, "TweenEndUpdate", "", EaseType::linear);
  setText(textName, data->dataBase_Copy->chapterName);
  setText(txt_number, say("Stage/chapter", data->chapter));
  setPicture(loadBG, picture());
  setGrey(loadBG, !isOpen());
  rnode->SetNodeName(_typeButton ? redPath() : format("{0}/copy_{1}/prize", redPath(), data->chapter));
}

void Cell_ChapterSelect::UpdateUI() {
  const Base_copy& row = *data->dataBase_Copy;
  const Ref<User_copy> furthest = port<Port_copy>()->getLastCopyBuyChapter(row.part, row.type, false);
  setText(txtName, row.chapterName);
  setPicture(img_load, picture());
  setGrey(img_load, !isOpen());
  showEnemy(cellEmy, firstEnemy(row.partHead));
  cellEmy->onPointerClick = {this, &Cell_ChapterSelect::onClick};
  show(obj_lock, !isOpen());
  // isOpen() is tested first, so furthest isn't read for a closed chapter.
  show(obj_new, isOpen() && !furthest->isPass);
  show(obj_pass, furthest && furthest->isPass);
  show(obj_select, data->isSelectChapter);
  const std::string afterChapter = say("Stage/afterChapter", row.part - 1);
  // A closed chapter with a record lacks only the level; without one, an earlier stage is missing.
  setText(txtPassName, isOpen() ? "" : furthest ? say("Open/atLevel", row.openLv) : whyNotReached(row, afterChapter));
  // Three stars for each stage, so 10 stages give 30.
  const int most = 3 * int(Port_copy::rowsOf(row.part, row.type).size());
  setText(txt_star, format("{0}/{1}", port<Port_copy>()->GetAllStar(row.part, row.type), most));
  rnode->SetNodeName(_typeButton ? redPath() : format("{0}/copy_{1}", redPath(), row.part));
  boxTip->chapter = row.part;
  boxTip->updataUI(row.type);
}

void CopyChapterView::setData(int copyType, int chapter) {
  std::vector<Ref<CopySelectChapterVO>> listData;
  // Stays 0 if no row matches the chapter, and the list then opens at its first card.
  int marked = 0;
  for (const Ref<Base_copy> row : Base_copy::table.where("part!=0 and pass=1 and type=?", {copyType})) {
    if (row->part == chapter) marked = int(listData.size());
    listData.emplace_back(make<CopySelectChapterVO>(row))->isSelectChapter = row->part == chapter;
  }
  showList<Cell_ChapterSelect>(tabView, listData, [choose = onChosen](Cell_ChapterSelect& cell, const auto& first, int) {
    cell.onChosen = choose;
    cell.setData(first, ChapterCellType::chapter, false);
  });
  tabView->showItem(marked);
}
