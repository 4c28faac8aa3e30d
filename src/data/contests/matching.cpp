/*
 * Ties the columns of the ranked matches and the competition to the fields of their structs;
 * reading is all that happens here.
 */
#include "data/contests/matching.h"

// The pair fills victoryTimes from a column with another name, victoryTime.
DESCRIBE("User_matching", User_matching, void, uid, zoneid, consVictory, history_victory, (victoryTimes, "victoryTime"), seasonReward,
         seasonWinReward, showScore, matchLv, battleBreak, seasonReset, seasontime, IsProtect);
DESCRIBE("base_matching", Base_matching, void, LvName, Lv, showCount, winReward, lossReward, IsProtect, winGetCount, lossCutCount,
         winTimesReward, seasonReward, realCount, lvId);
DESCRIBE("base_matching_add", Base_matching_add, void, winCount, fightTime, seasonReset, seasonResetTime);
DESCRIBE("base_matching_consVitory", Base_matching_consVitory, void, cons, addCount);
DESCRIBE("base_compete_room", Base_compete_room, void, id, type, name, scene, preview_img, map_img, sort, price, open_lv, conditions,
         expTeam, expHero, gold);
// Here uid is text, whereas User_matching holds a number, so comparing the two takes a conversion.
DESCRIBE("User_competition", User_competition, void, uid, challenge, count, score, rank, time, winCount, failCount, lastRank,
         missionPrizeFlag, addCount, isNew);
