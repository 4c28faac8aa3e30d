/*
 * Calculates stats by level in three ways: as a share of given stats, from a table row for a type
 * and level, or by growth from a starting value. The arithmetic is left to the operators of
 * Property.
 */
#include "data/stats/Formula.h"

#include <cmath>

#include "data/GameConfig.h"
#include "data/equipment/EquipPort.h"

static constexpr float masterLevels = 12;

static Property masterRow(int type, int lv) {
  const Ref<Base_equip_master> row =
      Port_EquipMaster::ListBaseEquipMaster.first([&](const Base_equip_master& row) { return row.type == type && row.level == lv; });
  // A level without a row gives default stats instead of an error.
  return row ? Property(row->property) : Property();
}
// Level 6 gives 6 / 12, half of the data, and level 12 all of it.
Property Formula::Formula_equipMasterStrengthenProperty(const Property& data, int lv) { return data * (float(lv) / masterLevels); }
Property Formula::Formula_equipMasterRefineProperty(const Property& data, int lv) { return data * (float(lv) / masterLevels); }
Property Formula::Formula_equipMasterStrengthenProperty(int lv) { return masterRow(0, lv); }
Property Formula::Formula_equipMasterRefineProperty(int lv) { return masterRow(1, lv); }

// Grows from a fraction of `data` at level 1 to all of it: at level 20 for roleType 0, at level 60 for 1. Others keep the fraction.
Property Formula::Formula_PRO(Property& data, int lv, int roleType) {
  const float k = Port_GameConfig::GetFloatValue("ratioSkillLvProperty", 0);
  // Must come before the product, because operator* scales crit, hit and the like only for rates.
  // It also changes the caller's object.
  data._isUpRate = true;
  const Property start = data * k;
  if (roleType != 0 && roleType != 1) return start;
  // These are 1/59 and 1/19, one part for each step after level 1. With k = 0.5 and roleType 0,
  // level 20 gives 0.5 * 2^(19/19) = 1, the full data.
  const float levels = roleType == 1 ? 0.016949153f : 0.05263158f;
  return start * std::pow(std::pow(1 / k, levels), float(lv - 1));
}

Property Formula::Formula_equipProperty(const Base_equip& be, int lv) {
  return Property(be.property) + Property(be.propertyUp) * float(lv);
}
