/*
 * Lists the columns that fill the daily stages and their fights; a new column needs an entry here
 * as well as a field.
 */
#include "data/stages/daily.h"

DESCRIBE("base_copy_daily", Base_Copy_Daily, void, id, name, sort, week, weekInfo, code_mark, eid, show, openfunKey, cgid, backgroundPic,
         fightInfo);
DESCRIBE("base_copy_daily_fight", Base_Copy_Daily_Fight, void, id, dcid, layer, layer_info, conditionInfo, fightMode, open_lv, fight,
         awards, battleData, battleLv, enemyData, battleDataSetting, passTime);
