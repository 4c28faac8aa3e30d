// Activities: events whose days count from the opening of the realm or the creation of the account.
#pragma once
#include "data/activities/IActivityData.h"
#include "data/columns.h"

struct Base_activity : IActivityData {
  static inline const Table<Base_activity> table{"base_activity"};
  int sort = 0, group = 0, sum_start = 0;
  int days = 0;           // the last day of the event
  bool openType = false;  // true: days count from the account's creation
  std::string entrance, time_show, time_s, time_e, time_close, is_activity_sum;
  bool IsEnd() const override { return HowDay() < 0; }
  int HowDay() const override;
};

// An award for recharging or spending a certain sum.
struct Base_activitySum : Object {
  static inline const Table<Base_activitySum> table{"base_activity_sum"};
  int id = 0, sum = 0;
  int aid = 0;  // 1: recharging, 2: spending
  std::string awards;
};

struct User_activity : Object {
  int id = 0, uid = 0, aid = 0, sum = 0;
  std::string gets;  // ids of the steps whose awards were collected
  bool isGet(int sumID) const;
};

struct User_activityAction : Object {
  int id = 0, uid = 0, lastTime = 0;
  std::vector<std::string> status;  // one for each meal
};

struct User_activityBank : Object {
  int id = 0, uid = 0, onceDeposit = 0, onceAward = 0, deposit = 0, income = 0, firstTime = 0;
  bool isReturn = false;
  std::string property;
  std::vector<std::string> awards, status;
  const Json& propertyDataSeven() const { return parts.seven(property); }
  const Json& propertyDataOnce() const { return parts.once(property); }

 private:
  PropertyParts parts;
};

struct Base_activityShop : EventGood {};

using Base_activity_Shop = Base_activityShop;

struct User_activityShop : Object {
  int id = 0, uid = 0;
  int cur = 0;  // purchases made
  int aid = 0;  // id of the good
  Ref<Base_activityShop> baseData;
  void afterRead(const Json&);
};

extern Question<Ref<Base_activityShop>(int id)> activityShopGood;

struct Base_activitySnatch : SnatchGood {
  static inline const Table<Base_activitySnatch> table{"base_activity_snatch"};
};

struct User_activitySnatch : Object {
  int snid = 0, period = 0, num = 0;
  std::string buyUids;
};

struct User_activitySnatchLog : SnatchLog {};

struct Base_activityTreasure : TreasureDraw {
  static inline const Table<Base_activityTreasure> table{"base_activity_treasure"};
};

struct User_activityTreasure : TreasureState {};

struct User_activityTreasureLog : TreasureLog {};

// A poster in the notice of events.
struct Base_noticeAct : Object {
  int id = 0, openlv = 0;
  std::string pic;
  std::string func;  // the feature that it opens
};

struct User_noticeAct : Object {
  int uid = 0, datetime = 0;
  int isAuto = 0;  // 0: the notice opens by itself after the login
};
