#include "ui/cells/CellItemList.h"

#include <algorithm>

DESCRIBE("CellItemList", CellItemList, void, isShowNum, isShowBG, isSortQuality);

void CellItemList::setData(const std::string& awards) {
  listIcoStrItem = cellsOf(awards);
  for (const Ref<CommonCellData>& cell : listIcoStrItem) cell->hideNum = !isShowNum;
  if (isSortQuality)
    std::ranges::stable_sort(listIcoStrItem, std::ranges::greater(), [](const Ref<CommonCellData>& cell) { return cell->quality; });
  commList = showCells(&object(), listIcoStrItem);
  for (const Ref<CommonCell>& cell : commList) {
    cell->onPointerClick = OnClickCell;
    if (!isShowBG) cell->SetOnlyIcon(true);
    cell->setGrey(isGrey, true);
  }
}
void CellItemList::setGrey(bool grey) {
  isGrey = grey;
  for (const Ref<CommonCell>& cell : commList) cell->setGrey(grey);
}
