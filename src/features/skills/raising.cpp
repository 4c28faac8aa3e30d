/*
 * Works out whether a skill can go up a level, what that costs, and sends the request. refusalOf
 * collects the conditions in a fixed order, mayRaise adds the check of the player's means, and
 * raise sends without checking, so callers should ask mayRaise first. Weapon skills take their top
 * level and costs from a table of their own and use a different request. Reasons travel as text,
 * and an empty string means that nothing stands in the way.
 */
#include "features/skills/raising.h"

#include "data/Base_init.h"
#include "data/columns.h"
#include "data/heroes/HeroTables.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "services/Language.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/tips/small.h"
#include "ui/views/UIController.h"

namespace skills {

// Amounts of 0 are left out: 50 gold, no spar and no materials give "gold:50".
std::string SkillPrice::all() const {
  std::vector<std::string> entries;
  if (gold > 0) entries.push_back("gold:" + text(gold));
  if (spar > 0) entries.push_back("spar:" + text(spar));
  if (!materials.empty()) entries.push_back(materials);
  return join(entries);
}

// A weapon skill without rows in the table counts its current level as the top, so priceOf returns
// an empty price for it.
int topLevelOf(const SkillSystemCellVo& skill) {
  if (skill.bs->type != weaponSkill) return skill.bs->maxlv;
  return skill.MaxLV_Equip() ? skill.MaxLV_Equip()->lv : skill.skillLv;
}

Ref<Base_skill_open> openRuleOf(const User_pet& hero, const Base_skill& skill) {
  const int kind = hero.IsRole() ? SkillRoleType::ROLE : SkillRoleType::HERO;
  return HeroTables::ListBaseSkillOpen.first([&](const Base_skill_open& row) { return row.sort == skill.sort && row.type == kind; });
}

// Both lacks are told together, on two lines. A slot without a rule is open.
std::string whyPageClosed(const User_pet& hero, int page) {
  static const Table<Base_skill_awake_pet> rules{"base_skill_awake_pet"};
  const auto rule = rules.first([&](const Base_skill_awake_pet& row) { return row.position == page; });
  std::vector<std::string> lacks;
  if (rule && hero.lv < rule->open_lv) lacks.push_back(hero.tooYoungFor(rule->open_lv));
  if (rule && hero.pet_upgrade < rule->open_upgrade) lacks.push_back(say("Skills/needsGrade", rule->open_upgrade));
  return join(lacks, "\n");
}

// Says why an awakening is closed. A book may have taught the same skill in another slot.
static std::string whyAsleep(const SkillCells& awakenings, size_t page) {
  const SkillSystemCellVo& skill = *awakenings[page];
  const int before = port<Base_init>()->bskOpenLv;
  // Tested first, since a skill known from another slot can't be opened by raising the one before.
  if (std::ranges::any_of(awakenings, [&](const auto& other) { return other->bs == skill.bs && other->skillLv > 0; }))
    return say("Skills/knownAlready");
  // Slot 0 has none before it. With bskOpenLv at 5 and the previous awakening at level 3, slot 1
  // stays closed.
  if (page > 0 && awakenings[page - 1]->skillLv < before) return say("Skills/raiseBefore", before);
  return whyPageClosed(*skill.up, int(page));
}

// An awakening needs the one before it and an open slot, a secret art needs a grade, and other skills need a hero level.
std::string whyLocked(const SkillSystemCellVo& skill) {
  if (skill.bs->type == weaponSkill || skill.skillUser->lv > 0) return "";
  if (skill.bs->type == ultimateSkill) return whenUltimateOpens(skill.up->pid);
  const SkillCells awakenings = awakeningsOf(skill.up, skill.career);
  const auto page = size_t(skill.index);
  // Awakenings have the same record type as normal skills, so the index alone doesn't tell them
  // apart. A normal skill at index 1 meets a different bs in the awakening list and goes on to the
  // rule for hero levels.
  if (page < awakenings.size() && awakenings[page]->bs == skill.bs) return whyAsleep(awakenings, page);
  const Ref<Base_skill_open> rule = openRuleOf(*skill.up, *skill.bs);
  return rule ? rule->InfoTip(skill.up) : "";
}

// The hero has to be at least one level above the skill, and the table can ask for more. For a
// skill at level 4, a row with pet_lv 10 gives 10, and no row gives 5.
int heroLevelFor(int skillLv) {
  const auto gate = HeroTables::ListBaseSkillLv.first([&](const Base_skill_lv& row) { return row.lv == skillLv; });
  return std::max(skillLv + 1, gate ? gate->pet_lv : 0);
}

SkillPrice priceOf(const SkillSystemCellVo& skill) {
  if (skill.skillLv == topLevelOf(skill)) return {};
  if (skill.bs->type != weaponSkill) return {skill.bs->GoldGet(skill.skillLv), 0, skill.bs->ResourcesGet(skill.skillLv, skill.up->pid)};
  // The row for the current level holds the cost of the step to the next.
  const Ref<Base_wskill_lvup> step = skill.BaseLvUp_Equip();
  if (!step) return {};
  SkillPrice price{.materials = step->Resource(skill.up->pid)};
  // Entries of the same kind add up: "gold:300" and "gold:200" make 500.
  for (const std::string& entry : split(step->skillCost)) {
    if (entry.starts_with("gold:")) price.gold += numberOf(entry, 1, ':');
    if (entry.starts_with("spar:")) price.spar += numberOf(entry, 1, ':');
  }
  return price;
}

bool holdsMaterials(const SkillSystemCellVo& skill, bool tell) { return canPay(priceOf(skill).materials, tell); }

// The order decides which reason the player sees. An unlearned art names its own opening rule even
// if the hero isn't owned, and the hero's level is compared last.
static std::string refusalOf(const SkillSystemCellVo& skill) {
  const int heroLv = skill.up->lv;
  if (skill.bs->type == ultimateSkill && skill.skillLv == 0) return whenUltimateOpens(skill.up->pid);
  if (heroLv == 0) return say("Heroes/notOwned");
  if (const std::string closed = whyLocked(skill); !closed.empty()) return closed;
  if (skill.skillLv >= topLevelOf(skill)) return say("Skills/atHighest");
  if (skill.skillLv >= heroLv) return say("Skills/cappedByHero");
  // At this point the hero is already above the skill's level, so this matters when the table asks
  // for more: a hero at 8 passes the check above with a skill at 4, but a row for 10 still holds
  // it back.
  return skill.up->tooYoungFor(heroLevelFor(skill.skillLv));
}

bool mayRaise(const SkillSystemCellVo& skill, bool tell) {
  if (const std::string refusal = refusalOf(skill); !refusal.empty()) return unmet(tell, refusal);
  const SkillPrice price = priceOf(skill);
  // Currency comes before materials, and && stops at the first lack, so the player gets one
  // message and not two.
  return canPay(format("spar:{0},gold:{1}", price.spar, price.gold), tell) && holdsMaterials(skill, tell);
}

void raise(const SkillSystemCellVo& skill, Reply then) {
  static const std::map<int, int> lists{{attackSkill, 0}, {activeSkill, 0}, {extraSkill, 0}, {ultimateSkill, 1}, {passiveSkill, 2}};
  Json ask{{"career", skill.career}, {"pid", skill.up->pid}, {"skillid", skill.bs->id}};
  // Weapon skills aren't in the map and send no type. Their request names the piece of equipment
  // through eid instead.
  if (lists.contains(skill.bs->type)) ask.set("type", lists.at(skill.bs->type));
  if (skill.bs->type != weaponSkill) return api("Skill.UpdateSkillLv", ask, std::move(then));
  ask.set("id", skill.eid);
  ask.set("esid", skill.bs->id);
  api("Skill.UpdateWeapenSkillLv", ask, std::move(then));
}

bool celebrate(const Json& reply, const Base_skill& raised) {
  // A reply counts as won unless its success reads "0". The banner is shown either way, but sound
  // and tutorial follow a win alone.
  const bool isWon = reply["success"].text() != "0";
  TipUpImg::ShowTip(UIController::canvas("CanvasAlert"), iconOf(raised), isWon);
  if (!isWon) return unmet(true, say("Skills/failed"));
  if (reply.has("success")) tip()->ViewSys(say("Skills/risen"));
  playKeySound("SkillUp");
  teachNext("SkillLvUp");
  return true;
}

}  // namespace skills
