// One pack whose price falls with each day on which the player logs in.
#include "data/activities/Port_Activity.h"
#include "data/columns.h"
#include "data/items/ItemPort.h"
#include "features/events/DiscountShop.h"
#include "net/refusal.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"

namespace events {
namespace {

struct ActivityLoginSaleVO_Days : Object {
  int day = 0;
  int discount = 0;  // the price in tenths of the full one; 0: free
  std::string cost;
};

// The pack as the server sends it. afterRead adds the fields that lie inside basePro, which the
// description at the end of the file doesn't list.
struct ActivityLoginSaleVO : Object {
  int numBuy = 0, curDay = 0, max = 0;
  int64_t te = 0;
  std::string name, info, aw, costOrig;
  Records<ActivityLoginSaleVO_Days, &ActivityLoginSaleVO_Days::day> listDays;

  void afterRead(const Json& from) {
    const Json& basePro = from["basePro"];
    // Each value falls back to the one already held, so that a reply without basePro, filled in
    // after a purchase, doesn't wipe the award, the full price or the limit.
    aw = as<std::string>(basePro["aw"], aw);
    costOrig = as<std::string>(basePro["costOrig"], costOrig);
    max = as<int>(basePro["max"], max);
    // The plan's basic days go in first and the reply's own days on top of them, both under the
    // day number.
    listDays.merge(basePro["days"]);
    listDays.merge(from["days"]);
  }
  // Returns today's price. After the last day, it returns that day's price.
  Ref<ActivityLoginSaleVO_Days> today() const {
    // With days 1 to 3 and curDay 5, nothing is found and the record of day 3 is used. Without any
    // days the result is null, and costToday falls back to costOrig.
    const Ref<ActivityLoginSaleVO_Days> listed = listDays.find(curDay);
    return listed || listDays.empty() ? listed : listDays[listDays.size() - 1];
  }
  std::string costToday() const { return today() ? today()->cost : costOrig; }
};

class ActivityLoginSaleCell : public Component {
 public:
  Ref<Text> txtDay, txtSale;
  Ref<SceneObject> objCurDay;
};

// The panel of the pack. SetData asks for the plan, the reply fills data, and UpDataUI draws from
// it. Until that first reply data is null, so whatever can run earlier has to check it.
class ActivityLoginSale : public Component {
 public:
  Ref<PlanBanner> banner;
  Ref<CellItemList> cellAward;
  Ref<Text> txtDayCur, txtMoneyOld, txtMoneyNew, txtBuyNum;
  Ref<Button> btnBuy;
  Ref<ActivityLoginSaleCell> dayCell;

  void SetData(const Ref<Base_plan>& plan) {
    basePlan = plan;
    // Before data has arrived the button counts as usable, but OnClickBuy then does nothing.
    needs(btnBuy, this, [this](bool tell) { return !data || data->numBuy < data->max || unmet(tell, "Offer/soldOut"); });
    port<activities::Port_Activity>()->ToApiOpenTab(plan->id, {this, &ActivityLoginSale::CB_ToApiOpenTab});
  }
  void OnClickBuy() {
    if (!data) return;
    // A cost has its amount as the second piece, so "gem:0" is free and is bought without a
    // question. Otherwise the player must hold the cost before being asked to confirm.
    if (numberOf(data->costToday(), 1, ':') == 0) return CB_TipAnswerBuy();
    if (!ItemPort::Holds(data->costToday())) return askToCharge();
    tip()->ViewAnswer(say("Events/askBuyPack", priceOf(data->costToday())), {this, &ActivityLoginSale::CB_TipAnswerBuy});
  }

 private:
  static std::string priceOf(const std::string& cost) { return Func::MoneyItemToIcon(cost, 35, "", true); }

  void CB_ToApiOpenTab(const Json& reply) {
    // A reply without planGPFOpen leaves the page as it was.
    if (!reply.has("planGPFOpen")) return;
    urlPic = reply["basePlan4open"]["pic"].text();
    data = makeFrom<ActivityLoginSaleVO>(reply["planGPFOpen"]);
    UpDataUI();
  }
  // Needs data to be set: it is reached only through OnClickBuy, which checks that.
  void CB_TipAnswerBuy() {
    // The fallback for the request below: it runs SetData again, which loads the plan's present
    // price and count.
    const OrElse again{this, [this] { SetData(basePlan); }};
    api(this, "PlanGoodsPriceFall.getAward", {{"pid", basePlan->id}}, [this](const Json& reply) {
      showGained(reply);
      // Fills the existing object rather than making a new one, as the opening reply does, so that
      // what the reply leaves out is kept.
      if (reply.has("planGPFOpen")) fill(*data, reply["planGPFOpen"]);
      UpDataUI();
    });
  }
  void UpDataUI() {
    banner->set(data->name, data->info, urlPic);
    banner->setEnd(data->te);
    cellAward->setData(data->aw);
    setText(txtDayCur, say("Events/day", data->curDay));
    setText(txtMoneyOld, say("Offer/was", priceOf(data->costOrig)));
    sayPrice(txtMoneyNew, data->costToday());
    // Shows what is left, not what was bought: with max 3 and numBuy 1 it says 2/3.
    setText(txtBuyNum, say("Events/saleLeft", format("{0}/{1}", data->max - data->numBuy, data->max)));
    showCopies(dayCell, data->listDays, [this](ActivityLoginSaleCell& cell, const Ref<ActivityLoginSaleVO_Days>& day, int) {
      setText(cell.txtDay, say("Events/day", day->day));
      // A discount of 3 is labelled as 3 out of 10, while 0 has a text of its own, as the day is
      // free.
      setText(cell.txtSale, day->discount ? discountLabel(day->discount, 10) : say("Popups/free"));
      // Compares with the record that sets the price, not with curDay, so the last day stays
      // marked once the days have run out.
      show(cell.objCurDay, day == data->today());
    });
  }

  Ref<Base_plan> basePlan;
  Ref<ActivityLoginSaleVO> data;
  std::string urlPic;
};

}  // namespace

DESCRIBE("ActivityLoginSaleVO_Days", ActivityLoginSaleVO_Days, void, day, cost, discount);
DESCRIBE("ActivityLoginSaleVO", ActivityLoginSaleVO, void, numBuy, curDay, te, name, info);
DESCRIBE("ActivityLoginSaleCell", ActivityLoginSaleCell, void, txtDay, txtSale, objCurDay);
DESCRIBE("ActivityLoginSale", ActivityLoginSale, void, banner, cellAward, txtDayCur, txtMoneyOld, txtMoneyNew, txtBuyNum, btnBuy, dayCell,
         SetData, OnClickBuy);

}  // namespace events
