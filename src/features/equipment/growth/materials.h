// What is fed into a piece to strengthen it, and what that comes to.
#pragma once
#include <optional>

#include "data/equipment/EquipPort.h"
#include "data/items/User_item.h"

namespace equipment {

constexpr size_t maxSelectNum = 4;  // kinds at a time

struct EquipStrengthenMatCellVo : Object {
  EquipStrengthenMatCellVo(Ref<IEquipStrengthenable> material, int num) : strengthenData(std::move(material)), num(num) {}
  Ref<IEquipStrengthenable> strengthenData;
  int num;
  std::string mid() const { return (cast<User_item>(strengthenData) ? "item_" : "equip_") + text(strengthenData->EquipableId()); }
};
using Materials = std::vector<Ref<EquipStrengthenMatCellVo>>;

int expOf(const User_equip& piece, const Materials& materials);
Ref<EquipStrengthenMatCellVo> entryFor(const Materials& materials, const std::string& mid);
void takeOneOut(Materials& materials, const std::string& mid);
Json strengtheningRequest(const User_equip& piece, const Materials& materials, int time);

// Filling in one go: what favours its slot first, then what serves all, each from the plainest on.
std::vector<Ref<User_item>> oneKeyCandidates(const User_equip& piece);
std::optional<int> expInReach(const User_equip& piece, int roleLv);  // up to twice that level; nothing: it is there already
Materials oneKeyFill(const User_equip& piece, const std::vector<Ref<User_item>>& candidates, int need);

// "EquipsSelect", the picker. Without hooks it only keeps to four kinds.
struct MaterialChoice : Object {
  Ref<User_equip> curEquip;
  Materials listSelect;
  Callback<const Materials&, const Ref<EquipStrengthenMatCellVo>&, bool&> BeforeAddEquipList;  // may one more of it be added?
  Callback<const Materials&> beforeExit;
};

}  // namespace equipment
