/*
 * Lists goods priced in points, remembers the chosen one and opens the purchase popup for it. A
 * tap on a cell puts its row into VoSelect and redraws the list, and the buy button's condition
 * reads the same field. newOnBeforeShow therefore comes first: it clears the choice, attaches that
 * condition and draws the goods and the point total. A separate path asks the server for the
 * current plans and opens the snatch screen if a fitting one has begun.
 */
#include "features/shops/tabs/PointShopController.h"

#include "data/activities/Port_Activity.h"
#include "data/player/UserPort.h"
#include "features/bag/sources/GetWayPortV2.h"
#include "features/shops/tabs/cells.h"
#include "net/api.h"
#include "net/refusal.h"
#include "services/Singleton.h"
#include "ui/blocks/needs.h"
#include "ui/popups/buying.h"

namespace shops {

// An award without a colon names no count, so one piece is assumed: "12" becomes "12:1", while
// "12:5" stays as it is.
static Ref<CommonCellData> shownOf(const Base_point_shop& row) {
  return make<CommonCellData>(Any(row.award.find(':') == std::string::npos ? row.award + ":1" : row.award));
}

namespace {

class PointShopItemCell : public UIDataController<Base_point_shop> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_name, txt_cost;
  Ref<SceneObject> isHot, img_select;
  Callback<Ref<Base_point_shop>> OnClickCell;

  void UpdateUI() override {
    cell->Data(shownOf(*Data()));
    cell->onPointerClick = {this, [this] { OnClick(), cell->OpenTip(); }};
    // The name is read from the cell's own data, so this must follow the call that sets it.
    setText(txt_name, cell->Data()->name);
    showPrice(txt_cost, "point", Data()->price);
    show(isHot, Data()->hot == 1);
  }
  void OnClick() { OnClickCell(Data()); }
};

}  // namespace

DESCRIBE("zelq.ui.exchange.PointShopItemCell", PointShopItemCell, void, cell, txt_name, txt_cost, isHot, img_select, OnClick);
DESCRIBE("zelq.ui.exchange.PointShopController", PointShopController, void, tbView, txt_point, btn_point, btnBuy, OnClickPointShopCell,
         OnClickGoToSnatch);

void PointShopController::newOnBeforeShow() {
  VoSelect = nullptr;
  needs(btnBuy, this, [this](bool tell) {
    // The choice is tested first because the price can only be read from a chosen row. Points
    // equal to the price are enough.
    return VoSelect ? loadedPlayer()->point >= VoSelect->price || unmet(tell, "Shop/fewPoints") : unmet(tell, "Shop/chooseFirst");
  });
  renew();
}

void PointShopController::renew() {
  showGoods(true);
  SetPointText();
}

void PointShopController::SetPointText() { setText(txt_point, say("Shop/yourPoints") + shortNumber(loadedPlayer()->point)); }

void PointShopController::showGoods(bool toTop) {
  const auto draw = [this](PointShopItemCell& cell, const Ref<Base_point_shop>& row, int) {
    cell.OnClickCell = {this, [this](const Ref<Base_point_shop>& chosen) { VoSelect = chosen, showGoods(false); }};
    cell.Data(row);
    // Rows are matched by id, so the mark stays on the chosen goods even if the list hands out
    // another object for them.
    show(cell.img_select, VoSelect && VoSelect->id == row->id);
  };
  showList<PointShopItemCell>(tbView, port<bag::GetWayPortV2>()->GetPointShopShow(), draw, toTop);
}

void PointShopController::OnClickPointShopCell() {
  const auto offer = make<TipBuyExchangeVo>();
  // A row must have been chosen before this runs, since the whole offer is built from VoSelect.
  offer->baseId = VoSelect->id;
  offer->moneyType = "point";
  offer->price = float(VoSelect->price);
  offer->originData = shownOf(*VoSelect);
  offer->onSuccess = {this, &PointShopController::SetPointText};
  tip()->ViewBuy(offer);
}

void PointShopController::OnClickGoToSnatch() {
  // With time at 100, a tap at 101 is still ignored and one at 102 goes through. The initial -1
  // lets the first tap pass.
  if (isToSever || Singleton::curServerTime() - time <= 1) return;
  time = Singleton::curServerTime();
  isToSever = true;
  // If no reply comes, this timer lowers the flag after eight seconds, so that the button doesn't
  // stay dead.
  after(8, &PointShopController::WaitForServer, Clock::real);
  const OrElse allowAgain{this, [this] { isToSever = false; }};
  api(this, "Plan.getData", Json::members({}), [this](const Json& reply) {
    isToSever = false;
    const Ref<activities::Port_Activity> plans = port<activities::Port_Activity>();
    // A reply without a list leaves the plans that are already loaded, and the search below uses
    // those.
    if (reply.has("list")) plans->LoadBasePlan(reply["list"]);
    for (const Ref<Base_plan> plan : plans->listPlan)
      if (plan->GetPlanType() == PlanType::P4_GetPrize && as<int>(Json(plan->time_s)) <= Singleton::curServerTime())
        return void(OpenUI("ActivityYY", {.data = "snatch"}));
    tip()->ViewSys(say("Events/nothingOffered"));
  });
}

}  // namespace shops
