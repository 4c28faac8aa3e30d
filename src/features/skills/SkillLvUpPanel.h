// One skill, its next level, and the button that raises it. Renews itself when the hero's record changes.
#pragma once
#include "features/skills/records.h"
#include "ui/blocks/CostLine.h"
#include "ui/views/UIViewController.h"

namespace skills {

class SkillLvUpPanel : public Component {
 public:
  Ref<Cell> skillIcon;
  Ref<Text> txtName, txtLV, txtCD, txtMP, txtInfo, txtNextTip, txtInfoNext, txtAddExp, txtBtn;
  Ref<CostLine> cost;
  Ref<Button> btnLvUp, btnPut, btnBack;
  Callback<> onBack;  // set by a page that contains this panel

  static void open(const Ref<SkillSystemCellVo>& skill);  // opens the popup with the hero's film
  void setData(const Ref<SkillSystemCellVo>& skill);
  const Ref<SkillSystemCellVo>& currVo() const { return vo; }
  void ClickLeUp();
  void ClickPutOn();
  void ClickBack() { onBack(); }

 private:
  void updateUI();
  void follow();
  Ref<SkillSystemCellVo> vo;
};

}  // namespace skills
