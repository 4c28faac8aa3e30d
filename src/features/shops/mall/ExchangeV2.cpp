// The mall: one long row of sections, and tabs that jump to each.
#include "engine/scene/loop.h"
#include "features/recharge/selling.h"
#include "features/shops/Port_Exchange.h"
#include "features/shops/mall/cells.h"
#include "services/Singleton.h"
#include "ui/awards/TipAwardNew.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/badges/RedNodeController.h"
#include "ui/views/EndsWithDay.h"

namespace shops {
namespace {

// Returns whether a tab has only one or two plain offers. The first two such tabs get a section each, but no button.
bool isHalf(const ExchangeTabs& tab) {
  return tab.bg == ExchangeTabs::goods && tab.cells.size() <= 2 &&
         std::ranges::none_of(tab.cells, [](const Ref<ExchangeItemCell>& offer) { return offer->cell == 1; });
}

// The section of one tab: wide gifts side by side, or square goods in two rows.
class Exchange_ShopCell : public UIDataController<ExchangeTabs> {
 public:
  Ref<Text> txt_name, txtRefReshTime;
  Ref<Exchange_Cell1X2Base> gift;
  Ref<Exchange_ItemCell1X1> upper, lower;

  void UpdateUI() override {
    using Offers = std::vector<Ref<ExchangeItemCell>>;
    const Offers& offers = Data()->cells;
    const bool wide = Data()->bg == ExchangeTabs::gifts;
    // Rounds up, so an odd offer goes to the upper row: 5 offers make 3 above and 2 below. The
    // width below relies on the upper row being the longer one.
    const auto half = offers.begin() + (std::ssize(offers) + 1) / 2;
    setText(txt_name, Data()->name);
    // The kind that doesn't fit this tab gets an empty list, so no copies from earlier data remain
    // when the section is filled again.
    showCopies(gift, wide ? offers : Offers());
    showCopies(upper, wide ? Offers() : Offers(offers.begin(), half));
    showCopies(lower, wide ? Offers() : Offers(half, offers.end()));
    constexpr float gap = 14;
    const float cellWidth = (wide ? gift->object() : upper->object()).box->wish.w;
    object().box->wish.grow = 0;
    // One gap follows each cell and one more stands in front. For 5 goods with cells 200 wide,
    // that is 3 * 214 + 14 = 656.
    object().box->wish.w = float(wide ? std::ssize(offers) : half - offers.begin()) * (cellWidth + gap) + gap;
    UpdataTime();
  }
  // Returns whether new goods are due.
  bool UpdataTime() {
    // A te of 0 means that the tab doesn't end. At 0 seconds left the clock shows zero, and one
    // second later the tab counts as due.
    const int left = Data()->te - Singleton::curServerTime();
    setText(txtRefReshTime, Data()->te > 0 ? Func::dateFormat("h:m:s", std::max(left, 0)) : "");
    return Data()->te > 0 && left < 0;
  }
};

class ExchangeV2 : public ViewController {
 public:
  Ref<Tabs> tabCtrl;
  Ref<Exchange_ShopCell> section;
  Ref<recharge::PurchaseTerms> terms;

  void onCreate() override {
    ViewController::onCreate();
    every(1, &ExchangeV2::TimeUpdata, 1, Clock::real);
    // When an award popup has gone, the tabs are asked for again without the pause that limits the
    // clock's requests.
    TipAwardNew::onGone.add(this, [this] { ToApiRefResh(false); });
  }
  void OnBeforeShow() override {
    exchange()->onNewChanged.addOnce(this, &ExchangeV2::UpdataUI);
    UpdataUI();
    api(this, "ShopMall.open", Json::members({}), [this] {
      weakNext("MainShop");
      updateRed("root/shop");
      // The wanted tab is opened a little after the reply, and LateOpen limits it to the last
      // button.
      if (const int tab = as<int>(GetPinelineData().json); tab > 0) after(.1, [this, tab] { LateOpen(tab); });
    });
  }
  void renew() override { ToApiRefResh(false); }
  void OnClickTableBtn(int index) {
    if (index < 0 || index >= std::ssize(CellObjList)) return;
    const Ref<Scroll> street = section->object().getAbove<Scroll>();
    // Positions are measured from the first section, so that one scrolls to 0. CellObjList is a
    // part of sections, so sections[0] exists once the index has passed the test.
    street->scrollTo(CellObjList[size_t(index)]->object().box->at.x - sections[0]->object().box->at.x);
  }
  void OnClickGoldPointing() { OpenUI("GoldPointing"); }

