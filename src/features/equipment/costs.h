// What a piece of equipment needs to grow.
#pragma once
#include "ui/popups/StockCell.h"
#include "ui/popups/heroes.h"
#include "ui/screens.h"

namespace equipment {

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
