// What a skill's next level costs, what stands in its way, and the request. All panels raise by these rules.
#pragma once
#include "features/skills/records.h"
#include "net/api.h"
#include "ui/popups/pieces.h"

namespace skills {

struct SkillPrice {
  int gold = 0, spar = 0;
  std::string materials;
  std::string all() const;  // as a list of costs
};

int topLevelOf(const SkillSystemCellVo& skill);
Ref<Base_skill_open> openRuleOf(const User_pet& hero, const Base_skill& skill);  // when he learns it
std::string whyLocked(const SkillSystemCellVo& skill);            // what opens one that he hasn't; empty: nothing is in the way
std::string whyPageClosed(const User_pet& hero, int page);        // the same of a page that an awakening is learned into, from 0
int heroLevelFor(int skillLv);                                    // the level from which a hero can raise a skill of this level
SkillPrice priceOf(const SkillSystemCellVo& skill);               // nothing at the top level
bool mayRaise(const SkillSystemCellVo& skill, bool tell = true);  // tell: he reads the first reason why not
bool holdsMaterials(const SkillSystemCellVo& skill, bool tell = true);
void raise(const SkillSystemCellVo& skill, Reply then);
bool celebrate(const Json& reply, const Base_skill& raised);  // banner, sound and the tutorial's next step; false: it has failed

}  // namespace skills
