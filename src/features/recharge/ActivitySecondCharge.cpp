// A package that pays out once a day after it is bought.
#include "features/recharge/DayCell.h"
#include "features/recharge/ports.h"
#include "features/recharge/selling.h"
#include "services/Language.h"
#include "ui/FuncPort.h"
#include "ui/popups/pieces.h"

namespace recharge {
namespace {

// Sells the package and lets the player collect its prizes one day at a time. All progress lives
// in the shared port behind offer(): renew asks it for data, its onChanged calls UpdateUIAll, and
// that derives the button, the texts and the day cells from it. The window keeps no copy of its
// own.
class ActivitySecondCharge : public ViewController {
 public:
  Ref<Text> txtInfo, txtBuy;
  Ref<DayCell> cellRes;
  Ref<Button> btnBuy;

  void OnBeforeShow() override {
    show(btnBuy, false);
    show(cellRes, false);
    // Listening starts before the request, so that the answer finds its handler.
    offer()->onChanged.addOnce(this, &ActivitySecondCharge::UpdateUIAll);
    renew();
  }
  void renew() override { offer()->ToApi_Open(); }
  void OnClickBuy() {
    const ACtivitySecondCharge_SDK& sold = *offer()->sdkInfo;
    // The price is copied into the callback because the payment may end after the port has
    // replaced sdkInfo.
    const Paid paid{tip().get(), [price = sold.price](bool success, const Json& reply) {
                      if (success) {
                        reportPurchase(price);
                        showGained(reply);
                      }
                    }};
    KestruneSDK::Instance()->payCommon({1, sold.fpid, sold.price, sold.productInfo, sold.productName, sold.property}, paid,
                                       ChargeType::SecondCharge, Json{{"pid", offer()->userData->pid}}.dump());
  }

 private:
  static Ref<Port_ActivitySecondCharge> offer() { return port<Port_ActivitySecondCharge>(); }

  void UpdateUIAll() {
    // All three parts are dereferenced below, so nothing is drawn until the last of them is there.
    if (!offer()->userData || !offer()->baseData || !offer()->sdkInfo) return;
    const User_ActivitySecondCharge& progress = *offer()->userData;
    // Day 0 means that the package isn't bought yet.
    show(btnBuy, progress.day == 0);
    setText(txtBuy, port<Port_Gear>()->GetPrizeByFPID_PriceInfo(offer()->sdkInfo->fpid, offer()->baseData->tip));
    setText(txtInfo, progress.day >= progress.dayAw ? say("Offer/tapDay") : offer()->baseData->info);
    std::vector<PrizeDay> days;
    for (const std::string& award : offer()->baseData->awards) {
      const int day = int(days.size()) + 1;
      // dayAw is the next day to collect. With day and dayAw both 3, days 1 and 2 are taken, day 3
      // is chosen and the rest come later; with day still 2, none is chosen. The reference is
      // valid only until the next day is appended.
      PrizeDay& shown =
          days.emplace_back(PrizeDay{say("Offer/dayNumber", day), award, day < progress.dayAw ? PrizeDay::taken : PrizeDay::later});
      shown.chosen = day == progress.dayAw && progress.day >= day;
      // Only the chosen day collects. Before the purchase the other days explain what is needed;
      // after it they do nothing.
      if (shown.chosen) shown.pressed = {this, &ActivitySecondCharge::CB_OnClickCell};
      else if (progress.day == 0) shown.pressed = {this, [] { tip()->ViewSys(say("Offer/suppliesFirst")); }};
    }
    showCopies(cellRes, days);
  }
  void CB_OnClickCell() {
    // Further taps within 1.2 seconds are dropped, so that one prize isn't requested twice.
    if (!port<FuncPort>()->NoTimeToNext("secondCharge", 1.2f)) offer()->ToApi_Get({this, [](const Json& reply) { showGained(reply); }});
  }
};

}  // namespace

DESCRIBE("zelq.ui.firstcharge.ActivitySecondCharge", ActivitySecondCharge, ViewController, txtInfo, txtBuy, cellRes, btnBuy, OnClickBuy);

}  // namespace recharge
