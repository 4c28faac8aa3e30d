/*
 * Answers what a hero can do next: gain a level, be summoned, gain a star or raise a skill. The
 * functions keep no state. They look up the table row of the next step and compare it with the
 * hero, the bag and the loaded player, and the role often has columns or rules of its own. Many of
 * them read base_Property() without a null test, so the hero must have that row.
 */
#include "data/heroes/HeroProgress.h"

#include <algorithm>

#include "data/GameConfig.h"
#include "data/columns.h"
#include "data/equipment/EquipPort.h"
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"

// --- levels

static Ref<Base_exp> levelRow(int lv) {
  return HeroTables::ListBaseExp.first([&](const Base_exp& row) { return row.lv == lv; });
}

HeroProgress::LevelState HeroProgress::CheckMaxLv(const User_pet& hero) {
  const int quality = hero.base_Property()->quality;
  const Ref<Base_pet_grade> grade = HeroTables::GetPetGrade(hero.pet_upgrade, quality);
  // The grade row holds the level at which the grade stops. If that is 20, a hero of level 19 can
  // rise and one of level 20 needs the next grade. Level 0 or a missing row sets no limit.
  if (hero.lv == 0 || !grade || hero.lv != grade->lv) return canRise;
  return HeroTables::GetPetGrade(hero.pet_upgrade + 1, quality) ? needsGrade : highest;
}

int HeroProgress::GetAchieveLvExp(int lv, bool isRole) {
  const Ref<Base_exp> row = levelRow(lv);
  return !row ? 0 : isRole ? row->exp2 : row->pexp2;
}

std::optional<ExpInfo> HeroProgress::GetExpInfo(int total, bool role) {
  const auto reach = role ? &Base_exp::exp2 : &Base_exp::pexp2, span = role ? &Base_exp::exp : &Base_exp::pexp;
  // Relies on rows in rising order. If levels 1, 2 and 3 are reached at 0, 100 and 250, a total of
  // 130 finds level 3 and gives level 2 with 130 - 100 = 30 gained. A total of 250 finds nothing
  // here, and the next search returns level 3 as the last one. A larger total matches neither
  // search and gives no result.
  const Ref<Base_exp> next = HeroTables::ListBaseExp.first([&](const Base_exp& row) { return row.*reach > total; });
  const Ref<Base_exp> last = next ? next : HeroTables::ListBaseExp.first([&](const Base_exp& row) { return row.*reach >= total; });
  if (!last) return {};
  // The table may go on after the highest level allowed. A total that points past the row after
  // PET_LV_MAX is shown as a full bar at PET_LV_MAX.
  if (const Ref<Base_exp> top = levelRow(GameConfig::PET_LV_MAX + 1); top && last->lv > top->lv)
    return ExpInfo{(*top).*span, (*top).*span, GameConfig::PET_LV_MAX};
  if (!next) return ExpInfo{(*last).*span, (*last).*span, last->lv};  // full: there is no further level
  return ExpInfo{total - GetAchieveLvExp(next->lv - 1, role), (*next).*span, next->lv - 1};
}

std::pair<int, int> HeroProgress::GetFormatPetExp(const User_pet& hero, int limitLv) {
  // A limit below the hero's level chooses the row: a hero of level 30 with limit 20 gets the need
  // of level 21. Limits of -1 or above the hero's level have no effect.
  const int next = std::min(GameConfig::PET_LV_MAX, (limitLv == -1 || limitLv > hero.lv ? hero.lv : limitLv) + 1);
  const Ref<Base_exp> row = levelRow(next);
  return {hero.exp, !row ? 0 : hero.IsRole() ? row->exp : row->pexp};
}

std::optional<std::string> HeroProgress::costOfLevel(const User_pet& hero, int lv) {
  const Base_Property& row = *hero.base_Property();
  // lvup_type chooses the price table: non-zero looks up by level alone, zero by level and
  // quality.
  if (const Ref<Base_exp_part> level = row.lvup_type != 0 ? HeroTables::GetBaseExpPart(lv) : nullptr) return level->cost;
  if (const Ref<Base_exp> level = row.lvup_type == 0 ? HeroTables::GetBaseExp(lv, row.quality) : nullptr) return level->cost;
  return {};
}

bool HeroProgress::IsHeroCanLvUp(const User_pet& hero) {
  const int next = hero.lv + 1;
  const Ref<Base_pet_grade> grade = HeroTables::GetPetGrade(hero.pet_upgrade, hero.base_Property()->quality);
  if (next > GameConfig::PET_LV_MAX || (grade && grade->lv < next)) return false;
  return port<ItemPort>()->Holds(costOfLevel(hero, next).value_or(""));
}

// The price of a level for a career. A single price is for all careers.
static std::string costForCareer(int career, const Base_exp& level) {
  // Careers count from 1, so career 2 takes the piece at index 1: "b" of "a|b|c".
  return level.Cost().size() == 1 ? level.cost : pieceOf(level.cost, career - 1, '|');
}

int HeroProgress::IsHeroExpCostEnough(int career, const Base_exp& level) {
  // The first entry that isn't held decides the answer, so the order of the price list matters if
  // both gold and an item are missing.
  for (const std::string& entry : split(costForCareer(career, level)))
    if (!port<ItemPort>()->Holds(entry)) return entry.find("gold") == std::string::npos ? 1 : 0;
  return -1;
}

bool HeroProgress::IsHeroCanAddExp(const User_pet& hero, bool hasBottles) {
  const Ref<User_pet> role = port<UserPort>()->Role();
  const Ref<Base_exp> next = levelRow(hero.lv + 1);
  // The hero has to be placed and more than 4 levels behind the role. With a role of level 20, a
  // hero of level 15 passes and one of level 16 doesn't.
  if (hero.position <= 0 || !role || role->lv - hero.lv <= 4 || hero.lv >= GameConfig::PET_LV_MAX || !next) return false;
  const int career = hero.base_Property()->career;
  return costForCareer(career, *next) == "0" ? hasBottles : IsHeroExpCostEnough(career, *next) == -1;
}

