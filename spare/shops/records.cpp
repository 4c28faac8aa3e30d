/*
 * Turns a shop page from JSON into offers. Closed entries are skipped, and the two lists grow
 * together, so the same place in both means the same offer.
 */
#include "spare/shops/records.h"

namespace shops {

DESCRIBE("Exchange_GiftVO", Exchange_GiftVO, void, id, type, awards, name, price_txt, original_price_txt, pic, state, fpid, time_e, time_s,
         price, num, max_num, buy_num);

Exchange_ShopVO::Exchange_ShopVO(const Json& page) : type(as<int>(page["type"], -1)), refreshTime(as<int>(page["goods"]["et"], -1)) {
  const std::vector<Json>& listed = page["goods"]["list"].items();
  for (size_t i = 0; i < listed.size(); ++i) {
    if (listed[i]["open"] == 0) continue;
    const Ref<Base_shop_mall> offer = makeFrom<Base_shop_mall>(listed[i]);
    // Counts closed entries too: if entry 0 is closed, entry 1 comes first in the lists but keeps
    // index 1.
    offer->index = int(i);
    listBaseData.add(offer);
    listItemsJD.push_back(listed[i]);
  }
}

}  // namespace shops
