/*
 * Turns the compact texts of the barracks and its tasks into line-ups, awards, prices and readable
 * conditions. A task's condition text is split at "#", each part becomes a CampTaskInfo through
 * SetData, and FormationInfo later puts it into words.
 */
#include "data/manor/camp.h"

#include "data/columns.h"
#include "data/heroes/HeroTables.h"
#include "services/Language.h"
#include "services/Number2String.h"
#include "services/Singleton.h"

DESCRIBE("User_homeland_camp", User_homeland_camp, void, id, uid, hid, formation, formation_fight, combat_status, task_num, fight_num,
         fight_buy_num, help_fight_num, explore_num);
DESCRIBE("TaskItemInfo", TaskItemInfo, void, item, isExtra);
DESCRIBE("base_homeland_camp_task", Base_homeland_camp_task, void, id, type, pet_num, task_times, quality, weights, info, awards,
         awards_extra, property_extra, finish, star, star_max, info_extra);
DESCRIBE("base_homeland_camp_task_award", Base_homeland_camp_task_award, void, id, type, lv, award_fail, award_basic, award_extra);
DESCRIBE("base_homeland_camp_task_info", Base_homeland_camp_task_info, void, id, key_info, info);
DESCRIBE("CampTaskInfo", CampTaskInfo, void, key, value);
DESCRIBE("User_homeland_camp_task", User_homeland_camp_task, void, id, uid, tid, type, basic_condition, advance_condition, award_id, pets,
         endtimes, status, task_times, refresh_time);

// "2#1101,0,0,0" begins with the phalanx. Older line-ups have no phalanx, or only four slots.
void User_homeland_camp::afterRead(const Json& from) {
  // Without a formation in this record, the phalanx and line-up read earlier must stay.
  if (!from["formation"].plain()) return;
  const bool named = formation.find('#') != std::string::npos;
  // Must come before the next line, which cuts the phalanx off. "2#1101,0,0,0" gives phalanx "2"
  // and, in the end, "1101,0,0,0,0".
  formation_phid = named ? pieceOf(formation, 0, '#') : "1";
  if (named) formation = pieceOf(formation, 1, '#');
  if (split(formation).size() == 4) formation += ",0";
}

std::string Base_homeland_camp_task::awardAll() const { return join(split(awards + "," + awards_extra)); }

List<TaskItemInfo> Base_homeland_camp_task::ListAwardInfo() const {
  List<TaskItemInfo> all;
  // Ordinary awards come first, then the extra ones.
  for (const bool extra : {false, true})
    for (const std::string& award : split(extra ? awards_extra : awards))
      all.add(makeFrom<TaskItemInfo>({{"item", award}, {"isExtra", extra}}));
  return all;
}

// Each period that has begun is charged in full, and at least one is. With "600|spar:10", 601
// seconds left cost 20, while 600 or 0 cost 10. The lower limit of 1 for the period prevents a
// division by zero.
int Base_homeland_camp_task::finishPrice(int secondsLeft) const {
  const int period = std::max(1, numberOf(finish, 0, '|'));
  return countOfEntry(pieceOf(finish, 1, '|')) * std::max(1, (secondsLeft + period - 1) / period);
}

std::string Base_homeland_camp_task_award::GetAwardByQuality(int type, int quality) const {
  if (type < 0 || type > 2) return "";
  const std::string& column = type == 0 ? award_fail : type == 1 ? award_basic : award_extra;
  // If the column has no entry for this quality, its whole text is returned, so a plain award can
  // serve all qualities.
  return as<std::string>(columnDocument(column)[text(quality)], column);
}

// For {"nationCon": "2,1"} the key becomes "nationCon" and the value "2,1". If no known key is
// present, key stays empty, and campConditions leaves the condition out.
void CampTaskInfo::SetData(const std::string& condition) {
  const Json asked = documentIn(condition);
  for (const char* known : {"herolvCon", "fightCon", "runeCon", "nationCon", "careerCon", "growCon"})
    if (read(asked[known], value)) key = known;
}

static std::string growthInWords(int grow) {
  const Ref<Base_grow> step = HeroTables::GetBaseGrow(grow);
  return step ? say("Heroes/colourAndStar", Number2String::QUALITY(step->star_type), step->star) : "";
}

std::string CampTaskInfo::FormationInfo() const {
  const auto words =
      Base_homeland_camp_task_info::table.first([&](const Base_homeland_camp_task_info& row) { return row.key_info == key; });
  if (!words) return "";
  // The first piece of the value is the number, the second says what is counted. In "2,1" for
  // "nationCon", 2 is the number and 1 the nation.
  std::string what = pieceOf(value, 1);
  if (key == "growCon") what = growthInWords(as<int>(what));
  // Nations count from 1 in the condition but are passed on from 0. Careers are passed on
  // unchanged.
  if (key == "nationCon") what = Number2String::NATION(as<int>(what) - 1);
  if (key == "careerCon") what = Number2String::CAREER(as<int>(what));
  return format(words->info, pieceOf(value, 0), what);
}

// A refresh_time below 1 means that no refresh is due.
bool User_homeland_camp_task::IsNeed2Refresh() const { return refresh_time >= 1 && Singleton::curServerTime() >= refresh_time; }

static List<CampTaskInfo> campConditions(const std::string& conditions) {
  List<CampTaskInfo> all;
  for (const std::string& each : split(conditions, '#')) {
    const Ref<CampTaskInfo> condition = make<CampTaskInfo>();
    condition->SetData(each);
    if (!condition->key.empty()) all.add(condition);
  }
  return all;
}
List<CampTaskInfo> User_homeland_camp_task::taskBaseInfo() const { return campConditions(basic_condition); }
List<CampTaskInfo> User_homeland_camp_task::taskAdvanceInfo() const { return campConditions(advance_condition); }
