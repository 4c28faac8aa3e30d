/*
 * Lists the fields of the boss's records and unpacks the friend that comes nested in some of them.
 * User_worldboss and User_worldboss_invite name WorldBossFriend as their base and inherit its
 * afterRead.
 */
#include "data/stages/worldboss.h"

DESCRIBE("base_worldboss", Base_worldboss, void, id, type, name, conditionInfo, award, award2, enemyData, battleDataSetting, backgroundPic,
         awardShow, passTime, times, invite, battleData, buffs, info, urlSwf, pet);
DESCRIBE("base_worldboss_award", Base_worldboss_award, void, id, start, end, award, type);
// The friend's name, lv, roleId, fight and timeLogin are not listed, because they lie one level
// deeper; afterRead fetches them.
DESCRIBE("WorldBossFriend", WorldBossFriend, void, id, uid, fid, datetime);
DESCRIBE("User_worldboss", User_worldboss, WorldBossFriend, hurt);
DESCRIBE("User_worldboss_invite", User_worldboss_invite, WorldBossFriend, accept, status);

void WorldBossFriend::afterRead(const Json& from) {
  const Json& who = from["friend"];
  read(who["name"], name);
  read(who["lv"], lv);
  read(who["roleId"], roleId);
  read(who["fight"], fight);
  read(who["timeLogin"], timeLogin);
}
