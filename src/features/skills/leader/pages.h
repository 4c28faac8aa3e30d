// Four pages for a leader's skills, one career at a time. The leader's screen shows the last one.
#pragma once
#include "data/heroes/PetPort.h"
#include "features/skills/SkillLvUpPanel.h"
#include "features/skills/leader/cells.h"

namespace skills {

class RoleSkillPage : public UIDataController<User_pet> {
 public:
  using Cells = std::vector<Ref<SkillSystemCell_MainRole>>;
  Ref<TabController> tabController;
  Cells aoyiSkillCells;

  void UpdateUI() final;
  virtual void resetUI();
  void OnClickChangePage(int page);
  void UpdateAoyiUI();  // shows the masters in aoyiSkillCells
  void onEnable() override { port<PetPort>()->onValueChanged.addOnce(this, &RoleSkillPage::changeValue); }
  void onDisable() override;

 protected:
  virtual void showSkills() = 0;
  virtual void onClickSkill(const Ref<SkillSystemCellVo>& skill) { SkillLvUpPanel::open(skill); }
  virtual void careerChanged() {}
  void fill(const Cells& cells, const SkillCells& skills);  // spare cells are shown empty
  int career = 0;

 private:
  void tapped(const Ref<SkillSystemCellVo>& skill);
  void changeValue();
  void OnClickChangeCell(const Ref<SkillSystemCellVo>& master);
};

// Shows the attack and two skills, above the masters.
class SkillSystemController_MainRole : public RoleSkillPage {
 public:
  Ref<Image> rimg_normalAttack;
  Cells normalSkillCells;

 private:
  void showSkills() override;
};

// A tap on a skill opens its panel in place of the list.
class RoleSkillPageWithPanel : public RoleSkillPage {
 public:
  Ref<SceneObject> panelSkill;
  Ref<SkillLvUpPanel> panelLvUp;
  void resetUI() override;

 protected:
  void onClickSkill(const Ref<SkillSystemCellVo>& skill) override;
  void onClickSkillBack() {
    show(panelSkill, true);
    show(panelLvUp, false);
  }
};

// Passes on the events of an animation.
class SkillUIAnimEvent : public Component {
 public:
  Callback<> skillEndCB, aoyiEndCB, bgAlphaCB;
  void skillEnd() { skillEndCB(); }
  void aoyiEnd() { aoyiEndCB(); }
  void bgAlphaEvent() { bgAlphaCB(); }
};

// Turns from skills to secret arts and back.
class SkillSystemRoleV2 : public RoleSkillPageWithPanel {
 public:
  Ref<Image> bgload;
  Ref<SceneObject> animRun, contSkillNormal, contSkillAoyi;
  Ref<Text> txtTipOpen;
  Cells normalSkillCells;

  void resetUI() override;
  void onClickChangSkillAoyi();
  void onDisable() override;

 private:
  void showSkills() override;
  void careerChanged() override { loadBG(); }
  void loadBG();
  void settle();
  void onClickLockSkill(const std::string& why);
  void tipOpenHide() { setText(txtTipOpen, ""); }
  bool showsArts = false, turning = false;
};

// Skills are dragged into slots.
class SkillSystemRoleV3 : public RoleSkillPageWithPanel {
 public:
  std::vector<Ref<Cell>> skillPuts;
  void onCreate() override;
  void onClickDownAllSkill();
  void onEnable() override;
  void onDisable() override;

 private:
  void showSkills() override;
  Ref<SkillPutCell> slot(size_t index) const { return SkillPutCell::of(*skillPuts[index], pageDragTag, int(index) + 1); }
  void initSkillPut();
  void toApi();
  void toApi2();
  SkillCells listVo;
  double ctTime = 0;
};

// Shows the details of the chosen skill below the others.
class SkillSystemRoleV4 : public RoleSkillPage {
 public:
  Ref<SkillSystemCell_MainRole> aoyiIconCell;
  Ref<Text> txtName, txtLv, txtInfo, txtInfo2;
  Ref<CostLine> cost;
  void OnClickSkillLvUp();

 private:
  void showSkills() override;
  void onClickSkill(const Ref<SkillSystemCellVo>& skill) override;
  void careerChanged() override { currSelectSkill = nullptr; }
  void setTextInfo();
  Ref<SkillSystemCellVo> currSelectSkill;
};

}  // namespace skills
