/*
 * Supplies the parts that event panels share: texts for the time left, the banner, rows and tiles
 * of goods, and payment for a plan. A panel fills a Ware for each thing on sale, and WareRow or
 * WareTile shows it, checks whether it can be bought and runs its buy callback. payForPlan is
 * separate from these and hands the server's reply back to the panel that called it.
 */
#include "features/events/pieces.h"

#include "data/player/UserPort.h"
#include "engine/interface/amounts.h"
#include "platform/KestruneSDK.h"
#include "services/Singleton.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/blocks/waiting.h"
#include "ui/popups/pieces.h"

namespace events {

DESCRIBE("PlanBanner", PlanBanner, void, imgBg, txtName, txtTime, txtInfo);
DESCRIBE("WareRow", WareRow, void, imgIcon, txtTitle, txtLimit, txtWas, txtDiscount, txtPrice, awards, btnBuy, OnClickBuy);
DESCRIBE("WareTile", WareTile, WareRow, firstAward);

// 86400 is the number of seconds in a day: exactly one day still shows as a clock, and 86401
// switches to the day format.
std::string timeLeft(int64_t seconds) { return seconds <= 86400 ? Func::dateFormat("h:m:s", seconds) : Func::dateFormatDay(seconds); }
std::string endsIn(int64_t seconds) { return say("Time/endsIn", timeLeft(seconds)); }
std::string planPicture(const std::string& name) { return name.empty() ? "" : "icon/activityyy/" + name; }
Goal::State goalState(int status) { return status == 0 ? Goal::open : status == 1 ? Goal::ready : Goal::taken; }
void refreshPlanDots() { updateRed("root/plan"); }

void setSideTabs(Tabs& tabs, std::vector<std::string> names) {
  constexpr size_t fitting = 7;
  tabs.setNames(std::move(names));
  if (tabs.names.size() > fitting) tabs.gap = 4;
}

void PlanBanner::set(const std::string& name, const std::string& info, const std::string& picture) {
  setText(txtName, name);
  setText(txtInfo, info);
  setPicture(imgBg, planPicture(picture));
}

void PlanBanner::set(const Base_plan& plan) {
  set(plan.name, plan.info, plan.pic);
  // With notime 1 the banner gets time 0, which stands for no end.
  setEnd(plan.notime == 1 ? 0 : plan.TimeEnd());
}

void PlanBanner::setEnd(int64_t time, std::string (*say)(int64_t left)) {
  // Emptied first, so that no text of an earlier plan is left standing.
  setText(txtTime, "");
  countdown(txtTime, time, renewsPage, say);
}

void WareRow::UpdateUI() {
  const Ware& ware = Data();
  setPicture(imgIcon, planPicture(ware.picture));
  setText(txtTitle, ware.title);
  setText(txtLimit, ware.limit);
  setText(txtWas, ware.was);
  setText(txtDiscount, withSeparators(ware.discount));
  // For sold-out goods the cost is passed empty, so that the words take the place of the price.
  sayPrice(txtPrice, ware.soldOut ? "" : ware.cost, ware.soldOut ? say("Events/soldOut") : ware.price);
  awards->setData(ware.awards);
  awards->setGrey(ware.soldOut);
  btnBuy->kind = ware.free ? "gold" : "plain";
  // The check reads Data() each time it runs, not the ware above, so it judges what the row holds
  // at that moment. The first unmet condition is the one told: sold out, then sale over, then VIP
  // level.
  needs(btnBuy, this, [this](bool tell) {
    if (Data().soldOut) return unmet(tell, "Offer/soldOut");
    if (Data().end && Singleton::curServerTime() >= Data().end) return unmet(tell, "Events/saleOver");
    return loadedPlayer()->vip >= Data().vip || unmet(tell, "Events/vipTooLow");
  });
}

void WareTile::UpdateUI() {
  // The base fills the whole row first, then the awards are set again without the leading one.
  // With no picture and awards a, b, c, firstAward gets a and the list gets b, c. With a picture,
  // firstAward is empty and the list keeps all three.
  WareRow::UpdateUI();
  std::vector<std::string> rest = split(Data().awards);
  const bool leads = Data().picture.empty() && !rest.empty();
  firstAward->setData(leads ? rest[0] : "");
  if (leads) rest.erase(rest.begin());
  awards->setData(join(rest));
  firstAward->setGrey(Data().soldOut);
  awards->setGrey(Data().soldOut);
}

void WareRow::OnClickBuy() {
  // Runs a copy of the callback, which stays valid even if the row gets another ware during the
  // call.
  Callback<>(Data().buy)();
  holdUntilAnswered(btnBuy);
}

void payForPlan(const PlanProduct& product, Callback<const Json&> delivered) {
  Json which{{"pid", product.pid}};
  // Without an index the payment is for the plan itself, so -1 isn't sent.
  if (product.index >= 0) which.set("index", product.index);
  const Paid paid{tip().get(), [delivered](bool success, const Json& reply) {
                    if (!success) return;
                    // The panel takes in the reply before the gains are shown. A failed payment
                    // calls neither.
                    delivered(reply);
                    showGained(reply);
                  }};
  KestruneSDK::Instance()->payCommon({0, product.fpid, text(product.price), product.info, product.name, ""}, paid, ChargeType::SecondCharge,
                                     which.dump());
}

}  // namespace events
