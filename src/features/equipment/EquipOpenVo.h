// What the screens of equipment are opened with, and what they ask of other features.
#pragma once
#include "data/heroes/User_pet.h"
#include "engine/scene/scene.h"

struct User_homeland_statue_equip;
struct User_ride_chip;

namespace equipment {

// "EquipSystem", the forge.
struct EquipOpenVo : Object {
  explicit EquipOpenVo(bool isGem = false, Ref<User_equip> uEquip = {}, Ref<User_pet> up = {})
      : isGem(isGem), uEquip(std::move(uEquip)), up(std::move(up)) {}
  bool isGem, isEnchant = false;  // the tab that it opens with
  Ref<User_equip> uEquip;
  Ref<User_pet> up;  // who wears it
};

// "EquipList", the armoury.
struct EquipSystemVo : Object {
  enum Child { none, strengthen, evolution, gems };
  explicit EquipSystemVo(int openChild = none, Ref<User_equip> uEquip = {}) : openChild(openChild), uEquip(std::move(uEquip)) {}
  int openChild;
  Ref<User_equip> uEquip;
};

// A piece in a list, or a slot of a hero. "EquipBagSelectPanel" takes one with the hero and the slot.
struct EquipBagSelectCellVo : Object {
  explicit EquipBagSelectCellVo(Ref<User_equip> ue = {}, Ref<User_pet> up = {}, int type = 0)
      : ue(std::move(ue)), up(std::move(up)), type(type) {}
  Ref<User_equip> ue;
  Ref<User_pet> up;
  int type;  // of a slot: which one; in a list: how it compares with what he wears
  bool isSelect = false;
};

// "EquipInfoPanel", and that panel as a part of other screens.
struct EquipInfoData : Object {
  enum From { slot, list };
  enum FromType { plain, toWear, picker };
  explicit EquipInfoData(int from = slot, Ref<User_equip> ue = {}, Ref<User_pet> upet = {}, int fromType = plain)
      : from(from), ue(std::move(ue)), upet(std::move(upet)), fromType(fromType) {}
  int from;
  Ref<User_equip> ue;
  Ref<User_pet> upet;
  int fromType;
  Callback<Ref<EquipInfoData>> OnClickDress, OnClickReplace, OnClickUnDress, OnClickResolve, OnClickStrong;  // its host's
};

// "HeroEquipSkillInfo"
struct HeroEquipSkillInfoVo : Object {
  explicit HeroEquipSkillInfoVo(Ref<User_equip> ue = {}) : ue(std::move(ue)) {}
  Ref<User_equip> ue;
};

// The gem page of the forge and of the armoury, about 620 by 450. It is asked whenever it is shown or the piece changes, so it looks
// whether it is there already: place->getBelow<X>(), else putPart<X>(place). The piece may be null. True: it has one.
extern Question<bool(const Ref<SceneObject>& place, const Ref<User_equip>& piece)> gemPanel;

// Whether a piece has a free hole and the bag a gem for it; whether its next hole can be opened and paid.
extern Question<bool(const User_equip& piece)> takesGem, takesHole;

// What the manor's statue could wear, for "EquipsSolveAll".
extern Question<List<User_homeland_statue_equip>()> statueEquipment;
inline Event<> statueEquipmentChanged;

extern Question<List<User_ride_chip>()> mountShards;

}  // namespace equipment
