/*
 * Works out whether a mount or beast is for sale, what its next level costs and which skills it
 * brings, from the arguments alone. No state is kept between calls. The one outside input is
 * towerLayersPassed, which FloorBefore asks anew each time.
 */
#include "features/mounts/ports/Stable.h"

#include "data/heroes/User_pet.h"

#include <cmath>

namespace mounts {

Question<int()> towerLayersPassed;

bool StableRules::IsSold(const MountRow& row) {
  return row.vip == -1 && row.signId == -1 && row.firstRecharge == -1 && !row.isPokedex && !row.isHatch;
}
// A floor equal to the number passed counts as passed: with 30 passed, tower 30 gives 0 and tower
// 31 gives 31.
int StableRules::FloorBefore(const MountRow& row) { return row.tower > towerLayersPassed() ? row.tower : 0; }

// For factor 1 and level 1 this is 1 + 999 = 1000 before toInt. The factor also raises the
// exponent, so above level 1 doubling it more than doubles the cost.
int StableRules::levelCost(float factor, int lv) { return toInt(factor * (std::pow(float(lv), factor * .15f + 3.5f) + float(999 * lv))); }

Property StableRules::GetEquipRideProperty(const Ref<User_pet>& unit) {
  static constexpr std::pair<const char*, float StatValues::*> kinds[] = {{"hpM", &StatValues::hp},
                                                                          {"atkpM", &StatValues::pAtk},
                                                                          {"def_magem", &StatValues::mDef},
                                                                          {"atkpmageM", &StatValues::mAtk},
                                                                          {"defpm", &StatValues::pDef}};
  Property percent;
  if (!unit) return percent;
  for (const Ref<User_skill> skill : unit->Skills()) {
    const int kind = skill->BSkill() ? skill->BSkill()->skill_ride : 0;
    // skill_ride counts from 1 and the table from 0, so 3 picks def_magem. Only the first buff of
    // a skill is read.
    if (skill->IsOpen != 1 || kind < 1 || kind > int(std::size(kinds)) || skill->UserSkillBuffs().empty()) continue;
    const auto& [key, stat] = kinds[kind - 1];
    percent.*stat += float(as<int>(skill->UserSkillBuffs()[0]->Values()[key]));
  }
  return percent * .01f;
}

List<User_skill> StableRules::SetSkill(int skillId, int skillLv) { return {{make<User_skill>(skillLv, 0, skillId, 0)}}; }

List<User_skill> StableRules::SetSkillAll(const std::string& skills, const std::string& openFlags) {
  List<User_skill> all;
  for (const std::string& entry : split(skills)) {
    const Ref<User_skill> skill = make<User_skill>(1, 0, numberOf(entry, 0, 'L'), 0);
    // The number of skills added so far is the position of the flag: in the lists "205L3,206" and
    // "1,0", skill 206 gets 0.
    skill->IsOpen = numberOf(openFlags, int(all.size()));
    all.add(skill);
  }
  return all;
}

Ref<User_skill> StableRules::FindMaxRideSkill(const List<User_skill>& skills) {
  if (skills.empty()) return nullptr;
  Ref<User_skill> best = make<User_skill>();
  for (const Ref<User_skill> skill : skills)
    if (skill->skillid > best->skillid) best = skill;
  return best;
}

}  // namespace mounts