 private:
  using TabList = std::vector<Ref<ExchangeTabs>>;

  void LateOpen(int tab) { tabCtrl->set(std::min(tab, int(CellObjList.size()) - 1)); }

  static TabList tabsOf(int kind) {
    // This is a copy: erasing tabs here leaves the port's list whole, though the tabs themselves
    // are shared.
    TabList tabs = exchange()->dicExchangeTD;
    std::erase_if(tabs, [kind](const Ref<ExchangeTabs>& tab) { return tab->bg != kind || tab->cells.empty(); });
    return tabs;
  }

  // The order is: gifts, goods, the two small tabs without buttons, and the second kind of goods.
  void UpdataUI() {
    TabList tabs = tabsOf(ExchangeTabs::gifts), pair;
    // Of three half tabs in a row, the first two go to pair and the third is treated as a normal
    // tab with a button.
    for (const Ref<ExchangeTabs>& tab : tabsOf(ExchangeTabs::goods)) (isHalf(*tab) && pair.size() < 2 ? pair : tabs).push_back(tab);
    for (const TabList& more : {pair, tabsOf(ExchangeTabs::moreGoods)}) tabs.insert(tabs.end(), more.begin(), more.end());
    sections = showCopies(section, tabs);
    CellObjList = sections;
    // Button indexes refer to CellObjList, not to sections, which also has the pair. Names, red
    // dots and OnClickTableBtn all count this way.
    std::erase_if(CellObjList, [&](const Ref<Exchange_ShopCell>& each) { return std::ranges::count(pair, each->Data()) > 0; });
    std::vector<std::string> names;
    for (const Ref<Exchange_ShopCell>& each : CellObjList) names.push_back(each->Data()->name);
    if (names != tabCtrl->names) tabCtrl->setNames(names);
    for (size_t i = 0; i < CellObjList.size(); ++i) redDot(tabCtrl->tab(int(i)), "root/mall/tab_" + text(CellObjList[i]->Data()->type));
  }

  void TimeUpdata() {
    bool stale = false;
    // Uses |= so that UpdataTime runs for every section. With a short-circuiting || the clocks
    // after the first stale section would stop.
    for (const Ref<Exchange_ShopCell>& each : sections) stale |= each->UpdataTime();
    if (stale) ToApiRefResh(true);
  }

  void ToApiRefResh(bool isTime) {
    constexpr double leastPause = 30;
    // A tab stays due until new data arrives, and the clock ticks each second, so timed requests
    // keep a pause of 30 seconds. Requests with isTime false skip it.
    if (!object().active() || (isTime && tooFast(toApiTime, leastPause))) return;
    if (isTime && closePriceQuestions()) tip()->ViewSys(say("Shop/newGoods"));
    // The reply needs no handling here: new tabs reach the screen through LoadBaseTD and
    // onNewChanged.
    api(this, "ShopMall.open", Json::members({}), [] {});
  }

  std::vector<Ref<Exchange_ShopCell>> sections, CellObjList;  // all; those with a button
  // Far enough in the past that the first timed request isn't held back.
  double toApiTime = -1e9;
};

}  // namespace

DESCRIBE("zelq.ui.exchange.Exchange_ShopCell", Exchange_ShopCell, void, txt_name, txtRefReshTime, gift, upper, lower);
DESCRIBE("zelq.ui.exchange.ExchangeV2", ExchangeV2, ViewController, tabCtrl, section, terms, OnClickTableBtn, OnClickGoldPointing);

}  // namespace shops
