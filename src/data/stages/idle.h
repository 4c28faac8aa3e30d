// The stage that brings awards while the player is away, and the endless fight.
#pragma once
#include "data/fights/Base_fight.h"

struct Base_hangupcopy : Object {
  static inline const Table<Base_hangupcopy> table{"base_hangupcopy"};
  int id = 0, battleLv = 0, passTime = 0;
  std::string name, awards, battleData, battleScene, showPlot, strikeBack_interval, enemyData, backgroundPic, frontData, battleDataSetting;
  std::string awardsStep;    // paid once, for winning this stage
  std::string awardsMinute;  // what a period of idle time brings
};

struct Base_hangupcopy_init : Object {
  static inline const Table<Base_hangupcopy_init> table{"base_hangupcopy_init"};
  int id = 0;
  int cidMax = 0;            // the last stage
  int timeMax = 0;           // most hours that count
  int time4awardsQuick = 0;  // hours that a quick claim pays
  int ratetime = 0;          // minutes in a period
};

struct Base_hangupcopy_awardsquick : Object {
  static inline const Table<Base_hangupcopy_awardsquick> table{"base_hangupcopy_awardsquick"};
  int num = 0;  // the price is valid after this many quick claims a day
  std::string cost;
};

struct User_hangupcopy : Object {
  int uid = 0, cid = 0, isPass = 0, num4awardsQuick = 0;
  int cidAwardStep = 0;  // the highest stage whose awardsStep was collected
  int64_t timeSave = 0;
  int64_t timeStart = 0;  // 0: no idle time is running
  std::string awardSave;
};

struct Base_endless : Base_FightData {
  static inline const Table<Base_endless> table{"base_endless"};
  int type = 0;
};

struct Base_endless_mission : Object {
  static inline const Table<Base_endless_mission> table{"base_endless_mission"};
  int id = 0, max = 0;
  std::string awards, info;
};

struct User_endless : Object {
  int uid = 0, type = 0, wave = 0, timeMin = 0;
};

struct User_endless_mission : Object {
  int uid = 0, state = 0, cur = 0, mid = 0;
};
