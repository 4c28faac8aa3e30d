// The data of popups that buy, sell and exchange.
#pragma once
#include "engine/scene/scene.h"
#include "services/Language.h"

struct Base_cost_get;
struct Base_item;
struct Base_pet;
struct Base_shop_mall;
class User_pet;

// "TipBuy": asks how many batches to buy at a fixed price. The caller sends the request.
struct TipBuyVO : Object {
  std::string name, info;  // empty: the item's own
  std::string price;       // of one batch, "spar:50"
  int numMax = 99;
  Any originData;    // a CommonCellData that the cell shows instead of `item`
  std::string item;  // one batch, "i_1048:5"
  bool isShowItemNum = true, isChangeNum = true;
  bool isTipNoBuy = true;  // refuses if the player can't pay
  Callback<> CB_Close;
  Callback<int> CB_ChangeNum, CB_Buy;
};

// "TipBuyExchange": one offer for a currency.
struct TipBuyExchangeVo : Object {
  bool isShowToggle = false, toggleIsOn = false;
  std::string toggleStr;        // empty: "Don't ask again"
  Callback<bool> toggleChange;  // called as the popup closes
  std::string name;
  float price = 0;
  bool isPrice_X_num = true;  // the price is for one: it is multiplied by the cell's count
  std::string moneyType = "spar";
  Callback<> onCancel, onSuccess;
  Callback<const Ref<SceneObject>&> onBuy;  // if set, it checks, buys and closes the popup itself
  Any originData;                           // a cell's data, or anything that a cell can show
  int num = 0, baseId = 0, tableType = 2;
  bool showAwardList = true;
};

// "TipCostGet": more attempts of a daily mode, for rubies or for an item.
struct TipCostGetVo : Object {
  enum { overview, buying, using_ };
  Ref<Base_cost_get> baseCostGet;
  int status = overview;
  Callback<> onCancel, onSuccess;
  int canBuyNum = 0, buyNum = 0;        // canBuyNum: purchases left today; buyNum: made today
  int dcid = -1;                        // the id of a daily stage
  TextId title = "Purse/moreAttempts";  // says what is bought
};

// "TipShopShow": one offer of the mall.
struct TipShopVo : Object {
  enum { heroCard = 1, thing };
  int ShowType = heroCard;
  Callback<const Any&> onEnter;
  Any onEnterObj;  // a number: how many are bought
  Ref<Base_shop_mall> shopmall;
};

// "TipCardpShow": exchanges universal shards for those that a hero's next grade still needs.
struct TipCardpShowVo : Object {
  Ref<Base_pet> pet;
  Ref<Base_item> bItem;
  Ref<User_pet> uPet;
};

struct TipBuySkillDialogVo : Object {  // "TipBuySkillDialog"
  Callback<> OnClickVIP, OnClickBuySkill;
};

struct TipLvUpVO : Object {  // "TipLvUp": asks whether to gain several levels at once
  explicit TipLvUpVO(int lvL = 0, int lvR = 0, std::string cost = {}, Callback<> cbEnter = {})
      : lvL(lvL), lvR(lvR), strCost(std::move(cost)), CB_Enter(std::move(cbEnter)) {}
  int lvL, lvR;
  std::string strCost;  // as it is shown
  Callback<> CB_Enter;
};

// These ask before they spend rubies. Any other currency is spent without a question.
constexpr int smallChange = 50;                           // the most rubies that are spent without a question
bool isDear(const std::string& price, double times = 1);  // true: `times` the price is more rubies than smallChange
void askIfDear(const std::string& question, const std::string& price, Callback<> then);  // asks only if the price is dear
// Ask before the player buys something lasting. note: what else to know, such as how to get it for free.
void askToBuy(const std::string& name, const std::string& price, Callback<> then, const std::string& note = "");
void askToRaise(const std::string& building, const std::string& price, const std::string& note, Callback<> then);
