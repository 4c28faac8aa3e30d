// The base of two discount shops: the plans' and the activity centre's. They are restocked at fixed intervals.
#pragma once
#include "features/events/pieces.h"
#include "services/Language.h"

namespace events {

std::string discountText(int price, int originalPrice);   // the price in tenths of the old one: "8", "7.5"
std::string discountLabel(int price, int originalPrice);  // the language decides whether it is in tenths or in per cent

class DiscountShop : public Component {
 public:
  Ref<PlanBanner> banner;
  Ref<Text> txt_refreshTime;
  Ref<TableView> view;

 protected:
  void begin(int64_t start, int64_t end, int period);  // period 0: never restocked
  Ware wareOf(const Ref<EventGood>& good, int bought, TextId vipWord);

  virtual void ask(bool isReset) = 0;
  virtual void sendBuy(const Ref<EventGood>& good) = 0;
  virtual std::string endLine(int64_t left) const = 0;

 private:
  void tick();
  void OnClickBtn(const Ref<EventGood>& good);
  int64_t timeStart = 0, timeEnd = 0, timeRe_last = 0;
  int reTime = 0;
  bool wasOver = false;
};

}  // namespace events
