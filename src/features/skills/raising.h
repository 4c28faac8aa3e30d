// The cost and the conditions of a skill's next level, and the request for it. hero/lists.h has rules of its own, with skill points.
#pragma once
#include "features/skills/records.h"
#include "net/api.h"
#include "ui/popups/pieces.h"

namespace skills {

struct SkillPrice {
  int gold = 0, spar = 0;
  std::string materials;
  std::string all() const;  // all costs as one list
};

int topLevelOf(const SkillSystemCellVo& skill);
Ref<Base_skill_open> openRuleOf(const User_pet& hero, const Base_skill& skill);  // the rule that says when the hero learns the skill
std::string whyLocked(const SkillSystemCellVo& skill);                           // what the hero lacks to open the skill; empty: nothing
std::string whyPageClosed(const User_pet& hero, int page);        // what the hero lacks for this awakening slot, from 0; empty: nothing
int heroLevelFor(int skillLv);                                    // the level from which a hero can raise a skill of this level
SkillPrice priceOf(const SkillSystemCellVo& skill);               // empty at the top level
bool mayRaise(const SkillSystemCellVo& skill, bool tell = true);  // tell: shows the first reason against it
bool holdsMaterials(const SkillSystemCellVo& skill, bool tell = true);
void raise(const SkillSystemCellVo& skill, Reply then);
bool celebrate(const Json& reply, const Base_skill& raised);  // shows banner and tip, plays the sound; false: raising failed

}  // namespace skills
