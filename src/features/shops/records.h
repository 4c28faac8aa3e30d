// The goods of the tabbed shop, and the mall's tabs with their offers.
#pragma once
#include "data/shops/goods.h"
#include "data/table.h"

struct Base_dress;

namespace shops {

enum class ExchangeCellType { Common, Silver, Ladder, Guild, Ranking, Point, Hunt, Team, Equip_tower, Fs, AD };
// A tab of the tabbed shop. The tabs have the table's order.
struct Base_shop_tab : Object {
  static inline const Table<Base_shop_tab> table{"base_shop_tab"};
  static const Base_shop_tab& of(ExchangeCellType type) { return *table.find(int(type)); }
  int id = 0;                              // its ExchangeCellType
  int buy = 0;                             // its type in "Exchange.buy"
  int badge = 0, lock = 0;                 // its TypeShopRefresh; the function that unlocks it
  std::string name, dot;                   // dot: the path of its red dot
  std::string word, jump;                  // its name in "Exchange.open", and in ExchangeOpenVO if that differs
  std::string currency;                    // shown in the bar beside gold and rubies
  std::string refreshes;                   // the column of base_vip with the number of paid refreshes a day
  std::string refreshPrice, refreshCount;  // keys of the reply: the price of the next refresh, and how many were paid
};

enum class ExchangeCommonCellType { Hot, Item, Clothes, Horse };

struct ExchangeItemData : Object {
  explicit ExchangeItemData(int index = 0) : index(index) {}
  int id = 0, hot = 0, isBuy = 0;
  std::string award, priceType;
  int price = 0;      // the price of one unit
  int type = 0;       // its page of the general shop
  int needGroup = 0;  // the worst rank on the ladder that may buy it; 0: any
  int buylv = 0;      // the player level from which it is sold
  ExchangeCellType shopType = ExchangeCellType::Common;
  bool isSelect = false;
  int index;  // its number in requests
  int curNum = 0, maxNum = 0;
  float discount = 0;

  void SetCommon(const Base_shop& row);
  void SetRanking(const Base_shop& row);
  void SetRecord(ExchangeCellType shop, std::string_view record);  // "id,award,currency,price,bought,…" of a server's list
  void AfterBuy();
  int units() const;  // how many one purchase brings
  int64_t total() const { return int64_t(price) * units(); }

 private:
  Ref<Base_dress> clothes() const;
};

// The goods that the player chose, as their cell showed them.
struct EItemCellData : Object {
  EItemCellData(const Ref<ExchangeItemData>& goods, int position);
  std::string name;
  Ref<ExchangeItemData> data;
  int index, num, quality = 0;
  int64_t money;
};

// An offer of the mall.
struct ExchangeItemCell : Object {
  int id = 0, cell = 0, mark = 0, type = 0, setType = 0, color = 0;
  int numCur = 0, numMax = 0;  // purchases left, and the limit (0: none)
  int te = 0, teAd = 0;        // server times before which it isn't sold
  int teCell = 0;              // when the offer ends
  int dType = 0;               // 2: paid by an ad
  float money = 0;
  std::string name, midIcon, awards, bottomIcon, topTxt, priceOrig, midTxt, bgTxt, bg;
  std::string bottomTxt, price5;  // prices such as "#spar#100": for one, and for five. bottomTxt can also be words, such as "Free"
  std::string fpid;               // set: it costs real money
  std::string tipOverride;        // set: a message that is shown instead of buying
  std::string GetButtonTxt() const;
  bool soldOut() const { return numMax > 0 && numCur <= 0; }
  bool forAd() const { return dType == 2; }
};

struct ExchangeTabs : Object {
  enum { gifts = 1, goods, moreGoods };
  std::string name;
  int bg = 0;  // one of these kinds
  int te = 0;  // the next refresh; 0: none
  int type = 0;
  std::vector<Ref<ExchangeItemCell>> cells;
  void afterRead(const Json& from);
};

}  // namespace shops
