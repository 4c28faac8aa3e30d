// Rows of the skill tables.
#pragma once
#include "data/memo.h"
#include "data/table.h"

class User_pet;
struct Base_pet;
struct Base_ride;

struct Base_skill : Object {
  int id = 0, type = 0, atk_type = 0, data_type = 0, cd = 0, AttackTargetType = 0, cost_sp = 0, sort = 0, SetLv = 0, parent_id = 0,
      skill_ride = 0, maxlv = 0;
  float atkDis = 0;
  std::string buffIds, damageIds, buffOptionIds, name, name2, state, state_info, data, data_up, fight, urlPic, info, info2, upneedgold,
      upneeditem, upgetlv, info_num;
  Base_skill() { atkDis = -1; }
  const std::vector<int>& BuffIds() const {
    return buffIds_([&] { return listOf<int>(buffIds); });
  }
  const std::vector<std::vector<int>>& BuffOptionIdList() const;  // "4,5|6": {{4, 5}, {6}}
  int fightBase() const { return fightPart(0); }
  int fightUp() const { return fightPart(1); }
  int GoldGet(int lv) const;                        // price of the next level
  std::string ResourcesGet(int lv, int pid) const;  // items for the next level: "wh_1005:2,i_7:1"
  int ExpGet(int lv) const;

 private:
  int fightPart(size_t index) const;
  std::string step(const std::string& text, char at, int lv) const;
  Memo<std::vector<int>> buffIds_;
  Memo<std::vector<std::vector<int>>> options;
};

struct Base_skill_damage : Object {
  int id = 0, data_type = 0, hitRecover_Hit = 0;
  float Percentage = 0;
  std::string buffIds, data;
};

// The conditions that a hero has to meet to open a skill slot.
struct Base_skill_open : Object {
  int id = 0, lv = 0, type = 0, num = 0, sort = 0, role = 0, position = 0, grow = 0, upgrade = 0;
  std::string InfoTip(const Ref<User_pet>& hero) const;  // the first condition that the hero doesn't meet
  std::string InfoSkillIcon() const;
};

struct Base_skill_lv : Object {
  int lv = 0, sort = 0, pet_lv = 0;
};

struct Base_skill_tactics : Object {
  int id = 0, openlv = 0, skillNum = 0, CD = 0;
  std::string name, skills, info, property, urlPic;
};

struct Base_skill_tactics_open : Object {
  int index = 0, pos = 0, openlv = 0;
};

struct Base_skill_aoyiopen : Object {
  int id = 0, pid = 0, type = 0;
  std::string property, info, video;
  std::string infoGet() const { return replaced(info, "#glv", property); }
};

struct Base_skill_awake_pet : Object {
  int id = 0, position = 0, open_lv = 0, open_upgrade = 0;
};

struct Base_skill_awakeopen : Object {
  int pid = 0, needLv = 0;
  std::string price, openSkill;
};

struct Base_skill_awake_back : Object {
  int lv = 0;
  std::string cost_back, cost_lock;
};

struct Base_skill_point : Object {
  int id = 0;
  std::string name, urlPic;
};

struct Base_wskill_lvup : Object {
  int id = 0, lv = 0;
  std::string skillCost, resource;
  std::string Resource(int pid) const;
};

struct Base_pet_skill : Object {
  std::string id, name, info;
};

struct Base_skill_lvup : Object {
  int lead = 0, career = 0, heroType = 0, quality = 0, type = 0, lv = 0;
  float ratio = 0;
  std::string skillCost, resource, reviveOp;
};

struct Base_skill_fight : Object {
  int id = 0;
  std::string hurts;
};

// A buff that skills, items and battles put on a unit.
struct Base_skill_buff : Object {
  int id = 0, type = 0, isOverride = 0, trigger = 0, data_type = 0, lv = 0, grade = 0;
  float ratio = 0, ratio_up = 0, cd = 0, cd_up = 0;
  std::string name, skill, urlPic, data, data_up, duration, duration_up, freq, freq_up, eff1, eff2, eff3, eff4, eff5, eff6, introduce, info;

  // The description with its numbers filled in. For a hero or a mount, these include the attack.
  std::string GetIntroduce() const;
  std::string GetIntroduce(const Base_pet& pet) const;
  std::string GetIntroduce(const Base_pet& pet, const std::string& pattern, const User_pet& hero) const;
  std::string GetIntroduce(const Ref<Base_ride>& ride, const std::string& pattern, int level) const;
};

// A kind of buff.
struct Base_skill_bufftype : Object {
  int id = 0, type = 0;
  int state = 0;  // 1: beneficial, 0: harmful
  std::string name, type_describe, urlPic, info;
};

// Adds the hero's id to items of the hero's own: "wh:2" becomes "wh_1005:2".
std::string heroResources(std::string_view text, int pid);
