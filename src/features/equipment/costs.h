// One entry of a cost as its picture, with what the player has against what it needs.
#pragma once
#include "ui/popups/heroes.h"
#include "ui/screens.h"

namespace equipment {

class StockCell : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtNum;
  int needNum = 0;
  bool isNumEnough = false;

 protected:
  Ref<CommonCellData> showEntry(const std::string& entry, Callback<> tapped);
};

class MaterialExpend : public StockCell, public DataOwner<std::string> {
 public:
  void UpdateUI() override;
  void onClickPF();
};

class EquipEvoMatCell : public StockCell, public DataOwner<EquipEvoMatCellVo> {
 public:
  void UpdateUI() override;

 private:
  void tapped();
};

struct EquipRiseStoneCellVo : Object {
  explicit EquipRiseStoneCellVo(std::string item = {}) : item(std::move(item)) {}
  std::string item;
};

class EquipRiseStoneCell : public StockCell, public DataOwner<EquipRiseStoneCellVo> {
 public:
  void UpdateUI() override;

 private:
  void tapped();
};

class EquipRiseStoneListController : public TableViewList<EquipRiseStoneCell> {};

}  // namespace equipment
