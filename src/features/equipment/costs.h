// A material that a piece of equipment needs to evolve.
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

}  // namespace equipment
