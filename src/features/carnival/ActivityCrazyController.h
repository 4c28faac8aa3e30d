// The carnival's screen, in its big form ("ActivityCrazy_new") and in that of the hub of events ("ActivityCrazy").
#pragma once
#include "data/activities/Base_plan.h"
#include "features/carnival/Port_Seven.h"
#include "net/api.h"
#include "ui/blocks.h"
#include "ui/screens.h"

namespace carnival {

// One discounted offer.
struct Offer {
  Ref<Base_seven> tab;
  int index = 0, newPrice = 0, oldPrice = 0;
  int Limit = 0, cur = 0;   // for him
  int stock = 0, sold = 0;  // for the whole realm; stock 0: no end
  std::string awards, Name;
};

class MRXGCell : public Component {
 public:
  Ref<CellItemList> awards;
  Ref<Text> txtName, txtPrice, txtBtnPrice, txtLimitBuy, txtLeft, discount;
  Ref<Button> btn_buy;
  Callback<> buy;
  void setData(const Offer& offer, bool isBig, bool isOver);
  void OnClickBuy() { buy(); }
};

class ActivityCrazyController : public ViewController {
 public:
  Ref<Tabs> btnTab, tabController;  // days, and the tabs of a day
  Ref<ChestBar> sliderBoxsController;
  Ref<Figure> obj_heroModel;
  Ref<Text> txtFlock, txtTime, txtName, txtInfo;
  Ref<TableView> activityCrazyPanelO, activityCrazyPanelT;  // tasks, and offers

  void OnBeforeShow() override;
  void OnClickChangePage(int day, const Ref<Base_plan>& plan, int tab);
  void OnChangeDay(int index);
  void SelectTab(int index);
  void OnClickCallback(int box);

 private:
  void GetUpdateData();
  void GetData();
  void showBoxes();
  void showBadges();
  void seeOffers(const Base_seven& tab);
  bool isComplete(const Base_seven& tab) const;
  bool hasEnded() const;
  void claim(int tab, int line, int pid, Callback<> then);

  void showTasks(const Ref<Base_seven>& tab);
  void showOffers(const Ref<Base_seven>& tab);
  void buy(const Offer& offer);
  void askToBuy(const Offer& offer);
  void sendBuy(const Offer& offer);
  void openStore();
  Ref<User_seven> recordOf(const Base_seven& tab) const;

  Ref<Base_plan> baseData;
  Ref<SceneObject> tipBuyPanel;
  bool bSevenActivity = true;
  int pageInt = -1, selectTabIndex = 0, openDay = 0;
};

}  // namespace carnival
