// What an older mall sold: gifts, and pages of offers.
#pragma once
#include "data/shops/goods.h"

namespace shops {

struct Exchange_GiftVO : Object {
  int id = 0, type = 0, time_e = 0, time_s = 0, price = 0, state = 0, fpid = 0, num = 0, max_num = 0, buy_num = 0;
  std::string awards, name, price_txt, original_price_txt, pic;
};

// A page with those of its offers that are open.
struct Exchange_ShopVO {
  explicit Exchange_ShopVO(const Json& page);
  int type, refreshTime;
  List<Base_shop_mall> listBaseData;
  std::vector<Json> listItemsJD;
};

}  // namespace shops
