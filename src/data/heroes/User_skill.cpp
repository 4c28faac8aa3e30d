/*
 * Joins a skill's ids and level with the rows of HeroTables to answer what the skill does, and
 * turns server texts into lists of skills. User_skill looks up its row on demand and builds
 * damage, buffs, numbers and finally the description from it. These are kept in Memos, so a level
 * changed after they were read needs UpdateData(). SkillStatuVo first gets its list from the
 * hero's table or a server text; raised levels and awakened skills are then laid over it by index.
 */
#include "data/heroes/User_skill.h"

#include <algorithm>

#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "data/stats/Formula.h"
#include "engine/core/log.h"
#include "services/Language.h"

DESCRIBE("User_skill", User_skill, void, id, uid, skillid, lv);

static std::string coloured(std::string_view text) { return format("<color=#FF6400FF>{0}</color>", text); }

// --- damage, and numbers in descriptions

Ref<Base_skill_damage> User_skill_damage::BaseDamage() const { return HeroTables::ListBaseSkillDamage.find(bid); }

User_skill_info::User_skill_info(const Json& jd, int lv)
    : num_org(as<float>(jd["data"])), num_up(as<float>(jd["data_up"])), lv(lv), suffix(jd["suffix"].text()) {}
std::string User_skill_info::ToString() const { return coloured(text(GetValue()) + suffix); }

// --- the skill

const Ref<Base_skill>& User_skill::BSkill() const {
  // UpdateData() doesn't drop this row, so skillid must be final before the first successful
  // lookup.
  return bSkill.found([&] { return HeroTables::ListBaseSkill.find(skillid); });
}

void User_skill::UpdateData() {
  buffs.drop();
  infos.drop();
  info.drop();
}

float User_skill::Data() const {
  // A number set through Data(float) wins and needs no row; only with neither is the answer -1.
  // For data 100, data_up 20 and level 3, lvUp() is 2 and the result 140.
  if (!BSkill() && !data) return -1;
  return data([&] { return as<float>(BSkill()->data) + as<float>(BSkill()->data_up) * float(lvUp()); });
}

Stats User_skill::GetLvProperty(Stats& bProperty, int roleType) const { return Formula::Formula_PRO(bProperty, lv, roleType); }

const List<User_skill_damage>& User_skill::DamageList() const {
  return damages([&] {
    List<User_skill_damage> all;
    if (BSkill())
      for (const int id : listOf<int>(BSkill()->damageIds)) all.add(make<User_skill_damage>(id, AtkHurtType()));
    return all;
  });
}
Ref<User_skill_damage> User_skill::Damage(int id) const {
  for (const Ref<User_skill_damage> damage : DamageList())
    if (damage->bid == id) return damage;
  return nullptr;
}

// Returns the skill's own buffs, its optional buffs and the buffs of its damage, without duplicates.
const List<User_skill_buff>& User_skill::UserSkillBuffs() const {
  return buffs([&] {
    List<User_skill_buff> all;
    // Compares bid alone and sees the list as it grows, so an id repeated within one group is
    // dropped too. The first one found keeps its place in the order.
    const auto isThere = [&](int id) {
      return std::ranges::any_of(all.all, [&](const Ref<Object>& buff) { return static_cast<User_skill_buff&>(*buff).bid == id; });
    };
    const auto add = [&](const std::vector<int>& ids) {
      for (const int id : ids)
        if (!isThere(id)) all.add(make<User_skill_buff>(lv, id));
    };
    if (!BSkill()) return all;
    add(BSkill()->BuffIds());
    for (const std::vector<int>& group : BSkill()->BuffOptionIdList()) add(group);
    for (const Ref<User_skill_damage> damage : DamageList()) add(damage->BuffIds());
    return all;
  });
}

const std::vector<std::pair<std::string, User_skill_info>>& User_skill::DicUserSkillInfo() const {
  return infos([&] {
    std::vector<std::pair<std::string, User_skill_info>> all;
    if (BSkill() && !BSkill()->info_num.empty())
      for (const auto& [key, value] : Json::parse(BSkill()->info_num).members()) all.emplace_back(key, User_skill_info(value, lv));
    return all;
  });
}

