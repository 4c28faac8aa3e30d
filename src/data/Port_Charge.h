// Products sold for money, and their prices in the store.
#pragma once
#include "engine/core/question.h"
#include "framework/port.h"

// A row of the recharge shop.
struct Base_charge : Object {
  int id = 0;
  std::string picid;
  int zoneid = 0, channelid = 0;
  std::string fpid;  // the product's id in the store
  int type = 0;
  std::string name;
  float price = 0;
  int spar = 0;
  std::string award;
  int prize = 0;
  std::string firtPrize, info;
  int isShow = 0, vip = 0, status = 0;
  bool showPos = false;
  std::string currency, symbolname, symbol, property;
  int sort = 0, picIndex = 0;
};

class Port_Charge : public Port {
 public:
  void Load(const Json& rows);  // replaces all rows
  const std::vector<Ref<Base_charge>>& GetListBaseCharge() const { return listBaseCharge; }

 private:
  std::vector<Ref<Base_charge>> listBaseCharge;
};

// A product as the store sells it.
struct OrvelSkuDetail : Object {
  int id = 0;                                    // the game's own id; 0: none
  std::string fpid, priceInfo, price, currency;  // priceInfo: ready to show, "$4.99"
  void setData(const Json& json);                // from the publisher's SDK
  Ref<OrvelSkuDetail> Copy() const { return make<OrvelSkuDetail>(*this); }
  template <class Row> bool sells(Row& row) const {  // true: the row sells this product, and now has the store's price
    if (row.fpid != fpid) return false;
    row.price = as<float>(Json(price), row.price);
    row.symbol = priceInfo;
    return true;
  }
};
using SkuList = std::vector<Ref<OrvelSkuDetail>>;

class Port_Gear : public Port {
 public:
  SkuList ListData;
  void SetValueList(const SkuList& details, bool keepIds = false);  // keepIds: known products keep the game's ids
  Ref<OrvelSkuDetail> GetPrizeByFPID(std::string_view fpid) const;
  Ref<OrvelSkuDetail> GetPrizeBy_ID(int id) const;
  std::string GetPrizeByFPID_PriceInfo(std::string_view fpid, const std::string& otherwise) const;
  std::string GetPrizeBy_ID_PriceInfo(int id, const std::string& otherwise) const;

  // Raised for each price from the store. Offers outside the recharge shop take the price with detail.sells(row).
  static inline Event<const OrvelSkuDetail&> onPriced;
};
extern Question<std::vector<std::string>()> giftProducts;  // the store's ids of the gifts for sale, to ask for their prices
