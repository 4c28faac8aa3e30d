// The heroes and mounts from which the player picks for a climb, and those that he has picked.
#pragma once
#include <map>

#include "data/heroes/User_pet.h"
#include "data/mounts/User_ride.h"
#include "engine/core/callback.h"

struct TowerPetVO : Object {
  Ref<User_pet> pvo;
  int positionTower = 0;  // his slot, from 1; 0: he stays behind
};

struct TowerRideVO : Object {
  Ref<User_ride> pvo;
  bool positionTower = false;  // it is picked
};

// It begins with the tower's line-up. A pick changes nothing outside it.
class TowerVoManage : public Object {
 public:
  TowerVoManage();
  static int places();  // that his car has

  std::vector<Ref<TowerPetVO>> GetPetAll(int career) const;  // 0: all. The living come first, the strongest first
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
