// What the player has of what he spends. Screens count a currency in when they show it and out when they go; the bar, and the
// pills of the page in front, follow.
#pragma once
#include <map>

#include "data/player/User.h"
#include "engine/interface/blocks.h"
#include "ui/widgets/SortRow.h"

class MainTop : public SortRow {
 public:
  static inline Ref<MainTop> instances;  // the live one

  static void SetMoneyTypeDic(int key, bool isAdd);
  static int GetMoneyTypeDic(int key) { return count(_MoneyTypeDic, key); }
  static int GetMoneyShowHideDic(int key) { return count(_MoneyShowHideDic, key); }

  // An entry: what it shows now.
  enum Entry { Spar, Gold, Third, Fourth };
  struct Money {
    int key = 0;  // the currency that was counted in; 0: the usual one
    std::string code;
    bool plus = true;  // a way to more of it
  };
  static Money shown(Entry entry);
  static std::string pictureFor(std::string_view code);

  Ref<Text> txt_lv, txt_name, txt_vipLv;
  Ref<SceneObject> tranIcon, btn_FirstRecharge, img_Bg;
  Ref<Pill> spar, gold, third, fourth;
  void upDataUI();
  void SetHeadIcon();
  static void SetDelayMoney(bool delay);  // gold and rubies wait until their prize was shown, here and on a page
  static bool delays(std::string_view code) { return IsDelay && (code == "gold" || code == "spar"); }
  Ref<SceneObject> GetTransByT(int type) const;  // where flying icons go
  void PlayAnim_Icon(int type);

  // He is asked whether to leave for where the currency is won. False: no one place is known for that, or he is there.
  static bool offerMore(std::string_view code);
  void ClickSpar();
  void ClickIcon(int index);
  void ClickAddAction();
  void ClickAddGuild();
  void BuyAction();

  void onCreate() override;
  void onDestroy() override;

  // --- nothing in the game asks these yet
  static void SetMoneyShowHideDic(int key, bool isHide);
  static void SetShowHideBtnAll(bool isShow);  // every entry
  void TopBgHandle(bool isShow) { ::show(img_Bg, isShow); }
  Ref<SceneObject> GetTransformByIndex(int index) const { return index == 1 && gold ? Ref<SceneObject>(&gold->object()) : nullptr; }

 private:
  using Counts = std::map<int, int>;
  static int count(const Counts& counts, int key);
  static void change(Counts& counts, int key, bool more);
  static inline Counts _MoneyTypeDic, _MoneyShowHideDic;
  static inline bool IsDelay = false;
};

// Where screens of a currency's kind are, for its plus button.
extern Question<bool()> shopOpen, manorOpen;
extern Question<void()> dressPieces, shovels, stopWalking;
struct ActionPurchases {  // of today
  int made = 0, allowed = 0;
};
extern Question<ActionPurchases()> actionPurchases;
