/*
 * Offers the items that grant a truce or more attempts at snatching, and buys and uses them.
 * showOffers fills the cells, and a cell's button leads through onBuy to buyAndUse, which uses an
 * item already held or else buys one first. The limits come from the statue's level and the counts
 * from the player's challenge record, both read afresh whenever they are needed.
 */
#include "features/mounts/snatch/shops.h"

#include "data/manor/buildings.h"
#include "features/mounts/ports/RidePort.h"
#include "net/refusal.h"
#include "ui/blocks.h"
#include "ui/popups/buying.h"
#include "ui/screens.h"
#include "ui/views/renewal.h"

namespace mounts {
namespace {

// Values of Base_item::type. They also decide how "time" is read: as a duration for a truce, as a
// number of attempts otherwise.
constexpr int truceItem = 16, attemptItem = 17;

Json termsOf(const Base_item& item) { return columnDocument(item.property); }

// Lists the items of a type that have a "time". This leaves out choice boxes, which share the truces' type.
void showOffers(const Ref<TipRideNoFightCell>& cells, int type, const Callback<const Ref<Base_item>&>& onBuy) {
  const auto offers = ItemPort::ListBaseItem.where([&](const Base_item& item) { return item.type == type && termsOf(item).has("time"); });
  for (const Ref<TipRideNoFightCell>& cell : showCopies(cells, offers)) cell->onBuy = onBuy;
}

// Buys an item and uses it, even if the screen has closed in between.
void buyAndUse(const Base_item& item, const char* use, Reply then) {
  // An item that the player still has is used first.
  if (ItemPort::Holds("i_" + text(item.id) + ":1")) return api(use, {{"iid", item.id}}, then);
  const std::string price = termsOf(item)["cost"].text();
  // Runs only after the player agrees, when the item reference may be gone, so it copies the id.
  // The pointer in use stays valid because callers pass string literals.
  const auto buy = [id = item.id, use, then] {
    api(rides().get(), "Item.BuyItem", {{"iid", id}, {"num", 1}, {"tableType", 1}}, [id, use, then] {
      // Has to be in scope when the use is requested: the item is already paid for at this point.
      const Asking paidFor{.insists = true};
      api(use, {{"iid", id}}, then);
    });
  };
  askIfDear(say("Popups/askBuy", Func::MoneyItemToIcon(price, 35), item.name), price, {rides().get(), buy});
}

int statueAllows(const char* limit) {
  // Applies without a statue and also as the default when the level's properties lack the limit.
  constexpr int withoutStatue = 5;
  const Ref<Base_homeland_lv> level = statueLevel();
  return level ? as<int>(level->propertyData()[limit], withoutStatue) : withoutStatue;
}

int purchasesLeft() {
  const Ref<User_ride_challenge> contest = rides()->GetUserRideChallenge();
  // With an allowance of 8 and 3 recoveries used, 5 are left. Without a challenge record none
  // count as used.
  return statueAllows("fightNumAdd") - (contest ? contest->fight_num_recovery : 0);
}

class TipRideNoFightShop : public ViewController {
 public:
  Ref<TipRideNoFightCell> cells;
  void renew() override { showOffers(cells, truceItem, {this, &TipRideNoFightShop::buy}); }

 private:
  void buy(const Ref<Base_item>& item) {
    // Renewing lets the cells show whether another such item is still held.
    buyAndUse(*item, "Ride.useWarFree", {this, [this] { tip()->ViewSys(say("Popups/used")), renew(); }});
  }
};
DESCRIBE("zelq.ui.ride.TipRideNoFightShop", TipRideNoFightShop, ViewController, cells);

}  // namespace

DESCRIBE("zelq.ui.ride.TipRideNoFightCell", TipRideNoFightCell, void, cell, txt_title, txt_time, txt_cost, OnClickBuy);
DESCRIBE("zelq.ui.ride.TipRideBuyTimes", TipRideBuyTimes, void, cells, txt_times, OnClickClose);

int attemptsLeft() {
  const Ref<User_ride_challenge> contest = rides()->GetUserRideChallenge();
  return contest ? contest->fight_num : 0;
}

void TipRideNoFightCell::UpdateUI() {
  const Json terms = termsOf(*Data());
  const int amount = as<int>(terms["time"]);
  cell->Data(make<CommonCellData>(Any(Data())));
  setText(txt_title, Data()->name);
  setText(txt_time, Data()->type == truceItem ? say("Ride/lasts", Func::dateFormat("xx:xx:xx", amount)) : say("Ride/moreAttempts", amount));
  // A held item shows no price, as using it costs nothing.
  txt_cost->set(isOwned() ? "" : terms["cost"].text());
  setText(buttonOf(*this, "OnClickBuy")->label, isOwned() ? say("Popups/use") : say("Popups/buy"));
  needs("OnClickBuy", this, &TipRideNoFightCell::ready);
}

// Full attempts and spent purchases block even an item the player holds, but they concern attempts
// only; a truce skips both. Payment is checked last, and not at all for a held item.
bool TipRideNoFightCell::ready(bool tell) const {
  const bool isAttempt = Data()->type == attemptItem;
  if (isAttempt && attemptsLeft() >= statueAllows("fightNum")) return unmet(tell, "Ride/attemptsFull");
  if (isAttempt && purchasesLeft() <= 0) return unmet(tell, "Ride/noPurchases");
  return isOwned() || txt_cost->canPay(tell);
}

bool TipRideNoFightCell::isOwned() const { return ItemPort::Holds("i_" + text(Data()->id) + ":1"); }

// Called by the popup each time it shows this pane, and again on renewal.
void TipRideBuyTimes::UpdateUI() {
  renewBy(*this, {this, &TipRideBuyTimes::UpdateUI});
  showOffers(cells, attemptItem, {this, &TipRideBuyTimes::buy});
  setText(txt_times, say("Ride/purchasesLeft", purchasesLeft()));
}

void TipRideBuyTimes::buy(const Ref<Base_item>& item) {
  // The owner of this pane has to set OnClickCloseUI; it runs once the item has been used.
  buyAndUse(*item, "Ride.useFightNum", {this, [this] { OnClickCloseUI(); }});
}

}  // namespace mounts
