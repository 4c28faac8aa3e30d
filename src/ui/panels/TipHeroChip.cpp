/*
 * Lets the player choose how many of one item to get for another. SetData takes the offer, reads
 * how many the player has and sets the range of the stepper. OnCount shows the cost of the current
 * count, and OnEnter passes that count to the owner and hides the panel.
 */
#include "ui/panels/TipHeroChip.h"

#include "data/columns.h"
#include "data/items/ItemPort.h"
#include "services/Language.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UIView.h"

DESCRIBE("TipHeroChipVo", TipHeroChipVo, void, title, info, info2, cdA, cdB, numStep, most, isChangeNum);
DESCRIBE("TipHeroChip", TipHeroChip, void, txtTitle, txtInfo, txtInfo2, cellA, txtNumLeft, cellB, txtNumRighe, count, btn_max, OnCount,
         OnClickMax, OnEnter, OnClose);

// It can also be opened as a view.
void TipHeroChip::onStart() {
  // Data that an owner has already given takes precedence over that of the view.
  if (const Ref<TipHeroChipVo> given = vo ? nullptr : UIViewPipeline::Get("TipHeroChip").as<TipHeroChipVo>()) SetData(given);
}

void TipHeroChip::hide() {
  if (const Ref<UIView> view = object().get<UIView>()) view->Close();
  else object().setActive(false);
}

void TipHeroChip::SetData(const Ref<TipHeroChipVo>& given) {
  vo = given;
  numHas = ItemPort::GetUserHasNum(vo->cdA);
  setText(txtTitle, vo->title);
  setText(txtInfo, vo->info);
  setText(txtInfo2, vo->info2);
  showSubject(cellA, vo->cdA);
  showSubject(cellB, vo->cdB);
  count->interactable = vo->isChangeNum;
  count->grey = !vo->isChangeNum;
  show(btn_max, vo->isChangeNum);
  // With 25 owned and a step of 10, the player can pay for 2; a most of 1 lowers that to 1. A step
  // of 0 can't be divided by, so it allows one.
  const int paid = vo->numStep > 0 ? toInt(double(numHas / vo->numStep)) : 1;
  count->setRange(1, vo->most > 0 ? std::min(paid, vo->most) : paid);
  // The check reads the offer and the count when it runs, so it follows the stepper.
  needs("OnEnter", this, [this](bool tell) { return canPay(format("{0}:{1}", kindOfEntry(vo->cdA), vo->numStep * count->value), tell); });
  OnCount();
}

void TipHeroChip::OnCount() {
  // The step is widened before the multiplication, so a large product doesn't overflow an int.
  const int64_t cost = int64_t(vo->numStep) * count->value;
  setText(txtNumLeft, shortNumber(double(cost)) + "/" + shortNumber(double(numHas)));
  txtNumLeft->look.colour = cost > numHas ? theme::bad : theme::vellum;
  setText(txtNumRighe, text(count->value));
  vo->OnNumberChange(count->value);
}

void TipHeroChip::OnEnter() {
  vo->onEnter(count->value);
  hide();
}

void TipHeroChip::OnClose() {
  hide();
  if (vo) vo->onClose();
}
