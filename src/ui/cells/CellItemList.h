// A row of award cells, on the same object as the box that holds them: itemCells->setData("gold:500,i_1101:5");
#pragma once
#include "ui/cells/CommonCell.h"

class CellItemList : public Component {
 public:
  std::vector<Ref<CommonCell>> commList;
  Callback<Ref<CommonCell>> OnClickCell;              // empty: a tap shows what it is
  Callback<int, Ref<CommonCell>> OnUpdateCommonCell;  // after each cell is filled
  bool isShowNum = true, isShowBG = true, isShowBoarder = true, isShowStar = true, isGrey = false, isSortQuality = false;
  void setData(const std::string& awards, char at = ',');
  void setGrey(bool grey);

 private:
  std::vector<Ref<CommonCellData>> listIcoStrItem;
};
