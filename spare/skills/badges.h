// Red dots for skills that can be raised or learned. No branch of the tree has them yet.
#pragma once
#include "data/heroes/User_skill.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace skills {

// A rule about one of a hero's skills of one career; positions count from 0.
struct Node_OfSkill : Node_Red {
  Node_OfSkill(std::string name, int career, int position, int pid)
      : Node_Red(std::move(name)), career(career), position(position), pid(pid) {}
  const int career, position, pid;
  Ref<User_pet> heroInLineup() const;
  const SkillStatuVo* ofCareer(const std::map<int, SkillStatuVo>& skills) const;
};

struct Node_SkillCanUpgrade : Node_OfSkill {
  using Node_OfSkill::Node_OfSkill;
  bool GetSelfRed() override;
};
struct Node_SkillAoyiCanUpgrade : Node_OfSkill {
  using Node_OfSkill::Node_OfSkill;
  bool GetSelfRed() override;
};
struct Node_SkillAwakeUpgrade : Node_OfSkill {
  using Node_OfSkill::Node_OfSkill;
  bool SetOpenSelf() override { return redV2()->IsOpen(BtnFuncCellType::w武将); }
  bool GetSelfRed() override;
};

}  // namespace skills
