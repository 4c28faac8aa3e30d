// Two windows that show one offer at a time: packs, and limited gifts.
#include "data/columns.h"
#include "features/gifts/ports.h"
#include "features/recharge/selling.h"
#include "services/Singleton.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/blocks/waiting.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/tips/chain.h"

namespace gifts {
namespace {

// Shows one pack per tab, taken from Port_HandBuy. The page handler stores the pack in shown, and
// buying, the countdown and the state of the button all work from there. Once a second UpdateTime
// checks that pack and drops it when its time is over.
class HandBuyController : public ViewController {
 public:
  Ref<Tabs> tableView;
  Ref<Image> imgAniBg, imgTitle, ObjAni;
  Ref<Text> txt_rightinfo, txt_will, txt_time, txt_cost;
  Ref<SceneObject> ObjAward;
  Ref<CellItemList> handBuyAward;
  Ref<Button> obj_btn;

  void OnBeforeShow() override {
    holdBack(*this);
    // Takes the requested pack and resets packid in one step, so that the request counts for this
    // opening only. An id that isn't among the packs leaves the window on page 0.
    const int wanted = std::exchange(port<Port_HandBuy>()->packid, -1);
    int page = 0;
    for (size_t i = 0; i < packs().size(); ++i)
      if (packs()[i]->id == wanted) page = int(i);
    needs(obj_btn, this, [this](bool tell) { return !shown || shown->buy != 1 || unmet(tell, "Events/boughtAll"); });
    showPacks(page);
    every(1, &HandBuyController::UpdateTime, 1, Clock::real);
  }
  void OnBeforeHide() override { cancelAll(); }

  void OnClickChangePage(int page) {
    // Also covers an empty list. The pack shown before then stays in place.
    if (page < 0 || page >= int(packs().size())) return;
    shown = packs()[size_t(page)];
    setText(txt_rightinfo, shown->name);
    setText(txt_will, shown->recharge_value.empty() ? "" : say("Offer/worthOf", Func::MoneyItemToIcon(shown->recharge_value, 30, " ")));
    // A bought pack stays visible, but its button says so and the price is left blank.
    const bool bought = shown->buy == 1;
    setText(obj_btn->label, say(bought ? "Offer/bought" : "Popups/buy"));
    setText(txt_cost, bought ? "" : port<Port_Gear>()->GetPrizeByFPID_PriceInfo(shown->fpid, Func::GetIconRichText(shown->cost)));
    setPicture(imgAniBg, pictureIn("icon/handbuy", shown->pic));
    setPicture(imgTitle, pictureIn("icon/handbuylanguage", shown->info));
    setPicture(ObjAni, pictureIn("ui/handbuy", shown->model));
    handBuyAward->setData(shown->award);
    arrange(shown->position);
    showTimeLeft();
  }
  void OnClickBuy() {
    if (!shown) return;
    // Packs for real money go to the payment further down. The others are paid with what the
    // player has, after a check and a question.
    if (shown->ctype != "recharge") {
      // Copies the id, because the timer or another tab can change shown while the question is
      // still open.
      const auto buy = [this, id = shown->id] {
        api(this, "RechargePack.buy", {{"id", id}}, [this](const Json& reply) { showPacks(0), showGained(reply); });
      };
      const std::string price = Func::StringToItemString(shown->cost);
      return canPay(price) ? askToBuy(shown->name, price, {this, buy}) : void();
    }
    const Callback<> close{this, &HandBuyController::OnClickClose};
    // On success the window closes before the prizes are shown; a failed payment leaves it open.
    const Paid paid{tip().get(), [close](bool success, const Json& reply) { success ? (close(), showGained(reply)) : false; }};
    KestruneSDK::Instance()->payCommon({0, shown->fpid, text(shown->price), shown->tabtxt, shown->name, ""}, paid, ChargeType::HandBuy,
                                       Json{{"pid", shown->id}}.dump());
  }
  void OnClickClose() {
    tip()->StartLoginShowTip("HandBuy");
    CloseUI("HandBuy");
  }

 private:
  static const List<UserHandBuyData>& packs() { return port<Port_HandBuy>()->userhandBuyData; }
  static std::string pictureIn(const std::string& bundle, const std::string& name) { return name.empty() ? "" : bundle + "/" + name; }

