// A hero's skills as rows of icons, with the details of the chosen one.
#pragma once
#include "features/skills/records.h"
#include "ui/blocks/CostLine.h"
#include "ui/screens.h"

namespace skills {

// One icon in either row. It reports taps with its whole entry and leaves the selection to the
// panel.
class SkillIconCell : public UIDataController<SkillPanelV5_CellVO> {
 public:
  Ref<Cell> icon;
  Ref<Text> txtskilltype;
  Callback<Ref<SkillPanelV5_CellVO>> clickCB;
  void UpdateUI() override;
  // A cell without an entry looks like a locked slot without a picture.
  void UpdateUINull() override {
    icon->picture = "";
    icon->state = Cell::locked;
  }
  void ClickSelect() {
    // An empty cell has nothing to select.
    if (Data()) clickCB(Data());
  }
};

class HeroSkillPanel : public UIDataController<SkillPanelV5_VO> {
 public:
  Ref<SkillIconCell> skillCellRes, passiveCellRes;
  Ref<Text> txt_skillname, txt_lv, txt_cd, txt_costen, txtInfo, txtLockTip;
  Ref<SceneObject> tipSkillInfo;
  Ref<CostLine> cost;
  Ref<Button> btnLvUp;

  void SetData(const Ref<SkillPanelV5_VO>& vo);
  void SetTipOn(bool on) { show(tipSkillInfo, on); }
  void UpdateUI() override;
  void ClickLuUp();

 private:
  using Entries = std::vector<Ref<SkillPanelV5_CellVO>>;
  void addEntry(Entries& to, const Ref<SkillSystemCellVo>& skill);
  void ClickSelect(const Ref<SkillPanelV5_CellVO>& entry);
  void UpdataLvUpInfo();
  void changeValue(const Ref<User_pet>& hero);
  // The cells of both rows, actives first, as the last redraw left them.
  std::vector<Ref<SkillIconCell>> ListCell;
  // Null until a redraw finds a first skill; each redraw replaces it by the new entry for the same
  // skill.
  Ref<SkillPanelV5_CellVO> currSelectSkill;
  // True if the next tap on the selected icon opens the tip, false if it closes it.
  bool IsShowInfo = true;
};

}  // namespace skills
