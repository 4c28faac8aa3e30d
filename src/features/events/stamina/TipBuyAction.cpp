// The provisions popup: buying them for rubies, the meals of the day, and items in the bag.
#include "data/general.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "data/player/stamina.h"
#include "features/events/pieces.h"
#include "features/events/stamina/AddAction.h"
#include "features/events/stamina/meals.h"
#include "net/api.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks/CostLine.h"
#include "ui/popups/itemUse.h"
#include "ui/popups/pieces.h"

namespace events {
namespace {

using activities::Port_actionGet;
using activities::UserActionGet;

// With a VIP allowance of 5 and 3 purchases made, 2 are left. Without a VIP row the allowance
// counts as 0, so the result can be negative, which is why callers test for less than 1 and not
// for 0.
int purchasesLeft() { return (Base_vip::ofPlayer() ? Base_vip::ofPlayer()->buyPhyT : 0) - loadedPlayer()->numAddAction; }
// The price depends on how many purchases were already made. The result can be null, so callers
// check it before use.
Ref<Base_cost_get> nextPurchase() { return Base_cost_get::GetBase(provisionPurchases, loadedPlayer()->numAddAction); }
std::string provisionsOf(const Base_cost_get& purchase) { return "action:" + text(purchase.get); }
// Sends the player to the VIP screen only if a higher level would allow more purchases. Otherwise
// a message is all that is shown.
void offerVip(TextId button) {
  if (!VipPort::GetVipNextNum("buyPhyT")) return tip()->ViewSys(say("Vip/noMoreToday", loadedPlayer()->vip));
  tip()->ViewAnswerGo(say("Events/noMorePurchases"), say(button), {forever(), [] { OpenUI("VIP"); }});
}

class TipBuyActionCell : public UIDataController<User_item> {
 public:
  Ref<CommonCell> commonCell;
  Ref<Text> txtNum;

  void UpdateUI() override {
    object().setActive(Data()->num > 0);
    commonCell->Data(make<CommonCellData>("i_" + text(Data()->iid)));
    setText(txtNum, say("Item/ownedCount", Data()->num));
  }
  void UpdateUINull() override { object().setActive(false); }
  void OnClickUse() {
    // The iid is copied before the item is used, and the stack is then looked up again in the bag,
    // so that the cell shows what is left.
    UseItemOneBox(Data()->id, {this, [this, iid = Data()->iid] { Data(port<ItemPort>()->GetUserBag(iid)); }});
  }
};

class TipBuyActionController : public ViewController {
 public:
  Ref<SceneObject> bg, objCan, objNon, ObjGetItem;
  Ref<Text> txt_cost, txt_action, txt_vipleast;
  Ref<Button> btnBuy;
  Ref<UserBuyActionCell> cells;
  Ref<TipBuyActionCell> prefrabCell;

  void renew() override {
    // ReNewBuyAction raises this event after a meal has begun or ended, so an open popup can
    // redraw its meals.
    port<Port_actionGet>()->OnServerCallBack.addOnce(this, &TipBuyActionController::SetGetActionUI);
    SetGetActionUI();
    UpdateBuyActionUI();
    SetActionItem();
  }
  void OnClickBuyAction() {
    // Held until the reply, since numAddAction may have risen by then and nextPurchase() would
    // describe the purchase after this one.
    const Ref<Base_cost_get> purchase = nextPurchase();
    if (!purchase || !hasRubies(purchase->costSpar())) return;
    if (purchasesLeft() < 1) return offerVip("Vip/raise");
    api(this, "Main.addAction", Json::members({}), [this, purchase] {
      tip()->ViewAwardListOrg(provisionsOf(*purchase));
      UpdateBuyActionUI();
    });
  }
  void OnClickOpenVIPUI() {
    OnClickClose();
    OpenUI("VIP");
  }
  void OnClickHelp() { tip()->ViewExplain(34); }
  void OnClickClose() { CloseUI("TipBuyAction"); }

 private:
  // There are three states: a purchase is possible (objCan), only a higher VIP level would allow
  // one (objNon), or neither. With an allowance of 5 and 5 made, left is 0, purchase stays null
  // and the text at the end speaks of VIP levels.
  void UpdateBuyActionUI() {
    const int left = purchasesLeft(), vip = loadedPlayer()->vip;
    const Ref<Base_cost_get> purchase = left > 0 ? nextPurchase() : nullptr;
    show(objCan, bool(purchase));
    const auto more = VipPort::GetVipNextNum("buyPhyT");
    show(objNon, !purchase && more);
    if (purchase) {
      sayPrice(txt_cost, purchase->cost);
      setText(txt_action, "+" + text(purchase->get));
      return setText(txt_vipleast, say("Events/purchasesLeft", vip, left));
    }
    setText(txt_vipleast, more ? say("Vip/allowsMore", more->lv, more->more) : say("Vip/noMoreToday", vip));
  }

  void SetGetActionUI() {
    // Times are seconds of the day, so 43200 / 3600 gives hour 12. The click handler copies the
    // meal, because the list from meals() is gone by the time of a click.
    showCopies(cells, port<Port_actionGet>()->meals(), [this](UserBuyActionCell& cell, const UserActionGet& meal, int) {
      cell.SetData(meal, say("Events/mealHours", meal.timeS / 3600, meal.timeE / 3600),
                   {this, [this, meal] { OnClickBuyTimeAction(meal); }});
    });
    updateRed("root/actionGet");
  }
  // A missed meal goes through the paid request, any other status through the free one. Both name
  // the meal by its index and redraw the rows once answered.
  void OnClickBuyTimeAction(const UserActionGet& meal) {
    const auto served = [this, meal] { tip()->ViewAwardListOrg(meal.award), SetGetActionUI(); };
    if (meal.status == meal.missed) api(this, "ActionGet.repick", {{"id", meal.index}}, served);
    else api(this, "ActionGet.getActionAwards", {{"id", meal.index}}, served);
  }

  void SetActionItem() {
    std::vector<Ref<User_item>> stacks;
    for (const Ref<User_item> stack : port<ItemPort>()->GetAllItemsOpen("action")) stacks.push_back(stack);
    // Highest id first: stacks 3, 9 and 5 are shown as 9, 5, 3.
    std::ranges::sort(stacks, std::greater(), [](const Ref<User_item>& stack) { return stack->id; });
    showCopies(prefrabCell, stacks);
    show(ObjGetItem, !stacks.empty());
  }
};

}  // namespace

// Checks the allowance before asking, but the rubies only after the player has agreed. No
// component exists here to own the request and the answer, so tip() owns both.
void AddAction() {
  const Ref<Base_cost_get> purchase = nextPurchase();
  if (!purchase || purchasesLeft() < 1) return offerVip("Vip/raise");
  const auto OnEnter = [purchase] {
    if (!hasRubies(purchase->costSpar())) return;
    api(tip().get(), "Main.addAction", Json::members({}), [purchase] { tip()->ViewAwardList(provisionsOf(*purchase)); });
  };
  tip()->ViewAnswer(say("Events/askProvisions", purchase->costSpar(), purchase->get, loadedPlayer()->vip, purchasesLeft()),
                    {tip().get(), OnEnter});
}

DESCRIBE("TipBuyActionCell", TipBuyActionCell, void, commonCell, txtNum, OnClickUse);
DESCRIBE("TipBuyActionController", TipBuyActionController, ViewController, bg, objCan, objNon, ObjGetItem, txt_cost, txt_action,
         txt_vipleast, btnBuy, cells, prefrabCell, OnClickBuyAction, OnClickOpenVIPUI, OnClickHelp, OnClickClose);

}  // namespace events
