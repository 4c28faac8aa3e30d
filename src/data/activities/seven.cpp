/*
 * Ties the records of the seven-day carnival to the column names that their fields are read from;
 * the types carry plain data and no logic.
 */
#include "data/activities/seven.h"

DESCRIBE("Base_seven", Base_seven, void, id, days, paging, property, name, type, info, pid, istoday);
DESCRIBE("Base_seven_type", Base_seven_type, void, id, name, example);
DESCRIBE("User_seven", User_seven, void, id, uid, type, sid, gets, sum, status);
DESCRIBE("User_sevenGamesShop", User_sevenGamesShop, void, id, days, sid, cur);
DESCRIBE("User_plan_seven_box", User_plan_seven_box, void, id, uid, pid, num, gets);
DESCRIBE("User_sevenDay", User_sevenDay, void, uid, numLogin, day, state, seventimeLogin);
