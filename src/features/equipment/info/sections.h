// The description of a piece, in sections. A section without content hides itself.
#pragma once
#include "features/equipment/pieces.h"

namespace equipment {

class EquipMainInfoCell : public Component {
 public:
  void SetData(const Ref<User_equip>& shown, const Ref<User_pet>& wearer);

 protected:
  virtual bool draw() = 0;  // false: nothing to show
  Ref<User_equip> piece;
  Ref<User_pet> hero;
};

// A piece's head, and below it the sections that the view contains.
class PieceSheet : public Component {
 public:
  Ref<PieceHead> head;
  Ref<Text> txt_type;
  Ref<SceneObject> obj_equip;
  Ref<class EquipMainInfoCell_Strengthen> progress;
  Ref<class EquipMainInfoCell_Base> stats;
  Ref<class EquipMainInfoCell_Grow> growth;
  Ref<class EquipTipGemMain> gems;
  Ref<class EquipMainInfoCell_Skill> skill;
  Ref<class EquipMainInfoCell_Add> secondSkill;
  Ref<class EquipTipSuit> suit;
  Ref<class EquipMainInfoCell_Info> info;

  void SetData(const Ref<User_equip>& piece, const Ref<User_pet>& hero, std::string kind, bool isWorn);
};

class EquipMainInfoCell_Strengthen : public EquipMainInfoCell {
 public:
  Ref<Text> txt_lv;
  Ref<Slider> slide;
  bool draw() override;
};

class EquipMainInfoCell_Base : public EquipMainInfoCell {
 public:
  Ref<StatLine> txt_prop;
  bool draw() override;
};

class EquipMainInfoCell_Grow : public EquipMainInfoCell {
 public:
  Ref<Text> txt_info;
  bool draw() override;
};

// A hole for a gem: 0 closed, 1 open and empty, else the gem's id.
class EquipTipGemCell : public UIDataController<int> {
 public:
  Ref<CommonCell> icon;
  Ref<Text> txtInfo;
  void UpdateUI() override;
};

class EquipTipGemMain : public EquipMainInfoCell {
 public:
  Ref<EquipTipGemCell> cells;
  bool draw() override;
};

class EquipMainInfoCell_Skill : public EquipMainInfoCell {
 public:
  Ref<Image> rimg_skill;
  Ref<Text> txt_name, txt_info;
  bool draw() override;
  void OnClickBtnSkillIcon();
};

class EquipMainInfoCell_Add : public EquipMainInfoCell {
 public:
  Ref<Text> txt_info;
  bool draw() override;
};

class EquipTipSuit : public EquipMainInfoCell {
 public:
  Ref<Text> txt_info;
  bool draw() override;
};

class EquipMainInfoCell_Info : public EquipMainInfoCell {
 public:
  Ref<Text> txt_info;
  bool draw() override;
};

Ref<Base_skill> skillOf(const Ref<User_equip>& piece);

}  // namespace equipment
