/*
 * Edits, adds up and sends a selection of materials, and can fill one by itself. For that,
 * oneKeyCandidates() ranks the stacks, expInReach() gives the experience still of use, and
 * oneKeyFill() goes through such a list until such a need is met. Entries are matched by mid(),
 * which keeps an item and a piece with the same id apart.
 */
#include "features/equipment/growth/materials.h"

#include <cmath>

#include "data/items/ItemPort.h"
#include "engine/core/sorting.h"

namespace equipment {

int expOf(const User_equip& piece, const Materials& materials) {
  float sum = 0;
  for (const Ref<EquipStrengthenMatCellVo>& entry : materials)
    sum += float(entry->num) * float(EquipPort::GetStrengthenExpByUserEquip(piece, *entry->strengthenData));
  return toInt(sum);
}

Ref<EquipStrengthenMatCellVo> entryFor(const Materials& materials, const std::string& mid) {
  const auto found = std::ranges::find_if(materials, [&](const auto& entry) { return entry->mid() == mid; });
  return found == materials.end() ? nullptr : *found;
}

void takeOneOut(Materials& materials, const std::string& mid) {
  // Lowers the count in the entry itself, so other lists that share the entry see it too. An
  // unknown mid changes nothing.
  if (const Ref<EquipStrengthenMatCellVo> entry = entryFor(materials, mid); entry && --entry->num < 1) std::erase(materials, entry);
}

Json strengtheningRequest(const User_equip& piece, const Materials& materials, int time) {
  std::vector<std::string> items, others;
  for (const Ref<EquipStrengthenMatCellVo>& entry : materials) {
    const int id = entry->strengthenData->EquipableId();
    // Pieces are sent with a count of 1. An item is written for its first entry alone, so item
    // entries need distinct mids for their counts to be sent.
    if (!cast<User_item>(entry->strengthenData)) others.push_back(format("{0}:1", id));
    else if (entryFor(materials, entry->mid()) == entry) items.push_back(format("i_{0}:{1}", id, entry->num));
  }
  Json request{{"id", piece.id}, {"num", time}};
  if (!others.empty()) request.set("stuffid", join(others));
  if (!items.empty()) request.set("useid", join(items));
  return request;
}

std::vector<Ref<User_item>> oneKeyCandidates(const User_equip& piece) {
  std::vector<Ref<User_item>> candidates;
  for (const Ref<User_item> stack : port<ItemPort>()->GetAllEquipBalls()) candidates.push_back(stack);
  const auto key = [&](const Ref<User_item>& stack) {
    const int favoured = stack->EquipStrengthenPartType();
    return std::pair(favoured == piece.BaseEquip()->type ? 0 : favoured == 0 ? 1 : 2, stack->BaseItem()->quality);
  };
  sortBy(candidates, [&](const auto& a, const auto& b) { return key(a) < key(b); });
  return candidates;
}

std::optional<int> expInReach(const User_equip& piece, int roleLv) {
  std::optional<int> need;
  // The experience already gained is taken off once, at the first row found. At level 5 with 30
  // gained, steps of 100 and 120 up to level 7 give 190.
  for (int lv = piece.lv + 1; lv <= std::min(2 * roleLv, piece.BaseEquip()->maxlv); ++lv)
    if (const Ref<Base_equip_exp> step = EquipPort::expRow(*piece.BaseEquip(), lv)) need = need.value_or(-piece.exp) + step->exp;
  return need;
}

Materials oneKeyFill(const User_equip& piece, const std::vector<Ref<User_item>>& candidates, int need) {
  Materials chosen;
  for (const Ref<User_item>& stack : candidates) {
    if (chosen.size() == maxSelectNum || need < 1) break;
    const int each = EquipPort::GetStrengthenExpByUserEquip(piece, *stack);
    // With 250 needed and 100 each, 3 would do; a stack of 2 leaves 50 for the next one. A stack
    // that gives nothing takes up no place in the selection.
    const int count = each > 0 ? std::min(toInt(std::ceil(float(need) / float(each))), stack->num) : 0;
    if (count > 0) chosen.push_back(make<EquipStrengthenMatCellVo>(stack, count));
    need -= count * each;
  }
  return chosen;
}

}  // namespace equipment
