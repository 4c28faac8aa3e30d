/*
 * A table of stone cells, each fed with nothing but an item's text; the number needed is not part
 * of that data.
 */
#pragma once
#include "ui/popups/StockCell.h"
#include "ui/screens.h"

namespace equipment {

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
