// Gifts on sale for a limited time: packs for a new level or a lack of gold, limited gifts, and the pass with its two tracks.
#pragma once
#include "data/shops/offers.h"
#include "framework/port.h"

struct CommonCellData;

namespace gifts {

struct UserHandBuyData : Object {
  int id = 0, stime = 0, etime = 0, type = 0, buy = 0, index = 0;
  float price = 0;
  std::string award, name, tabtxt, cost, fpid, info2, position;
  std::string info, model, pic;  // pictures of the title, the main prize and the background
  std::string ctype;             // "recharge": it is paid with money
  std::string recharge_value;    // its worth, such as "spar:500"
};

class Port_HandBuy : public Port {
 public:
  Records<UserHandBuyData, &UserHandBuyData::id> userhandBuyData;
  int packid = -1;  // the pack to show in a popup; -1: none
  bool needSee = false;
  void LoadUserData(const Json& packs);
  void SetNeedSee(const Json& push);
  void RechargePackPop(const Json& id);
  void ApiUseMaterial(const Ref<CommonCellData>& lacking);
  void SetStrMaterial(const std::string& code);
};

class Port_LimitGift : public Port {
 public:
  std::vector<int> loginRed;  // the groups of gifts that are already known
  int endTime = -1;
  Event<> OnValueChanged, OnNewChargeCallBack;
  Event<int> OnEndTimeNew;
  Port_LimitGift();
  void LoadUserData(const Json& records);
  void LoadOpen(const Json& groups);
  void LoadTime(int time);
  bool IsOpen() const { return isOpen || !list.empty(); }
  void SetLoginOpen() { isOpen = false; }
  const std::vector<Ref<User_charge_gift>>& GetListUserChargetGift() const { return list; }

 private:
  bool UpdateRedData(int group);  // returns true if the group is new
  std::vector<Ref<User_charge_gift>> list;
  bool isOpen = false;
};

class TargetRewardPort : public Port {
 public:
  int cur = 0, total = 0;
  int et = 0, tiers = 0;  // end of the season; number of tiers reached
  bool last = false;      // prizes of earlier seasons are left to collect
  std::string name;
  Ref<User_target_gift> user_Target_Gift = make<User_target_gift>();
  std::vector<std::string> CGiftSdkKey;
  Event<> onTargetReward;
  TargetRewardPort();
  void LoadData(const Json& event);
  void LoadCGiftSdkKey(const Json& products);
};

}  // namespace gifts
