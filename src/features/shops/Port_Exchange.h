// The goods of all shops: the general shop's rows, the server's lists for the other shops, and the mall.
#pragma once
#include <map>

#include "engine/core/question.h"
#include "features/shops/records.h"
#include "framework/port.h"

namespace shops {

using Goods = std::vector<Ref<ExchangeItemData>>;

// A shop whose goods the server replaces from time to time.
struct Shelf {
  Goods items;
  bool asked = false;
  double receivedAt = 0;                 // real time
  int refreshDelay = 0;                  // seconds from receivedAt until new goods come
  int refreshMoney = 0, refreshNum = 0;  // price of new goods now, in rubies; how often the player has paid it
  std::string timeString;
  int untilNew() const;
};

class Port_Exchange : public Port {
 public:
  enum Refresh { show, paid, due };
  bool IsTipBuy_Login = false;  // for today, a tap on goods buys them without a question, unless they are expensive
  bool hasBought = false;       // the player has bought since the last question: only then does its "don't ask again" count
  bool IsBuyTip = true;         // false: the buy button asks only if the goods are expensive
  int rankLadder = -1;
  std::vector<Ref<ExchangeTabs>> dicExchangeTD;  // the mall's tabs, in order of arrival
  Event<> onNewChanged;

  void LoadBaseShop(const Json& rows);
  void CleanRows() { listBaseShop.clear(), listRankingShop.clear(); }
  void LoadRankingShop(const Json& rows);
  void LoadBaseTD(const Json& tabs);
  void LoadShopItemBuyIDs(const Json& keys);

  Goods GetPagingCommonItems(int page) const;
  Goods GetPagingRankingItems() const;
  void GetPagingItems(ExchangeCellType type, Callback<const Goods&> then, Refresh isRefresh);
  Shelf& shelf(ExchangeCellType type) { return shelves[type]; }
  bool isTimeToRefresh(ExchangeCellType type);
  bool CheckMoney(const ExchangeItemData& item, int count, bool tell = true) const;  // tell: says what is missing
  static int room(std::string_view award);  // how many the player can still use, as in the server's rule Shop.room
  static bool hasUse(std::string_view award, bool tell);

  Ref<Base_shop> GetBuyAwardID(std::string_view award) const;
  Ref<Base_shop> GetBuyShopID(int sid) const;
  Ref<ExchangeVO_TipBuy> GetItemShopBuy(std::string_view alone) const;
  Ref<ExchangeItemCell> GetTabsCellBuyID(int id) const;

 private:
  void stock(ExchangeCellType type, const Json& reply);
  std::vector<Ref<Base_shop>> listBaseShop, listRankingShop;
  std::vector<Ref<ExchangeVO_TipBuy>> listItemShopBuyID;
  std::map<ExchangeCellType, Shelf> shelves;
};

inline Ref<Port_Exchange> exchange() { return port<Port_Exchange>(); }

// Whether the tailor has this at a discount now. If so, the shops open the tailor's window instead of selling it.
bool tailorOffers(std::string_view award);  // award: such as "d_2:1"
void goToTailor(Callback<> then);           // then: runs when the window closes

// True: to buy this mount, the player must first climb higher in the tower.
extern Question<bool(int rideId)> rideIsWithheld;

}  // namespace shops
