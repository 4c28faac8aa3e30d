/*
 * Draws one day of a prize calendar and answers a tap with the day's own callback, or else with
 * the prize's tip.
 */
#include "features/recharge/DayCell.h"

namespace recharge {

DESCRIBE("DayCell", DayCell, void, cell, imgLock, txtName, txtNote, objSelect, objComplete, OnClick);

void DayCell::UpdateUI() {
  const PrizeDay& day = Data();
  // Shows the first prize only: "a,b" gives "a", and text without a comma stays whole.
  cell->Data(make<CommonCellData>(Any(day.award.substr(0, day.award.find(',')))));
  cell->onPointerClick = {this, &DayCell::OnClick};
  setText(txtName, day.title);
  setText(txtNote, day.note);
  imgLock->picture = day.locked ? "symbols/padlock" : "";
  show(objSelect, day.chosen);
  show(objComplete, day.state == PrizeDay::taken);
}

void DayCell::OnClick() {
  const Callback<> pressed = Data().pressed;  // a copy, as the call may refill this cell
  pressed ? pressed() : cell->OpenTip();
}

}  // namespace recharge
