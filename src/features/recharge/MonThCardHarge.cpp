// The month card and the extreme card: bought once, collected each day.
#include "features/recharge/ChargeCardPort.h"
#include "features/recharge/selling.h"
#include "services/Language.h"
#include "services/readingTime.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace recharge {
namespace {

// Shows lines of news one after the other.
class MonThRunUpTxt : public Component {
 public:
  Ref<Text> txtLine;
  float timeStop = 3;
  void SetData(const std::string& lines) {
    dataList = split(lines);
    index = 0;
    // Drops the call that is still waiting from earlier news. Without this, two chains of calls
    // would run and the lines would change too early.
    cancel(&MonThRunUpTxt::next);
    next();
  }

 private:
  void next() {
    // The index only counts up and the remainder wraps it: with three lines, index 3 shows the
    // first one again. An empty list never reaches the division; it clears the text and sets no
    // timer.
    setName(txtLine, dataList.empty() ? "" : dataList[index++ % dataList.size()]);
    if (dataList.empty()) return;
    popIn(txtLine);
    // A long line stays for its reading time: with timeStop at 3, a line that needs 5 stays for 5,
    // and a shorter one for 3.
    after(std::max(timeStop, readingTime(txtLine->text)), &MonThRunUpTxt::next, Clock::real);
  }
  std::vector<std::string> dataList;
  size_t index = 0;
};

class MonthCard : public UIDataController<Base_charge> {
 public:
  Ref<Text> txtName, txtAll, txtState, txtMoney;
  Ref<CellItemList> firstAwards, dailyAwards;
  Ref<Figure> patron;
  Ref<Button> btnBuy, btnGet;

  void SetStatus(const Json& first, const Json& daily, const Json& total) {
    firstAwards->setData(first.text());
    dailyAwards->setData(daily.text());
    setText(txtAll, total.text());
  }
  void UpdateUI() override {
    constexpr int monthPatron = 1002, extremePatron = 1007;
    // The extreme card counts as held by its flag, the month card by its remaining days.
    const bool held = isExtreme() ? card().isBuyExtreme : days() > 0;
    showPortrait(patron, isExtreme() ? extremePatron : monthPatron);
    setText(txtName, Data()->name);
    setText(txtMoney, ownPriceText(*Data()));
    setText(txtState, held ? say("Card/daysLeft", days()) : "");
    show(btnBuy, !held);
    show(btnGet, held);
    Func::SetGrey(btnGet, collected());
    needs(btnBuy, this, &mayCharge);
  }
  void OnClickBuy() {
    // The row and the thanks are taken now, because the payment ends later and the answer must
    // speak of the card that was bought.
    const auto paid = [row = Data(), thanks = isExtreme() ? say("Card/extremeBought") : say("Card/monthBought"),
                       drawn = Callback<>{this, &MonthCard::drawBought}](bool success) {
      // Redraws after a failed payment too; the report and the thanks need a success.
      drawn();
      if (!success) return;
      reportPurchase(text(row->price));
      tip()->ViewSys(thanks);
    };
    KestruneSDK::Instance()->pay(productOf(*Data()), {tip().get(), paid});
  }
  void OnClickGet() {
    if (days() < 1) return tip()->ViewSys(say("Card/notHeld"));
    if (collected()) return tip()->ViewSys(say("Card/collected"));
    // The type sent is 0 for the month card and 1 for the extreme card.
    api(this, "Recharge.GetCardAwards", {{"type", int(isExtreme())}}, [this](const Json& reply) { showGained(reply), UpdateUI(); });
  }

 private:
  // Returns a copy, or a default record while the server has sent none, so the methods below need
  // no check for null.
  static User_charge_card card() {
    const Ref<User_charge_card> record = port<ChargeCardPort>()->userChargeCard;
    return record ? *record : User_charge_card();
  }
  bool isExtreme() const { return Data()->type == ProductType::extremeCard; }
  int days() const { return isExtreme() ? card().extreme_days : card().daysNum; }
  bool collected() const { return isExtreme() ? card().isGetExtreme : card().isGet; }
  // Titles are held back before the redraw, so that a new one doesn't cover the screen.
  void drawBought() {
    holdTitles(*this);
    UpdateUI();
  }
};

class MonThCardHarge : public ViewController {
 public:
  Ref<MonthCard> cardMonth, cardExtreme;
  Ref<MonThRunUpTxt> runText;

  void renew() override {
    port<ChargeCardPort>()->onValueChange.addOnce(this, &MonThCardHarge::setOtherCard);  // also when the day changes
    // Draws the cards at once from what is known; the reply below adds the awards, the totals and
    // the news.
    setOtherCard();
    api(this, "Recharge.showMCardAward", Json::members({}), [this](const Json& reply) {
      cardMonth->SetStatus(reply["firstaward"], reply["dailyaward"], reply["mcardTotalSpar"]);
      cardExtreme->SetStatus(reply["firstExtremAward"], reply["dailyExtremAward"], reply["ecardTotalSpar"]);
      runText->SetData(reply["logs"].text());
      setOtherCard();
      // The offer counts as seen only once the reply has filled the screen, so a failed request
      // leaves the red dot on.
      lookAtMonthCard();
    });
  }
  void OnBeforeHide() override { settleOrders(); }
  void OnClickVIP() { OpenUI("VIP"); }

 private:
  void setOtherCard() {
    showData(cardMonth, productOnSale(ProductType::monthCard));
    showData(cardExtreme, productOnSale(ProductType::extremeCard));
  }
};

}  // namespace

DESCRIBE("zelq.ui.monthcard.MonThRunUpTxt", MonThRunUpTxt, void, txtLine, timeStop);
DESCRIBE("zelq.ui.monthcard.MonthCard", MonthCard, void, patron, txtName, txtAll, txtState, txtMoney, firstAwards, dailyAwards, btnBuy,
         btnGet, OnClickBuy, OnClickGet);
DESCRIBE("zelq.ui.monthcard.MonThCardHarge", MonThCardHarge, ViewController, cardMonth, cardExtreme, runText, OnClickVIP);

}  // namespace recharge
