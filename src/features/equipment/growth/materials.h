// Materials that strengthen a piece, and the experience that they give.
#pragma once
#include <optional>

#include "data/equipment/EquipPort.h"
#include "data/items/User_item.h"

namespace equipment {

constexpr size_t maxSelectNum = 4;  // kinds of material at a time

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

// Returns materials in the order in which one tap adds them: for the piece's slot, general ones, others. In each group, plainest first.
std::vector<Ref<User_item>> oneKeyCandidates(const User_equip& piece);
// Returns the experience that the piece lacks for level 2 * roleLv, or for its highest level. none: it has reached that.
std::optional<int> expInReach(const User_equip& piece, int roleLv);
Materials oneKeyFill(const User_equip& piece, const std::vector<Ref<User_item>>& candidates, int need);

// Opens "EquipsSelect", the picker of materials. Without callbacks, its only limit is maxSelectNum.
struct MaterialChoice : Object {
  Ref<User_equip> curEquip;
  Materials listSelect;
  Callback<const Materials&, const Ref<EquipStrengthenMatCellVo>&, bool&> BeforeAddEquipList;  // sets whether one more may be added
  Callback<const Materials&> beforeExit;
};

}  // namespace equipment
