// The mall: one long street of sections, and tabs that jump to each.
#include "engine/scene/loop.h"
#include "features/recharge/selling.h"
#include "features/shops/Port_Exchange.h"
#include "features/shops/mall/cells.h"
#include "services/Singleton.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace shops {
namespace {

// One tab of the mall: wide gifts side by side, or square goods in two rows.
class Exchange_ShopCell : public UIDataController<ExchangeTabs> {
 public:
  Ref<Text> txt_name, txtRefReshTime;
  Ref<Exchange_Cell1X2Base> gift;
  Ref<Exchange_ItemCell1X1> upper, lower;

  void UpdateUI() override {
    using Offers = std::vector<Ref<ExchangeItemCell>>;
    const Offers& offers = Data()->cells;
    const bool wide = Data()->bg == ExchangeTabs::gifts;
    const auto half = offers.begin() + (std::ssize(offers) + 1) / 2;
    setText(txt_name, Data()->name);
    showCopies(gift, wide ? offers : Offers());
    showCopies(upper, wide ? Offers() : Offers(offers.begin(), half));
    showCopies(lower, wide ? Offers() : Offers(half, offers.end()));
    constexpr float gap = 14;
    const float cellWidth = (wide ? gift->object() : upper->object()).box->wish.w;
    object().box->wish.grow = 0;
    object().box->wish.w = float(wide ? std::ssize(offers) : half - offers.begin()) * (cellWidth + gap) + gap;
    UpdataTime();
  }
  // True: its goods are out of date.
  bool UpdataTime() {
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

  void OnBeforeShow() override {
    exchange()->onNewChanged.addOnce(this, &ExchangeV2::UpdataUI);
    UpdataUI();
    api(this, "ShopMall.open", Json::members({}), [this] {
      weakNext("MainShop");
      updateRed("root/shop");
      if (const int tab = as<int>(GetPinelineData().json); tab > 0) after(.1, [this, tab] { LateOpen(tab); });
    });
  }
  void onCreate() override {
    ViewController::onCreate();
    every(1, &ExchangeV2::TimeUpdata, 1, Clock::real);
  }
  void OnClickTableBtn(int index) {
    if (index < 0 || index >= std::ssize(CellObjList)) return;
    const Ref<Scroll> street = section->object().getAbove<Scroll>();
    street->scrollTo(CellObjList[size_t(index)]->object().box->at.x - CellObjList[0]->object().box->at.x);
  }

 private:
  void LateOpen(int tab) { tabCtrl->set(std::min(tab, int(CellObjList.size()) - 1)); }

  void UpdataUI() {
    std::vector<Ref<ExchangeTabs>> tabs;
    std::vector<std::string> names;
    for (const int kind : {ExchangeTabs::gifts, ExchangeTabs::goods, ExchangeTabs::moreGoods})
      for (const Ref<ExchangeTabs>& tab : exchange()->dicExchangeTD)
        if (tab->bg == kind && !tab->cells.empty()) tabs.push_back(tab), names.push_back(tab->name);
    if (names != tabCtrl->names) tabCtrl->setNames(names);
    CellObjList = showCopies(section, tabs);
  }

  void TimeUpdata() {
    constexpr double leastPause = 30;
    if (!object().active()) return;
    bool stale = false;
    for (const Ref<Exchange_ShopCell>& each : CellObjList) stale |= each->UpdataTime();
    if (stale && !tooFast(toApiTime, leastPause)) api(this, "ShopMall.open", Json::members({}), [] {});
  }

  std::vector<Ref<Exchange_ShopCell>> CellObjList;
  double toApiTime = -1e9;
};

}  // namespace

DESCRIBE("zelq.ui.exchange.Exchange_ShopCell", Exchange_ShopCell, void, txt_name, txtRefReshTime, gift, upper, lower);
DESCRIBE("zelq.ui.exchange.ExchangeV2", ExchangeV2, ViewController, tabCtrl, section, terms, OnClickTableBtn);

}  // namespace shops
