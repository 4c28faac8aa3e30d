// Sorts lists of equipment, and compares pieces with those that a hero wears.
#pragma once
#include "data/equipment/EquipPort.h"
#include "data/heroes/User_pet.h"

namespace equipment {

using Pieces = std::vector<Ref<User_equip>>;
constexpr int slotCount = 6, weaponSlot = 1, allSlots = -1;

struct EquipsDisplayInfo {
  enum Mark { unmarked, better, notBetter };  // better: also if nothing is worn there
  int type = unmarked;
  Ref<User_equip> ue;
};
using Listing = std::vector<EquipsDisplayInfo>;

struct BagOrder {
  Ref<User_pet> hero = {};  // the others are compared with the pieces that this hero wears
  int promoted = -1;        // the slot that comes first, as an index of slotOrder()
  bool isInitSort = false;  // the best first, whatever its slot
};

std::vector<int> slotOrder(int promoted = -1);
bool SortUser(const User_equip& a, const User_equip& b);  // true: a comes first
bool SortEquipChip(const User_equip_chip& a, const User_equip_chip& b);
Listing GetTypeSortEquipsInfo(Pieces ofOneSlot, const Ref<User_equip>& worn);
Listing SortEquips(const Pieces& pieces, int sortType, const BagOrder& order);

Ref<User_equip> wornIn(const Ref<User_pet>& hero, int slot);
inline bool suits(const User_equip& piece, const User_pet& hero) {
  return piece.BaseEquip()->career == 0 || piece.BaseEquip()->career == hero.curCareer();
}

template <class Which> Pieces ownedPieces(Which which) {
  Pieces found;
  for (const Ref<User_equip> piece : port<EquipPort>()->GetAllUserEquip())
    if (which(*piece)) found.push_back(piece);
  return found;
}
inline Pieces sparePieces() {
  return ownedPieces([](const User_equip& piece) { return piece.position == 0; });
}

}  // namespace equipment
