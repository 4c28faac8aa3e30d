// The player's choose-one boxes, and the choice from one of them.
#include "data/items/ItemPort.h"
#include "features/bag/boxes/opening.h"
#include "ui/FuncPort.h"
#include "ui/blocks.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace bag {
namespace {

class OptionalBoxBagCell : public UIDataController<User_item> {
 public:
  Ref<CommonCell> imgIcon;
  Ref<Text> txtName, txtNum;

  void UpdateUI() override {
    const Ref<CommonCellData> box = showSubject(imgIcon, Data());
    showName(txtName, box->name, box->quality);
    setText(txtNum, say("Item/ownedCount", Data()->num));
  }
  void OnClickUse() {
    if (!port<FuncPort>()->NoTimeToNext("OptionalBoxSelect", .5f)) OpenUI("OptionalBoxSelect", {container(Layer::Top), Data(), true});
  }
};
DESCRIBE("zelq.ui.bag.OptionalBoxBagCell", OptionalBoxBagCell, void, imgIcon, txtName, txtNum, OnClickUse);

class OptionalBoxBag : public DataListController<OptionalBoxBagCell> {
 public:
  void OnBeforeShow() override {
    port<ItemPort>()->OnItemValueChange.addOnce(this, &OptionalBoxBag::GetData);
    // The event only reports later changes, so the first list has to be fetched here.
    GetData();
  }
  void GetData() {
    SetList(port<ItemPort>()->GetAllUserByType({Base_item::Type_OptionalBox}));
    Reload();
  }
  void OnClickClose() { CloseUI("OptionalBoxBag"); }
};
DESCRIBE("zelq.ui.bag.OptionalBoxBag", OptionalBoxBag, DataListController<OptionalBoxBagCell>, OnClickClose);

class OptionalBoxSelectCell : public UIDataController<OptionalBoxSelectCellVO> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName;

  void UpdateUI() override {
    const Ref<CommonCellData> thing = showSubject(cell, Data()->userData, true);
    cell->object().box->blocksTouches = false;
    showName(txtName, thing->name, thing->quality);
  }
};
DESCRIBE("zelq.ui.bag.OptionalBoxSelectCell", OptionalBoxSelectCell, void, cell, txtName);

class OptionalBoxSelect : public DataListController<OptionalBoxSelectCell> {
 public:
  Ref<Stepper> count;
  Ref<Text> txtRemainNum;

  void OnBeforeShow() override {
    // chosen is -1 until the player picks something. This condition keeps OnClickUse from using -1
    // as a position in dataList.
    needs("OnClickUse", this, [this](bool tell) { return chosen >= 0 || unmet(tell, "Bag/chooseOne"); });
    box = GetPinelineData().as<User_item>();
    // Without a box the list is emptied, so no choices of an earlier box remain.
    dataList = box ? choicesOf(*box->BaseItem()) : decltype(dataList)();
    ReloadToTop();
    choose(-1);
    UpdataNum();
  }
  void OnClickUse() {
    if (port<FuncPort>()->NoTimeToNext("OptionalBoxSelectus", .3f)) return;
    // The choice's own index is sent, not its position in the list, because choicesOf may leave
    // out or sort entries. If the second of three is left out, position 1 carries index 2.
    OpenBoxSelectAward({{"iid", box->iid}, {"num", count->value}, {"index", dataList[size_t(chosen)]->index}},
                       {this, &OptionalBoxSelect::CB_ApiSelect});
  }
  void OnClickClose() { CloseUI("OptionalBoxSelect", true); }

 private:
  // Asks for the number held now instead of keeping one, so it is right again after each opening.
  int left() const { return box ? int(ItemPort::GetUserHasNum(box->BaseItem())) : 0; }
  void UpdataNum() {
    setText(txtRemainNum, say("Bag/boxesLeft", left()));
    // With 0 boxes left the upper end is still 1, which keeps the range from turning around.
    count->setRange(1, std::max(1, left()));
    count->set(1);
  }
  void CB_ApiSelect(const Json& reply) {
    // A reply without "addWards" leaves the window, its choice and its count as they are.
    if (!reply.has("addWards")) return;
    // The bag already holds the reply's changes here. After opening 2 of 3 boxes, left() is 1 and
    // the stepper starts again with the range 1 to 1; at 0 the window closes.
    left() ? UpdataNum() : OnClickClose();
    showGained(reply);
  }
  Ref<User_item> box;
};
DESCRIBE("zelq.ui.bag.OptionalBoxSelect", OptionalBoxSelect, DataListController<OptionalBoxSelectCell>, count, txtRemainNum, OnClickUse,
         OnClickClose);

}  // namespace
}  // namespace bag
