/*
 * Decides whether a purchase needs a question first, and asks it. The price's kind, and in
 * askIfDear also its amount, choose between running the callback at once and handing it to a tip
 * to run after the answer.
 */
#include "ui/popups/buying.h"

#include "data/columns.h"
#include "data/general.h"
#include "data/heroes/User_pet.h"
#include "data/items/User_item.h"
#include "data/shops/goods.h"
#include "engine/interface/blocks.h"
#include "services/Language.h"
#include "ui/func/Func.h"
#include "ui/tips/TipPort.h"

// Keeps the offer as the Json it came as, without turning it into a particular type.
static bool readOffer(Any& to, const Json& award) {
  to = award;
  return true;
}

DESCRIBE("TipBuyVO", TipBuyVO, void, name, info, price, numMax, item, isShowItemNum, isChangeNum, isTipNoBuy);
DESCRIBE("TipBuyExchangeVo", TipBuyExchangeVo, void, isShowToggle, name, price, isPrice_X_num, moneyType, (originData, readOffer), baseId,
         tableType, showAwardList);
DESCRIBE("TipCostGetVo", TipCostGetVo, void, baseCostGet, status, canBuyNum, buyNum, dcid);
DESCRIBE("TipShopVo", TipShopVo, void, ShowType, shopmall);
DESCRIBE("TipCardpShowVo", TipCardpShowVo, void, pet, bItem, uPet);
DESCRIBE("TipBuySkillDialogVo", TipBuySkillDialogVo, void);
DESCRIBE("TipLvUpVO", TipLvUpVO, void, lvL, lvR, strCost);

static std::string withNote(const std::string& question, const std::string& note) {
  return note.empty() ? question : question + "\n" + note;
}

void askToBuy(const std::string& name, const std::string& price, Callback<> then, const std::string& note) {
  // Other kinds of price are paid without a question. The callback then runs before this function
  // returns, so callers must be ready for both orders.
  if (kindOfEntry(price) != "spar") return then();
  tip()->ViewAnswerGo(withNote(say("Popups/askBuy", Func::MoneyItemToIcon(price, 35), name), note), say("Popups/buy"), std::move(then));
}

// The total must be above smallChange; a total equal to it isn't dear. "spar:50" with times 3 is
// compared as 150.
bool isDear(const std::string& price, double times) { return kindOfEntry(price) == "spar" && countOfEntry(price) * times > smallChange; }

void askIfDear(const std::string& question, const std::string& price, Callback<> then) {
  if (!isDear(price)) return then();
  tip()->ViewAnswer(question, std::move(then));
}

void askToRaise(const std::string& building, const std::string& price, const std::string& note, Callback<> then) {
  // Unlike askIfDear, this asks for even the smallest amount of spar.
  if (kindOfEntry(price) != "spar") return then();
  tip()->ViewAnswer(withNote(say("Popups/askRaise", building, shortNumber(countOfEntry(price))), note), std::move(then));
}
