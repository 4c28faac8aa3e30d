// The share lotteries of plans and of the activity centre: how many shares of each prize are sold, and the last winners.
#pragma once
#include <map>

#include "data/activities/Base_activity.h"
#include "data/activities/Base_plan.h"
#include "framework/port.h"

namespace activities {

using SnatchResults = std::vector<Ref<SnatchLog>>;  // the ten newest, the newest first

class Port_PlanSnatch : public Object {
 public:
  Ref<User_snatch> userSnatch;
  Event<> onValueChanged;

  void Load(const Json& json);
  void LoadUserSnatch(const Json& json);
  Ref<User_Plan_Snatch> GetDataBuyID(int pid, int snid) const;
  void Destroy() {
    keys.clear();
    userSnatch = nullptr;
  }

 private:
  std::map<int, Records<User_Plan_Snatch, &User_Plan_Snatch::snid>> keys;  // the prizes' records, by the plan's id
};

class Port_PlanSnatchLog : public Object {
 public:
  Event<> onValueChanged;

  void Load(const Json& json) { merge(all, json); }
  void LoadMy(const Json& json) { merge(my, json); }
  const SnatchResults& GetDataAll(int pid) { return all[pid]; }
  const SnatchResults& GetDataMy(int pid) { return my[pid]; }
  void Clear() {
    all.clear();
    my.clear();
  }
  void Destroy() { Clear(); }

 private:
  void merge(std::map<int, SnatchResults>& plans, const Json& json);
  std::map<int, SnatchResults> all, my;
};

class Port_ActivitySnatch : public Port {
 public:
  Event<> onValueChanged;
  void Load(const Json& json);
  Ref<User_activitySnatch> GetDataBuyID(int snid) const { return queue.find(snid); }

 private:
  Records<User_activitySnatch, &User_activitySnatch::snid> queue;
};

class Port_ActivitySnatchLog : public Port {
 public:
  Event<> onValueChanged;
  void Load(const Json& json) { merge(queue, json); }
  void LoadMy(const Json& json) { merge(queueMy, json); }
  const SnatchResults& GetDataAll() const { return queue; }
  const SnatchResults& GetDataMy() const { return queueMy; }

 private:
  void merge(SnatchResults& results, const Json& json);
  SnatchResults queue, queueMy;
};

}  // namespace activities
