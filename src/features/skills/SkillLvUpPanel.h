// One skill as it is and as it will be, and the button that raises it. It follows its hero by itself.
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
  Callback<> onBack;  // of a page that has it within itself

  static void open(const Ref<SkillSystemCellVo>& skill);  // in its popup, beside the hero's film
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
