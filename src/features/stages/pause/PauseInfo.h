// The part of the pause panel about the current stage, with the star goals so far.
#pragma once
#include "ui/cells/CellItemList.h"
#include "ui/stages/StarGoals.h"

namespace story {

class PauseInfo : public Component {
 public:
  Ref<Text> txtCopyName, txtNameEmy, text_Fight_number, text_reward_exp, text_reward_gold, text_info;
  Ref<Cell_TipCopyMission> missionTip;
  Ref<CellItemList> itemView;
  Ref<CommonCell> cellEmy;

  virtual bool SetData() { return false; }  // false: the current battle is of another kind

 protected:
  void showStage(const std::string& name, int advice, const std::string& awards);  // advice: the advised power; 0: none
  void showPay(const std::string& experience, int gold);
  void showIcon(const BaseCopyIconData& icon);
  void showLeader(const std::string& eid);
  void showLiveGoals();
};

class PauseCopyInfo : public PauseInfo {
 public:
  bool SetData() override;
};

class PauseBiographyInfo : public PauseInfo {
 public:
  bool SetData() override;
};

class PauseCampaignInfo : public PauseInfo {
 public:
  bool SetData() override;
};

class PauseGaidenInfo : public PauseInfo {
 public:
  bool SetData() override;
};

}  // namespace story
