// A hero's six slots, and how they are filled.
#pragma once
#include "features/equipment/pieces.h"

namespace equipment {

inline Event<int> SelectEquipEvent;  // a slot was chosen: all open bags show pieces for it

class EquipDataListController : public UIDataController<User_pet> {
 public:
  std::vector<Ref<EquipBagSelectCell>> equipsTrans;
  Callback<Ref<User_equip>> onClickEquipCell;  // called for taps on worn pieces, instead of openInfo
  Callback<Ref<User_equip>> openInfo;
  bool isOpenCircle = false;  // the chosen slot is marked
  int curPosition = -1;

  void UpdateUI() override;
  void SetCurPosition(int index);
  Ref<User_equip> CurUserEquip() const { return wornIn(Data(), curPosition); }
  void SetEquipedEffect(int type);

 private:
  void OnClickSelectOtherEquip(const Ref<EquipBagSelectCellVo>& slot);
  void OnClickEquipNull(const Ref<EquipBagSelectCellVo>& slot);
  void weakTipTo() { weakNext("equipSelect"); }
};

class HeroEquipsPutDown : public UIDataController<User_pet> {
 public:
  static inline Ref<HeroEquipsPutDown> instances;  // the one shown last
  Ref<EquipDataListController> edlc;
  Ref<StatLine> line;
  Ref<Text> txtNone;

  void onCreate() override;
  void onEnable() override { instances = this; }
  void UpdateUI() override;
  void OnClickOneKeyPut();
  void OnClickOneKeyUninstall();
  void SetEquipWeapon(const Ref<User_equip>& ue);
  void OnClickOpenCell(const Ref<EquipBagSelectCellVo>& cell);
  void OnClickSelectEquipShowHandle(int index) { SelectEquipEvent(index); }

 private:
  void openInfo(const Ref<User_equip>& piece);
  static void ClickCloseInfo() { CloseUI("EquipInfoPanel", true); }
  bool hasHero() const { return Data() && Data()->lv != 0; }
  bool isBetterThere = false;
};

void wearTheBest(const User_pet& hero);                // the server chooses
bool findsBetter(const User_pet& hero, int slot = 0);  // whether a spare piece is better for the hero; 0: any slot. Slow
void openSlotBag(const Ref<User_pet>& hero, int slot);

}  // namespace equipment
