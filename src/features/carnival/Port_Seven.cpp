/*
 * Stores the carnival's tabs and the player's progress under the ids of plan and tab, and parses
 * the lines of task tabs. A new list of tabs replaces the plan's old one, while records are filled
 * in place, so a Ref handed out earlier sees the new values. Of the loaders, only Load raises
 * onValueChanged. The claim checks join both sides: they pick a day's tabs, then search each tab's
 * record for a claimable line.
 */
#include "features/carnival/Port_Seven.h"

#include <algorithm>

#include "framework/PortLine.h"
#include "services/Singleton.h"
#include "services/newDay.h"

namespace carnival {

DESCRIBE("Port_Seven", Port_Seven, void, sevenActEndTime, sevenActAwardTime, LoadBaseSeven, Load, LoadShop, LoadUserSevenBox);
PORT(Port_Seven, {160, "base_plan_seven", "LoadBaseSeven"}, {161, "user_plan_seven", "Load"}, {162, "user_plan_seven_shop", "LoadShop"},
     {163, "user_plan_seven_box", "LoadUserSevenBox"}, {164, "sevenActEndTime", "sevenActEndTime"},
     {165, "sevenActAwardTime", "sevenActAwardTime"});

std::vector<std::string> linesOf(const std::string& property) { return split(replaced(property, "\r", ""), '\n'); }

// Returns which field of a task's line has the awards. The title and the jump key follow it.
static size_t awardsField(int kind) {
  constexpr int withOneCondition[] = {5, 10, 13, 15, 23, 24, 35, 36, 37, 39, 41, 74, 76};
  return kind == 75 ? 4 : kind == 48 ? 3 : std::ranges::count(withOneCondition, kind) ? 2 : 1;
}

Task::Task(int kind, std::string_view line) : isAddUp(kind == rechargeTasks && line.find("RMB") != line.npos) {
  constexpr int mixedKinds = 60;
  std::vector<std::string> fields = splitAll(line, "#");
  // In a tab of mixed kinds the last field of each line names its kind. It has to be read before
  // the resize, which can cut it off: a line ending in 10 has its awards in field 2.
  const size_t at = awardsField(kind == mixedKinds ? as<int>(Json(fields.back())) : kind);
  // Makes sure that awards, title and jump key exist, empty if the line is short.
  fields.resize(at + 3);
  // For these kinds field 0 isn't used as the target; doing it once is enough.
  target = kind == 10 || kind == 30 || kind == 73 ? 1 : as<int>(Json(fields[0]));
  awards = fields[at];
  title = fields[at + 1];
  jumpKey = fields[at + 2];
}

template <class T> static void file(Ref<T>& record, const Json& row) {
  if (!record) record = make<T>();
  fill(*record, row);
}

void Port_Seven::LoadBaseSeven(const Json& tabs) {
  // The plan's id is read from the first tab, or from the message itself if it is a single tab,
  // and all tabs in the message are filed under it.
  std::vector<Ref<Base_seven>>& list = listBaseSeven[as<int>((tabs.isArray() ? tabs[0] : tabs)["pid"])];
  list.clear();
  for (const Json& tab : pieces(tabs)) list.push_back(makeFrom<Base_seven>(tab));
}

void Port_Seven::Load(const Json& records) {
  for (const Json& row : pieces(records)) file(queue[{as<int>(row["pid"]), as<int>(row["sid"])}], row);
  onValueChanged();
}

void Port_Seven::LoadShop(const Json& counters) {
  for (const Json& row : pieces(counters)) file(queueShop[{as<int>(row["pid"]), as<int>(row["sid"])}], row);
}

void Port_Seven::LoadUserSevenBox(const Json& record) { file(UserPlanSevenBox[as<int>(record["pid"])], record); }

std::vector<Ref<Base_seven>> Port_Seven::tabsOfDay(int day, int pid) {
  std::vector<Ref<Base_seven>> tabs = GetBaseSeven(pid);
  std::erase_if(tabs, [day](const Ref<Base_seven>& tab) { return tab->days != day; });
  // Stable, so tabs with equal paging keep the order in which they were sent.
  std::ranges::stable_sort(tabs, {}, [](const Ref<Base_seven>& tab) { return tab->paging; });
  return tabs;
}

bool Port_Seven::IsCanGetDay(int day, int pid) {
  return std::ranges::any_of(tabsOfDay(day, pid), [&](const Ref<Base_seven>& tab) { return IsCanGetDayTab(GetUserSeven(tab->id, pid)); });
}

// "1" marks a line that is finished but not yet taken. A tab without a record has nothing to
// claim.
bool Port_Seven::IsCanGetDayTab(const Ref<User_seven>& record) { return record && std::ranges::count(record->gets, "1"); }
bool Port_Seven::IsOpenActivityCrazy() const { return Singleton::curServerTime() < sevenActAwardTime; }

// Registered during static initialisation, before the port need exist, hence the check inside the
// callback. Each new day brings the purchase question back.
static const bool asksAgain = [] {
  onNewDay.add({forever(), [] {
                  if (port<Port_Seven>()) port<Port_Seven>()->_isTip = true;
                }});
  return true;
}();

}  // namespace carnival
