// The picker of materials: a tap adds one, holding adds more, and the minus takes them out again.
#include "data/GameConfig.h"
#include "engine/core/sorting.h"
#include "features/equipment/growth/materials.h"
#include "features/equipment/pieces.h"

namespace equipment {
namespace {

// Shows a stack with the number taken from it, and turns taps and holding into calls of onAddNum
// and onClearNum. It keeps no count itself: the controller changes the count and draws the cell
// again.
class EquipMaterialCell : public Component {
 public:
  Ref<CommonCell> cCell;
  Ref<Text> txt_name, txt_num;
  Ref<Button> btnClear;
  Callback<> onAddNum, onClearNum;

  void SetData(const Ref<User_item>& stack, int selectNum) {
    const Ref<CommonCellData> shown = showSubject(cCell, Any(stack), true);
    showName(txt_name, shown->name, shown->quality);
    if (selectNum > 0) cCell->object().get<Cell>()->state = Cell::chosen;
    // Shows the number taken, such as ×3, or the experience on offer while nothing is taken.
    setText(txt_num, selectNum > 0 ? "×" + text(selectNum) : say("Popups/expGained", shortNumber(stack->EquipStrengthenExp())));
    show(btnClear, selectNum > 0);
    cCell->onPointerClick = {this, &EquipMaterialCell::addOne};
    repeatWhileHeld(cCell, {this, &EquipMaterialCell::addOne});
    repeatWhileHeld(btnClear, {this, &EquipMaterialCell::OnClickClear});
  }
  // Calls a copy, because the callback redraws the list, and that assigns onClearNum anew while
  // the call is still running. addOne does the same.
  void OnClickClear() { Callback<>{onClearNum}(); }

 private:
  void addOne() {
    if (!onAddNum) return;
    teachNext("");
    weakNext("equipMaterial");
    Callback<>{onAddNum}();
  }
};

// Lets the player put together materials for one piece. The choice is kept in chosen and reaches
// the caller only through beforeExit on confirming, so leaving in another way keeps the caller's
// list as it was. Each change goes through draw(), which works out experience, cost and cells from
// chosen again.
class EquipsSelectController : public UIViewController<MaterialChoice> {
 public:
  Ref<TableView> tbView;
  Ref<Text> txt_exp, txt_cost;

  void UpdateUI() override {
    listStacks();
    chosen.clear();
    // Entries are copied, so counting here doesn't touch the caller's records. Those that aren't
    // items or have no count are dropped.
    for (const Ref<EquipStrengthenMatCellVo>& entry : Data()->listSelect)
      if (cast<User_item>(entry->strengthenData) && entry->num > 0) chosen.push_back(make<EquipStrengthenMatCellVo>(*entry));
    tbView->movable = !isTeach();
    draw();
  }

  void OnClickConfirm() {
    if (Data()) Data()->beforeExit(chosen);
    view->Close();
    teachNext("MatSelectEnter");
  }

 private:
  // Lists all materials, the plainest first; among equals, those that favour this piece's slot.
  void listStacks() {
    std::vector<int> slots(std::begin(GameConfig::SORT_EQUIP_ITEM), std::end(GameConfig::SORT_EQUIP_ITEM));
    // Swaps the piece's own slot to the front: 1, 2, 3, 4 becomes 3, 2, 1, 4 for slot 3. A slot
    // that isn't in the list changes nothing.
    if (const auto own = std::ranges::find(slots, Data()->curEquip->BaseEquip()->type); own != slots.end()) std::swap(*own, slots.front());
    stacks.clear();
    // Going slot by slot puts the stacks in slot order. A stack whose slot isn't in
    // SORT_EQUIP_ITEM is not listed.
    for (const int slot : slots)
      for (const Ref<User_item> stack : port<ItemPort>()->GetAllEquipBalls())
        if (stack->EquipStrengthenPartType() == slot) stacks.push_back(stack);
    // Compares quality alone, so the slot order within a quality relies on sortBy keeping equals
    // in place.
    sortBy(stacks, [](const auto& a, const auto& b) { return a->BaseItem()->quality < b->BaseItem()->quality; });
  }

  void draw() {
    const int exp = expOf(*Data()->curEquip, chosen);
    setText(txt_exp, shortNumber(exp));
    setText(txt_cost, shortNumber(exp > 0 ? EquipPort::GetInfoAddExp(*Data()->curEquip, exp).gold : 0));
    showList<EquipMaterialCell>(tbView, stacks, [this](EquipMaterialCell& cell, const Ref<User_item>& stack, int) {
      // A record of one unit, whose mid() finds the matching entry in chosen. The callbacks keep
      // this record and not the entry, which may be missing or removed by the time of a tap.
      const Ref<EquipStrengthenMatCellVo> one = make<EquipStrengthenMatCellVo>(stack, 1), entry = entryFor(chosen, one->mid());
      cell.SetData(stack, entry ? entry->num : 0);
      cell.onAddNum = {this, [this, one] { OnAddMaterialNum(one); }};
      cell.onClearNum = {this, [this, one] { takeOneOut(chosen, one->mid()), draw(); }};
    });
  }

  void OnAddMaterialNum(const Ref<EquipStrengthenMatCellVo>& one) {
    const Ref<EquipStrengthenMatCellVo> entry = entryFor(chosen, one->mid());
    // The limit is on kinds, not units: with maxSelectNum kinds chosen, a further kind is refused
    // but those already chosen can still grow.
    bool allowed = entry || chosen.size() < maxSelectNum;
    // The caller's hook runs before allowed is tested and before chosen changes, so it sees the
    // choice without the new unit.
    Data()->BeforeAddEquipList(chosen, one, allowed);
    if (!allowed) return;
    // A new kind is added as a copy, so that counting it up later doesn't alter the record held by
    // the cell's callbacks.
    if (entry) ++entry->num;
    else chosen.push_back(make<EquipStrengthenMatCellVo>(*one));
    draw();
  }

  std::vector<Ref<User_item>> stacks;
  Materials chosen;
};

}  // namespace

DESCRIBE("zelq.ui.equip.EquipMaterialCell", EquipMaterialCell, void, cCell, txt_name, txt_num, btnClear, OnClickClear);
DESCRIBE("zelq.ui.equip.EquipsSelectController", EquipsSelectController, ViewController, tbView, txt_exp, txt_cost, OnClickConfirm);

}  // namespace equipment
