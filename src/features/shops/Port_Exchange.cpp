/*
 * Holds the goods of the shops and decides whether the player can use and pay for them. Rows with
 * fixed goods enter through the Load methods and are filtered anew when a page is asked for.
 * Server-stocked goods are requested by GetPagingItems, written into a Shelf by stock() and handed
 * to the caller from there. CheckMoney builds on hasUse, which builds on room, so goods without
 * use are refused before the price matters. Two static objects at the end connect the port to the
 * day change and to questions from the bag.
 */
#include "features/shops/Port_Exchange.h"

#include "data/columns.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/shards.h"
#include "data/items/DressPort.h"
#include "data/items/holdings.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "data/towers/User_wartower.h"
#include "engine/core/answer.h"
#include "engine/scene/loop.h"
#include "features/ads/Port_AD.h"
#include "features/bag/boxes/opening.h"
#include "framework/PortLine.h"
#include "net/api.h"
#include "net/refusal.h"
#include "services/newDay.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/views/WhenHidden.h"

namespace shops {

DESCRIBE("Port_Exchange", Port_Exchange, void, rankLadder, CleanRows, LoadBaseShop, LoadRankingShop, LoadBaseTD, LoadShopItemBuyIDs);
// Methods are named here as text, so renaming LoadBaseTD or LoadShopItemBuyIDs means changing
// these strings too.
PORT(Port_Exchange, {43, "shop_mall", "LoadBaseTD(value.tabs)"}, {112, "shopMallAlone", "LoadShopItemBuyIDs"});

Question<bool(int)> rideIsWithheld;

// The field is passed as a member pointer, so one search serves several record types. The first
// match in list order wins; without a match the result is null, which callers must test.
template <class T, class Field, class Value> static Ref<T> firstWith(const std::vector<Ref<T>>& all, Field T::*field, const Value& value) {
  for (const Ref<T>& each : all)
    if ((*each).*field == value) return each;
  return nullptr;
}

// --- the tailor

bool tailorOffers(std::string_view award) {
  const Ref<DressPort> clothes = port<DressPort>();
  if (!clothes->IsShowDressDiscount()) return false;
  const Ref<Base_dress_discount> offer = DressPort::GetBaseDressDiscount.find(clothes->user_Dress_Discount->discount);
  return offer && offer->award == award;
}

void goToTailor(Callback<> then) {
  // The callback hangs on the opened window itself. If no window comes, view is null and then
  // doesn't run.
  const auto watch = [then](const Ref<SceneObject>& view) {
    if (view) view->getOrAdd<WhenHidden>()->then = then;
  };
  OpenUI("TimelimitDressTip", {.parent = container(Layer::FrontTop), .isAdd = true, .callBack = {tip().get(), watch}});
}

// --- data from the server

static void storeRows(std::vector<Ref<Base_shop>>& list, const Json& rows) {
  // Rows with isShow 0 are dropped, and so is a row whose id is already in the list: the older row
  // stays as it is. To replace rows, call CleanRows before loading.
  for (const Json& row : pieces(rows))
    if (row["isShow"] != 0 && !firstWith(list, &Base_shop::id, as<int>(row["id"]))) list.push_back(makeFrom<Base_shop>(row));
}

void Port_Exchange::LoadBaseShop(const Json& rows) { storeRows(listBaseShop, rows); }
void Port_Exchange::LoadRankingShop(const Json& rows) { storeRows(listRankingShop, rows); }

void Port_Exchange::LoadBaseTD(const Json& tabs) {
  // A tab with a known name is refilled in place, so it keeps its position and existing references
  // to it stay good. Tabs that the message doesn't mention remain.
  for (const Json& tab : pieces(tabs))
    if (const Ref<ExchangeTabs> held = firstWith(dicExchangeTD, &ExchangeTabs::name, tab["name"].text())) fill(*held, tab);
    else dicExchangeTD.push_back(makeFrom<ExchangeTabs>(tab));
  onNewChanged();
}

void Port_Exchange::LoadShopItemBuyIDs(const Json& keys) {
  // The first key for a given alone value is kept; later ones with the same value are ignored.
  for (const Json& key : pieces(keys))
    if (!GetItemShopBuy(key["alone"].text())) listItemShopBuyID.push_back(makeFrom<ExchangeVO_TipBuy>(key));
}

Ref<Base_shop> Port_Exchange::GetBuyAwardID(std::string_view award) const { return firstWith(listBaseShop, &Base_shop::award, award); }
Ref<Base_shop> Port_Exchange::GetBuyShopID(int sid) const { return firstWith(listBaseShop, &Base_shop::id, sid); }
Ref<ExchangeVO_TipBuy> Port_Exchange::GetItemShopBuy(std::string_view alone) const {
  return firstWith(listItemShopBuyID, &ExchangeVO_TipBuy::alone, alone);
}

Ref<ExchangeItemCell> Port_Exchange::GetTabsCellBuyID(int id) const {
  for (const Ref<ExchangeTabs>& tab : dicExchangeTD)
    if (const Ref<ExchangeItemCell> offer = firstWith(tab->cells, &ExchangeItemCell::id, id)) return offer;
  return nullptr;
}

// --- shops with fixed goods

// Clothes and their scraps are offered only if they fit the leader.
static bool suitsLeader(const Base_shop& row) {
  if (!row.award.starts_with("d_") && !row.award.starts_with("df_")) return true;
  // The dress number is what follows the first underscore. An unknown dress or a missing leader
  // hides the row. Career 0 fits a leader of any career.
  const Ref<Base_dress> dress = DressPort::ListBaseDress.find(as<int>(Json(pieceOf(row.award, 1, '_'))));
  const Ref<User_pet> leader = port<PetPort>()->GetRoleMain();
  return dress && leader && fitsLeader(*dress) && (!dress->career || dress->career == leader->BasePet()->career);
}

// Builds the goods for the rows that listed accepts, filling them with the given setter. The index
// counts accepted rows before suitsLeader is asked, so it can have gaps: if the second of three
// listed rows is a dress that doesn't fit, the goods get indexes 0 and 2.
template <class Listed>
static Goods goodsOfRows(const std::vector<Ref<Base_shop>>& rows, Listed listed, void (ExchangeItemData::*set)(const Base_shop&)) {
  Goods goods;
  int index = -1;
  for (const Ref<Base_shop>& row : rows) {
    if (!listed(*row)) continue;
    ++index;
    if (suitsLeader(*row)) ((*goods.emplace_back(make<ExchangeItemData>(index))).*set)(*row);
  }
  return goods;
}

Goods Port_Exchange::GetPagingCommonItems(int page) const {
  // Page 0 is the selection of hot rows from all types; another page number is compared with the
  // row's type.
  const auto onPage = [page](const Base_shop& row) { return page ? row.type == page : row.hot == 1; };
  return goodsOfRows(listBaseShop, onPage, &ExchangeItemData::SetCommon);
}

Goods Port_Exchange::GetPagingRankingItems() const {
  return goodsOfRows(
      listRankingShop, [](const Base_shop& row) { return row.isShow == 1; }, &ExchangeItemData::SetRanking);
}

// --- shops that the server stocks

void Port_Exchange::GetPagingItems(ExchangeCellType type, Callback<const Goods&> then, Refresh isRefresh) {
  // Shelves live in a std::map, so this reference stays valid when another shop's shelf is added.
  Shelf& shop = shelf(type);
  if (isRefresh == paid && loadedPlayer()->spar < shop.refreshMoney) return tip()->ViewSys(say("Shop/cannotAfford"));
  // The exchange marks the shop as asked even when the request goes on. Only show is answered from
  // the shelf; paid and due go to the server although goods are there.
  if (std::exchange(shop.asked, true) && isRefresh == show) return then(shop.items);
  // An empty shelf must not count as asked, or later calls with show would keep returning nothing
  // instead of asking again.
  const OrElse askNextTime{this, [&shop] { shop.asked = !shop.items.empty(); }};
  // The enum's number is sent: show is 0, paid 1 and due 2. Changing the order of Refresh would
  // change what the server is asked.
  api(this, "Exchange.open", {{"type", Base_shop_tab::of(type).word}, {"refresh", text(int(isRefresh))}},
      [this, type, then](const Json& reply) {
        read(reply["rank"], rankLadder);
        if (reply.has("noSpar")) return tip()->ViewSys(say("Shop/cannotAfford"));
        stock(type, reply);
        then(shelf(type).items);
      });
}

// Changes the goods in place, as screens hold them.
void Port_Exchange::stock(ExchangeCellType type, const Json& reply) {
  Shelf& shop = shelf(type);
  const std::vector<std::string> records = split(reply["prices"].text(), '|');
  // Existing entries are rewritten and only new positions get a new object. With 8 goods held and
  // 6 records received, the first 6 objects stay and the last 2 leave the list.
  shop.items.resize(records.size());
  for (size_t i = 0; i < records.size(); ++i) {
    if (!shop.items[i]) shop.items[i] = make<ExchangeItemData>(int(i));
    shop.items[i]->SetRecord(type, records[i]);
  }
  shop.receivedAt = loop.realTime;
  read(reply["timeString"], shop.timeString);
  read(reply["timeRefresh"], shop.refreshDelay);
  read(reply[Base_shop_tab::of(type).refreshPrice], shop.refreshMoney);
  read(reply[Base_shop_tab::of(type).refreshCount], shop.refreshNum);
}

// With goods received at 100 and a delay of 60, the result at 130 is 30; from 160 on it stays 0.
int Shelf::untilNew() const { return std::max(0, toInt(receivedAt + refreshDelay - loop.realTime)); }

// False for shops with fixed goods: they never receive any.
bool Port_Exchange::isTimeToRefresh(ExchangeCellType type) {
  return shelf(type).receivedAt > 0 && loop.realTime > shelf(type).receivedAt + shelf(type).refreshDelay;
}

// Goes through the kinds of award that have a limit and returns 9999 for the rest. The result can
// be zero or negative when the player has more than enough, so callers should test for more than
// 0, as hasUse does.
int Port_Exchange::room(std::string_view award) {
  constexpr int any = 9999;
  const std::string code = kindOfEntry(award);
  const int id = numberOf(code, 1, '_');
  if (code == ads::Port_AD::ticket) return sparedAds() ? 0 : any;
  if (code.starts_with("pf_")) {
    const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(id);
    return hero && hero->lv > 0 && hero->BasePet()->lead ? shardsToGrow(*hero) - hero->card : any;
  }
  // A mount already owned needs no more shards. Otherwise, with synnum 30 and 12 shards held, 18
  // are left.
  if (const Ref<Base_ride> mount = code.starts_with("rf_") ? Base_ride::table.find(id) : nullptr)
    return heldOf("r_" + text(id)) ? 0 : mount->synnum - int(heldOf(code));
  for (const Ref<User_wartower> tower : playerTowers()) {
    if (code != "wtf_" + text(tower->tid) || tower->lv < 1) continue;
    // Starts below zero by the shards already held, then adds the cost of the stars still to come.
    // With 5 held and remaining costs of 10 and 20, the result is 25.
    int left = -tower->card;
    for (const Ref<Base_wartower_star> star : Base_wartower_star::table.all())
      if (star->star > tower->star && star->groups == tower->BaseData()->starGroups) left += star->costCard;
    return left;
  }
  return any;
}

bool Port_Exchange::hasUse(std::string_view award, bool tell) {
  return room(award) > 0 || unmet(tell, kindOfEntry(award) == ads::Port_AD::ticket ? "Shop/adsSpared" : "Shop/needless");
}

// Rubies have their own check; other currencies are looked up in the table by priceType. A
// currency that isn't in the table refuses the purchase without a message, so a new one needs a
// row here.
bool Port_Exchange::CheckMoney(const ExchangeItemData& item, int count, bool tell) const {
  if (!hasUse(item.award, tell)) return false;
  if (item.priceType == "spar") return hasRubies(int64_t(count) * item.price, tell);
  struct Purse {
    std::string_view code;
    int64_t held;
    TextId shortage;
  };
  const User& user = *loadedPlayer();
  const Purse purses[] = {{"gold", user.gold, "Purse/noGold"},
                          {"honor", user.honor, "Purse/noHonour"},
                          {"rankingIcon", user.rankingIcon, "Purse/noTrailTokens"},
                          {"badge", user.badge, "Purse/noBadges"},
                          {"cristal", user.cristal, "Purse/noCrystals"},
                          {"consCoin", user.consCoin, "Purse/noGuildCoins"},
                          {"consDis", user.consDis, "Purse/noDevotion"},
                          {"teamCoin", user.teamCoin, "Purse/noTeeth"},
                          {"equipcoin", user.equipcoin, "Purse/noTowerCoins"}};
  const Purse* purse = std::ranges::find(purses, item.priceType, &Purse::code);
  if (purse == std::end(purses)) return false;
  // The product is computed in 64 bits: 50000 pieces at 50000 each make 2500000000, too much for a
  // 32-bit int.
  if (purse->held >= int64_t(count) * item.price) return true;
  if (tell) tip()->ViewSys(say(purse->shortage));
  return false;
}

// Runs during static initialization to register the handler. The port is looked up when the day
// changes, not here, and may be null then.
static const bool asksAgain = [] {
  onNewDay.add({forever(), [] {
                  if (exchange()) exchange()->IsTipBuy_Login = false;
                }});
  return true;
}();

// Lets the bag get shop data by question, without calling this port directly. The id 0 means that
// no offer is known for the code.
static const Answer answersBag[]{
    {bag::shortfallOffer,
     [](const std::string& code) {
       const Ref<ExchangeVO_TipBuy> key = exchange() ? exchange()->GetItemShopBuy(code) : nullptr;
       return key ? key->id : 0;
     }},
    {bag::offerButtonText, [](const Json& offer) { return makeFrom<ExchangeItemCell>(offer)->GetButtonTxt(); }},
};

}  // namespace shops
