// The data that opens the screens of equipment, and questions to other features.
#pragma once
#include "data/heroes/User_pet.h"
#include "engine/scene/scene.h"

struct User_homeland_statue_equip;
struct User_ride_chip;

namespace equipment {

// Opens "EquipSystem", the forge.
struct EquipOpenVo : Object {
  explicit EquipOpenVo(bool isGem = false, Ref<User_equip> uEquip = {}, Ref<User_pet> up = {})
      : isGem(isGem), uEquip(std::move(uEquip)), up(std::move(up)) {}
  bool isGem, isEnchant = false;  // opens the tab of gems, or of enchanting
  Ref<User_equip> uEquip;
  Ref<User_pet> up;  // the hero to show first; null: the one that wears the piece
};

// Opens "EquipList", the armoury.
struct EquipSystemVo : Object {
  enum Child { none, strengthen, evolution, gems };
  explicit EquipSystemVo(int openChild = none, Ref<User_equip> uEquip = {}) : openChild(openChild), uEquip(std::move(uEquip)) {}
  int openChild;
  Ref<User_equip> uEquip;
};

// A piece in a list, or a hero's slot. With the hero and the slot, it opens "EquipBagSelectPanel".
struct EquipBagSelectCellVo : Object {
  explicit EquipBagSelectCellVo(Ref<User_equip> ue = {}, Ref<User_pet> up = {}, int type = 0)
      : ue(std::move(ue)), up(std::move(up)), type(type) {}
  Ref<User_equip> ue;
  Ref<User_pet> up;
  int type;  // for a slot: its number; in a list: EquipsDisplayInfo::Mark
  bool isSelect = false;
};

// Data of "EquipInfoPanel", and of the same panel inside other screens.
struct EquipInfoData : Object {
  enum From { slot, list };
  enum FromType { plain, toWear, picker };
  explicit EquipInfoData(int from = slot, Ref<User_equip> ue = {}, Ref<User_pet> upet = {}, int fromType = plain)
      : from(from), ue(std::move(ue)), upet(std::move(upet)), fromType(fromType) {}
  int from;
  Ref<User_equip> ue;
  Ref<User_pet> upet;
  int fromType;
  Callback<Ref<EquipInfoData>> OnClickDress, OnClickReplace, OnClickUnDress, OnClickResolve, OnClickStrong;  // set by the host
};

struct HeroEquipSkillInfoVo : Object {
  explicit HeroEquipSkillInfoVo(Ref<User_equip> ue = {}) : ue(std::move(ue)) {}
  Ref<User_equip> ue;
};

// Shows the gem page, about 620 by 450, in the forge or the armoury. It is asked again whenever the piece, which may be null, changes:
// reuse the page that place->getBelow<X>() finds, or else call putPart<X>(place).
extern Question<bool(const Ref<SceneObject>& place, const Ref<User_equip>& piece)> gemPanel;

// takesGem: the piece has a free hole, and the bag a gem for it. takesHole: its next hole can be opened and paid.
extern Question<bool(const User_equip& piece)> takesGem, takesHole;

// All equipment for the manor's statue. In the view "EquipsSolveAll", the player breaks down what isn't in use.
extern Question<List<User_homeland_statue_equip>()> statueEquipment;
inline Event<> statueEquipmentChanged;

extern Question<List<User_ride_chip>()> mountShards;

}  // namespace equipment
