// Lists of a hero's or a leader's skills, which are raised for points and dragged into slots.
#pragma once
#include "features/skills/hero/widgets.h"
#include "features/skills/slots.h"
#include "net/api.h"
#include "stage/persons/HeroModel.h"

namespace skills {

class HeroSkillCell : public UIDataController<User_skill> {
 public:
  Ref<Cell> icon;
  Ref<Text> txtName, txtLv, txt_coldDown, txtInfo, txtOpen, txtCost;
  Ref<Button> btnUpgrade;
  Ref<SceneObject> canUpgrade;
  Ref<User_pet> userPet;
  // OnUpgradeClick calls one of the two and passes the row itself, from which the panel takes the
  // skill for the request and the icon for the effect.
  Callback<Ref<HeroSkillCell>> onLearn, onUpgrade;

  void UpdateUI() override;
  virtual void OnUpgradeClick();

 protected:
  Ref<Base_skill_open> openRule() const;
  bool learns() const;
  // True if the skill may be learned or raised now. With tell false it answers without a message,
  // so it can also be used while drawing.
  virtual bool ready(bool tell) const;
  void showSkill(bool draggable);
};

class HeroSkillCell_MainRole : public HeroSkillCell {
 public:
  void UpdateUI() override;
  void OnUpgradeClick() override;

 private:
  bool ready(bool tell) const override;
  int levelNeeded() const;
};

class HeroSkillController : public UIDataController<User_pet> {
 public:
  Ref<HeroModel> model;
  Ref<Text> txtName, txtSkillLeastInfo;
  Ref<TableView> tbView;
  // The order matters: the first cell is slot 1, and these numbers are the keys sent to the
  // server.
  std::vector<Ref<Cell>> transEquipedSkill;
  Ref<Button> skillAdd;
  Ref<SkillPointCell> skillPoint;
  Ref<Image> burster;

  void SetData(const Ref<User_pet>& userPet, bool isShow);
  void UpdateUI() override { SetCurrentUI(); }
  virtual void OnClickAddSkillStudyPoint();
  void onEnable() override;
  void onDisable() override;

 protected:
  void SetCurrentUI();
  void SetBusterModel(const Base_pet& bp);
  // slots maps a slot number to a skillid or to a remove mark. lit is the target to light up after
  // the reply, or null.
  void ChangeSkill(Json slots, const Ref<FollowObjTarget>& lit);
  virtual void UpdateUISkillPoint();
  virtual void OnUpgradeSkill(const Ref<HeroSkillCell>& cell);
  // Hook that raised() calls once the list has been refilled.
  virtual void afterRaising() {}
  // Decides in SetCurrentUI whether ultimate skills are left out of the list.
  virtual bool isLeaders() const { return false; }

 private:
  void OnLearnSkill(const Ref<HeroSkillCell>& cell);
  Reply raised(const Ref<HeroSkillCell>& cell, const std::string& guideKey);
  void SetEquipedSkill();
  void OnPutSkillIcon(const Ref<FollowObjRes>& res, const Ref<FollowObjRes>& displaced);
  void markSlot(const Ref<FollowObjTarget>& over);
};

class HeroSkillControllerMainRole : public HeroSkillController {
 public:
  void onCreate() override;
  void OnBeforeShow();
  void UpdateUI() override;
  void OnClickAddSkillStudyPoint() override;
  void OnClickResetSkillPoint();
  void OnClickResetEquipedSkill() { ChangeSkill(Json::members({}), nullptr); }
  void onDisable() override;

 private:
  void UpdateUISkillPoint() override;
  void OnUpgradeSkill(const Ref<HeroSkillCell>& cell) override;
  void afterRaising() override;
  bool isLeaders() const override { return true; }
  // A method of its own, because after() and cancel() must name the same call for a pending thaw
  // to be found.
  void thaw() { tbView->movable = true; }
};

}  // namespace skills
