// The base of the page of spare equipment and items: tabs, their lists, and the cell.
#pragma once
#include "features/equipment/pieces.h"

namespace equipment {

struct BagSelectItemCellVo : Object {
  BagSelectItemCellVo() = default;  // an empty cell
  BagSelectItemCellVo(const Ref<Object>& obj, int curTab);
  Ref<Object> obj;
  Ref<CommonCellData> cd;
  std::string idObj;  // identifies the thing after the list is rebuilt
  bool isSelect = false, isRed = false, isComposeRed = false;
};
using ItemRecords = std::vector<Ref<BagSelectItemCellVo>>;

class BagSelectItemCell : public UIDataController<BagSelectItemCellVo> {
 public:
  Ref<CommonCell> cell;
  Ref<SceneObject> obj_new;
  Callback<Ref<BagSelectItemCellVo>> tapped;
  void UpdateUI() override;
};

class TabbedBag : public ViewController {
 public:
  enum Tab { itemsTab, equipmentTab, materialsTab, chipsTab };
  enum ListType { items = 1, materials, chips };
  Ref<TabController> tabCtrl;

  void onCreate() override;
  void OnBeforeShow() override;  // the screen's data may name the first tab
  void OnBeforeHide() override { RedOnClickFunc(); }
  void OnClickTab(int tab);

 protected:
  virtual void funcBag(bool toTop) = 0;
  std::vector<Ref<Object>> listed() const;  // the things in the tab, not sorted yet
  ListType type() const { return curTab == materialsTab ? materials : curTab == chipsTab ? chips : items; }
  int curTab = itemsTab;

 private:
  void RedOnClickFunc();
};

}  // namespace equipment
