/*
 * Runs the clock of a discount shop and builds the wares that it sells. begin stores the times,
 * starts a tick each second and asks for the goods; tick then shows the countdowns, asks again
 * after each restocking and renews the view once when the sale ends. The derived shops supply the
 * requests through ask and sendBuy, and the wording through endLine.
 */
#include "features/events/DiscountShop.h"

#include <cmath>

#include "net/refusal.h"
#include "services/Singleton.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/views/renewal.h"

namespace events {

DESCRIBE("DiscountShop", DiscountShop, void, banner, txt_refreshTime, view);

std::string discountText(int price, int originalPrice) {
  // 75 instead of 100 gives 7.5 and the text "7.5"; 80 gives "8" without a decimal. originalPrice
  // must be above 0, which discountLabel checks first.
  const float tenths = float(price) * 10 / float(originalPrice);
  const int rounded = toInt(std::round(tenths * 10));
  return tenths == std::floor(tenths) ? text(toInt(tenths)) : format("{0}.{1}", rounded / 10, rounded % 10);
}

std::string discountLabel(int price, int originalPrice) {
  if (originalPrice < 1) return "";
  return say("Events/discount", discountText(price, originalPrice), 100 - toInt(std::round(100 * float(price) / float(originalPrice))));
}

void DiscountShop::begin(int64_t start, int64_t end, int period) {
  timeStart = start;
  timeEnd = end;
  timeRe_last = reTime = period;
  // A shop opened after its end thus starts as over, and the first tick doesn't renew it.
  wasOver = Singleton::curServerTime() >= end;
  tick();
  every(1, &DiscountShop::tick, 1, Clock::real);
  ask(false);
}

void DiscountShop::tick() {
  const int64_t now = Singleton::curServerTime();
  const bool over = now >= timeEnd;
  setText(banner->txtTime, over ? say("Events/ended") : endLine(timeEnd - now));
  if (over && !std::exchange(wasOver, over)) renewSoon(*this);  // shows the next sale
  if (over || reTime < 1) return setText(txt_refreshTime, say("Events/restockedIn", "-"));
  // With a period of 3600 and 4000 seconds since the start, 400 of the present interval have
  // passed and 3200 are left.
  const int64_t left = reTime - (now - timeStart) % reTime;
  setText(txt_refreshTime, say("Events/restockedIn", Func::FormatTimeLeast(left)));
  // The time left normally falls, so a jump from 1 to 3600 means a new interval. The margin of 10
  // seconds ignores small corrections of the clock.
  if (left > std::exchange(timeRe_last, left) + 10) ask(true);  // the countdown has started again: the shop is restocked
}

Ware DiscountShop::wareOf(const Ref<EventGood>& good, int bought, TextId vipWord) {
  return {.title = good->content + (good->vip > 0 ? " (" + say(vipWord) + text(good->vip) + ")" : ""),
          .awards = good->awards,
          .cost = "spar:" + text(good->curPrice),
          .price = Func::MoneyItem2Icon("spar", 30) + text(good->curPrice),
          .was = say("Shop/was") + text(good->originalPrice),
          .discount = discountLabel(good->curPrice, good->originalPrice),
          .limit = say(good->type == 1 ? "Events/leftInRealm" : "Events/leftForYou") +
                   format("{0}/{1}", std::max(good->max - bought, 0), good->max),
          .soldOut = bought >= good->max,
          .vip = good->vip,
          .end = timeEnd,
          .buy = {this, [this, good] { OnClickBtn(good); }}};
}

void DiscountShop::OnClickBtn(const Ref<EventGood>& good) {
  if (!hasRubies(good->curPrice)) return;
  askToBuy(good->content, "spar:" + text(good->curPrice),
           {this, [this, good] {
              const OrElse again{this, [this] { renewSoon(*this); }};  // others may have bought the last one
              sendBuy(good);
            }});
}

}  // namespace events
