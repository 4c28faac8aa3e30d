/*
 * Takes in betting data as JSON: Load merges it into the queue and then announces the change,
 * while LoadBase replaces the whole list.
 */
#include "features/activities/planports/Port_PlanBetting.h"

namespace activities {

DESCRIBE("Port_PlanBetting", Port_PlanBetting, void, Load);

void Port_PlanBetting::Load(const Json& jsonData) {
  queue.merge(jsonData);
  OnValueChange();
}

void Port_PlanBetting::LoadBase(const Json& jsonData) {
  listBase.clear();
  for (const Json& step : pieces(jsonData)) listBase.add(makeFrom<Base_plan_betting>(step));
}

}  // namespace activities
