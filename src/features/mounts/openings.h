// The data that opens the popups of mounts and beasts.
#pragma once
#include "data/mounts/User_animal.h"
#include "data/mounts/User_ride.h"

namespace mounts {

// An animal whose skill is shown. curLv: the level that it has just reached.
template <class Row> struct AnimalVo : Object {
  explicit AnimalVo(Ref<Row> bride = nullptr, int curLv = 1) : bride(std::move(bride)), curLv(curLv) {}
  Ref<Row> bride;
  int curLv;
};
using TipRideGetVo = AnimalVo<Base_ride>;            // "TipRideGet"
using TipRideLvUpVo = AnimalVo<Base_ride>;           // "TipRideLvUp"
using TipRideSkillInfoVo = AnimalVo<Base_ride>;      // "TipRideSkillInfo"
using TipAnimalGetVo = AnimalVo<Base_animal>;        // "TipAnimalGet"
using TipAnimalLvUpVo = AnimalVo<Base_animal>;       // "TipAnimalLvUp"
using TipAnimalSkillInfoVo = AnimalVo<Base_animal>;  // "TipAnimalSkillInfo"

struct BuyRideVo : Object {  // "TipRideBuy"
  Ref<Base_ride> ride;
  Callback<const Ref<Base_ride>&> OnSucceed, OnCostNotEnough;
};

struct TipRideFormationVo : Object {  // "TipRideFormation"
  Callback<> callBack;                // the line-up may have changed
  int newcomer = 0;                   // the mount to place: it goes where the player presses
};

struct TipRideSnatchVo : Object {  // "TipRideSnatch"
  explicit TipRideSnatchVo(std::string need = {}, int animal = 0) : need(std::move(need)), animal(animal) {}
  std::string need;  // "rf_5101:4": four chips of the beast 5101
  int animal;        // the mount or beast that needs it: its page opens after the fight
};

}  // namespace mounts
