/*
 * Runs the tabs of the page of spare things and builds the records and cells that it lists. A
 * switch of tab sets curTab and calls funcBag, which the derived page supplies; listed() gives it
 * the unsorted things of that tab. Each record wraps one thing with an id and its red marks, which
 * are looked up under the tab it was built for. RedOnClickFunc reads curTab, so it has to run
 * before the tab changes.
 */
#include "features/equipment/bags/items.h"

#include "ui/badges/Port_RedMessageV2.h"

namespace equipment {

DESCRIBE("zelq.ui.bag.BagSelectItemCell", BagSelectItemCell, void, cell, obj_new);
DESCRIBE("zelq.ui.bag.TabbedBag", TabbedBag, ViewController, tabCtrl, OnClickTab);

BagSelectItemCellVo::BagSelectItemCellVo(const Ref<Object>& obj, int curTab) : obj(obj), cd(make<CommonCellData>(Any(obj))) {
  const auto isLit = [&](const char* kind, int id) {
    return redV2() && redV2()->GetRedImmediately(format("root/bag/bagIn/bagTab{0}/{1}_{2}", curTab, kind, id));
  };
  if (const Ref<User_item> stack = cast<User_item>(obj)) {
    // The prefix keeps the kinds apart: a stack with id 7 becomes i_7 and a chip with id 7 becomes
    // ec_7.
    idObj = "i_" + text(stack->id);
    isRed = isLit("item", stack->iid);
  } else if (const Ref<User_equip_chip> chip = cast<User_equip_chip>(obj)) {
    idObj = "ec_" + text(chip->id);
    isComposeRed = isLit("uchip", chip->eid);
  } else idObj = cd->strType + "_" + text(cd->baseId);
}

void BagSelectItemCell::UpdateUI() {
  cell->Data(Data()->cd);
  cell->onPointerClick = {this, [this] {
                            // An empty cell has no obj and ignores taps.
                            if (Data()->obj) tapped(Data());
                          }};
  if (Data()->isSelect) cell->object().get<Cell>()->state = Cell::chosen;
  show(obj_new, Data()->isRed || Data()->isComposeRed);
}

void TabbedBag::onCreate() {
  ViewController::onCreate();
  watch(*this, ofBag | ofEquipment, {this, [this] { funcBag(false); }});
}

void TabbedBag::OnBeforeShow() {
  // A number outside the tabs is clamped, so 7 opens the chips tab.
  curTab = std::clamp(as<int>(GetPinelineData().json, int(itemsTab)), int(itemsTab), int(chipsTab));
  tabCtrl->OnSwitchTab(curTab);
  funcBag(true);
  updateRed("root/bag");
}

void TabbedBag::OnClickTab(int tab) {
  if (tab == curTab) return;
  RedOnClickFunc();
  curTab = tab;
  funcBag(true);
}

// Clears the "new" marks of the tab that the player leaves.
void TabbedBag::RedOnClickFunc() {
  if (redV2()) redV2()->RedNodeInfo().SetInfo(text(curTab));
  updateRed("root/bag");
}

static bool isKeptOffTheItemsTab(const User_item& stack) {
  const Json& about = stack.BaseItem()->propertyData();
  // Either id is enough to hide a stack, but the two properties count only together.
  return stack.iid == 1218 || stack.iid == 1219 || (about["open"].text() == "g" && about["itype"].text() == "0");
}

std::vector<Ref<Object>> TabbedBag::listed() const {
  if (type() == chips) return gear()->GetAllUserEquipChip().all;
  if (type() == materials) return port<ItemPort>()->GetAllUserByType({2, 3, 4, 5, 6}).all;
  std::vector<Ref<Object>> stacks = port<ItemPort>()->GetAllUserByType({0, 1, 10, 11}).all;
  std::erase_if(stacks, [](const Ref<Object>& stack) { return isKeptOffTheItemsTab(*cast<User_item>(stack)); });
  return stacks;
}

}  // namespace equipment
