/*
 * A cell shows the stock of a stone against the number needed, and a tap opens its tip and notes
 * the item in RaidsV2VO as wanted.
 */
#include "spare/equipment/EquipRiseStoneListController.h"

#include "features/equipment/pieces.h"
#include "ui/stages/sweep.h"

namespace equipment {

DESCRIBE("zelq.ui.equip.EquipRiseStoneCell", EquipRiseStoneCell, StockCell);
DESCRIBE("zelq.ui.equip.EquipRiseStoneListController", EquipRiseStoneListController, TableViewList<EquipRiseStoneCell>);

void EquipRiseStoneCell::UpdateUI() {
  const Ref<Base_item> item = showEntry(Data()->item, {this, &EquipRiseStoneCell::tapped})->originData.as<Base_item>();
  // Other entries are still shown, but their count and isNumEnough stay as they were.
  if (!item || !Data()->item.starts_with("i_")) return;
  const int64_t num = item->type == Base_item::Type_HeroSpar ? ItemPort::GetUserHasNum(Any(item)) : 0;
  isNumEnough = num >= needNum;
  // 120 against 5 reads "99+/5". Too small a stock is red and never shortened: 120 against 150
  // shows 120.
  setText(txtNum,
          format(isNumEnough ? "{0}/{1}" : "<color=#ff0000ff>{0}</color>/{1}", isNumEnough && num > 99 ? "99+" : text(num), needNum));
}

void EquipRiseStoneCell::tapped() {
  weakNext("TipEquipMaterial");
  cell->OpenTip();
  RaidsV2VO::wanted = Data()->item;
}

}  // namespace equipment
