/*
 * Binds the tables and records of the digging map to their columns, with special reading for two
 * columns of a cell.
 */
#include "data/stages/dig.h"

#include "data/columns.h"
#include "services/Language.h"

// An empty text counts as 0 boosts instead of failing to read as a number.
static bool asBoosts(int& field, const Json& from) { return read(from == "" ? Json(0) : from, field); }

DESCRIBE("base_dig_init", Base_dig_init, void, id, mapMax, idStart, digMaxNum, proUpMax, proUpCost, proUp, shovelAw, shovelCost,
         backgroundPic, passTime);
DESCRIBE("base_dig_type", Base_dig_type, void, id, icon);
DESCRIBE("base_dig_award_num", Base_dig_award_num, void, num, award);
DESCRIBE("User_dig", User_dig, void, uid, idCur, free, num, keyMap, map, enter4week, numAw);
DESCRIBE("User_dig_map", User_dig_map, void, uid, sortId, state, type, content, (content2, asBoosts));

// Types 2 to 4 take texts 40213 to 40215, so type 3 gives 40214.
std::string User_dig_map::bossName() const { return type >= 2 && type <= 4 ? say(TextId(40213 + type - 2)) : ""; }

void User_dig_map::afterRead(const Json& from) {
  // Parsed only if the update carries content, so a partial update keeps the earlier document.
  if (from.has("content")) ContentJsonData = documentIn(content);
}
