/*
 * Holds two sets of data: the shop's goods, and the player's purchases grouped by plan. Loading
 * goods replaces the whole list, while loading purchases merges records into those already held.
 * An item's details are looked up through the answer at the end, which searches the goods by id.
 */
#include "features/events/plans/Port_PlanShop.h"

#include <algorithm>

#include "engine/core/answer.h"
#include "features/events/ports/Port_ActivityYY.h"

namespace activities {

DESCRIBE("Port_PlanShop", Port_PlanShop, void, LoadShopBase, LoadActivityShop);

void Port_PlanShop::LoadShopBase(const Json& rows) {
  baseActShop.clear();
  for (const Json& row : rows.items()) baseActShop.push_back(makeFrom<Base_planShop>(row));
  // Compares type first and id second: type 1, id 9 stands before type 2, id 1.
  std::ranges::sort(baseActShop, {}, [](const Ref<Base_planShop>& good) { return std::pair(good->type, good->id); });
}

void Port_PlanShop::LoadActivityShop(const Json& records) {
  for (const Json& record : pieces(records)) dicUserActShop[as<int>(record["pid"])].merge(record);
}

Ref<User_planShop> Port_PlanShop::GetUserShop(int pid, int aid) const {
  const auto records = dicUserActShop.find(pid);
  if (records == dicUserActShop.end()) return nullptr;
  // The records are keyed by their own id, so finding one by `aid` takes a search.
  for (const Ref<User_planShop> record : records->second)
    if (record->aid == aid) return record;
  return nullptr;
}

void Port_PlanShop::Destroy() {
  baseActShop.clear();
  dicUserActShop.clear();
}

static const Answer answersPlanGoods{
    planShopGood,
    [](int id) -> Ref<Base_planShop> {
      // Before the port exists, the answer is null, as for an unknown id.
      if (!port<Port_ActivityYY>()) return nullptr;
      for (const Ref<Base_planShop>& good : port<Port_ActivityYY>()->planShop->baseActShop)
        if (good->id == id) return good;
      return nullptr;
    },
};

}  // namespace activities
