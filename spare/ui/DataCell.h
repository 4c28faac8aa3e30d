#pragma once
#include "ui/cells/CellItemList.h"

class DataCell : public CommonCellContainer {
 public:
  Callback<Ref<CommonCell>> OnCommonCellClick;
  void SetData(const Ref<CommonCellData>& cellData, bool isClick = true);  // false: a tap goes to the owner, and opens no tip
};
