// Stages of activities, the number of attempts, and sweeps.
#pragma once
#include "data/stages/Stage.h"

struct Base_copyActivity : StageRow {
  static inline const Table<Base_copyActivity> table{"base_copyActivity"};
  int type = 0, part = 0, cityID = 0, needAction = 0, battleLv = 0;
  float expTeam = 0, expHero = 0, gold = 0;
  std::string chapterName, param, story, battleDataSetting;
  static constexpr int TYPE_MAIN = 1, TYPE_ELITE = 2;
};

struct User_copyActivity : StageProgress {
  int copyID = 0, copyType = 0, isPass = 0, isFirst = 0, resetNum = 0;
  std::string share, starMission;
  std::vector<std::string> shareArr() const { return splitAll(share, ","); }
  Ref<Base_copyActivity> baseData() const { return Base_copyActivity::table.find(copyID); }

  // --- not used by the game yet
  List<CopyMission_Vo> listStartMission() const { return CopyMission_Vo::allOf(starMission); }
};

struct User_copyActNum : Object {
  int id = 0, uid = 0, chapter = 0, num = 0;
};

struct Base_copyActivity_dig : Object {
  static inline const Table<Base_copyActivity_dig> table{"base_copyActivityDig"};
  int id = 0, openLv = 0, fightAdvice = 0, fightID = 0, fightBossID = 0, needAction = 0, costDig = 0, costRefresh = 0, costChange = 0;
  float expTeam = 0, expHero = 0, gold = 0;
  std::string name, conditionInfo, awardShow, award, award_Boss, award_Gem, award_Box, scene, info, param;
  Ref<Base_fight> fData() const { return Base_fight::table.find(fightID); }

  // --- not used by the game yet
  Ref<Base_fight> fBossData() const { return Base_fight::table.find(fightBossID); }
};

struct User_copyActivity_dig : Object {
  int uid = 0, copyID = 0, num = 0, isPass = 0, isBox = 0, isDouble = 0, refresh = 0;
  int64_t datetime = 0;
  std::string type, status, award, fight;
  Ref<Base_copyActivity_dig> baseData() const { return Base_copyActivity_dig::table.find(copyID); }

  // --- not used by the game yet
  std::vector<std::string> typeArr() const { return splitAll(type, ","); }
  std::vector<std::string> statusArr() const { return splitAll(status, ","); }
  std::vector<std::string> awardArr() const { return splitAll(award, ","); }
  std::vector<std::string> fightArr() const { return splitAll(fight, ","); }
};

// The number of attempts for a kind of activity. The server may send newer rows.
struct Base_copyactivity_num : Object {
  static inline const Table<Base_copyactivity_num> table{"base_copyactivity_num"};
  int id = 0;
  int num = 0;     // free attempts a day
  int buynum = 0;  // purchases a day
  std::string cost, info;
  std::string type;  // "Campaign", "HeroContents", "LadderCompetition", "WorldBoss"
  // Currency and amount of the price after n purchases. The last price in `cost` is for all further purchases, too.
  std::string moneyType(int n) const;
  int moneyNum(int n) const;
};

struct User_copyactivity_num : Object {
  int id = 0, uid = 0, buynum = 0;
  std::string type;
};

struct User_Raids : Object {
  int id = 0, uid = 0, addRaidsNum = 0;
  int raidsNum = 0;    // sweeps left
  int recoveryET = 0;  // seconds from the record's arrival to the next sweep
  int64_t todayLogin = 0;
  void afterRead(const Json& from);
};
