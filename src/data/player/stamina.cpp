/*
 * Reads the meal data: the property from a JSON text, the player's status for each meal from a
 * separated list.
 */
#include "data/player/stamina.h"

DESCRIBE("Base_actionGet", Base_actionGet, void, property);
DESCRIBE("User_actionGet", User_actionGet, void, id, uid, status, lastTime);

// The word NULL counts as empty: it isn't valid JSON and must not reach the parser.
Json Base_actionGet::propertyData() const { return property.empty() || property == "NULL" ? Json::members({}) : Json::parse(property); }

void User_actionGet::Load(std::string_view actGet, int actGetTime) {
  status = split(actGet);
  lastTime = actGetTime;
}
