/*
 * Decides whether a skill's red dot lights. Each rule first asks heroInLineup for the hero, then
 * looks up the skills of its career, and last checks whether the next step can be paid or learned.
 * A missing hero or career means no dot. The checks only read the player's data and spend nothing.
 */
#include "spare/skills/badges.h"

#include <algorithm>

#include "data/columns.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/normalLineup.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/search.h"
#include "features/skills/raising.h"
#include "features/skills/records.h"

namespace skills {
namespace {

constexpr int awakeningBook = 13;  // Base_item::type
const Table<Base_wskill_lvup> weaponSkillSteps{"base_wskill_lvup"};
const Table<Base_skill_awake_pet> awakeningSlots{"base_skill_awake_pet"};

// Costs are looked up by the present level: a skill at level 4 pays what its row gives for 4. A
// skill at its highest level or a hero below the required level ends the check before gold and
// resources are looked at.
bool canPayNextLevel(const User_pet& hero, const User_skill& skill) {
  const Ref<Base_skill> row = skill.BSkill();
  if (!row || skill.lv >= row->maxlv || hero.lv < heroLevelFor(skill.lv)) return false;
  return loadedPlayer()->gold >= row->GoldGet(skill.lv) && ItemPort::Holds(row->ResourcesGet(skill.lv, hero.pid));
}

bool weaponSkillCanRise(const User_pet& lord, int career) {
  const Ref<User_equip> weapon = firstWhere(lord.Equips(), [&](const User_equip& piece) {
    const Ref<Base_equip> row = piece.BaseEquip();
    return !row->skillid.empty() && row->type == 1 && row->career == career;
  });
  if (!weapon) return false;
  const int id = numberOf(weapon->BaseEquip()->skillid, 0);
  const auto step = weaponSkillSteps.first([&](const Base_wskill_lvup& row) { return row.id == id && row.lv == weapon->skillLv; });
  // The price stands in the row of the present level, but some higher row must exist too. At level
  // 3 the row for 3 names the cost, and without any row above 3 the weapon skill is at its end.
  const auto higher = weaponSkillSteps.first([&](const Base_wskill_lvup& row) { return row.id == id && row.lv > weapon->skillLv; });
  return step && higher && ItemPort::Holds(step->skillCost) && ItemPort::Holds(step->Resource(lord.pid));
}

bool canLearnAwakening(const User_pet& hero, int position, const std::vector<SkillAwakeVo>& slots) {
  const auto needs = awakeningSlots.first([&](const Base_skill_awake_pet& row) { return row.position == position; });
  if (!needs || hero.lv < needs->open_lv || hero.upgrade < needs->open_upgrade) return false;
  // One book is enough, provided that its skill isn't in any of the hero's slots yet.
  return anyWhere(port<ItemPort>()->GetAllUserByType({awakeningBook}), [&](const User_item& book) {
    return book.num > 0 && !std::ranges::count(slots, as<int>(book.BaseItem()->propertyData()["skillid"]), &SkillAwakeVo::skillid);
  });
}

}  // namespace

// Gives the hero only if the player has it and it stands in the normal lineup. A negative position
// gives null as well, which is why the callers can turn position into an unsigned index.
Ref<User_pet> Node_OfSkill::heroInLineup() const {
  const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(pid);
  return position >= 0 && PetPort::IsPetUserHave(hero) && isInNormalLineup(pid) ? hero : nullptr;
}

// The result points into the map that was passed, so it must not be kept longer than that map.
const SkillStatuVo* Node_OfSkill::ofCareer(const std::map<int, SkillStatuVo>& skills) const {
  const auto found = skills.find(career);
  return found == skills.end() ? nullptr : &found->second;
}

bool Node_SkillCanUpgrade::GetSelfRed() {
  const Ref<User_pet> hero = heroInLineup();
  const SkillStatuVo* own = hero ? ofCareer(hero->DicSkillNormal()) : nullptr;
  if (!own) return false;
  // A place beyond the listed skills lights the dot without a look at costs: with two skills
  // listed, position 2 is red.
  if (size_t(position) >= own->listUser.size()) return true;
  const Ref<User_skill> skill = own->listUser[size_t(position)];
  return skill && skill->lv > 0 && canPayNextLevel(*hero, *skill);
}

bool Node_SkillAoyiCanUpgrade::GetSelfRed() {
  const Ref<User_pet> hero = heroInLineup();
  // A leader's dot depends on the weapon of this career, so the skill list and the position within
  // it aren't consulted.
  if (hero && hero->BasePet()->lead) return weaponSkillCanRise(*hero, career);
  const SkillStatuVo* own = hero ? ofCareer(hero->DicSkillAoyi()) : nullptr;
  if (!own) return false;
  if (size_t(position) >= own->listUser.size()) return true;
  const Ref<User_skill> skill = own->listUser[size_t(position)];
  const Ref<Base_skill_aoyiopen> needs = ultimateRuleOf(pid);
  // Besides the cost, the hero's upgrade must reach the number in the rule's property.
  return skill && needs && hero->upgrade >= numberOf(needs->property, 0) && canPayNextLevel(*hero, *skill);
}

bool Node_SkillAwakeUpgrade::GetSelfRed() {
  const Ref<User_pet> hero = heroInLineup();
  const SkillStatuVo* own = hero ? ofCareer(hero->DicSkillAwake()) : nullptr;
  if (!own) return false;
  // Slots count from 1 and positions from 0, so position 0 looks for pos 1.
  const auto slot = std::ranges::find(own->listAwake, position + 1, &SkillAwakeVo::pos);
  // A slot that is absent or holds skill 0 is empty, and the question becomes whether something
  // can be learned there.
  if (slot == own->listAwake.end() || slot->skillid == 0) return canLearnAwakening(*hero, position, own->listAwake);
  const Ref<User_skill> skill = slot->USkill();
  // The order matters: canPayNextLevel has made sure that BSkill() exists before its resources are
  // read. A level that asks for no resources gives no dot.
  return skill && canPayNextLevel(*hero, *skill) && !skill->BSkill()->ResourcesGet(skill->lv, pid).empty();
}

}  // namespace skills
