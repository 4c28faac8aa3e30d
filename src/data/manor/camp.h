// The manor's barracks, and the tasks that it sends heroes on.
#pragma once
#include "data/table.h"

struct User_homeland_camp : Object {
  int id = 0, uid = 0, hid = 0, combat_status = 0, task_num = 0, fight_buy_num = 0, help_fight_num = 0, explore_num = 0;
  int fight_num = 0;  // raids made today
  std::string formation_fight;
  std::string formation;       // five heroes by slot, 0: empty
  std::string formation_phid;  // the phalanx of `formation`
  void afterRead(const Json& from);
};

struct TaskItemInfo : Object {
  bool isExtra = false;
  std::string item;
};

struct Base_homeland_camp_task : Object {
  static inline const Table<Base_homeland_camp_task> table{"base_homeland_camp_task"};
  int id = -1, type = 0, pet_num = 0, quality = 0, weights = 0, star = 0, star_max = 0;
  std::string task_times, info, awards, awards_extra, property_extra, info_extra;
  std::string finish;  // "600|spar:10": finishing at once costs 10 for each 600 s left
  std::string awardAll() const;
  List<TaskItemInfo> ListAwardInfo() const;
  Json PropertyExtra() const { return columnDocument(property_extra); }
  int finishPrice(int secondsLeft) const;
};

// Each column has an award for each quality of a task.
struct Base_homeland_camp_task_award : Object {
  static inline const Table<Base_homeland_camp_task_award> table{"base_homeland_camp_task_award"};
  int id = 0, type = 0, lv = 0;
  std::string award_fail, award_basic, award_extra;
  std::string GetAwardByQuality(int type, int quality) const;  // type 0: failed, 1: done, 2: extra condition met
};

struct Base_homeland_camp_task_info : Object {
  static inline const Table<Base_homeland_camp_task_info> table{"base_homeland_camp_task_info"};
  int id = 0;
  std::string key_info, info;
};

// A condition for the heroes of a task.
struct CampTaskInfo : Object {
  std::string key;                             // "herolvCon", "fightCon", "runeCon", "nationCon", "careerCon", "growCon"
  std::string value;                           // the number and, for some keys, what it counts: "3,2"
  void SetData(const std::string& condition);  // {"nationCon": "2,1"}
  std::vector<int> GetValue() const { return listOf<int>(value); }
  std::string FormationInfo() const;  // the condition in words
};

struct User_homeland_camp_task : Object {
  int id = 0, uid = 0, tid = 0, type = 0, award_id = 0, endtimes = 0, refresh_time = 0;
  int status = 0;      // 0: not begun, 1: under way until endtimes, then ready to collect, 2: collected
  int task_times = 0;  // length in seconds
  std::string basic_condition, advance_condition, pets;
  Ref<Base_homeland_camp_task> BaseHomelandCampTask() const { return Base_homeland_camp_task::table.find(tid); }
  bool IsNeed2Refresh() const;
  List<CampTaskInfo> taskBaseInfo() const;
  List<CampTaskInfo> taskAdvanceInfo() const;
};
