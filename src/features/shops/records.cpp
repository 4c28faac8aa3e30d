/*
 * Builds the goods of the tabbed shop from table rows or server records, and the mall's tabs from
 * JSON. Each setter of ExchangeItemData leaves shopType set, and both the check for clothes and
 * AfterBuy depend on it. EItemCellData then copies name, amount and total from the goods, so the
 * page can later tell whether the live goods still match what the player chose.
 */
#include "features/shops/records.h"

#include "data/Port_Charge.h"
#include "data/items/DressPort.h"
#include "data/mounts/User_ride.h"
#include "services/Language.h"
#include "ui/cells/CommonCellData.h"

namespace shops {

DESCRIBE("base_shop_tab", Base_shop_tab, void, id, buy, badge, lock, name, dot, word, jump, currency, refreshes, refreshPrice,
         refreshCount);
DESCRIBE("ExchangeItemData", ExchangeItemData, void, id, award, priceType, price, isBuy);
DESCRIBE("ExchangeItemCell", ExchangeItemCell, void, id, name, midIcon, numCur, numMax, awards, te, teCell, money, cell, mark, bottomIcon,
         topTxt, priceOrig, midTxt, bottomTxt, price5, bgTxt, teAd, fpid, type, setType, dType, color, bg, tipOverride);
DESCRIBE("ExchangeTabs", ExchangeTabs, void, name, bg, te, type);

static bool ownsRide(int id) {
  for (const Ref<User_ride> ride : playerRides())
    if (ride->rid == id) return true;
  return false;
}

void ExchangeItemData::SetRanking(const Base_shop& row) {
  id = row.id;
  price = row.price;
  hot = row.hot;
  type = row.type;
  buylv = row.buylv;
  // The amount is fixed at one, so units() gives 1 and total() equals the row's price.
  award = row.award + ":1";
  priceType = row.payType;
  isBuy = 0;
  shopType = ExchangeCellType::Ranking;
}

void ExchangeItemData::SetCommon(const Base_shop& row) {
  // SetRanking also resets isBuy and marks the goods as Ranking. shopType has to be corrected
  // before clothes() runs, or it would find no clothes.
  SetRanking(row);
  shopType = ExchangeCellType::Common;
  if (const Ref<Base_dress> dress = clothes()) isBuy = port<DressPort>()->IsUserHaveSameDresses(*dress, true);
  if (type == int(ExchangeCommonCellType::Horse)) isBuy = ownsRide(as<int>(Json(Award2Dict(award).id)));
}

Ref<Base_dress> ExchangeItemData::clothes() const {
  const bool areClothes = shopType == ExchangeCellType::Common && type == int(ExchangeCommonCellType::Clothes);
  return areClothes ? DressPort::ListBaseDress.find(as<int>(Json(Award2Dict(award).id))) : nullptr;
}

// Hired clothes can be hired again before their time is up.
void ExchangeItemData::AfterBuy() { isBuy = !clothes() || clothes()->expirydays == -1; }

void ExchangeItemData::SetRecord(ExchangeCellType shop, std::string_view record) {
  std::vector<std::string> fields = splitAll(record, ",");
  // Short records are padded with empty strings, so that fields[8] can be read even from a record
  // of six fields.
  fields.resize(9);
  const auto number = [&](size_t at) { return as<int>(Json(fields[at])); };
  id = number(0);
  award = fields[1];
  priceType = fields[2];
  price = number(3);
  isBuy = number(4);
  type = 0;
  shopType = shop;
  // The sixth field is a discount for Silver and the worst allowed rank otherwise.
  if (shop == ExchangeCellType::Silver) discount = as<float>(Json(fields[5]));
  else needGroup = number(5);
  if (shop == ExchangeCellType::AD) {
    curNum = number(7);
    maxNum = number(8);
  }
}

// An amount of 0 counts as 1: at price 30, total() is 30 and not 0.
int ExchangeItemData::units() const { return std::max(1, as<int>(Json(Award2Dict(award).num))); }

EItemCellData::EItemCellData(const Ref<ExchangeItemData>& goods, int position)
    : data(goods), index(position), num(goods->units()), money(goods->total()) {
  const CommonCellData shown{Any(goods->award)};
  const bool isCloth = goods->award.starts_with("df_");
  name = isCloth || goods->award.starts_with("pf_") ? say(isCloth ? "Dress/scrapsOf" : "Shards/of", shown.name) : shown.name;
  quality = shown.quality;
}

std::string ExchangeItemCell::GetButtonTxt() const {
  return fpid.empty() || !tipOverride.empty() ? bottomTxt : port<Port_Gear>()->GetPrizeByFPID_PriceInfo(fpid, bottomTxt);
}

void ExchangeTabs::afterRead(const Json& from) {
  // A reply without "cells" keeps the old offers.
  if (from.has("cells")) cells.clear();
  for (const Json& offer : from["cells"].items()) cells.push_back(makeFrom<ExchangeItemCell>(offer));
  // The tab's type overrides one read with an offer.
  for (const Ref<ExchangeItemCell>& offer : cells) offer->type = type;
}

}  // namespace shops
