/*
 * Decides when a plan is open and turns the plan's packed texts into objects. Opening and ending
 * go by Unix times that arrive as text, compared with the server's clock. Prizes to snatch and
 * exchanges are packed with '#' between their fields; the exchanges lie in the plan's own
 * property, one a line.
 */
#include "data/activities/Base_plan.h"

#include <algorithm>

#include "data/columns.h"
#include "engine/core/log.h"
#include "services/Singleton.h"

DESCRIBE("Base_plan", Base_plan, IActivityData, prize, o, type, jump, time_s, time_e, notime, info, status, pic, btn, red, btntype);
DESCRIBE("User_plan", User_plan, void, id, uid, pid, gets, sum, ET, typeName, sumNote, property, info);
DESCRIBE("Base_planShop", Base_planShop, EventGood);
DESCRIBE("User_planShop", User_planShop, void, pid, id, uid, cur, aid);
DESCRIBE("Base_planSnatch", Base_planSnatch, SnatchGood);
DESCRIBE("User_Plan_Snatch", User_Plan_Snatch, void, zoneid, pid, snid, period, num, buyUids);
DESCRIBE("User_planSnatchLog", User_planSnatchLog, SnatchLog, zoneid, pid);
DESCRIBE("User_snatch", User_snatch, void, zoneid, id, uid, today_times, total_times, datetime);
DESCRIBE("base_plan_treasure", Base_plan_treasure, TreasureDraw);
DESCRIBE("User_planTreasure", User_planTreasure, TreasureState, pid);
DESCRIBE("User_planTreasureLog", User_planTreasureLog, TreasureLog, pid);
DESCRIBE("Base_ExchangeActivity", Base_ExchangeActivity, void, pid, left, right, times, index);
DESCRIBE("User_plan_ExchangeData", User_plan_ExchangeData, void, pid, uid, id, num, status);
DESCRIBE("CrazyRankRecUser_VO", CrazyRankRecUser_VO, void, id, uid, num, rank, name, value);
// The amount comes under the key "total", while CrazyRankRecUser_VO reads it under the field's own
// name.
DESCRIBE("ActivRankRecUser_VO", ActivRankRecUser_VO, void, name, (value, "total"));
DESCRIBE("ActivRankRecAward_VO", ActivRankRecAward_VO, void, minrank, maxrank, award, minspar);

Question<Ref<Base_planShop>(int id)> planShopGood;

// Both limits are exclusive: from 100 to 200, the plan is open at 101 through 199. With notime 1
// neither limit matters.
bool Base_plan::IsOpen() const { return notime == 1 || (as<int>(time_s) < Singleton::curServerTime() && !IsEnd()); }
// Goes by time_e alone; notime does not change this answer, so check noTime() as well where it
// counts.
bool Base_plan::IsEnd() const { return Singleton::curServerTime() >= TimeEnd(); }
// Rounds towards zero: 90000 seconds left give 1, and 3600 give 0. An hour after the end it is 0
// too, so ask IsEnd() whether the plan is over.
int Base_plan::HowDay() const { return int((int64_t(TimeEnd()) - Singleton::curServerTime()) / 86400); }
bool Base_plan::IsBtnType(int btnType) const { return std::ranges::count(btntypes(), btnType); }

void User_planShop::SetBaseData() { baseData = planShopGood(aid); }

void Base_planSnatch::SetData(std::string_view line) {
  const std::vector<std::string> fields = split(line, '#');
  // A line that is too short is logged and leaves the object unchanged. Fields after the fifth are
  // ignored.
  if (fields.size() < 5) return logError("a prize to snatch needs five fields: " + std::string(line));
  fill(*this, {{"id", fields[0]}, {"award", fields[1]}, {"price", fields[2]}, {"max", fields[3]}, {"vip", fields[4]}});
}

// In `property`, the first line is the event's picture and text. Each further line is one exchange.
List<Base_ExchangeActivity> Base_ExchangeActivity::stepsOf(const Base_plan& plan) {
  List<Base_ExchangeActivity> steps;
  const std::vector<std::string> lines = split(plan.property, '\n');
  for (size_t i = 1; i < lines.size(); ++i) {
    const std::string_view line = trimmed(lines[i]);
    const Ref<Base_ExchangeActivity> step = make<Base_ExchangeActivity>();
    step->pid = plan.id;
    step->index = int(i - 1);
    step->left = pieceOf(line, 0, '#');
    step->right = pieceOf(line, 1, '#');
    read(pieceOf(line, 2, '#'), step->times);
    steps.add(step);
  }
  return steps;
}
