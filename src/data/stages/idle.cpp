/*
 * Lists by name the fields that make up the records of the idle stage and of the endless fight.
 */
#include "data/stages/idle.h"

DESCRIBE("base_hangupcopy", Base_hangupcopy, void, id, name, awards, awardsStep, awardsMinute, battleData, battleScene, showPlot,
         strikeBack_interval, battleLv, enemyData, backgroundPic, frontData, battleDataSetting, passTime);
DESCRIBE("base_hangupcopy_init", Base_hangupcopy_init, void, id, cidMax, timeMax, time4awardsQuick, ratetime);
DESCRIBE("base_hangupcopy_awardsquick", Base_hangupcopy_awardsquick, void, num, cost);
DESCRIBE("User_hangupcopy", User_hangupcopy, void, uid, cid, isPass, timeStart, timeSave, awardSave, cidAwardStep, num4awardsQuick);
// Base_FightData stands where the others have void, because the struct derives from it; only the
// field it adds is listed here.
DESCRIBE("base_endless", Base_endless, Base_FightData, type);
DESCRIBE("base_endless_mission", Base_endless_mission, void, id, max, awards, info);
DESCRIBE("User_endless", User_endless, void);
DESCRIBE("User_endless_mission", User_endless_mission, void, uid, state, cur, mid);
