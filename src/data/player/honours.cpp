/*
 * Lists the fields of the title and achievement records by name, so that they can be filled from
 * named data.
 */
#include "data/player/honours.h"

DESCRIBE("base_title", Base_title, void, id, sort, name, type, timeType, genre, info, property, condition, num, prevId, nextId, urlPic,
         orderfunc, eff);
DESCRIBE("base_title_order", Base_title_order, void, id, genre, orderfunc);
// `endTime` goes by the key "ET" in the data.
DESCRIBE("User_title", User_title, void, uid, timeType, progress, id, tid, status, (endTime, "ET"), isGet);
DESCRIBE("User_Title_Data", User_Title_Data, void, uid, timeType, progress, id, tid, status, equip);
DESCRIBE("base_achieve", Base_achieve, void, id, lv, type, name, prizes, goal, url_pic);
DESCRIBE("User_achieve", User_achieve, void, id, uid, aid, type, progress, status);
