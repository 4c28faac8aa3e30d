// The sweep buttons of a stage. Once today's fights are used up, a reset button replaces them, if a reset is left.
#pragma once
#include "engine/interface/widgets.h"
#include "ui/stages/sweep.h"

class CopySweepBtnStatus : public Component {
 public:
  Ref<SceneObject> objSweep, objReset, contSweepBtns;
  Ref<Button> btnStatus, btnSweepOne, btnSweepMax, btnReset;
  Ref<Text> txtBtnMax, txtCost, txtResetNum;

  void SetData(const Ref<CopySweepBtnStatusVO>& status);  // call it again when the stage has changed
  void OnClickShowSweepBtn() { show(contSweepBtns, !contSweepBtns->activeSelf()); }
  void OnClickCloseSweepBtns() { show(contSweepBtns, false); }
  void OnClickSweepOne() { sweep(1); }
  void OnClickSweepMax() { sweep(data->sweepMax); }
  void OnClickReset();

 private:
  void sweep(int times);
  Ref<CopySweepBtnStatusVO> data;
};
