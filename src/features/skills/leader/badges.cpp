// A skill that has opened to the leader has a red dot until the player taps it: root/role/skill/career_1/skill_2, or skillAoyi_0 for a
// secret art.
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "features/skills/leader/cells.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/badges/looks.h"

namespace skills {
namespace {

// Both the tree and newsOf take the name from here, so they can't drift apart. Position 2 gives
// skill_2 for a normal skill and skillAoyi_2 for another type.
std::string nodeOf(int type, int position) { return (type == SkillSystemCellVo::normal ? "skill_" : "skillAoyi_") + text(position); }

struct Node_RoleSkillLooked : Node_Of<BtnFuncCellType::z主角技能> {
  Node_RoleSkillLooked(std::string name, int type, int career, int position)
      : Node_Of(std::move(name)), type(type), career(career), position(position) {}
  const int type, career, position;
  // Either source is enough for a dot: the server's mark or a skill not yet looked at.
  bool GetSelfRed() override { return serverRed || RoleSkillLook::isNew(type, career, position); }
};

// Hangs a node named click under each skill, such as career_1/skill_2/click. The position is the
// index in that career's list, counted from 0.
void addDots(Node_Red& all, int type, const SkillsByCareer& skills) {
  for (const auto& [career, ofCareer] : skills)
    for (int position = 0; position < int(ofCareer.size()); ++position)
      all.add("career_" + text(career))->add(nodeOf(type, position))->add<Node_RoleSkillLooked>("click", type, career, position);
}

const RedBranch openedDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  const Ref<Node_Red> all = root.add("role")->add("skill");
  for (const Ref<Base_pet> row : PetPort::ListBase()) {
    if (!row->lead) continue;
    addDots(*all, SkillSystemCellVo::normal, row->ListSkillProperty());
    addDots(*all, SkillSystemCellVo::ultimate, row->ListSkillAoyiProperty());
  }
  // Changes to other heroes are ignored; just the hero whose pid is the player's roleId can bring
  // new dots here.
  port<PetPort>()->CheckForUserPetAction = {&reds, [](const Ref<User_pet>& hero, const Json& now) {
                                              if (hero->pid == loadedPlayer()->roleId) RoleSkillLook::CheckUserPetData(*hero, now);
                                            }};
}};

}  // namespace

std::string newsOf(const SkillSystemCellVo& skill) {
  // Equipment has no branch in the tree above, so it gets no path. A normal skill of career 1 at
  // index 2 gives root/role/skill/career_1/skill_2/click.
  if (skill.type == SkillSystemCellVo::equipment) return "none";
  return format("root/role/skill/career_{0}/{1}/click", skill.career, nodeOf(skill.type, skill.index));
}

}  // namespace skills
