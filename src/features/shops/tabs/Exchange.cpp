/*
 * Runs the page that shows one shelf at a time, chosen by curPaging. SetPaging clears the old
 * choice, adapts the layout and then takes goods from the tables or asks the port for them;
 * askForGoods delivers them to showGoods, which hands them to the table view. needGetNew is true
 * from the moment goods are wanted until they arrive, and RefreshHander, which runs every second,
 * does nothing meanwhile. When a shelf's time is up, RefreshHander asks again by itself; Refresh
 * does so for rubies. The choice in currBuyCell must be cleared or checked before dataList is
 * replaced.
 */
#include "features/shops/tabs/Exchange.h"

#include "data/guild/User_guild.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "engine/core/answer.h"
#include "engine/scene/loop.h"
#include "features/ads/Port_AD.h"
#include "features/shops/tabs/PointShopController.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/badges/RedNodeController.h"
#include "ui/blocks/needs.h"
#include "ui/lock/OpenFuncBtn.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/top/CurrencyPill.h"
#include "ui/top/MainTop.h"
#include "ui/views/EndsWithDay.h"
#include "ui/views/asking.h"
#include "ui/views/templates.h"

namespace shops {

DESCRIBE("zelq.ui.exchange.Exchange", Exchange, ViewController, tabCont, pages, refreshCont, RefreshTime, RefreshMoney, RefreshNumTxt,
         btn_refresh, adShopController, commonShop, pointShopContainer, txtAsk, txtMoney, btnSeveral, btnBuy, OnClickTab, OnClickPlace,
         IsChoose, SetCommonPaging, Refresh, OnClickBack, OnBack, onClickBuy, OnClickSeveral);

using enum ExchangeCellType;

static const Base_shop_tab& tabOf(ExchangeCellType type) { return Base_shop_tab::of(type); }
// Tabs are placed in table order, which need not follow the ids, so the position is found by
// counting. A type without a row gives 0, the first tab.
static int placeOf(ExchangeCellType type) {
  int place = 0;
  for (const Ref<Base_shop_tab> tab : Base_shop_tab::table.all())
    if (tab->id == int(type)) return place;
    else ++place;
  return 0;
}
static int refreshLimit(ExchangeCellType type) {
  return Base_vip::ofPlayer() && !tabOf(type).refreshes.empty() ? Base_vip::ofPlayer()->privilege(tabOf(type).refreshes) : 0;
}

static const Answer answersBar{shopOpen, [] { return bool(Exchange::instance); }};

// --- opening and closing

void Exchange::OnBeforeShow() {
  instance = this;
  needs(btnBuy, this, &Exchange::ready);
  needs(btn_refresh, this, [this](bool tell) {
    const Shelf& shop = exchange()->shelf(curPaging);
    // Until goods have arrived, the count of refreshes is unknown. The button stays usable, and
    // Refresh() then asks for the goods instead of selling a refill.
    if (!shop.receivedAt) return true;
    if (shop.refreshNum >= refreshLimit(curPaging)) return unmet(tell, "Shop/noRefreshes");
    return shop.untilNew() > Func::worthwhile || unmet(tell, "Shop/newSoon");
  });
  port<UserPort>()->onValueChanged.addOnce(this, &Exchange::showRefreshes);
  teachNext("OpenExchange");
  weakNext("MainShop");
  beforeObj = GetPinelineData().as<ExchangeOpenVO>();
  // Later code reads beforeObj without a check, so an opening without data gets one for the silver
  // tab.
  if (!beforeObj) beforeObj = make<ExchangeOpenVO>("silver", false);
  // A tab with a jump is found by that alone; its word counts only if jump is empty.
  const Ref<Base_shop_tab> wanted =
      Base_shop_tab::table.first([&](const Base_shop_tab& tab) { return beforeObj->typeOpen == (tab.jump.empty() ? tab.word : tab.jump); });
  const ExchangeCellType first = wanted ? ExchangeCellType(wanted->id) : Silver;
  // Skipped when the page is reopened with its tabs in place, so that each gets its red dot and
  // lock once.
  if (tabCont->btnNum() < std::ssize(Base_shop_tab::table.all().all)) makeTabs();
  noteStanding();
  tabCont->OnSwitchTab(placeOf(first));
  const Ref<Base_shop> sought = first == Common ? exchange()->GetBuyAwardID(beforeObj->ware) : nullptr;
  // Has to be set before SetPaging, which opens the general shop at pages->chosen.
  if (sought) pages->chosen = sought->type;
  SetPaging(first);
  cancel(&Exchange::RefreshHander);
  every(1, &Exchange::RefreshHander, 1, Clock::real);
}

void Exchange::noteStanding() {
  exchange()->shelf(Ladder).asked = false;  // the player's rank may have changed
  tabCont->SetShowHide(placeOf(AD), port<ads::Port_AD>()->IsOpen(ads::ModelADType::SHOP));
}

// Keeps the chosen goods, as the player may have left to get rubies for them. New goods come on their own schedule.
void Exchange::renew() {
  noteStanding();
  if (curPaging == Ladder) return askForGoods(Port_Exchange::show);
  if (curPaging == Point) return pointShopContainer->getBelow<PointShopController>()->renew();
  commonShop->reload();
  showRefreshes();
}

void Exchange::OnAfterShow() {
  updateRed("root/shop");
  showSought();
}

void Exchange::OnAfterHide() {
  cancel(&Exchange::RefreshHander);
  select(nullptr);
  // EBuyCell can outlive the page, and reads this to know whether there is a shelf to redraw.
  instance = nullptr;
}

void Exchange::ShopBack() { CloseUI("ExchangeTab", !beforeObj->typeCloseToMain); }

// --- tabs

void Exchange::makeTabs() {
  std::vector<std::string> names;
  Base_shop_tab::table.each([&](const Base_shop_tab& tab) { names.push_back(tab.name); });
  tabCont->setNames(names);
  int place = 0;
  Base_shop_tab::table.each([&](const Base_shop_tab& tab) {
    const Ref<Button> button = tabCont->object().get<Tabs>()->tab(place++);
    if (!tab.dot.empty()) redDot(button, tab.dot);
    if (tab.lock) button->object().add<OpenFuncBtn>()->btnFuncType = tab.lock;
  });
}

void Exchange::OnClickPlace(int place) { IsChoose(Base_shop_tab::table.all()[size_t(place)]->id); }

void Exchange::OnClickTab(int number) {
  // These numbers are neither positions nor ids: 4 is Hunt. 0, negative numbers and those from 9
  // on lead to Silver; Common and Point can't be reached this way.
  constexpr ExchangeCellType numbered[] = {Silver, Ladder, Guild, Ranking, Hunt, Team, Equip_tower, Fs, AD};
  const ExchangeCellType tab = number > 0 && number < std::ssize(numbered) ? numbered[number] : Silver;
  tabCont->OnSwitchTab(placeOf(tab));
  IsChoose(int(tab));
}

void Exchange::IsChoose(int paging) {
  if (ExchangeCellType(paging) != curPaging) SetPaging(ExchangeCellType(paging));
}

void Exchange::SetPaging(ExchangeCellType tab) {
  // Must come before dataList is replaced: it removes the mark from the old goods, which could
  // otherwise show as chosen when the tab is opened again.
  select(nullptr);
  curPaging = tab;
  // Holds back the timer. Common, Ranking and Point don't call askForGoods below, so it stays true
  // for them.
  needGetNew = true;
  show(pages, tab == Common);
  show(adShopController, tab == AD);
  show(commonShop, tab != Point);
  show(btnBuy, tab != Point);
  show(pointShopContainer, tab == Point);
  showCurrency(tabOf(tab).currency);
  showGoods(tab == Ranking ? exchange()->GetPagingRankingItems() : Goods(), true);
  showRefreshes();
  RedOnClickFunc(tabOf(tab).badge);

  if (tab == Common) SetCommonPaging(pages->chosen);
  else if (tab == Point) showPointShop();
  else if (tab == Guild && loadedPlayer()->gid > 0 && !ownGuild())
    api(this, "Guild.init", Json::members({}), [this] { curPaging == Guild ? askForGoods(Port_Exchange::show) : void(); });
  else if (tab != Ranking) askForGoods(Port_Exchange::show);
}

void Exchange::SetCommonPaging(int page) {
  select(nullptr);
  showGoods(exchange()->GetPagingCommonItems(page), true);
}

void Exchange::showPointShop() {
  Ref<PointShopController> panel = pointShopContainer->getBelow<PointShopController>();
  if (!panel) panel = putPart<PointShopController>(pointShopContainer);
  panel->newOnBeforeShow();
}

void Exchange::showCurrency(const std::string& code) {
  const Ref<CurrencyPill> pill = object().allBelow<CurrencyPill>(true).front();
  if (!code.empty()) {
    pill->code = code;
    pill->redraw();
  }
  pill->object().setActive(!code.empty());
}

void Exchange::RedOnClickFunc(int badge) {
  if (!badge) return;
  if (redV2()) redV2()->SetShopRefreshData(TypeShopRefresh(badge), 0);
  updateRed("root/shop");
}

// --- goods

void Exchange::askForGoods(Port_Exchange::Refresh how) {
  const auto arrived = [this, how, tab = curPaging](const Goods& goods) {
    // An answer for a tab that the player has left is dropped; it would put, say, Guild goods
    // under Hunt.
    if (tab != curPaging) return;
    if (how == Port_Exchange::paid) tip()->ViewSys(say("Shop/filledAnew"));
    needGetNew = false;
    // Runs before showGoods, while dataList still holds the goods whose marks select() updates.
    // Goods that changed or were bought lose the choice, so the player can't pay a price that
    // wasn't shown.
    select(Asking::isUnseen() && isStillSold() ? currBuyCell : nullptr);
    showGoods(goods, true);
    showSought();
    showRefreshes();
    if (tab == AD) adShopController->SetContent();
  };
  exchange()->GetPagingItems(curPaging, {this, arrived}, how);
}

void Exchange::showGoods(Goods goods, bool toTop) {
  dataList = std::move(goods);
  const auto draw = [this](EItemCell& cell, const Ref<ExchangeItemData>& item, int index) {
    cell.Eparent = {this, &Exchange::clickCellBack};
    cell.Show(item, index);
  };
  showList<EItemCell>(commonShop, dataList, draw, toTop);
}

void Exchange::showSought() {
  const auto isSought = [this](const Ref<ExchangeItemData>& item) {
    // The amount is cut off: "x:5" matches the ware "x".
    return item->award.substr(0, item->award.find(':')) == beforeObj->ware;
  };
  const auto sought = std::ranges::find_if(dataList, isSought);
  if (sought != dataList.end()) commonShop->showItem(int(sought - dataList.begin()));
}

void Exchange::showRefreshes() {
  show(refreshCont, !tabOf(curPaging).refreshes.empty());
  if (tabOf(curPaging).refreshes.empty()) return;
  const Shelf& shop = exchange()->shelf(curPaging);
  const int limit = refreshLimit(curPaging);
  showRenewal();
  showPrice(RefreshMoney, "spar", shop.refreshMoney);
  // With a limit of 5 and 2 refreshes used, this shows 3/5.
  setText(RefreshNumTxt, say("Shop/refreshesLeft", format("{0}/{1}", limit - shop.refreshNum, limit)));
  for (const Ref<Text>& told : {RefreshTime, RefreshMoney, RefreshNumTxt}) show(told, shop.receivedAt > 0);  // sent with the goods
}

// The champions' shop counts down to new goods. The others show the time of day at which they come.
void Exchange::showRenewal() {
  const Shelf& shop = exchange()->shelf(curPaging);
  setText(RefreshTime,
          curPaging == Fs ? say("Shop/goodsIn", Func::dateFormat("xx:xx:xx", shop.untilNew())) : say("Shop/newGoodsAt", shop.timeString));
}

void Exchange::Refresh() {
  if (tabOf(curPaging).refreshes.empty()) return;
  const Shelf& shop = exchange()->shelf(curPaging);
  if (!shop.receivedAt) return askForGoods(Port_Exchange::show);  // the price isn't known yet
  if (!hasRubies(shop.refreshMoney)) return;
  const std::string price = "spar:" + text(shop.refreshMoney);
  // Stops the timer from asking for the same goods while the paid request runs.
  const auto refill = [this] { needGetNew = true, askForGoods(Port_Exchange::paid); };
  askIfDear(say("Shop/askRefill", Func::MoneyItemToIcon(price, 35)), price, {this, refill});
}

void Exchange::RefreshHander() {
  if (!object().active() || needGetNew) return;
  if (isRed(tabOf(curPaging).dot)) RedOnClickFunc(tabOf(curPaging).badge);  // new goods came while this tab was open
  if (curPaging == Fs) showRenewal();
  if (!exchange()->isTimeToRefresh(curPaging)) return;
  // Set before asking, as the timer would otherwise send another request each second until the
  // answer.
  needGetNew = true;
  const Asking own{.page = pageOf(*this)};
  askForGoods(Port_Exchange::due);
  closePriceQuestions();
  tip()->ViewSys(say("Shop/newGoods"));
}

}  // namespace shops
