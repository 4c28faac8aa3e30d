// The heroes' biographies: a second line of stages, against a wagon.
#pragma once
#include "data/stages/Stage.h"

struct Base_biography : Base_FightData {
  static inline const Table<Base_biography> table{"base_biography"};
  int part = 0, pass = 0, nextPass = 0, openLv = 0, needAction = 0, expTeam = 0, gold = 0, num = 0, battleLv = 0, passTime = 0;
  int opencid = 0;  // the story stage that opens it; 0: none
  std::string chapterName, formationpos, conditionInfo, npc_ctrl, starMission, first_award, part_award, awardShow, awardFullStar, copyIcon,
      eid, partPicUrl, ename, map;
  std::string opSiegeCar;           // the enemy's wagon, as a User_tower_building
  std::string opSiegeCarFormation;  // its line-up, as a User_formation
  List<CopyMission_Vo> listStarMission() const { return CopyMission_Vo::allOf(starMission); }
  Ref<::BaseCopyIconData> BaseCopyIconData() const { return makeFrom<::BaseCopyIconData>(columnDocument(copyIcon)); }
};

// The price of resetting a stage's attempts, from the buyReset-th time of a day on.
struct Base_biography_reset : Object {
  static inline const Table<Base_biography_reset> table{"base_biography_reset", "buyReset"};
  int buyReset = 0;
  std::string buyResetCost;
  static int mostADay();
  static int priceAfter(int boughtToday);
};
