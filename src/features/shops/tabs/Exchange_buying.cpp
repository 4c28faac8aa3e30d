/*
 * Sells the goods chosen in the tabbed shop. A click on a cell or on the buy button sets off the
 * same path: ask if needed, then ConfirmPurchase, which checks the money, sends the request and
 * has bought() redraw the shelf. Ranking goods branch off to buyRanking with the count from
 * _Number, and clothes that the tailor offers go to his window instead. EBuyCell is a separate
 * window for several of one item; it sends its own request and reaches the page only through
 * Exchange::instance.
 */
#include "features/shops/tabs/Exchange.h"
#include "net/api.h"
#include "net/ports.h"
#include "services/Singleton.h"
#include "ui/blocks.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/views/EndsWithDay.h"

namespace shops {

int Exchange::GetExchangeBuyType(ExchangeCellType shopType) { return Base_shop_tab::of(shopType).buy; }

// --- choosing

void Exchange::select(const Ref<EItemCellData>& chosen) {
  currBuyCell = chosen;
  // Marks by identity: the goods in the list and in the choice are the same objects. A null choice
  // clears all marks.
  for (const Ref<ExchangeItemData>& item : dataList) item->isSelect = chosen && item == chosen->data;
  commonShop->reload();
  setDownBar();
}

bool Exchange::isStillSold() const {
  if (!currBuyCell || currBuyCell->data->isBuy == 1) return false;
  // Reads the live goods again and compares them with the copy made for the cell. If 5 pieces at
  // 20 were shown, money is 100; at a new price of 30 it is 150, and the choice no longer holds.
  const EItemCellData now(currBuyCell->data, currBuyCell->index);
  return now.name == currBuyCell->name && now.num == currBuyCell->num && now.money == currBuyCell->money;
}

void Exchange::setDownBar() {
  const Ref<EItemCellData> chosen = currBuyCell;
  const std::string named = !chosen ? "" : chosen->quality ? Func::ColorQuality(chosen->name, chosen->quality) : chosen->name;
  setText(txtAsk, chosen ? say("Shop/chosen", format("{0} ×{1}", named, chosen->num)) : "");
  show(txtMoney, bool(chosen));
  if (chosen) showPrice(txtMoney, chosen->data->priceType, chosen->money);
  show(btnSeveral, chosen && curPaging == ExchangeCellType::Common && chosen->data->type == int(ExchangeCommonCellType::Item));
}

// Expensive goods always need a confirmation, so their question has no "don't ask again".
static bool isDear(const EItemCellData& chosen) { return ::isDear(chosen.data->priceType + ":" + text(chosen.money)); }

void Exchange::clickCellBack(const Ref<EItemCellData>& chosen, bool isTip) {
  select(chosen);
  if (isTip) return;
  if (isTailors()) return visitTailor();
  _Number = 1;
  exchange()->hasBought = false;
  if (exchange()->IsTipBuy_Login && !isDear(*chosen)) return ConfirmPurchase();
  const auto offer = make<TipBuyExchangeVo>();
  offer->baseId = chosen->data->id;
  offer->moneyType = chosen->data->priceType;
  offer->price = float(chosen->data->price);
  offer->name = chosen->name;
  offer->originData = make<CommonCellData>(Any(chosen->data->award));
  offer->onBuy = {this, &Exchange::buyFromTip};
  offer->isShowToggle = !isDear(*chosen);
  offer->toggleStr = say("Popups/dontAskUntilLogin");
  // The tick counts only if a purchase has succeeded since the click on the cell; without one,
  // IsTipBuy_Login becomes false.
  offer->toggleChange = {exchange().get(), [](bool on) { exchange()->IsTipBuy_Login = std::exchange(exchange()->hasBought, false) && on; }};
  OpenUI("TipBuyExchange", {.parent = container(Layer::Top), .data = offer, .isAdd = true});
}

void Exchange::buyFromTip(const Ref<SceneObject>& popup) {
  // Kept for bought(), which closes the popup once the server has answered that the goods are
  // bought.
  _Tipbuy = popup;
  ConfirmPurchase();
}

// --- the buy button

bool Exchange::isTailors() const { return currBuyCell && tailorOffers(currBuyCell->data->award); }

// Opens the tailor's window. Clothes that were bought there are then shown as owned here, too.
void Exchange::visitTailor() {
  goToTailor({this, [this] {
                // Goods still offered by the tailor weren't bought there, so the choice stays.
                if (!currBuyCell || isTailors()) return;
                select(nullptr);
                showGoods(exchange()->GetPagingCommonItems(pages->chosen), false);
              }});
}

bool Exchange::ready(bool tell) const {
  // The tailor has his own price, so this shop's price isn't checked.
  if (isTailors()) return true;
  return currBuyCell ? exchange()->CheckMoney(*currBuyCell->data, currBuyCell->num, tell) : unmet(tell, "Shop/chooseFirst");
}

void Exchange::onClickBuy() {
  // Swallows double clicks. After a click at 100, the next one counts from 101, or from 102 while
  // teaching.
  if (Singleton::curServerTime() - btime < (isTeach() ? 2 : 1)) return;
  btime = Singleton::curServerTime();
  if (isTailors()) return visitTailor();
  curPaging == ExchangeCellType::Ranking ? askHowMany() : askToConfirm();
  teachNext("ShopBuyBtn");
}

// Keeps the stepper's range valid: room for 0 gives 1, room for 250 gives 99.
static int mostOf(const ExchangeItemData& item) { return std::clamp(Port_Exchange::room(item.award), 1, 99); }

void Exchange::askHowMany() {
  const auto offer = make<TipBuyVO>();
  offer->name = currBuyCell->name;
  offer->item = currBuyCell->data->award;
  offer->numMax = mostOf(*currBuyCell->data);
  offer->price = format("{0}:{1}", currBuyCell->data->priceType, currBuyCell->data->price);
  // buyRanking reads _Number, so it has to be set first.
  offer->CB_Buy = {this, [this](int count) { _Number = count, ConfirmPurchase(); }};
  tip()->ViewBuy(offer);
}

void Exchange::askToConfirm() {
  if (exchange()->IsBuyTip || isDear(*currBuyCell)) {
    const auto question = make<TipDialogVo>();
    question->title = say("Popups/notice");
    question->content = say("Shop/askBuy", currBuyCell->name);
    question->isAnswer = true;
    question->isShowToggle = !isDear(*currBuyCell);
    question->enterBtnName = say("Popups/confirm");
    question->cancelBtnName = say("Popups/cancel");
    question->toggleStr = say("Shop/dontAskAgain");
    question->onEnter = {this, &Exchange::ConfirmPurchase};
    // The two settings are opposites: IsBuyTip true means ask, IsTipBuy_Login true means don't.
    question->toggleChange = {exchange().get(), [](bool on) { exchange()->IsBuyTip = !on; }};
    tip()->ViewDialog(question);
  } else ConfirmPurchase();
  weakNext("ShopBuyAnswer");
}

void Exchange::OnClickSeveral() {
  if (currBuyCell) OpenUI("EBuyCell", {.parent = container(Layer::Top), .data = currBuyCell->data, .isAdd = true});
}

// --- the purchase

static void closeTip(const Ref<SceneObject>& popup) {
  if (const Ref<UIView> view = popup ? popup->get<UIView>() : nullptr; view && popup->active()) view->Close();
}

void Exchange::ConfirmPurchase() {
  // Checked here because a click on a cell doesn't pass through ready(), and the money or the
  // choice may have changed while a question was open.
  if (!currBuyCell || !exchange()->CheckMoney(*currBuyCell->data, currBuyCell->num)) return;
  // The reply may come after another choice, so it works on this item and not on currBuyCell.
  const Ref<ExchangeItemData> item = currBuyCell->data;
  if (item->shopType == ExchangeCellType::Ranking) return buyRanking();
  const int num = item->shopType == ExchangeCellType::AD ? 1 : currBuyCell->num;
  const Json parameters{{"type", GetExchangeBuyType(item->shopType)}, {"index", item->index}, {"id", item->id}, {"num", num}};
  const Callback<Ref<ExchangeItemData>> redraw{this, &Exchange::bought};
  api(exchange().get(), "Exchange.buy", parameters, [item, redraw](const Json& reply) {
    const bool refused = tellRefusal(reply);
    // A refusal with "bought" means that the goods were already bought: they are marked as such,
    // but no success is told.
    if (refused && !reply.has("bought")) return;
    // At 2 of 5 a purchase gives 3; a refusal with "bought" gives 5, so no more are offered.
    if (item->shopType == ExchangeCellType::AD) item->curNum = refused ? item->maxNum : item->curNum + 1;
    else item->AfterBuy();
    redraw(item);
    if (refused) return;
    exchange()->hasBought = true;
    weakNext("BuyItem");
    tellBought(item->award);
    teachNext("ShopBuyOver");
  });
}

// Redraws the shelf. Goods stay chosen if the player can buy and use more of them.
void Exchange::bought(const Ref<ExchangeItemData>& item) {
  closeTip(std::exchange(_Tipbuy, nullptr));
  const bool more = item->shopType == ExchangeCellType::AD ? item->curNum < item->maxNum : item->type == int(ExchangeCommonCellType::Item);
  select(more && Port_Exchange::hasUse(item->award, false) ? currBuyCell : nullptr);
  tellPort("Port_Ladder.UpdateBaseInfo");
}

void Exchange::buyRanking() {
  const Ref<ExchangeItemData> item = currBuyCell->data;
  api(this, "Matching.BuyFromShop", {{"Mtype", item->priceType}, {"id", item->id}, {"num", _Number}}, [this, item](const Json& reply) {
    if (reply.has("noMoney")) tip()->ViewSys(say("Shop/cannotAfford"));
    if (!reply.has("addWards")) return;
    exchange()->hasBought = true;
    bought(item);
    tellBought();  // no "into your bag": chests open when the list of gains closes
    showGained(reply);
  });
}

// --- buying several

namespace {

class EBuyCell : public UIViewController<ExchangeItemData> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> itemName, info, group;
  Ref<Stepper> num;
  Ref<CostLine> price;
  Ref<Button> btn_buy;

