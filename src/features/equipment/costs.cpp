/*
 * Shows one cost of evolving a piece as owned/needed and records whether enough is owned. The
 * count has three sources: matching pieces of equipment, a material counted for this piece, or
 * plain items.
 */
#include "features/equipment/costs.h"

#include "features/equipment/pieces.h"
#include "ui/stages/sweep.h"

namespace equipment {

DESCRIBE("zelq.ui.equip.EquipEvoMatCell", EquipEvoMatCell, StockCell);

void EquipEvoMatCell::UpdateUI() {
  const EquipEvoMatCellVo& vo = *Data();
  // For a cost in pieces, the first number is the eid and the last the lowest level: 12_1_30 asks
  // for eid 12 at level 30 or more. The evolving piece itself isn't counted.
  const std::vector<int> asked = vo.isUseEquip ? listOf<int>(replaced(vo.cost, "_", ",")) : std::vector<int>();
  const Ref<CommonCellData> shown = showEntry(asked.empty() ? vo.cost : format("e_{0}:1", asked[0]), {this, &EquipEvoMatCell::tapped});
  int64_t num = 0;
  if (!asked.empty())
    num = std::ssize(
        ownedPieces([&](const User_equip& piece) { return piece.eid == asked[0] && piece.id != vo.data->id && piece.lv >= asked.back(); }));
  else if (const Ref<Base_equip> row = shown->originData.as<Base_equip>()) num = gear()->HasEquipMatNum(*vo.data, row->id);
  else num = ItemPort::GetUserHasNum(Any(vo.cost));
  isNumEnough = num >= needNum;
  cell->setGrey(vo.isUseEquip && !isNumEnough);
  // Only a sufficient count is shortened: 1200 of 5 shows 999+/5, but 1200 of 2000 stays exact.
  setText(txtNum, format("<color=#{0}>{1}/{2}</color>", isNumEnough ? "1BFF00" : "FFD92BFF", isNumEnough && num > 999 ? "999+" : text(num),
                         needNum));
}

void EquipEvoMatCell::tapped() {
  if (Data()->isUseEquip) return openOver("TipEquipEvo", Any(Data()));
  RaidsV2VO::wanted = cell->Data()->award + ":" + text(needNum);
  cell->OpenTip();
}

}  // namespace equipment
