// The data of a cell that shows a skill.
#pragma once
#include "data/heroes/User_pet.h"

namespace skills {

struct SkillRoleType {
  enum : int { ROLE, HERO, ENEMY };
};

// Base_skill::type
enum SkillKind : int { attackSkill = 0, activeSkill = 1, weaponSkill = 2, ultimateSkill = 3, passiveSkill = 5, extraSkill = 6 };

struct SkillSystemCellVo : Object {
  enum Type : int { normal, ultimate, equipment };
  // Without a skill, this is the cell of a master: a hero who teaches the leader a secret art.
  SkillSystemCellVo(const Ref<User_pet>& hero, const Ref<User_skill>& skill, Type type, int career);

  Ref<User_pet> up;
  Ref<Base_skill> bs;
  Ref<Base_pet> bp;  // the hero's row, or the master's
  Ref<User_skill> skillUser;
  Type type;
  int career;
  int skillLv = 0;  // 0: not learned
  int putPos = 0;   // its slot, from 1
  int index = 0;    // its position among the hero's skills of its kind
  int pos = 0;      // its position among the masters
  int eid = 0;      // the piece of equipment that has it
  bool isSelect = false;

  bool isPutOn() const { return putPos != 0; }
  Ref<Base_wskill_lvup> MaxLV_Equip() const;  // the highest level of a leader's weapon skill; null for other heroes
  Ref<Base_wskill_lvup> BaseLvUp_Equip() const;
  Ref<SkillSystemCellVo> fresh() const;  // the skill as it is now; null: the hero has lost it
};
using SkillCells = std::vector<Ref<SkillSystemCellVo>>;

// The first three are empty for a career that the hero doesn't have.
SkillCells normalSkillsOf(const Ref<User_pet>& hero, int career);
SkillCells ultimatesOf(const Ref<User_pet>& hero, int career);
SkillCells awakeningsOf(const Ref<User_pet>& hero, int career);
Ref<SkillSystemCellVo> equipSkillOf(const Ref<User_pet>& hero, int career);
std::vector<SkillAwakeVo> awakeSlotsOf(const User_pet& hero);

Ref<Base_skill_aoyiopen> ultimateRuleOf(int pid);
std::string whenUltimateOpens(int pid);
inline std::string iconOf(const Base_skill& skill) { return "icon/skill/" + skill.urlPic; }
inline int careerOf(const User_pet& hero) { return hero.IsRole() ? hero.curCareer() : hero.base_Property()->career; }
inline bool hasSeveralCareers(const User_pet& hero) { return hero.IsRole() && hero.base_Property()->ListSkillProperty().size() > 1; }

struct SkillPanelV5_VO : Object {
  enum Type { Skill, JueXing };
  explicit SkillPanelV5_VO(Ref<User_pet> up, Type type = Skill) : up(std::move(up)), type(type) {}
  Ref<User_pet> up;
  Type type;
};

struct SkillPanelV5_CellVO : Object {
  SkillPanelV5_CellVO(Ref<SkillSystemCellVo> svo, int type, bool locked = false) : svo(std::move(svo)), type(type), isLockBD(locked) {}
  Ref<SkillSystemCellVo> svo;  // null: the leader's equipment has no skill for this career
  int type;                    // a SkillKind; passiveSkill for awakening
  bool isLockBD;
};

}  // namespace skills
