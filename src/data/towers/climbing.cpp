/*
 * Ties the fields of the climbing towers' tables and of the player's progress to their names in
 * JSON.
 */
#include "data/towers/climbing.h"

// Reads a true or false into a number, 1 or 0. The comma makes the result true after any
// successful read, since a value of false would otherwise look like a failure. On failure the
// field keeps its value.
static bool asFlag(int& field, const Json& from) {
  bool set;
  return read(from, set) && (field = set, true);
}

DESCRIBE("base_copyactivity_tower", Base_copyActivityTower, void, id, name, conditionInfo, part, layer, isBoss, bossName, fightAdvice,
         first_award, awardShow, box, award, intervalAward, battleData, passTime, battleLv, enemyData, battleDataSetting, fightID, openRide,
         openLv, sweep, halfway, settlement, scene);
DESCRIBE("base_tower", Base_tower, void, id, name, price, pro);
DESCRIBE("base_tower_ranking", Base_towerRanking, void, id, minRank, maxRank, box, award, show, boxPic);
DESCRIBE("User_tower", User_tower, void, id, uid, name, lv, fight, rank, part, layer, max_layer, num, box, (isget, asFlag), passlayer,
         ispass, oldpart, passtime, fightpro);
DESCRIBE("User_copyActTower", User_copyActTower, void, id, uid, towerid, layer, isPass, fightPro);
