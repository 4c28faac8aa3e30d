// Packs that return each week, and the question before buying one.
#include "data/Port_Charge.h"
#include "data/activities/Port_Activity.h"
#include "engine/interface/amounts.h"
#include "features/events/pieces.h"
#include "features/events/plans/Port_Weekend.h"
#include "features/events/ports/Port_ActivityYY.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/views/EndsWithDay.h"
#include "ui/views/WhenHidden.h"

namespace events {
namespace {

// What the popup needs: the plan's id for the request, and the same pack object that the list's
// tile holds.
struct TipWeekendConfirmVo : Object {
  int pid = 0;
  Ref<UserWeekendAward> userData;
};

// True for packs paid from what the player already owns. Money packs and free ones have no such
// cost to check or show.
bool costsCurrency(const UserWeekendAward& pack) { return pack.ctype == "gold" || pack.ctype == "spar"; }

// The price as text, by the kind of pack: icons for currency, the store's price for money, and for
// a free pack its `cost` as it stands. An unknown kind gives an empty text.
std::string priceOfPack(const UserWeekendAward& pack) {
  if (costsCurrency(pack)) return Func::StrToIconTxt(pack.cost, ' ');
  if (pack.ctype == "recharge") return port<Port_Gear>()->GetPrizeByFPID_PriceInfo(pack.fpid, pack.cost);
  return pack.ctype == "free" ? pack.cost : "";
}

// The store shows plain text only.
std::string withoutMarkup(std::string words) {
  for (const std::string_view mark : {"&#", "<color", "</color", "<br", "</br", "<size", "</size"})
    for (size_t at; (at = lower(words).find(mark)) != std::string::npos;) {
      const size_t end = words.find(mark == "&#" ? ';' : '>', at);
      // A mark that is never closed stays in the text, and the next mark is tried. Erasing here
      // would cut off the rest of the text, or, with the mark at position 0, erase nothing and
      // loop forever.
      if (end == std::string::npos) break;
      words.erase(at, end - at + 1);
    }
  return words;
}

// Lists the packs of one plan from the record in Port_Weekend. A tap buys nothing yet: it opens
// the confirming popup, and the list is drawn again when that closes.
class ActivityYYWeekendController : public Component {
 public:
  Ref<PlanBanner> banner;
  Ref<TableView> dList;

  void SetData(const Ref<Base_plan>& plan) {
    _bplan = plan;
    port<activities::Port_Activity>()->ToApiOpenTab(plan->id, {this, &ActivityYYWeekendController::UpdateUI});
  }

 private:
  static std::string renewsIn(int64_t left) { return say("Offer/renewsIn", Func::FormatTimeLeast(left)); }
  static std::string closesIn(int64_t left) { return say("Offer/packsEnd", Func::FormatTimeLeast(left)); }

  void UpdateUI() {
    const Ref<activities::Port_ActivityYY> ports = port<activities::Port_ActivityYY>();
    const Ref<UserWeekendPlan> uwp = ports ? ports->weekend->GetUserWeekendPlan(_bplan->id) : nullptr;
    // The port or the plan's record may not be there yet; the panel then stays as it is.
    if (!uwp) return;
    banner->set(uwp->title, _bplan->info, uwp->pic);
    // The same end time is worded in two ways: for a plan that refreshes, as the time until new
    // packs, otherwise as the time until the packs go.
    banner->setEnd(uwp->et, uwp->refresh ? renewsIn : closesIn);
    std::vector<Ware> wares;
    for (const Ref<UserWeekendAward> pack : uwp->listAwards)
      wares.push_back({.title = pack->name,
                       .picture = pack->pic,
                       .awards = pack->awards,
                       .cost = costsCurrency(*pack) ? pack->cost : "",
                       .price = priceOfPack(*pack),
                       .discount = pack->info,
                       .limit = pack->limitNumText + ": <color=#FFDA09>" + format("{0}/{1}", pack->cur, pack->max) + "</color>",
                       .soldOut = pack->status == 0,
                       .free = pack->ctype == "free",
                       .buy = {this, [this, pack] { OnClickCellAction(pack); }}});
    showList<WareTile>(dList, wares);
  }

  void OnClickCellAction(const Ref<UserWeekendAward>& pack) {
    const auto vo = make<TipWeekendConfirmVo>();
    vo->pid = _bplan->id;
    vo->userData = pack;
    // The listener is attached once the popup has loaded. When the popup is hidden, UpdateUI reads
    // the port again, so new counts appear without another request.
    const Loaded listen{this, [this](const Ref<SceneObject>& popup) {
                          popup->getOrAdd<WhenHidden>()->then = {this, &ActivityYYWeekendController::UpdateUI};
                        }};
    OpenUI("TipWeekendConfirm", {.parent = container(Layer::FrontTop), .data = vo, .callBack = listen});
  }

  Ref<Base_plan> _bplan;
};

// Asks before a pack is bought. Money packs go through the store, all others through a single
// request.
class TipWeekendConfirmController : public UIViewController<TipWeekendConfirmVo> {
 public:
  Ref<Image> rimg_load;
  Ref<Text> txtName, txt_info, txt_num, txt_cost;
  Ref<CellItemList> awardList;
  Ref<Button> btnBuy;

  void UpdateUI() override {
    endsWithDay(*this);
    const UserWeekendAward& pack = *Data()->userData;
    setPicture(rimg_load, planPicture(pack.pic));
    setText(txtName, pack.name);
    setText(txt_info, withSeparators(pack.info));
    setText(txt_num, format("{0}: {1}/{2}", pack.limitNumText, pack.cur, pack.max));
    sayPrice(txt_cost, costsCurrency(pack) ? pack.cost : "", priceOfPack(pack));
    // A free pack's button has no label, as the word for its price is already in `txt_cost`.
    show(btnBuy->label, pack.ctype != "free");
    awardList->setData(pack.awards);
    // The limit is tested before the cost, so a pack that is used up does not also complain of
    // missing currency. Money and free packs skip the cost. The pack is read from Data() at each
    // call, not captured.
    needs(btnBuy, this, [this](bool tell) {
      const UserWeekendAward& offered = *Data()->userData;
      return (offered.cur < offered.max || unmet(tell, "Events/boughtAll")) && (!costsCurrency(offered) || canPay(offered.cost, tell));
    });
  }
  void OnClickBuy() {
    if (!Data()) return;
    const UserWeekendAward& pack = *Data()->userData;
    // The store gets the text without markup, and the popup closes through the payment's callback.
    if (pack.ctype == "recharge")
      return payForPlan({pack.fpid, pack.price, withoutMarkup(pack.info), pack.name, Data()->pid, pack.id},
                        {this, &TipWeekendConfirmController::OnClickClose});
    // The popup closes first, so the prizes are not shown beneath it.
    api(this, "PlanCyclePack.buy", {{"pid", Data()->pid}, {"id", pack.id}},
        [this](const Json& reply) { OnClickClose(), showGained(reply); });
  }
  void OnClickClose() { CloseUI("TipWeekendConfirm"); }
};

}  // namespace

DESCRIBE("zelq.ui.activityplan.ActivityYYWeekendController", ActivityYYWeekendController, void, banner, dList, SetData);
DESCRIBE("zelq.ui.activityplan.TipWeekendConfirmController", TipWeekendConfirmController, ViewController, rimg_load, txtName, txt_info,
         txt_num, txt_cost, awardList, btnBuy, OnClickBuy, OnClickClose);

}  // namespace events
