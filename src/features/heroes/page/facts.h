// Facts about a hero or tower besides the stats: way of fighting, skill, talents, and which class beats which.
#pragma once
#include "features/heroes/pieces.h"

struct User_wartower;

namespace heroes {

// The data for a list of facts.
struct HeroPanel_PropertyCellVO {
  HeroPanel_PropertyCellVO() = default;
  explicit HeroPanel_PropertyCellVO(const User_pet& hero);
  explicit HeroPanel_PropertyCellVO(const User_wartower& tower);
  HeroPanel_PropertyCellVO(const Ref<Base_Property>& unit, int lv);  // the facts of a summoned unit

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
  void AddCell(Kind kind, bool IsSummon, const std::string& targetName = {});  // leaves out an empty fact
  HeroPanel_PropertyCellVO vo;
  std::vector<Fact> facts;
};

// The units that a hero summons, at the hero's level. "20231|1:2,4:3": two of unit 20231 from grade 1 on, three from grade 4 on.
struct Summons {
  std::string_view whom;
  int lv = 1, grade = 1;
};

// Shows a skill in full and, if it summons units, their stats.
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
  void SetSkill(const Base_skill& skill, int pid);  // shows a skill at level 1 instead of a talent
};
std::vector<Ref<Base_skill_buff>> talentsOf(const Base_Property& row);  // sorted by grade

std::string callingOf(const Base_pet& row);  // "Archer"; for other cards "Part" or "Turret"

// Which class beats which.
class HeroMutual : public Overlaid {
 public:
  Ref<StatLine> cell;
  void SetShow();
};

}  // namespace heroes
