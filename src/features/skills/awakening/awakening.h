// A hero's awakening slots: a book teaches a skill, the hero's souls raise it, and it can be forgotten.
#pragma once
#include "data/heroes/User_skill.h"
#include "features/skills/raising.h"
#include "ui/blocks/CostLine.h"
#include "ui/screens.h"

namespace skills {

using SlotLocks = std::array<bool, 4>;  // by slot: locked skills stay when the others are forgotten

struct HeroSkillAwakeStudyOpenVo : Object {
  HeroSkillAwakeStudyOpenVo(int index, Ref<User_pet> up) : index(index), up(std::move(up)) {}
  int index;  // the slot, from 0
  Ref<User_pet> up;
};

struct HeroSkillAwakeForgetVo : Object {
  HeroSkillAwakeForgetVo(Ref<User_pet> up, SlotLocks locks) : up(std::move(up)), curLockSkill(locks) {}
  Ref<User_pet> up;
  SlotLocks curLockSkill;
};

Ref<Base_skill_awake_back> forgetTermsOf(int lv);

struct HeroSkillAwakeCellVo {
  SkillAwakeVo slot;
  Ref<User_pet> up;
  bool forgetting = false, isLock = false;
  int position() const { return slot.pos - 1; }
};

class HeroSkillAwakeCell : public UIDataController<HeroSkillAwakeCellVo> {
 public:
  Ref<Cell> img_skill;
  Ref<Text> txt_skillName, txt_skillLv, txt_openlv, txtLock;
  Ref<CostLine> cost;
  Ref<Button> btnUpgrade, btnStudy, btnLock;
  Callback<int> OnClickLockSkill;

  void UpdateUI() override;
  void OnClickBtnStudy();
  void OnClickBtnUpgrade();
  void OnClickIconLvUp();
  void OnClickBtnLockSkill() { OnClickLockSkill(Data().position()); }

 private:
  std::string whyClosed() const { return whyPageClosed(*Data().up, Data().position()); }
  Ref<SkillSystemCellVo> skill() const;
};

class HeroSkillAwakeController : public Component {
 public:
  Ref<HeroSkillAwakeCell> obj_pref;
  Ref<SceneObject> obj_normal, obj_forget;
  Ref<CommonCell> cell_cost, cell_forget, cell_lock;
  Ref<Text> txt_num;
  Ref<Button> btn_reset;
  std::string str_forget = "forget", str_lock = "keep";  // codes of the items that forgetting and keeping a skill cost

  void onCreate() override;
  void SetData(const Ref<User_pet>& hero);
  void OnClickResetSkill();
  void OnClickCancel();
  void OnClickConfirm2ResetSkills();

 private:
  void UpdateUI();
  void UpdateUIForget();
  void changeValue(const Ref<User_pet>& hero);
  void OnclickLockSkill(int position);
  int learned() const;
  Ref<User_pet> up;
  bool forgetting = false;
  SlotLocks lockSkill{};
};

}  // namespace skills
