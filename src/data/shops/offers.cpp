/*
 * Describes the records for purchases with money, so that their fields can be filled by name. The
 * weekend plan also holds nested records, its awards. `afterRead` merges them into the list that
 * the plan already has.
 */
#include "data/shops/offers.h"

DESCRIBE("User_charge_gift", User_charge_gift, void, uid, title, name, statue, sort, price, priceOrg, timeEnd, awards, gid, pic, spar, ggid,
         symbol, symbolname, type, giftProperty, property, fpid);
DESCRIBE("User_charge_card", User_charge_card, void, id, uid, isBuy, buyTime, isGet, daysNum, extreme_days, isBuyExtreme, isGetExtreme,
         buyExtremeTime, todayLogin, mcard_num);
DESCRIBE("base_charge_card_award", Base_charge_card_award, void, id, type, months, awards);
DESCRIBE("base_charge_ads", Base_charge_ads, void, id, name, pic, jump, time, property);
DESCRIBE("User_payMoney", User_payMoney, void, uid, firstpay, thispay, allpay, payspar, istake);
DESCRIBE("Base_ActivitySecondCharge", Base_ActivitySecondCharge, void, awards, tip, info);
DESCRIBE("ACtivitySecondCharge_SDK", ACtivitySecondCharge_SDK, void, price, fpid, productInfo, property, productName);
DESCRIBE("User_ActivitySecondCharge", User_ActivitySecondCharge, void, day, dayAw, pid);
DESCRIBE("User_target_gift", User_target_gift, void, type, gold_award, cost, price, symbol, fpid);
DESCRIBE("UserDataGiftDayData", UserDataGiftDayData, void, awards, awardsget, day);
DESCRIBE("UserWeekendAward", UserWeekendAward, void, id, price, max, limitNumText, status, awards, name, isfree, fpid, ctype, cur, type,
         cost, info, pic);
// `listAwards` isn't named here: it comes under the key "list", and `afterRead` merges it instead
// of replacing it.
DESCRIBE("UserWeekendPlan", UserWeekendPlan, void, title, id, pic, refresh, st, et);

void UserWeekendPlan::afterRead(const Json& from) {
  listAwards.merge(from["list"]);
  // Sorting comes after the merge, as new awards can come in any order: with 1 and 3 kept and 2
  // merged, the list becomes 1, 2, 3.
  listAwards.sort([](const UserWeekendAward& a, const UserWeekendAward& b) { return a.id < b.id; });
}