  void showPacks(int page) {
    // showPacks also runs while the window is still opening, so the close is scheduled instead of
    // being done in the middle of that.
    if (packs().empty()) return after(0, &HandBuyController::OnClickClose);
    std::vector<std::string> names;
    for (const Ref<UserHandBuyData> pack : packs()) names.push_back(pack->tabtxt);
    tableView->setNames(names);
    tableView->set(page);
    // Draws the page directly, which also sets shown, so the content is right even if the tab
    // index is the same as before.
    OnClickChangePage(page);
  }
  // position: "x,y,z|x,y,z|x,y,z" of model, title and awards. Puts the awards on the side where the model isn't.
  void arrange(const std::string& position) {
    // Reads the x of one part. For "120,0,0|0,50,0|-200,0,0" the model has 120 and the awards
    // -200, so the awards get index 0; with the two swapped they get index 1.
    const auto xOf = [&](int part) { return as<float>(Json(pieceOf(pieceOf(position, part, '|'), 0))); };
    ObjAward->setIndex(xOf(0) > xOf(2) ? 0 : 1);
  }
  void showTimeLeft() {
    const int left = std::max(0, shown->etime - Singleton::curServerTime());
    setText(txt_time, say("Time/endsIn", Func::dateFormat("xx:xx:xx", left)));
    // The button needs both: a pack that isn't bought yet and time that is left.
    setInteractable(obj_btn, shown->buy != 1 && left > 0);
  }
  void UpdateTime() {
    if (!shown) return;
    if (shown->etime > Singleton::curServerTime()) return showTimeLeft();
    // The time of this pack is over. It is removed from the port itself, so it is gone for later
    // openings too, and the first remaining pack is shown. If it was the last one, showPacks
    // closes the window.
    port<Port_HandBuy>()->userhandBuyData.remove(shown->id);
    showPacks(0);
  }

  // The pack on the current page; null until a page has been drawn, which is why the handlers test
  // it first.
  Ref<UserHandBuyData> shown;
};

// Shows the limited gifts of Port_LimitGift one at a time. UpdateUI draws everything and runs
// after a request, on a change in the port and on a change of page. The choice is remembered as a
// ggid and not as a position.
class LimitGiftController : public ViewController {
 public:
  Ref<SceneObject> cont;
  Ref<Tabs> tbView;
  Ref<Image> Bg;
  Ref<Text> txt_name, txt_spar, txt_orgPrice, txt_time, txt_btnPrice;
  Ref<CellItemList> trans_awards;
  Ref<Button> btnLeft, btnRight, btnBuy;

  void OnBeforeShow() override {
    // The content stays hidden until UpdateUI has a gift to show, so no empty fields appear while
    // the request runs.
    show(cont, false);
    port<Port_LimitGift>()->OnValueChanged.addOnce(this, &LimitGiftController::UpdateUI);
    renew();
  }
  void renew() override { api(this, "RechargeGift.GetData", Json::members({}), &LimitGiftController::UpdateUI); }
  void SetData() {  // the events hub calls this if the window is one of its panels
    // A gift has been chosen before, so fresh data is enough. Otherwise the first gift in the list
    // is chosen and the window goes through its normal opening.
    if (curGid != -1) return renew();
    if (!all().empty()) curGid = all()[0]->ggid;
    OnBeforeShow();
  }
  void OnClickChangePage(int page) {
    const int count = int(all().size());
    // Wraps around at both ends: with three gifts, page -1 becomes 2 and page 3 becomes 0. The
    // test for no gifts comes first because the modulo would divide by zero. Choosing the current
    // page again does nothing.
    if (!count || (page + count) % count == place()) return;
    curGid = all()[size_t((page + count) % count)]->ggid;
    UpdateUI();
  }
  void OnClickLeft() { OnClickChangePage(place() - 1); }
  void OnClickRight() { OnClickChangePage(place() + 1); }
  void OnClickBuy() {
    if (all().empty() || tooFast(limitClickTime, 2)) return;
    const User_charge_gift& gift = *all()[size_t(place())];
    const Paid paid{tip().get(), [](bool success, const Json& reply) {
                      if (success && reply.has("awardsRGift")) tip()->ViewAwardList(reply["awardsRGift"].text());
                    }};
    KestruneSDK::Instance()->payGift({0, gift.fpid, text(gift.price), gift.title, gift.name, gift.property}, paid, {}, gift.type, gift.gid,
                                     0);
  }
  void OnClickClose() { CloseUI("LimitGift"); }

