// The story's stages, and the player's progress in them.
#pragma once
#include "data/stages/Stage.h"

struct Base_copy : StageRow {
  static inline const Table<Base_copy> table{"base_copy"};
  int partFightType = 0, cityID = 0, needAction = 0, gold = 0, battleLv = 0, fightEndType = 0, passTime = 0, dropMode = 0;
  int cid = 0;   // its number in the whole story; 0: an elite or hard stage
  int type = 0;  // TYPE_MAIN, TYPE_ELITE or TYPE_HARD
  int part = 0;  // its chapter; 0: outside the chapters
  float expTeam = 0, expHero = 0;
  std::string chapterName, formationpos, newEnemyId, goldextra, loadPlot, battleData, battleScene, strikeBack_interval, enemyData,
      backgroundPic, frontData, battleDataSetting, warnTip, newEnemysTip, BGM, eid, ename, fightEndTips, btnStatus, awardFullStar,
      first_award, bg, bg_map, bg_mask, copyIcon, partHead, story, mobsdrop;
  std::string needs;     // the stages that must be passed first
  std::string showPlot;  // "0": no plot in its battle
  std::string frenzy;    // price of a fight in frenzy
  std::string map;       // the chapter's map, set on one of its stages
  static constexpr int TYPE_MAIN = 1, TYPE_ELITE = 2, TYPE_HARD = 3;
  std::string twist(bool isPass) const;  // a special condition of the fight; empty: none
  std::string label() const { return format("{0}-{1}", part, pass); }
  Ref<::BaseCopyIconData> BaseCopyIconData() const { return makeFrom<::BaseCopyIconData>(columnDocument(copyIcon)); }
};

struct User_copy : StageProgress {
  int copyID = 0, copyType = 0, star_award = 0, isPass = 0, isFirst = 0, score = 0;
  int resetNum = 0;  // resets bought today
  std::string share;
  std::vector<std::string> shareArr() const { return splitAll(share, ","); }
  Ref<Base_copy> baseData() const { return Base_copy::table.find(copyID); }
};

// A chapter's box, and how many of the chapter's stars open it.
struct Base_area_starBox : Object {
  static inline const Table<Base_area_starBox> table{"base_area_starBox"};
  int id = 0, chapter = 0, copyType = 0, star = 0;
  std::string prizes;
};

struct User_star_box : Object {
  int id = 0, uid = 0, chapter = 0, copyType = 0;
  std::string openBox;  // one for each box in the chapter; "1": opened
};

struct Base_entrance : Object {
  int id = 0, lvOpen = 0, isTip = 0, lvAppear = 0, typeAppear = 0, mainUI = 0, isLead = 0, leadSort = 0;
  bool is_activity_sum = false;
  std::string name, sys, icon, word, leadInfo;
};
