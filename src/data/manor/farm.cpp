/*
 * Registers by name the fields of the farm, visiting, wish, trade and training rows. Types with a
 * static table go under that table's name, the others under their struct name; the field types
 * come from the header.
 */
#include "data/manor/farm.h"

DESCRIBE("base_farm", Base_farm, void, id, openLv, money);
DESCRIBE("User_farm", User_farm, void, id, uid, farmid, seedid, matureET, waterids);
DESCRIBE("Friend", Friend, void, uid, name, lv, vip, isWater, isFirstVisit, roleId);
DESCRIBE("User_social_visit", User_social_visit, void, id, uid, fid, visitime, type, name);
DESCRIBE("base_wish", Base_wish, void, id, name, time, need, goldmin, goldmax, sparmin, sparmax, award, ratio, speedup);
DESCRIBE("User_wish", User_wish, void, id, uid, wid, wishET);
DESCRIBE("User_trade", User_trade, void, uid, cd, time, num, players);
DESCRIBE("User_train", User_train, void, id, pid, intimacyLv, isTraining, startTime, trainET);
