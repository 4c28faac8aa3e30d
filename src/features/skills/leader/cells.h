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
  Callback<std::string> onClickLockSkill;  // called with the reason why a skill is locked; if not set, a tip shows the reason
  bool dragsToSlots = false;

  void UpdateUI() override;
  void UpdateUINull() override;
  void OnClickBtnCell();

 private:
  void showMaster();
};

extern Question<std::string()> teachTarget;          // the path that the tutorial points at
std::string newsOf(const SkillSystemCellVo& skill);  // the path of its red dot, for a skill that has just opened

}  // namespace skills
