/*
 * Ties the fields of the stage, progress, star box and entrance structs to the names used in their
 * tables and records, and answers the question copyStage, so that other code can get a stage's
 * chapter and number without using Base_copy.
 */
#include "data/stages/Base_copy.h"

#include "data/player/UserPort.h"
#include "engine/core/answer.h"

DESCRIBE("base_copy", Base_copy, StageRow, cid, chapterName, needs, formationpos, type, partFightType, part, newEnemyId, cityID, needAction,
         expTeam, expHero, gold, goldextra, loadPlot, battleData, battleScene, showPlot, strikeBack_interval, battleLv, enemyData,
         backgroundPic, frontData, battleDataSetting, warnTip, newEnemysTip, BGM, fightEndType, passTime, dropMode, eid, ename,
         fightEndTips, btnStatus, awardFullStar, first_award, frenzy, map, bg, bg_map, bg_mask, copyIcon, partHead, story, mobsdrop);
DESCRIBE("User_copy", User_copy, StageProgress, copyID, copyType, star_award, isPass, isFirst, resetNum, score, share);
DESCRIBE("base_area_starBox", Base_area_starBox, void, id, chapter, copyType, star, prizes);
DESCRIBE("User_star_box", User_star_box, void, id, uid, chapter, copyType, openBox);
DESCRIBE("Base_entrance", Base_entrance, void, id, name, sys, icon, word, lvOpen, isTip, lvAppear, typeAppear, mainUI, isLead, leadSort,
         leadInfo, is_activity_sum);

// If frontData has "once", a guest fights for the player only until the stage is won. After that the condition doesn't apply.
std::string Base_copy::twist(bool isPass) const { return isPass && frontData.find("once") != std::string::npos ? "" : conditionInfo; }

// A row with part 3 and pass 5 gives {"part": 3, "pass": 5}. A stage outside the chapters still
// answers, with part 0. Only an id without a row gives an empty Json, so check for that before
// reading the two values.
static Json chapterAndNumber(int cid) {
  const Ref<Base_copy> stage = Base_copy::table.find(cid);
  return stage ? Json{{"part", stage->part}, {"pass", stage->pass}} : Json();
}
static const Answer answersCopyStage{copyStage, chapterAndNumber};
