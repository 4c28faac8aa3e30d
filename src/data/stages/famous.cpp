/*
 * Lists by name the fields of the trials' records; the text given for the Base_ record is the one
 * its table is made with.
 */
#include "data/stages/famous.h"

DESCRIBE("base_copyactivity_famous", Base_copyactivity_famous, void, id, pid, type, cost, num, awardshow, settlement, isshow, battleData,
         attack);
DESCRIBE("User_copyactivity_famous", User_copyactivity_famous, void, id, uid, cid, num);
DESCRIBE("User_copyactivity_famous_show", User_copyactivity_famous_show, void, id, zoneid, days, nowday, cid, st, et);
