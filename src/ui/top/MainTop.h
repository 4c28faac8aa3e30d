// The top bar with the player's currencies. A screen adds the currency that it uses with SetMoneyTypeDic, and removes it as it closes.
#pragma once
#include <map>

#include "data/player/User.h"
#include "engine/interface/blocks.h"
#include "ui/widgets/SortRow.h"

class MainTop : public SortRow {
 public:
  static inline Ref<MainTop> instances;

  static void SetMoneyTypeDic(int key, bool isAdd);
  static int GetMoneyTypeDic(int key) { return count(_MoneyTypeDic, key); }
  static int GetMoneyShowHideDic(int key) { return count(_MoneyShowHideDic, key); }

  // The bar's entries, and what each shows now.
  enum Entry { Spar, Gold, Third, Fourth };
  struct Money {
    int key = 0;  // the currency's key in SetMoneyTypeDic; 0: shown if no screen has added another
    std::string code;
    bool plus = true;  // has a button to get more
  };
  static Money shown(Entry entry);
  static std::string pictureFor(std::string_view code);

  Ref<Text> txt_lv, txt_name, txt_vipLv;
  Ref<SceneObject> tranIcon, btn_FirstRecharge, img_Bg;
  Ref<Pill> spar, gold, third, fourth;
  void upDataUI();
  void SetHeadIcon();
  static void SetDelayMoney(bool delay);  // true: gold and rubies keep their old amounts until their prize was shown
  static bool delays(std::string_view code) { return IsDelay && (code == "gold" || code == "spar"); }
  Ref<SceneObject> GetTransByT(int type) const;  // the pill to which the icons of gains fly. type: 1 rubies, else gold
  void PlayAnim_Icon(int type);

  // Asks the player whether to go to where this currency is earned. False: there is no such page, or it is open.
  static bool offerMore(std::string_view code);
  void ClickSpar();
  void ClickIcon(int index);
  void ClickAddAction();
  void ClickAddGuild();
  void BuyAction();

  void onCreate() override;
  void onDestroy() override;

  // --- not used by the game yet
  static void SetMoneyShowHideDic(int key, bool isHide);
  static void SetShowHideBtnAll(bool isShow);
  void TopBgHandle(bool isShow) { ::show(img_Bg, isShow); }
  Ref<SceneObject> GetTransformByIndex(int index) const { return index == 1 && gold ? Ref<SceneObject>(&gold->object()) : nullptr; }

 private:
  using Counts = std::map<int, int>;
  static int count(const Counts& counts, int key);
  static void change(Counts& counts, int key, bool more);
  static inline Counts _MoneyTypeDic, _MoneyShowHideDic;
  static inline bool IsDelay = false;
};

// Questions to the currencies' features. Nobody answers manorOpen and actionPurchases in this game: their defaults hold.
extern Question<bool()> shopOpen, manorOpen;
extern Question<void()> dressPieces, shovels, stopWalking;
struct ActionPurchases {  // today's purchases of provisions
  int made = 0, allowed = 0;
};
extern Question<ActionPurchases()> actionPurchases;
