/*
 * Lets the player choose how many of an item to use. The slider holds the choice as a part of the
 * most he can take; its changes set the number, its text and the owner's callback. The buttons for
 * one more or less only move the slider, so everything goes through OnChangValueSlide.
 */
#include "spare/ui/TipSelectNum.h"

#include "data/items/holdings.h"
#include "ui/tips/TipDialog.h"

static bool readAwardCode(Any& to, const Json& code) {
  to = code.text();
  return true;
}

DESCRIBE("TipSelectNumVO", TipSelectNumVO, void, (itemObj, readAwardCode), currNum, maxNum);
DESCRIBE("TipSelectNum", TipSelectNum, ViewController, cell, txtNameHas, txtCurrSelect, slide, OnClickAdd, OnClickSub, OnClickClose,
         OnClickEnter);

void TipSelectNum::UpdateUI() {
  if (!Data()) return;
  const Ref<CommonCellData> shown = make<CommonCellData>(Data()->itemObj);
  shown->hideNum = true;
  cell->Data(shown);
  OldInitNum = Data()->currNum;
  const int64_t owned = heldOf(shown->award);
  // He can't choose more than he owns, even if the owner of the dialog allows more.
  most = std::min(Data()->maxNum, owned);
  setText(txtNameHas, shown->name + "    " + say("Item/ownedCount", owned));
  setInteractable(slide, owned > 0);
  slide->onChanged.addOnce(this, &TipSelectNum::OnChangValueSlide);
  slide->set(most > 0 ? float(OldInitNum) / float(most) : 0);
  // Called directly too, so that text and number are right from the start.
  OnChangValueSlide(slide->value);
}

void TipSelectNum::OnChangValueSlide(float part) {
  // 7 of 10 is slightly under .7 as a float and gives 6.9999999; the 1e-4 lifts it past 7, so that
  // dropping the fraction can't lose one.
  selectNum = toInt(double(part) * double(most) + 1e-4);
  setText(txtCurrSelect, say("Popups/useNumber", selectNum));
  Data()->CloseCB(selectNum);
}

void TipSelectNum::step(int by) {
  const int to = selectNum + by;
  // Nothing to choose from would mean a division by zero below.
  if (!most || to < 0 || to > most) return;
  slide->set(float(to) / float(most));
}

void TipSelectNum::end(int chosen) {
  Data()->CloseCB(chosen);
  view->Close();
}
