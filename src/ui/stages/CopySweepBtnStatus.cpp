/*
 * Switches a stage between its sweep buttons and its reset button, and carries out what they do.
 * SetData must run before any tap, because the handlers read the status it stores. A sweep or
 * reset that isn't possible ends in the status's own TipSys, and a successful sweep opens the
 * results in "RaidsV2".
 */
#include "ui/stages/CopySweepBtnStatus.h"

#include "ui/popups/pieces.h"
#include "ui/screens.h"

DESCRIBE("zelq.ui.copy.CopySweepBtnStatus", CopySweepBtnStatus, void, objSweep, btnStatus, contSweepBtns, btnSweepOne, btnSweepMax,
         txtBtnMax, objReset, btnReset, txtCost, txtResetNum, OnClickShowSweepBtn, OnClickSweepOne, OnClickSweepMax, OnClickReset);

void CopySweepBtnStatus::SetData(const Ref<CopySweepBtnStatusVO>& status) {
  // Added on the first call only, or each refresh would add another handler. It reads data at the
  // time of the tap, so it follows later changes.
  if (!data) btnStatus->onLocked.add(this, [this] { data->TipSys(); });
  // Another stage starts with the buttons folded; a refresh of the same stage leaves them as the
  // player had them. Must come before data is replaced.
  if (!data || data->cid != status->cid) OnClickCloseSweepBtns();
  data = status;
  const bool resets = data->status == CopySweepBtnStatusVO::canReset;
  show(objReset, resets);
  show(objSweep, !resets);
  setText(txtBtnMax, say("Stage/sweepTimes", data->sweepMax));
  setText(txtCost, say("Stage/resetFor", Func::MoneyItem2Icon("spar", 30) + text(data->resetCost)));
  setText(txtResetNum, say("Stage/resetsLeft", data->resetNumToday));
  btnStatus->locked = data->status == CopySweepBtnStatusVO::locked;
  for (const Ref<Button>& button : {btnSweepOne, btnSweepMax}) setGrey(button, data->status != CopySweepBtnStatusVO::allowed);
}

void CopySweepBtnStatus::sweep(int times) {
  OnClickCloseSweepBtns();
  if (data->status != CopySweepBtnStatusVO::allowed) return data->TipSys();
  // Keeps the stage that was swept, since SetData may have put another in `data` before the reply
  // comes.
  const auto showResults = [stage = data->data](const Json& reply) {
    if (!reply.has("raidsAwards")) return;
    const auto swept = make<RaidsV2VO>(RaidsV2VO::showResults, stage);
    swept->awardShowArr = RaidsV2VO::awardsOf(reply);
    OpenUI("RaidsV2", {.parent = container(Layer::Top), .data = swept, .isAdd = true});
  };
  data->sweep(times, {this, showResults});
}

void CopySweepBtnStatus::OnClickReset() {
  // The resets left are checked before the rubies, so that nobody is led to the store for a reset
  // that isn't to be had.
  if (data->resetNumToday < 1) return data->TipSys();
  if (hasRubies(data->resetCost)) data->askToReset("", {this, [] { tip()->ViewSys(say("Stage/attemptsReset")); }});
}
