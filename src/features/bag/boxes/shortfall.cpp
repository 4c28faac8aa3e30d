// Offers to buy what the player lacks for a cost, if the mall sells exactly that.
#include "data/OpenFunc.h"
#include "data/items/ItemPort.h"
#include "data/shops/goods.h"
#include "engine/core/answer.h"
#include "features/bag/boxes/opening.h"
#include "platform/KestruneSDK.h"
#include "services/Language.h"
#include "ui/cells/CommonCellData.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"

namespace bag {

Question<int(const std::string&)> shortfallOffer;
Question<std::string(const Json&)> offerButtonText;

// Shards don't match, since their entries begin with "pf_".
static bool IsCard(const std::string& award) { return award.starts_with("p_"); }

std::string offerPrice(std::string_view buttonText) {
  const std::vector<std::string> pieces = splitAll(buttonText, "#");
  std::string price;
  // Odd pieces stand between two # signs and keep only the part before the bar. "#spar|30#50"
  // splits into "", "spar|30" and "50", giving "spar:50". A last piece without a closing # is
  // copied as it is.
  for (size_t i = 0; i < pieces.size(); ++i)
    price += i % 2 && i + 1 < pieces.size() ? pieces[i].substr(0, pieces[i].find('|')) + ":" : pieces[i];
  return price;
}

static void CallSDK(const Json& offer) {
  const int id = as<int>(offer["id"]);
  const std::string fpid = offer["fpid"].text(), name = offer["name"].text();
  // An offer without an fpid is bought by a plain request; one with an fpid goes through the
  // payment SDK.
  if (fpid.empty())
    return api(tip().get(), "ShopMall.buy", {{"id", id}, {"num", 1}}, [offer](const Json& reply) {
      if (!IsCard(offer["awards"].text())) showGained(reply);
    });
  const Paid paid{tip().get(), [](bool success, const Json& reply) { success&& showGained(reply); }};
  KestruneSDK::Instance()->payCommon({id, fpid, offer["money"].text(), name, name, ""}, paid, ChargeType::Shop, "{}");
}

static void showOffer(const Json& offer) {
  if (offer.isNull()) return;
  const auto shown = make<TipShopVo>();
  shown->ShowType = IsCard(offer["awards"].text()) ? TipShopVo::heroCard : TipShopVo::thing;
  // The offer is captured by value, since the player confirms after the reply that brought it is
  // gone.
  shown->onEnter = {tip().get(), [offer] { CallSDK(offer); }};
  shown->shopmall = makeFrom<Base_shop_mall>({{"fpid", offer["fpid"].text()},
                                              {"award", offer["awards"].text()},
                                              {"info", offer["name"].text()},
                                              {"price", offerPrice(offerButtonText(offer))}});
  tellOrOpen("TipShopShow",
             {.parent = container(Layer::FrontTop), .data = shown});  // above the mall, where the player may lack gold for other goods
}

int TipShopBuyItem(const std::string& entry, bool isTipBuy) {
  // Drops the count: "i_1045:3" becomes "i_1045". Only the four codes below can lead to an offer.
  const std::string code = entry.substr(0, entry.find(':'));
  if (code != "i_1045" && code != "gold" && code != "idolbadge" && code != "iron") return 0;
  const bool isShopOpen = OpenFunc::IsOpen(BtnFuncCellType::s商店);
  // Gold is settled before the offer is looked up: with the shop locked the result is 0, and the
  // player is told only if isTipBuy is set.
  if (code == "gold" && !isShopOpen) return isTipBuy ? (tip()->ViewSys(say("Purse/fewMaterials")), 0) : 0;
  const int offer = shortfallOffer(code);
  // A silent call ends here and returns the offer without looking at the lock, except for gold,
  // which was handled above.
  if (!offer || !isTipBuy) return offer;
  const std::string name = severalOf(entry);
  if (!isShopOpen) {
    tip()->ViewSys(say("Purse/notEnough", name));
    return 0;
  }
  const auto question = make<TipDialogVo>();
  question->content = say("Bag/askBuyMissing", name);
  question->isAnswer = question->isShowMoreBtn = true;
  question->onEnter = {
      tip().get(), [offer] {
        api(tip().get(), "ShopMall.openAlone", {{"bsmid", offer}}, [](const Json& reply) { showOffer(reply["shopMallItem"]); });
      }};
  tip()->ViewDialog(question);
  // The id means that the question was put to the player, not that anything was bought.
  return offer;
}

int TipShoBuyItemS(const std::string& costs, bool isTipBuy) {
  // Costs that the player can pay, or that have no offer, count as 0 and the search goes on. It
  // stops at the first offer, so at most one question is opened.
  for (const std::string& entry : split(costs))
    if (const int offer = ItemPort::Holds(entry) ? 0 : TipShopBuyItem(entry, isTipBuy)) return offer;
  return 0;
}

bool ItemBuySelf(int iid, int numGoup, Reply then) {
  const Ref<Base_item> item = ItemPort::Find(iid);
  // An unknown item is treated like one without a price: nothing opens.
  if (!item || item->cost.empty()) return false;
  const auto purchase = make<TipBuyVO>();
  purchase->item = "i_" + text(iid) + ":" + text(numGoup);
  purchase->price = item->cost;
  // The number comes from the window and may differ from numGoup, which only sets what the window
  // is opened with: 5 of item 1001 give "i_1001:5".
  purchase->CB_Buy = {tip().get(), [iid, then](int num) {
                        // A caller's own callback replaces the standard message about the
                        // purchase.
                        api(tip().get(), "Item.BuyItem", {{"iid", iid}, {"num", num}},
                            [then](const Json& reply) { then ? then(reply) : tip()->ViewSys(say("Popups/bought")); });
                      }};
  OpenUI("TipBuy", {container(Layer::FrontTop), purchase, true});
  return true;
}

// True means that an offer was found and the question is open. On false, the player may still have
// been told why.
static const Answer offersWhatLacks{offerShortfall, [](const std::string& entry) { return TipShopBuyItem(entry, true) != 0; }};

}  // namespace bag
