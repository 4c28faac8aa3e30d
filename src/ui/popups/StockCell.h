// One entry of a cost as its picture, with what the player has against what it needs.
#pragma once
#include "ui/cells/CommonCell.h"
#include "ui/views/UIViewController.h"

class StockCell : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtNum;
  int needNum = 0;
  bool isNumEnough = false;

 protected:
  Ref<CommonCellData> showEntry(const std::string& entry, Callback<> tapped);
};

// A hero's shards tell where more are had.
class MaterialExpend : public StockCell, public DataOwner<std::string> {
 public:
  void UpdateUI() override;
  void onClickPF();
};
