// A stage in a list of sources: it leads there, and is swept from here.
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

  // Those that the player has reached first, the latest of them at the top.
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
  bool tellWhyClosed() const;  // false
  bool maySweep(bool tell);
  void askToReset();
  Ref<CopySweepBtnStatusVO> sweepVO;  // null while the stage is closed, and of a campaign
};

}  // namespace bag
