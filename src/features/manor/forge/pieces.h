// Helpers for the screens of the statue's equipment.
#pragma once
#include "features/manor/widgets.h"
#include "stage/persons/RideModel.h"

namespace manor {

constexpr int statueSlots = 6;
std::string slotPicture(int type);
std::string buffLines(const User_homeland_statue_equip& piece);
int ridingMount();                                  // the mount in the current line-up; 0: none
void showRidingMount(const Ref<RideModel>& place);  // hidden if there is none

// Opens "TipBagItem", a list of items. If it is empty, the popup says so, and offers the view strJump or the sources of the item `ways`.
struct TipBagItemOpenVO : Object {
  std::string strtitle, strNoItem, strJump, ways;
  List<User_item> listObj;
  void SetGodEquip();  // lists the forge's materials
};

// Opens "GodEquipMain" at this slot and star.
struct GodEquipMainOpenVO : Object {
  int etype = 1, star = 4;
};

}  // namespace manor
