/*
 * Describes the records of the shops and of the gold exchange, so that their fields can be filled
 * by name; `isCard` also reads the kind of goods from the award's code.
 */
#include "data/shops/goods.h"

DESCRIBE("Base_shop", Base_shop, void, id, type, award, price, payType, hot, isShow, buylv);
DESCRIBE("Base_shop_mall", Base_shop_mall, void, id, type, daily_type, isfree, award, price, quality, show_time, info, state, aN, aMax, aET,
         fpid, recharge_type, recharge_price);
DESCRIBE("Base_point_shop", Base_point_shop, void, id, award, payType, price, hot, isShow, buylv);
DESCRIBE("base_point_exchange", Base_point_exchange, void, id, type, num, exchange);
DESCRIBE("User_shop", User_shop, void, id, uid, serverTime);
DESCRIBE("ExchangeVO_TipBuy", ExchangeVO_TipBuy, void, id, alone);
DESCRIBE("User_gold_pointing", User_gold_pointing, void, id, uid, spar, gold, multiple, timeStamp);
DESCRIBE("User_golddigging", User_golddigging, void, uid, pid, dignum, click, goldcount, golddiggingtime);
DESCRIBE("User_pointGold", User_pointGold, void, uid, goldlv, count, getgoldtimeLogin, movespar, totalcount);

bool Base_shop_mall::isCard() const {
  // The kind stands before the first "_": "p_12" splits into "p" and "12" and is a card, while "p"
  // alone or "item_12" isn't.
  const std::vector<std::string> code = split(award, '_');
  return code.size() > 1 && (code[0] == "p" || code[0] == "pf");
}
