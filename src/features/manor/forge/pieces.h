// What the screens of the statue's equipment share.
#pragma once
#include "features/manor/widgets.h"
#include "stage/persons/RideModel.h"

namespace manor {

constexpr int statueSlots = 6;
std::string slotPicture(int type);
std::string buffLines(const User_homeland_statue_equip& piece);
int ridingMount();                                  // of the line-up in use; 0: none
void showRidingMount(const Ref<RideModel>& place);  // hidden without one

// "TipBagItem" lists these things of his bag or, without any, says so and offers the view strJump, or the sources of the thing "ways".
struct TipBagItemOpenVO : Object {
  std::string strtitle, strNoItem, strJump, ways;
  List<User_item> listObj;
  void SetGodEquip();  // the forge's materials
};

// "GodEquipMain" opens on this slot and star.
struct GodEquipMainOpenVO : Object {
  int etype = 1, star = 4;
};

}  // namespace manor
