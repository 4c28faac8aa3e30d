/*
 * Registers the fields of the statue's equipment, forge, workshop and chests, and unpacks the
 * columns that pack several values into one text. Buffs come from a list of pairs, a forge level's
 * unlocks from a document per slot, and recipes from a list of ids. Each call builds its result
 * anew.
 */
#include "data/manor/statue.h"

#include "data/columns.h"
#include "data/heroes/User_skill.h"

DESCRIBE("base_homeland_statue_equip", Base_homeland_statue_equip, void, id, name, type, star, quality, lv, skill_id, smelt_award,
         smelt_cost, weights, path, info);
DESCRIBE("base_homeland_statue_skill", Base_homeland_statue_skill, void, id, name, mark_property, data_property);
DESCRIBE("User_homeland_statue_equip", User_homeland_statue_equip, void, id, uid, seid, lv, isequip, skill_property);
DESCRIBE("GodEquipForgeLvVO", GodEquipForgeLvVO, void, eType, star, lvMin, lvMax);
DESCRIBE("base_homeland_forge_lv", Base_homeland_forge_lv, void, lv, name, unlock1, cd, unlock2, unlock3, unlock4, unlock5, unlock6);
DESCRIBE("base_homeland_forge_make", Base_homeland_forge_make, void, type, star, cd, costSpeed, timeSubAd, cost, skilled, info);
DESCRIBE("User_homeland_forge_create", User_homeland_forge_create, void, uid, type, timeEnd, starLast);
DESCRIBE("User_homeland_first", User_homeland_first, void, createEquip, equipSpd);
DESCRIBE("base_homeland_manufacturing", Base_homeland_manufacturing, void, id, lv, star, equip_type, equip_lv, cost, times);
DESCRIBE("User_homeland_manufacturing", User_homeland_manufacturing, void, id, uid, mf_id, mf_times, make_type, make_endtimes);
DESCRIBE("base_homeland_treasure", Base_homeland_treasure, void, id, name, type, open_homelandlv, cost, cost2, cooling_time, weights,
         treasure_chest, equip_icon);
DESCRIBE("base_homeland_treasure_item", Base_homeland_treasure_item, void, id, htid, award, weights, open_lv, open_statue_lv);

List<User_skill_buff> User_homeland_statue_equip::GetBuffs() const {
  List<User_skill_buff> buffs;
  // The entry has the buff first and its level second, while the constructor takes the level
  // first: "12:3" becomes level 3 of buff 12.
  for (const std::string& entry : split(skill_property)) buffs.add(make<User_skill_buff>(countOfEntry(entry), numberOf(entry, 0, ':')));
  return buffs;
}

std::string Base_homeland_forge_lv::GetTypeUnlockStr(int type) const {
  const std::string* const slots[] = {&unlock1, &unlock2, &unlock3, &unlock4, &unlock5, &unlock6};
  // Slots count from 1 and the array from 0, so type 6 reads unlock6. A type outside 1 to 6 gives
  // an empty text instead of reading past the array.
  return type >= 1 && type <= 6 ? *slots[type - 1] : "";
}

Ref<GodEquipForgeLvVO> Base_homeland_forge_lv::GetUnLockVO(int type) const {
  const Json unlocked = columnDocument(GetTypeUnlockStr(type));
  // Has to come before makeFrom, since a null document means that there is nothing to build.
  if (unlocked.isNull()) return nullptr;
  const Ref<GodEquipForgeLvVO> made = makeFrom<GodEquipForgeLvVO>(unlocked);
  // The slot is taken from the argument, and replaces an eType that the document may have set.
  made->eType = type;
  return made;
}

List<Base_homeland_manufacturing> User_homeland_manufacturing::GetBaseList() const {
  List<Base_homeland_manufacturing> recipes;
  // A missing recipe is added as null rather than skipped, which keeps entry n in step with the
  // nth id of mf_id. Test an entry before using it.
  for (const int recipe : listOf<int>(mf_id)) recipes.add(Base_homeland_manufacturing::table.find(recipe));
  return recipes;
}
