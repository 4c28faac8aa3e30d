// The treasures of plans and of the activity centre: the steps that the player has paid for, and the latest find of any player.
#pragma once
#include <map>
#include <set>

#include "data/activities/Base_activity.h"
#include "data/activities/Base_plan.h"
#include "framework/port.h"

namespace activities {

class Port_planTreasure : public Object {
 public:
  using PlanTreasureData = std::vector<Ref<User_planTreasure>>;
  Event<> onValueChanged;

  void Load(const Json& json);
  void CleanQueue() { listPlanTreasureData.clear(); }
  PlanTreasureData& GetListData(int pid) { return listPlanTreasureData[pid]; }
  Ref<User_planTreasure> GetUserOne(int pid);  // other players' records are dropped
  void SetNumComplete(int id) { listId.insert(id); }
  bool IsComplete(int id) const { return listId.contains(id); }

 private:
  void SingleCountDown(float remaining, const std::string& key);
  std::map<int, PlanTreasureData> listPlanTreasureData;
  std::set<int> listId;
};

class Port_PlanTreasureLog : public Object {
 public:
  Event<> onValueChanged;
  void Load(const Json& json);
  Ref<User_planTreasureLog> GetDataAll(int pid) { return listsData[pid]; }  // only the latest is kept

 private:
  std::map<int, Ref<User_planTreasureLog>> listsData;
};

class Port_ActivityTreasure : public Port {
 public:
  Event<> onValueChanged;
  void Load(const Json& json);
  void CleanQueue() { queue.clear(); }
  Ref<User_activityTreasure> GetUserOne();

 private:
  void SingleCountDown(float remaining, const std::string& key);
  std::vector<Ref<User_activityTreasure>> queue;
};

class Port_ActivityTreasureLog : public Port {
 public:
  Event<> onValueChanged;
  void Load(const Json& json);
  Ref<User_activityTreasureLog> GetDataAll() const { return latest; }

 private:
  Ref<User_activityTreasureLog> latest;
};

}  // namespace activities
