// Red dots for equipment that can be improved, worn or composed. The heroes of the line-up and their pieces have dots such as:
//   root/equip/p_1003/position_2/upgrade    in the forge         root/equip/ue_17/ue_17_evo    in the armoury
//   root/hero/p_1003/normal/equip/pos_2     on the hero's page
#pragma once
#include "data/equipment/EquipPort.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/normalLineup.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace equipment {

template <BtnFuncCellType function> struct Node_OfPiece : Node_Of<function> {
  Node_OfPiece(std::string name, int equipid) : Node_Of<function>(std::move(name)), equipid(equipid) {}
  const int equipid;
  Ref<User_equip> worn() const {  // null if nobody wears it
    const Ref<User_equip> piece = port<EquipPort>()->GeUserEquipByID(equipid);
    return piece && piece->position > 0 ? piece : nullptr;
  }
};

// One of a hero's six slots.
struct HeroSlot {
  int pid = -1, type = -1;
  Ref<User_pet> hero() const { return port<PetPort>()->GetUserPetPID(pid); }
  Ref<User_equip> piece() const;
  Ref<User_equip> pieceInLineup() const { return isInNormalLineup(pid) ? piece() : nullptr; }
};
template <BtnFuncCellType function> struct Node_OfSlot : Node_Of<function> {
  Node_OfSlot(std::string name, HeroSlot slot) : Node_Of<function>(std::move(name)), slot(slot) {}
  const HeroSlot slot;
};

struct Node_EquipStrengthen : Node_OfPiece<BtnFuncCellType::z装备强化> {
  using Node_OfPiece::Node_OfPiece;
  bool GetSelfRed() override;
};
struct Node_EquipEvo : Node_OfPiece<BtnFuncCellType::z装备进化> {
  using Node_OfPiece::Node_OfPiece;
  bool GetSelfRed() override;
};
struct Node_EquipUpgrade_Hero : Node_OfSlot<BtnFuncCellType::z装备强化> {
  using Node_OfSlot::Node_OfSlot;
  bool GetSelfRed() override;
};
struct Node_EquipStar_Hero : Node_OfSlot<BtnFuncCellType::z装备强化> {
  using Node_OfSlot::Node_OfSlot;
  bool GetSelfRed() override;
};
struct Node_EquipEnchant : Node_OfSlot<BtnFuncCellType::f附魔> {
  using Node_OfSlot::Node_OfSlot;
  bool GetSelfRed() override;
};

// Red if a spare piece is of a higher kind or level than the worn one, or if the server says so.
struct Node_EquipCanChange : Node_OfSlot<BtnFuncCellType::z主角装备> {
  using Node_OfSlot::Node_OfSlot;
  bool GetSelfRed() override;
};
// Red if an empty slot can be filled, or if the server says so.
struct Node_EquipCanDress : Node_OfSlot<BtnFuncCellType::z装备强化> {
  using Node_OfSlot::Node_OfSlot;
  bool GetSelfRed() override;
};
using Node_Equip = Node_Of<BtnFuncCellType::z主角装备>;

struct Node_EquipChipCompose : Node_Red {
  Node_EquipChipCompose(std::string name, Ref<Base_equip> be) : Node_Red(std::move(name)), be(std::move(be)) {}
  const Ref<Base_equip> be;
  bool GetSelfRed() override { return be && port<EquipPort>()->GetEquipChipNum(be->id) >= be->need; }
};
struct Node_BookGetNew : Node_Of<BtnFuncCellType::t图鉴武器图鉴> {
  Node_BookGetNew(std::string name, int eid) : Node_Of(std::move(name)), eid(eid) {}
  const int eid;
  bool GetSelfRed() override;
};

// Add the red dots for the gems of a slot or of a piece below the given node.
extern Question<void(Node_Red& gem, HeroSlot slot)> addGemDotsOfSlot;
extern Question<void(Node_Red& stone, int equipid)> addGemDotsOfPiece;

}  // namespace equipment
