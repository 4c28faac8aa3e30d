// What there is to tell of a hero or a tower beside his stats: how he fights, his skill, his talents, whom he beats.
#pragma once
#include "features/heroes/pieces.h"

struct User_wartower;

namespace heroes {

// The figures that a list of facts is made of.
struct HeroPanel_PropertyCellVO {
  HeroPanel_PropertyCellVO() = default;
  explicit HeroPanel_PropertyCellVO(const User_pet& hero);
  explicit HeroPanel_PropertyCellVO(const User_wartower& tower);
  HeroPanel_PropertyCellVO(const Ref<Base_Property>& unit, int lv);  // one that is summoned

  Ref<Base_Property> row;
  std::string skillProperty;
  int lv = 1;
  float Attack = 0, hp = 0;
  bool isTower = false;
};

class HeroPanelPropertyCTRL : public Component {
 public:
  enum Kind { attack, cooldown = 2, attackKind = 4, attackSpeed, targets, moveSpeed, range, health };
  Ref<StatLine> cellRes;
  Ref<SceneObject> objnone;
  virtual void SetData(const HeroPanel_PropertyCellVO& figures);

 protected:
  virtual void UpdataUI();
  void AddCell(Kind kind, bool IsSummon, const std::string& targetName = {});  // unless there is nothing to say
  HeroPanel_PropertyCellVO vo;
  std::vector<Fact> facts;
};

// Whom somebody calls: "20231|1:2,4:3" is two of them from grade 1 and three from grade 4. They have his level.
struct Summons {
  std::string_view whom;
  int lv = 1, grade = 1;
};

// A skill in full; of one that summons, also the unit's figures.
class HeroPanelSkillPanel : public Overlaid {
 public:
  Ref<Image> icon;
  Ref<Text> txtName, txtLv, txtSkillType, txtInfo;
  Ref<StatLine> line;
  void SetData(const Ref<Base_skill>& skill, int lv, const Summons& summons = {});
};

// A talent that comes with a grade.
class HeroPanel_SkillBuffInfo : public Component {
 public:
  Ref<Cell> cell;
  Ref<Text> txtName, txtLv, txtIntroduce;
  void SetData(const Ref<Base_skill_buff>& talent, int grade, int lv = 1);
  void SetSkill(const Base_skill& skill, int pid);  // or a skill, as he begins with it
};
std::vector<Ref<Base_skill_buff>> talentsOf(const Base_Property& row);  // in the order in which they come

std::string callingOf(const Base_pet& row);  // "Archer"; a part or a turret has none, and is called what it is

// Which class beats which.
class HeroMutual : public Overlaid {
 public:
  Ref<StatLine> cell;
  void SetShow();
};

}  // namespace heroes
