// Plans: events that the server announces for a time, and the player's records of them.
#pragma once
#include "data/activities/IActivityData.h"

enum class PlanType {
  P0_Null,
  P1_CostMoney,
  P2_CostSpar,
  P3_LoginIn,
  P4_GetPrize,
  P5_LimitShop,
  P6_DaySign,
  P7_DayCost,
  P8_LuckySpin,
  P9_Logining,
  P10_Costing,
  P11_Bank,
  P12_Egg,
  P13_SpinGame,
  P14_AddUpCost,
  P15_AddUpCostDay,
  P16_SevenDay,
  P17_LimitGift,
  P18_SevenDaySmall,
  P27_ExchangeActivity = 27,
  P30_ExchangeToday = 30,
  P31_ActivityYYNotice,
  P32_ActivityPlan,
  P33_DailyRecharge,
  P34_DailyGift,
  P35_ActivityMoney,
  P36_ActivitySign,
  P37_ActivityPicture,
  P38_ActivityRankList,
  P42_ActivityLinkReserch = 42,
  P43_BoxAD,
  P43_Weekend = 44,
  P46_EyeGame = 46,
  P47_ActivityCrazy,
  P49_SignSelf = 49
};

struct Base_plan : IActivityData {
  int type = 0, btn = 0;
  int o = 0;            // position in the list
  int notime = 0;       // 1: no end
  int status = 0;       // 1: a prize can be collected
  int mainBtnType = 0;  // the tab from which the player opened it
  bool red = false;
  std::string prize, time_s, time_e, info, pic, btntype;
  std::string jump;  // the view to open; empty: the panel of its type
  PlanType GetPlanType() const { return PlanType(type); }
  const std::string& TitleInfo() const { return info; }
  int noTime() const { return notime; }
  int TimeEnd() const { return as<int>(time_e); }
  bool IsOpen() const;
  bool IsEnd() const override;
  int HowDay() const override;
  std::vector<int> btntypes() const { return listOf<int>(btntype); }  // the buttons that list it
  bool IsBtnType(int btnType) const;
  void afterRead(const Json&) { parts.drop(); }
};

struct User_plan : Object {
  int id = 0, uid = 0, pid = 0, sum = 0, ET = 0;
  std::string typeName, sumNote, info;
  std::string property;           // the tiers, one a line
  std::vector<std::string> gets;  // the state of each tier
};

struct Base_planShop : EventGood {};

struct User_planShop : Object {
  int pid = 0, id = 0, uid = 0;
  int cur = 0;  // purchases made
  int aid = 0;  // id of the good
  Ref<Base_planShop> baseData;
  void SetBaseData();
  void afterRead(const Json&) { SetBaseData(); }
};

extern Question<Ref<Base_planShop>(int id)> planShopGood;

struct Base_planSnatch : SnatchGood {
  void SetData(std::string_view line);  // "id#award#price#max#vip"
};

struct User_Plan_Snatch : Object {
  int zoneid = 0, pid = 0, snid = 0, period = 0, num = 0;
  std::string buyUids;
};

struct User_planSnatchLog : SnatchLog {
  int zoneid = 0, pid = 0;
};

struct User_snatch : Object {
  int zoneid = 0, id = 0, uid = 0, today_times = 0, total_times = 0, datetime = 0;
};

struct Base_plan_treasure : TreasureDraw {
  static inline const Table<Base_plan_treasure> table{"base_plan_treasure"};
};

struct User_planTreasure : TreasureState {
  int pid = 0;
};

struct User_planTreasureLog : TreasureLog {
  int pid = 0;
};

// One exchange of a plan: the player gives `left` and gets `right`.
struct Base_ExchangeActivity : Object {
  int pid = 0, index = -1;
  int times = -1;  // -1: no limit
  std::string left, right;
  static List<Base_ExchangeActivity> stepsOf(const Base_plan& plan);
};

struct User_plan_ExchangeData : Object {
  int pid = 0, uid = 0, status = 0;
  int id = 0;   // the exchange's index
  int num = 0;  // exchanges made
};

// Lines of the two rankings by rubies bought or spent. They arrive in order, and the page counts the ranks.
struct CrazyRankRecUser_VO : Object {
  int id = 0, uid = 0, num = 0, rank = 0;
  std::string name, value;
};

struct ActivRankRecUser_VO : Object {
  int rank = 0;
  std::string name, value;
};

struct ActivRankRecAward_VO : Object {
  int minrank = 0, maxrank = 0, minspar = 0, type_charge = 0;
  std::string award;
};
