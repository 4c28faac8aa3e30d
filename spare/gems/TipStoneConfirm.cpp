/*
 * Shows a list of gems and lets the player confirm what is to be done with them. UpdateUI makes a
 * cell for each gem in gemData, and the cell wraps its gem for the common cell; the confirm button
 * runs the caller's callback and then closes the dialog.
 */
#include "spare/gems/TipStoneConfirm.h"

#include "features/gems/gems.h"

namespace gems {
namespace {

class EquipStoneDataCell : public UIDataController<User_gem> {
 public:
  Ref<CommonCell> commonCell;
  void UpdateUI() override { commonCell->Data(make<CommonCellData>(Any(Data()))); }
};

class TipStoneConfirmController : public UIViewController<TipStoneConfirmVo> {
 public:
  Ref<TableView> tableView;
  void UpdateUI() override { showList<EquipStoneDataCell>(tableView, Data()->gemData); }
  void OnClickConfirm() {
    // Without data there is nothing to run, but the dialog still closes.
    if (Data()) Data()->OnConfirm();
    CloseUI("TipStoneConfirm", true);
  }
};

}  // namespace
}  // namespace gems

namespace gems {

DESCRIBE("zelq.ui.equip.TipStoneConfirmVo", TipStoneConfirmVo, void, gemData);
DESCRIBE("zelq.ui.equip.EquipStoneDataCell", EquipStoneDataCell, void, commonCell);
DESCRIBE("zelq.ui.equip.TipStoneConfirmController", TipStoneConfirmController, ViewController, tableView, OnClickConfirm);

}  // namespace gems
