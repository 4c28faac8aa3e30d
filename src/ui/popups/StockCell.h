// Shows one entry of a cost: its picture, how many the player has, and how many it needs.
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

// A StockCell in which a tap on a hero's shards opens a popup with the way to more.
class MaterialExpend : public StockCell, public DataOwner<std::string> {
 public:
  void UpdateUI() override;
  void onClickPF();
};
