// The player's betting disc, and what its spins cost.
#pragma once
#include "data/activities/games.h"
#include "framework/port.h"

namespace activities {

class Port_PlanBetting : public Port {
 public:
  Event<> OnValueChange;

  void Load(const Json& jsonData);
  void CleanQueue() { queue.clear(); }
  void LoadBase(const Json& jsonData);
  const List<Base_plan_betting>& ListBase() const { return listBase; }
  const List<User_planBetting>& GetAll() const { return queue; }
  Ref<User_planBetting> GetUser() const { return queue.empty() ? nullptr : queue[0]; }  // one disc runs at a time

 private:
  Records<User_planBetting, &User_planBetting::id> queue;
  List<Base_plan_betting> listBase;
};

}  // namespace activities
