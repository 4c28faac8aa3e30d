// Small panels and cells that tell of one thing. Screens have them as parts.
#pragma once
#include "data/heroes/Base_pet.h"
#include "data/items/User_dress.h"
#include "ui/cells/CommonCell.h"
#include "ui/panels/skillTips.h"

struct TipDressInfoVo : Object {
  Ref<User_dress> ud;
  Vec2 pos;  // it stands above this
};
class TipDressInfo : public UIDataController<TipDressInfoVo> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_name, txt_isEquiped, txt_info;
  void UpdateUI() override;
};

// A material in a list from which several are picked. Its owner keeps the count.
class TipMaterialCell : public UIDataController<CommonCellData> {
 public:
  Callback<Ref<TipMaterialCell>> onAddNum, onClearNum;
  Ref<CommonCell> cCell;
  Ref<Text> txtNum;
  Ref<Button> btnClear;
  void UpdateUI() override;
  void SetSelectNumber(int num);
  void OnClearNumButtonClick() { onClearNum(this); }
};

class Tip_BibleEquip : public Component {
 public:
  Ref<Text> title, property, info;
  Ref<Image> imgRank;
  void SetRank(int rank);  // 0: none
};

// A hero, and his bonds on its other side. Whoever owns the bonds' panel fills it when it is asked for.
class Tip_Hero : public Component {
 public:
  Ref<Text> baseInfo, info;
  Ref<SceneObject> baseContent, fetter;
  Ref<Button> btn_HeroFetter;
  Ref<SimpleSkillTip> simpleSkillTip;
  Callback<Ref<Base_pet>, std::string> onShowBonds;

  void setEventNData(const Ref<Base_pet>& bp, std::string relation);
  void showSkillTip(const CommonCellData& skill) { simpleSkillTip->setInfo(skill.name, skill.info); }
  void OnClickFetter() { turn(baseContent->activeSelf()); }

 private:
  void turn(bool toBonds);
  Ref<Base_pet> hero;
  std::string relation;
};

class InfoList : public Component {  // a text of rules
 public:
  Ref<Text> txt_info;
  void SetData(std::string info) { setText(txt_info, std::move(info)); }
};

// A panel that stands in somebody else's place for as long as it is shown.
class TipSelfOnly : public Component {
 public:
  void OnShowTip_Parent(const Ref<SceneObject>& trans);
  void OnClickCloseTip_Parent();
  virtual void DoShow() {}
  virtual void DoHide() {}

 private:
  Ref<SceneObject> oldTrans;
};
