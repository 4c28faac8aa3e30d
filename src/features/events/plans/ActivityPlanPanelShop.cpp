// The discount shop of a plan.
#include "data/columns.h"
#include "features/events/DiscountShop.h"
#include "features/events/plans/Port_PlanShop.h"
#include "features/events/ports/Port_ActivityYY.h"
#include "net/api.h"
#include "ui/popups/pieces.h"

namespace events {
namespace {

// Supplies what differs for a plan's shop: the requests, the end line and the list of wares. The
// goods are read from the ports, not from the replies.
class ActivityPlanPanelShop : public DiscountShop {
 public:
  void SetData(const Ref<Base_plan>& plan) {
    // Set before begin, because the requests below take the plan's id from bp.
    bp = plan;
    banner->set(plan->name, plan->info, plan->pic);
    begin(as<int>(plan->time_s), plan->TimeEnd(), as<int>(documentIn(plan->property)["reTime"]));
  }

 private:
  void ask(bool isReset) override {
    api(this, "Plan.get", {{"pid", bp->id}, {"isReset", isReset}, {"red", 1}}, &ActivityPlanPanelShop::showGoods);
  }
  void sendBuy(const Ref<EventGood>& good) override {
    api(this, "Plan.buyShop", {{"aid", good->id}, {"pid", bp->id}}, [this](const Json& reply) { showGained(reply), showGoods(); });
  }
  std::string endLine(int64_t left) const override { return say("Time/endsIn", Func::FormatTimeLeast(left)); }

  void showGoods() {
    // The replies to both requests end here without being passed on, so the port must hold the new
    // goods and counts by then.
    const Ref<activities::Port_PlanShop> shop = port<activities::Port_ActivityYY>()->planShop;
    std::vector<Ware> wares;
    for (const Ref<Base_planShop>& good : shop->baseActShop) {
      const Ref<User_planShop> own = shop->GetUserShop(bp->id, good->id);
      // Goods of type 1 carry their own count. For others the player's record counts, capped at
      // the limit: 7 bought with max 5 gives 5, and no record gives 0.
      const int bought = good->type == 1 ? good->cur : own ? std::min(own->cur, good->max) : 0;
      wares.push_back(wareOf(good, bought, "Chat/vipMark"));
    }
    showList<WareRow>(view, wares);
  }

  Ref<Base_plan> bp;
};

}  // namespace

DESCRIBE("ActivityPlanPanelShop", ActivityPlanPanelShop, DiscountShop, SetData);

}  // namespace events
