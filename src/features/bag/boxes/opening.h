// Opening boxes, and buying what the player lacks. What a reply changes has reached the bag before any of this is told.
#pragma once
#include "data/items/User_item.h"
#include "engine/core/question.h"
#include "net/api.h"
#include "ui/popups/buying.h"

struct TipAwardShopVo;

namespace bag {

// --- boxes

struct BoxOpening {
  Callback<int, int> overrideOpenBoxAward = {}, overrideOpenBoxAward2 = {};  // of a box of cards, and of any other: its id and how many
  Reply buyCallBack = {};
  bool useOpenBoxAward2 = true;  // other boxes are opened too
  Callback<> closeCB = {};
};
// True: the first thing that the reply brought is a box, which is opened.
bool OpenBoxAwards(const Json& reply, int num, const BoxOpening& how = {});
void OpenBoxAward(int iid, int num, Callback<> closeCB = {});  // of cards
// then: with what was drawn, which holds no cards where the box held none
void openCards(int iid, int num, Callback<const Ref<TipAwardShopVo>&, const Json&> then);
void OpenBoxAward2(int iid, int num, Callback<> closeCB = {});
void OpenBoxSelectAward(const Json& parameters, Reply then);

// One of what a choose-one box offers.
struct OptionalBoxSelectCellVO : Object {
  std::string userData;   // as an entry of an award
  int id = 0, index = 0;  // index: by which the server knows it
};
std::vector<Ref<OptionalBoxSelectCellVO>> choicesOf(const Base_item& box);

// --- what he lacks

extern Question<int(const std::string& code)> shortfallOffer;     // the id of the mall's offer that sells just this; 0: none
extern Question<std::string(const Json& offer)> offerButtonText;  // of an offer as the server tells it
// The offer's id, or 0. isTipBuy: he is asked whether he wants it, or told why he can't have it.
int TipShopBuyItem(const std::string& entry, bool isTipBuy);
int TipShoBuyItemS(const std::string& costs, bool isTipBuy);  // for the first that he can't pay
std::string offerPrice(std::string_view buttonText);          // "#spar|30#50" is "spar:50"

bool ItemBuySelf(int iid, int numGoup, Reply then = {});  // false: it has no price

}  // namespace bag
