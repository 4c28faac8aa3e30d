/*
 * Finds rows in the hero and skill tables and turns id lists from text columns into rows.
 * SelectFirstBase filters out hidden heroes, and the functions that build hero lists from text go
 * through it, so they skip hidden heroes too. In the grouped formats, '|' separates groups and ':'
 * separates a key from its ids. A lookup that finds nothing gives null, an empty list or a
 * default.
 */
#include "data/heroes/HeroTables.h"

#include <algorithm>

#include "data/equipment/EquipPort.h"
#include "data/items/DressPort.h"
#include "services/Language.h"

DESCRIBE("base_power_award", Base_power_award, void, id, lv, fight, award);

List<Base_pet> HeroTables::ListBase() {
  return ListBaseAll.where([](const Base_pet& row) { return row.isShow == 1; });
}
Ref<Base_pet> HeroTables::SelectFirstBase(int id) {
  const Ref<Base_pet> row = ListBaseAll.find(id);
  return row && row->isShow == 1 ? row : nullptr;
}

Ref<Base_pet> HeroTables::SelectFirstBase(std::string_view urlSwf) {
  return ListBaseAll.first([&](const Base_pet& row) { return row.isShow == 1 && row.urlSwf == urlSwf; });
}

List<Base_pet> HeroTables::GetListBasePetByString(std::string_view ids) {
  List<Base_pet> rows;
  for (const int id : listOf<int>(ids))
    if (const Ref<Base_pet> row = SelectFirstBase(id)) rows.add(row);
  return rows;
}

Ref<Base_pet_grade> HeroTables::GetPetGrade(int upgrade, int quality) {
  return ListBaseGrade.first([&](const Base_pet_grade& row) { return row.grade == upgrade && row.quality == quality; });
}
// The first match in table order wins, so a quality 0 row placed before the row of the exact
// quality is the one returned.
Ref<Base_exp> HeroTables::GetBaseExp(int lv, int quality) {
  return ListBaseExp.first([&](const Base_exp& row) { return row.lv == lv && (row.quality == quality || row.quality == 0); });
}
Ref<Base_exp_part> HeroTables::GetBaseExpPart(int lv) {
  return ListBaseExpPart.first([&](const Base_exp_part& row) { return row.lv == lv; });
}
Ref<Base_grow> HeroTables::GetBaseGrow(int grow) {
  return ListBaseGrow.first([&](const Base_grow& row) { return row.grow == grow; });
}

List<Base_skill> HeroTables::SkillsOf(std::string_view ids) {
  List<Base_skill> all;
  // The text comparison admits only ids in plain form: "0101" is dropped, because id 101 written
  // as text is "101".
  for (const std::string& id : split(ids))
    if (const Ref<Base_skill> row = ListBaseSkill.find(as<int>(id)); row && text(row->id) == id) all.add(row);
  return all;
}

SkillsByCareer HeroTables::GetListAttack(std::string_view data, int career) {
  SkillsByCareer all;
  for (const std::string& group : split(data, '|')) {
    const std::vector<std::string> parts = split(group, ':');
    // A group without a colon keeps the career in force, which is the argument until a group names
    // another. A repeated career replaces the earlier list.
    if (parts.size() > 1) career = as<int>(parts[0]);
    all[career] = SkillsOf(parts.empty() ? "" : parts.back());
  }
  return all;
}

HeroesByKey HeroTables::GetListAoyiFrom(std::string_view data) {
  HeroesByKey all;
  for (const std::string& group : split(data, '|')) {
    const std::vector<std::string> parts = split(group, ':');
    if (parts.size() < 2) continue;
    all[as<int>(parts[0])] = GetListBasePetByString(parts[1]);
  }
  return all;
}

// Stops at the first row whose band, such as "10,19", contains _lv, both ends included. A level
// outside every band gets the last row; an empty table gives null.
Ref<Base_proficiency> HeroTables::GetBaseProficiency(int _lv) {
  Ref<Base_proficiency> last;
  for (const Ref<Base_proficiency> row : ListBaseProficiency.all()) {
    last = row;
    if (const std::vector<int> band = listOf<int>(row->lv); band.size() == 2 && band[0] <= _lv && _lv <= band[1]) break;
  }
  return last;
}

std::string HeroTables::GetDressIconByDressID(const Ref<Base_pet>& bp, int dressid) {
  if (!bp) return "";
  // The dress counts only for a leader with a non-zero dressid. An unknown dress falls back to the
  // hero's own picture.
  const Ref<Base_dress> dress = bp->lead && dressid ? DressPort::ListBaseDress.find(dressid) : nullptr;
  return dress ? dress->head : bp->DefalutURLPic();
}

int HeroTables::GetCareerByDressUrlSwf(std::string_view swf) {
  const Ref<Base_equip> row = EquipPort::ListBaseEquip.first([&](const Base_equip& row) { return format("{0}", row.urlswf) == swf; });
  return row && !swf.empty() ? row->career : 1;
}

std::string HeroTables::GetStarInfo(std::string_view grow) {
  const Ref<Base_grow> row = GetBaseGrow(as<int>(grow));
  // The clamp keeps the text number within 358 to 361: phase 3 uses 360, and phase 9 uses 361, as
  // phase 4 does.
  return row ? say("Heroes/colourAndStar", say(TextId(357 + std::clamp(row->phase, 1, 4))), row->star) : "";
}

std::string HeroTables::GetSkillType(std::string_view kind) {
  const int number = as<int>(kind);
  return number >= 1 && number <= 4 ? say(TextId(1043 + number)) : "";
}
