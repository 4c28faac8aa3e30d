/*
 * Lists the columns of the chest and gift records, and fills a town chest from a plain list of
 * texts.
 */
#include "data/activities/chests.h"

DESCRIBE("base_chest", Base_chest, void, id, name, appear, small, middle, monster, integral, saward, maward, monsterAward, fight);
DESCRIBE("Base_chest_per", Base_chest_per, void, id, time);
DESCRIBE("User_chest", User_chest, void, id, uid, integral, oldIntegral, num);
DESCRIBE("User_chest_common", User_chest_common, void, id, cid, award, fightid, status, zone);
DESCRIBE("User_random_reward", User_random_reward, void, id, uid, num, awards, type, adid, st, et);

// Reads into a copy, so a bad last field cannot leave a half-changed chest. Fields after the
// seventh are ignored, and award keeps its value.
bool User_chest_common::SetData(const std::vector<std::string>& fields) {
  User_chest_common told = *this;
  const bool whole = fields.size() >= 7 && read(fields[0], told.id) && read(fields[1], told.cid) && read(fields[2], told.zone.x) &&
                     read(fields[3], told.zone.y) && read(fields[4], told.zone.z) && read(fields[5], told.fightid) &&
                     read(fields[6], told.status);
  if (whole) *this = told;
  return whole;
}
