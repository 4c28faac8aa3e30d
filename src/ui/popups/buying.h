// What the popups that buy, sell and exchange are opened with.
#pragma once
#include "engine/scene/scene.h"
#include "services/Language.h"

struct Base_cost_get;
struct Base_item;
struct Base_pet;
struct Base_shop_mall;
class User_pet;

// "TipBuy": how many batches at a fixed price. Whoever opens it sends the request.
struct TipBuyVO : Object {
  std::string name, info;  // empty: the item's own
  std::string price;       // of one batch, "spar:50"
  int numMax = 99;
  Any originData;    // what a cell shows, instead of item
  std::string item;  // one batch, "i_1048:5"
  bool isShowItemNum = true, isChangeNum = true;
  bool isTipNoBuy = true;  // he must have the price
  Callback<> CB_Close;
  Callback<int> CB_ChangeNum, CB_Buy;
};

// "TipBuyExchange": one offer for a currency.
struct TipBuyExchangeVo : Object {
  bool isShowToggle = false, toggleIsOn = false;
  std::string toggleStr;        // empty: "Don't ask again"
  Callback<bool> toggleChange;  // told when the popup goes
  std::string name;
  float price = 0;
  bool isPrice_X_num = true;  // the price is that of one of the cell's count
  std::string moneyType = "spar";
  Callback<> onCancel, onSuccess;
  Callback<const Ref<SceneObject>&> onBuy;  // set: it checks, buys and closes the popup itself
  Any originData;                           // what a cell shows, or anything that it can be made of
  int num = 0, baseId = 0, tableType = 2;
  bool showAwardList = true;
};

// "TipCostGet": more attempts of a daily mode, for rubies or for an item.
struct TipCostGetVo : Object {
  enum { overview, buying, using_ };
  Ref<Base_cost_get> baseCostGet;
  int status = overview;
  Callback<> onCancel, onSuccess;
  int canBuyNum = 0, buyNum = 0;        // purchases left today, and made
  int dcid = -1;                        // of a daily stage
  TextId title = "Purse/moreAttempts";  // says what is bought
};

// "TipShopShow": one offer of the mall.
struct TipShopVo : Object {
  enum { heroCard = 1, thing };
  int ShowType = heroCard;
  Callback<const Any&> onEnter;
  Any onEnterObj;  // a number is how many of the offer are bought
  Ref<Base_shop_mall> shopmall;
};

// "TipCardpShow": universal shards become what a hero lacks for his next grade.
struct TipCardpShowVo : Object {
  Ref<Base_pet> pet;
  Ref<Base_item> bItem;
  Ref<User_pet> uPet;
};

struct TipBuySkillDialogVo : Object {  // "TipBuySkillDialog"
  Callback<> OnClickVIP, OnClickBuySkill;
};

struct TipLvUpVO : Object {  // "TipLvUp": several levels at once?
  explicit TipLvUpVO(int lvL = 0, int lvR = 0, std::string cost = {}, Callback<> cbEnter = {})
      : lvL(lvL), lvR(lvR), strCost(std::move(cost)), CB_Enter(std::move(cbEnter)) {}
  int lvL, lvR;
  std::string strCost;  // as it is shown
  Callback<> CB_Enter;
};

// Rubies go only when he says yes, any other currency without a question.
constexpr int smallChange = 50;                           // so many go unasked for one more try of what he does often
bool isDear(const std::string& price, double times = 1);  // more rubies than that: of several, or of a part
void askIfDear(const std::string& question, const std::string& price, Callback<> then);  // one more try
// What stays his. note: what else he should know, such as how it comes free.
void askToBuy(const std::string& name, const std::string& price, Callback<> then, const std::string& note = "");
void askToRaise(const std::string& building, const std::string& price, const std::string& note, Callback<> then);
