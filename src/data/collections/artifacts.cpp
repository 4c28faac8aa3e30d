/*
 * Lists the columns of the artifact, wish and relic tables and of the player's records of them.
 * Two small methods interpret packed fields: one unpacks the thresholds of an artifact's award,
 * the other counts the stars of the player's artifact.
 */
#include "data/collections/artifacts.h"

#include <algorithm>

#include "data/columns.h"

DESCRIBE("base_artifact", Base_artifact, void, id, name, spec, award, open, param, line, status, content, info);
DESCRIBE("base_artifact_spec", Base_artifact_spec, void, id, type, open, param, spec_role, spec_pet, tipType);
DESCRIBE("base_artifact_soul", Base_artifact_soul, void, id, aid, lv, soul, property_role, property_pet, sp, cost);
DESCRIBE("base_artifact_upgrade", Base_artifact_upgrade, void, id, aid, lv, icon, cost, property_role, property_hero);
DESCRIBE("base_artifact_star_upgrade", Base_artifact_star_upgrade, void, id, aid, sort, lv, cost, property_role, property_hero, icon, per,
         luck);
DESCRIBE("base_artifact_wish", Base_artifact_wish, void, id, aid, time, mustOP, rateOP, cost, open, free, sort);
DESCRIBE("base_artifact_wish_upgrade", Base_artifact_wish_upgrade, void, lv, time, up);
DESCRIBE("User_artifact", User_artifact, void, id, uid, aid, lv, spec, soul, slv, luck);
DESCRIBE("User_artifact_wish", User_artifact_wish, void, id, uid, lv, free, time);
DESCRIBE("User_artifact_wish_log", User_artifact_wish_log, void, id, uid, aid, endTime, isGet);
DESCRIBE("User_mission_addup", User_mission_addup, void, id, uid, maid, ride, monster, copy);
DESCRIBE("base_relics", Base_relics, void, id, name, relicsId, property, copy, info, urlPic);
DESCRIBE("User_relics", User_relics, void, id, uid, (relics, withEmptyPieces), copy);

// The groups are separated by '|' and hold a count of points and a percentage each. The result has
// four numbers in a fixed order, so callers can index it without checking its size.
std::vector<int> Base_artifact::ListAward() const {
  const std::string first = pieceOf(award, 0, '|'), second = pieceOf(award, 1, '|');
  return {numberOf(first, 0), numberOf(first, 1), numberOf(second, 0), numberOf(second, 1)};
}

// Below level 2, spec describes points and not stars, hence 0 even if some are activated. From
// level 2 on, states 2, 2, 1 give 2.
int User_artifact::sort() const { return lv < 2 ? 0 : int(std::ranges::count(spec, "2")); }
