// The carnival's screen: large ("ActivityCrazy_new"), with rankings ("ActivityCrazyRanked"), or a panel of the events hub
// ("ActivityCrazy").
#pragma once
#include "data/activities/Base_plan.h"
#include "features/carnival/Port_Seven.h"
#include "net/api.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks.h"
#include "ui/screens.h"

namespace carnival {

struct CrazyRankRechargeVo : Object {
  Ref<Base_plan> _bplan;
  int day = 0;  // 0: the whole event
};

// The player's own score and rank on a day; day 0 is the whole event.
struct UserRankListData : Object {
  int days = 0, num = 0, rank = 0;
};

struct Offer {
  Ref<Base_seven> tab;
  int index = 0, newPrice = 0, oldPrice = 0;
  int Limit = 0, cur = 0;   // how many the player may buy, and has bought
  int stock = 0, sold = 0;  // the realm's stock, and how many are sold; stock 0: unlimited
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
  bool isRanked = false;  // the second carnival, with rankings
  Ref<SceneObject> obj_heroModel, obj_rank, obj_rank_right;
  std::vector<Ref<HeroModel>> heroModels;
  Ref<Text> txtHero, txt_day_score, txt_rank, txt_rank_btn, txt_rank_total;
  Ref<Button> btnDayRanking;
  Ref<Text> txtFlock, txtEach, txtTime, txtName, txtInfo;
  Ref<TableView> activityCrazyPanelO, activityCrazyPanelT;  // the lists of tasks and of offers

  void OnBeforeShow() override;
  void renew() override { GetUpdateData(); }
  void SetData(const Ref<Base_plan>& plan);  // opens it as a panel of the events hub
  void OnClickChangePage(int day, const Ref<Base_plan>& plan, int tab);
  void OnChangeDay(int index);
  void SelectTab(int index);
  void OnClickCallback(int box);
  void OnClickLook(int shown);
  void OnClickOpenDayRanking() { openRanking(pageInt); }
  void OnClickOpenTotalRanking() { openRanking(0); }

 private:
  void GetUpdateData();
  void GetData();
  void showBoxes();
  void showHero();
  void showRanks();
  void openRanking(int day);
  std::string badgeName() const { return isRanked ? "seven2" : "seven"; }
  std::string dayPath(int day) const;
  std::string tabPath(const Base_seven& tab) const;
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
  std::vector<Ref<UserRankListData>> listUserRanks;
  Ref<SceneObject> tipBuyPanel;
  bool bSevenActivity = true;
  int pageInt = -1, selectTabIndex = 0, openDay = 0, shownHero = 0;
};

}  // namespace carnival
