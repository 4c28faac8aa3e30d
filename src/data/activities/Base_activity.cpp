/*
 * Binds the records of activities to their columns and works out the few values that the columns
 * do not hold. An activity's remaining days come from a day count, not from its time texts, and
 * IsEnd() in turn relies on that number. A shop record finds its good through a question, so it
 * needs no access to the port that keeps the goods.
 */
#include "data/activities/Base_activity.h"

#include "data/player/UserPort.h"
#include "data/social.h"
#include "framework/DataPort.h"

DESCRIBE("base_activity", Base_activity, IActivityData, sort, group, entrance, (time_show, unlessNull<std::string>),
         (time_s, unlessNull<std::string>), (time_e, unlessNull<std::string>), (time_close, unlessNull<std::string>), is_activity_sum,
         sum_start, openType, days);
DESCRIBE("base_activity_sum", Base_activitySum, void, id, aid, sum, awards);
DESCRIBE("User_activity", User_activity, void, id, uid, aid, gets, sum);
DESCRIBE("User_activityAction", User_activityAction, void, id, uid, status, lastTime);
DESCRIBE("User_activityBank", User_activityBank, void, id, uid, onceDeposit, onceAward, deposit, income, awards, status, firstTime,
         isReturn, property);
DESCRIBE("Base_activityShop", Base_activityShop, EventGood);
DESCRIBE("User_activityShop", User_activityShop, void, id, uid, cur, aid);
DESCRIBE("base_activity_snatch", Base_activitySnatch, SnatchGood);
DESCRIBE("User_activitySnatch", User_activitySnatch, void, snid, period, num, buyUids);
DESCRIBE("User_activitySnatchLog", User_activitySnatchLog, SnatchLog);
DESCRIBE("base_activity_treasure", Base_activityTreasure, TreasureDraw);
DESCRIBE("User_activityTreasure", User_activityTreasure, TreasureState);
DESCRIBE("User_activityTreasureLog", User_activityTreasureLog, TreasureLog);
DESCRIBE("Base_noticeAct", Base_noticeAct, void, id, pic, openlv, func);
DESCRIBE("User_noticeAct", User_noticeAct, void, uid, isAuto, datetime);

Question<Ref<Base_activityShop>(int id)> activityShopGood;

// Day 5 of a 7-day event gives 2, day 7 gives 0 and still runs, and day 8 gives -1, which IsEnd()
// takes as over. The day is the account's or the realm's, depending on openType.
int Base_activity::HowDay() const { return days - (openType ? loadedPlayer()->CreateDay() : DataPort::openServerTime); }

bool User_activity::isGet(int sumID) const { return hasId(gets, text(sumID)); }

// Runs after the fields are read because it needs aid. The goods should be loaded before the
// records: an id that is not found gives null.
void User_activityShop::afterRead(const Json&) { baseData = activityShopGood(aid); }
