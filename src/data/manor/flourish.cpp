/*
 * Registers by name the fields of the trial's stages, fights, masks and shop, for the base tables
 * and for the player's own rows.
 */
#include "data/manor/flourish.h"

DESCRIBE("base_flourish", Base_flourish, void, id, name, conditionInfo, battleData, showPlot, enemyData, passTime, needAction, awards,
         settlement, eid, groups);
DESCRIBE("base_flourish_fight", Base_flourish_fight, void, id, fight, battleLv, battleDataSetting, battleDataSetting2, up);
// groups is text in this row but a number in base_flourish; the list doesn't show that, the
// field's declaration does.
DESCRIBE("base_flourish_mask", Base_flourish_mask, void, id, name, type, weight, property, cost, groups);
DESCRIBE("base_flourish_shop", Base_flourish_shop, void, id, type, award, min, max, payType, price, hot, lv, isShow);
DESCRIBE("User_flourish", User_flourish, void, id, uid, fight, recommend, mask, cost, status, pos, poindex, reset, buy_num);
DESCRIBE("User_flourish_mask", User_flourish_mask, void, id, uid, hp, pAtk, pDef, mAtk, mDef, crit, tenacity);
DESCRIBE("User_flourish_shop", User_flourish_shop, void, id, uid, goods, cost, status);
