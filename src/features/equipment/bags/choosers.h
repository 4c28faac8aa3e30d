// Lists of equipment, filtered by tabs or a dropdown.
#pragma once
#include "features/equipment/wearing/slots.h"

namespace equipment {

std::vector<std::string> slotOptions();  // for a dropdown: "all", then each slot in the bags' order

class EquipChooser : public ViewController {
 public:
  Ref<TabController> tabController;
  Ref<Dropdown> dropDown;
  bool isShowTabCtrl = false;
  Callback<Ref<EquipBagSelectCellVo>> OnClickBageEquipCell;
  Callback<Ref<User_equip>, Ref<User_pet>, int> OnEquipNewWeapon;

  int slot() const { return curSelectType; }
  void setType(bool showTabs);
  virtual void OnClickSelectEquips(int part);
  void onChangDropDown(int value);
  void SelectEquipShowHandle(int part);
  virtual void UpdateCurStatus() = 0;
  void onEnable() override { SelectEquipEvent.addOnce(this, &EquipChooser::SelectEquipShowHandle); }
  void onDisable() override { SelectEquipEvent.removeAll(this); }

 protected:
  int curSelectType = allSlots, currSortType = 0, curPage = 0;
  bool isInitSort = false;
};

struct EquipBagSelectVo : Object {
  Ref<EquipDataListController> equipList;
  Ref<User_pet> up;
  Ref<EquipSystemVo> orderVO;  // the piece to open with
};

// Spare pieces, in pages.
class EquipBagSelectController : public EquipChooser, public DataOwner<EquipBagSelectVo> {
 public:
  static constexpr int pageEquipNum = 24;
  Ref<EquipBagSelectCell> pref_cell;
  Ref<Text> txt_page;
  Ref<SceneObject> pages;
  Ref<Button> btnPrevious, btnNext;

  EquipBagSelectController() { isShowTabCtrl = true; }
  void onCreate() override {}
  void UpdateUI() override;
  void UpdateCurStatus() override;
  void InitPage() {
    curPage = 0;
    UpdateCurStatus();
  }
  void OnClickPage(int direction);
  void OnClickEquipsSolve() { openStatueResolve(); }

 protected:
  virtual Listing SetListData() const;
  virtual void SetLIstInfo(const CellRecords&) {}  // called before a page is drawn
  virtual void OnClickBagEquipCell(const Ref<EquipBagSelectCellVo>& vo) { OnClickBageEquipCell(vo); }
  void SetCurPageEquips();

 private:
  Ref<User_pet> hero() const { return Data() ? Data()->up : nullptr; }
  int maxPage() const { return (int(listInfoBase.size()) + pageEquipNum - 1) / pageEquipNum; }
  void turnTo(const User_equip& piece);
  Listing listInfoBase;
};

// All pieces of the player, worn ones first, with one selected.
class EquipMainSelectController : public EquipBagSelectController {
 public:
  Callback<Ref<User_equip>> OnUpdateInfo;  // called when no piece is selected yet, with the page's first; null: there is none
  void OnClickSelectEquips(int part) override {
    firstEnter = false;
    EquipBagSelectController::OnClickSelectEquips(part);
  }

 private:
  Listing SetListData() const override;
  void SetLIstInfo(const CellRecords& page) override;
  void OnClickBagEquipCell(const Ref<EquipBagSelectCellVo>& vo) override;
  int selectEquip = -1;
  bool firstEnter = false;
};

}  // namespace equipment
