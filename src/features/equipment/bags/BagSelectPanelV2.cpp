// The page of spare equipment and items: a grid with one thing selected, and its description.
#include "engine/core/sorting.h"
#include "features/bag/BagItemInfoCell.h"
#include "features/equipment/bags/items.h"
#include "features/equipment/info/EquipInfoController.h"
#include "ui/popups/ItemInfo.h"

namespace equipment {
namespace {

// Both grids are padded with empty places by these measures.
constexpr size_t gridColumns = 5, gridRows = 6;

// The equipment half of the page. The list holds real pieces only; empty places are added to a
// copy while drawing, so neither the choice of a piece nor its description has to deal with them.
class EquipBagSelectControllerV2 : public Component {
 public:
  Ref<TableView> tbView;
  Ref<EquipInfoController> equipinfo;
  bool isInitSort = false;

  void InitPage(bool isReloadToTop) {
    dataList = recordsOf(SortEquips(sparePieces(), allSlots, {.isInitSort = isInitSort}));
    // Passes the earlier choice, so that a refresh can keep it. The list must not be empty here,
    // because select uses the record it gets back without a check.
    if (!dataList.empty()) select(currSelect);
    else {
      // Lets go of a piece that may no longer be owned, and hides its description.
      currSelect = nullptr;
      show(equipinfo, false);
    }
    draw(isReloadToTop);
  }

 private:
  void select(const Ref<User_equip>& piece) {
    // The argument can be currSelect itself, as in InitPage, so it must not be read as the old
    // piece after this assignment.
    currSelect = selectPiece(dataList, piece)->ue;
    const Ref<EquipInfoData> info = make<EquipInfoData>(EquipInfoData::list, currSelect, nullptr, EquipInfoData::picker);
    // Reads currSelect when tapped, not when the description is built.
    info->OnClickResolve = {this, [this] { openResolve(currSelect); }};
    showData(equipinfo, info);
  }

  void draw(bool toTop) {
    CellRecords places = dataList;
    if (!places.empty()) places.resize(filledUp(places.size(), gridColumns, gridRows));
    // A tap redraws all cells to move the mark, but doesn't scroll back to the top.
    showPieces(tbView, places, {this, [this](const Ref<EquipBagSelectCellVo>& record) { select(record->ue), draw(false); }}, toTop);
  }

  CellRecords dataList;
  Ref<User_equip> currSelect;
};

// The half of the page for everything but equipment. Every change of choice, by a tap or by new
// data, goes through OnClickBagCell, which keeps marks, description and grid in step.
class ItemBagSelectController : public Component {
 public:
  Ref<TableView> tbView;
  Ref<bag::TipBagItemInfo> tipUseGet;
  Ref<TipBagItemInfoBase> tipItem;

  // Shards stay selected only while there are enough to compose.
  void SetData(ItemRecords listItem, int pageType, bool isReloadToTop) {
    dataList = std::move(listItem);
    // The page makes new records at each refresh, so the earlier choice is found by the id of its
    // thing, not by its record.
    const auto kept =
        std::ranges::find_if(dataList, [this](const auto& record) { return currSelect && record->idObj == currSelect->idObj; });
    const bool stays = kept != dataList.end() && (pageType != TabbedBag::chips || (*kept)->isComposeRed);
    // Falls back to the first record, or to null for an empty list. For shards, the page puts
    // those that can be composed first, so the fallback lands on one of them if there is any.
    OnClickBagCell(stays ? *kept : dataList.empty() ? nullptr : dataList[0], isReloadToTop);
  }

 private:
  void OnClickBagCell(const Ref<BagSelectItemCellVo>& chosen, bool toTop) {
    currSelect = chosen;
    // Marks by identity, so at most one record is selected; null clears them all.
    for (const Ref<BagSelectItemCellVo>& record : dataList) record->isSelect = record == currSelect;
    ViewData(currSelect ? currSelect->obj : nullptr);
    ItemRecords places = dataList;
    // All empty places share a single blank record.
    if (!places.empty()) places.resize(filledUp(places.size(), gridColumns, gridRows), make<BagSelectItemCellVo>());
    const auto draw = [this](BagSelectItemCell& cell, const Ref<BagSelectItemCellVo>& record, int) {
      cell.tapped = {this, [this](const Ref<BagSelectItemCellVo>& tapped) { OnClickBagCell(tapped, false); }};
      cell.Data(record);
    };
    showList<BagSelectItemCell>(tbView, places, draw, toTop);
  }

  void ViewData(const Ref<Object>& thing) {
    const Ref<User_item> stack = cast<User_item>(thing);
    // A thing that isn't a stack of items gets kind 0 and so the plain description.
    const int kind = stack ? stack->BaseItem()->type : 0;
    const bool isUsable = kind == 1 || kind == 10 || kind == 11;
    // At most one of the two descriptions shows, and neither when nothing is chosen.
    show(tipUseGet, isUsable);
    show(tipItem, thing && !isUsable);
    if (isUsable) tipUseGet->Data(Any(thing));
    else if (thing) tipItem->Data(Any(thing));
  }

  ItemRecords dataList;
  Ref<BagSelectItemCellVo> currSelect;
};

class BagSelectPanelV2 : public TabbedBag {
 public:
  Ref<EquipBagSelectControllerV2> contEquip;
  Ref<ItemBagSelectController> contItem;

  void OnClickEquipsSolve() { openStatueResolve(); }

 private:
  void funcBag(bool toTop) override {
    show(contEquip, curTab == equipmentTab);
    show(contItem, curTab != equipmentTab);
    // The equipment half collects and sorts its pieces itself, so no records are made for it.
    if (curTab == equipmentTab) return contEquip->InitPage(toTop);
    ItemRecords records;
    for (const Ref<Object>& thing : listed()) records.push_back(make<BagSelectItemCellVo>(thing, curTab));
    // Shards that can be composed come first, then higher quality, then the lower id: one of
    // quality 2 that is ready precedes one of quality 5 that isn't. Other tabs keep the order of
    // listed().
    const auto key = [](const Ref<BagSelectItemCellVo>& record) {
      return std::tuple(!record->isComposeRed, -record->cd->quality, record->idObj);
    };
    if (type() == chips) sortBy(records, [&](const auto& a, const auto& b) { return key(a) < key(b); });
    contItem->SetData(std::move(records), type(), toTop);
  }
};

}  // namespace

DESCRIBE("zelq.ui.bag.EquipBagSelectControllerV2", EquipBagSelectControllerV2, void, tbView, equipinfo, isInitSort);
DESCRIBE("zelq.ui.bag.ItemBagSelectController", ItemBagSelectController, void, tbView, tipUseGet, tipItem);
DESCRIBE("zelq.ui.bag.BagSelectPanelV2", BagSelectPanelV2, TabbedBag, contEquip, contItem, OnClickEquipsSolve);

}  // namespace equipment
