/*
 * Decides when the gem red dots of equipment light up, by comparing the holes of a piece with the
 * gems in the bag, the player's level and the cost of the next hole. Two builder functions hang
 * the nodes under the dots of a hero's slot or of a single piece. The two slot checks stop at the
 * first match and return serverRed if their loops run to the end, while the check for opening a
 * hole relies on local data alone.
 */
#include "features/gems/badges.h"

#include <algorithm>

#include "data/equipment/Port_gem.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/search.h"
#include "engine/core/answer.h"

namespace gems {
namespace {

enum { unopenedHole, vacantHole };  // any other number is a gem's id
const Table<Base_gem_punching> punchingCosts{"base_gem_punching"};

// Skips used-up stacks and gems without a table row, so rule can rely on a valid row.
template <class Rule> bool anyInBag(Rule rule) {
  return anyWhere(port<Port_gem>()->GetAllUserGem(), [&](const User_gem& stack) {
    const Ref<Base_gem> row = stack.num > 0 ? stack.BaseGem() : nullptr;
    return row && rule(*row);
  });
}

bool holdsHigherThan(const Base_gem& set) {
  return anyInBag([&](const Base_gem& gem) { return gem.type == set.type && gem.lv > set.lv; });
}

bool holdsNewKindFor(const User_equip& piece, int career) {
  return anyInBag([&](const Base_gem& gem) {
    const auto isSameKind = [&](const auto& set) { return set.second->BaseGem() && set.second->BaseGem()->type == gem.type; };
    return std::ranges::none_of(piece.Gems(), isSameKind) && gem.IsRedCareerCanDress(career);
  });
}

bool levelOpens(int hole) {
  const Ref<Base_gem_hole> row = Port_gem::ListGemHole.first([&](const Base_gem_hole& each) { return each.hole == hole; });
  return row && loadedPlayer()->lv >= row->open_lv;
}

static const Answer hangsGemDots[]{
    {equipment::addGemDotsOfSlot,
     [](Node_Red& gem, equipment::HeroSlot slot) {
       gem.add<Node_EquipGemDress_Hero>("gemDress", slot);
       gem.add<Node_EquipStoneMoreUpgrade_Hero>("gemUpgrade", slot);
     }},
    {equipment::addGemDotsOfPiece, [](Node_Red& stone, int equipid) { stone.add<Node_EquipStoneSlotOpen>("slotOpen", equipid); }},
};

}  // namespace

bool Node_EquipGemDress_Hero::GetSelfRed() {
  const Ref<User_equip> piece = slot.piece();
  if (!piece) return false;
  const std::array<int, 4> holes = piece->GemData();
  for (int hole = 0; hole < std::ssize(holes); ++hole) {
    const int held = holes[size_t(hole)];
    // A hole above the player's level is passed over even if it is open.
    if (held == unopenedHole || !levelOpens(hole)) continue;
    const Ref<Base_gem> set = Port_gem::ListBaseGem.find(held);
    if (held == vacantHole ? holdsNewKindFor(*piece, slot.hero()->base_Property()->career) : set && holdsHigherThan(*set)) return true;
  }
  return serverRed;
}

bool Node_EquipStoneMoreUpgrade_Hero::GetSelfRed() {
  const Ref<User_equip> piece = slot.pieceInLineup();
  if (!piece) return false;
  for (const auto& [hole, gem] : piece->Gems()) {
    if (!gem->BaseGem() || gem->BaseGem()->nextStoneID == 0) return false;
    if (holdsHigherThan(*gem->BaseGem())) return true;
  }
  return serverRed;
}

bool Node_EquipStoneSlotOpen::IsEquipSlotMatEnough(int id) {
  const Ref<User_equip> piece = port<EquipPort>()->GeUserEquipByID(id);
  if (!piece || piece->position < 1) return false;
  const int quality = piece->BaseEquip()->quality;
  // The number of open holes is also the index of the next one, as indexes start at 0. With {5, 1,
  // 0, 0} two holes are open, so the level and the cost are looked up for hole 2. Without a cost
  // row the dot stays off.
  const int opened = int(std::ranges::count_if(piece->GemData(), [](int held) { return held != unopenedHole; }));
  if (!levelOpens(opened)) return false;
  const auto next = punchingCosts.first([&](const Base_gem_punching& row) { return row.quality == quality && row.pos == opened; });
  return next && ItemPort::Holds(next->cost);
}

}  // namespace gems
