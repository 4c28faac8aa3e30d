// The three daily trials, the hunt, the gold mines and the gem dig.
#pragma once
#include <map>

#include "data/table.h"

enum class ExperienceType { GoldDown = 1, CampingDown, HorseProtect };

struct Base_experience : Object {
  static inline const Table<Base_experience> table{"base_experience"};
  int id = 0, type = 0, sort = 0, fight = 0, passTime = 0, open_lv = 0, last_pass = 0, next_pass = 0, dropMode = 0, battleLv = 0;
  std::string name, conditionInfo, battleData, backgroundPic, enemyData, battleDataSetting, cost, award, awardShow, sweep_award, enemyId;
  std::string open_homeland;  // "3|5": building 3 of the manor at level 5
  ExperienceType GetExperienceType() const { return ExperienceType(type); }
  std::vector<int> EnemyIds() const { return listOf<int>(enemyId); }
};

struct Base_experience_type : Object {
  static inline const Table<Base_experience_type> table{"base_experience_type"};
  int id = 0, type = 0, num = 0;
  std::string name, sweep_cost;
};

struct User_experience : Object {
  int id = 0, uid = 0, exid = 0, type = 0, open = 0, ispass = 0;
  Ref<Base_experience> BaseExp() const { return Base_experience::table.find(exid); }
};

struct User_experience_num : Object {
  int id = 0, uid = 0, type = 0, buy_num = 0;
  int num = 0;  // attempts left
};

struct Base_experience_hunt : Object {
  static inline const Table<Base_experience_hunt> table{"base_experience_hunt"};
  int id = 0, type = 0, chapter = 0, open_lv = 0, open_chapter = 0;
  int seq = 0;  // its place in its chapter, from 1
  std::string name, conditionInfo, match_lv, match_fight, backgroundPic, awards, battleData;
};

// A stage of the hunt, with its opponent.
struct User_experience_hunt : Object {
  int id = 0, uid = 0, ehid = 0, ouid = 0, ispass = 0, isget = 0, isopen = 0, history_pass = 0, chapter = 0;
  std::string ouid_pet, ouid_name, ouid_info;
  struct Left {
    float hpPercent = 0, mpPercent = 0;
  };
  const std::map<int, Left>& OpponentDic() const;  // by hero. If ouid_pet and ouid_info differ in length: the last valid result

 private:
  mutable std::map<int, Left> opponents;
};

struct User_experience_hunt_num : Object {
  int id = 0, uid = 0, buy_num = 0;
  int num = 0;  // attempts used
};

struct Base_experience_ore : Object {
  static inline const Table<Base_experience_ore> table{"base_experience_ore"};
  int id = 0, type = 0, index = 0, open_lv = 0, robbed = 0;
  int dig_time = 0;  // seconds
  int money = 0;     // yield of a full dig
  float robbed_modulus = 0;
  std::string name, battleData;
};

struct Base_experience_ore_config : Object {
  static inline const Table<Base_experience_ore_config> table{"base_experience_ore_config"};
  int id = 0, refresh_num = 0;
  int trolley = 0;          // most carts
  int trolley_recover = 0;  // seconds until one comes back
};

struct User_experience_ore : Object {
  int id = 0, uid = 0, eoid = 0, type = 0, end_time = 0, robbed_gold = 0, combat_status = 0, fight = 0;
  int ismine = 0;  // 1: it is being dug
  std::string user_name, formation_fight;
  std::string formation;  // the defenders by slot, 0: empty
  Ref<Base_experience_ore> BaseOre() const { return Base_experience_ore::table.find(eoid); }
  int Fight() const;     // power of the defenders
  int gold_get() const;  // gold dug so far, minus what was stolen
};

// An attack on the player's mine, successful or not.
struct User_experience_ore_fight : Object {
  int id = 0, uid = 0, ouid = 0, robbed_gold = 0, robbed_time = 0;
  std::string other_name;
};

struct User_experience_ore_num : Object {
  int id = 0, uid = 0, trolley = 0, trolley_time = 0, ore_refresh = 0, ore_refresh_buy = 0;
};

struct Base_experience_dig_init : Object {
  static inline const Table<Base_experience_dig_init> table{"base_experience_dig_init"};
  int id = 0, free = 0, digMaxNum = 0;
  std::string digMaxAward;
};

struct User_experience_dig : Object {
  int id = 0, uid = 0, num = 0, free = 0;
  std::string status, content;
};
