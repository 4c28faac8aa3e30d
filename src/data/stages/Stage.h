// What all stages with stars have in common: the table row, and the player's progress.
#pragma once
#include "data/fights/Base_fight.h"
#include "data/stages/CopyMission_Vo.h"

struct StageRow : Object {
  int id = 0, isBoss = 0, openLv = 0, fightID = 0;
  int pass = 0;         // its place in its chapter, from 1
  int nextPass = 0;     // the id of the stage after it; 0: none
  int fightAdvice = 0;  // recommended power
  int num = 0;          // fights a day
  std::string name, conditionInfo, starMission, awardShow, scene, info;
  List<CopyMission_Vo> listStarMission() const { return CopyMission_Vo::allOf(starMission); }
  Ref<Base_fight> fData() const { return Base_fight::table.find(fightID); }
};

struct StageProgress : Object {
  int id = 0, uid = 0, chapter = 0, starNum = 0;
  int num = 0;                                 // fights left
  std::vector<std::string> starMissionStatus;  // one for each star; "1": won
  void afterRead(const Json&);
};

// The mark of a stage on its map.
struct BaseCopyIconData : Object {
  int board = 1;
  std::string data, awardIcon;
  std::string type;  // what `data` names. "e": an enemy, "b": a boss, whose picture replaces the stage's number, "p": a picture
};

struct BaseCopyMapConfig : Object {
  std::string bg = "bgmapdefault", bg_map, bg_map_elite;
};

struct Base_copy_failurehints : Object {
  static inline const Table<Base_copy_failurehints> table{"base_copy_failurehints"};
  int id = 0;
  std::string conn;
};
