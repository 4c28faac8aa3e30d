#include "features/events/games/snatchPorts.h"

#include "framework/PortLine.h"

#include <algorithm>

namespace activities {

DESCRIBE("Port_PlanSnatch", Port_PlanSnatch, void, Load, LoadUserSnatch);
DESCRIBE("Port_PlanSnatchLog", Port_PlanSnatchLog, void, Load, LoadMy);
DESCRIBE("Port_ActivitySnatch", Port_ActivitySnatch, void, Load);
PORT(Port_ActivitySnatch, {85, "user_activity_snatch", "Load"});
DESCRIBE("Port_ActivitySnatchLog", Port_ActivitySnatchLog, void, Load, LoadMy);
PORT(Port_ActivitySnatchLog, {86, "user_activity_snatch_log", "Load"}, {87, "my_activity_snatch_log", "LoadMy"});

template <class Entry> static void mergeResult(SnatchResults& results, const Json& element) {
  const int id = as<int>(element["id"]);
  const auto place = std::ranges::find_if(results, [&](const Ref<SnatchLog>& entry) { return entry->id <= id; });
  if (place != results.end() && (*place)->id == id) return fill(static_cast<Entry&>(**place), element);
  results.insert(place, makeFrom<Entry>(element));
  results.resize(std::min<size_t>(results.size(), 10));
}

void Port_PlanSnatch::Load(const Json& json) {
  for (const Json& element : pieces(json)) keys[as<int>(element["pid"])].merge(element);
  onValueChanged();
}

void Port_PlanSnatch::LoadUserSnatch(const Json& json) {
  if (json.isNull()) return;
  if (!userSnatch) userSnatch = make<User_snatch>();
  fill(*userSnatch, json);
}

Ref<User_Plan_Snatch> Port_PlanSnatch::GetDataBuyID(int pid, int snid) const {
  const auto plan = keys.find(pid);
  return plan == keys.end() ? nullptr : plan->second.find(snid);
}

void Port_PlanSnatchLog::merge(std::map<int, SnatchResults>& plans, const Json& json) {
  for (const Json& element : pieces(json)) mergeResult<User_planSnatchLog>(plans[as<int>(element["pid"])], element);
  onValueChanged();
}

void Port_ActivitySnatch::Load(const Json& json) {
  queue.merge(json);
  onValueChanged();
}

void Port_ActivitySnatchLog::merge(SnatchResults& results, const Json& json) {
  for (const Json& element : pieces(json)) mergeResult<User_activitySnatchLog>(results, element);
  onValueChanged();
}

}  // namespace activities
