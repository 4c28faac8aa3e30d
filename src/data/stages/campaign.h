// Campaigns and side stories: lines of stages beside the story.
#pragma once
#include <map>

#include "data/stages/Stage.h"

struct Base_copyactivity_campaign : StageRow {
  static inline const Table<Base_copyactivity_campaign> table{"base_copyactivity_campaign"};
  int chapter = 0, passTime = 0, goldNum = 0, battleLv = 0, dropMode = 0;
  int type = 0;    // 0: normal, 1: hard
  int need = 0;    // tickets for a fight
  int action = 0;  // stamina for a fight
  float goldDrop = 0;
  std::string settlement, battleData, battleDataSetting, warnTip, newEnemysTip, BGM, eid, story;
  std::string halfway;  // awards during the battle, separated by "&"
};

struct Base_copyactivity_outcast : StageRow {
  static inline const Table<Base_copyactivity_outcast> table{"base_copyactivity_outcast"};
  int cityID = 0, needAction = 0, gold = 0, battleLv = 0, passTime = 0, dropMode = 0;
  int chapter = 0;  // the side story
  int stage = 0;    // its section
  int pid = 0;      // the story's hero
  float expTeam = 0, expHero = 0;
  std::string chapterName, goldextra, btnStatus, battleData, battleDataSetting, warnTip, newEnemysTip, BGM, eid, infostage, fightEndTips;
  std::vector<std::string> FightEndTipList() const;  // hints after a defeat
};

struct Base_copyactivity_outcast_box : Object {
  static inline const Table<Base_copyactivity_outcast_box> table{"base_copyactivity_outcast_box"};
  int id = 0, chapter = 0, stage = 0, star = 0;
  std::string prize;
};

struct SideProgress : StageProgress {
  int cid = 0;
  bool isPass = false;
  std::map<std::string, int> BuffDic;  // buffs for the next fight
};

struct User_copyactivity_campaign : SideProgress {
  Ref<Base_copyactivity_campaign> baseData() const { return Base_copyactivity_campaign::table.find(cid); }
};

struct User_copyactivity_outcast : SideProgress {
  int stage = 0, pass = 0, resetNum = 0;
  Ref<Base_copyactivity_outcast> baseData() const { return Base_copyactivity_outcast::table.find(cid); }
};

struct User_copyactivity_outcast_box : Object {
  int id = 0, uid = 0, chapter = 0, stage = 0;
  std::string isopen;  // one for each box in the section; "1": opened
};
