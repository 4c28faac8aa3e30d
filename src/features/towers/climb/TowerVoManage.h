// The heroes and mounts that can climb, and those that the player has picked.
#pragma once
#include <map>

#include "data/heroes/User_pet.h"
#include "data/mounts/User_ride.h"
#include "engine/core/callback.h"

struct TowerPetVO : Object {
  Ref<User_pet> pvo;
  int positionTower = 0;  // the hero's slot, from 1; 0: not picked
};

struct TowerRideVO : Object {
  Ref<User_ride> pvo;
  bool positionTower = false;  // picked
};

// Begins with the tower's line-up. Picks don't change that line-up.
class TowerVoManage : public Object {
 public:
  TowerVoManage();
  static int places();  // the wagon's places for heroes

  std::vector<Ref<TowerPetVO>> GetPetAll(int career) const;  // 0: all. Living heroes come before fallen ones, strong before weak
  const std::vector<Ref<TowerRideVO>>& GetRideAll() const { return listRide; }
  const std::map<int, Ref<TowerPetVO>>& towerFormat() const { return listPetFormat; }
  Ref<TowerRideVO> GetRideFormat() const;
  bool CanFight(bool tell) const;

  void setPetFormatUpDown(const Ref<TowerPetVO>& entry);
  void setRideFormatUpDown(const Ref<TowerRideVO>& entry);
  Event<> onChanged;

 private:
  std::vector<Ref<TowerPetVO>> listPet;
  std::vector<Ref<TowerRideVO>> listRide;
  std::map<int, Ref<TowerPetVO>> listPetFormat;
};
