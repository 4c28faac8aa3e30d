// What the player has of what he spends. Screens count a currency in when they show it and out when they go; the bar, and the
// pills of the page in front, follow.
#pragma once
#include <map>

#include "engine/interface/blocks.h"
#include "data/player/User.h"

class MainTop : public Component {
 public:
  static inline Ref<MainTop> instances;  // the live one

  static void SetMoneyTypeDic(int key, bool isAdd);
  static int GetMoneyTypeDic(int key) { return count(_MoneyTypeDic, key); }
  static void SetMoneyShowHideDic(int key, bool isHide);
  static int GetMoneyShowHideDic(int key) { return count(_MoneyShowHideDic, key); }
  static void SetShowHideBtnAll(bool isShow);  // every entry

  // An entry: what it shows now.
  enum Entry { Spar, Gold, Third, Fourth };
  struct Money {
    int key = 0;           // the currency that was counted in; 0: the usual one
    std::string code, amount;
    bool plus = true;
  };
  static Money shown(Entry entry);
  static std::string pictureFor(std::string_view code);

  Ref<Text> txt_lv, txt_name, txt_vipLv;
  Ref<SceneObject> tranIcon, btn_FirstRecharge;
  Ref<Pill> spar, gold, third, fourth;
  void upDataUI();
  void SetDelayMoney(bool delay) { IsDelay = delay; }  // gold and gems wait until their prize was shown
  Ref<SceneObject> GetTransByT(int type) const;        // where flying icons go
  void PlayAnim_Icon(int type);

  void ClickSpar();
  void ClickIcon(int index);
  void ClickAddAction();
  void ClickAddGuild();
  void BuyAction();

  void onCreate() override;
  void onDestroy() override;

 private:
  using Counts = std::map<int, int>;
  static int count(const Counts& counts, int key);
  static void change(Counts& counts, int key, bool more);
  static void redraw();
  static inline Counts _MoneyTypeDic, _MoneyShowHideDic;
  bool IsDelay = false;
};

// Where screens of a currency's kind are, for its plus button.
extern Question<bool()> shopOpen, manorOpen;
extern Question<void()> dressPieces, shovels, stopWalking;
struct ActionOffer {
  int left = 0;  // purchases
  std::string cost;
  int action = 0;
};
extern Question<ActionOffer()> actionOffer;
