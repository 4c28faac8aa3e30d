// A stage in a list of sources, with buttons to go there and to sweep it.
#pragma once
#include "features/bag/sources/GetWayPortV2.h"
#include "ui/screens.h"
#include "ui/stages/sweep.h"

namespace bag {

class StageWay : public UIDataController<GetWayToVo> {
 public:
  Ref<Text> txt_title;
  Ref<Stars> Allstar;
  Ref<Button> btnSweep, btnGoto;
  Ref<SceneObject> lockObj;

  // Stages that the player has reached come first, the latest at the top.
  static std::vector<Ref<GetWayToVo>> inOrder(std::vector<Ref<GetWayToVo>> ways);

  static bool isStage(GoToType kind) { return kind == GoToType::Copy || kind == GoToType::CopySword || kind == GoToType::CopyCampaign; }

  void onCreate() override;
  void UpdateUI() override;
  void onClickTo();
  void onClickSweep();

 protected:
  virtual void left() {}
  virtual void refused(int /*status*/) {}
  bool isOpen = false;

 private:
  void showSweep();
  bool tellWhyClosed() const;  // always returns false
  bool maySweep(bool tell);
  void askToReset();
  Ref<CopySweepBtnStatusVO> sweepVO;  // null: the stage is closed, or belongs to a campaign
};

}  // namespace bag
