/*
 * Holds the recharge rows from the server and the product details from the store, in two ports
 * that share no state. Load replaces its rows as a whole, while SetValueList merges details by
 * fpid, so products that a later list leaves out stay. The lookups scan that list and return the
 * shared entry, or null or the caller's fallback text if nothing matches.
 */
#include "data/Port_Charge.h"

#include "framework/PortLine.h"

#include <algorithm>

DESCRIBE("Base_charge", Base_charge, void, id, picid, zoneid, channelid, fpid, type, name, price, spar, award, prize, firtPrize, info,
         isShow, vip, status, showPos, currency, symbolname, symbol, property, sort);
DESCRIBE("OrvelSkuDetail", OrvelSkuDetail, void, id, fpid, priceInfo, price, currency);
DESCRIBE("Port_Charge", Port_Charge, void, Load);
PORT(Port_Charge, {159, "base_charge", "Load"});
DESCRIBE("Port_Gear", Port_Gear, void);
PORT(Port_Gear);

Question<std::vector<std::string>()> giftProducts;

void Port_Charge::Load(const Json& rows) {
  listBaseCharge.clear();
  // Anything but an array counts as a single row, so a lone object needs no brackets.
  for (const Json& row : rows.isArray() ? rows.items() : std::vector{rows}) listBaseCharge.push_back(makeFrom<Base_charge>(row));
}

void OrvelSkuDetail::setData(const Json& json) {
  fill(*this, json);
  // The SDK's key differs from the field's name, so fill() does not find it.
  read(json["price_info"], priceInfo);
}

void Port_Gear::SetValueList(const SkuList& details, bool keepIds) {
  for (const auto& detail : details) {
    const auto held = std::ranges::find(ListData, detail->fpid, &OrvelSkuDetail::fpid);
    if (held == ListData.end()) {
      ListData.push_back(detail);
      continue;
    }
    // Saved before the entry is replaced: with keepIds, a held id 7 survives a new detail whose id
    // is 0. Changing a copy leaves the caller's detail as it was.
    const int id = (*held)->id;
    *held = detail->Copy();
    if (keepIds && id) (*held)->id = id;
  }
}

Ref<OrvelSkuDetail> Port_Gear::GetPrizeByFPID(std::string_view fpid) const {
  const auto found = std::ranges::find(ListData, fpid, &OrvelSkuDetail::fpid);
  return found == ListData.end() ? nullptr : *found;
}
Ref<OrvelSkuDetail> Port_Gear::GetPrizeBy_ID(int id) const {
  const auto found = std::ranges::find(ListData, id, &OrvelSkuDetail::id);
  return found == ListData.end() ? nullptr : *found;
}
std::string Port_Gear::GetPrizeByFPID_PriceInfo(std::string_view fpid, const std::string& otherwise) const {
  const auto found = GetPrizeByFPID(fpid);
  return found ? found->priceInfo : otherwise;
}
std::string Port_Gear::GetPrizeBy_ID_PriceInfo(int id, const std::string& otherwise) const {
  const auto found = GetPrizeBy_ID(id);
  return found ? found->priceInfo : otherwise;
}
