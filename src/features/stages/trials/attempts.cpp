/*
 * Sells extra attempts along two paths. For an AttemptOffer, Sale works out the next price, the
 * limit of the player's VIP level and whether a purchase is needed; offerAttempts turns this into
 * a popup for buying or a hint to raise the VIP level. For modes known by their view name,
 * CopyActivNumProt collects prices and purchases as the server sends them, and tipBuy asks the
 * player, checks the payment and sends the request.
 */
#include "features/stages/trials/attempts.h"

#include "data/contests/Base_exercise.h"
#include "data/general.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "framework/PortLine.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/popups/buying.h"
#include "ui/tips/TipPort.h"

using namespace story;

DESCRIBE("zelq.ui.port.copyactivnum.CopyActivNumProt", CopyActivNumProt, void, LoadBase, LoadUser);
PORT(CopyActivNumProt, {9, "base_copyactivity_num", "LoadBase"}, {10, "user_copyactivity_num", "LoadUser"});

namespace {

// An offer's price and limits for this player.
struct Sale {
  std::string_view column;
  int limit = 0, bought = 0;
  Ref<Base_cost_get> price;
  // True if the player has neither an attempt left nor the item that the price row names.
  // Otherwise the popup is only an overview.
  bool mustBuy = false;

  explicit Sale(const AttemptOffer& offer) : column(Base_vip::columnOfCost(offer.costType)), bought(offer.bought()) {
    // Without a VIP column for this cost, or without a VIP row for the player, the limit stays 0.
    if (!column.empty() && Base_vip::ofPlayer()) limit = Base_vip::ofPlayer()->privilege(column);
    // The price depends on how many were bought before, so this is the price of the next one.
    price = Base_cost_get::GetBase(offer.costType, bought);
    const Ref<User_item> item = price ? port<ItemPort>()->GetUserBag(price->costIid()) : nullptr;
    mustBuy = !offer.hasAttempts && !(item && item->num > 0);
  }
  // The limit counts only when a purchase is needed. With 3 of 3 bought, the sale is over for a
  // player without the item, but goes on for one who still holds it.
  bool isOver() const { return !price || (mustBuy && bought >= limit); }
  // Looks for a level above the player's that allows more purchases than now; null if there is
  // none. The first match in the table's order is taken.
  Ref<Base_vip> higherVip() const {
    const auto raisesIt = [this](const Base_vip& row) { return row.lv > loadedPlayer()->vip && row.privilege(column) > limit; };
    return column.empty() ? nullptr : Base_vip::table.first(raisesIt);
  }
};

}  // namespace

bool story::sellsAttempts(const AttemptOffer& offer, bool tell) {
  const Sale sale(offer);
  // The refusal comes last, so it is told only when there is nothing to sell and no higher VIP
  // level would help.
  return !sale.isOver() || sale.higherVip() || unmet(tell, say("Vip/noMoreToday", loadedPlayer()->vip));
}

void story::offerAttempts(const AttemptOffer& offer) {
  if (!sellsAttempts(offer, true)) return;
  const Sale sale(offer);
  if (sale.isOver()) {
    // Not null here: sellsAttempts has passed although the sale is over, so a higher level must
    // exist.
    const Ref<Base_vip> next = sale.higherVip();
    // Names the gain, not the new total: a limit of 3 now and 5 at the next level gives 2 more.
    const std::string more = say("Vip/allowsMore", next->lv, next->privilege(sale.column) - sale.limit);
    return tip()->ViewAnswerGo(more, say("Vip/raise"), {forever(), [] { OpenUI("VIP"); }});
  }

  const auto popup = make<TipCostGetVo>();
  popup->baseCostGet = sale.price;
  popup->status = sale.mustBuy ? TipCostGetVo::buying : TipCostGetVo::overview;
  popup->buyNum = sale.bought;
  popup->canBuyNum = sale.limit - sale.bought;
  popup->dcid = offer.dcid;
  popup->title = offer.title;
  popup->onSuccess = offer.onSuccess;
  tip()->ViewCostGet(popup);
}

template <class Record> static void mergeByMode(std::map<std::string, Ref<Record>>& known, const Json& json) {
  for (const Json& each : pieces(json)) {
    // The index creates an empty entry for a new mode, which is then given a record. A known
    // record is filled in place, so those who hold it see the new values.
    Ref<Record>& record = known[each["type"].text()];
    if (!record) record = make<Record>();
    fill(*record, each);
  }
}

void CopyActivNumProt::LoadBase(const Json& json) {
  mergeByMode(queueBase, json);
  OnValueChangeBase();
}

void CopyActivNumProt::LoadUser(const Json& json) {
  mergeByMode(queueUser, json);
  OnValueChangeUser();
}

Ref<Base_copyactivity_num> CopyActivNumProt::GetBaseByType(const std::string& viewName) const {
  return queueBase.contains(viewName) ? queueBase.at(viewName) : nullptr;
}

Ref<User_copyactivity_num> CopyActivNumProt::GetUserByType(const std::string& viewName) const {
  return queueUser.contains(viewName) ? queueUser.at(viewName) : nullptr;
}

int CopyActivNumProt::bought(const std::string& viewName) const { return GetUserByType(viewName) ? GetUserByType(viewName)->buynum : 0; }

// A mode without a price row cannot be bought. The last purchase is allowed at one below the
// limit: with a limit of 3, at 2 bought but not at 3.
bool CopyActivNumProt::mayBuy(const std::string& viewName) const {
  return GetBaseByType(viewName) && bought(viewName) < GetBaseByType(viewName)->buynum;
}

// Does nothing if the mode has no prices. A cid of -1 means that no stage goes into the request,
// and name serves as the title for modes without a card. "then" runs only after a successful
// purchase.
void CopyActivNumProt::tipBuy(const std::string& viewName, Callback<> then, int cid, const std::string& name) {
  const Ref<Base_copyactivity_num> prices = GetBaseByType(viewName);
  if (!prices) return;
  const Ref<Base_exercise> card = Base_exercise::table.first("jump=?", {viewName});
  Json parameters{{"type", prices->type}};
  if (cid != -1) parameters.set("cid", cid);
  const auto isBought = [then] {
    tip()->ViewSys(say("Popups/bought"));
    then();
  };

  const auto question = make<TipDialogVo>();
  question->content = say("Stage/askBuyAttempt", card ? card->name : name);
  question->isAnswer = true;
  question->enterBtnName = say("Popups/confirm");
  question->type = TipDialogVoType::RICH;
  question->icon = prices->moneyType(bought(viewName));
  question->num = text(prices->moneyNum(bought(viewName)));
  // The price is put together when the popup is built, so icon and num must be set above. The
  // payment check thus uses the very amount that the player was shown, even if the count changes
  // meanwhile.
  question->onEnter = {this, [this, parameters, isBought, price = question->icon + ":" + question->num] {
                         if (canPay(price)) api(this, "CopyActivityCombat.buy", parameters, isBought);
                       }};
  tip()->ViewAnswerVO(question);
}