bool HeroProgress::IsPetCanUpgrade(const User_pet& hero) { return hero.lv > 0 && !hero.IsRole() && hero.lv < loadedPlayer()->lv; }

bool HeroProgress::IsPetInit(const User_pet& hero) {
  // The sum equals the first number only if the other skill levels add nothing: "1,0,0" counts as
  // untouched, "1,1,0" doesn't.
  const int first = numberOf(hero.skill, 0);
  return hero.exp == 0 && hero.lv == 1 && hero.grow == 0 && first <= 1 && sumOfList(hero.skill) == first;
}

// --- summoning and stars

bool HeroProgress::IsPetUserHave(const Ref<User_pet>& hero) { return hero && hero->lv > 0; }

bool HeroProgress::IsPetCanCallUp(const Ref<User_pet>& hero) {
  return hero && hero->lv == 0 && !hero->IsRole() && hero->card >= hero->BasePet()->need;
}

int HeroProgress::GetCurrentPhase(const User_pet& hero) {
  if (!hero.IsRole()) return hero.BGrow() ? hero.BGrow()->GetPhaseUI() : 1;
  // The role has no star row for its phase. It uses the mastery row whose level is ten times
  // equiplv, so equiplv 3 looks for level 30.
  const Ref<Base_equip_master> row = Port_EquipMaster::ListBaseEquipMaster.first(
      [&](const Base_equip_master& row) { return row.type == 0 && row.level == hero.equiplv * 10; });
  return row ? row->phase : 1;
}

static bool isShards(std::string_view entry) { return entry.find("pf") != std::string_view::npos; }

bool HeroProgress::IsPetCanRiseUp2(const User_pet& hero) {
  const Ref<Base_grow> next = HeroTables::GetBaseGrow(hero.grow + 1);
  if (!next || hero.lv < next->lvLimit) return false;
  int gold = 0, shards = 0, stones = 0;
  // The material text has one group for each quality, separated by "|", and qualities count from
  // 1. Amounts are added up by kind first, so that a kind listed twice is compared as one sum.
  for (const std::string& entry : split(pieceOf(next->material, hero.base_Property()->quality - 1, '|'))) {
    if (isShards(entry)) shards += countOfEntry(entry);
    else if (kindOfEntry(entry) == "gold") gold += countOfEntry(entry);
    else if (kindOfEntry(entry) == "i_1010") stones += countOfEntry(entry);
  }
  const Ref<User_item> held = port<ItemPort>()->GetUserBag(1010);
  return loadedPlayer()->gold >= gold && (held ? held->num : 0) >= stones && hero.card >= shards;
}

int HeroProgress::GetCurUpStarNeedNum(const User_pet& hero) {
  for (const std::string& entry : split(hero.BGrow() ? replaced(hero.BGrow()->material, "|", ",") : ""))
    if (isShards(entry)) return countOfEntry(entry);
  return 0;
}

// --- skills

static bool roleReaches(const User_pet& role, const User_skill& skill) {
  // The row for lv + 1 holds the role level that the next step needs. For a skill of level 0 that
  // is the row of level 1, which is why learning and raising can share this test. No such row
  // means that the skill can't go higher.
  const Ref<Base_skill_lv> next = HeroTables::ListBaseSkillLv.first(
      [&](const Base_skill_lv& row) { return skill.BSkill() && row.sort == skill.BSkill()->sort && row.lv == skill.lv + 1; });
  return next && role.lv >= next->pet_lv && PetPort::GetMainRolePosition(role.pid) > 0;
}

static bool heroCanRaise(const User_pet& hero, const User_skill& skill, int64_t gold) {
  const Ref<Base_skill_open> opens = HeroTables::ListBaseSkillOpen.first(
      [&](const Base_skill_open& row) { return skill.BSkill() && row.sort == skill.BSkill()->sort && row.type == 1; });
  // A match in the table proves that BSkill() isn't null, so testing opens first protects the call
  // to GoldGet().
  return opens && skill.lv < GameConfig::SKILL_HERO_LV_MAX && hero.grow >= opens->lv &&
         (gold == -1 || skill.BSkill()->GoldGet(skill.lv) <= gold);
}

bool HeroProgress::IsPetCanUpgradeSkills(const User_pet& hero, int64_t gold) {
  for (const Ref<User_skill> skill : hero.Skills()) {
    // Level 0 means not learned yet, which IsPetCanStudySkill() handles. The gold is compared for
    // heroes only, not for the role.
    if (skill->lv < 1) continue;
    if (hero.IsRole() ? skill->lv < GameConfig::SKILL_LV_MAX && roleReaches(hero, *skill) : heroCanRaise(hero, *skill, gold)) return true;
  }
  return false;
}

bool HeroProgress::IsPetCanStudySkill(const User_pet& hero) {
  for (const Ref<User_skill> skill : hero.Skills())
    if (hero.IsRole() && skill->lv == 0 && roleReaches(hero, *skill)) return true;
  return false;
}

bool HeroProgress::IsRoleMainSkillFull() {
  return Base_vip::ofPlayer() && loadedPlayer()->skillCount >= Base_vip::ofPlayer()->skillMaxTime;
}
int HeroProgress::GetCurrentSkillNumByIndex(int position) { return numberOf(loadedPlayer()->skillNum2, position); }
int HeroProgress::GetCurrentSkillNumByPetID(int petID) { return GetCurrentSkillNumByIndex(PetPort::GetMainRolePosition(petID)); }
