/*
 * Fills a common cell and decides at each call whether taps go to OnCommonCellClick.
 */
#include "spare/ui/DataCell.h"

DESCRIBE("DataCell", DataCell, CommonCellContainer);

void DataCell::SetData(const Ref<CommonCellData>& cellData, bool isClick) {
  SetContent(cellData);
  commonCell->onPointerClick = {};
  if (!isClick) commonCell->onPointerClick = {this, [this](Ref<CommonCell> cell) { OnCommonCellClick(cell); }};
}
