/*
 * The dialog's state: the owner hears of each change at once, so closing has to tell OldInitNum to
 * undo them, while entering tells selectNum again.
 */
#pragma once
#include "ui/cells/CommonCell.h"
#include "ui/tips/TipDialogVo.h"
#include "ui/views/UIViewController.h"

class TipSelectNum : public UIViewController<TipSelectNumVO> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtNameHas, txtCurrSelect;
  Ref<Slider> slide;
  int OldInitNum = 0, selectNum = 0;
  void UpdateUI() override;
  void OnChangValueSlide(float part);
  void OnClickAdd() { step(1); }
  void OnClickSub() { step(-1); }
  void OnClickEnter() { end(selectNum); }
  void OnClickClose() { end(OldInitNum); }

 private:
  void step(int by);
  void end(int chosen);
  /* The smaller of the allowed and the owned number; the slider's 1 stands for it. */
  int64_t most = 0;
};
