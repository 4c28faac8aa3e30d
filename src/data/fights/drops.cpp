/*
 * Answers the questions a fight asks about loot: whether something drops, which items belong to a
 * group and how many pickups appear. A Base_drop_mode gathers the items that share its mode number
 * and keeps that list; its searches give positions in the list, which GetDropItemByIndex turns
 * back into items. The group and its items roll their dice separately.
 */
#include "data/fights/drops.h"

#include <algorithm>

#include "framework/Util.h"

DESCRIBE("base_drop_item", Base_drop_item, void, id, mode, eid, enemyType, dropName, prefab, buffId, particle, probability, amount, recycle,
         info);
DESCRIBE("base_drop_mode", Base_drop_mode, void, id, mode, probability, amount, info);
DESCRIBE("base_mobsdrop_mode", Base_mobsdrop_mode, void, id, mode, prefab, name, num, proportion, particle);
DESCRIBE("base_copy_box", Base_copy_box, void, id, type, prefab);
DESCRIBE("base_relive", Base_relive, void, id, num, cost, hp, freeHp);
DESCRIBE("Base_revive", Base_revive, void, id, param, instr);

// The division drops the remainder and leaves 0 to 99, so 0 per cent fails at every roll and 100
// succeeds at every roll.
static bool rollsBelow(int percent) { return randomBelow(10000) / 100 < percent; }

bool Base_drop_item::CanDrop() const { return rollsBelow(probability); }
bool Base_drop_item::HasRecycle(int r) const { return std::ranges::count(Recycle(), r); }

// A column with one number, or with three, counts as no range and gives an empty list.
std::vector<int> Base_drop_item::Amounts() const {
  const std::vector<int> range = listOf<int>(amount);
  return range.size() == 2 ? range : std::vector<int>();
}

bool Base_drop_mode::CanDrop() const { return rollsBelow(probability); }

const List<Base_drop_item>& Base_drop_mode::DropItems() const {
  return items([&] { return Base_drop_item::table.where([&](const Base_drop_item& item) { return item.mode == mode; }); });
}

std::vector<int> Base_drop_mode::placesOf(int Base_drop_item::* column, int value) const {
  std::vector<int> places;
  for (size_t i = 0; i < DropItems().size(); ++i)
    if ((*DropItems()[i]).*column == value) places.push_back(int(i));
  return places;
}

// The sign is tested before the cast, which would turn -1 into a huge position.
Ref<Base_drop_item> Base_drop_mode::GetDropItemByIndex(int index) const {
  return index >= 0 && size_t(index) < DropItems().size() ? DropItems()[size_t(index)] : nullptr;
}

Ref<Base_drop_item> Base_drop_mode::GetDropItemById(int id) const {
  const std::vector<int> places = placesOf(&Base_drop_item::id, id);
  return places.empty() ? nullptr : GetDropItemByIndex(places[0]);
}

// Equal or reversed bounds return the first number without a roll: "3,3" gives 3.
int Base_mobsdrop_mode::rand(int (&roll)(int, int)) const {
  const std::vector<int> range = listOf<int>(num);
  if (range.empty()) return 0;
  return range.size() > 1 && range[1] > range[0] ? roll(range[0], range[1]) : range[0];
}

// Callers can read both elements: a missing share becomes 0 and surplus ones are cut off.
std::vector<float> Base_mobsdrop_mode::pro() const {
  std::vector<float> range = listOf<float>(proportion);
  range.resize(2);
  return range;
}
