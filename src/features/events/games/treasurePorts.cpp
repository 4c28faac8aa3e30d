#include "features/events/games/treasurePorts.h"

#include "data/columns.h"
#include "data/player/UserPort.h"
#include "framework/PortLine.h"
#include "services/GlobalTimer.h"
#include "services/Singleton.h"

namespace activities {

DESCRIBE("Port_planTreasure", Port_planTreasure, void, Load, CleanQueue);
DESCRIBE("Port_PlanTreasureLog", Port_PlanTreasureLog, void, Load);
DESCRIBE("Port_ActivityTreasure", Port_ActivityTreasure, void, Load, CleanQueue);
PORT(Port_ActivityTreasure, {88, "user_activity_treasure", "Load"});
DESCRIBE("Port_ActivityTreasureLog", Port_ActivityTreasureLog, void, Load);
PORT(Port_ActivityTreasureLog, {89, "user_activity_treasure_log", "Load"}, {90, "activity_treasure_log", "Load"});

template <class T> static void mergeTreasure(std::vector<Ref<T>>& records, const Json& element) {
  for (const Ref<T>& record : records)
    if (record->id == as<int>(element["id"])) return fill(*record, element);
  records.push_back(makeFrom<T>(element));
}

template <class T> static Ref<T> ownTreasure(std::vector<Ref<T>>& records) {
  std::erase_if(records, [](const Ref<T>& record) { return record->uid != loadedPlayer()->uid; });
  return records.empty() ? nullptr : records[0];
}

template <class T> static void countTreasureDown(const std::string& key, const std::vector<Ref<T>>& records, TimerClass::Handler tick) {
  if (!records.empty()) Singleton::globalTimer()->AddTimer(key, records[0]->ETNow, std::move(tick));
}

template <class T> static void overwriteFind(Ref<T>& latest, const Json& element) {
  if (!latest) latest = make<T>();
  fill(*latest, element);
}

void Port_planTreasure::Load(const Json& json) {
  for (const Json& element : pieces(json)) {
    const int pid = as<int>(element["pid"]);
    mergeTreasure(GetListData(pid), element);
    onValueChanged();
    countTreasureDown("activityTreasure#" + text(pid), GetListData(pid), {this, &Port_planTreasure::SingleCountDown});
  }
}

Ref<User_planTreasure> Port_planTreasure::GetUserOne(int pid) { return ownTreasure(GetListData(pid)); }

void Port_planTreasure::SingleCountDown(float remaining, const std::string& key) {
  if (const PlanTreasureData& records = GetListData(numberOf(key, 1, '#')); !records.empty()) records[0]->ETNow = toInt(remaining);
}

void Port_PlanTreasureLog::Load(const Json& json) {
  for (const Json& element : pieces(json)) {
    overwriteFind(listsData[as<int>(element["pid"])], element);
    onValueChanged();
  }
}

void Port_ActivityTreasure::Load(const Json& json) {
  for (const Json& element : pieces(json)) {
    mergeTreasure(queue, element);
    onValueChanged();
    countTreasureDown("activityTreasure", queue, {this, &Port_ActivityTreasure::SingleCountDown});
  }
}

Ref<User_activityTreasure> Port_ActivityTreasure::GetUserOne() { return ownTreasure(queue); }

void Port_ActivityTreasure::SingleCountDown(float remaining, const std::string&) {
  if (!queue.empty()) queue[0]->ETNow = toInt(remaining);
}

void Port_ActivityTreasureLog::Load(const Json& json) {
  for (const Json& element : pieces(json)) {
    overwriteFind(latest, element);
    onValueChanged();
  }
}

}  // namespace activities
