/*
 * Draws the mall's offers and carries a purchase from the tap to the award popup. A cell shows an
 * ExchangeItemCell, updates its clocks each second and checks in OnClickBuy whether the offer can
 * be bought. The purchase itself then runs in a Sale, a small copyable object with the offer and a
 * callback for buying again. It takes one of three ways, rubies or items through buy(), real money
 * through pay() or an advert through seeAd(), and all three end in Sale::show. Boxes go on from
 * there to openBox and showOpened, whose popups can start the next purchase.
 */
#include "features/shops/mall/cells.h"

#include "data/GameConfig.h"
#include "data/heroes/HeroProgress.h"
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "engine/interface/amounts.h"
#include "features/ads/Port_AD.h"
#include "features/bag/boxes/opening.h"
#include "features/shops/Port_Exchange.h"
#include "platform/KestruneSDK.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/blocks.h"
#include "ui/blocks/showHero.h"
#include "ui/popups/awards.h"
#include "ui/popups/heroes.h"
#include "ui/popups/pieces.h"
#include "ui/views/EndsWithDay.h"

namespace shops {

DESCRIBE("zelq.ui.exchange.ExchangeCell_Base", ExchangeCell_Base, void, iconNormal, textTop, textMiddle, textBottom, txtOld, txtTimeOver,
         textCDTime, objSellOut, OnClick);
DESCRIBE("zelq.ui.exchange.Exchange_Cell1X2Base", Exchange_Cell1X2Base, ExchangeCell_Base, bg, textBg, objBoxs, btnBuy);
DESCRIBE("zelq.ui.exchange.Exchange_ItemCell1X1", Exchange_ItemCell1X1, ExchangeCell_Base, objCard);

static bool IsCard(const std::string& award) { return award.starts_with("p_") || award.starts_with("pf_"); }  // a hero or its shards
static bool hasPriceToken(const std::string& price) { return price.find('#') != std::string::npos; }
static bool isOwned(int hero) { return HeroProgress::IsPetUserHave(port<PetPort>()->GetUserPetPID(hero)); }
static int secondsTo(int time) { return time - Singleton::curServerTime(); }

// How many boxes the offer contains. 0: it isn't a pile of boxes.
static int boxesIn(const std::string& awards) {
  // Looks at the first award alone. If "i_7:10,i_3:1" starts with a box item, the result is 10; a
  // single box gives 0, like an award that is no box.
  const CommonCellData shown{Any(awards.substr(0, awards.find(',')))};
  const Ref<Base_item> item = shown.originData.as<Base_item>();
  return item && item->type == Base_item::Type_Box && shown.num > 1 ? shown.num : 0;
}

// Turns "#spar#100" into "spar:100", and "#i_5#3/1" (the player has 3 of 1) into "i_5:1".
static std::string costOf(const std::string& price) {
  const std::string cost = bag::offerPrice(price);
  const size_t slash = cost.find('/');
  // With a slash, the part up to the colon is joined to the amount needed, and the amount held is
  // left out. Without one, the first price before a comma is taken.
  return slash == std::string::npos ? cost.substr(0, cost.find(',')) : cost.substr(0, cost.find(':') + 1) + cost.substr(slash + 1);
}

// --- display

void ExchangeCell_Base::onCreate() { every(1, &ExchangeCell_Base::UpdataTime, 1, Clock::real); }

void ExchangeCell_Base::UpdateUI() {
  const ExchangeItemCell& offer = *Data();
  const Ref<CommonCellData> shown = make<CommonCellData>(Any(offer.bg));
  if (offer.bg.starts_with("s_")) {
    shown->urlPicBundle = "icon/shopitem";
    // The picture is the last piece of the name: "s_gift_12" gives "12".
    shown->urlPic = split(offer.bg, '_').back();
  }
  iconNormal->Data(shown);
  iconNormal->onPointerClick = {this, &ExchangeCell_Base::OnClick};
  setText(textTop, offer.topTxt);
  setText(textMiddle, Func::GetIconRichText(offer.midTxt));
  setText(txtOld, offer.priceOrig.empty() ? "" : say("Offer/was", Func::StrToIconTxt(offer.priceOrig)));
  show(objSellOut, offer.soldOut());
  UpdataTime();
}

void ExchangeCell_Base::UpdataTime() {
  if (!Data()) return;
  const int locked = secondsTo(Data()->te), pause = secondsTo(Data()->teAd);
  setText(textCDTime, locked < 0 ? "" : Func::dateFormat(timeFormat(), locked));
  // While the pause after an advert lasts, its countdown takes the place of the price.
  if (pause >= 0) return sayPrice(textBottom, "", say("Popups/againIn", Func::dateFormat(timeFormat(), pause)));
  const std::string price = Data()->GetButtonTxt();
  sayPrice(textBottom, hasPriceToken(price) ? costOf(price) : "", withSeparators(Func::GetIconRichText(price)));
}

// --- buying

bool ExchangeCell_Base::isOnSale(bool tell) const {
  const ExchangeItemCell& offer = *Data();
  if (!offer.fpid.empty() && !GameConfig::canCharge()) return unmet(tell, "Open/notYet");
  if (!offer.tipOverride.empty()) return unmet(tell, offer.tipOverride);
  if (secondsTo(offer.teAd) > 0) return unmet(tell, "Shop/notYet");
  return !offer.forAd() || port<ads::Port_AD>()->mayWatch(ads::ModelADType::SHOP, tell);
}

void ExchangeCell_Base::confirm(const std::string& price, int num, Any count) {
  const ExchangeItemCell& offer = *Data();
  const auto popup = make<TipShopVo>();
  popup->ShowType = IsCard(offer.awards) ? TipShopVo::heroCard : TipShopVo::thing;
  // The handler holds a copy of the sale, not the cell's data, so the player confirms the offer
  // that was shown even if the cell gets other data meanwhile. An fpid means payment with real
  // money.
  popup->onEnter = {tip().get(), [sold = sale(), num] { sold.offer->fpid.empty() ? sold.buy(num) : sold.pay(); }};
  popup->onEnterObj = std::move(count);
  popup->shopmall = makeFrom<Base_shop_mall>({{"price", price}, {"fpid", offer.fpid}, {"award", offer.awards}, {"info", offer.name}});
  OpenUI("TipShopShow", {.parent = container(Layer::FrontTop), .data = popup, .isAdd = true});
}

Sale ExchangeCell_Base::sale() {
  // Buying again goes through OnClickBuy, so a repeated purchase passes the same checks as the
  // first.
  return {Data(), {this, [this](int num) { OnClickBuy(num); }}};
}

void Sale::pay() const {
  // Without success nothing is shown here. A payment buys one piece, hence the 1.
  const Paid paid{tip().get(), [sold = *this](bool success, const Json& reply) { success ? sold.show(reply, 1) : void(); }};
  KestruneSDK::Instance()->payCommon({offer->id, offer->fpid, text(offer->money), offer->name, offer->name, ""}, paid, ChargeType::Shop,
                                     Json{{"id", offer->id}}.dump());
}

void Sale::buy(int num) const {
  const std::string awards = offer->awards;
  const int hero = IsCard(awards) ? as<int>(Json(Award2Dict(awards).id)) : 0;
  // Ownership must be noted before the request, since the hero may belong to the player once the
  // reply is handled. The hero's popup appears only if this purchase changed it.
  const bool joins = hero && !isOwned(hero);
  api(tip().get(), "ShopMall.buy", {{"id", offer->id}, {"num", num}}, [sold = *this, num, awards, hero, joins](const Json& reply) {
    // A pile counts by its boxes: one purchase of 10 boxes is shown as 10, not as num. For heroes
    // and their shards, show() leaves out the plain list of gains.
    sold.show(reply, boxesIn(awards) ? boxesIn(awards) : num, !hero);
    if (joins && isOwned(hero)) tip()->ViewHeroGet(Any(make<TipHeroGetVo>(port<PetPort>()->GetUserPetPID(hero))));
  });
}

void Sale::seeAd(bool isTicket, int num) const {
  const Reply granted{tip().get(), [sold = *this, num](const Json& reply) { sold.show(reply, num); }};
  // Adds the offer's id to the advert's request, so that the request names the offer to grant.
  port<ads::Port_AD>()->SeeAD(ads::ModelADType::SHOP, isTicket, granted, {tip().get(), [id = offer->id](Json& ask) { ask.set("id", id); }});
}

// --- after the purchase

Ref<ExchangeItemCell> Sale::latest() const {
  // The tabs may have been reloaded since the tap, so price, stock and times for the next purchase
  // are looked up by id. If the offer is gone, the old one still serves.
  const Ref<ExchangeItemCell> told = port<Port_Exchange>()->GetTabsCellBuyID(offer->id);
  return told ? told : offer;
}

void Sale::show(const Json& reply, int num, bool showsCards) const {
  const Callback<int, int> openCards{tip().get(), [sold = *this](int iid, int count) { sold.openBox(iid, count); }};
  // The bag gets the first chance to handle the reply as opened boxes, with openBox in place of
  // its own display. The plain list follows only if it returns false.
  if (!bag::OpenBoxAwards(reply, num, {.overrideOpenBoxAward = openCards}) && showsCards) showGained(reply);
}

void Sale::openBox(int iid, int num) const {
  bag::openCards(iid, num, {tip().get(), [sold = *this, num](const Ref<TipAwardShopVo>& draw, const Json& reply) {
                              sold.showOpened(draw, reply, num);
                            }});
}

std::string Sale::againMore() const {
  const Ref<ExchangeItemCell> now = latest();
  // numCur is what is left to buy, and a numMax below 1 means no limit. With numMax 10 and numCur
  // 3, a repeat of 5 pieces would not be offered.
  const bool enough = now->numMax < 1 || now->numCur >= numMore;
  return again && enough && hasPriceToken(now->price5) ? say("Shop/again", numMore) + Func::GetIconRichText(now->price5) : "";
}

void Sale::showSeveral(const Json& reply, int num) const {
  CloseUI("TipAwardShop", true);
  const auto popup = make<TipAwardNewVo>();
  popup->isShowCloseBtn = true;
  popup->award = reply["addWards"].text();
  const bool isPile = boxesIn(offer->awards);
  popup->strAgain = !isPile ? againMore() : again ? say("Shop/again", 1) + Func::GetIconRichText(latest()->bottomTxt) : "";
  // A pile is bought again as one offer. After a pile of 10 boxes num is 10, and passing that on
  // would ask for 10 piles.
  popup->numAgain = isPile ? 1 : num;
  if (!popup->strAgain.empty()) popup->CB_Again = {tip().get(), [again = again, count = popup->numAgain] { again(count); }};
  tip()->ViewAwardList_VO(popup);
}

void Sale::showOpened(const Ref<TipAwardShopVo>& popup, const Json& reply, int num) const {
  // Three results are possible: several openings go to a list, a reply without cards to the plain
  // award popup, and one opening with cards to the popup that also offers the next purchase.
  if (num != 1 && reply.has("addWards")) return showSeveral(reply, num);
  const std::string awards = reply["awards"].text();
  if (popup->listVo.empty()) return awards.empty() ? void(showGained(reply)) : tip()->ViewAwardList(awards);
  const Ref<ExchangeItemCell> now = latest();
  const std::string price = now->GetButtonTxt();
  popup->hasOffer = true;
  popup->te = now->te;
  popup->teAd = now->teAd;
  popup->CB_BUY = again;
  popup->CellId = now->id;
  // An empty text means no button for another purchase. That is so when the callback is gone or
  // the offer is sold out.
  popup->txt_again = !again || now->soldOut() ? ""
                     : hasPriceToken(price)   ? say("Shop/againFor", Func::GetIconRichText(price))
                                              : say("Shop/buyAgain");
  popup->txt_again5 = againMore();
  // If there are fewer cards than awards, such as 2 cards for 3 awards, the full list follows when
  // the popup closes, so the rest is seen too.
  if (popup->listVo.size() < split(awards).size()) popup->closeCB = {forever(), [awards] { tip()->ViewAwardList(awards); }};
  tip()->ViewAwardListShop(popup);
}

// --- wide offers

void Exchange_Cell1X2Base::UpdateUI() {
  constexpr const char* paintings[] = {"war-plain", "war-bridge", "war-coast", "war-mountains-05", "war-battlefield"};
  ExchangeCell_Base::UpdateUI();
  const ExchangeItemCell& offer = *Data();
  needs(btnBuy, this, [this](bool tell) {
    // A tipOverride goes first, so that isOnSale can tell that reason instead of "sold out". An
    // offer without stock stays open to a player who holds the item it costs.
    const bool isGone = Data()->tipOverride.empty() && Data()->soldOut() && !paysWithItem(1);
    return isGone ? unmet(tell, "Offer/soldOut") : isOnSale(tell);
  });
  // Free offers have a golden button.
  btnBuy->kind = offer.fpid.empty() && (!offer.forAd() || sparedAds()) && !hasPriceToken(offer.GetButtonTxt()) ? "gold" : "plain";
  // The remainder keeps the index within the five paintings: color 7 gives number 2, "war-coast".
  setPicture(bg, std::string("backdrops/") + paintings[size_t(offer.color) % std::size(paintings)]);
  setText(textBg, Func::GetIconRichText(offer.bgTxt));
  objBoxs->OnUpdateCommonCell = {
      this, [reached = offer.numMax - offer.numCur - 1, staged = !offer.midIcon.empty()](int i, const Ref<CommonCell>& cell) {
        cell->object().get<Cell>()->state = staged && i == reached ? Cell::taken : Cell::normal;
      }};
  // Gives the stage icons an amount of 0: "i_1,i_2" becomes "i_1:0,i_2:0".
  if (!offer.midIcon.empty()) objBoxs->setData(join(split(offer.midIcon), ":0,") + ":0");
  else objBoxs->setData(split(offer.awards).size() > 1 ? offer.awards : "");
}

void Exchange_Cell1X2Base::UpdataTime() {
  ExchangeCell_Base::UpdataTime();
  if (!Data() || !object().active()) return;
  const int left = secondsTo(Data()->teCell);
  setText(txtTimeOver, left >= 0 ? say("Offer/renewsIn", Func::FormatTimeLeast(left)) : "");
  // ctime is counted down only once the offer is overdue. After a request it makes the next
  // timeToApi calls return here, so a late answer doesn't cause a request each second.
  if (Data()->teCell < 1 || left >= 0 || ctime-- > 0) return;
  if (closePriceQuestions()) tip()->ViewSys(say("Shop/newGoods"));
  ctime = timeToApi;
  api(this, "ShopMall.open", Json::members({}), [] {});
}

bool Exchange_Cell1X2Base::paysWithItem(int num) const {
  // A purchase of several pieces has its own price text, so the item held must cover that one.
  const std::string& price = num > 1 ? Data()->price5 : Data()->bottomTxt;
  return price.starts_with("#i_") && ItemPort::Holds(costOf(price));
}

void Exchange_Cell1X2Base::OnClickBuy(int num) {
  if (!Data()) return;
  const ExchangeItemCell& offer = *Data();
  num = std::max(num, 1);
  weakNext("ClickTeHui");
  if (!isOnSale(true)) return;
  // The stock must cover the whole number: with 3 left, buying 5 is refused, unless the player
  // pays with an item.
  if (offer.numMax > 0 && offer.numCur < num && !paysWithItem(num)) return tip()->ViewSys(say("Offer/soldOut"));
  if (offer.forAd()) return tip()->ViewSeeADSubItem({tip().get(), [sold = sale()](bool isTicket) { sold.seeAd(isTicket, 1); }});
  if (!offer.fpid.empty()) return sale().pay();
  const std::string price = num > 1 ? offer.price5 : offer.GetButtonTxt();
  // A price in rubies is checked before the question appears, so the player isn't asked to confirm
  // what he can't pay. Without a price token there is nothing to confirm and the request goes out
  // at once.
  if (price.starts_with("#spar") && !canPay(costOf(price))) return;
  hasPriceToken(price) ? confirm(costOf(price), num, num) : ToApi(num);
}

// --- square offers

void Exchange_ItemCell1X1::UpdateUI() {
  ExchangeCell_Base::UpdateUI();
  // Reads what the base method has just put into iconNormal, so that call must come first. If no
  // hero is found, the cell falls back to the normal icon.
  const Ref<Base_pet> hero = IsCard(Data()->bg) ? iconNormal->Data()->originData.as<Base_pet>() : nullptr;
  show(objCard, bool(hero));
  show(iconNormal, !hero);
  show(textTop, !hero);
  if (hero) {
    showHero(objCard, hero);
    objCard->state = Cell::normal;
  }
  // Needed again after the base call, because the visibility of textMiddle depends on objCard,
  // which has just been switched.
  UpdataTime();
}

// Until the offer opens, textMiddle says how long that still takes.
void Exchange_ItemCell1X1::UpdataTime() {
  ExchangeCell_Base::UpdataTime();
  if (!Data()) return;
  const int locked = secondsTo(Data()->te);
  show(textMiddle, !objCard->object().active());
  setText(textMiddle, locked < 0 ? Func::GetIconRichText(Data()->midTxt) : say("Shop/opensIn", Func::dateFormat("h:m", locked)));
  // The base method writes the countdown here too; it is cleared because textMiddle already shows
  // it.
  setText(textCDTime, "");
}

void Exchange_ItemCell1X1::OnClickBuy(int num) {
  constexpr int clickPause = 3;
  if (!Data()) return;
  const ExchangeItemCell& offer = *Data();
  if (offer.type == 1) weakNext("ClickTeHui");
  // Drops quick repeated taps without a message: after a tap counted at second 100, one at 102 is
  // ignored and one at 103 goes on.
  if (Singleton::curServerTime() - currTime < clickPause) return;
  // Where charging is off, a tap on a real-money offer doesn't start the pause, so the next tap
  // gets its answer at once.
  if (offer.fpid.empty() || GameConfig::canCharge()) currTime = Singleton::curServerTime();
  if (!isOnSale(true)) return;
  if (secondsTo(offer.te) > 0) return tip()->ViewSys(say("Shop/notYet"));
  if (offer.soldOut()) return tip()->ViewSys(say("Offer/soldOut"));
  // Adverts start directly, without the choice of a ticket that wide offers give. Other square
  // goods are confirmed one at a time, whatever num says.
  offer.forAd() ? sale().seeAd(false, num) : confirm(bag::offerPrice(offer.GetButtonTxt()), 1, {});
}

}  // namespace shops
