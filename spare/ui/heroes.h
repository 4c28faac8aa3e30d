// Heroes in strips and on cards.
#pragma once
#include "data/heroes/User_pet.h"
#include "ui/cells/CommonCell.h"
#include "ui/lists/DataListController.h"

struct HeroPetHeadCell_VO : Object {
  bool isSelect = false, IsNeedRed = true;
  Ref<User_pet> userPet;  // null: only his row is known
  Ref<Base_pet> basePet;
  int index = 0;
  bool owned() const { return userPet && userPet->lv > 0; }
  int pid() const { return userPet ? userPet->pid : basePet ? basePet->id : 0; }
};

class HeroPetHeadCell : public UIDataController<HeroPetHeadCell_VO> {
 public:
  Ref<CommonCell> cell;
  Ref<SceneObject> selectObj;
  void UpdateUI() override;
  void UpdateCurLv(int lv);
};

// The strip of heads from which he picks whom a screen works on. It can slide out of sight.
class HeroPetHeadList : public TableViewList<HeroPetHeadCell> {
 public:
  using Entry = Ref<HeroPetHeadCell_VO>;
  Ref<SceneObject> listObj;
  Ref<Button> btnL, btnR;
  float formX = -200, toX = 0;  // out, and in
  bool activAwake = true;
  Callback<Entry, bool&> OnClickBefore;  // may forbid a choice
  Callback<Callback<>> sendQueued;       // set: its screen sends what waits, and then lets the choice go on

  void SetData(const Ref<User_pet>& select, const std::vector<Ref<User_pet>>& list, Callback<Ref<User_pet>> SelectEvent,
               Callback<> ClickShow = {}, const std::vector<Ref<Base_pet>>& listBasePet = {});
  void SetCurrSelect(const Ref<User_pet>& select) { mark(select ? select->pid : 0); }  // nobody is told
  void OnClick(const Entry& entry);
  void OnClick_L_R(bool isLeft);
  void OnClickShowOrClose();
  void ChangeLv(int pid, int lv);
  void OnUpdateCell(const Ref<SceneObject>& cell, int index) override;
  void onCreate() override;

 private:
  void mark(int pid);
  void OnclickCB(const Entry& entry);
  Callback<Ref<User_pet>> SelectHeadEvent;
  Callback<> clickShowCB;
  Entry currVo;
  Ref<class Tween> slide;
};

// In a list of cards: a section's title, or a hero.
struct ShiLian_CardCellVO : Object {
  ShiLian_CardCellVO(Ref<User_pet> data, bool isTitle, Callback<Ref<User_pet>> action)
      : isTitle(isTitle), data(std::move(data)), action(std::move(action)) {}
  bool isTitle;
  Ref<User_pet> data;
  Callback<Ref<User_pet>> action;
};
class ShiLian_CardCell : public UIDataController<ShiLian_CardCellVO> {
 public:
  Ref<SceneObject> objTitle;
  Ref<HeroCard> card;
  void UpdateUI() override;
  void OnClickCard() { Data()->action(Data()->data); }
};

// The dots on the tabs of a hero's upgrade: level, skills, growth.
class HeroUpgradeDots : public Component {
 public:
  std::vector<Ref<SceneObject>> redMessage;
  void UpdateRoleUpgradeRedByUserPet(const User_pet& up);
  void UpdateSkillUIRedByUserPet(const User_pet& up);
  void UpdateGrowUIRedByUserPet(const User_pet& up);
};
