// Lets a template react to the game's state without code: it compares what the sources tell with thresholds, and calls what it names.
//   OpenChecking: {conditions: [{conditions: [{source: BaseInit, name: maxUserLv, value: 60, comparatort: 6}], trueEvent: {call: Show}}]}
#pragma once
#include "framework/DataBind.h"

class OpenChecking : public Component {
 public:
  enum Comparatort { Less = 1, Equal = 2, Greater = 4 };  // flags: 6 is "at least"
  struct ConditionData {
    DataSources source = DataSources::BaseInit;
    std::string sourceType;  // names the source where that is None
    std::string name;
    int value = 0, comparatort = 0;
    int hashCode() const;
    bool IsTrue(int told) const { return comparatort & (told < value ? Less : told == value ? Equal : Greater); }
  };
  struct Condition {
    std::vector<ConditionData> conditions;
    bool isOr = false;
    Event<> trueEvent, falseEvent;
  };

  std::vector<Condition> conditions;
  static bool IsTrue(const Condition& condition);  // a value that nobody tells doesn't hold
  void DoChecking();

  void onStart() override;
  void onEnable() override;
  void onLate() override { AddReactive(); }

 private:
  void check(size_t condition);
  bool watch(size_t condition);  // false: one of its sources isn't there yet
  void AddReactive();
  std::vector<size_t> unwatched;
  bool isDoStart = false;
};
