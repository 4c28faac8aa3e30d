// Offers for money outside the recharge shop: gifts, cards, packs.
#pragma once
#include "data/columns.h"
#include "data/table.h"

struct User_charge_gift : Object {
  int uid = 0, statue = 0, sort = 0, timeEnd = 0, gid = 0, spar = 0, ggid = 0, type = 0;
  float price = 0;
  float priceOrg = 0;  // before the discount
  std::string title, name, awards, pic, symbol, symbolname, giftProperty, property, fpid;
  Json GiftProperty() const { return documentIn(giftProperty); }
  float GetCout() const { return price / priceOrg; }
};

// The monthly card and the extreme card.
struct User_charge_card : Object {
  int id = 0, uid = 0, extreme_days = 0, mcard_num = 0;
  int daysNum = 0;  // days left of the monthly card
  int64_t buyTime = 0, buyExtremeTime = 0, todayLogin = 0;
  bool isBuy = false, isBuyExtreme = false, isGetExtreme = false;
  bool isGet = false;  // today's award of the monthly card is collected
  void afterRead(const Json& from) { mcard_num = as<int>(from["mcard_num"]); }
};

struct Base_charge_card_award : Object {
  static inline const Table<Base_charge_card_award> table{"base_charge_card_award"};
  int id = 0, type = 0, months = 0;
  std::string awards;
};

// A picture on the main screen that leads to an offer.
struct Base_charge_ads : Object {
  static inline const Table<Base_charge_ads> table{"base_charge_ads"};
  int id = 0, time = 0;
  std::string name, pic, jump, property;
  Json propertyData() const { return documentIn(property); }
};

struct User_payMoney : Object {
  int firstpay = 0, thispay = 0, allpay = 0, payspar = 0, istake = 0;
  std::string uid;
};

// The offer for a second purchase, in three records: its days, its product and the player's progress.
struct Base_ActivitySecondCharge : Object {
  std::string tip, info;
  std::vector<std::string> awards;
};

struct ACtivitySecondCharge_SDK : Object {
  std::string price, fpid, productInfo, property, productName;
};

struct User_ActivitySecondCharge : Object {
  int dayAw = 0, pid = 0;
  int day = 0;  // 0: not bought
};

struct User_target_gift : Object {
  int type = 0;
  float price = 0;
  std::string gold_award, cost, symbol, fpid;
};

struct UserDataGiftDayData : Object {
  int awardsget = 0;
  int day = 0;  // from 0
  std::string awards;
};

struct UserWeekendAward : Object {
  int id = 0, max = 0, cur = 0, type = 0;
  int status = 0;  // 0: sold out
  float price = 0;
  bool isfree = false;
  std::string limitNumText, awards, name, fpid, cost, info, pic;
  std::string ctype;  // "free", "gold", "spar" or "recharge"
};

struct UserWeekendPlan : Object {
  int id = 0, st = 0, et = 0;
  bool refresh = false;
  std::string title, pic;
  Records<UserWeekendAward, &UserWeekendAward::id> listAwards;  // an award missing in a reply stays
  void afterRead(const Json& from);
};