 private:
  static const std::vector<Ref<User_charge_gift>>& all() { return port<Port_LimitGift>()->GetListUserChargetGift(); }
  static Ref<User_charge_gift> GetLasetUserChargeGift() {
    // Picks the gift with the smallest end time, and the smaller ggid among equals: of (500, 9),
    // (500, 4) and (900, 1) it takes ggid 4. The list must not be empty, which UpdateUI checks
    // before the call.
    return *std::ranges::min_element(all(), {}, [](const Ref<User_charge_gift>& gift) { return std::pair(gift->timeEnd, gift->ggid); });
  }
  // Turns curGid into a position in the current list. A gift that is gone gives 0, which is a
  // valid index only while the list has entries.
  int place() const {
    const auto found = std::ranges::find(all(), curGid, [](const Ref<User_charge_gift>& gift) { return gift->ggid; });
    return found == all().end() ? 0 : int(found - all().begin());
  }

  void UpdateUI() {
    // The port's event can arrive while the window is hidden; there is nothing to draw then, and
    // nothing to close.
    if (!object().active()) return;
    if (all().empty()) {
      show(cont, false);
      return OnClickClose();
    }
    if (curGid == -1) curGid = GetLasetUserChargeGift()->ggid;
    std::vector<std::string> numbers;
    for (size_t i = 1; i <= all().size(); ++i) numbers.push_back(text(i));
    // The tabs are renamed only if the number of gifts changed, and moved only if the place did,
    // so a plain refresh leaves them alone.
    if (numbers != tbView->names) tbView->setNames(numbers);
    if (tbView->chosen != place()) tbView->set(place());
    show(cont, true);
    show(btnLeft, numbers.size() > 1);
    show(btnRight, numbers.size() > 1);
    showGift(*all()[size_t(place())]);
  }
  void showGift(const User_charge_gift& gift) {
    // The part of the symbol before its first digit, so "$4.99" gives "$". The old price needs
    // only the sign, as the digits belong to the current one. Without a digit the whole symbol is
    // used.
    const std::string sign = gift.symbol.substr(0, gift.symbol.find_first_of("0123456789"));
    setText(txt_name, gift.name);
    setText(txt_spar, say("Offer/worthOf", Func::MoneyItemToIcon("spar:" + text(gift.spar), 30, " ", true)));
    show(txt_orgPrice, gift.priceOrg > 0);
    setText(txt_orgPrice, say("Offer/was", recharge::priceText(gift.priceOrg, sign, gift.symbolname)));
    setText(txt_btnPrice, recharge::priceText(gift.price, gift.symbol, gift.symbolname));
    setPicture(Bg, "icon/limitgift/" + gift.pic);
    trans_awards->setData(gift.awards);
    show(txt_time, gift.timeEnd > 0);
    // At the end of the countdown the gifts are requested again, so an expired one is replaced by
    // what the server then reports.
    if (gift.timeEnd > 0) countdown(txt_time, gift.timeEnd, {this, &LimitGiftController::renew}, "d/h/m/s");
  }

  // The ggid of the chosen gift; -1 until one is chosen. It survives a new sorting of the list,
  // where a position would point to another gift.
  int curGid = -1;
  double limitClickTime = 0;
};

}  // namespace

DESCRIBE("zelq.ui.handbuy.HandBuyController", HandBuyController, ViewController, tableView, imgAniBg, imgTitle, ObjAni, txt_rightinfo,
         txt_will, txt_time, txt_cost, ObjAward, handBuyAward, obj_btn, OnClickChangePage, OnClickBuy, OnClickClose);
DESCRIBE("zelq.ui.limitgift.LimitGiftController", LimitGiftController, ViewController, cont, tbView, Bg, txt_name, txt_spar, txt_orgPrice,
         txt_time, txt_btnPrice, trans_awards, btnLeft, btnRight, btnBuy, SetData, OnClickChangePage, OnClickLeft, OnClickRight, OnClickBuy,
         OnClickClose);

}  // namespace gifts
