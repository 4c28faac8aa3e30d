// The offers of the day, for money or rubies, and a box that is free.
#include "data/Port_Charge.h"
#include "data/activities/Port_Activity.h"
#include "data/columns.h"
#include "features/events/pieces.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"

namespace events {
namespace {

// One offer: `cur` of `max` are bought. With `ctype` "recharge" it is paid with money; otherwise
// the price is the number after the colon in `cost`, so "spar:60" needs 60.
struct DailyRechargeCellDataV : Object {
  int cur = 0, max = 0, index = 0;
  float price = 0;
  bool isfree = false;
  std::string info, awards, cost, origcost, fpid, ctype;
  bool forMoney() const { return ctype == "recharge"; }
  int needSpar() const { return numberOf(cost, 1, ':'); }
};

struct DailyRechargeDataV : Object {
  int st = 0, et = 0;
  std::string info, info2;
};

// Opening the plan, paying and buying all bring a reply with the whole list, and
// UpdateCellListData redraws everything from it. The free offer is kept apart from the list and
// shown as the box.
class ActivityYYDailyRecharge : public Component {
 public:
  Ref<PlanBanner> banner;
  Ref<TableView> tbView;
  Ref<SceneObject> box, fx_ready;
  Ref<Image> imgBox;
  Ref<Text> txtInfo2;

  // The box stays hidden until a reply has shown whether there is a free offer.
  void onCreate() override { show(box, false); }
  void SetData(const Ref<Base_plan>& plan) {
    basePlan = plan;
    port<activities::Port_Activity>()->ToApiOpenTab(plan->id, {this, &ActivityYYDailyRecharge::UpdateCellListData});
  }
  void OnClickGetBox() {
    // The free offer goes straight to the request, without the ruby check and the question in
    // OnClickBuy.
    if (isBoxFull()) OnClickCell(*dataCellVFree);
  }

 private:
  using Offer = DailyRechargeCellDataV;
  bool isBoxFull() const { return dataCellVFree && dataCellVFree->cur < dataCellVFree->max; }

  void UpdateCellListData(const Json& reply) {
    fill(*dataV, reply);
    std::vector<Ware> wares;
    int index = 0;
    for (const Json& entry : reply["list"].items()) {
      const Ref<Offer> offer = makeFrom<Offer>(entry);
      // The index is the place in the server's full list, the free offer included. If that one
      // comes first, the first tile has index 1. Buying sends this number, so it must not be
      // counted from the tiles.
      offer->index = index++;
      if (offer->isfree) dataCellVFree = offer;
      else wares.push_back(wareOf(offer));
    }
    banner->set(basePlan->name, dataV->info, basePlan->pic);
    banner->setEnd(dataV->et);
    showList<WareTile>(tbView, wares);
    setText(txtInfo2, dataV->info2);
    show(box, bool(dataCellVFree));
    show(fx_ready, isBoxFull());
    setPicture(imgBox, isBoxFull() ? "items/chest" : "items/chest-open");
    refreshPlanDots();
  }

  // Turns an offer into a tile. The callback holds the Ref, so the offer lives as long as its tile
  // can be pressed.
  Ware wareOf(const Ref<Offer>& offer) {
    Ware ware{.title = offer->info,
              .awards = offer->awards,
              .limit = say("Offer/boughtOf", offer->cur, offer->max),
              .soldOut = offer->cur >= offer->max,
              .buy = {this, [this, offer] { OnClickBuy(*offer); }}};
    if (offer->forMoney()) {
      // Keeps only the leading number of `origcost`: "1,280 rubies" becomes "1,280". If the text
      // is all digits, nothing is found and the whole of it stays.
      ware.was =
          say("Offer/worthOf", Func::MoneyItem2Icon("spar") + offer->origcost.substr(0, offer->origcost.find_first_not_of("0123456789,.")));
      ware.price = port<Port_Gear>()->GetPrizeByFPID_PriceInfo(offer->fpid, offer->cost);
    } else {
      // The icon comes from `origcost` and stands before both prices: "spar:100" with a cost of
      // "spar:60" shows 100 as the old price and 60 as the new one.
      const std::string sign = Func::MoneyItem2Icon(pieceOf(offer->origcost, 0, ':'));
      ware.was = say("Offer/was", sign + pieceOf(offer->origcost, 1, ':'));
      ware.cost = "spar:" + text(offer->needSpar());
      ware.price = sign + text(offer->needSpar());
    }
    return ware;
  }

  void OnClickBuy(const Offer& offer) {
    if (offer.forMoney()) return OnClickCell(offer);
    // The question is answered later, so its callback takes a copy of the offer and not the
    // reference.
    if (hasRubies(offer.needSpar())) askToBuy(offer.info, offer.cost, {this, [this, offer] { OnClickCell(offer); }});
  }
  void OnClickCell(const Offer& offer) {
    if (offer.forMoney())
      return payForPlan({offer.fpid, offer.price, offer.info, offer.info, basePlan->id, offer.index},
                        {this, &ActivityYYDailyRecharge::UpdateCellListData});
    // Both the free box and ruby offers come here. The prizes are read from the reply before the
    // list is drawn again.
    api(this, "PlanDailyRecharge.buy", {{"pid", basePlan->id}, {"index", offer.index}}, [this](const Json& reply) {
      if (reply.has("addWards")) tip()->ViewAwardList_BOX(reply["addWards"].text());
      UpdateCellListData(reply);
    });
  }

  Ref<Base_plan> basePlan;
  // Made at once, so that a reply can be filled into it without a null check.
  Ref<DailyRechargeDataV> dataV = make<DailyRechargeDataV>();
  Ref<Offer> dataCellVFree;
};

}  // namespace

// `index` is left out, because it is set from the place in the list and not read from the entry.
DESCRIBE("DailyRechargeCellDataV", DailyRechargeCellDataV, void, info, awards, cur, max, cost, origcost, fpid, price, ctype, isfree);
DESCRIBE("DailyRechargeDataV", DailyRechargeDataV, void, info, info2, st, et);
DESCRIBE("zelq.ui.activityplan.ActivityYYDailyRecharge", ActivityYYDailyRecharge, void, banner, tbView, box, fx_ready, imgBox, txtInfo2,
         SetData, OnClickGetBox);

}  // namespace events