  void UpdateUI() override {
    endsWithDay(*this);
    const ExchangeItemData& item = *Data();
    // True for Hot and Item, the pages before Clothes. Other goods are sold as one bundle: the
    // stepper is hidden and curNum starts at units().
    const bool byCount = item.shopType == ExchangeCellType::Common && item.type < int(ExchangeCommonCellType::Clothes);
    const Ref<CommonCellData> shown = showSubject(cell, item.award);
    showName(itemName, EItemCellData(Data(), item.index).name, shown->quality);
    setText(info, shown->info);
    setText(group, item.shopType == ExchangeCellType::Ladder ? say("Shop/topOnly", item.needGroup) : "");
    show(num, byCount);
    num->setRange(1, byCount ? mostOf(item) : item.units());
    num->set(item.units());
    // Called directly, so curNum and the price are right whether or not set() reports a change.
    OnCount(item.units());
    setInteractable(btn_buy, byCount || item.isBuy != 1);
    needs(btn_buy, this, [this](bool tell) { return exchange()->CheckMoney(*Data(), curNum, tell); });
  }
  void OnCount(int count) {
    curNum = count;
    // Widened before multiplying: 30,000,000 × 99 is 2,970,000,000, more than a 32-bit int holds.
    price->set(format("{0}:{1}", Data()->priceType, int64_t(Data()->price) * count));
  }
  void OnBuy() {
    const Json parameters{{"type", int(Data()->shopType)}, {"index", Data()->index}, {"id", Data()->id}, {"num", curNum}};
    api(this, "Exchange.buy", parameters, [this](const Json& reply) {
      const bool refused = tellRefusal(reply);
      if (!refused) tellBought(Data()->award);
      if (!refused || reply.has("bought")) {
        Data()->AfterBuy();
        if (Exchange::instance) Exchange::instance->bought(Data());
      }
      // Other refusals leave the window open, so that the player can change the count and try
      // again.
      if (!refused || reply.has("bought") || reply.has("noLadder")) OnClickClose();
    });
  }
  void OnClickClose() { view->Close(); }

 private:
  int curNum = 1;
};

}  // namespace

DESCRIBE("zelq.ui.exchange.EBuyCell", EBuyCell, ViewController, cell, itemName, info, group, num, price, btn_buy, OnCount, OnBuy,
         OnClickClose);

}  // namespace shops
