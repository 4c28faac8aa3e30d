// Two offers: packages for a player's first purchase, and a package that pays out once a day.
#pragma once
#include "data/shops/offers.h"
#include "framework/DataBind.h"
#include "net/api.h"

namespace recharge {

// One day's package for the first purchase.
struct FirstImpulseData : Object {
  int id = 0, day = 0;
  std::string prizes, info;
  std::string setting_data;  // the hero to show: {"hid", "hgrow", "model"}; empty: the one among the prizes
};

class PortFirstChargeAward : public Port {
 public:
  std::vector<Ref<FirstImpulseData>> queueNotSort;
  Json InitJsonData;  // its "chargeKey" is the product's id
  void LoadInit(const Json& init) { InitJsonData = init; }
  void LoadData(const Json& packages);
  Ref<FirstImpulseData> next() const;  // the first one not collected yet; null: none is left
  bool IsHaveItem(std::string_view code) const { return next() && next()->prizes.find(code) != std::string::npos; }
  void getAwardToSever(Reply then) { api("Recharge.GetFirstChargeAwards", Json::members({}), std::move(then)); }
};

class Port_ActivitySecondCharge : public ClassDataBind {
 public:
  Port_ActivitySecondCharge();
  void Reset() override {
    baseData = nullptr;
    sdkInfo = nullptr;
    userData = nullptr;
    onChanged.clear();
  }
  Ref<Base_ActivitySecondCharge> baseData;
  Ref<ACtivitySecondCharge_SDK> sdkInfo;
  Ref<User_ActivitySecondCharge> userData;
  Event<> onChanged;
  void ChangeUser(const Json& offer);
  void ToApi_Open(Reply then = {}) { api("PlanCharge4DailyAw.open", Json::members({}), std::move(then)); }
  void ToApi_Get(Reply then) { api("PlanCharge4DailyAw.getAward", Json::members({}), std::move(then)); }
};

}  // namespace recharge
