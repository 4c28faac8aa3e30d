/*
 * Shows a row of the manufacturing table by its slot's picture, its stars and its level, and
 * stores the action that the cell's button will run.
 */
#include "spare/manor/ManorEquipShopResCell.h"

#include "features/manor/forge/pieces.h"

namespace manor {

DESCRIBE("zelq.ui.manor.equipshop.ManorEquipShopResCell", ManorEquipShopResCell, void, imgIcon, arrStar, txtLv, OnClick_MakeEquip);

void ManorEquipShopResCell::SetData(const Base_homeland_manufacturing& row, Callback<> action) {
  setPicture(imgIcon, slotPicture(row.equip_type));
  arrStar->have = row.star;
  setText(txtLv, say("Number/level", row.equip_lv));
  acBtn = std::move(action);
}

}  // namespace manor
