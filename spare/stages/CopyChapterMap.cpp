/*
 * Pairs a chapter's stage rows with the drawn points by index, hides spare points, and lets a
 * stage redraw the whole map through acUpdateUI.
 */
#include "spare/stages/CopyChapterMap.h"

#include "data/stages/Port_copy.h"

using namespace story;

DESCRIBE("zelq.ui.copy.CopyChapterMap", CopyChapterMap, void, lineOpen, listCell);

void CopyChapterMap::setData(int type, int number) {
  copyType = type;
  chapter = number;
  updateUI();
}

// The first point is open, and each that follows a stage which is passed.
void CopyChapterMap::updateUI() {
  const List<Base_copy> rows = Port_copy::rowsOf(chapter, copyType);
  lineOpen->reached = 0;
  for (size_t i = 0; i < listCell.size(); ++i) {
    show(listCell[i], i < rows.size());
    if (i >= rows.size()) continue;
    const auto stage = make<CopySelectChapterVO>(rows[i]);
    stage->acUpdateUI = {this, &CopyChapterMap::updateUI};
    // With 5 rows and the first 2 passed, reached is 2, the index of the third point; passing the
    // last row lights nothing more.
    if (stage->isPass && i + 1 < rows.size()) lineOpen->reached = int(i) + 1;
    listCell[i]->onChosen = onClickPass;
    listCell[i]->Data(stage);
  }
}