const std::string& User_skill::Info() const {
  return info([&] {
    if (!BSkill()) return std::string();
    std::string words = BSkill()->info;
    const auto put = [&](const std::string& mark, const std::string& value) { words = replaced(words, mark, coloured(value)); };
    words = replaced(words, "#typename#", Property::GetFieldName(BSkill()->atk_type == 0 ? PropertyField::PAtk : PropertyField::MAtk));
    // For other data types the mark stays in the text unfilled.
    if (BSkill()->data_type == 0 || BSkill()->data_type == 1) put("#s_cd#", decimals(CD(), 1, 1) + say("Time/seconds"));
    for (const Ref<User_skill_buff> buff : UserSkillBuffs()) {
      // For buff 12 the mark begins with "{b_12_#", so its ratio stands in the text as
      // "{b_12_#ratio#}".
      const std::string mark = "{b_" + text(buff->bid) + "_#";
      if (words.find(mark) == std::string::npos) continue;
      put(mark + "ratio#}", text(buff->Ratio() * 100));
      put(mark + "cd#}", text(buff->CD()));
      put(mark + "w_duration#}", text(buff->Duration()));
      put(mark + "freq#}", text(buff->Frequence()));
      for (const auto& [key, value] : buff->Values().members()) {
        // A nested parameter joins both keys: b inside a fills "{b_12_#a_b#}" for buff 12. The
        // outer object has no mark of its own.
        for (const auto& [inner, each] : value.members()) put(mark + key + "_" + inner + "#}", each.text());
        if (!value.isObject()) put(mark + key + "#}", value.text());
      }
    }
    // The braced form must go first because it contains the short one: with key n, replacing "#n#"
    // first would leave "{info_" and "}" standing around the number.
    for (const std::string_view form : {"{info_#%#}", "#%#"})
      for (const auto& [key, number] : DicUserSkillInfo())
        words = replaced(words, replaced(std::string(form), "%", key), number.ToString());
    return words;
  });
}

std::string User_skill::BuffInfo() const {
  std::string all;
  for (const Ref<User_skill_buff> buff : UserSkillBuffs()) all += buff->Info() + "  ";
  return all;
}

Ref<Base_skill_open> User_skill::GetBaseOpen(int pos) const {
  const Ref<Base_pet> hero = HeroTables::SelectFirstBase(pid);
  return hero ? HeroTables::ListBaseSkillOpen.first(
                    [&](const Base_skill_open& row) { return row.role == hero->lead && row.position == pos; })
              : nullptr;
}
std::string User_skill::GetBaseOpenTip(int pos) const {
  const Ref<Base_skill_open> row = GetBaseOpen(pos);
  return row ? row->InfoTip(nullptr) : "";
}
std::string User_skill::GetBaseOpenSkillIconInfo(int pos) const {
  const Ref<Base_skill_open> row = GetBaseOpen(pos);
  return row ? row->InfoSkillIcon() : "";
}

// --- tactics

Ref<Base_skill_tactics> User_skill_tactics::BaseTactics() const { return HeroTables::ListBaseSkillTactics.find(tid); }

const List<User_skill>& User_skill_tactics::Skills() const {
  return skills([&] {
    List<User_skill> all;
    // Level -1 makes lvUp() 0, so Data() of these skills is the row's number without growth. Equip
    // 0 lies outside the places in a hero's list, which start at 1.
    if (const Ref<Base_skill_tactics> row = BaseTactics())
      for (const int id : listOf<int>(row->skills)) all.add(make<User_skill>(-1, pid, id, 0));
    return all;
  });
}

// Type 5 counts as passive. A skill without a row has type -1 and so passes as a main skill. Among
// several matches, the first in the tactic's row wins.
Ref<User_skill> User_skill_tactics::firstSkill(bool passive) const {
  for (const Ref<User_skill> skill : Skills())
    if ((skill->Type() == 5) == passive) return skill;
  return nullptr;
}

std::string User_skill_tactics::Info() const {
  std::string words = BaseTactics() ? BaseTactics()->info : "";
  for (const Ref<User_skill> skill : Skills()) words = replaced(words, "#s_" + text(skill->skillid) + "#", skill->Info());
  return words;
}

// --- texts from the server and the tables

User_skill_pointData::User_skill_pointData(std::string_view data) {
  const std::vector<std::string> parts = split(data, ':');
  if (parts.size() == 2) {
    id = as<int>(parts[0]);
    num = as<int>(parts[1]);
  }
}
Ref<Base_skill_point> User_skill_pointData::BaseData() const { return HeroTables::ListBaseSkillPoint.find(id); }

