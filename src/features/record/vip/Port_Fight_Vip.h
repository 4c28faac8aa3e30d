// How many more battles the player can run automatically or at the highest speed. The server keeps the counts.
#pragma once
#include <map>

#include "data/table.h"
#include "framework/DataBind.h"

struct Base_Fight_Vip : Object {
  static inline const Table<Base_Fight_Vip> table{"base_fight_vip"};
  int id = 0, type = 0;
  std::string cost, pic, info;
};

struct User_Fight_Vip : Object {
  enum { autoFight = 1, speed3, unlimited };
  int id = 0, vid = 0, type = 0, uid = 0, num = 0;
  int te = 0;                    // for `unlimited`, when it ends; for others, when they can be bought again
  bool isUpdateNewData = false;  // new data was requested after that time
  Ref<Base_Fight_Vip> base_Fight_Vip() const { return Base_Fight_Vip::table.find(vid); }
};

class Port_Fight_Vip : public ClassDataBind {
 public:
  static constexpr float FightCancleTime = 3;  // seconds into a fight; auto battle or speed 3 costs no use if switched off by then
  std::vector<Ref<User_Fight_Vip>> user_Fight_Vips;
  Reactive<int> currentAutoTimes, currentSpeed3Times;  // -1: unlimited
  bool isInType3 = false;

  Port_Fight_Vip();
  void Reset() override;
  void HandlerFightVip(const Json& list);
  void HandlerFightVipCell(const Json& cell);
  Ref<User_Fight_Vip> ofType(int type) const;
  static bool isFree4Auto();  // whether the player has come far enough in the story for free auto battles
  bool isAutoFight() const { return isInType3 || isFree4Auto(); }

  void FightStartUseAuto(Callback<> action, Callback<> onCompleted);  // runs the action twice a second for FightCancleTime
  bool CancleAutoUse();                                               // false: there was no countdown
  void ApplySetting(const std::string& types, Callback<> callBack, Callback<> errorCallBack = {});
  void CellBuy(int type, Callback<> callBack);

 private:
  struct Countdown {
    Callback<> action, onCompleted;
    float passed = 0;
    int ticks = 0;
  };
  void ToUpdateData();
  void UpdateData();
  void countDown();
  void publish();
  std::vector<Countdown> countdowns;
};
