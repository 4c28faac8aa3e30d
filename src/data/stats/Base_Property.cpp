/*
 * Holds the column list of units and the default answers of Base_Property, which suit a unit
 * without skills or skins. Names of summoned units are found by taking the ids from the row and
 * asking unitRow for each one.
 */
#include "data/stats/Base_Property.h"

#include "data/heroes/Base_skill.h"

DESCRIBE("Base_Property", Base_Property, PropertyJson, id, name, career, profession, show_type, card_type, part_type, lvup_type, nation,
         monster_type, survival_time, survival_time_up, Mobiledescription, spe, Attack_target, Attack_range, atk_type, heroType,
         attack_attribute, defense_attribute, quality, hp, hpNum, energy, atkHurtType, Attack, mAtk, pResis, mResis, block, pDef, mDef,
         pArP, mArP, crit, crithurt, bd, blk, hit, evd, tenacity, hpAdvanceRate, AttackUp, mAtkUp, pDefUp, mDefUp, pArPUp, mArPUp, CritUp,
         tenacityUp, bdUp, blkUp, hitUp, evdUp, hitRecover, hitRecoverTime, mov, randomMov, WalkForwardSpeed, RunForwardSpeed,
         RunToDashTime, DashForwardSpeed, RotateSpeed, ai, size, SheepSize, info, story1, guide_award, bundleName, urlSwf, skill_icon,
         urlPic, limitProperty, grow, phase, spineSkin, buffs, uiShowBuffs, summoned, summon, summonednumber);
DESCRIBE("base_property_info", Base_property_info, void, id, key, shortName, longName, isPercent);

// Whoever knows the units' tables has to supply the answer; asking through this object keeps this
// code independent of them.
Question<Ref<Base_Property>(int id)> unitRow;

// The pointer to a member chooses which text is collected, so both public methods share one loop.
// Ids without a row are skipped, so the result can be shorter than summonIds and positions in the
// two need not match.
static std::vector<std::string> ofSummoned(const Base_Property& row, std::string Base_Property::* name) {
  std::vector<std::string> names;
  for (const int id : row.summonIds())
    if (const Ref<Base_Property> unit = unitRow(id)) names.push_back((*unit).*name);
  return names;
}
std::vector<std::string> Base_Property::summonNames() const { return ofSummoned(*this, &Base_Property::urlSwf); }
std::vector<std::string> Base_Property::summonBundleNames() const { return ofSummoned(*this, &Base_Property::bundleName); }

// The methods below return references, so the empty lists must outlive the call.
static const List<Base_skill> noSkills;
static const SkillsByCareer noCareers;
const List<Base_skill>& Base_Property::listAtks() const { return noSkills; }
const List<Base_skill>& Base_Property::skills() const { return noSkills; }
const SkillsByCareer& Base_Property::ListSkillProperty() const { return noCareers; }
// Returned by value, so no shared empty list is needed here.
List<Base_skill> Base_Property::GetListSkills(int) const { return {}; }
List<Base_skill> Base_Property::GetListAoyi(int) const { return {}; }
std::string Base_Property::GetSpineSkin(int) const { return ""; }
