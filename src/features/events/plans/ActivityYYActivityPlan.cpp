// A fund: bought once, it pays tier by tier.
#include "data/activities/Port_Activity.h"
#include "data/columns.h"
#include "data/player/UserPort.h"
#include "features/events/pieces.h"
#include "ui/blocks/CostLine.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"

namespace events {
namespace {

struct ActivityPlanCellDataV : Object {
  int status = 0, cur = 0, max = 0;
  std::string info, awards, title, loadpic;
};

// The fund as the server sends it. Depending on ctype, cost is either a text to show (paid with
// money) or a currency and an amount, such as "gem:500".
struct ActivityPlanDataV : Object {
  int st = 0, et = 0, vip = 0;
  int ftype = 0;  // 1: its tiers are rows, else tiles
  float price = 0;
  bool isBuy = false;
  std::string title, info, ctype, cost, condition, pic, fpid;
  std::vector<Ref<ActivityPlanCellDataV>> listData;

  bool forMoney() const { return ctype == "recharge"; }
  int needSpar() const { return numberOf(cost, 1, ':'); }
  // With "gem:500" this gives the icon of gem and a short 500, while a money price is shown just
  // as it came.
  std::string needInfo() const { return forMoney() ? cost : Func::MoneyItem2Icon(pieceOf(cost, 0, ':')) + shortNumber(needSpar()); }
};

// Adds nothing to GoalRow but a type and a description name of its own.
class GoalTile : public GoalRow {};

class ActivityYYActivityPlan : public Component {
 public:
  Ref<PlanBanner> banner;
  Ref<SceneObject> obj_charge;
  Ref<Text> txt_Open, txtMoney;
  Ref<Button> btnCharge;
  Ref<TableView> rows, tiles;

  // Everything stays hidden until a reply tells whether the fund is bought and whether its tiers
  // are rows or tiles.
  void onCreate() override {
    show(obj_charge, false);
    show(rows, false);
    show(tiles, false);
  }
  void SetData(const Ref<Base_plan>& plan) {
    basePlan = plan;
    port<activities::Port_Activity>()->ToApiOpenTab(plan->id, {this, &ActivityYYActivityPlan::SetJsonData});
  }
  // The VIP level is checked first, whichever way the fund is paid for. Money goes through
  // payForPlan. Otherwise the player must hold enough before being asked to confirm.
  void OnClickCharge() {
    if (loadedPlayer()->vip < dataV->vip)
      return tip()->ViewAnswerGo(say("Events/fundVip"), say("Vip/raise"), {forever(), [] { OpenUI("Charge"); }});
    if (dataV->forMoney())
      return payForPlan({dataV->fpid, dataV->price, dataV->info, dataV->title, basePlan->id}, {this, &ActivityYYActivityPlan::SetJsonData});
    if (!hasRubies(dataV->needSpar())) return;
    askToBuy(dataV->title, dataV->cost, {this, [this] {
                                           api(this, "PlanFund.buy", {{"pid", basePlan->id}}, &ActivityYYActivityPlan::SetJsonData);
                                         }});
  }

 private:
  // Takes the replies to opening, paying and buying alike, since each carries the whole fund in
  // "bdata". A reply without it leaves the page as it is.
  void SetJsonData(const Json& reply) {
    if (!reply.has("bdata")) return;
    dataV = makeFrom<ActivityPlanDataV>(reply["bdata"]);
    banner->set(dataV->title, dataV->info, dataV->pic);
    banner->setEnd(dataV->et);
    // A money price is passed with an empty cost, so that it is shown as text.
    sayPrice(txtMoney, dataV->forMoney() ? "" : dataV->cost, dataV->needInfo());
    setText(txt_Open, dataV->condition);
    show(obj_charge, !dataV->isBuy);
    showTiers();
  }

  void showTiers() {
    const bool asRows = dataV->ftype == 1;
    std::vector<Goal> goals;
    // Each claim keeps the tier's place in listData, since goals.size() is read before the goal is
    // added. The server is sent that place, so sorting afterwards does no harm: with needs 30 and
    // 10, the tile for 10 comes first but still claims index 1.
    for (const Ref<ActivityPlanCellDataV>& tier : dataV->listData)
      goals.push_back({.title = asRows ? tier->info : tier->title,
                       .detail = asRows ? "" : tier->info,
                       .picture = asRows || tier->loadpic.empty() ? "" : "icon/item/" + tier->loadpic,
                       .have = double(tier->cur),
                       .need = double(tier->max),
                       .prizes = tier->awards,
                       .state = goalState(tier->status),
                       .claim = {this, [this, tier, index = goals.size()] { OnClickGet(tier, index); }}});
    // Tiles go by rising need, and equal ones keep the server's order. Rows aren't sorted.
    if (!asRows) std::ranges::stable_sort(goals, {}, &Goal::need);
    show(rows, asRows);
    show(tiles, !asRows);
    showGoals(asRows ? rows : tiles, goals);
  }

  void OnClickGet(const Ref<ActivityPlanCellDataV>& tier, size_t index) {
    if (!dataV->isBuy && !dataV->forMoney()) return OnClickCharge();  // asks the player first
    // For money, the question comes here, because OnClickCharge goes straight to the payment.
    if (!dataV->isBuy)
      return tip()->ViewAnswer(say("Popups/askBuy", dataV->needInfo(), dataV->title), {this, &ActivityYYActivityPlan::OnClickCharge});
    api(this, "PlanFund.getAwards", {{"pid", basePlan->id}, {"index", index}}, [this, tier](const Json& reply) {
      showGained(reply);
      // Only the gains are read from the reply, so the tier is marked here: goalState shows 2 as
      // taken. showTiers then draws the list again without a new request.
      tier->status = 2;
      showTiers();
      refreshPlanDots();
    });
  }

  Ref<Base_plan> basePlan;
  Ref<ActivityPlanDataV> dataV;
};

}  // namespace

DESCRIBE("ActivityPlanCellDataV", ActivityPlanCellDataV, void, info, awards, status, cur, max, title, (loadpic, "pic"));
// isBuy and listData have other names in the data, "isbuy" and "list", as loadpic has "pic" above.
DESCRIBE("ActivityPlanDataV", ActivityPlanDataV, void, title, info, st, et, ctype, cost, condition, vip, (isBuy, "isbuy"), ftype, pic, fpid,
         price, (listData, "list"));
DESCRIBE("GoalTile", GoalTile, GoalRow);
DESCRIBE("zelq.ui.activityplan.ActivityYYActivityPlan", ActivityYYActivityPlan, void, banner, obj_charge, txt_Open, txtMoney, btnCharge,
         rows, tiles, SetData, OnClickCharge);

}  // namespace events
