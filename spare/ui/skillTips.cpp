/*
 * Writes the tip for one skill and fills the list of a hero's skills. Show picks between three
 * texts: not learned yet, at the highest level, or this level beside the next. Descriptions for
 * other levels come from infoAt, and the levels needed come from two tables. UpdateUI builds
 * temporary skill records for the cells to draw.
 */
#include "spare/ui/skillTips.h"

#include "data/heroes/HeroTables.h"
#include "services/Language.h"
#include "ui/lists/showList.h"
#include "ui/panels/TipPetHeroSkillCell.h"

DESCRIBE("Tip_Skill", Tip_Skill, SimpleSkillTip);
DESCRIBE("TipSkillInfo", TipSkillInfo, SimpleSkillTip);
DESCRIBE("TipPetSkillInfo", TipPetSkillInfo, void, tableView);

// Info describes a skill at its own level, so a temporary copy with another level gives that
// level's text and leaves the player's skill alone.
static std::string infoAt(const User_skill& skill, int lv) { return User_skill(lv, skill.pid, skill.skillid, skill.equip).Info(); }

void TipSkillInfo::Show(const User_skill& uSkill, Vec2 above) {
  constexpr int highestLv = 20;
  // The skill must have its base row, which is read without a check.
  const int sort = uSkill.BSkill()->sort, lv = uSkill.lv;
  const std::string title = uSkill.BSkill()->name + "  L" + text(lv);
  const auto opens = HeroTables::ListBaseSkillOpen.first([&](const Base_skill_open& row) { return row.sort == sort && row.type == 0; });
  // At level 7 this finds the row for level 8. With no such row the skill counts as fully learned,
  // so next is read below only when it exists.
  const auto next = HeroTables::ListBaseSkillLv.first([&](const Base_skill_lv& row) { return row.sort == sort && row.lv == lv + 1; });
  // Level 0 has no text of its own to show, so level 1's is used with the level at which it is
  // learned; without an opening row that note stays empty.
  if (lv == 0) setInfo(title, infoAt(uSkill, 1), opens ? "(" + say("Skills/learnedAt", opens->lv) + ")" : "");
  else if (lv >= highestLv || !next) setInfo(title, uSkill.Info(), say("Skills/highestLevel"));
  else
    setInfo(title, say("Skills/infoAndNext", uSkill.Info(), infoAt(uSkill, lv + 1)), "(" + say("Skills/nextLevelAt", next->pet_lv) + ")");
  hangAbove(object().box, above);
}

void TipPetSkillInfo::UpdateUI() {
  // Every skill is shown as it would be at this level, not as the player has it.
  constexpr int previewLv = 60;
  std::vector<Any> skills;
  if (const Ref<Base_pet> hero = Data())
    for (const Ref<Base_skill> skill : hero->GetListSkills(hero->career))
      skills.emplace_back(make<User_skill>(previewLv, hero->id, skill->id, 0));
  // Also runs without a hero: the list is then given no skills.
  showList<TipPetHeroSkillCell>(tableView, skills);
}
