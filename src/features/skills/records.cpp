/*
 * Builds the records that the skill pages and the raising rules work with. Each list function
 * reads the hero's state for one career and makes new records on every call, so a record is a
 * snapshot that doesn't follow later changes. Whoever keeps one calls fresh to get its current
 * counterpart. Rows are compared by their bs reference, not by id.
 */
#include "features/skills/records.h"

#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "services/Language.h"

namespace skills {

DESCRIBE("zelq.ui.hero.SkillSystemCellVo", SkillSystemCellVo, void, career, skillLv, putPos, index, pos, eid, isSelect);

// MaxLV_Equip relies on this order: the first row found for a skill is its highest level.
static const Table<Base_wskill_lvup> weaponLevels{"base_wskill_lvup", "lv DESC"};

// The skill may be null, as it is for masters; bs, level and slot then keep their defaults. The
// hero must not be null, because its base data is read at once.
SkillSystemCellVo::SkillSystemCellVo(const Ref<User_pet>& hero, const Ref<User_skill>& skill, Type type, int career)
    : up(hero), bp(hero->BasePet()), skillUser(skill), type(type), career(career) {
  if (skill) {
    bs = skill->BSkill();
    skillLv = skill->lv;
    putPos = skill->pos;
  }
}

Ref<Base_wskill_lvup> SkillSystemCellVo::MaxLV_Equip() const {
  return up->IsRole() ? weaponLevels.first([&](const Base_wskill_lvup& row) { return row.id == bs->id; }) : nullptr;
}

// Null for heroes other than the leader, and when the table has no row for exactly this level.
Ref<Base_wskill_lvup> SkillSystemCellVo::BaseLvUp_Equip() const {
  return up->IsRole() ? weaponLevels.first([&](const Base_wskill_lvup& row) { return row.id == bs->id && row.lv == skillLv; }) : nullptr;
}

// Builds the lists again and returns the record with the same bs. Null means that the hero no
// longer has the skill in this career.
Ref<SkillSystemCellVo> SkillSystemCellVo::fresh() const {
  if (type == equipment) return equipSkillOf(up, career);
  for (const auto kind : {normalSkillsOf, ultimatesOf, awakeningsOf})
    for (const Ref<SkillSystemCellVo>& now : kind(up, career))
      if (now->bs == bs) return now;
  return nullptr;
}

static SkillCells cellsOfState(const Ref<User_pet>& hero, const std::map<int, SkillStatuVo>& states, int career,
                               SkillSystemCellVo::Type type) {
  SkillCells cells;
  const auto state = states.find(career);
  if (state == states.end()) return cells;
  int index = 0;
  for (const Ref<User_skill> skill : state->second.listUser) {
    if (skill->BSkill()) cells.emplace_back(make<SkillSystemCellVo>(hero, skill, type, career))->index = index;
    // Counts entries without base data too, so index stays the place in the hero's own list: if
    // the second of three has none, the third still gets index 2.
    ++index;
  }
  return cells;
}

SkillCells normalSkillsOf(const Ref<User_pet>& hero, int career) {
  return cellsOfState(hero, hero->DicSkillNormal(), career, SkillSystemCellVo::normal);
}
SkillCells ultimatesOf(const Ref<User_pet>& hero, int career) {
  return cellsOfState(hero, hero->DicSkillAoyi(), career, SkillSystemCellVo::ultimate);
}
// Awakenings are marked as normal, so code that must tell them apart has to compare with this
// list.
SkillCells awakeningsOf(const Ref<User_pet>& hero, int career) {
  return cellsOfState(hero, hero->DicSkillAwake(), career, SkillSystemCellVo::normal);
}

// Returns the skill of the hero's first piece of equipment that has one, or null if that piece is for another career.
Ref<SkillSystemCellVo> equipSkillOf(const Ref<User_pet>& hero, int career) {
  for (const Ref<User_equip> piece : hero->Equips()) {
    const Ref<Base_equip> row = piece->BaseEquip();
    if (!row || row->skillid.empty()) continue;
    if (row->career != career || row->ListSkillID().empty()) return nullptr;
    // Equipment has no User_skill, so one is made from the piece's level, with position 0 because
    // it sits in no slot. The eid below is what raise sends to name the piece.
    const auto skill = make<User_skill>(piece->skillLv, hero->pid, row->ListSkillID()[0]->id, 0);
    const auto cell = make<SkillSystemCellVo>(hero, skill, SkillSystemCellVo::equipment, career);
    cell->eid = piece->id;
    return cell;
  }
  return nullptr;
}

// Looks under the hero's base career and not under a chosen one. The result is a copy, so changing
// it leaves the hero as it was.
std::vector<SkillAwakeVo> awakeSlotsOf(const User_pet& hero) {
  const auto state = hero.DicSkillAwake().find(hero.base_Property()->career);
  return state == hero.DicSkillAwake().end() ? std::vector<SkillAwakeVo>() : state->second.listAwake;
}

Ref<Base_skill_aoyiopen> ultimateRuleOf(int pid) {
  return HeroTables::BaseSkilAoyiOpen.first([&](const Base_skill_aoyiopen& row) { return row.pid == pid; });
}

// An art without a rule is reported as not open, which makes a missing row count as closed here,
// unlike in whyPageClosed.
std::string whenUltimateOpens(int pid) {
  const Ref<Base_skill_aoyiopen> rule = ultimateRuleOf(pid);
  return rule ? rule->infoGet() : say("Skills/notOpen");
}

}  // namespace skills
