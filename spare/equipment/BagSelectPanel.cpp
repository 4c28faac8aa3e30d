// The older bag: fixed pages of cells that are only looked at.
#include "data/mounts/User_ride.h"
#include "engine/core/sorting.h"
#include "features/equipment/bags/choosers.h"
#include "features/equipment/bags/items.h"
#include "spare/ui/controls.h"

namespace equipment {
namespace {

// The casts are dereferenced without a test, so all elements have to be of type T.
template <class T, class Before> void sortAs(std::vector<Ref<Object>>& all, Before before) {
  sortBy(all, [&](const Ref<Object>& a, const Ref<Object>& b) { return before(*cast<T>(a), *cast<T>(b)); });
}

// funcBag picks the pane for the tab and rebuilds listItem, and updataUI draws one page of it, so
// the page buttons only move curPage and redraw. Equipment is left to contEquip and does not pass
// through listItem.
class BagSelectPanel : public TabbedBag {
 public:
  Ref<EquipBagSelectController> contEquip;
  Ref<SceneObject> contItem;
  Ref<BagSelectItemCell> pref_itemCell;
  Ref<RichTextDropDownOverride> dropDownItem;
  Ref<Dropdown> dropDownEquipClip;
  Ref<Symbol> btnStatus;  // turned while he chooses an order
  Ref<Text> txtPage;

  void onCreate() override {
    TabbedBag::onCreate();
    contEquip->setType(false);
    // The order matters, as the sorts read the chosen place: 0 ignores quality, 1 puts the best
    // first.
    dropDownItem->options = {say("Bag/all"), say("Bag/show", say("Equipment/quality"))};
    dropDownEquipClip->options = slotOptions();
    dropDownItem->evtClick.add(this, &BagSelectPanel::OnClickDrop);
  }

  void OnChangDropDown(int) { funcBag(true); }
  void OnClickDrop() { btnStatus->turn = btnStatus->turn == 90 ? -90 : 90; }
  void onClickLeft() {
    // This may leave the range for a moment; updataUI brings it back, so a click on the first page
    // stays there.
    --curPage;
    updataUI();
  }
  void onClickRight() {
    ++curPage;
    updataUI();
  }

 private:
  static constexpr int itemNum = 24;

  void funcBag(bool toTop) override {
    show(contEquip, curTab == equipmentTab);
    show(contItem, curTab != equipmentTab);
    show(dropDownEquipClip, curTab == chipsTab);
    if (curTab == equipmentTab) return contEquip->UpdateCurStatus();
    // Without toTop he stays on his page, or on the last one if the list has become shorter.
    if (toTop) curPage = 0;
    listItem = type() == chips ? GetEquipClipByType(dropDownEquipClip->value) : sortedItems();
    // Mount shards follow the equipment shards whatever slot is chosen, and take their order from
    // the other drop-down.
    if (type() == chips) std::ranges::copy(GetRideClipByType(dropDownItem->value), std::back_inserter(listItem));
    updataUI();
  }

  std::vector<Ref<Object>> sortedItems() const {
    std::vector<Ref<Object>> stacks = listed();
    const auto key = [this](const User_item& stack) {
      // Quality is negated so that an ascending sort begins with the best: 5 and 3 become -5 and
      // -3. At value 0 the first part is equal for all and iid decides.
      return std::pair(dropDownItem->value == 0 ? 0 : -stack.BaseItem()->quality, stack.iid);
    };
    sortAs<User_item>(stacks, [&](const User_item& a, const User_item& b) { return key(a) < key(b); });
    return stacks;
  }

  std::vector<Ref<Object>> GetEquipClipByType(int value) const {
    std::vector<Ref<Object>> shards = listed(), bySlot;
    sortAs<User_equip_chip>(shards, SortEquipChip);
    if (value == 0) return shards;
    // Value 0 means all, so the slots start at 1. One pass for each slot groups the shards and
    // keeps the sorted order within a group.
    for (const int slot : slotOrder(value - 1))
      for (const Ref<Object>& shard : shards)
        if (cast<User_equip_chip>(shard)->BaseEquip()->type == slot) bySlot.push_back(shard);
    return bySlot;
  }

  static std::vector<Ref<Object>> GetRideClipByType(int value) {
    std::vector<Ref<Object>> shards = mountShards().all;
    const auto key = [](const User_ride_chip& chip) { return std::pair(chip.BaseRide()->quality, chip.BaseRide()->id); };
    // Here the comparison is turned round instead, so equal qualities put the higher id first. At
    // value 0 the shards keep the order they came in.
    if (value != 0) sortAs<User_ride_chip>(shards, [&](const User_ride_chip& a, const User_ride_chip& b) { return key(a) > key(b); });
    return shards;
  }

  void updataUI() {
    // Rounds up: 25 entries give (25 + 23) / 24 = 2 pages. An empty list gives 0, which is raised
    // to 1 so that the clamp below has a valid range.
    const int pageMax = std::max(1, (int(listItem.size()) + itemNum - 1) / itemNum);
    curPage = std::clamp(curPage, 0, pageMax - 1);
    ItemRecords page;
    // A page is filled up to 24 with blank cells: of 25 entries, the second page shows one and 23
    // blanks.
    for (size_t at = size_t(curPage * itemNum); page.size() < itemNum; ++at)
      page.push_back(at < listItem.size() ? make<BagSelectItemCellVo>(listItem[at], curTab) : make<BagSelectItemCellVo>());
    showCopies(pref_itemCell, page);
    setText(txtPage, format("{0}/{1}", curPage + 1, pageMax));
  }

  std::vector<Ref<Object>> listItem;
  int curPage = 0;
};

}  // namespace

DESCRIBE("zelq.ui.common.BagSelectPanel", BagSelectPanel, TabbedBag, contEquip, contItem, pref_itemCell, dropDownItem, dropDownEquipClip,
         btnStatus, txtPage, OnChangDropDown, onClickLeft, onClickRight);

}  // namespace equipment
