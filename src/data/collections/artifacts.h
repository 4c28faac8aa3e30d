// Artifacts, which strengthen the main role and the heroes, and the wishes that they grant.
#pragma once
#include "data/table.h"

struct Base_artifact : Object {
  static inline const Table<Base_artifact> table{"base_artifact"};
  int id = 0, status = 0;
  std::string name, award, open, param, line, content, info;
  std::string spec;                    // ids of its Base_artifact_spec rows
  std::vector<int> ListAward() const;  // {5, 10, 8, 20}: 5 activated points raise all their bonuses by 10 %, 8 by 20 %
  std::vector<std::string> listContent() const { return split(content, '|'); }
};

// A point of an artifact. The player activates it for a bonus.
struct Base_artifact_spec : Object {
  static inline const Table<Base_artifact_spec> table{"base_artifact_spec"};
  int id = 0, type = 0, tipType = 0;
  std::string open, param, spec_role, spec_pet;
};

struct Base_artifact_soul : Object {
  static inline const Table<Base_artifact_soul> table{"base_artifact_soul"};
  int id = 0, aid = 0, lv = 0, soul = 0, cost = 0;
  float sp = 0;  // multiplies all bonuses of the soul
  std::string property_role, property_pet;
};

struct Base_artifact_upgrade : Object {
  static inline const Table<Base_artifact_upgrade> table{"base_artifact_upgrade"};
  int id = 0, aid = 0, lv = 0;
  std::string icon, cost, property_role, property_hero;
};

struct Base_artifact_star_upgrade : Object {
  static inline const Table<Base_artifact_star_upgrade> table{"base_artifact_star_upgrade"};
  int id = 0, aid = 0, lv = 0, icon = 0, per = 0, luck = 0;
  int sort = 0;  // the star's number in this level, from 1
  std::string cost, property_role, property_hero;
};

struct Base_artifact_wish : Object {
  static inline const Table<Base_artifact_wish> table{"base_artifact_wish"};
  int id = 0, aid = 0, free = 0, sort = 0;
  int time = 0;  // hours that the wish takes
  int open = 0;  // the artifact level that the wish needs
  std::string mustOP, rateOP, cost;
};

struct Base_artifact_wish_upgrade : Object {
  static inline const Table<Base_artifact_wish_upgrade> table{"base_artifact_wish_upgrade"};
  int lv = 0, time = 0;
  float up = 0;
};

struct User_artifact : Object {
  int id = 0, uid = 0, aid = 0, lv = 0, soul = 0, luck = 0;
  int slv = 0;                    // the level of its soul
  std::vector<std::string> spec;  // state of each point or, from level 2 on, of each star; "2": activated
  Ref<Base_artifact> BaseArtifact() const { return Base_artifact::table.find(aid); }
  int sort() const;  // stars reached in this level
};

struct User_artifact_wish : Object {
  int id = 0, uid = 0, lv = 0, time = 0;
  std::string free;  // free wishes left, three numbers for each artifact
};

struct User_artifact_wish_log : Object {
  int id = 0, uid = 0, endTime = 0, isGet = 0;
  int aid = 0;  // id of its Base_artifact_wish
  Ref<Base_artifact_wish> BaseData() const { return Base_artifact_wish::table.find(aid); }
};

// The player's totals, which the conditions of artifacts' points check.
struct User_mission_addup : Object {
  int id = 0, uid = 0, maid = 0, ride = 0, monster = 0, copy = 0;
};

struct Base_relics : Object {
  static inline const Table<Base_relics> table{"base_relics"};
  int id = 0, relicsId = 0, copy = 0;
  std::string name, property, info, urlPic;
};

struct User_relics : Object {
  int id = 0, uid = 0, copy = 0;
  std::vector<std::string> relics;
};
