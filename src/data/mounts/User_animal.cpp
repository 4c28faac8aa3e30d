/*
 * Computes what a beast gives its owner: its own stats, a preview of the next step, its skill and
 * the bonus for owning it. A User_animal holds only numbers and finds its table row through rid
 * each time. Rows that are hidden or absent come back as null, and the stats are then empty.
 */
#include "data/mounts/User_animal.h"

#include "data/columns.h"
#include "data/heroes/User_skill.h"
#include "data/player/UserPort.h"

DESCRIBE("base_animal", Base_animal, MountRow, urlpic2);
DESCRIBE("base_animal_exp", Base_animal_exp, MountStep, is_top);
DESCRIBE("User_animal", User_animal, void, id, uid, rid, lv, grow, exp, skill, cooling_time);
DESCRIBE("base_animal_beast", Base_animal_beast, MountSoulRow);
DESCRIBE("User_animal_beast", User_animal_beast, MountSoul);
DESCRIBE("base_animal_chip", Base_animal_chip, MountChipRow, id, rid);
DESCRIBE("User_animal_chip", User_animal_chip, void, id, uid, rfid, num);
DESCRIBE("User_animal_challenge", User_animal_challenge, MountChallenge);

Question<List<User_animal>()> playerAnimals;

Ref<Base_animal> Base_animal::shown(int id) {
  const Ref<Base_animal> row = table.find(id);
  return row && row->isShow == 1 ? row : nullptr;
}

// "101,205L3" is first cut to its second piece, "205L3", and then at the L to "205". Without a
// number there the result is -1.
int Base_animal::skillId() const { return as<int>(pieceOf(pieceOf(skillid, 1), 0, 'L'), -1); }

// Takes over only these four fields. The copy's grow is 0, which matters to PropertyNextLV at
// levels 10, 20 and so on.
Ref<User_animal> User_animal::Copy() const { return makeFrom<User_animal>({{"id", id}, {"uid", uid}, {"rid", rid}, {"lv", lv}}); }

// Returns a beast's stats. Beasts have no grade-ups, so propertyGradeUp always counts once.
static Stats statsOfBeast(const Ref<Base_animal>& row, int levelUps) {
  return row ? row->statsAt(levelUps, 0) + Stats(row->propertyGradeUp, {.isUpRate = true}) : Stats();
}

// Level 1 has the base stats, so level 3 counts two level-ups.
Stats User_animal::Property() const { return statsOfBeast(BaseRide(), lv - 1); }
Stats User_animal::PropertyCollect() const { return BaseRide() ? Stats(BaseRide()->collectProperty) : Stats(); }

// Returns the stats as if each step brought a level. Only at levels 10, 20 and so on may the next step raise `grow` alone.
Stats User_animal::PropertyNextLV() const {
  if (lv % 10) return statsOfBeast(BaseRide(), lv);
  const Ref<Base_animal_exp> next = Base_animal_exp::table.first([&](const Base_animal_exp& row) { return row.grow == grow + 1; });
  // At level 10, a next row that is still at level 10 gives 9 level-ups, the same as now; one at
  // level 11 gives 10. Without a next row the stats stay as they are.
  return statsOfBeast(BaseRide(), next && next->lv != lv ? lv : lv - 1);
}

Ref<User_skill> User_animal::UserSkill() const {
  return BaseRide() ? make<User_skill>(lv, loadedPlayer()->roleId, BaseRide()->skillId(), 5) : nullptr;
}

// Beasts at level 0 are still hatching and add nothing.
Stats User_animal::PerminentProperty() {
  Stats sum;
  for (const Ref<User_animal> beast : playerAnimals())
    if (!beast->IsHatching()) sum = sum + beast->PropertyCollect();
  return sum;
}

Base_animal_chip::Base_animal_chip(int rid) {
  this->rid = rid;
  // The qualified assignment copies only the shared chip columns, so rid keeps the argument and id
  // stays 0. With rid 0 there is no lookup and the columns stay empty.
  if (const Ref<Base_animal_chip> row = rid ? of(rid) : nullptr) MountChipRow::operator=(*row);
}

Ref<Base_animal_chip> Base_animal_chip::of(int rfid) {
  return table.first([&](const Base_animal_chip& row) { return row.rfid == rfid; });
}
