#include "features/events/games/disc/Port_PlanBetting.h"

#include "framework/PortLine.h"

namespace activities {

DESCRIBE("Port_PlanBetting", Port_PlanBetting, void, Load, CleanQueue);
PORT(Port_PlanBetting, {99, "user_plan_betting", "Load"});

void Port_PlanBetting::Load(const Json& jsonData) {
  queue.merge(jsonData);
  OnValueChange();
}

void Port_PlanBetting::LoadBase(const Json& jsonData) {
  listBase.clear();
  for (const Json& step : pieces(jsonData)) listBase.add(makeFrom<Base_plan_betting>(step));
}

}  // namespace activities
