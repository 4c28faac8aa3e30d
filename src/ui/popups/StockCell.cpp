/*
 * Compares a needed amount with what the player holds. showEntry reads the need from the entry,
 * then UpdateUI replaces the shown number by the held one and writes both.
 */
#include "ui/popups/StockCell.h"

#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"

DESCRIBE("zelq.ui.equip.StockCell", StockCell, void, cell, txtNum);
DESCRIBE("zelq.ui.furnace.MaterialExpend", MaterialExpend, StockCell);

Ref<CommonCellData> StockCell::showEntry(const std::string& entry, Callback<> tapped) {
  const Ref<CommonCellData> shown = showSubject(cell, Any(entry));
  // Must be read here, because UpdateUI later overwrites shown->num with the amount held.
  needNum = shown->num;
  cell->onPointerClick = {this, [this, tapped] { tapped ? tapped() : cell->OpenTip(); }};
  return shown;
}

void MaterialExpend::UpdateUI() {
  const bool isShards = Data().starts_with("pf_");
  const Ref<CommonCellData> shown = showEntry(Data(), isShards ? Callback<>{this, &MaterialExpend::onClickPF} : Callback<>());
  if (shown->originData.as<Base_item>()) shown->num = toInt(double(ItemPort::GetUserHasNum(shown->originData)));
  if (const Ref<Base_pet> row = shown->originData.as<Base_pet>()) {
    const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(row->id);
    shown->num = hero ? hero->card : 0;
  }
  // With 12 held of "pf_7:20", needNum is 20 and the text is a red 12 before "/20"; holding
  // exactly 20 is enough.
  isNumEnough = shown->num >= needNum;
  setText(txtNum, format(isNumEnough ? "{0}/{1}" : "<color=red>{0}</color>/{1}", shown->num, needNum));
}

void MaterialExpend::onClickPF() { tip()->ShowTipAll(Any(format("pf_{0}:{1}", cell->Data()->baseId, cell->Data()->num))); }
