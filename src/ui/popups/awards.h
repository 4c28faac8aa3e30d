// The data of popups that show awards.
#pragma once
#include "ui/cells/CommonCell.h"

struct Base_pet;
class User_pet;

struct TipAwardShopCellVo : Object {  // one hero's cards from a box
  Ref<Base_pet> basePet;
  Ref<User_pet> userPet;
  int num = 0, oldNum = 0;  // num: drawn; oldNum: held before
  int index = 0;            // its place in the award text
  bool isPlayCardAnim = true, isNew = false;
};
// Returns the cards of the heroes in an award text. areStored: the player's records include them already.
std::vector<Ref<TipAwardShopCellVo>> drawnCards(const std::string& awards, bool areStored = true);

// "TipAwardShop": a box opens, and its cards come out one by one.
struct TipAwardShopVo : Object {
  std::vector<Ref<TipAwardShopCellVo>> listVo;
  int boxType = 0;  // the box's quality
  Callback<> closeCB;
  int totalNum = 0, curNum = 0;       // totalNum: how often the draw can be changed; curNum: how often it was changed
  int boxId = 0, CellId = 0;          // boxId: the item; CellId: the shop's offer
  std::string txt_again, txt_again5;  // empty: no such button
  int numAgain5 = 5;
  bool hasOffer = false;     // the box is from a shop, so te and teAd are valid
  int64_t te = 0, teAd = 0;  // server times: before te, the buttons are hidden; before teAd, they can't be used
  Callback<int> CB_BUY;
  bool isChange = true, isShowCloseBtn = false;
};

// "TipInBag": awards of which some are still locked.
struct TipInBagVO : Object {
  explicit TipInBagVO(std::string award = {}, std::string awardLock = {}, std::string info = {})
      : award(std::move(award)), awardLock(std::move(awardLock)), info(std::move(info)) {}
  std::string award, awardLock, info;
  bool isGained = false;  // shows the popup of awards afterwards
  Callback<> closeCB;
};

// "TipItemBag": awards, and a question about them.
struct TipItemBagVO : Object {
  explicit TipItemBagVO(std::string award = {}, std::string info = {}) : award(std::move(award)), info(std::move(info)) {}
  std::string award, info;
  std::string strBtnEnter, strBtnBack, strBtnEnterTip;         // without strBtnBack there is no such button
  Callback<Ref<Text>, Ref<CommonCell>, int> actionUpdataCell;  // gets the line below the cell, the cell, and its index
  Callback<> actionClose, actionEnter;
  int panelType = 0;  // 1: for gems
  bool isShowNum = true;
};

// "TipAwardsDrop" and "TipAwardsDropV2": pieces of an award fly to the bar of currencies.
struct TipAwardsDropVO : Object {
  std::string awards;
  Ref<SceneObject> transSpawn, transGround;
  float heighSpawnMax = 50, heighSpawnMin = 42, velocitySpawn = 15, gravityScale = 20;  // for pieces that are thrown
  float flyingSpeed = 40, flyingDelay = 2;
  int dropPosType = 0;           // no effect: the pieces fly to the bar that the player sees
  int goldLow = 3, goldMax = 5;  // number of pieces: at least goldLow, and fewer than goldMax
  bool randFlyingSpeed = false, randTime = false, randCreate = false, isPlayOverAnim = false;
  int startSound = -1, overSound = -1;
};

void showBoxContents(const std::string& award, const std::string& info);  // of a chest that the player can't open now
void showInBag(const Any& data, Callback<> closeCB = {});                 // data: an award text, or a TipInBagVO
void showItemBag(const Ref<TipItemBagVO>& vo);
void showMonsterAward(const std::string& award);

// "TipAwardAsk": shows what the player would get, and asks whether to go on.
struct TipAwardAskVO : Object {
  std::string title1, title2, award, btnBackName, btnEnterName;
  Callback<> cb_ClickBack, cb_ClickEnter;
  bool isShowHas = true;
};
