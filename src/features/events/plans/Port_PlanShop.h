// The goods of the plans' discount shop, and what the player has bought of them.
#pragma once
#include <map>

#include "data/activities/Base_plan.h"

namespace activities {

class Port_PlanShop : public Object {
 public:
  std::vector<Ref<Base_planShop>> baseActShop;  // sorted by type, then id
  void LoadShopBase(const Json& rows);
  void LoadActivityShop(const Json& records);
  Ref<User_planShop> GetUserShop(int pid, int aid) const;
  void Destroy();

 private:
  std::map<int, Records<User_planShop, &User_planShop::id>> dicUserActShop;  // the player's purchases, by the plan's id
};

}  // namespace activities
