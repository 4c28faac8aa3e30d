/*
 * Compares values told by data sources with thresholds and fires the true or false event of each
 * condition. onStart checks everything once and then subscribes to the sources; conditions with an
 * absent source wait in unwatched, and onLate tries them again. From then on a change in a source
 * checks just the conditions that name it.
 */
#include "spare/framework/OpenChecking.h"

#include <algorithm>
#include <set>

DESCRIBE_ENUM("DataSources", DataSources, None, BaseInit, ApplicationManager, DataPort);
DESCRIBE("OpenChecking.ConditionData", OpenChecking::ConditionData, void, source, sourceType, name, value, comparatort);
DESCRIBE("OpenChecking.Condition", OpenChecking::Condition, void, conditions, isOr, trueEvent, falseEvent);
DESCRIBE("M.Common.OpenChecking", OpenChecking, void, conditions, DoChecking);

// This number is the key under which the source is looked up, both for its value and for its
// changes.
int OpenChecking::ConditionData::hashCode() const {
  return source == DataSources::None ? int(std::hash<std::string>()(sourceType)) : int(source);
}

bool OpenChecking::IsTrue(const Condition& condition) {
  const auto holds = [](const ConditionData& item) {
    const std::optional<int> told = DataBindManager::GetBindIntValue(item.hashCode(), item.name);
    return told && item.IsTrue(*told);
  };
  // With no items at all, "and" holds and "or" doesn't.
  return condition.isOr ? std::ranges::any_of(condition.conditions, holds) : std::ranges::all_of(condition.conditions, holds);
}

void OpenChecking::check(size_t index) {
  Condition& condition = conditions.at(index);
  (IsTrue(condition) ? condition.trueEvent : condition.falseEvent)();
}

void OpenChecking::DoChecking() {
  for (size_t i = 0; i < conditions.size(); ++i) check(i);
}

bool OpenChecking::watch(size_t index) {
  // A set, so that two items on one source subscribe only once.
  std::set<DataBind*> sources;
  for (const ConditionData& item : conditions[index].conditions) sources.insert(DataBindManager::find(item.hashCode()));
  // Nothing is subscribed until all sources are there, so a later try can't subscribe to one of
  // them twice.
  if (sources.contains(nullptr)) return false;
  for (DataBind* source : sources)
    source->reactiveData.add(this, [this, index](const Any&) {
      if (isDoStart) check(index);  // a source tells at once, which at the start is nothing new
    });
  return true;
}

void OpenChecking::AddReactive() {
  std::erase_if(unwatched, [this](size_t index) { return watch(index); });
}

void OpenChecking::onStart() {
  DoChecking();
  for (size_t i = 0; i < conditions.size(); ++i) unwatched.push_back(i);
  AddReactive();
  // Set last: what the sources tell during AddReactive would otherwise fire the events a second
  // time.
  isDoStart = true;
}

void OpenChecking::onEnable() {
  // An enable before the start is left to onStart, which checks anyway.
  if (isDoStart) DoChecking();
}
