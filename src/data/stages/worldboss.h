// The boss that the whole realm fights. Its page shows the rows that the server sends, not those of the tables.
#pragma once
#include "data/table.h"

struct Base_worldboss : Object {
  static inline const Table<Base_worldboss> table{"base_worldboss"};
  int id = 0, type = 0, passTime = 0;
  int times = 0;   // fights a day
  int invite = 0;  // invitations a day
  std::string name, conditionInfo, award, award2, enemyData, battleDataSetting, backgroundPic, awardShow, battleData, buffs, info, urlSwf;
  std::string pet;  // heroes with an advantage against it
};

struct Base_worldboss_award : Object {
  static inline const Table<Base_worldboss_award> table{"base_worldboss_award"};
  int id = 0, start = 0, end = 0, type = 0;
  std::string award;
};

// A friend's data, which the server sends under "friend".
struct WorldBossFriend : Object {
  int id = 0, uid = 0, fid = 0, datetime = 0, lv = 0, roleId = 0, fight = 0, timeLogin = 0;
  std::string name;
  void afterRead(const Json& from);
};

// A friend that has helped against the boss.
struct User_worldboss : WorldBossFriend {
  int hurt = 0;
};

struct User_worldboss_invite : WorldBossFriend {
  int accept = 0, status = 0;
};
