// The carnival of seven days: its tabs of tasks and offers, and the player's progress in each.
#pragma once
#include <map>

#include "data/activities/seven.h"
#include "framework/port.h"

namespace carnival {

enum TabKind { rechargeTasks = 1, offers = 29 };

// One line of a tab of tasks.
struct Task {
  Task(int kind, std::string_view line);
  int target;
  std::string awards, title, jumpKey;
  bool isAddUp;  // counts all rubies that the player has ever bought
};

std::vector<std::string> linesOf(const std::string& property);

class Port_Seven : public Port {
 public:
  int sevenActEndTime = 0, sevenActAwardTime = 0;
  bool _isTip = true;      // false: a purchase is confirmed only if it is expensive
  bool hasBought = false;  // the player has confirmed a purchase: only then does "don't ask again" count
  Event<> onValueChanged;

  void LoadBaseSeven(const Json& tabs);
  void Load(const Json& records);
  void LoadShop(const Json& counters);
  void LoadUserSevenBox(const Json& record);

  const std::vector<Ref<Base_seven>>& GetBaseSeven(int pid) { return listBaseSeven[pid]; }
  std::vector<Ref<Base_seven>> tabsOfDay(int day, int pid);  // sorted by `paging`
  Ref<User_seven> GetUserSeven(int sid, int pid) { return queue[{pid, sid}]; }
  Ref<User_sevenGamesShop> GetUserSevenShop(int sid, int pid) { return queueShop[{pid, sid}]; }
  Ref<User_plan_seven_box> GetUserPlanSevenBox(int pid) { return UserPlanSevenBox[pid]; }
  bool IsCanGetDay(int day, int pid);
  static bool IsCanGetDayTab(const Ref<User_seven>& record);
  bool IsOpenActivityCrazy() const;

 private:
  using Key = std::pair<int, int>;  // ids of plan and tab
  std::map<int, std::vector<Ref<Base_seven>>> listBaseSeven;
  std::map<Key, Ref<User_seven>> queue;
  std::map<Key, Ref<User_sevenGamesShop>> queueShop;
  std::map<int, Ref<User_plan_seven_box>> UserPlanSevenBox;
};

}  // namespace carnival
