// A hero's skills in rows, each with price and button. The panel can also show the awakening skills, with the hero's souls.
#pragma once
#include "data/heroes/PetPort.h"
#include "features/skills/records.h"
#include "ui/blocks/CostLine.h"
#include "ui/screens.h"

namespace skills {

// The panel's two single cells, cellRes and cellAoYi, share this class, so a change to its fields
// or click handlers touches both.
class SkillPanelV5_Cell : public UIDataController<SkillPanelV5_CellVO> {
 public:
  Ref<Cell> skillIcon;
  Ref<Text> txtName, txt_skillType, txtLv, txtNoSkillTip, txtBtn;
  Ref<CostLine> cost;
  Ref<Button> btnLvUp;

  void UpdateUI() override;
  void ClickIconLvUp();
  void ClickBtnLvUp();

 private:
  std::string whyClosed() const;
  bool ready(bool tell) const;
};

class SkillPanelV5 : public UIDataController<SkillPanelV5_VO> {
 public:
  Ref<TabController> tabController;
  std::vector<Ref<RedNodeController>> redNodeControllers;
  Ref<SkillPanelV5_Cell> cellRes, cellAoYi;
  Ref<SceneObject> wuHunCellObj, otherWay;  // otherWay: leads to "SkillPages"
  Ref<CommonCell> commonWuHun;
  Ref<Text> txtWuHunNum, txtWuHunMaxTip;

  void onCreate() override;
  void SetData(const Ref<SkillPanelV5_VO>& data, bool isSwitch);
  void UpdateUI() override;
  void OnClickChangePage(int page);
  void OnClickReset();
  // Reads the hero's pid through Data()->up, so the panel must have its data, with a hero in it,
  // before this can be called.
  void OnClickDrill() { OpenUI("SkillPages", {.data = Data()->up->pid}); }
  // Registration for hero changes follows the enabled state instead of creation. changeValue
  // receives the hero that changed, so it can compare that hero with the one on show.
  void onEnable() override { port<PetPort>()->onValueChanged.addOnce(this, &SkillPanelV5::changeValue); }
  void onDisable() override;

 private:
  void changeValue(const Ref<User_pet>& hero);
  void listSkills();
  void listAwakenings();
  bool mayReset(bool tell) const;
  std::vector<Ref<SkillPanelV5_CellVO>> dataList;
  int curCareer = 0;
};

}  // namespace skills
