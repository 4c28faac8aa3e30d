// Opening boxes, and buying what the player lacks. Callbacks run once the bag holds what the reply has changed.
#pragma once
#include "data/items/User_item.h"
#include "engine/core/question.h"
#include "net/api.h"
#include "ui/popups/buying.h"

struct TipAwardShopVo;

namespace bag {

// --- boxes

struct BoxOpening {
  // Called instead of OpenBoxAward for a box of cards, and of OpenBoxAward2 for any other, with the box's id and the number.
  Callback<int, int> overrideOpenBoxAward = {}, overrideOpenBoxAward2 = {};
  Reply buyCallBack = {};
  bool useOpenBoxAward2 = true;  // false: only boxes of cards are opened
  Callback<> closeCB = {};
};
// Opens the box that a reply has brought. False: the first thing in the reply isn't a box.
bool OpenBoxAwards(const Json& reply, int num, const BoxOpening& how = {});
void OpenBoxAward(int iid, int num, Callback<> closeCB = {});  // a box of cards
// Opens boxes of cards without showing them. `then` gets the cards, or an empty list if the box held none.
void openCards(int iid, int num, Callback<const Ref<TipAwardShopVo>&, const Json&> then);
void OpenBoxAward2(int iid, int num, Callback<> closeCB = {});
void OpenBoxSelectAward(const Json& parameters, Reply then);

// A choice in a choose-one box.
struct OptionalBoxSelectCellVO : Object {
  std::string userData;   // what the player gets, such as "i_1001:1"
  int id = 0, index = 0;  // index: the server's number for this choice
};
std::vector<Ref<OptionalBoxSelectCellVO>> choicesOf(const Base_item& box);

// --- what the player lacks

extern Question<int(const std::string& code)> shortfallOffer;     // the id of the mall's offer that sells only this; 0: none
extern Question<std::string(const Json& offer)> offerButtonText;  // offer: as the server sent it
// Returns the id of the offer that sells this, or 0. isTipBuy: also asks whether to buy it, or says why that isn't possible.
int TipShopBuyItem(const std::string& entry, bool isTipBuy);
int TipShoBuyItemS(const std::string& costs, bool isTipBuy);  // returns the first offer for a cost that the player can't pay
std::string offerPrice(std::string_view buttonText);          // "#spar|30#50" becomes "spar:50"

bool ItemBuySelf(int iid, int numGoup, Reply then = {});  // false: the item has no price

}  // namespace bag
