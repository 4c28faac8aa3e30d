/*
 * Fills the cells of the shop's shelves, decides whether a tap on one may lead to a purchase, and
 * runs the page where ads are watched. EItemCell keeps the goods given to Show, and choose tests
 * them again by the same rules that picked the words on the cell, so Show has to come first. Goods
 * that pass leave through Eparent. On the ad page a tap leads through a popup to the ad, and its
 * reply records the time, shows the gain and redraws the page.
 */
#include "features/shops/tabs/cells.h"

#include "data/mounts/User_ride.h"
#include "features/ads/Port_AD.h"
#include "features/bag/pages.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"

namespace shops {

DESCRIBE("zelq.ui.exchange.EItemCell", EItemCell, void, cell, txtName, txtMoney, txtRank, txtNum, sales, hot, isBuy, selectObj, OnClick);
DESCRIBE("zelq.ui.exchange.ADShopController", ADShopController, void, txtInfo, txtNum, txtTime, btnAd, OnClickPlayAd);

void showPrice(const Ref<Text>& label, const std::string& currency, int64_t amount) {
  // The price is passed on in two forms: for 500 points, the plain pair "point:500" and a text
  // made of the icon and the formatted number.
  sayPrice(label, currency + ":" + text(amount), Func::MoneyItem2Icon(currency) + " " + Func::NumAddUint(double(amount)));
}

bool tellRefusal(const Json& reply) {
  const std::pair<const char*, std::string> refusals[] = {
      {"noMoney", say("Shop/cannotAfford")},  {"noPrice", say("Shop/noPrice")},
      {"noGroup", say("Shop/leagueForbids")}, {"noRank", say("Shop/rankTooLow", exchange()->rankLadder)},
      {"noLadder", say("Shop/ladderFirst")},  {"bought", say("Shop/boughtAlready")}};
  // Only the presence of a key counts, not its value. If a reply holds several, the first in the
  // table's order is told.
  for (const auto& [key, words] : refusals)
    if (reply.has(key)) {
      tip()->ViewSys(words);
      return true;
    }
  return false;
}

void tellBought(const std::string& intoBag) {
  tip()->ViewSys(say(bag::lists(intoBag) ? "Shop/boughtIntoBag" : "Shop/bought"));
  playKeySound("BuyItem");
}

// --- goods

bool EItemCell::soldOut() const {
  using enum ExchangeCellType;
  // Ad goods are counted instead of flagged: with maxNum 3 they are sold out once curNum reaches
  // 3.
  if (data->shopType == AD) return data->curNum >= data->maxNum;
  // Common goods of type Item don't count as sold out even when isBuy is 1. For the other goods
  // the flag decides.
  return data->isBuy == 1 && (data->shopType != Common || data->type != int(ExchangeCommonCellType::Item));
}

void EItemCell::Show(const Ref<ExchangeItemData>& goods, int position) {
  data = goods;
  index = position;
  const bool forAds = data->shopType == ExchangeCellType::AD;
  const Ref<CommonCellData> shown = make<CommonCellData>(Any(data->award));
  if (shown->num <= 1) shown->num = 0;
  cell->Data(shown);
  cell->onPointerClick = {this, &EItemCell::OnClick};
  setText(txtName, EItemCellData(data, index).name);
  show(txtMoney, !soldOut());
  showPrice(txtMoney, data->priceType, forAds ? data->price : data->total());
  // Either text replaces the price written just above. A level that is too low takes precedence
  // over goods the player has no use for.
  if (early()) sayPrice(txtMoney, "", say("Shop/fromLevel", data->buylv));
  else if (!Port_Exchange::hasUse(data->award, false)) sayPrice(txtMoney, "", say("Shop/notNeeded"));
  // A needGroup of 10 turns away rank 11 and admits rank 10, and 0 sets no limit. Sold-out goods
  // drop the hint, as rank no longer matters for them.
  setText(txtRank, outranked() && !soldOut() ? say("Shop/topOnly", data->needGroup) : "");
  setText(txtNum, forAds ? say("Shop/adsBought", data->curNum, data->maxNum) : "");
  // Only these two exact float values get a label; a discount of .85 would leave it empty.
  setText(sales, data->discount == .8f ? "-20%" : data->discount == .9f ? "-10%" : "");
  show(hot, data->hot == 1);
  show(isBuy, soldOut());
  show(selectObj, data->isSelect);
}

void EItemCell::choose(bool isTip) {
  weakNext("ShopItemClick");
  // Being sold out is tested before rank and level, so the player hears the final reason first.
  // Sold-out ad goods end the tap without a message.
  if (soldOut()) return data->shopType == ExchangeCellType::AD ? void() : tip()->ViewSys(say("Shop/boughtAlready"));
  if (outranked()) return tip()->ViewSys(say("Shop/topOnly", data->needGroup));
  if (early()) return tip()->ViewSys(say("Shop/soldFrom", data->buylv));
  if (!Port_Exchange::hasUse(data->award, true)) return;
  // Goods that aren't a ride leave this empty and skip the tower rule.
  const Ref<Base_ride> ride = cell->Data()->originData.as<Base_ride>();
  if (ride && rideIsWithheld(ride->id)) return tip()->ViewSys(say("Shop/towerFirst", ride->tower));
  Eparent(make<EItemCellData>(data, index), isTip);
  teachNext("ShopSelectItem");
}

// --- the ad

static Ref<ads::Port_AD> adRules() { return port<ads::Port_AD>(); }
constexpr const char* shopAd = ads::ModelADType::SHOP;

void ADShopController::SetContent() {
  setText(txtInfo, say("Shop/adPays"));
  setText(btnAd->label, say("Shop/watchAd"));
  SetNum();
  const int next = adRules()->GetADNextSeeTime(shopAd);
  const bool waits = adRules()->mayWatch(shopAd, false) && Singleton::curServerTime() < next;
  // The moment of the next ad is captured once, while the time left is worked out anew at each
  // check. A later ad therefore needs another SetContent to bring in its own moment.
  needs(btnAd, this, [next](bool tell) {
    const int left = next - Singleton::curServerTime();
    return adRules()->mayWatch(shopAd, tell) && (left <= 0 || unmet(tell, say("Popups/againIn", Func::dateFormat("xx:xx:xx", left))));
  });
  // When the countdown ends, SetContent runs again, finds nothing left to wait for and clears the
  // label.
  countdown(txtTime, waits ? next : 0, {this, &ADShopController::SetContent}, "xx:xx:xx");
  if (!waits) setText(txtTime, "");
}

void ADShopController::SetNum() {
  const Ref<ads::ModelADVo> model = adRules()->GetModeAdVo(shopAd);
  setText(txtNum, say("Shop/adsLeft", model ? model->num : 0));
}

void ADShopController::OnClickPlayAd() { tip()->ViewSeeADSubItem({this, &ADShopController::ShowTipADSee}); }

void ADShopController::ShowTipADSee(bool isTicket) { adRules()->SeeAD(shopAd, isTicket, {this, &ADShopController::CB_SeeAD}); }

void ADShopController::CB_SeeAD(const Json& reply) {
  // The time is saved before the redraw because SetContent asks when the next ad may be seen.
  adRules()->SaveADSeeTime(shopAd);
  showGained(reply);
  SetContent();
}

}  // namespace shops
