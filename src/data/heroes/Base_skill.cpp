#include "data/heroes/Base_skill.h"

#include <algorithm>

#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "services/Language.h"

DESCRIBE("base_skill", Base_skill, void, id, buffIds, damageIds, buffOptionIds, name, name2, state, state_info, type, atk_type, data_type,
         data, data_up, cd, AttackTargetType, atkDis, cost_sp, fight, urlPic, info, sort, info2, SetLv, parent_id, skill_ride, upneedgold,
         upneeditem, maxlv, upgetlv, info_num);
DESCRIBE("base_skill_damage", Base_skill_damage, void, id, buffIds, data_type, data, hitRecover_Hit, Percentage);
DESCRIBE("base_skill_open", Base_skill_open, void, id, lv, type, num, sort, role, position, grow, upgrade);
DESCRIBE("base_skill_lv", Base_skill_lv, void, lv, sort, pet_lv);
DESCRIBE("base_skill_tactics", Base_skill_tactics, void, id, name, skills, info, property, urlPic, openlv, skillNum, CD);
DESCRIBE("base_skill_tactics_open", Base_skill_tactics_open, void, index, pos, openlv);
DESCRIBE("base_skill_aoyiopen", Base_skill_aoyiopen, void, id, pid, type, property, info, video);
DESCRIBE("base_skill_awake_pet", Base_skill_awake_pet, void, id, position, open_lv, open_upgrade);
DESCRIBE("base_skill_awakeopen", Base_skill_awakeopen, void, pid, needLv, price, openSkill);
DESCRIBE("base_skill_awake_back", Base_skill_awake_back, void, lv, cost_back, cost_lock);
DESCRIBE("base_skill_point", Base_skill_point, void, id, name, urlPic);
DESCRIBE("base_wskill_lvup", Base_wskill_lvup, void, id, lv, skillCost, resource);
DESCRIBE("base_pet_skill", Base_pet_skill, void, id, name, info);
DESCRIBE("base_skill_lvup", Base_skill_lvup, void, lead, career, heroType, quality, type, lv, skillCost, resource, ratio, reviveOp);
DESCRIBE("base_skill_fight", Base_skill_fight, void, id, hurts);
DESCRIBE("base_skill_buff", Base_skill_buff, void, id, name, type, isOverride, skill, trigger, ratio, ratio_up, data_type, lv, grade,
         urlPic, data, data_up, duration, duration_up, freq, freq_up, cd, cd_up, eff1, eff2, eff3, eff4, eff5, eff6, introduce, info);
DESCRIBE("base_skill_bufftype", Base_skill_bufftype, void, id, name, type, state, type_describe, urlPic, info);

const std::vector<std::vector<int>>& Base_skill::BuffOptionIdList() const {
  return options([&] {
    std::vector<std::vector<int>> all;
    for (const std::string& group : split(buffOptionIds, '|')) all.push_back(listOf<int>(group));
    return all;
  });
}

int Base_skill::fightPart(size_t index) const {
  const std::vector<int> parts = listOf<int>(fight);
  return index < parts.size() ? std::max(0, parts[index]) : 0;
}

// Returns a level's entry in a list. Passive skills start at level 0. The last entry is for all further levels, too.
std::string Base_skill::step(const std::string& text, char at, int lv) const {
  const std::vector<std::string> steps = split(text, at);
  if (steps.empty()) return "";
  return steps[std::min(size_t(std::max(0, type == 5 ? lv : lv - 1)), steps.size() - 1)];
}

int Base_skill::GoldGet(int lv) const { return as<int>(step(upneedgold, ',', lv)); }

std::string Base_skill::ResourcesGet(int lv, int pid) const {
  std::vector<std::string> entries = split(step(upneeditem, '|', lv));
  for (std::string& entry : entries) {
    const std::vector<std::string> parts = split(entry, ':');
    entry = parts[0] + ":" + text(parts.size() > 1 ? as<int>(parts[1]) : 0);
  }
  return heroResources(join(entries), pid);
}

int Base_skill::ExpGet(int lv) const {
  const std::vector<float> parts = listOf<float>(upgetlv);
  return parts.size() < 2 ? 0 : toInt(parts[1] * float(lv - 1) + parts[0]);
}

std::string heroResources(std::string_view text, int pid) {
  std::vector<std::string> entries = split(text);
  for (std::string& entry : entries)
    if (entry.starts_with("wh:")) entry.replace(0, 2, format("wh_{0}", pid));
  return join(entries);
}
std::string Base_wskill_lvup::Resource(int pid) const { return heroResources(resource, pid); }

static Ref<Base_grow> growRow(int grow) {
  return HeroTables::ListBaseGrow.first([&](const Base_grow& row) { return row.grow == grow; });
}

std::string Base_skill_open::InfoTip(const Ref<User_pet>& hero) const {
  if ((hero ? hero->lv : 0) < lv) return hero ? hero->tooYoungFor(lv) : say("Skills/needsHeroLevel", lv);
  if ((hero ? hero->grow : 0) < grow)
    if (const Ref<Base_grow> row = growRow(grow)) return say(TextId(1061 + row->star_type), row->star);
  return (hero ? hero->upgrade : 0) < upgrade ? say("Skills/needsGrade", upgrade) : "";
}

std::string Base_skill_open::InfoSkillIcon() const {
  if (lv >= 1) return say("Skills/level", lv);
  if (grow >= 1)
    if (const Ref<Base_grow> row = growRow(grow)) return say(TextId(1068 + row->phase), grow);
  return upgrade >= 1 ? say("Heroes/grade", upgrade) : "";
}