AoyiStatus::AoyiStatus(std::string_view data) {
  const std::vector<std::string> parts = split(data, ':');
  // A text of another shape keeps career 0, no states and pos -1, and GetCurStatus() then returns
  // 0 for every slot.
  if (parts.size() == 3) {
    career = as<int>(parts[0]);
    status = listOf<int>(parts[1]);
    pos = as<int>(parts[2]);
  }
}

void SkillStatuVo::SetDataNormal(const User_pet& hero) {
  const Ref<Base_Property> row = hero.base_Property();
  if (!row) return;
  career = row->career;
  int place = 0;
  // A skill with SetLv 1 takes the hero's level, others start at 1. Skills are appended, so a list
  // that is already filled grows.
  for (const Ref<Base_skill> skill : row->GetListSkills(career))
    listUser.add(make<User_skill>(skill->SetLv == 1 ? hero.lv : 1, hero.pid, skill->id, ++place));
}

void SkillStatuVo::SetData(int type, std::string_view data, const Base_pet& row) {
  const std::vector<std::string> parts = split(data, ':');
  // Without a colon the career comes from the row and the whole text is read as levels and slots.
  // "1:5,5,1#0,1,2" gives career 1, levels 5, 5, 1 and slots 0, 1, 2.
  career = parts.size() > 1 ? as<int>(parts[0]) : row.career;
  const std::vector<std::string> lists = split(parts.empty() ? "" : parts.back(), '#');
  const std::vector<int> levels = listOf<int>(lists.empty() ? "" : lists[0]);
  if (lists.size() > 1) putOns = split(lists[1]);
  const SkillsByCareer& all = type == 3 ? row.ListSkillAoyiProperty() : type == 5 ? row.ListSkillAwakeProperty() : row.ListSkillProperty();
  const auto skills = all.find(career);
  if (skills == all.end()) return;
  // Levels are matched to the career's skills by position, and the shorter list ends the pairing:
  // with two levels for three skills, the third is not added.
  for (size_t i = 0; i < std::min(levels.size(), skills->second.size()); ++i) {
    const Ref<User_skill> skill = make<User_skill>(levels[i], row.id, skills->second[i]->id, int(i) + 1);
    if (i < putOns.size()) skill->pos = as<int>(putOns[i]);
    listUser.add(skill);
  }
}

void SkillStatuVo::takeLevels(const SkillStatuVo& raised) {
  if (raised.career != career) return;
  putOns = raised.putOns;
  for (size_t i = 0; i < std::min(listUser.size(), raised.listUser.size()); ++i) {
    listUser[i]->pos = raised.listUser[i]->pos;
    // Skills with SetLv 1 keep the level they have, which SetDataNormal() took from the hero. For
    // the others a level of 0 is lifted to 1.
    if (listUser[i]->BSkill()->SetLv != 1) listUser[i]->lv = std::max(1, raised.listUser[i]->lv);
  }
}

Ref<Base_skill> SkillAwakeVo::BSkill() const { return HeroTables::ListBaseSkill.find(skillid); }

// A skill that the hero has learned in a slot replaces the one in the hero's row.
void SkillStatuVo::SetAwakeSkillData(std::string_view data, const Base_pet& row, std::string_view skillAwakeid) {
  // Empties listAwake alone. listUser must already be filled, since the ids below are laid over it
  // by index.
  Clear();
  const std::vector<std::string> parts = split(data, ':'), lists = split(parts.size() > 1 ? parts[1] : "", '#');
  if (lists.size() < 2) return;
  career = as<int>(parts[0]);
  const std::vector<int> levels = listOf<int>(lists[0]), places = listOf<int>(lists[1]), ids = listOf<int>(skillAwakeid);
  // A mismatch is only logged; the loop then stops at the shortest of the three lists.
  if (levels.size() != ids.size()) logError("技能等级长度与服务端字段skillawakeid长度不一");
  for (size_t i = 0; i < std::min({levels.size(), places.size(), ids.size()}); ++i) {
    listAwake.push_back({places[i], ids[i], levels[i], row.id});
    // Id 0 leaves the skill from the hero's row in place: "101,0,103" changes the first and third
    // skills only.
    if (i < listUser.size() && ids[i]) listUser[i]->skillid = ids[i];
  }
}
