// Five stages, some of which open only on certain weekdays. Each has several difficulties and its own number of fights a day.
#pragma once
#include <algorithm>

#include "data/stages/daily.h"
#include "framework/port.h"

class FightStartDailyCopy;

namespace story {

struct User_copy_daily : Object {
  int id = 0, uid = 0, dcid = 0, layer = 0, ispass = 0;
};

struct User_copy_daily_num : Object {
  int id = 0, uid = 0, dcid = 0, buy_num = 0;
  int num = 0;  // fights made today
};

// A daily stage, as its button shows it.
struct DcButtonVo : Object {
  Ref<Base_Copy_Daily> row;
  bool isShow = false;
  std::vector<int> week;  // Sunday is 0
  bool isOpenOn(int weekday) const { return std::ranges::count(week, weekday) > 0; }
};

enum class DifficultyState { Pass, Lock, Idle };

struct DailyCopy_DifficultySort : Object {
  Ref<Base_Copy_Daily_Fight> row;
  DifficultyState btnState = DifficultyState::Idle;
};

class DailyCopyPort : public Port {
 public:
  void Update_User_copy_daily(const Json& reply) { userCopyDailyList.merge(reply["user_copy_daily"]); }
  void Update_User_copy_daily_num(const Json& reply) { userCopyDailyNumList.merge(reply["user_copy_daily_num"]); }

  static std::vector<Ref<DcButtonVo>> GetBtnSetting();
  std::vector<Ref<DailyCopy_DifficultySort>> GetListDCFight(int dcid) const;
  static int dayFight(int dcid);  // fights a day at the player's VIP level
  int canFight(int dcid) const;
  int buyNum(int dcid) const;

  void StartFight(int difficulty);
  void StartSweep(int difficulty, Callback<> then);
  static Ref<FightStartDailyCopy> fightOf(const Base_Copy_Daily_Fight& row);

 private:
  Ref<User_copy_daily_num> counterOf(int dcid) const;
  Records<User_copy_daily, &User_copy_daily::id> userCopyDailyList;
  Records<User_copy_daily_num, &User_copy_daily_num::id> userCopyDailyNumList;
};

}  // namespace story
