/*
 * Builds the sorted lists of pieces and marks those that beat what a hero wears. Two orders are at
 * work: worth() decides the marks, and bagKeys() gives the finer order of the bag. SortEquips
 * gathers the pieces slot by slot and has GetTypeSortEquipsInfo mark them before it arranges the
 * whole.
 */
#include "features/equipment/ordering.h"

#include "engine/core/sorting.h"

namespace equipment {

// The keys are compared from left to right, and a minus sign puts the higher value first. Of two
// pieces that differ only in level, 30 comes before 12, as -30 < -12.
static std::array<int, 9> bagKeys(const Base_equip& row, int lv) {
  const std::array<int, 2> big = row.getStarBigSort(), small = row.getStarSmallSort();
  return {-row.quality, row.type, row.career, -big[1], -big[0], -small[1], -small[0], -lv, row.id};
}

static std::pair<int, int> worth(const User_equip& piece) { return {piece.BaseEquip()->quality, piece.lv}; }

static void inBagOrder(Listing& entries) {
  sortBy(entries, [](const EquipsDisplayInfo& a, const EquipsDisplayInfo& b) { return SortUser(*a.ue, *b.ue); });
}

std::vector<int> slotOrder(int promoted) {
  std::vector<int> slots{1, 3, 4, 6, 2, 5};
  // Moves one slot to the front and keeps the order of the others: 3 turns 1, 3, 4, 6, 2, 5 into
  // 6, 1, 3, 4, 2, 5. An index out of range changes nothing.
  if (promoted >= 0 && promoted < slotCount) std::rotate(slots.begin(), slots.begin() + promoted, slots.begin() + promoted + 1);
  return slots;
}

bool SortUser(const User_equip& a, const User_equip& b) { return bagKeys(*a.BaseEquip(), a.lv) < bagKeys(*b.BaseEquip(), b.lv); }
bool SortEquipChip(const User_equip_chip& a, const User_equip_chip& b) { return bagKeys(*a.BaseEquip(), 0) < bagKeys(*b.BaseEquip(), 0); }

// Quality counts before level, and a piece of equal worth is marked notBetter.
Listing GetTypeSortEquipsInfo(Pieces ofOneSlot, const Ref<User_equip>& worn) {
  sortBy(ofOneSlot, [](const Ref<User_equip>& a, const Ref<User_equip>& b) { return worth(*a) > worth(*b); });
  Listing entries;
  for (const Ref<User_equip>& piece : ofOneSlot)
    entries.push_back({!worn || worth(*piece) > worth(*worn) ? EquipsDisplayInfo::better : EquipsDisplayInfo::notBetter, piece});
  return entries;
}

Listing SortEquips(const Pieces& pieces, int sortType, const BagOrder& order) {
  const auto ofSlot = [&](int slot) {
    Pieces group;
    std::ranges::copy_if(pieces, std::back_inserter(group), [&](const Ref<User_equip>& piece) { return piece->BaseEquip()->type == slot; });
    return GetTypeSortEquipsInfo(std::move(group), wornIn(order.hero, slot));
  };
  // A single slot stays sorted by worth; promoted and isInitSort have no effect on it.
  if (sortType != allSlots) return ofSlot(sortType);
  Listing all;
  for (const int slot : slotOrder(order.promoted)) {
    Listing group = ofSlot(slot);
    inBagOrder(group);
    all.insert(all.end(), group.begin(), group.end());
  }
  if (order.isInitSort) inBagOrder(all);
  return all;
}

Ref<User_equip> wornIn(const Ref<User_pet>& hero, int slot) {
  if (!hero) return nullptr;
  for (const Ref<User_equip> piece : hero->Equips())
    if (piece->BaseEquip()->type == slot) return piece;
  return nullptr;
}

}  // namespace equipment
