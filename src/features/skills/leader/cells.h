// The cells of a leader's skill pages.
#pragma once
#include "features/skills/slots.h"
#include "ui/screens.h"

namespace skills {

inline constexpr int pageDragTag = 0;

class SkillSystemCell_MainRole : public UIDataController<SkillSystemCellVo> {
 public:
  Ref<Cell> rimg_icon;
  Ref<Text> txt_skillName, txtLv, txt_skillInfo;
  Ref<SceneObject> lvUpTip;
  Callback<Ref<SkillSystemCellVo>> OnClickCell;
  Callback<std::string> onClickLockSkill;  // without it the reason is told by a tip
  bool dragsToSlots = false;

  void UpdateUI() override;
  void UpdateUINull() override;
  void OnClickBtnCell();

 private:
  void showMaster();
};

extern Question<std::string()> teachTarget;          // the path that the tutorial points at, unless a skill waits to be put
std::string newsOf(const SkillSystemCellVo& skill);  // its red dot: it has opened, and he hasn't tapped it yet

}  // namespace skills
