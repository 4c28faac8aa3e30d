/*
 * Binds the tables and records of activity stages, attempts and sweeps to their columns. It also
 * finds the price of a further purchase and turns a sweep's recovery time into seconds left.
 */
#include "data/stages/activity.h"

#include "data/columns.h"
#include "services/Singleton.h"

DESCRIBE("base_copyActivity", Base_copyActivity, StageRow, chapterName, type, part, cityID, needAction, expTeam, expHero, gold, param,
         story, battleLv, battleDataSetting);
DESCRIBE("User_copyActivity", User_copyActivity, StageProgress, copyID, copyType, isPass, isFirst, resetNum, share, starMission);
DESCRIBE("User_copyActNum", User_copyActNum, void, id, uid, chapter, num);
DESCRIBE("base_copyActivityDig", Base_copyActivity_dig, void, id, name, conditionInfo, openLv, fightAdvice, fightID, fightBossID,
         needAction, expTeam, expHero, gold, awardShow, award, award_Boss, award_Gem, award_Box, scene, info, param, costDig, costRefresh,
         costChange);
DESCRIBE("User_copyActivity_dig", User_copyActivity_dig, void, uid, copyID, type, status, award, fight, num, isPass, isBox, isDouble,
         refresh, datetime);
DESCRIBE("base_copyactivity_num", Base_copyactivity_num, void, id, type, num, buynum, cost, info);
DESCRIBE("User_copyactivity_num", User_copyactivity_num, void, id, type, uid, buynum);
DESCRIBE("User_Raids", User_Raids, void, id, uid, raidsNum, recoveryET, addRaidsNum, todayLogin);

// n counts from 0 and is held at the last entry: with three prices, n = 1 gives the second and n =
// 5 the third.
static std::string priceOfPurchase(const std::string& prices, int n) { return pieceOf(prices, std::min(n, int(split(prices).size()) - 1)); }
std::string Base_copyactivity_num::moneyType(int n) const { return kindOfEntry(priceOfPurchase(cost, n)); }
int Base_copyactivity_num::moneyNum(int n) const { return countOfEntry(priceOfPurchase(cost, n)); }

void User_Raids::afterRead(const Json& from) {
  // Works from the raw value, a server time: 1000 read at 940 leaves 60. The result is a snapshot
  // and doesn't count down by itself.
  if (int due; read(from["recoveryET"], due)) recoveryET = toInt(double(due) - Singleton::curServerTime());
}
