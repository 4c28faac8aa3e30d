// The three towers that are climbed for equipment: the player's floors and entries, and the pedlar's offer.
#pragma once
#include "data/towers/equip_tower.h"
#include "framework/port.h"

class Port_towerEquip : public Port {
 public:
  void LoadUserEquipTower(const Json& json);
  void LoadUserEquipTowerNum(const Json& json) { fill(*userEquipTowerNum, json); }
  void LoadUserEquipTowerShop(const Json& json);
  void LoadBaseEquipTowerShop(const Json& json) { listBaseEquipTowerShop.merge(json); }

  Ref<User_equip_tower_num> userEquipTowerNum = make<User_equip_tower_num>();
  Ref<User_equip_tower_shop> userEquipTowerShop;
  Records<Base_equip_tower_shop, &Base_equip_tower_shop::id> listBaseEquipTowerShop;
  bool needOpen = false;  // a new offer is to open by itself after a battle
  void SetLogined() { isLogined = true; }

  Ref<User_equip_tower> GetUserEquipTowerData(int career) const { return listUserEquipTower.find(career); }
  Ref<User_equip_tower> GetSelectedTower() const;
  static Ref<Base_equip_tower> layerRow(int type, int layer);
  Ref<Base_equip_tower> currentRow() const;  // null: the player is in no tower
  bool HasNextLayer() const { return GetSelectedTower() && !GetSelectedTower()->ispass; }
  bool IsNextLargeLayer() const;
  bool IsCurFormationPosition(int pos) const;  // this place of the line-up is open in the current tower
  bool IsTowerEquipShopOpen() const;
  int64_t shopCloses() const { return IsTowerEquipShopOpen() ? userEquipTowerShop->end_time : 0; }

  void OnEnterFight(const Ref<Base_equip_tower>& bet);
  void OnNextFight();

 private:
  Records<User_equip_tower, &User_equip_tower::type> listUserEquipTower;
  int status = 0;  // the tsid of the latest offer
  bool isLogined = false;
};
