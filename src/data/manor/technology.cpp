/*
 * Registers the fields of the library's research: the technologies, the price of their levels, the
 * tiers and the levels that the player has reached.
 */
#include "data/manor/technology.h"

DESCRIBE("base_homeland_technology", Base_homeland_technology, void, id, open_star, open_cid, info, property, property_growth, buffId,
         propertyType, picUrl, name);
DESCRIBE("base_homeland_technology_lv", Base_homeland_technology_lv, void, id, tid, lv, star, cost);
DESCRIBE("base_homeland_technology_star", Base_homeland_technology_star, void, id, star, open_lv);
DESCRIBE("User_homeland_technology", User_homeland_technology, void, id, uid, tid, lv);
